/*
 * Draws the previews for aiming a skill: a ring, a column or a pointer. Each shape decides how it
 * is placed and how its targets are searched, while the shared base handles activating, marking
 * and finishing. The ring and the column update their own shape first and then hand the drag to
 * the base, whereas the pointer is placed during the marking itself. Sizes, layers and target
 * counts are read from the skill, so Initialize must have supplied one before the first drag call.
 */
#include "Data/Skills/Layers.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/markers/Markers.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

fight_manager_util_actorsearcher& AimSearcher() { return *fight_manager::ins->actorSearcher; }

void PlaceOnField(Node& node, float x, float y) { node.SetWorldPosition({x, y, fight_manager::ins->play_area_z()}); }

}  // namespace

// A ring round the finger.
class fight_skills_dragobj_circle_marker : public fight_skills_dragobj_base {
 public:
  FIELDS(fight_skills_dragobj_base, segments);

  void Created() override {
    lineRenderer = GetNode().Get<engine::LineRenderer>();
    // One point more than there are segments, because the last repeats the first and closes the
    // ring.
    lineRenderer->points.resize(segments + 1);
  }

  void OnDragBegin(Vec3 drag_pos, bool insidePlayArea) override {
    ActivateIfInsidePlayArea(insidePlayArea);
    CreatePoints(drag_pos);
  }

  void OnDrag(Vec3 drag_pos, bool insidePlayArea) override {
    CreatePoints(drag_pos);
    fight_skills_dragobj_base::OnDrag(drag_pos, insidePlayArea);
  }

 private:
  void CreatePoints(Vec3 pos) {
    // Snapping replaces only the height; x still follows the finger.
    const float radius = Area(), y = snap_ground() ? fight_manager::ins->ground_y() : pos.y;
    PlaceOnField(GetNode(), pos.x, y);
    for (int i = 0; i <= segments; ++i) {
      // Sine gives x and cosine gives y, so angles run clockwise from straight up. With 40
      // segments a step is 9 degrees: point 0 lies at 20, point 1 at 29 and point 40 at 380, which
      // is 20 again.
      const float angle = (20 + static_cast<float>(i) * 360 / static_cast<float>(segments)) * engine::kDegToRad;
      lineRenderer->points[i] = GetNode().WorldPosition() + Vec3(std::sin(angle), std::cos(angle), 0) * radius;
    }
  }

  Actors targets(Vec3 pos) override {
    const auto* layers = Condition().targetLayerInfo();
    // Without layers nobody is found, so Mark turns every candidate's glow off.
    if (!layers) return {};
    const int count = Condition().target_counts;
    if (target_teammates())
      return AimSearcher().Find_InsideRange_Heroes(pos, Area(), layers->GetHeroPriorities(), {}, count);
    return AimSearcher().Find_InsideRange_Monsters(pos, Area(), layers->GetMonsterPriorities(), {}, count);
  }

  int segments = 40;
  Ref<engine::LineRenderer> lineRenderer;
};
REGISTER_CLASS(fight_skills_dragobj_circle_marker);

// A column at the finger's x, as high as the play area.
class fight_skills_dragobj_hitbox_marker : public fight_skills_dragobj_base {
 public:
  FIELDS(fight_skills_dragobj_base, areaMarker, sortingLayerComponent);

  void Created() override { sortingLayerComponent->Refresh(); }

  void OnDragBegin(Vec3 drag_pos, bool insidePlayArea) override {
    ActivateIfInsidePlayArea(insidePlayArea);
    Show(drag_pos);
    // The first marks are made here, since this override doesn't pass through the base's OnDrag.
    TryMarkTargets(drag_pos);
  }

  void OnDrag(Vec3 drag_pos, bool insidePlayArea) override {
    // Must come before the base call: outside the play area that call ends in OnDrag_Finished, and
    // a Show after it would bring the hidden marker back.
    Show(drag_pos);
    fight_skills_dragobj_base::OnDrag(drag_pos, insidePlayArea);
  }

  void OnDrag_Finished(Vec3 drag_pos) override {
    areaMarker->Hide(nullptr, /*hideImmediate=*/true);
    fight_skills_dragobj_base::OnDrag_Finished(drag_pos);
  }

 private:
  void Show(Vec3 pos) {
    PlaceOnField(GetNode(), target_rect(pos).Center().x, fight_manager::ins->ground_y());
    areaMarker->Show(Area(), /*lerpScale=*/false);
  }

