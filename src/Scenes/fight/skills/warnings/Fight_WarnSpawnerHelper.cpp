/*
 * Fetches warnings from the fight's pool: red ground, marks where minions will appear, and marks
 * over a target. The many overloads pack their arguments into init data and narrow down to a few
 * calls, which end in ObtainWarning. Red ground takes one more step there and is also entered in
 * Signs under whoever announces it. Warn and Mark, the members of fight_actorcomp_control at the
 * end, are the short way in for controls and hand over warnings that are already active.
 */
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

#include "Data/Skills/SkillRecords.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

constexpr std::string_view kWarnSmallPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnminion_small";
constexpr std::string_view kWarnBigPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnminion_big";
constexpr std::string_view kWarnTargetPath = "prefabs/scenes/fight/skill/warn/fight_skill_warntarget";

// The shared way into the pool for each kind of warning here. It needs a running fight, since it
// goes through fight_manager::ins.
Node* ObtainWarning(const Template* prefab, const Value& initData, bool activate) {
  return &fight_manager::ins->prefabVarietyPooler->Obtain(prefab, initData, activate);
}

Node* ObtainRedGround(std::string_view path, const Fight_WarnSpawnerHelper::WarnAreaInitData& initData, bool activate) {
  Node* warning = ObtainWarning(Template::Load(path), initData, activate);
  // The announcer takes precedence, because the spawner may be a different actor from the one who
  // gives the warning. With neither of them set, the ground is still shown but no sign is entered.
  fight_actor* announcer = initData.announcer ? initData.announcer : initData.spawner;
  if (announcer) Signs::Get().Add(Question::Leave, *warning, *announcer);
  return warning;
}

}  // namespace

using WarnHelper = Fight_WarnSpawnerHelper;

Node* WarnHelper::ObtainWarnArea(const WarnAreaInitData& initData, bool activate) {
  return ObtainRedGround(kAreaPath, initData, activate);
}

Node* WarnHelper::ObtainWarnArea(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                                 bool activate) {
  return ObtainWarnArea({spawner, rect, warnDuration, destroyOnActorInvalid}, activate);
}

Node* WarnHelper::ObtainWarnArea(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                                 KervoPivot playAreaPivotToFollow, bool activate) {
  return ObtainWarnArea({spawner, rect, warnDuration, destroyOnActorInvalid, playAreaPivotToFollow}, activate);
}

Node* WarnHelper::ObtainWarnArea(fight_actor* spawner, float center_x, float, float width, float warnDuration,
                                 bool destroyOnActorInvalid, bool activate) {
  // The unnamed float is the centre's height, which is ignored: Column needs just the middle and
  // the width.
  return ObtainWarnArea(spawner, Column(center_x, width), warnDuration, destroyOnActorInvalid, activate);
}

// The node must be red ground from this helper: the component is used without a null test, so a
// minion or target mark must not be passed here.
void WarnHelper::KeepUntilBlow(Node* warning) { warning->Get<fight_actor_inanimate_warnarea>()->awaitsBlow = true; }

Node* WarnHelper::ObtainWarnAreaMaze(const WarnAreaInitData& initData, bool activate) {
  return ObtainRedGround(kMazeAreaPath, initData, activate);
}

Node* WarnHelper::ObtainWarnAreaMaze(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                                     bool activate) {
  return ObtainWarnAreaMaze({spawner, rect, warnDuration, destroyOnActorInvalid}, activate);
}

Node* WarnHelper::ObtainWarnAreaMaze(fight_actor* spawner, float center_x, float, float width, float warnDuration,
                                     bool destroyOnActorInvalid, bool activate) {
  return ObtainWarnAreaMaze(spawner, Column(center_x, width), warnDuration, destroyOnActorInvalid, activate);
}

Node* WarnHelper::ObtainWarnMinion(WarnMinionInitData initData, WarnMinionType minionType, bool snap_ground,
                                   bool activate) {
  // Tested before a prefab is loaded, so that an unexpected value doesn't fall through to the
  // small mark below.
  if (minionType != WarnMinionType::Small && minionType != WarnMinionType::Big) return nullptr;
  // initData is this function's own copy, so moving it to the ground leaves the caller's data as
  // it was.
  if (snap_ground) initData.target.y = fight_manager::ins->ground_y();
  const Template* prefab = Template::Load(minionType == WarnMinionType::Big ? kWarnBigPath : kWarnSmallPath);
  return ObtainWarnMinionPrefab(prefab, initData, activate);
}

