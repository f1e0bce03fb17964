/*
 * Draws and drives a warning triangle. FxChargeTriangle turns its start, centre and size into bone
 * positions, line ends, colours and a ground width each frame, and FxTriangleRenderer fills the
 * area between its corner nodes. The easer works by writing the triangle's size, which the next
 * Refresh spreads to the parts. The spotlight control sets target colours and leaves the fading to
 * the triangles.
 */
#include "Presentation/Effects/FxChargeArea.h"

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/LineRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Presentation/FightContext.h"

DESCRIBE(FxTriangleRenderer, Renderer, corners, apexOpacity, baseOpacity);

void FxTriangleRenderer::Submit(engine::Batch& batch) {
  constexpr float kCore = 0.55f;                   // as wide as this share of the cone, and twice as bright
  constexpr float kRound = 0.1f, kDeepest = 0.4f;  // how far the pool of light reaches to the viewer
  constexpr int kSteps = 10;
  const Vec3 apex = corners[0]->WorldPosition(), left = corners[1]->WorldPosition(),
             right = corners[2]->WorldPosition();
  const Vec3 middle = (left + right) * 0.5f, half = (right - left) * 0.5f;
  const auto corner = [this](Vec3 at, float opacity) {
    engine::Paint paint = FinalPaint();
    // Scales the alpha rather than setting it, so the fill still fades with the renderer's colour.
    paint.tint.a *= opacity;
    return engine::Corner{at, {0, 0}, paint};
  };
  const auto triangle = [&](Vec3 a, float opacityA, Vec3 b, Vec3 c) {
    const engine::Corner last = corner(c, baseOpacity);
    // A shape takes four corners; giving the last one twice makes it a triangle.
    batch.Shape(engine::Sprite::White(), {corner(a, opacityA), corner(b, baseOpacity), last, last});
  };
  triangle(apex, apexOpacity, left, right);
  triangle(apex, apexOpacity, middle - half * kCore, middle + half * kCore);

  // A base 2 wide has a half of 1 and a depth of 0.1. From a width of 8 on, the depth stays at
  // 0.4.
  const float depth = std::min(std::abs(half.x) * kRound, kDeepest);
  const auto rim = [&](int step) {
    const float angle = engine::kPi * static_cast<float>(step) / kSteps;
    // Step 0 lies on the left corner, step 10 on the right one, and step 5 straight below the
    // middle at full depth.
    return middle - half * std::cos(angle) - Vec3(0, depth * std::sin(angle), 0);
  };
  for (int step = 0; step < kSteps; ++step) triangle(middle, baseOpacity, rim(step), rim(step + 1));
}

void FxChargeTriangle::Describe(Class<FxChargeTriangle>& c) {
  c.Base<Component>();
  MEMBERS(bone_up, bone_left, bone_right, line_left, line_right, colorRenderers, effects, color_normal, color_red,
          lerpSpeed, startPos, size, centerX, currentColor, targetColor, groundFxElem, groundFxSizeSetter);
}

void FxChargeTriangle::Enabled() {
  // Sorting comes first, and the Frame below then places the parts, so a reused object doesn't
  // show its old shape.
  if (auto* sorting = GetNode().Get<SortingLayerComponent>()) sorting->Refresh();
  Frame();
}

void FxChargeTriangle::Frame() {
  // The parts get the colour eased in the previous frame; the new one is applied at the next
  // Refresh. Without a fight the colour goes straight to normal.
  Refresh();
  currentColor = FightContext::Current() ? engine::Lerp(currentColor, targetColor, FightContext::Step() * lerpSpeed)
                                         : color_normal;
}

void FxChargeTriangle::Refresh() {
  bone_up->SetWorldPosition(startPos);
  // With size 4 and centre 1 the bones get x 1 and -3. The mirrored parent turns these into -1 and
  // 3, a span of 4 around 1.
  bone_left->SetLocalPosition({size * 0.5f - centerX, 0, 0});
  bone_right->SetLocalPosition({-size * 0.5f - centerX, 0, 0});
  line_left->points = {PointOf(*bone_up), PointOf(*bone_left)};
  line_right->points = {PointOf(*bone_up), PointOf(*bone_right)};

  for (const Ref<engine::Renderer>& renderer : colorRenderers) renderer->color = currentColor;
  for (const Ref<FxSetColorOverLifetime>& effect : effects) {
    effect->color = currentColor;
    effect->alphaMultiplier = currentColor.a;
  }
  groundFxSizeSetter->SetWidth(size);
}

