/*
 * Runs skills written as coroutines through a whole fight and checks when they step, what they
 * hold and how they let go of it. One control is a complete small skill, and the other plays a
 * script that the test hands over through a static function. A test calls Play, which stores the
 * script and casts the control, then runs frames and looks at the hits, the live objects and the
 * state of the heroes. The tests for pauses, freezing and reuse compare exact frame numbers, where
 * 64 frames make a second.
 */
#include "Scenes/fight/skills/kit/Kit.h"
#include "arena/SkillArena.h"

// The control that docs/skills.md shows.
class fight_test_slam : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, delayField);

 private:
  Routine Play() override {
    // Read once before the wait, so that the column struck is the one that was warned of, even if
    // the position changes meanwhile.
    const float x = Position().x, area = Stat(areaField), delay = Stat(delayField);
    Warn(Column(x, area), delay, Tie::Caster);
    co_await Delay(delay);
    // The heroes are looked up after the delay: whoever has left the column by then is spared, and
    // whoever has entered it is hit.
    for (auto* hero : HeroesIn(Column(x, area))) {
      Hit(hero);
      // Away from the middle by 2: with the slam at 0, a hero at -1 is thrown to -3 and one at 1
      // to 3.
      KnockBack(hero, Side(X(hero) - x) * 2);
    }
  }

  SkillStatField areaField, delayField;
};
REGISTER_CLASS(fight_test_slam);

// Plays whatever the test has written.
class fight_test_script : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

  using ScriptedSkill::Beside, ScriptedSkill::Build, ScriptedSkill::Delay, ScriptedSkill::EndOnCancel;
  using ScriptedSkill::EndWhen, ScriptedSkill::Fly, ScriptedSkill::Hit, ScriptedSkill::Kill, ScriptedSkill::Listen;
  using ScriptedSkill::EndWithSkill, ScriptedSkill::OnAction;
  using ScriptedSkill::FreezeWithCaster, ScriptedSkill::LobIn, ScriptedSkill::NoLongerFreeze, ScriptedSkill::Over;
  using ScriptedSkill::StepAlways, ScriptedSkill::Warn;

  // Static because a cast makes the control by its name and leaves no way to hand it a script. It
  // also keeps the lambda alive: a coroutine lambda reads its captures from the closure, so the
  // script must not be replaced while a use of it is still running.
  static inline std::function<Routine(fight_test_script&)> script;

 private:
  Routine Play() override { return script(*this); }
};
REGISTER_CLASS(fight_test_script);
// A second name for the same control, by which the template of the sub object below asks for it.
SAME_SKILL(fight_test_script_again, fight_test_script);

class Scripted : public SkillArena {
 protected:
  using Control = fight_test_script;

  void Play(std::function<Routine(Control&)> script, const How& how) {
    // Stored before the cast, as the copy that the cast starts takes its script from here.
    Control::script = std::move(script);
    Cast("fight_test_script", "", how);
  }
  void Play(std::function<Routine(Control&)> script) { Play(std::move(script), How{}); }
};

TEST_F(Scripted, AWarnedSlamStrikesItsColumnOnceAndThrowsOutwards) {
  Heroes({-1, 1, 6});
  Cast("fight_test_slam", R"("areaField": 4, "delayField": 1)");
  EXPECT_THAT(Objects("warnarea"), SizeIs(1));
  RunFor(3);
  // 1 s is 64 steps, and the wait begins in frame 1, so the blow falls in frame 65. The hero at 6
  // is outside the column.
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0, 65), HitOn(1, 65)));
  EXPECT_THAT(HeroXs(), Pointwise(FloatNear(0.05f), {-3, 3, 6}));
  EXPECT_THAT(Objects(), IsEmpty());
  EXPECT_THAT(Objects("warnarea"), IsEmpty());
}

