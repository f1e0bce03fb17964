/*
 * Drives the signs on the field, whose users set a state or a target that LateFrame then carries
 * to the animator and the sprites. The area marker eases its width towards targetWidth and calls
 * back once it has narrowed to nearly nothing, while the minion marker waits for its animation to
 * call OnHideFinished. The two target signs bob by fight_marker::Dip, on time counted in steps of
 * the fight.
 */
#include "Scenes/fight/core/markers/Markers.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Presentation/FightContext.h"

namespace {

void SetLocalX(Node& node, float x) { node.SetLocalPosition({x, node.LocalPosition().y, node.LocalPosition().z}); }

}  // namespace

// A triangle wave: after 0.1 s it gives 0.05, after 0.2 s the full 0.1, after 0.4 s 0 again.
float fight_marker::Dip(float animTime) { return 0.1f - std::abs(std::fmod(0.5f * animTime, 0.2f) - 0.1f); }

DESCRIBE(fight_marker_area, Component, animator, trans_center, trans_left, trans_right, OPTIONAL(stripes),
         OPTIONAL(brightStripes));

// A callback left from an unfinished Hide cannot fire while the area is showing, and the next Hide
// replaces it.
void fight_marker_area::Show(float width, bool lerps) {
  targetWidth = width;
  lerpScale = lerps;
  state = State::showing;
}

void fight_marker_area::Hide(std::function<void()> callback, bool hideImmediate) {
  onHideFinished = std::move(callback);
  targetWidth = 0;
  state = State::hiding;
  if (!hideImmediate || !GetNode().IsActiveSelf()) return;
  // One last step hands the new state to the animator before the node goes inactive.
  LateFrame();
  GetNode().SetActive(false);
}

void fight_marker_area::Set_width(float width) {
  currentWidth = width;
  trans_center->SetLocalScale({width, trans_center->LocalScale().y, 1});
  // The end pieces stand outside the stretch by half their own scale: with a width of 4 and a
  // scale of 1, the left one is centred at -2.5.
  SetLocalX(*trans_left, -width / 2 - trans_left->LocalScale().x / 2);
  SetLocalX(*trans_right, width / 2 + trans_right->LocalScale().x / 2);
  const auto cover = [width](const auto& halves, float share) {
    for (size_t i = 0; i < halves.size(); ++i) {
      SetLocalX(halves[i]->GetNode(), i == 0 ? -width / 2 : width / 2);
      // With a width of 4 and a share of 0.5, each bright stripe is 1 long and covers half of its
      // half.
      halves[i]->size.x = width / 2 * share;
    }
  };
  cover(stripes, 1);
  cover(brightStripes, timeShare);
}

void fight_marker_area::Run(float share, float steps) {
  timeShare = share;
  // Makes the next LateFrame lay out the pieces even if the width has settled, as the bright
  // stripes get their length only there.
  hasRun = true;
  for (const auto* halves : {&stripes, &brightStripes}) {
    for (engine::SpriteRenderer* half : *halves) half->tiling.z -= steps;
  }
}

void fight_marker_area::LateFrame() {
  animator->SetBool("enabled", state == State::showing);
  // The member is emptied before the call, so the callback runs once and may itself set a new one
  // through Hide.
  if (IsHiding() && currentWidth <= 0.001f && onHideFinished) std::exchange(onHideFinished, nullptr)();
  if (!std::exchange(hasRun, false) && currentWidth == targetWidth) return;
  // Narrowing to nothing is eased even without lerpScale. A frame of 0.02 s covers a fifth of what
  // remains.
  const bool eases = targetWidth == 0 || lerpScale;
  Set_width(eases ? engine::Lerp(currentWidth, targetWidth, 10 * Time::Delta()) : targetWidth);
}

DESCRIBE(fight_marker_minion, Component, animator, OnHideFinished);

void fight_marker_minion::Hide(std::function<void()> callback, bool hideImmediate) {
  onHideFinished = std::move(callback);
  state = State::hiding;
  if (!hideImmediate || !GetNode().IsActiveSelf()) return;
  LateFrame();
  GetNode().SetActive(false);
}

void fight_marker_minion::OnHideFinished() {
  // Called through a copy, so that a callback which replaces onHideFinished does not destroy the
  // function that is running.
  if (const auto callback = onHideFinished) callback();
}

void fight_marker_minion::LateFrame() { animator->SetBool("enabled", state == State::showing); }

DESCRIBE(fight_marker_monsterTarget_prefab, Component, sprite_icon, targetHeight);

void fight_marker_monsterTarget_prefab::LateFrame() {
  animTime += FightContext::Step();
  sprite_icon->GetNode().SetLocalPosition({0, -fight_marker::Dip(animTime), 0});
}

DESCRIBE(fight_marker_moveTarget_prefab, Component, sprite_icon, sprite_dash);

void fight_marker_moveTarget_prefab::SetIcon(const engine::Sprite* picture) { sprite_icon->sprite = picture; }

void fight_marker_moveTarget_prefab::SetPosition(float x) {
  const FightContext& fight = *FightContext::Current();
  GetNode().SetWorldPosition({x, fight.ground_y(), fight.play_area_z()});
}

void fight_marker_moveTarget_prefab::ShowPin(bool isShown) {
  for (engine::SpriteRenderer* part : {sprite_icon.Get(), sprite_dash.Get()}) part->GetNode().SetActive(isShown);
}

void fight_marker_moveTarget_prefab::LateFrame() {
  animTime += FightContext::Step();
  // The icon moves between 3.9 and 4 above the node.
  sprite_icon->GetNode().SetLocalPosition({0, 4 - fight_marker::Dip(animTime), 0});
  sprite_dash->size.y = 8;
}
