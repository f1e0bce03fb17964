#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/core/Mover.h"
#include "arena/Arena.h"

namespace {

class StatusEffects : public Arena {
 protected:
  using enum StatusEffectType;
  using enum StatusEffectAccumulateType;
  static constexpr int kRefused = StatusEffectHandler::kRefused;

  fight_actor_animate& Victim() { return victim ? *victim : *(victim = Idle(Monster("monster_000_small", 0))); }
  StatusEffectHandler& Effects() { return *Victim().status_effect_handler; }
  int Add(const StatusEffectRuntime& effect, fight_actor* causer = nullptr) {
    return Victim().AddStatusEffect(causer, causer, effect.effType, effect, true);
  }
  bool IsFree() { return !Victim().isStunned && !Victim().isEntangled && !Victim().physics->moveSelfBlocked(); }
  int PicturesPlaying() {
    return std::ranges::count_if(Fight().GetNode().GetAllBelow<FxElement>(), [](const FxElement* effect) {
      return effect->GetNode().Name().starts_with("status_");
    });
  }

  fight_actor_animate* victim = nullptr;
};

TEST_F(StatusEffects, ASecondOfItsTypeFollowsItsRuleAndLeavesNothingBehind) {
  const struct {
    StatusEffectAccumulateType rule;
    float duration;
    int idAfterFirst, stack;
    float left, buff;
  } cases[] = {{Overwrite, 1, 0, 1, 1, 1.25f},
               {Extend, 3, 0, 1, 5, 1.25f},
               {OverwriteIfLonger, 2.5f, 0, 1, 2.5f, 1.25f},
               {OverwriteIfLonger, 2, kRefused, 1, 2, 1.5f},
               {Duplicate, 1, 1, 2, 2, 1.5f * 1.25f},
               {Overwrite, 0, kRefused, 1, 2, 1.5f}};
  for (const auto& c : cases) {
    SCOPED_TRACE(Concat(engine::EnumName(c.rule), " ", c.duration));
    const int first = Add(StatusEffectDataFactory::CreateRageRuntime(Overwrite, 2, 0.5f));
    const int second = Add(StatusEffectDataFactory::CreateRageRuntime(c.rule, c.duration, 0.25f));
    EXPECT_EQ(second == kRefused ? kRefused : second - first, c.idAfterFirst);
    EXPECT_EQ(Effects().GetCurrentStack(Rage), c.stack);
    EXPECT_EQ(Effects().GetLongestAppliedEffect(Rage)->duration_left(), c.left);
    EXPECT_EQ(Victim().GetStatCoeff(CoeffName::DamageBuff), c.buff);
    EXPECT_EQ(PicturesPlaying(), 1);
    RunFor(c.left + 1.5f);
    EXPECT_EQ(Victim().GetStatCoeff(CoeffName::DamageBuff), 1);
    EXPECT_EQ(PicturesPlaying(), 0);
  }
}

TEST_F(StatusEffects, AStunHoldsUntilTheLastOneEndsAndStandsStillInAPause) {
  Add({Stun, Overwrite, 1});
  Add({Stun, Overwrite, 1});
  Add({Stun, Duplicate, 0.5f});
  RunFor(0.75f);
  Fight().OnClick_Pause();
  RunFor(1);
  Fight().OnClick_Resume();
  EXPECT_TRUE(Victim().isStunned && Victim().physics->moveSelfBlocked());
  RunFor(0.3f);
  EXPECT_TRUE(IsFree());
}

TEST_F(StatusEffects, AStackStopsAtItsLimit) {
  const auto frost = StatusEffectDataFactory::CreateS2bossStackableSlowRuntime(Duplicate, 1, -0.125f, 0);
  for (int i = 0; i < 5; ++i) EXPECT_NE(Add(frost), kRefused);
  EXPECT_EQ(Add(frost), kRefused);
  EXPECT_EQ(Victim().GetStatCoeff(CoeffName::S2bossMoveSpeedDebuff), -0.625f);
}

TEST_F(StatusEffects, EveryTypeRunsAndEndsEvenInTheFrameItCame) {
  fight_actor* causer = Heroes({-5})[0];
  for (int type = static_cast<int>(EpilogueCollection_02_003_Debuff); type > 0; --type) {
    Effects().immuneToAllDebuffs = false;
    Effects().addStatusEffect(causer, causer, static_cast<StatusEffectType>(type), {.duration = 9});
  }
  EXPECT_EQ(Effects().Applied().size(), 38);
  EXPECT_TRUE(Victim().isTaunted);
  Victim().RemoveEveryStatusEffects();
  EXPECT_TRUE(IsFree() && !Victim().isTaunted);
  RunFor(2);
  EXPECT_EQ(PicturesPlaying(), 0);
}

TEST_F(StatusEffects, ProtectionKeepsDebuffsOffUntilTheLastOneEnds) {
  Add({Cream_Protect_Buff, Duplicate, 1});
  Add({Cream_Protect_Buff, Duplicate, 2});
  RunFor(1.5f);
  EXPECT_EQ(Add({Slow, Overwrite, 5}), kRefused);
  EXPECT_NE(Add({Rage, Overwrite, 5}), kRefused);
  RunFor(1);
  EXPECT_NE(Add({Slow, Overwrite, 5}), kRefused);
  Victim().CureAllDebuffStatusEffects();
  EXPECT_TRUE(Victim().Has(Rage) && !Victim().Has(Slow));
}

TEST_F(StatusEffects, AnImmunityEndsWhatRunsAddsUpAndMayLastForEver) {
  Add({Entangle, Overwrite, 9});
  Effects().SetImmunity(Entangle, 1);
  Effects().SetImmunity(Entangle, 1);
  Effects().SetImmunity(Stun, 1);
  Effects().SetImmunity(Stun, StatusEffectHandler::INFINITE_IMMUNITY);
  EXPECT_TRUE(IsFree());
  RunFor(1.9f);
  EXPECT_EQ(Add({Entangle, Overwrite, 1}), kRefused);
  RunFor(0.2f);
  EXPECT_NE(Add({Entangle, Overwrite, 1}), kRefused);
  EXPECT_EQ(Add({Stun, Overwrite, 1}), kRefused);
}

TEST_F(StatusEffects, AnEndMayAddAndEndOthers) {
  const int slow = Add({Slow, Overwrite, 1}), stun = Add({Stun, Overwrite, 1});
  std::vector<int> ended;
  Victim().onStatusEffectFinished.Add([&](fight_actor_animate*, int id) {
    ended.push_back(id);
    if (id != stun) return;
    Victim().RemoveStatusEffect(Slow, true, true);
    Add({Rage, Overwrite, 2 * kStep});
  });
  RunFor(1);
  EXPECT_THAT(ended, testing::ElementsAre(stun, slow));
  RunFrames(1);
  EXPECT_TRUE(Victim().Has(Rage));
  RunFrames(1);
  EXPECT_TRUE(Effects().Applied().empty());
  Victim().onStatusEffectFinished.Clear();
}

TEST_F(StatusEffects, ATauntFromNobodyDoesNothing) {
  EXPECT_NE(Add({Taunt, Overwrite, 1}), kRefused);
  EXPECT_FALSE(Victim().isTaunted);
  EXPECT_EQ(PicturesPlaying(), 0);
}

}  // namespace