TEST_F(Scripted, APauseCostsNoStepAndAWaitBeginsInTheFrameThatTheLastOneEnded) {
  for (const bool always : {false, true}) {
    SCOPED_TRACE(always);
    Start();
    Heroes({0});
    std::vector<float> fractions;
    Play([&](Control& c) -> Routine {
      if (always) c.StepAlways();
      co_await c.Delay(2 * kStep);
      c.Hit(MainHeroes()[0]);
      co_await c.Over(4 * kStep, [&](float fraction) { fractions.push_back(fraction); });
      c.Hit(MainHeroes()[0]);
    });
    RunFrames(4);
    Fight().OnClick_Pause();
    RunFrames(10);
    Fight().OnClick_Resume();
    RunFrames(10);
    EXPECT_THAT(fractions, ElementsAre(0, 0.25f, 0.5f, 0.75f));
    // Two steps of delay put the first hit in frame 3. The four steps of Over take frames 3 and 4,
    // then 15 and 16 after ten paused ones, and the second hit follows in frame 17. A frame lost
    // between the waits would shift these numbers.
    EXPECT_THAT(HitFrames(), ElementsAre(3, 17));
  }
}

TEST_F(Scripted, ABodyBreaksOverOffAndASecondClockIsSteppedFirst) {
  Heroes({0});
  std::string order;
  const auto beside = [&]() -> Routine {
    for (;;) {
      co_await NextFrame();
      order += 'b';
    }
  };
  Play([&](Control& c) -> Routine {
    c.Beside(beside());
    // The body's result decides whether Over goes on: it is true at fraction 0 and false in the
    // second frame, which makes Over return false. The loop beside it stops with the script, hence
    // two b in five frames.
    const bool whole = co_await c.Over(1, [&](float fraction) { return order += 'p', fraction == 0; });
    order += whole ? " whole" : " broken";
  });
  RunFrames(5);
  EXPECT_EQ(order, "bpbp broken");
}

TEST_F(Scripted, WhatFreezesWithItsCasterStandsStillWithItsWarningUntilItHasThrown) {
  Heroes({0});
  Use<FxElement> beam;
  Play([&](Control& c) -> Routine {
    Held held = beam = Fx(Template::Load("prefabs/effect/public/shot"), {});
    c.FreezeWithCaster([&] { held.Stop(); });
    c.Warn(Column(0, 2), 1, Tie::None);
    co_await c.Delay(1);
    c.Hit(MainHeroes()[0]);
    c.NoLongerFreeze();
    co_await c.Delay(1);
    c.Hit(MainHeroes()[0]);
  });
  RunFor(0.5f);
  EXPECT_TRUE(beam->isPlaying());
  Afflict(Caster(), StatusEffectType::Freeze, 2);
  // Now at 2.75 s, long after the 1 s of the warning, which is still there because the freeze from
  // 0.5 s has stopped its clock too.
  RunFor(2.25f);
  EXPECT_THAT(Objects("warnarea"), SizeIs(1));
  EXPECT_FALSE(beam && beam->isPlaying());
  EXPECT_THAT(Hits(), IsEmpty());
  RunFor(0.5f);
  Afflict(Caster(), StatusEffectType::Freeze, 2);
  RunFor(1);
  EXPECT_THAT(Objects("warnarea"), IsEmpty());
  // The first hit comes at 3 s, which is 1 s of waiting and 2 s of freeze. After NoLongerFreeze
  // the second freeze costs nothing, so the next one comes 64 frames later.
  EXPECT_THAT(HitFrames(), ElementsAre(192, 256));
}

