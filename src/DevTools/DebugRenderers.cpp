/*
 * Draws hit boxes, spawn points and timed markers as debug lines in the preview area. Callers
 * first hand a component its data, and its Frame then turns that into boxes and icons, which pass
 * through two helpers that shift them by the shared rendering_offset. While the debug lines are
 * off, both renderers draw nothing. The last component stands apart and sends a node along a curve
 * for a trial.
 */
#include "DevTools/DebugRenderers.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/DebugLines.h"
#include "Presentation/Effects/FxComponents.h"
#include "Scenes/fight/core/space/MoveAlongBezierCurve.h"
#include "Utilities/Layout/Extensions_Rect.h"

namespace {

using PreviewRenderGlobalVariables::rendering_offset;

constexpr float kDrawnHitboxHeight = 8;

// The rectangle is a copy, so shifting it leaves the caller's stored one where it was. Its z
// passes through as given, whereas an icon gets the whole offset.
void OutlineInPreview(Rect rect, float z, const Color& color) {
  rect.x += rendering_offset.x;
  rect.y += rendering_offset.y;
  engine::DebugLines::Box(rect, z, color);
}

void MarkInPreview(Vec3 at, bool selected) {
  engine::DebugLines::Icon(at + rendering_offset,
                           selected ? "icon_editor_objectspawn_selected.png" : "icon_editor_objectspawn.png");
}

// A null subaction fails all three casts and draws nothing, so Frame may pass on an empty
// selection.
void DrawSubaction(const data_skillsubaction_element* subaction, bool selected) {
  if (const auto* hitbox = dynamic_cast<const data_skillsubaction_element_hitbox*>(subaction)) {
    const SummonInfo& at = hitbox->summonInfo;
    const float width = hitbox->widthField.GetValue(hitbox->parent_action->parent_skill->parent->Get_SkillStat(1, 0));
    const Rect centred = Rect::Around(at.pos + at.offset, {width, kDrawnHitboxHeight});
    OutlineInPreview(Extensions_Rect::ApplyPivotToCenteredRect(centred, at.pivot), 0,
                     selected ? engine::DebugLines::kGreen : engine::kWhite);
  } else if (const auto* spawn = dynamic_cast<const data_skillsubaction_element_objectspawn*>(subaction)) {
    MarkInPreview({spawn->summonInfo.offset, 0}, selected);
  } else if (const auto* effect = dynamic_cast<const data_skillsubaction_element_playfx*>(subaction)) {
    if (selected && !effect->isPredefinedFx) MarkInPreview({effect->summonInfo.offset, 0}, true);
  }
}

}  // namespace

DESCRIBE(KervoCollisionDebugRenderer, Component, OPTIONAL(caster));

// The action is held by plain pointer and must outlive its use here. The selected subaction is set
// separately and stays as it was.
void KervoCollisionDebugRenderer::SetupSkillActionDebugData(Node* by, const data_skillaction_element* action) {
  caster = by;
  skill_action = action;
}

void KervoCollisionDebugRenderer::Frame() {
  if (!engine::DebugLines::IsOn()) return;
  if (skill_action) {
    for (const auto& other : skill_action->subactions) {
      // The selected one is left to the end, so its box is drawn once, in green.
      if (other.get() != subaction) DrawSubaction(other.get(), false);
    }
  }
  DrawSubaction(subaction, true);
}

DESCRIBE(KervoPatternEditDebugRenderer, Component);

void KervoPatternEditDebugRenderer::DrawRect(const Rect& rect, float z, const Color& color, float duration) {
  rects_to_render.push_back({rect, z, color, duration, Time::Now()});
}

void KervoPatternEditDebugRenderer::DrawIcon(Vec3 pos, float duration, bool highlight) {
  icons_to_render.push_back({pos, duration, highlight, Time::Now()});
}

void KervoPatternEditDebugRenderer::RefreshRenderInfos() {
  // An entry of 2 seconds added at time 10 goes once the clock reaches 12.
  const auto hasRunOut = [](const auto& info) { return info.duration <= Time::Now() - info.start_time; };
  std::erase_if(rects_to_render, hasRunOut);
  std::erase_if(icons_to_render, hasRunOut);
}

void KervoPatternEditDebugRenderer::Frame() {
  if (!engine::DebugLines::IsOn()) return;
  for (const RectRenderInfo& info : rects_to_render) OutlineInPreview(info.r, info.z, info.color);
  for (const IconRenderInfo& info : icons_to_render) MarkInPreview(info.pos, info.highlight);
  // Cleaning up after drawing lets even an entry of duration 0 be seen for one frame.
  RefreshRenderInfos();
}

// Sends a node along a curve between two others, each time it is enabled.
class TestMoveAlongBezierCurve : public Component {
 public:
  FIELDS(Component, OPTIONAL(testTarget), start, end, moveTime);

  void Enabled() override {
    // Only the target may be unset; start and end are used unchecked.
    if (!testTarget) return;
    auto* move = MoveAlongBezierCurve::Attatch(testTarget, MoveAlongBezierCurve::UpdateMode::Engine,
                                               start->WorldPosition(), end->WorldPosition(), moveTime);
    move->autoDeactivate = true;
    move->deactivateDelay = 1.5f;
  }

  Ref<Node> testTarget, start, end;
  float moveTime = 3;
};

REGISTER_CLASS(TestMoveAlongBezierCurve);
