// What Grandfather Steep throws and squirts, and the ground that burns.

#include "Scenes/fight/actors/epilogue/Turtle.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/monster_skills_late/epilogue/TurtleStone.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"

using FireArea = fight_actor_inanimate_epilogue_giantTurtleFireArea;

DESCRIBE(TurtleStone, fight_actorcomp_control_skill_shared_projectile, fallTimeField);

// The family is set up first, and then the flight is replaced by one to a point. Just the x of the
// target is used, and the height comes from the ground there. If no target is filled in, the zero
// it starts with stands, and the stone goes for x 0.
void TurtleStone::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
  Vec3 target{};
  // As this casts to a reference, an actor of another kind throws std::bad_cast here instead of
  // giving null.
  dynamic_cast<const fight_actor_inanimate_skill_projectile&>(*actor).TryGetInitDataTargetPos(target);
  flight.targetType = TargetType::Point;
  flight.target_point = Ground(target.x);
  LobIn(flight.target_point, Stat(fallTimeField));
}

// The landing comes first, while the stone is still alive, because the overrides of Land read its
// position and spawn from it. They are given the planned x and not the point of collision, so the
// blast falls on the column that was announced.
void TurtleStone::OnCollidePoint(Vec3 collidedPoint) {
  Land(flight.target_point.x);
  actor->OnActorDying(actor);
  fight_actorcomp_control_skill_shared_projectile::OnCollidePoint(collidedPoint);
}

// A stone that is thrown at the party, and strikes the column on which it lands, also when nobody can aim at him any
// more.
class HeavyTurtleStone : public TurtleStone {
 public:
  FIELDS(TurtleStone, explodeAreaField);

 protected:
  // What happens to each hero can be changed here without touching the choice of the column. The
  // column's x is passed along for those who need to know the side.
  virtual void Strike(fight_actor_animate* hero, float x) { Hit(hero); }

  void Land(float x) override {
    for (auto* hero : HeroesIn(Column(x, Stat(explodeAreaField)))) Strike(hero, x);
  }

  // The effect is drawn as wide as the column that Land strikes, and at the same point.
  FxElement* PlayDeathFX() override {
    return Fx(EffectDeathPrefab, flight.target_point, {.width = Stat(explodeAreaField)});
  }

  SkillStatField explodeAreaField;
};

// The launchers warn with their own explodeAreaField and fallTimeField, while the stone strikes
// and falls by its own. The two sets have to agree, or the mark on the ground shows the wrong
// width or the wrong time.
class TurtleStoneLauncher : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectilePrefab, spawnDelayField, fallTimeField, explodeAreaField);

 protected:
  void Throw(float x) { ThrowStone(*this, projectilePrefab, Position(), x); }

  const Template* projectilePrefab = nullptr;
  SkillStatField spawnDelayField, fallTimeField, explodeAreaField;
};

// Its mark goes along with one of the heroes until the stone leaves.
class AimingTurtleLauncher : public TurtleStoneLauncher {
 public:
  FIELDS(TurtleStoneLauncher);

 protected:
  virtual std::string_view Gesture() const = 0;

 private:
  Routine Play() override {
    const Use<fight_actor_animate> target_hero = RandomHero();
    if (!target_hero) co_return;
    FreezeWithCaster();
    // The attack has two parts. With a delay of 1 and a fall of 0.8, the mark follows the hero for
    // 1 second, and then the column stands still for 0.8 while the stone is in the air. That
    // second part is all the time there is to step aside.
    const float delay = Stat(spawnDelayField), fall = Stat(fallTimeField);
    Mark(target_hero, delay, Tie::Caster);
    ShowGesture(*caster()->animation_helper());

    float shotTargetX = X(target_hero);
    co_await Over(delay, [&](float) {
      // If the hero is gone while he is aimed at, the last known place is kept and the stone is
      // thrown there.
      if (!IsGone(target_hero)) shotTargetX = X(target_hero);
    });
    // Unlike the mark on the hero, this warning is tied to nobody, because the stone that it
    // announces is on its way whatever happens to him.
    Warn(Column(shotTargetX, Stat(explodeAreaField)), fall, Tie::None);
    Throw(shotTargetX);
  }