Node* WarnHelper::ObtainWarnMinion(fight_actor* spawner, Vec3 minionPos, WarnMinionType minionType, float warnDuration,
                                   bool snap_ground, bool activate) {
  return ObtainWarnMinion({spawner, minionPos, warnDuration}, minionType, snap_ground, activate);
}

Node* WarnHelper::ObtainWarnMinion(fight_actor* spawner, const fight_actor* minionToWarn, WarnMinionType minionType,
                                   float warnDuration, bool snap_ground, bool activate) {
  // The minion's position is read once, here. The warning is given a place and not the minion, so
  // later steps of the minion don't reach it through this call.
  return ObtainWarnMinion(spawner, minionToWarn->Position(), minionType, warnDuration, snap_ground, activate);
}

// For a prefab of the caller's choice. There is no snapping at this level; the position in
// initData is used as given.
Node* WarnHelper::ObtainWarnMinionPrefab(const Template* prefab, const WarnMinionInitData& initData, bool activate) {
  return ObtainWarning(prefab, initData, activate);
}

Node* WarnHelper::ObtainWarnMinionPrefab(const Template* prefab, fight_actor* spawner, Vec3 pos, float warnDuration,
                                         bool snap_ground, bool activate) {
  // Snapping changes the height and leaves x and z alone: (3, 2, 1) with the ground at 0 becomes
  // (3, 0, 1).
  if (snap_ground) pos.y = fight_manager::ins->ground_y();
  return ObtainWarnMinionPrefab(prefab, {spawner, pos, warnDuration}, activate);
}

Node* WarnHelper::ObtainTargetWarner(fight_actor* spawner, fight_actor_animate* attatchToTarget, float destroy_after,
                                     bool shouldFollowTarget, bool activate) {
  // Tested first, since everything below reads the target. Callers must be ready for a null
  // result, and so must those of Mark, which passes its target straight on.
  if (!attatchToTarget) {
    LogError("AttatchToTarget NULL! returning null...");
    return nullptr;
  }
  const fight_actor_inanimate_warntarget::WarnTargetInitData initData(spawner, attatchToTarget, destroy_after);
  Node* warner = ObtainWarning(Template::Load(kWarnTargetPath), initData, activate);
  // In a crowd their bar climbs, and the mark with it.
  if (const fight_healthbar* bar = attatchToTarget->healthbar; bar && shouldFollowTarget) {
    warner->SetWorldPosition(bar->GetNode().WorldPosition());
    FollowObject::AttatchAndFollow(*warner, &bar->GetNode(), true, false);
    return warner;
  }
  const Vec3 feet = attatchToTarget->Position();
  // Reached without a health bar, or when the mark is to stay put. The height comes from the
  // marker slot, while x and z come from the actor's own position, so a slot that sits off to one
  // side doesn't shift the mark.
  warner->SetWorldPosition({feet.x, SlotPosition(attatchToTarget, SlotType::Slot_Marker).y, feet.z});
  if (shouldFollowTarget) FollowObject::AttatchAndFollow(*warner, &attatchToTarget->GetNode(), true, false);
  return warner;
}

Use<Node> fight_actorcomp_control::Warn(Rect area, float seconds, Tie tie) {
  // Any tie but None also makes the warning end when its spawner becomes invalid. The spawner
  // depends on the tie.
  WarnHelper::WarnAreaInitData red(WarnsFor(tie), area, seconds, tie != Tie::None);
  // Whatever the tie made the spawner, the sign is entered under this control's own actor.
  red.announcer = actor.Get();
  return WarnHelper::ObtainWarnArea(red, true);
}

Use<Node> fight_actorcomp_control::Mark(fight_actor_animate* target, float seconds, Tie tie) {
  return WarnHelper::ObtainTargetWarner(WarnsFor(tie), target, seconds, true, true);
}
