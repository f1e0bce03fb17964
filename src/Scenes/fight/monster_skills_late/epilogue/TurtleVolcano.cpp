// Whatever comes out of Grandfather Steep's volcano, and the whirlpool that draws the party to it.

#include "Engine/Animation/Animator.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/monster_skills_late/epilogue/TurtleStone.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"

// The caller gives no more than an x for the target; Ground supplies the rest of the point. The
// thrower's own actor goes along in the init data, so the stone knows who threw it.
void ThrowStone(fight_actorcomp_control_skill& thrower, const Template* prefab, Vec3 from, float x) {
  thrower.SpawnSubObject(prefab, from, true,
                         fight_actor_inanimate_skill_projectile::InitData(Ground(x), thrower.actor));
}

// Where that part of him is seen, on the plane of the fight.
static Vec3 SeenAt(const fight_actor& boss, std::string_view boneName) {
  // A model without that bone still gets a usable origin: the boss's own position stands in, and
  // both cases are brought onto the play plane.
  const Node* bone = boss.GetBoneObject(boneName);
  return OnPlayPlane(bone ? bone->WorldPosition() : boss.Position());
}

// One large stone flies to the middle of the field, and two small ones to its sides. They only show what is to come.
class TurtleEruption : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectileBigPrefab, projectileSmallPrefab, volcanoExplodeFxPrefab, delayField, fallTimeField);

 protected:
  // The small stones go a fifth of the width in from either edge. On a field from -10 to 10 that
  // is -6 and 6, with the big one at 0. The caster is dereferenced without a test, so he must
  // still be there when this is called.
  void Erupt() {
    const Rect area = PlayArea();
    const Vec3 crater = SeenAt(*caster(), "Pivot_Volcano");
    Fx(volcanoExplodeFxPrefab, crater);
    ThrowStone(*this, projectileBigPrefab, crater, area.Center().x);
    ThrowStone(*this, projectileSmallPrefab, crater, area.x + area.width / 5);
    ThrowStone(*this, projectileSmallPrefab, crater, area.XMax() - area.width / 5);
  }

  const Template *projectileBigPrefab = nullptr, *projectileSmallPrefab = nullptr, *volcanoExplodeFxPrefab = nullptr;
  // Erupt reads neither of these. The derived skills wait out the first before they call it and
  // the second after it, so that their blow falls together with the stones.
  SkillStatField delayField, fallTimeField;
};

SAME_SKILL(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_fireAOE_shotStoneProjectile, TurtleStone);
SAME_SKILL(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_009_projectile, TurtleStone);

// Five stones rain on one end of the field, and it burns.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_fireAOE_shotStone : public ScriptedSkill {
 public:
  enum class FireAt { Left, Right };

  FIELDS(ScriptedSkill, fireAt, projectilePrefab, aoePrefab, prepareExplosionFxPrefab, spawnDelayField, fallTimeField,
         explodeAreaField);

 private:
  Routine Play() override {
    FreezeWithCaster();
    const float area = Stat(explodeAreaField), delay = Stat(spawnDelayField), fall = Stat(fallTimeField);
    const Rect field = PlayArea();
    // The burning strip lies flush with its wall, and this is its middle. With a field from -10 to
    // 10 and an area of 8, Right gives 6 and covers 2 to 10, while Left gives -6 and covers -10 to
    // -2.
    const float fireAtPosX = fireAt == FireAt::Right ? field.XMax() - area / 2 : field.x + area / 2;
    Held prepareFx = Fx(prepareExplosionFxPrefab, SeenAt(*caster(), "Pivot_Volcano"));
    // The warning has to last through both waits below, the one before the throw and the flight
    // itself.
    Warn(Column(fireAtPosX, area), delay + fall, Tie::Self);

    // A stun during this wait ends the skill before a stone has left the crater. Once they are
    // thrown, his state is not asked for again.
    if (!co_await Over(delay, [this](float) { return !CasterIs(Stunned); })) co_return;
    prepareFx.Stop();
    ThrowStones(fireAtPosX - area / 2, area);
    // The stones are in the air by now and no longer hang on him, so the wait for their landing
    // must not stop with him either.
    NoLongerFreeze();
    co_await Delay(fall);
    Shake(1.5f);
    // Nobody is hit by this class directly. It leaves the object on the strip's middle, once the
    // fall time has passed.
    SpawnSubObject(aoePrefab, Ground(fireAtPosX));
  }

  // One for each fifth.
  void ThrowStones(float left, float width) {
    constexpr int kStones = 5;
    const Vec3 crater = SeenAt(*caster(), "Pivot_Volcano");
    for (int i = 0; i < kStones; ++i) {
      // A random place inside the stone's own fifth keeps the five spread out, yet not evenly
      // spaced. For i = 2 and a roll of 0.5 the share is 0.5, which on a strip from 2 to 10 is x =
      // 6.
      const float share = (static_cast<float>(i) + engine::Random::Range(0.0f, 1.0f)) / kStones;
      ThrowStone(*this, projectilePrefab, crater, left + width * share);
    }
  }

  FireAt fireAt = FireAt::Left;
  const Template *projectilePrefab = nullptr, *aoePrefab = nullptr, *prepareExplosionFxPrefab = nullptr;
  SkillStatField spawnDelayField, fallTimeField, explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_fireAOE_shotStone);

