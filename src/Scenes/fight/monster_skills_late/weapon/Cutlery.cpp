// The Good Cutlery: it stabs, skewers and grows.

#include <glm/geometric.hpp>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Animation/Skeleton.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/families/Fork.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Each step of its rage replaces the one before, and makes it larger.
class fight_actor_animate_character_monster_weapon_000 : public fight_actor_animate_character_monster_boss {
 public:
  struct DamageBuffScalePair {
    static void Describe(Class<DamageBuffScalePair>& c) { MEMBERS(damageBuff, scale); }

    // The scale multiplies the initial size and not the present one, so steps don't build on each
    // other: from 2, steps of 1.2 and 1.5 give 2.4 and then 3, not 3.6.
    Vec3 GetActualLocalScale(Vec3 initialLocalScale) const { return initialLocalScale * scale; }

    float damageBuff = 0;
    Vec3 scale{1};
  };

  // The warning and the dash both take their distance from here, so that they agree on side and
  // length.
  struct Skill04_Helper {
    static float GetMoveDist(float sweepDist, Vec3 folkfallWorldPos, Vec3 bossPos) {
      // The result is signed: a sweep of 6 from a boss at 1 towards a fork at -3 is -6.
      return sweepDist * Side(folkfallWorldPos.x - bossPos.x);
    }
    static Rect GetSweepHitbox(float sweepDist, Vec3 folkfallWorldPos, Vec3 bossPos) {
      return ForkDash::Strip(bossPos.x, GetMoveDist(sweepDist, folkfallWorldPos, bossPos));
    }
  };

  FIELDS(fight_actor_animate_character_monster_boss, scaleTime, scaleCurve, rageBuffInfos, forkIKElementID,
         knifeIKElementID, buffFxStopAfter);

  void Initialize(const Value& value) override {
    // It may come back from its pool fully grown.
    if (rageCount > 0) ResizeCollider(initialHurtboxLocalScale, initialMoveColliderLocalScale);
    fight_actor_animate_character_monster_boss::Initialize(value);
    // The skin must be back at its first size before the next line reads it, or a grown boss would
    // take its grown size as the new starting point. rageCount is cleared only after both of these
    // tests have used it.
    if (rageCount > 0) skinObj()->SetLocalScale(initialLocalScale);
    scaleFrom = scaleTo = initialLocalScale = skinObj()->LocalScale();
    initialHurtboxLocalScale = colliderholder->hurtCollision()->GetNode().LocalScale();
    initialMoveColliderLocalScale = colliderholder->moveCollision()->GetNode().LocalScale();
    rageCount = 0;
    knifeIKTarget = animation_helper()->GetTransformConstraintObject(knifeIKElementID);
    FolkIKTarget = animation_helper()->GetTransformConstraintObject(forkIKElementID);
    buffFxStopTimer = KervoTimer(buffFxStopAfter);
  }

  // An empty list means that it can never rage. The signed size keeps the comparison with an int
  // free of conversions.
  bool CanRageMore() const { return rageCount < std::ssize(rageBuffInfos); }
  void BuffSelf() {
    if (CanRageMore()) ApplyRageBuff();
  }

  engine::Constraint *knifeIKTarget = nullptr, *FolkIKTarget = nullptr;

 protected:
  void Update_Playing() override {
    fight_actor_animate_character_monster_boss::Update_Playing();
    UpdateScale();
    // This stops the effect alone: the rage itself goes on. The timer is tested before it counts,
    // and the stop is repeated on each step until a new rage sets a fresh timer.
    if (buffFxStopTimer.Finished()) return effectManager()->StopStatusEffectFx(StatusEffectType::Rage);
    buffFxStopTimer.Count(Step());
  }

 private:
  void ApplyRageBuff() {
    constexpr float kForGood = 100000;
    // The count moves on as the step is taken, so the first rage uses entry 0. There is no range
    // check here, and callers must ask CanRageMore first.
    const DamageBuffScalePair& step = rageBuffInfos[rageCount++];
    // Overwrite lets the new step take the place of the last one, and the huge duration keeps it
    // up for the whole fight.
    const auto rage =
        StatusEffectDataFactory::CreateRageRuntime(StatusEffectAccumulateType::Overwrite, kForGood, step.damageBuff);
    AddStatusEffect(this, this, StatusEffectType::Rage, rage, false);
    effectManager()->Play_Effect(StatusEffectType::Rage);
    buffFxStopTimer = KervoTimer(buffFxStopAfter);
    ResizeSkinObj(step.GetActualLocalScale(initialLocalScale));
    // The colliders take their new size at once, while the skin grows into it over scaleTime.
    ResizeCollider(step.GetActualLocalScale(initialHurtboxLocalScale),
                   step.GetActualLocalScale(initialMoveColliderLocalScale));
  }

