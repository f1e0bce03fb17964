#pragma once

#include <string>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/s3/Dough.h"

class FxElementRope;

namespace engine {
class Bone;
}

// Baker Hook. While his hook is out, a rope runs from his hand to it.
class fight_actor_animate_character_monster_s3_boss006 : public fight_actor_animate_character_monster_boss,
                                                         public DoughHandler {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s3_boss006>& c);

  void Initialize(const Value& value) override;

  // The second is free: wherever it is placed, the hook goes.
  engine::Bone *hookPivotBone = nullptr, *hookTargetBone = nullptr;

 private:
  void OnUpdate() override;
  void OnDisabled(bool initialized) override;
  void ShowRope();
  void HideRope();

  std::string hookPivotBoneName = "hookPivot", hookTargetBoneName = "hookTarget", hookBoneName = "grip_far";
  const Template* ropeFxPrefab = nullptr;
  Ref<Node> ropeHandTransform, ropeHookTransform;  // of the skin
  Use<FxElementRope> ropeFx;
};
