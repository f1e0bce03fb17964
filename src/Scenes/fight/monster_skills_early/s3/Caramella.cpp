// Caramella's skills, and those of the gravity balls that she tosses. Her puddle needs no control of its own.

#include <vector>

#include "Scenes/fight/actors/s3/Caramella.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Tosses up a ball that comes down on the left and on the right in turn.
class fight_actorcomp_control_skill_monster_s3_caramel_auto_000 : public ScriptedSkill {
 public:
  // Kept among the caster's variables and not in this object, so the left and right turns carry on
  // from one cast to the next.
  static inline const ActorVar<int> KEY_AUTO_000_CASTCOUNT{"monster_s3_caramel_auto_000_castcount"};

  FIELDS(ScriptedSkill, gravityBallCode);

 private:
  Routine Play() override {
    constexpr float kFromEdge = 6, kHeight = 6;
    int& castCount = caster()->actor_variables.Edit(KEY_AUTO_000_CASTCOUNT);
    // The old count picks the side and is then raised: an even count gives the left, an odd one
    // the right. On a floor from -10 to 10, count 0 puts the ball at -4 and count 1 puts it at 4.
    const float x = castCount++ % 2 == 1 ? PlayArea().XMax() - kFromEdge : PlayArea().x + kFromEdge;
    fight_manager::ins->actors->SpawnObject(gravityBallCode, fight_actor::InitializeData(caster()),
                                            Ground(x) + Vec3(0, kHeight, 0));
    // Nothing in this body waits, so this statement alone makes it a coroutine. Without it the
    // function would be a plain one that returns no Routine.
    co_return;
  }

  std::string gravityBallCode = "object_s3_gravityBall";
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_caramel_auto_000);

class fight_actorcomp_control_skill_monster_s3_caramel_auto_001_activateGravityBall : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    // The order goes to the one field there is, which passes it on to the balls. With no field
    // about, the cast does nothing.
    if (auto* field = fight_actor_inanimate_s3_gravityField::Get_Instance()) field->ActivateGravityBalls();
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_caramel_auto_001_activateGravityBall);