TEST_F(Scripted, HoweverAUseEndsItLetsGoOfAllThatItHeld) {
  bool told = false;
  const std::pair<const char*, std::function<void()>> endings[] = {
      {"cancelled", [&] { Caster()->skill->OnSkillCancelled(nullptr); }},
      {"by its test", [&] { told = true; }},
      {"from outside", [&] { Objects()[0]->SetActive(false); }},
  };
  for (const auto& [name, end] : endings) {
    SCOPED_TRACE(name);
    Start();
    auto* hero = Heroes({0})[0];
    // Set back for each round, or the ending by test would also end the uses that come after it.
    told = false;
    Event<> bell;
    Use<FxElement> effect;
    Play([&](Control& c) -> Routine {
      const Held held = effect = Fx(Template::Load("prefabs/effect/public/shot"), {});
      Pull pull;
      Blocks blocks;
      pull.Towards(hero, 5, 1);
      blocks.Add(hero);
      c.Listen(bell, [] {});
      c.EndOnCancel();
      c.EndWhen([&] { return told; });
      // Never returns, so the locals above are let go only when the use is ended from elsewhere
      // and the coroutine is destroyed.
      co_await Forever();
    });
    RunFrames(2);
    // Makes sure that everything was really held, without which the checks after the end would
    // prove nothing.
    ASSERT_TRUE(hero->physics->moveSelfBlocked() && hero->physics->additionalVelX() == 1 && effect->isPlaying());

    end();
    RunFor(1);
    EXPECT_THAT(Objects(), IsEmpty());
    EXPECT_FALSE(hero->physics->moveSelfBlocked());
    EXPECT_EQ(hero->physics->additionalVelX(), 0);
    EXPECT_EQ(bell.ListenerCount(), 0u);
    EXPECT_FALSE(effect);
  }
}

TEST_F(Scripted, OneThatIsOverAtItsStartLeavesNoListenerAndGoesBackEvenInAPause) {
  Heroes({0});
  Event<> bell;
  Play([&](Control& c) -> Routine {
    c.Listen(bell, [] {});
    co_return;
  });
  EXPECT_EQ(bell.ListenerCount(), 0u);
  Fight().OnClick_Pause();
  RunFrames(1);
  EXPECT_THAT(Objects(), IsEmpty());

  Fight().OnClick_Resume();
  Play([&](Control& c) -> Routine {
    c.Listen(bell, [] {});
    // Called from inside the running script, which still goes on to its next wait. No frame is run
    // before the checks, so the listener and the object must be gone when Play returns.
    c.End();
    co_await Forever();
  });
  EXPECT_EQ(bell.ListenerCount(), 0u);
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Scripted, AnExceptionEndsTheUse) {
  Heroes({0});
  Play([](Control&) -> Routine {
    // The throw comes after a wait, so it happens while the frame steps the script and not in the
    // cast. It must reach the log and not the test.
    co_await NextFrame();
    throw std::runtime_error("spilt");
  });
  RunFrames(2);
  EXPECT_TRUE(log.Has("spilt"));
  EXPECT_THAT(Objects(), IsEmpty());
}

TEST_F(Scripted, ACopyThatIsTakenAgainWithinItsLastStepBeginsAfreshWithItsNewCasterAndTarget) {
  const auto heroes = Heroes({0, -5});
  std::vector<std::tuple<Control*, fight_actor*, fight_actor*>> uses;
  Play([&](Control& c) -> Routine {
    uses.emplace_back(&c, c.caster(), c.target_actor_first());
    co_await c.Delay(0.5f);
    c.Hit(c.target_actor_first());
    if (uses.size() > 1) co_return;
    c.End();
    // Giving the caster's copy back lets Caster() bring it in anew. At -9 it is nearer to the hero
    // at -5, so the second use must find another target than the first.
    Caster()->GetNode().SetActive(false);
    Place(Caster(), -9);
    // Cast and not Play, which would replace the static script while this very coroutine is
    // running from it.
    Cast("fight_test_script");
  });
  RunFor(2);
  ASSERT_THAT(uses, SizeIs(2));
  EXPECT_EQ(std::get<0>(uses[0]), std::get<0>(uses[1]));
  EXPECT_EQ(std::get<1>(uses[1]), Caster());
  EXPECT_THAT(Hits(), ElementsAre(HitOn(0, 33), HitOn(1, 66)));
}

