#pragma once

#include "Engine/Core/Curve.h"
#include "Utilities/Prefabs/KervoPrefabElement.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class WorldText;
}
class SortingLayerComponent;

// The number that jumps out of whoever is hit or healed. It comes from the fight's pool, already placed and active,
// and goes back by itself.
class fight_marker_damageText : public KervoPrefabElement {
 public:
  enum class InfoType { Damage_Hero, Damage_Monster_Small, Damage_Monster_Big, Damage_Monster_Boss };

  static void Describe(Class<fight_marker_damageText>& c);

  void BeginAnimation(float damageBase, InfoType infoType, bool isCritical, bool isHeal);
  // Blows that fall together are one number. False when this one has stood for too long.
  bool Add(float amount);

  Rect Extent() const;  // about what it covers now
  Rect Path() const;    // and on its way up
  void MoveBy(Vec2 way);

  void Created() override;
  void Animate() override;

 protected:
  void OnDisabled(bool initialized) override { rising = false; }

 private:
  Color ColorOf(float amount, InfoType infoType, bool isCritical, bool isHeal) const;
  void Pose(float share);

  float move_y_amount = 1;
  Ref<engine::WorldText> tm;
  Ref<SortingLayerComponent> sortingLayercomp;
  Color color_heal, color_hero, color_monster, color_monster_critical, color_zeroDmg;
  Color rim_usual, rim_critical;
  float textsize_small = 4, textsize_big = 5, textsize_boss = 5.5f;
  float animationTime = 1;
  engine::Curve alphaLerpCurve, positionLerpCurve, sizeLerpCurve;

  // The rise is stepped here and is no routine, so that a number allocates nothing.
  bool rising = false;
  float risenFor = 0, total = 0;
  Vec3 start_pos{}, target_pos{};
};
