#pragma once

#include <string_view>

#include "Scenes/fight/actors/WarningActors.h"
#include "Utilities/Math/KervoPivot.h"

// Takes warnings from the fight's pool. Each shows itself for its seconds of fight time and then goes back by itself.
// Controls usually say Warn or Mark instead.
struct Fight_WarnSpawnerHelper {
  enum class WarnMinionType { Small, Big };

  using WarnAreaInitData = fight_actor_inanimate_warnarea::WarnAreaInitData;
  using WarnMinionInitData = fight_actor_inanimate_warnminion::WarnMinionInitData;

  // Red ground.
  static constexpr std::string_view kAreaPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnarea";
  static constexpr std::string_view kMazeAreaPath = "prefabs/scenes/fight/skill/warn/fight_skill_warnarea_maze";

  static Node* ObtainWarnArea(const WarnAreaInitData& initData, bool activate);
  static Node* ObtainWarnArea(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                              bool activate);
  static Node* ObtainWarnArea(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                              KervoPivot playAreaPivotToFollow, bool activate);
  // A column as high as the play area, whatever `center_y` is.
  static Node* ObtainWarnArea(fight_actor* spawner, float center_x, float center_y, float width, float warnDuration,
                              bool destroyOnActorInvalid, bool activate);

  // Red ground that belongs to a skill object (Tie::Self) stays until that ends, however late the blow falls.
  static void KeepUntilBlow(Node* warning);

  static Node* ObtainWarnAreaMaze(const WarnAreaInitData& initData, bool activate);
  static Node* ObtainWarnAreaMaze(fight_actor* spawner, Rect rect, float warnDuration, bool destroyOnActorInvalid,
                                  bool activate);
  static Node* ObtainWarnAreaMaze(fight_actor* spawner, float center_x, float center_y, float width, float warnDuration,
                                  bool destroyOnActorInvalid, bool activate);

  // None for a type that is neither small nor big.
  static Node* ObtainWarnMinion(WarnMinionInitData initData, WarnMinionType minionType, bool snap_ground,
                                bool activate);
  static Node* ObtainWarnMinion(fight_actor* spawner, Vec3 minionPos, WarnMinionType minionType, float warnDuration,
                                bool snap_ground, bool activate);
  static Node* ObtainWarnMinion(fight_actor* spawner, const fight_actor* minionToWarn, WarnMinionType minionType,
                                float warnDuration, bool snap_ground, bool activate);
  static Node* ObtainWarnMinionPrefab(const Template* prefab, const WarnMinionInitData& initData, bool activate);
  static Node* ObtainWarnMinionPrefab(const Template* prefab, fight_actor* spawner, Vec3 pos, float warnDuration,
                                      bool snap_ground, bool activate);

  // Above that one's head. None, and an error, without a target.
  static Node* ObtainTargetWarner(fight_actor* spawner, fight_actor_animate* attatchToTarget, float destroy_after,
                                  bool shouldFollowTarget, bool activate);
};