  void ResizeSkinObj(Vec3 targetLocalScale) {
    scaleTimeCount = 0;
    // Growth starts from the size that is shown now, so a step taken in the middle of the last
    // growth doesn't make it jump.
    scaleFrom = skinObj()->LocalScale();
    scaleTo = targetLocalScale;
  }

  void ResizeCollider(Vec3 targetHurtboxLocalScale, Vec3 targetMovecolLocalScale) {
    colliderholder->hurtCollision()->GetNode().SetLocalScale(targetHurtboxLocalScale);
    colliderholder->moveCollision()->GetNode().SetLocalScale(targetMovecolLocalScale);
  }

  void UpdateScale() {
    if (glm::distance(skinObj()->LocalScale(), scaleTo) < 1e-5f) return;
    const float t = scaleTimeCount / scaleTime;
    // From t = 1 on the target is set outright, so the final size is exact even if the curve
    // doesn't end at 1. With a scaleTime of 0.5, a count of 0.25 reads the curve at 0.5.
    skinObj()->SetLocalScale(t < 1 ? scaleFrom + (scaleTo - scaleFrom) * scaleCurve.Evaluate(t) : scaleTo);
    scaleTimeCount += Step();
  }

  float scaleTime = 0.5f;
  Curve scaleCurve;
  std::vector<DamageBuffScalePair> rageBuffInfos;
  std::string forkIKElementID = "Fork_IK", knifeIKElementID = "Knife_IK";
  float buffFxStopAfter = 0.75f;

  int rageCount = 0;
  float scaleTimeCount = 0;
  Vec3 scaleFrom{1}, scaleTo{1};
  Vec3 initialLocalScale{1}, initialHurtboxLocalScale{1}, initialMoveColliderLocalScale{1};
  KervoTimer buffFxStopTimer;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_000);

using Cutlery = fight_actor_animate_character_monster_weapon_000;

CAST_CONDITION(OfCaster<Cutlery>([](auto& boss) { return boss.CanRageMore(); }), "monster_weapon_000_auto_001");

// ForkAim does the aiming, and this class tells it which bone to move and marks a column where the
// aim has settled.
class fight_actorcomp_control_skill_monster_weapon_000_auto_000_ikfollow : public ForkAim {
 public:
  FIELDS(ForkAim, warnDuration, areaField);

 protected:
  float warnDuration = 2;
  SkillStatField areaField;

 private:
  // The bone is the target of the constraint that Initialize looked up by forkIKElementID, so it
  // needs a Cutlery as its caster whose skeleton has that constraint.
  engine::Bone& Fork() const override { return *Caster<Cutlery>()->FolkIKTarget->target; }
  void OnAimed(Vec3 spot) override { Warn(Column(spot.x, Stat(areaField)), warnDuration, Tie::Self); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_000_auto_000_ikfollow);

class fight_actorcomp_control_skill_monster_weapon_000_auto_001_buff : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto actor_weapon = Caster<Cutlery>()) actor_weapon->BuffSelf();
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_000_auto_001_buff);

// The same aim, but it warns of all the way from the boss to the fork's side.
class fight_actorcomp_control_skill_monster_weapon_000_auto_003_folkfall
    : public fight_actorcomp_control_skill_monster_weapon_000_auto_000_ikfollow {
 public:
  FIELDS(fight_actorcomp_control_skill_monster_weapon_000_auto_000_ikfollow);

 private:
  void OnAimed(Vec3 spot) override {
    // Here areaField is the length of the sweep and not the width of a column. The sweep skill has
    // an areaField of its own, and the two must hold the same value for the warning to cover the
    // dash.
    Warn(Cutlery::Skill04_Helper::GetSweepHitbox(Stat(areaField), spot, caster()->Position()), warnDuration, Tie::Self);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_000_auto_003_folkfall);

// The dash that follows that warning: ForkDash moves the boss, and this class gives the signed
// distance and what happens to those in the way.
class fight_actorcomp_control_skill_monster_weapon_000_auto_003_sweep : public ForkDash {
 public:
  FIELDS(ForkDash, thrustFXPrefab, areaField);

 private:
  engine::Bone& Fork() const override { return *Caster<Cutlery>()->FolkIKTarget->target; }
  float GetMoveDist(Vec3 fork) const override {
    return Cutlery::Skill04_Helper::GetMoveDist(Stat(areaField), fork, caster()->Position());
  }

  void OnSetOff(const Rect& hitbox) override {
    // The effect is centred on the strip and stretched to its width, and it faces the way that the
    // strip lies from the boss.
    Fx(thrustFXPrefab, {hitbox.Center().x, PlayArea().y + 2, caster()->Position().z},
       {.width = hitbox.width, .direction = Side(hitbox.Center().x - X(caster()))});
  }

  void Strike(fight_actor_animate* hero, float direction) override {
    Hit(hero);
    // Heroes are thrown along the dash, whichever side of the boss they stand on.
    KnockBack(hero, 3 * direction);
  }

  const Template* thrustFXPrefab = nullptr;
  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_000_auto_003_sweep);
