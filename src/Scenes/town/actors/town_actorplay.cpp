/*
 * Keeps the one actor whose options are open and lets the camera follow it. Opening the options of
 * another closes the former's first; a request to move an actor closes them too, then sets the
 * town's moving mode and opens the editor screen.
 */
#include "Scenes/town/actors/town_actorplay.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actor_prefab.h"
#include "Scenes/town/actors/town_prefab_options.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_screen.h"

DESCRIBE(town_actorplay, Component);

void town_actorplay::Initialize(town& townRoot) { root = &townRoot; }

void town_actorplay::OnActorOptionsShow(IOptionedTownActor* actor) {
  if (!actor) return LogError("Invalid NULL actor!");
  // Has to come before the assignment, which overwrites the record of the former actor.
  if (actor != lastSelectedActor.Get()) HideCurrentShowingActorOptions();
  lastSelectedActor = actor;
  root->CameraFollowTarget(&actor->GetActorSelf().GetNode());
}

void town_actorplay::OnActorOptionsHide() {
  lastSelectedActor = nullptr;
  root->CameraUnfollowTarget();
}

void town_actorplay::HideCurrentShowingActorOptions() {
  if (lastSelectedActor) lastSelectedActor->HideOptions();
}

void town_actorplay::OnActorRequestedMoveMode(town_actor_prefab& actor) {
  HideCurrentShowingActorOptions();
  OnActorOptionsHide();
  root->Set_Mode(town::ModeSetting_actorplay_moving(&actor));
  town_screen::Open(town_screen::Door::townActorEditor);
}
