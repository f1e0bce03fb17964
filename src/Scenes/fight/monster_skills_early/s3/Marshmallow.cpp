// A marshmallow that somebody has dropped. It catches a hero with a long strand, draws that one in, and again whenever
// it has got too far away, until its time is up.

#include <algorithm>
#include <cmath>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

// Of the marshmallow, but for the second, which is the hero's.
static const ActorVar<engine::Bone*> KEY_TARGET_BONE{"S3_MARSHMALLOW_TARGET_BONE"};
static const ActorVar<bool> KEY_IS_ATTATCHED{"S3_MARSHMALLOW_IS_ATTATCHED"};
static const ActorVar<Use<fight_actor_animate>> KEY_ATTATCHED_ACTOR{"S3_MARSHMALLOW_ATTATCHED_ACTOR"};
static const ActorVar<float> KEY_PULLAGAIN_RANGE{"S3_MARSHMALLOW_PULLAGAIN_RANGE"};

class fight_actor_inanimate_s3_marshmallow : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object, PullAgainRange, boneFollowObject, OPTIONAL(strandPrefab));

  void Initialize(const Value& value) override {
    fight_actor_inanimate_character_object::Initialize(value);
    objectToFollow = {};
    timer = GetNode().Get<fight_actorcomp_optional_timer>();
    targetBone = animation_helper()->FindBone("pivot_target");
    if (targetBone) boneFollowObject->SetWorldPosition(BonePosToWorldPos(*targetBone));
    actor_variables.Set(KEY_TARGET_BONE, targetBone);
    actor_variables.Set(KEY_PULLAGAIN_RANGE, pullAgainRange());
  }

  void OnFightFinished(bool playerWin) override {
    fight_actor_inanimate_character_object::OnFightFinished(playerWin);
    ForceTimeout();
  }

  float pullAgainRange() const { return PullAgainRange.GetValue(this); }
  fight_actor_animate* Caught() const { return actor_variables.Get(KEY_ATTATCHED_ACTOR).Get(); }

  // None: the strand goes back.
  void SetTargetBoneFollowObject(Node* object) {
    if (object && !objectToFollow) reach = 0;
    objectToFollow = object;
    if (!object) strand.Shrink(0.2f);
  }

  void ForceTimeout() {
    if (timer) timer->ForceTimeout();
  }

 protected:
  void Update_Playing() override {
    fight_actor_inanimate_character_object::Update_Playing();
    if (objectToFollow) Follow();
    const auto caught = actor_variables.Find<Use<fight_actor_animate>>(KEY_ATTATCHED_ACTOR);
    if (caught && *caught && !IsAlive(caught->Get()) && timer && !timer->timeOut) timer->ForceTimeout();
  }

  void OnDisabled(bool initialized) override {
    fight_actor_inanimate_character_object::OnDisabled(initialized);
    strand.Stop();
  }

 private:
  void Follow() {
    constexpr float kReachTime = 0.4f;
    const Vec3 goal = objectToFollow->WorldPosition(), from = SlotPosition(this, SlotType::Slot_Body);
    boneFollowObject->SetWorldPosition(goal);
    if (targetBone) SetBoneWorldPos(*targetBone, goal);

    if (!strand) strand = Fx(strandPrefab, from);
    reach = std::min(reach + Step() / kReachTime, 1.0f);
    strand.MoveTo(from);
    if (auto* line = dynamic_cast<FxLineElement*>(strand.Get())) line->UpdateLineEnd(Lerp(from, goal, reach));
  }

  RankInfoField PullAgainRange;
  Ref<Node> boneFollowObject;
  const Template* strandPrefab = nullptr;

  engine::Bone* targetBone = nullptr;
  Ref<fight_actorcomp_optional_timer> timer;
  Use<Node> objectToFollow;
  Held strand;
  float reach = 0;  // how much of its way the strand has gone
};
REGISTER_CLASS(fight_actor_inanimate_s3_marshmallow);

using Marshmallow = fight_actor_inanimate_s3_marshmallow;

static bool IsFree(const fight_actor_animate* hero) { return !hero->actor_variables.Get(KEY_IS_ATTATCHED); }

CAST_CONDITION(OfCaster<Marshmallow>([](auto& marshmallow) {
                 return !marshmallow.Caught() &&
                        std::ranges::any_of(fight_manager::ins->actors->GetAllHeroesAlive(), IsFree);
               }),
               "object_s3_marshmallow_auto_000");
CAST_CONDITION(OfCaster<Marshmallow>([](auto& marshmallow) {
                 const fight_actor_animate* caught = marshmallow.Caught();
                 return !IsGone(caught) &&
                        std::abs(X(caught) - X(&marshmallow)) >= marshmallow.actor_variables.Get(KEY_PULLAGAIN_RANGE);
               }),
               "object_s3_marshmallow_auto_001");