  // Both Show and targets go through this rect, so the drawn column keeps the x of the searched
  // one even when snapping has moved it away from the finger.
  Rect target_rect(Vec3 pos) const {
    Rect rect = Rect::Around(pos, {Area(), fight_manager::ins->play_area_rect().height});
    if (snap_ground()) rect.y = fight_manager::ins->ground_y();
    return skill_data->dragMarkerInfo.snap_playarea ? fight_manager::ins->SnapRectInsidePlayArea(rect) : rect;
  }

  Actors targets(Vec3 pos) override {
    const auto* layers = Condition().targetLayerInfo();
    if (!layers) return {};
    if (target_teammates()) return AimSearcher().Find_InsideRect_Heroes(target_rect(pos), layers->GetHeroPriorities());
    return AimSearcher().Find_InsideRect_Monsters(target_rect(pos), layers->GetMonsterPriorities());
  }

  Ref<fight_marker_area> areaMarker;
  Ref<SortingLayerComponent> sortingLayerComponent;
};
REGISTER_CLASS(fight_skills_dragobj_hitbox_marker);

// A pointer over whoever is nearest to the finger.
class fight_skills_dragobj_target_marker : public fight_skills_dragobj_base {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;

  FIELDS(fight_skills_dragobj_base, warnIcon);

  void Created() override { warnIconInitialLocalPos = warnIcon->LocalPosition(); }

  void Initialize(const Value& value) override {
    fight_skills_dragobj_base::Initialize(value);
    animTime = 0;
  }

  // Starts like any other drag step, so a drag that begins outside the play area is finished at
  // once.
  void OnDragBegin(Vec3 drag_pos, bool insidePlayArea) override { OnDrag(drag_pos, insidePlayArea); }

  void LateFrame() override {
    animTime += FightContext::Step();
    // Measured from the stored resting place and not from the current position, so the dips don't
    // add up over the frames.
    warnIcon->SetLocalPosition(warnIconInitialLocalPos - Vec3(0, fight_marker::Dip(animTime), 0));
  }

 private:
  static float default_y() { return fight_manager::ins->ground_y() + 2; }

  void TryMarkTargets(Vec3 pos) override {
    // A skill aimed at a point makes nobody glow; the pointer just follows the finger's x.
    if (skill_data->skill_cast_target_type == TargetType::Point) return TryMarkTargetPosition(pos);
    // Hides the pointer while nobody is hit. The base's OnDrag activates the node before each
    // call, so it can return as soon as someone is found.
    GetNode().SetActive(TryMarkTargetActors(pos));
  }

  void TryMarkTargetPosition(Vec3 pos) { PlaceOnField(GetNode(), pos.x, default_y()); }

  // Centres the pointer between those hit, at the height of the tallest, but never below
  // default_y. With the ground at 0 and markers at (1, 3) and (4, 5), it goes to x 2.5 and y 5.
  bool TryMarkTargetActors(Vec3 pos) {
    const Actors hit = targets(pos);
    Mark(hit);
    float height = default_y(), sum = 0, count = 0;
    for (fight_actor_animate* each : GetTargetCandidates()) {
      if (fight_actor::IsInvalid(each) || !hit.contains(each)) continue;
      const Node* slot = each->GetSlot(SlotType::Slot_Marker);
      const Vec3 over = slot ? slot->WorldPosition() : each->Position();
      height = std::max(height, over.y);
      sum += over.x;
      ++count;
    }
    // With nobody counted there is no average to divide out, so the node stays where it was.
    if (count > 0) PlaceOnField(GetNode(), sum / count, height);
    return count > 0;
  }

  Actors targets(Vec3 pos) override {
    const auto* layers = Condition().targetLayerInfo();
    if (!layers) return {};
    const int count = Condition().target_counts;
    if (target_teammates()) return AimSearcher().Find_Closest_Heroes(pos, layers->GetHeroPriorities(), {}, count);
    return AimSearcher().Find_Closest_Monsters(pos, layers->GetMonsterPriorities(), {}, count);
  }

  Ref<Node> warnIcon;
  Vec3 warnIconInitialLocalPos{};
  float animTime = 0;
};
REGISTER_CLASS(fight_skills_dragobj_target_marker);
