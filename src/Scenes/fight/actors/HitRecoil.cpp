/*
 * Shifts the struck figure sideways at once and eases it back to a local x of 0 as fight time runs
 * down.
 */
#include "Scenes/fight/actors/HitRecoil.h"

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"
#include "Scenes/fight/actors/fight_actor.h"

DESCRIBE(HitRecoil, fight_actorcomp_optional, figure, distance, seconds);

void HitRecoil::Play(const fight_actor* causer) {
  if (actor->FixedType || seconds <= 0) return;
  constexpr float kRightAbove = 0.3f;
  const float away = causer ? actor->Position().x - causer->Position().x : 0;
  side = std::abs(away) > kRightAbove ? std::copysign(1.0f, away) : -actor->direction_x();
  Pose(seconds);
}

void HitRecoil::Update_Playing() {
  if (left > 0) Pose(std::max(left - FightContext::Step(), 0.0f));
}

void HitRecoil::Pose(float secondsLeft) {
  left = secondsLeft;
  // Falls from 1 to 0 and is smoothed at both ends, so 0.5 puts the figure at half the distance.
  // Play turns away a seconds of 0, which would divide by zero here.
  const float share = left > 0 ? left / seconds : 0;
  const Vec3 at = figure->LocalPosition();
  figure->SetLocalPosition({side * distance * share * share * (3 - 2 * share), at.y, at.z});
}