// He breathes in, and everybody is drawn to the middle; then that blows up. His skill is over with the breath.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_005_pullActors : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, inhaleFxPrefab, exhaleFxPrefab, OPTIONAL(explodeFxPrefab), pullDelayField, durationField,
         heroPullVelocityX, explodeDelayField, explodeAreaField, dotDamageEffectivenessField, dotDamageDurationField,
         knuckbackTimeField, knuckbackDistanceField, heroPullForceCurve, pullVelocityReachMaxTime);

 private:
  Routine Play() override {
    EndOnCancel();
    Pull pull;
    // While he is frozen the loop below stands still and can't steer the pull, so the heroes are
    // let go. The callback holds pull by reference, which is why pull is declared first.
    FreezeWithCaster([&] { pull.LetGo(); });
    co_await Delay(Stat(pullDelayField));
    {
      const Held inhaleFx = Fx(inhaleFxPrefab, fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom));
      float pulled = 0;
      co_await Over(Stat(durationField), [&](float) {
        pulled += Step();
        // Pull strength follows the curve over the seconds counted so far. With a reach time of 2,
        // half a second gives 0.25, and from 2 seconds on it stays at 1. A time of zero or less
        // means full strength at once and avoids the division.
        const float grown = pullVelocityReachMaxTime > 0 ? engine::Clamp01(pulled / pullVelocityReachMaxTime) : 1;
        const float speed = heroPullVelocityX * heroPullForceCurve.Evaluate(grown);
        // The living heroes are fetched anew at every step, so one who dies during the breath
        // drops out of the pull.
        for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) pull.Into(hero, Position().x, speed);
      });
      pull.LetGo();
    }
    FinishSkill();

    // The strip is settled once and handed to both the warning and Explode, so what was shown is
    // what gets hit.
    const Rect column = Column(PlayArea().Center().x, Stat(explodeAreaField));
    const float explodeDelay = Stat(explodeDelayField);
    Warn(column, explodeDelay, Tie::Self);
    co_await Delay(explodeDelay);
    Explode(column);
  }

  void Explode(const Rect& column) {
    const float x = column.Center().x;
    // One burn is made from the stats and shared by every hero caught in the strip.
    const SkillDOTRuntime scald(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    for (auto* hero : HeroesIn(column)) {
      // The sign sends a hero away from the middle of the strip: with the middle at 0 and a
      // distance of 3, one standing at -2 is thrown by -3.
      KnockBack(hero, Side(X(hero) - x) * Stat(knuckbackDistanceField), Stat(knuckbackTimeField));
      Hit(hero);
      Burn(hero, scald, caster());
    }
    Fx(exhaleFxPrefab, SeenAt(*caster(), "Pivot_Mouth"));
    Fx(explodeFxPrefab, Ground(x), {.width = column.width});
  }

  const Template *inhaleFxPrefab = nullptr, *exhaleFxPrefab = nullptr, *explodeFxPrefab = nullptr;
  SkillStatField pullDelayField, durationField, explodeDelayField, explodeAreaField, dotDamageEffectivenessField,
      dotDamageDurationField, knuckbackTimeField, knuckbackDistanceField;
  float heroPullVelocityX = 0;
  Curve heroPullForceCurve;
  float pullVelocityReachMaxTime = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_005_pullActors);

// The whole field goes up. No place escapes it, and nothing makes him see stars.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_009_attackarea : public TurtleEruption {
 public:
  FIELDS(TurtleEruption, dotDamageEffectivenessField, dotDamageDurationField, knuckbackTimeField,
         knuckbackDistanceField);

 private:
  // The stones are for show and the damage is dealt here. With a delay of 2 and a fall of 1, they
  // leave the crater at 2 seconds and the whole field is struck at 3.
  Routine Play() override {
    FreezeWithCaster();
    const float delay = Stat(delayField), fall = Stat(fallTimeField);
    Asks asks(*actor);
    asks.Brace();
    if (!co_await Over(delay, [this](float) { return !CasterIs(Stunned); })) co_return;
    Erupt();
    NoLongerFreeze();
    co_await Delay(fall);

    const float x = PlayArea().Center().x;
    const SkillDOTRuntime burn(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    // Heroes are looked up after the fall, so it counts who is on the field at the impact and not
    // who was there at the throw.
    for (auto* hero : HeroesIn(PlayArea())) {
      KnockBack(hero, Side(X(hero) - x) * Stat(knuckbackDistanceField), Stat(knuckbackTimeField));
      Hit(hero);
      Burn(hero, burn, actor);
    }
    Shake(3);
  }

  SkillStatField dotDamageEffectivenessField, dotDamageDurationField, knuckbackTimeField, knuckbackDistanceField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_009_attackarea);

// Time is up. Nothing can stop this one, and nobody on the field outlives it, so it asks for nothing.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_011_killall : public TurtleEruption {
 public:
  FIELDS(TurtleEruption);

 private:
  Routine Play() override {
    constexpr StatusEffectType kSafe = StatusEffectType::Invincible;
    const float delay = Stat(delayField), fall = Stat(fallTimeField);
    if (const auto boss = Caster<fight_actor_animate>()) {
      // Not through himself: nobody can aim at him any more, so he would refuse it.
      boss->status_effect_handler->addStatusEffect(boss, boss, kSafe,
                                                   {kSafe, StatusEffectAccumulateType::Overwrite, 1000000}, true);
    }
    TellScenery("Enrage_Begin");

    // A plain wait, without the stun test and the freezing that the other eruption has, so his
    // state can't call it off or hold it up.
    co_await Delay(delay);
    Erupt();
    co_await Delay(fall);
    for (auto* hero : HeroesIn(PlayArea())) Kill(hero, true);
    TellScenery("ShakeCamera");
    // Nothing between Enrage_Begin and this line returns early, so a routine that runs to its end
    // also takes the scenery out of its rage.
    TellScenery("Enrage_End");
  }

  static void TellScenery(std::string_view trigger) {
    // A stage may have no background animator; the trigger is then dropped and the skill goes on.
    if (const auto& scenery = fight_manager::ins->stage->bgAnimator) scenery->SetTrigger(trigger);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_011_killall);
