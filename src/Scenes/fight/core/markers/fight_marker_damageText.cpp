/*
 * Shows an amount as a number that rises, scales and fades along three curves, then deactivates
 * its node. BeginAnimation sets the looks and both ends of the rise from where the node stands, so
 * the node must be placed before it. Animate then advances risenFor by the fight's step, and Pose
 * derives scale, place and alpha from the share of time that is over. Meanwhile Add may raise the
 * total and MoveBy may shift the whole rise.
 */
#include "Scenes/fight/core/markers/fight_marker_damageText.h"

#include <limits>

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/WorldText.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/FightContext.h"
#include "Utilities/Text/BigNumToString.h"

DESCRIBE(fight_marker_damageText, KervoPrefabElement, move_y_amount, sortingLayercomp, color_heal, color_hero,
         color_monster, color_monster_critical, color_zeroDmg, rim_usual, rim_critical, textsize_small, textsize_big,
         textsize_boss, animationTime, alphaLerpCurve, positionLerpCurve, sizeLerpCurve);

void fight_marker_damageText::Created() { tm = GetNode().Get<engine::WorldText>(); }

Color fight_marker_damageText::ColorOf(float amount, InfoType infoType, bool isCritical, bool isHeal) const {
  if (isHeal) return color_heal;
  // The bound is so tiny that practically only 0 itself counts as no damage. Heals are settled
  // before, so a heal of 0 keeps the heal colour.
  if (std::abs(amount) < 8 * std::numeric_limits<float>::denorm_min()) return color_zeroDmg;
  if (infoType == InfoType::Damage_Hero) return color_hero;
  return isCritical ? color_monster_critical : color_monster;
}

void fight_marker_damageText::BeginAnimation(float damageBase, InfoType infoType, bool isCritical, bool isHeal) {
  tm->color = ColorOf(damageBase, infoType, isCritical, isHeal);
  // The rim follows the chosen colour, not isCritical, so a critical blow of 0 does not get the
  // critical rim by its flag alone.
  tm->rimColor = tm->color == color_monster_critical ? rim_critical : rim_usual;
  const float size = infoType == InfoType::Damage_Monster_Boss  ? textsize_boss
                     : infoType == InfoType::Damage_Monster_Big ? textsize_big
                                                                : textsize_small;
  tm->SetFontSize(size);
  tm->SetText(BigNumToString::ToString_BigNum(total = damageBase));
  sortingLayercomp->Refresh();

  const engine::Random::ForLooks looks;
  // Scatter and rise grow with the font. With the default sizes a boss has k = 1.375, so its
  // number rises 1.375 instead of 1.
  const float k = size / textsize_small;
  const Vec3 scatter{engine::Random::Range(-0.3f, 0.3f), engine::Random::Range(-0.3f, 0.3f), 0};
  start_pos = GetNode().WorldPosition() + k * scatter;
  target_pos = start_pos + Vec3(0, move_y_amount * k, 0);
  rising = true;
  risenFor = 0;
  Pose(0);
}

bool fight_marker_damageText::Add(float amount) {
  constexpr float kSeconds = 0.25f, kSecondsForTicks = 0.6f, kTick = 0.3f;
  const bool isOnlyNow = total == 0 && amount != 0;  // a 0 has a colour of its own
  // Small additions may join for longer: on a total of 100, a blow of 20 joins until 0.6 s, one of
  // 40 only until 0.25 s.
  const float joinsFor = amount > 0 && amount < kTick * total ? kSecondsForTicks : kSeconds;
  if (!rising || risenFor >= joinsFor || isOnlyNow) return false;
  // Only the text changes. Colour, size and the time already risen stay as they were.
  tm->SetText(BigNumToString::ToString_BigNum(total += amount));
  return true;
}

Rect fight_marker_damageText::Extent() const {
  constexpr float kLetter = 0.62f, kLine = 0.8f;
  // The width is estimated from the letter count: four letters at an em of 1 make 2.48 by 0.8.
  const float letters = static_cast<float>(tm->GetText().size()), em = tm->FontSize() / tm->unitsPerMetre;
  return Rect::Around(GetNode().WorldPosition(), em * Vec2(kLetter * letters, kLine));
}

Rect fight_marker_damageText::Path() const {
  Rect path = Extent();
  // Adds what is left of the rise above the present place.
  path.height += target_pos.y - GetNode().WorldPosition().y;
  return path;
}

void fight_marker_damageText::MoveBy(Vec2 way) {
  // Both ends move alike, which keeps the length of the rise. Posing at once lets Extent and Path
  // tell the new place right away.
  start_pos += Vec3(way, 0);
  target_pos += Vec3(way, 0);
  Pose(risenFor / animationTime);
}

void fight_marker_damageText::Animate() {
  if (!rising) return;
  risenFor += FightContext::Step();
  if (risenFor >= animationTime) return GetNode().SetActive(false);
  Pose(risenFor / animationTime);
}

void fight_marker_damageText::Pose(float share) {
  GetNode().SetLocalScale(Vec3(sizeLerpCurve.Evaluate(share)));
  // Unclamped, so a curve that goes beyond 1 carries the number past its target and back.
  GetNode().SetWorldPosition(engine::LerpUnclamped(start_pos, target_pos, positionLerpCurve.Evaluate(share)));
  tm->color.a = alphaLerpCurve.Evaluate(share);
}