void FxChargeTriangle::Set_CurrentAndTargetColor(Color color) {
  // Setting both leaves nothing to ease, so the colour changes without a fade.
  currentColor = targetColor = color;
  Refresh();
}

void FxChargeTriangle::Initialize_GroundFx() {
  const FightContext* fight = FightContext::Current();
  const Vec3 own = GetNode().WorldPosition();
  Node& ground = groundFxElem->GetNode();
  ground.SetWorldPosition({centerX, fight ? fight->ground_y() : own.y, fight ? fight->play_area_z() : own.z});
  // Starts with no width; the next Refresh gives it the triangle's size.
  groundFxSizeSetter->SetWidth(0);
  ground.SetActive(true);  // it deactivated itself if it ran out in an earlier use
  groundFxElem->Play();
}

DESCRIBE(fx_s4_boss006_charge_triarea, FxChargeTriangle);

DESCRIBE(fx_epilogue_paella_charge_triarea, FxChargeTriangle);

void FxChargeTriangleEaser::Describe(Class<FxChargeTriangleEaser>& c) { c.Base<Component>(); }

void FxChargeTriangleEaser::Created() {
  _triarea = GetNode().Get<FxChargeTriangle>();
  currentWidth = targetWidth = _triarea->size;
}

// Picks up a size that was set while the object was inactive, so easing starts from there.
void FxChargeTriangleEaser::Enabled() { currentWidth = _triarea->size; }

void FxChargeTriangleEaser::SetTargetWidth(float width, Action action, bool lerp) {
  targetWidth = width;
  // Replaces an action that is still waiting, which then never runs.
  onComplete = std::move(action);
  if (lerp) return;
  _triarea->size = width;
  Complete();
}

void FxChargeTriangleEaser::ShirinkAndStop() {
  SetTargetWidth(
      0, [](Node& node) { node.SetActive(false); }, true);
}

void FxChargeTriangleEaser::Frame() {
  constexpr float kSpeed = 12, kNear = 0.01f;
  const FightContext* fight = FightContext::Current();
  if (!fight || fight->phase() != FightContext::Phase::Playing) return;

  // Closes a share of the gap: a step of 0.02 covers 0.24 of it.
  currentWidth = engine::Lerp(currentWidth, targetWidth, fight->fight_deltaTime() * kSpeed);
  _triarea->size = currentWidth;
  // Easing by shares only creeps up on the target, so within 0.01 counts as reached.
  if (std::abs(currentWidth - targetWidth) > kNear) return;
  currentWidth = targetWidth;
  Complete();
}

void FxChargeTriangleEaser::Complete() {
  // Empties the field before the call, so the action can set a successor, or deactivate the object
  // and so run Disabled, without destroying itself. Later frames at the target find nothing to
  // run.
  if (const Action action = std::exchange(onComplete, nullptr)) action(GetNode());
}

DESCRIBE(fx_s4_boss006_charge_triarea_sizelerp, FxChargeTriangleEaser);

DESCRIBE(fx_epilogue_paella_charge_triarea_sizelerp, FxChargeTriangleEaser);

REGISTER_CLASS(fx_epilogue_paella_spotlightall_control);

void fx_epilogue_paella_spotlightall_control::Describe(Class<fx_epilogue_paella_spotlightall_control>& c) {
  c.Base<Component>();
  MEMBERS(spotlightLeft, spotlightCenter, spotlightRight, StopFx);
}

void fx_epilogue_paella_spotlightall_control::StopFx() {
  // Restarting here gives the fade its full time even if StopFx is called again during it.
  stopTimer.Restart();
  prepareStop = true;
  for (const auto& spotlight : {spotlightLeft, spotlightCenter, spotlightRight}) {
    spotlight->Set_TargetColor_Manual(engine::kClear);
  }
}

void fx_epilogue_paella_spotlightall_control::Frame() {
  const FightContext* fight = FightContext::Current();
  // Counts in every phase but Paused, so the fade also ends after play has stopped.
  if (!fight || fight->phase() == FightContext::Phase::Paused || !prepareStop) return;
  if (!stopTimer.Finished()) return stopTimer.Count(fight->fight_deltaTime());
  // Cleared before the group goes, so that it doesn't switch itself off again when it is next
  // activated.
  prepareStop = false;
  stopTimer.Restart();
  GetNode().SetActive(false);
}
