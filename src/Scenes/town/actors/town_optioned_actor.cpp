#include "Scenes/town/actors/town_optioned_actor.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/actors/town_actorplay.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_residents.h"
#include "User/Town/Town.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// Whoever is drawn in front is also touched first.
constexpr float kDepthPerOrder = -0.0001f;

}  // namespace

DESCRIBE(town_optioned_actor, town_actor_prefab, options, OnOptionsShow, OnOptionsHide, OnClickOption);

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

void town_optioned_actor::Dress(const IPrefabSkinDataElement* skin) {
  skinManager->Initialize(KervoSkinManager::SkinInitData(skin), root->prefabPooler);
  AddDepth(static_cast<float>(skinManager->sortingLayerComponent->sortingOrder) * kDepthPerOrder);
}

// Dressing adds the depths of layer and order anew each time.
void town_optioned_actor::Redress(const IPrefabSkinDataElement* skin) {
  const SortingLayerComponent& sorting = *skinManager->sortingLayerComponent;
  const int orderBefore = sorting.sortingOrder;
  Dress(skin);
  AddDepth(-sorting.sortingOffset() - static_cast<float>(orderBefore) * kDepthPerOrder);
  if (heroMachine()) heroMachine()->OnSkinChanged();
}

void town_optioned_actor::AddDepth(float amount) {
  GetNode().SetWorldPosition(GetNode().WorldPosition() + Vec3(0, 0, amount));
}

void town_optioned_actor::Video_ForceWalk(float from, float to) {
  if (heroMachine()) heroMachine()->ForceWalk(from, to);
}

void town_optioned_actor::Video_ForceIdle() {
  if (heroMachine()) heroMachine()->ForceIdle();
}

void town_optioned_actor::Video_ResetState() { statemachine->Initialize(*this); }

// A scene may have begun while the player was choosing the place, and its end would undo the order.
void town_optioned_actor::GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) {
  StopInteractions();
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

void town_optioned_actor::StopInteractions() { root->interaction_main->StopActorInteraction(actorID()); }

void town_optioned_actor::AskWhereToGo() {
  StopInteractions();
  root->actorplay->OnActorRequestedMoveMode(*this);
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