  // On top of what he does otherwise. The second animation is empty, and gives him his face back.
  void ShowGesture(KervoAnimationHelper& animation) const {
    constexpr int kTrack = AnimationHelperBase::Blend;
    // This plays on a track of its own, so the animation he is in goes on beneath it.
    animation.SetAnimation(Gesture(), {.track = kTrack, .then = "Blend_Normal"});
  }
};

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_000_shotStone : public TurtleStoneLauncher {
 public:
  FIELDS(TurtleStoneLauncher);

 private:
  Routine Play() override {
    const auto* hero = RandomHero();
    if (!hero) co_return;
    FreezeWithCaster();
    // Here the place is taken at the start and does not follow the hero. In return, the warning
    // covers both parts: a delay of 1 and a fall of 0.8 show the column for 1.8 seconds.
    const float shotTargetX = X(hero), delay = Stat(spawnDelayField);
    Warn(Column(shotTargetX, Stat(explodeAreaField)), delay + Stat(fallTimeField), Tie::None);
    co_await Delay(delay);
    Throw(shotTargetX);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_000_shotStone);

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_000_shotStoneProjectile
    : public HeavyTurtleStone {
 public:
  FIELDS(HeavyTurtleStone, OPTIONAL(spawnSfx), knuckbackTimeField, knuckbackDistanceField);

  void Initialize(fight_actor* actor) override {
    Sfx(spawnSfx);
    HeavyTurtleStone::Initialize(actor);
  }

 private:
  // This replaces the plain hit and does not add to it, so the hit has to be repeated here. The
  // push goes away from the landing point.
  void Strike(fight_actor_animate* hero, float x) override {
    KnockBack(hero, Side(X(hero) - x) * Stat(knuckbackDistanceField), Stat(knuckbackTimeField));
    Hit(hero);
  }

  const SoundClip* spawnSfx = nullptr;
  SkillStatField knuckbackTimeField, knuckbackDistanceField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_000_shotStoneProjectile);

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_001_shotFireStone : public AimingTurtleLauncher {
 public:
  FIELDS(AimingTurtleLauncher);

 private:
  std::string_view Gesture() const override { return "Blend_Skill01_End"; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_001_shotFireStone);

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_001_shotStoneProjectile
    : public HeavyTurtleStone {
 public:
  FIELDS(HeavyTurtleStone);

 private:
  // Whoever stands there is struck first, and then the same column is set on fire. A fire area
  // must be on the stage when the stone lands.
  void Land(float x) override {
    HeavyTurtleStone::Land(x);
    FireArea::Get_Instance()->AddRect(Column(x, Stat(explodeAreaField)));
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_001_shotStoneProjectile);

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_shotStone : public AimingTurtleLauncher {
 public:
  FIELDS(AimingTurtleLauncher);

 private:
  std::string_view Gesture() const override { return "Blend_Volcano_Skill_02"; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_shotStone);

class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_shotStoneProjectile
    : public HeavyTurtleStone {
 public:
  FIELDS(HeavyTurtleStone, aoePrefab);

 private:
  void Land(float x) override {
    HeavyTurtleStone::Land(x);
    // This works because Land is called before the stone dies, while its position can still be
    // asked for.
    SpawnSubObject(aoePrefab, Position());
  }

  const Template* aoePrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_shotStoneProjectile);

// What the stone pot has spilt.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_aoe
    : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE, totalDamageEffectivenessField);

 private:
  float totalDamageEff() const override { return Stat(totalDamageEffectivenessField); }

  SkillStatField totalDamageEffectivenessField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_aoe);
// Both names stand for one behaviour, so a change to the class above changes the fire as well.
SAME_SKILL(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_fireAOE,
           fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_008_aoe);

// An egg from the hot spring. It goes on scalding whoever it has hit.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_default_000_projectile : public ArcingShot {
 public:
  FIELDS(ArcingShot, OPTIONAL(spawnSfx), dotDamageEffectivenessField, dotDamageDurationField);

  void Initialize(fight_actor* actor) override {
    Sfx(spawnSfx);
    ArcingShot::Initialize(actor);
  }

 private:
  void OnAfterCollideActor(fight_actor_animate* collidedActor) override {
    // The shot can also end without having hit anybody, and then there is nobody to burn.
    if (!collidedActor) return;
    Burn(collidedActor, {Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField)}, caster());
  }

  const SoundClip* spawnSfx = nullptr;
  SkillStatField dotDamageEffectivenessField, dotDamageDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_default_000_projectile);

