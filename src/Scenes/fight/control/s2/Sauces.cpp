// The controls of the second season's bosses: one that casts whatever is ready, and the Three Sauces' schedule.

#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

// It has no schedule. Its instant skills go off whatever else it is doing, also under a stun.
class fight_actorcomp_control_animate_s2boss : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);

 private:
  void Fight(float) override {
    const bool stunned = IsStunned();
    // A cast broken by the stun is cancelled before the next skill is looked up.
    if (stunned) conduct::CancelSkill(*actor);
    if (Is(status::Awake)) return;

    fight_skill* skill = CurrentSkillToCast();
    // Null counts as not instant, so with nothing ready a stun leads to the Stunned status, and a
    // running cast goes on to FinishTurn.
    const bool isInstant = skill && !skill->skill_data->isTimelineType;
    if (stunned) {
      isInstant ? PlayStatus(status::CastSkill, skill) : PlayStatus(status::Stunned);
    } else if (Is(status::CastSkill)) {
      // A ready instant skill goes off on top of the running cast; a timeline skill is passed over
      // until this status has ended.
      if (isInstant) PlayStatus(status::CastSkill, skill);
      FinishTurn();
    } else if (skill) {
      PlayStatus(status::CastSkill, skill);
    } else if (actor->skill->IsSkillTypeCooldown(SkillType::Default) || !Approach()) {
      Idle();
    }
  }

  fight_skill* CurrentSkillToCast() const {
    // The order is the priority: with both ready, the auto skill is returned and the default one
    // waits for a later frame.
    for (const SkillType type : {SkillType::Auto, SkillType::Default}) {
      if (actor->skill->CanCastSkill(type, GetCurrentAttackTarget())) return actor->skill->GetPickedSkill(type);
    }
    return nullptr;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s2boss);

// The body plays the statuses; each head has a track of its own, on which its skills play.
class fight_actorcomp_control_animate_s2boss001_timeline : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);

  void Initialize(fight_actor* actor) override {
    ScriptedBoss::Initialize(actor);
    snakeDyingDissolveDelayTimer = KervoTimer(0.5f);
  }

  bool PlaySleep() override {
    // Without this return the loops of the heads would be started afresh on a repeated call.
    if (Is(status::Sleep)) return true;
    ScriptedBoss::PlaySleep();
    for (const Head& head : kHeads) Loop(head.idle, {.track = head.track});
    return true;
  }

  bool PlayDying() override {
    if (Is(status::Dying)) return true;
    ScriptedBoss::PlayDying();
    for (const Head& head : kHeads) PlayOnce(head.dying, {.track = head.track});
    return true;
  }

 private:
  struct Head {
    int track;
    std::string_view idle, dying;
  };

  static constexpr std::string_view BUFF_SELF = "BuffSelf";
  static constexpr Head kHeads[] = {{4, "Idle_Fight_Snake_Blue", "Dying_Snake_Blue"},
                                    {3, "Idle_Fight_Snake_Green", "Dying_Snake_Green"},
                                    {2, "Idle_Fight_Snake_Red", "Dying_Snake_Red"}};

  // The schedule runs on under a stun, and waits only while there is nobody to walk to.
  void Fight(float step) override {
    // The chain stops at the first step that returns true, so a due action keeps the boss from
    // attacking or walking in that frame. If all five return false, the time stands still.
    if (PerformDueActions() || SufferStun() || FinishTurn() || Attack() || CloseIn()) timelineTime += step;
  }

  bool CloseIn() { return actor->skill->IsSkillTypeCooldown(SkillType::Default) ? Approach() : Idle(); }

  void PerformTimelineAction(const TimelineActionElement& action) override {
    if (action.actionType == TimelineActionType::CastSkill) return ScriptedBoss::PerformTimelineAction(action);
    if (action.actionName != BUFF_SELF) return LogWarning("ActionType Manual not defined: ", action.actionName);
    // The cast to a reference throws std::bad_cast if the actor is no RagingBoss, so a schedule
    // with BuffSelf in it needs such an actor.
    dynamic_cast<RagingBoss&>(*actor).BuffSelf();
  }

  void Die() override {
    ScriptedBoss::Die();
    // The delay and the fade move on by one Step() per call, so Die has to be called again and
    // again for the snakes to vanish.
    PlaySnakeDissolveEffect();
  }

  void PlaySnakeDissolveEffect() {
    constexpr std::string_view kDissolve = "_DissolveThreashold";
    if (!snakeDyingDissolveDelayTimer.Finished()) {
      snakeDyingDissolveDelayTimer.Count(Step());
      return;
    }
    SkeletonAnimationHelper& skeleton = *actor->animation_helper()->skeletonHelper();
    const float now = skeleton.GetFloatMaterialProperty(kDissolve);
    // Each call covers the share Step() of what is left: with a step of 0.1 the value goes 0, 0.1,
    // 0.19, 0.271. That alone would creep towards 1 without end, so the last 0.0001 is jumped.
    skeleton.SetMaterialProperty(kDissolve, std::abs(1 - now) < 1e-4f ? 1 : engine::Lerp(now, 1.0f, Step()));
  }

  KervoTimer snakeDyingDissolveDelayTimer;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s2boss001_timeline);
