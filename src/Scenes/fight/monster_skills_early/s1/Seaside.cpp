/*
 * Holds an arcing shot taken over as it is, a lob into the first boss that ends in a rage effect
 * for it, and a charge that turns to its target and dashes. The shared skill bases do the flying
 * and ramming; the code here sets them up and decides what follows.
 */
#include "Scenes/fight/actors/s1/Seaside.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/families/BodyCharge.h"
#include "Scenes/fight/skills/kit/Kit.h"

SAME_SKILL(fight_actorcomp_control_skill_monster_002_boss_auto_001_projectile, ArcingShot);

// The crab throws its lemon into the boss, and that angers it. What is seen flying is a bone of the crab.
class fight_actorcomp_control_skill_monster_002_bossCrab_throwBomb : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, throwTime, OPTIONAL(successExplodeFx), damageBuffFactorField, durationField);

 private:
  static fight_actor_animate* FirstBoss() { return fight_manager::ins->actors->Get_firstBoss(); }

  Routine Play() override {
    if (IsGone(FirstBoss())) co_return End();
    const auto bossCrab = Caster<fight_actor_animate_character_monster_002_bossCrab>();
    if (!bossCrab) co_return;
    const auto rageRuntime = StatusEffectDataFactory::CreateRageRuntime(
        StatusEffectAccumulateType::Overwrite, Stat(durationField), Stat(damageBuffFactorField));
    // Aims at the boss's centre as it is now. The rage is already built by then, so its numbers
    // are those of the throw and not of the impact.
    LobIn(HurtCenter(FirstBoss()), throwTime, Past::Drop);
    co_await Over(throwTime, [&](float) {
      // The skill's own position does the flying, and the bone is only laid on it. The crab is
      // asked for again each frame, as it may go before the lemon lands.
      if (bossCrab && bossCrab->bombIKTarget) bossCrab->SetBoneWorldPos(*bossCrab->bombIKTarget->target, Position());
      Fly();
    });
    Fx(successExplodeFx, Position());
    BuffBoss(rageRuntime);
  }

  void BuffBoss(const StatusEffectRuntime& rage) {
    // The boss is looked up again after the flight. If it has died, the explosion still shows but
    // no rage is given.
    if (fight_actor::IsAlive(FirstBoss())) Give(FirstBoss(), rage);
  }

  float throwTime = 0.5f;
  const Template* successExplodeFx = nullptr;
  SkillStatField damageBuffFactorField, durationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_002_bossCrab_throwBomb);

// The shell skids through the party.
class fight_actorcomp_control_skill_monster_002_shell_default_000 : public BodyCharge {
 public:
  FIELDS(BodyCharge, attack_duration);

  void Initialize(fight_actor* actor) override {
    constexpr float kDistance = 4;
    BodyCharge::Initialize(actor);
    const fight_actor* target = target_actor_first();
    // Without a target there is no turn and no dash, and OnEnabled then rams for a time of 0.
    init_failed = !target;
    if (init_failed) return;
    caster()->SetDirection(Side(X(target) - X(caster())));
    // The dash takes as long as the Attack animation, whereas the ramming lasts for
    // attack_duration. They are set apart, so a change to one does not move the other.
    Dash(kDistance, caster()->animation_helper()->GetAnimationDuration("Attack"));
  }

  void OnEnabled() override { Run(Ram(init_failed ? 0 : attack_duration)); }

 private:
  float attack_duration = 0.8f;
  bool init_failed = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_002_shell_default_000);