// A jet that goes from one of the party to the next as they fall. It washes the fire off the ground and off the little
// ones.
class fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_002_shotWaterCannon : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damagePerTickEffectivenessField, damageTermField, areaField, prepareTimeField, durationField,
         beamFxPrefab, OPTIONAL(sfx_shot));

 private:
  Routine Play() override {
    Use<fight_actor_animate> currentTarget = target_actor_first();
    if (!currentTarget) co_return;
    EndOnCancel();
    // The beam is declared before the freeze callback, which refers to it and must find it alive.
    Held beam;
    FreezeWithCaster([&] { beam.Stop(); });
    const float area = Stat(areaField), prepareTime = Stat(prepareTimeField);
    // The damage is worked out once, so the whole jet keeps the strength that he had at its
    // beginning.
    const float damagePerTick = caster()->CalculateRawDamage(Stat(damagePerTickEffectivenessField), true);
    const float term = Stat(damageTermField);
    // The mark outlasts the preparation by one term: with 1 second and a term of 0.2, it stays for
    // 1.2. It is set on the first target and does not move on to the next.
    const HeldMark mark(Mark(currentTarget, prepareTime + term, Tie::Caster));
    // Both phases ask this on each step. If it fails during the preparation, the jet does not
    // begin, and if it fails later, the jet breaks off.
    const auto canSpit = [this] { return !CasterIs(Dead | Stunned); };

    if (co_await Over(prepareTime, [&](float) { return canSpit(); })) {
      Beat hitTerm(term);
      co_await Over(Stat(durationField), [&](float) {
        if (!canSpit()) return false;
        // This is an `if`, so there is at most one splash in a frame, however long the frame was.
        if (hitTerm.Due()) {
          // A new target is sought on a beat and not at the moment of the fall. Until then the jet
          // stays where it was. If nobody is left to choose, it ends.
          if (!fight_actor::IsAlive(currentTarget)) currentTarget = RandomHero();
          if (!currentTarget) return false;
          Splash(Column(X(currentTarget), area), damagePerTick);
        }
        // The beam is made when it is first needed. Asking on every step also brings it back after
        // a freeze has stopped it.
        if (!beam) beam = Fx(beamFxPrefab, Mouth());
        if (!IsGone(currentTarget)) {
          beam.ReachTo(SlotPosition(currentTarget, SlotType::Slot_Body));
          // The fire is washed away on every step and not just on the beats. It is the same width
          // as the splash: for an area of 2 around x 5, from 4 to 6.
          FireArea::Get_Instance()->RemoveRange(X(currentTarget) - area / 2, X(currentTarget) + area / 2);
        }
        hitTerm.Count();
        return true;
      });
      beam.Stop();
    }
    // He is released from the skill in both cases, whether the jet ran its full time or was broken
    // off.
    FinishSkill();
  }

  // Without a bone for the mouth, the jet comes from the middle of his slots for the body, so it
  // is still shown.
  Vec3 Mouth() const {
    const Node* mouth = caster()->GetBoneObject("Pivot_Mouth");
    return mouth ? mouth->WorldPosition() : SlotPosition(caster(), SlotType::Slot_Body);
  }

  void Splash(const Rect& column, float damage) {
    Sfx(sfx_shot);
    for (auto* hero : HeroesIn(column)) Hit(hero, {.damage = damage});
    // The little ones lose their fire but take no damage. Other minions in the column fail the
    // cast and are left as they are.
    for (auto* monster : MonstersIn(column, MonsterLayer::Minion_Small | MonsterLayer::Minion_Big)) {
      if (auto* turtle = dynamic_cast<fight_actor_animate_character_monster_epilogue_smallTurtle*>(monster))
        turtle->SetOffFire();
    }
  }

  SkillStatField damagePerTickEffectivenessField, damageTermField, areaField, prepareTimeField, durationField;
  const Template* beamFxPrefab = nullptr;
  const SoundClip* sfx_shot = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_giantTurtle_auto_002_shotWaterCannon);