// Fudge that drops on where a hero stood, again and again. What is still in the air at the end hits nobody, so the
// duration should be just short of a whole number of terms.
class fight_actorcomp_control_skill_monster_s3_caramel_auto_001_spawnAOE : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, aoeFxPrefab, durationField, aoeSpawnTermField, aoeSpawnAfterField, aoeWidthField);

 private:
  // One announced drop. Its area is settled when the sign appears and doesn't follow the hero, so
  // whoever walks out of it in time goes unhurt.
  struct AOESpawnInfo {
    Rect area;
    float spawnAfter, timeCounter = 0;
    Held fx;
  };

  Routine Play() override {
    EndOnCancel();
    std::vector<AOESpawnInfo> aoeSpawnInfos;
    const float aoeSpawnTerm = Stat(aoeSpawnTermField);
    KervoTimer durationTimer(Stat(durationField)), aoeSpawnTermTimer(aoeSpawnTerm);
    // Fills the timer with a whole term beforehand, so the first drop is announced in the first
    // frame in which the caster isn't frozen, and not one term later.
    aoeSpawnTermTimer.Count(aoeSpawnTerm);
    for (;;) {
      co_await NextFrame();
      // Asked before the drops are looked at, so one that would have landed in this very frame no
      // longer does.
      if (durationTimer.Finished()) break;
      // Runs backwards because landed drops are erased on the way: erasing moves only the later
      // entries, which have been dealt with already.
      for (size_t i = aoeSpawnInfos.size(); i-- > 0;) {
        AOESpawnInfo& strike = aoeSpawnInfos[i];
        // Compares first and adds afterwards. With spawnAfter 1 and steps of 0.25, four frames
        // fill the counter and the drop lands in the fifth.
        if (strike.timeCounter < strike.spawnAfter) {
          strike.timeCounter += Step();
          continue;
        }
        strike.fx.LetGo();
        // Copied out because the erase below ends this entry, and the reference would then name
        // its neighbour or nothing at all.
        const Rect area = strike.area;
        aoeSpawnInfos.erase(aoeSpawnInfos.begin() + static_cast<std::ptrdiff_t>(i));
        for (auto* hero : HeroesIn(area)) Hit(hero);
      }
      // A frozen caster announces nothing new, and neither the term nor the whole duration runs
      // on. Drops already announced are dealt with above this line, so it doesn't hold them back.
      if (CasterIs(Frozen)) continue;
      if (aoeSpawnTermTimer.Finished()) {
        if (const auto* target = RandomHero()) aoeSpawnInfos.push_back(Announce(X(target)));
        // What the timer ran over is carried into the next term, so the rhythm doesn't drift with
        // the frame rate. With a term of 0.5 and a count of 0.53, the next term starts at 0.03. It
        // has to be read before Restart. The term is used up even if there was no hero to aim at.
        const float overshoot = aoeSpawnTermTimer.countUnclamped() - aoeSpawnTermTimer.time_to_count();
        aoeSpawnTermTimer.Restart();
        aoeSpawnTermTimer.Count(overshoot);
      }
      aoeSpawnTermTimer.Count(Step());
      durationTimer.Count(Step());
    }
    // These drops never land, so their effects are hidden, whereas those that land are let go in
    // the loop above.
    for (AOESpawnInfo& strike : aoeSpawnInfos) strike.fx.Hide();
    FinishSkill();
  }

  AOESpawnInfo Announce(float x) {
    const float spawnAfter = Stat(aoeSpawnAfterField), aoeWidth = Stat(aoeWidthField);
    const Rect area = Column(x, aoeWidth);
    // The sign gets the same area and the same time as the strike itself. Change one of them and
    // the players are warned of the wrong thing.
    Warn(area, spawnAfter, Tie::Self);
    return {area, spawnAfter, 0, Fx(aoeFxPrefab, Ground(x), {.width = aoeWidth})};
  }

  const Template* aoeFxPrefab = nullptr;
  SkillStatField durationField, aoeSpawnTermField, aoeSpawnAfterField, aoeWidthField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_caramel_auto_001_spawnAOE);

// What the skills of a gravity ball share. The ball is their caster.
class GravityBallSkill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 protected:
  // Where its effects stand.
  Vec3 BelowBall() const {
    const Vec3 body = SlotPosition(caster(), SlotType::Slot_Body);
    // Takes x and z from the ball's body but the height from the floor, so the effect lies on the
    // ground while the ball hangs in the air. Asking for the height at 0 takes the floor to be
    // level.
    return {body.x, Ground(0).y, body.z};
  }
  // The flag sits on the ball and not in the skill, because one skill raises it and another lowers
  // it.
  void SetPullActivated(bool activated) {
    caster()->actor_variables.Set(fight_actor_inanimate_s3_gravityBall::KEY_BOOL_PULL_ACTIVATED, activated);
  }
};

// Bursts in a single frame, with no sign of its own. One width serves both the effect and the
// hits, so what is seen is what hurts.
class fight_actorcomp_control_skill_object_s3_gravityBall_auto_000_explode : public GravityBallSkill {
 public:
  FIELDS(GravityBallSkill, OPTIONAL(explodeFxPrefab), explodeAreaField);

 private:
  Routine Play() override {
    const float explodeArea = Stat(explodeAreaField);
    Fx(explodeFxPrefab, BelowBall(), {.width = explodeArea});
    for (auto* hero : HeroesIn(Column(X(caster()), explodeArea))) Hit(hero);
    // Set last, so whoever acts on this flag finds the hits already dealt.
    caster()->actor_variables.Set(fight_actor_inanimate_s3_gravityBall::KEY_BALL_EXPLODED, true);
    co_return;
  }

  const Template* explodeFxPrefab = nullptr;
  SkillStatField explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_gravityBall_auto_000_explode);

// Holds the pull on, warns of the blast at its end, and ends the ball's looping animation.
class fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_pull : public GravityBallSkill {
 public:
  FIELDS(GravityBallSkill, inhaleFxPrefab, pullDurationField, explodeAreaField, warnBeforePullEnd);