class fight_actorcomp_control_inanimate_object_s3_marshmallow : public fight_actorcomp_control_BT {
 public:
  FIELDS(fight_actorcomp_control_BT);

  bool PlayIdle() override {
    return Enter({status::Idle_Fight, kLoop, {}, Sweet().Caught() ? "Idle_Catch" : "Idle_Fight"});
  }

  bool PlayDying() override {
    if (Is(status::Dying)) return true;
    fight_actor_animate* caught = Sweet().Caught();
    if (caught && IsHolding()) PlayOnce("Blend_Target_End", {.track = 1});
    Sweet().SetTargetBoneFollowObject(nullptr);
    if (caught) caught->actor_variables.Set(KEY_IS_ATTATCHED, false);
    return Enter({status::Dying, kOnce, {}, caught ? "Dying_Catch" : "Dying_Fight"});
  }

  void OnDyingAnimationComplete(std::string_view anim_name) override {
    if (anim_name.starts_with("Dying")) PlayStatus(status::Dead);
  }

 private:
  Marshmallow& Sweet() const { return dynamic_cast<Marshmallow&>(*actor); }
  bool IsHolding() const {
    return std::ranges::any_of(std::array{"Blend_Target_Catch", "Blend_Target_Loop", "Blend_Target_Pull"},
                               [this](auto* held) { return actor->animation_helper()->IsPlayingAnimation(held, 1); });
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_marshmallow);

static void DrawIn(const Marshmallow& marshmallow, fight_actor_animate* hero, float pullTime) {
  KnockBack(hero, X(&marshmallow) - X(hero), pullTime);
}

// Reaches for a hero whom no other one has caught. Once it has drawn that one in, the marshmallow keeps hold by itself.
class fight_actorcomp_control_skill_object_s3_marshmallow_auto_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, followTargetAfter, grabTargetAfter, pullTargetAfter, pullTime);

  void OnFightFinished(bool) override { End(); }

 private:
  Routine Play() override {
    const auto marshmallow = Caster<Marshmallow>();
    Actors heroes = MainHeroesAlive();
    heroes.erase_if([](const auto* hero) { return !IsFree(hero); });
    const Use<fight_actor_animate> currentTarget = Extensions_IList::SelectRandom(heroes);
    if (!marshmallow || !currentTarget) {
      co_await NextFrame();
      if (marshmallow) marshmallow->skill->CancelSkill(false);
      co_return;
    }

    marshmallow->actor_variables.Set(KEY_ATTATCHED_ACTOR, currentTarget);
    currentTarget->actor_variables.Set(KEY_IS_ATTATCHED, true);
    EndOnCancel();
    EndWhen([=] {
      if (!IsGone(currentTarget)) return false;
      marshmallow->actor_variables.Set(KEY_ATTATCHED_ACTOR, {});
      if (currentTarget) currentTarget->actor_variables.Set(KEY_IS_ATTATCHED, false);
      marshmallow->SetTargetBoneFollowObject(nullptr);
      marshmallow->skill->CancelSkill(false);
      return true;
    });

    Node* const body = currentTarget->GetSlot(SlotType::Slot_Body);
    KervoAnimationHelper& figure = *marshmallow->animation_helper();
    co_await Delay(followTargetAfter);
    marshmallow->SetTargetBoneFollowObject(body);
    co_await NextFrame();
    co_await Delay(grabTargetAfter - followTargetAfter);
    figure.SetAnimation("Blend_Target_Catch", false, 1, 1);
    marshmallow->SetTargetBoneFollowObject(body);
    co_await NextFrame();
    co_await Delay(pullTargetAfter - grabTargetAfter);
    DrawIn(*marshmallow, currentTarget, pullTime);
    figure.SetAnimation("Blend_Target_Pull", true, 1, 1);
    figure.AddAnimation("Blend_Target_Loop", true, 1);
  }

  float followTargetAfter = 0.43333334f, grabTargetAfter = 0.8333333f, pullTargetAfter = 1.5f, pullTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_marshmallow_auto_000);

class fight_actorcomp_control_skill_object_s3_marshmallow_auto_001 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, pullTime);

 private:
  Routine Play() override {
    const auto marshmallow = Caster<Marshmallow>();
    fight_actor_animate* caught = marshmallow ? marshmallow->Caught() : nullptr;
    if (IsGone(caught)) co_return;
    KervoAnimationHelper& figure = *marshmallow->animation_helper();
    figure.SetAnimation("Blend_Target_Pull", false, 1, 1);
    figure.AddAnimation("Blend_Target_Loop", true, 1);
    DrawIn(*marshmallow, caught, pullTime);
  }

  float pullTime = 0.33333334f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_marshmallow_auto_001);
