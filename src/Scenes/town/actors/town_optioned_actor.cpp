#include "Scenes/town/actors/town_optioned_actor.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actorplay.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_residents.h"
#include "Scenes/town/town_screen.h"
#include "User/Town/Town.h"

void town_optioned_actor::Describe(Class<town_optioned_actor>& c) {
  c.Base<town_actor_prefab>();
  MEMBERS(options, OnOptionsShow, OnOptionsHide, OnClickOption);
}

void town_optioned_actor::Initialize(town& townRoot, const Value& initData) {
  root = &townRoot;
  options->Initialize(townRoot);
  town_actor_prefab::Initialize(townRoot, initData);
}

void town_optioned_actor::Enabled() {
  town_actor_prefab::Enabled();
  if (initialized) LoadActorState();
}

bool town_optioned_actor::LoadActorState() {
  if (!town_actor_prefab::LoadActorState()) return false;
  SetOptionItemIsVisible(kRelease, true);
  return true;
}

void town_optioned_actor::GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) {
  town_actor_prefab::GotoUserClickPos(targetPos, stayAfterReachTargetPos);
  SetOptionItemIsVisible(kRelease, true);
}

void town_optioned_actor::SetOptionItemIsVisible(int optionIndex, bool isVisible) {
  options->SetOptionItemIsVisible(optionIndex, isVisible);
}

void town_optioned_actor::SetOptionInteractible(int optionIndex, bool isInteractible) {
  options->SetOptionInteractible(optionIndex, isInteractible);
}

bool town_optioned_actor::HasOptions() const {
  if (!options) LogError("Options component is null!");
  return options;
}

void town_optioned_actor::OnOptionsShow() {
  if (HasOptions()) root->actorplay->OnActorOptionsShow(this);
}

void town_optioned_actor::OnOptionsHide() {
  if (HasOptions()) root->actorplay->OnActorOptionsHide();
}

void town_optioned_actor::OnClickOption(int optionIndex) {
  if (!HasOptions()) return;
  if (optionIndex == kMove) AskWhereToGo();
  if (optionIndex == kPose && CanPlayPose()) Pose();
  if (optionIndex == kRelease) Release();
}

void town_optioned_actor::StopInteractions() {
  if (root->interaction_main) root->interaction_main->StopActorInteraction(actorID());
}

void town_optioned_actor::AskWhereToGo() {
  if (town_screen::IsOpen(town_screen::Door::townActorEditor)) {
    StopInteractions();
    root->actorplay->OnActorRequestedMoveMode(*this);
  }
  HideOptions();
}

void town_optioned_actor::Pose() {
  StopInteractions();
  if (const PoseMeta pose = PlayPoseRandom(); pose.isLoop) {
    SetOptionItemIsVisible(kRelease, true);
    root->userData->town->Set_ActorState_Posing(actorID(), GetNode().WorldPosition().x, facing(), pose.poseName());
  }
  HideOptions();
  root->cursor->actor->HideFixedMarker(*this);
}

void town_optioned_actor::Release() {
  PlayIdle();
  SetOptionItemIsVisible(kRelease, false);
  HideOptions();
  root->userData->town->Set_ActorState_None(actorID());
  root->cursor->actor->HideFixedMarker(*this);
}