 private:
  Routine Play() override {
    EndOnCancel();
    const Held inhaleFxObj = Fx(inhaleFxPrefab, BelowBall());
    // Stays on when this routine ends. The explode skill of the same attack lowers it, so the two
    // belong together.
    SetPullActivated(true);
    KervoTimer pullTimer(Stat(pullDurationField));
    for (bool warned = false;;) {
      co_await NextFrame();
      if (pullTimer.Finished()) break;
      // With a pull of 8 and a warning of 3, the sign comes up once 5 seconds have been counted.
      // The warned flag keeps later frames from putting up another. The width is read from this
      // skill's own field, so it must agree with the one in the explode skill.
      if (!warned && pullTimer.count_left() <= warnBeforePullEnd) {
        warned = true;
        Warn(Column(Position().x, Stat(explodeAreaField)), warnBeforePullEnd, Tie::Self);
      }
      pullTimer.Count(Step());
    }
    FinishSkill();
  }

  const Template* inhaleFxPrefab = nullptr;
  SkillStatField pullDurationField, explodeAreaField;
  float warnBeforePullEnd = 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_pull);

// Whoever has been drawn close is hurt all the time.
class fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_tickAOE : public GravityBallSkill {
 public:
  FIELDS(GravityBallSkill, tickDamageEffectivenessField, tickDamageAreaField, pullDurationField, delay, tickTerm);

 private:
  Routine Play() override {
    EndOnCancel();
    // Built once, before the delay, so damage, width and place are those of the start. The ticks
    // all cast this same skill again.
    const auto tickSkill = Build({.name = "object_s3_gravityBall_auto_000_aoe",
                                  .damage = Stat(tickDamageEffectivenessField),
                                  .point = Position(),
                                  .copyHitSound = true,
                                  .copyBonus = true},
                                 Hitbox{.width = Stat(tickDamageAreaField),
                                        .where = {.summon_at_type = SummonInfo::summon_at::Absolute,
                                                  .pos = caster()->Position(),
                                                  .snap_ground = true}});
    // The delay is taken off so that the ticks stop when the pull does, as long as both skills are
    // given the same duration. A pull of 8 with a delay of 3 leaves 5 seconds of ticks, one every
    // 0.2 seconds.
    KervoTimer damageDurationTimer(Stat(pullDurationField) - delay);
    Beat tick(tickTerm);
    co_await Delay(delay);
    // A frame longer than tickTerm can owe more than one tick, hence the inner loop and not a
    // plain if.
    for (; !damageDurationTimer.Finished(); co_await NextFrame()) {
      while (tick.Due()) caster()->skill->CastRuntimeSkill(tickSkill, nullptr);
      tick.Count();
      damageDurationTimer.Count(Step());
    }
  }

  SkillStatField tickDamageEffectivenessField, tickDamageAreaField, pullDurationField;
  float delay = 3, tickTerm = 0.2f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_tickAOE);

class fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_explode : public GravityBallSkill {
 public:
  FIELDS(GravityBallSkill, explodeAreaField, explodeDotDamageEffectivenessField, explodeDotDamageDurationField);

 private:
  Routine Play() override {
    // Gathered once and used for both the hits and the burns, so the burn goes to exactly those
    // who stood in the blast, even if a hit moves somebody.
    const Actors heroes = HeroesIn(Column(X(caster()), Stat(explodeAreaField)));
    for (auto* hero : heroes) Hit(hero);
    const SkillDOTRuntime burn(Stat(explodeDotDamageEffectivenessField), Stat(explodeDotDamageDurationField));
    for (auto* hero : heroes) Burn(hero, burn, caster());
    // Ends the pull that the pull skill switched on, after the blast has struck those it drew in.
    SetPullActivated(false);
    co_return;
  }

  SkillStatField explodeAreaField, explodeDotDamageEffectivenessField, explodeDotDamageDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_gravityBall_auto_001_explode);