// Whoever stands in the fire is singed now and then, and goes on burning for a while.
class fight_actorcomp_control_skill_object_epilogue_giantTurtleFireArea_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, dotDamageEffectivenessField, dotDamageDurationField, dotDamageTickTermField,
         aoeDamageEffectivenessField, aoeDamageTickTermField);

 private:
  Routine Play() override {
    const Use<FireArea> area = Caster<FireArea>();
    // The skill lives as long as the fire area that cast it. The check also guards the loop below,
    // which uses the area without asking again.
    EndWhen([&area] { return !area; });
    // The burn and the singeing are worked out once, when the fire area starts, and later changes
    // in stats do not reach them.
    const SkillDOTRuntime burn(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    const float singe = caster()->CalculateRawDamage(Stat(aoeDamageEffectivenessField), false);
    Beat dot(ValidTerm("DOT", Stat(dotDamageTickTermField), 0, 0.1f));
    Beat aoe(ValidTerm("AOE", Stat(aoeDamageTickTermField), 0.1f, 0.5f));
    // The two beats count side by side and do not wait for each other. Both are emptied with a
    // `while`, so a long frame makes up for the ticks it has covered.
    for (;; dot.Count(), aoe.Count()) {
      co_await NextFrame();
      while (dot.Due()) ForEachBurning(*area, [&](auto* hero) { Burn(hero, burn, caster()); });
      while (aoe.Due()) {
        ForEachBurning(*area, [&](auto* hero) { Hit(hero, {.damage = singe, .byCaster = true, .critical = false}); });
      }
    }
  }

  // A term must be greater than the limit, and not equal to it. A DOT term of 0.05 is kept and one
  // of 0 becomes 0.1, while an AOE term of 0.1 already becomes 0.5. Terms near 0 would make the
  // loops above tick without measure.
  static float ValidTerm(std::string_view stream, float term, float tooSmall, float kept) {
    if (term > tooSmall) return term;
    LogWarning(stream, " 데미지 틱의 값이 너무 작습니다. ", kept, " 으로 강제로 수정합니다.");
    return kept;
  }

  // Once for each stretch that somebody stands in.
  static void ForEachBurning(const FireArea& area, auto befall) {
    for (const Rect& rect : area.GetRects()) {
      for (auto* hero : HeroesIn(rect)) befall(hero);
    }
  }

  SkillStatField dotDamageEffectivenessField, dotDamageDurationField, dotDamageTickTermField,
      aoeDamageEffectivenessField, aoeDamageTickTermField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_epilogue_giantTurtleFireArea_default_000);

// One of his little ones comes in, always at the same place.
class fight_actorcomp_control_skill_object_epilogue_giantTurtle_spawnSmallTurtle : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnAtX, spawnMinionCode, startDelay);

 private:
  Routine Play() override {
    StepAlways();
    // With no delay, the little one comes in at once, without waiting for a frame.
    if (startDelay > 0) co_await Delay(startDelay);
    fight_manager::ins->actors->SpawnMonster(spawnMinionCode, caster(), Ground(spawnAtX), MonsterLayer::Minion_Big);
    co_return;
  }

  float spawnAtX = 0, startDelay = 0;
  std::string spawnMinionCode;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_epilogue_giantTurtle_spawnSmallTurtle);