TEST_F(Scripted, ASubObjectSharesTheCastHearsTheCastersCuesAndEndsWithItsSkill) {
  auto* hero = Heroes({8})[0];
  const auto sub = Template::FromText(
      "sub", R"({"extends": "prefabs/scenes/fight/skill/bases/object", "fight_test_script_again": {}})");
  std::string cues;
  Play([&](Control& c) -> Routine {
    co_await NextFrame();
    // The main object and the sub object play the same script, and the template they came from
    // tells which of them is asking.
    if (c.GetNode().Source() != sub.get()) {
      c.SpawnSubObject(sub.get(), {});
      co_return;
    }
    EXPECT_EQ(c.target_actor_first(), hero);
    c.OnAction([&](std::string_view cue) { cues += cue; });
    c.EndWithSkill();
    co_await Forever();
  });
  RunFrames(3);
  Caster()->skill->CastRuntimeSkill(Caster()->skill->default_skills[0], hero);
  RunFor(0.6f);
  EXPECT_EQ(cues, "0");
  EXPECT_THAT(Objects("sub"), SizeIs(1));
  RunFor(0.5f);
  EXPECT_THAT(Objects("sub"), IsEmpty());
  // Ends the fight while the template and the string that its objects refer to are still in scope.
  Fight().GetNode().Destroy();
}

TEST_F(Scripted, ABeatCatchesUpAfterALongFrameAndATermOfZeroIsOnceAFrame) {
  Heroes({0});
  step = 0.25f;
  int slow = 0, every = 0;
  Play([&](Control&) -> Routine {
    for (Beat tenth(0.1f), zero(0);;) {
      co_await NextFrame();
      for (tenth.Count(); tenth.Due();) ++slow;
      for (zero.Count(); zero.Due();) ++every;
    }
  });
  RunFrames(3);
  // Three frames of 0.25 s make 0.75 s and so 7 beats of 0.1 s. The rest is carried over: 2, then
  // 3, then 2. If it were dropped, each frame would give 2 and the sum would be 6.
  EXPECT_EQ(slow, 7);
  EXPECT_EQ(every, 3);
}

TEST_F(Scripted, ALobComesDownWhereItWasAimedAlsoAtItsOwnFeet) {
  Heroes({0});
  for (const float aim : {-6.0f, 0.0f}) {
    std::optional<Vec3> landed;
    Play(
        [&](Control& c) -> Routine {
          // Six units a second: 1 s for the aim at -6 and 0 s for the one at its own feet, which
          // must still come down.
          c.LobIn(Ground(aim), std::abs(aim) / 6);
          do {
            co_await NextFrame();
            c.Fly();
          } while (c.Position().y >= PlayArea().y);
          landed = c.Position();
        },
        {.base = "lob"});
    ASSERT_TRUE(RunUntil([&] { return landed.has_value(); }, 2));
    EXPECT_NEAR(landed->x, aim, 0.15f);
  }
}

TEST_F(Scripted, ABuiltSkillHitsStunsAndShoves) {
  const auto heroes = Heroes({0, 3});
  Play([&](Control& c) -> Routine {
    using namespace skill_pieces;
    const auto strike = c.Build({.name = "strike", .damage = 2, .closest = 1}, Targeting(), Stun{3}, Shove{-3});
    c.caster()->skill->CastRuntimeSkill(strike, heroes[0]);
    co_return;
  });
  RunFor(1);
  ASSERT_THAT(Hits(), ElementsAre(HitOn(0)));
  // The raw damage is twice the caster's attack power, from .damage = 2. With .closest = 1 the
  // hero at 3 is neither hit nor shoved.
  EXPECT_FLOAT_EQ(Hits()[0].raw, 2 * Caster()->stat->AttackPower());
  EXPECT_TRUE(heroes[0]->isStunned);
  EXPECT_THAT(HeroXs(), Pointwise(FloatNear(0.05f), {-3, 3}));
}

TEST_F(Scripted, KillGoesThroughShieldsAndInvincibility) {
  auto* hero = Heroes({0}, true)[0];
  hero->IncrementShield(5, 10, false, 0, 0, false);
  Afflict(hero, StatusEffectType::Invincible, 10);
  Play([&](Control& c) -> Routine {
    c.Kill(hero, true);
    co_return;
  });
  EXPECT_TRUE(hero->isDead);
}
