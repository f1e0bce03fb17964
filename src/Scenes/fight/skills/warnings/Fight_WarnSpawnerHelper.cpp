#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

#include <algorithm>
#include <cmath>

#include "Data/Skills/SkillRecords.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// A blow may fall so long after its sign.
constexpr float kLateBy = 0.35f;

constexpr std::string_view kWarnAreaPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnarea";
constexpr std::string_view kWarnMazePath = "prefabs/scenes/fight/skill/warn/fight_skill_warnarea_maze";
constexpr std::string_view kWarnSmallPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnminion_small";
constexpr std::string_view kWarnBigPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnminion_big";
constexpr std::string_view kWarnTargetPath = "prefabs/scenes/fight/skill/warn/fight_skill_warntarget";

Node* ObtainWarning(const Template* prefab, const Value& initData, bool activate) {
  return &fight_manager::ins->prefabVarietyPooler->Obtain(prefab, initData, activate);
}

Node* ObtainRedGround(std::string_view path, const Fight_WarnSpawnerHelper::WarnAreaInitData& initData, bool activate) {
  Node* warning = ObtainWarning(Template::Load(path), initData, activate);
  fight_actor* announcer = initData.announcer ? initData.announcer : initData.spawner;
  if (announcer) Signs::Get().Add(Question::Leave, *warning, *announcer);
  return warning;
}

}  // namespace

using WarnHelper = Fight_WarnSpawnerHelper;

Node* WarnHelper::ObtainWarnArea(const WarnAreaInitData& initData, bool activate) {
  return ObtainRedGround(kWarnAreaPath, initData, activate);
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
  return ObtainWarnArea(spawner, Column(center_x, width), warnDuration, destroyOnActorInvalid, activate);
}

void WarnHelper::KeepUntilBlow(Node* warning) { warning->Get<fight_actor_inanimate_warnarea>()->awaitsBlow = true; }

// A warning may go along with its caster.
auto WarnHelper::WarnedGround(float lateBy) -> Stretches {
  static const Template* const kPrefabs[] = {Template::Load(kWarnAreaPath), Template::Load(kWarnMazePath)};
  const auto& pools = fight_manager::ins->prefabVarietyPooler->prefabPoolerDictionary();
  Stretches found;
  for (const Template* prefab : kPrefabs) {
    const auto pool = pools.find(prefab);
    if (pool == pools.end()) continue;
    for (const Node* warning : pool->second->childs()) {
      if (!warning->IsActive()) continue;
      const auto& red = *warning->Get<fight_actor_inanimate_warnarea>();
      const float x = warning->WorldPosition().x, reach = red.warnArea().width / 2;
      if (!red.isOver || red.secondsOver < lateBy) found.push_back({x - reach, x + reach});
    }
  }
  return found;
}

bool WarnHelper::IsWarned(Rect place) {
  return std::ranges::any_of(WarnedGround(kLateBy),
                             [&](const Stretch& red) { return red.Reaches(place.x, place.XMax()); });
}

bool WarnHelper::IsRedAhead(const Rect& body, float step) {
  const float from = body.x + std::min(step, 0.0f), to = body.XMax() + std::max(step, 0.0f);
  return std::ranges::any_of(WarnedGround(kLateBy), [&](const Stretch& red) {
    return red.Reaches(from, to) && !red.Reaches(body.x, body.XMax());
  });
}

Node* WarnHelper::ObtainWarnAreaMaze(const WarnAreaInitData& initData, bool activate) {
  return ObtainRedGround(kWarnMazePath, initData, activate);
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
  if (minionType != WarnMinionType::Small && minionType != WarnMinionType::Big) return nullptr;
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
  return ObtainWarnMinion(spawner, minionToWarn->Position(), minionType, warnDuration, snap_ground, activate);
}

Node* WarnHelper::ObtainWarnMinionPrefab(const Template* prefab, const WarnMinionInitData& initData, bool activate) {
  return ObtainWarning(prefab, initData, activate);
}

Node* WarnHelper::ObtainWarnMinionPrefab(const Template* prefab, fight_actor* spawner, Vec3 pos, float warnDuration,
                                         bool snap_ground, bool activate) {
  if (snap_ground) pos.y = fight_manager::ins->ground_y();
  return ObtainWarnMinionPrefab(prefab, {spawner, pos, warnDuration}, activate);
}

Node* WarnHelper::ObtainTargetWarner(fight_actor* spawner, fight_actor_animate* attatchToTarget, float destroy_after,
                                     bool shouldFollowTarget, bool activate) {
  if (!attatchToTarget) {
    LogError("AttatchToTarget NULL! returning null...");
    return nullptr;
  }
  const fight_actor_inanimate_warntarget::WarnTargetInitData initData(spawner, attatchToTarget, destroy_after);
  Node* warner = ObtainWarning(Template::Load(kWarnTargetPath), initData, activate);
  const Vec3 feet = attatchToTarget->Position();
  warner->SetWorldPosition({feet.x, SlotPosition(attatchToTarget, SlotType::Slot_Marker).y, feet.z});
  if (shouldFollowTarget) FollowObject::AttatchAndFollow(*warner, &attatchToTarget->GetNode(), true, false);
  return warner;
}

Use<Node> fight_actorcomp_control::Warn(Rect area, float seconds, Tie tie) {
  WarnHelper::WarnAreaInitData red(WarnsFor(tie), area, seconds, tie != Tie::None);
  red.announcer = actor.Get();
  return WarnHelper::ObtainWarnArea(red, true);
}

Use<Node> fight_actorcomp_control::Mark(fight_actor_animate* target, float seconds, Tie tie) {
  return WarnHelper::ObtainTargetWarner(WarnsFor(tie), target, seconds, true, true);
}
