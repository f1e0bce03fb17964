/*
 * Keeps the ground markers in step with the party's orders. Initialize makes a confirmed and a
 * preview marker for each main hero and hides them all, and it must run before the others can find
 * a hero's marker. A tap shows the single tapped marker and hides the rest. A drag shows previews
 * at the places that the order holder works out, and its end swaps them for confirmed markers.
 * LateFrame takes the pin off the tapped marker once a hero is near.
 */
#include "Scenes/fight/core/markers/fight_marker_moveTargetHandler.h"

#include <cmath>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/core/markers/Markers.h"
#include "Scenes/widgets/Outfit.h"

namespace {

fight_input_heroActionInfoHolder& PartyOrders() { return *fight_manager::ins->input->heroActionInfoHolder; }

// A linear search, which gives null for an actor that has no marker. Callers check for that and
// skip such an actor.
fight_marker_moveTarget_prefab* MarkerOf(const fight_marker_moveTargetHandler::MarkerDict& map,
                                         const fight_actor* hero) {
  for (const auto& entry : map) {
    if (entry.hero.Get() == hero) return entry.marker;
  }
  return nullptr;
}

}  // namespace

DESCRIBE(fight_marker_moveTargetHandler, Component, tappedTarget, dragPreviewPrefab, dragConfirmedPrefab);

void fight_marker_moveTargetHandler::Initialize() {
  dragConfirmedDict.clear();
  dragPreviewDict.clear();
  for (fight_actor_animate* actor : fight_manager::ins->actors->GetMainHeroes()) {
    const auto* hero = dynamic_cast<fight_actor_animate_character_hero*>(actor);
    const auto make = [&](const Template* prefab) -> HeroMarker {
      auto* marker = prefab->Instantiate(GetNode()).Get<fight_marker_moveTarget_prefab>();
      // An actor that is no character hero still gets its markers, with the picture that the
      // prefab brings.
      if (hero) marker->SetIcon(Outfit::Face(*hero->data_hero()));
      return {actor, marker};
    };
    dragConfirmedDict.push_back(make(dragConfirmedPrefab));
    dragPreviewDict.push_back(make(dragPreviewPrefab));
  }
  // The new instances stay out of sight until an order needs them.
  HideAll();
}

void fight_marker_moveTargetHandler::ShowDictCharacter(const MarkerDict& map, const fight_actor* hero, Vec2 targetPos) {
  fight_marker_moveTarget_prefab* marker = MarkerOf(map, hero);
  if (!marker) return;
  marker->SetPosition(targetPos.x);
  marker->GetNode().SetActive(true);
}

void fight_marker_moveTargetHandler::OnTapped(Vec2 tappedPos) {
  SetActiveDragConfirmedMarkers(false);
  SetActiveDragPreviewMarkers(false);
  SetActiveTappedMoveTarget(true);
  // LateFrame may have taken the pin off for an earlier tap, and nothing else here puts it back.
  tappedTarget->ShowPin(true);
  tappedTarget->SetPosition(tappedPos.x);
}

void fight_marker_moveTargetHandler::OnDrag(Vec2 from, Vec2 to) {
  SetActiveDragConfirmedMarkers(false);
  HideTapped();
  // The places are asked for anew on each call, so the previews follow the line while it is drawn.
  // Only heroes in the answer have theirs moved and shown.
  for (const auto& [hero, place] : PartyOrders().GetHeroTargetPosDict({from, 0}, {to, 0})) {
    ShowPreviewCharacter(hero, place);
  }
}

void fight_marker_moveTargetHandler::OnDragEnd(Vec2 from, Vec2 to) {
  SetActiveDragPreviewMarkers(false);
  // Reads the orders as the holder has them now, so the holder must have taken in the finished
  // line before this call.
  for (const auto& [hero, place] : PartyOrders().heroesToMove) ShowCharacter(hero, place);
}

void fight_marker_moveTargetHandler::SetActiveTappedMoveTarget(bool active) {
  tappedTarget->GetNode().SetActive(active);
}

void fight_marker_moveTargetHandler::SetActiveDragPreviewMarkers(bool active) {
  for (const HeroMarker& entry : dragPreviewDict) entry.marker->GetNode().SetActive(active);
}

void fight_marker_moveTargetHandler::SetActiveDragConfirmedMarkers(bool active) {
  for (const HeroMarker& entry : dragConfirmedDict) entry.marker->GetNode().SetActive(active);
}

void fight_marker_moveTargetHandler::HideAll() {
  SetActiveDragConfirmedMarkers(false);
  SetActiveDragPreviewMarkers(false);
  HideTapped();
}

// Whoever is nearly there stands where the tapped place's pin would lie on faces and health bars.
void fight_marker_moveTargetHandler::LateFrame() {
  constexpr float kNear = 2.2f;
  if (!tappedTarget->GetNode().IsActiveSelf()) return;
  const float place = tappedTarget->GetNode().WorldPosition().x;
  // The confirmed markers serve here only as a list of the heroes. Validity is tested before the
  // position is read.
  for (const HeroMarker& entry : dragConfirmedDict) {
    // With the tapped place at 5, a hero at 3 is 2 away and hides the pin, one at 2.5 does not.
    // The pin then stays off until the next tap, even if the hero walks away.
    if (!fight_actor::IsInvalid(entry.hero.Get()) && std::abs(entry.hero->Position().x - place) < kNear)
      return tappedTarget->ShowPin(false);
  }
}

void fight_marker_moveTargetHandler::HideCharacter(const fight_actor* hero) {
  // A hero may have a marker in either map, so both are cleared.
  for (const MarkerDict* map : {&dragConfirmedDict, &dragPreviewDict}) {
    if (auto* marker = MarkerOf(*map, hero)) marker->GetNode().SetActive(false);
  }
}
