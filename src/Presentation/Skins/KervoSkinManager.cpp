/*
 * Builds and runs an actor's looks. Created may make the skin early; Initialize then takes the
 * init data, hands the skin's animation component to the helper and connects the helper's events
 * to the effects and sounds. Whichever way a skin is made, it passes through ChangeSkinObject,
 * which looks up the parts that later methods use. From then on OnUpdate advances the helper, and
 * LateFrame prunes the list of spawned effects.
 */
#include "Presentation/Skins/KervoSkinManager.h"

#include "Data/Economy/Skin.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/Earshot.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/KervoSkinManager_Effect.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"

DESCRIBE(KervoSkinManager, Component, updateMode, skinType, prepareSkinAt, ignore_flip, OPTIONAL(flip_pivot),
         OPTIONAL(skin_parent), OPTIONAL(skinObj), OPTIONAL(skinPrefab), skinPrefabs, OPTIONAL(marker_pivot),
         OPTIONAL(sortingLayerComponent));

KervoSkinManager::KervoSkinManager() = default;
// Defined here because the header only forward-declares KervoSkinManager_Effect, and the
// unique_ptr needs the full type to delete it.
KervoSkinManager::~KervoSkinManager() = default;

std::unique_ptr<KervoSkinManager_Effect> KervoSkinManager::CreateEffectManager() {
  return std::make_unique<KervoSkinManager_Effect>(*this);
}

KervoSkinManager_Effect& KervoSkinManager::effectManager() {
  // Made on first use, not in the constructor, where the virtual call would not reach a derived
  // class's CreateEffectManager.
  if (!effects) effects = CreateEffectManager();
  return *effects;
}

KervoAnimationHelper* KervoSkinManager::animation_helper() {
  // Searched again on later calls while none is found, so callers must check for null. The methods
  // below use facade directly after such a check, as the call has filled it.
  if (!facade) facade = GetNode().Get<KervoAnimationHelper>();
  return facade;
}

void KervoSkinManager::CacheComponentsOnAwake() {
  effectManager();
  animation_helper();
}

void KervoSkinManager::Created() {
  CacheComponentsOnAwake();
  const bool testMode = FightContext::Current() && FightContext::Current()->isTestMode();
  // Test mode keeps a figure that was put there by hand. Shots and minions have none, and must still be seen.
  const bool placedByHand =
      testMode && skinType != SkinType::SkinPredefined && skin_parent && skin_parent->ChildCount() > 0;
  if (!placedByHand && prepareSkinAt == PrepareSkinAt::Awake) PrepareSkin();
}

void KervoSkinManager::Enabled() {
  if (animation_helper()) facade->OnEnabled();
}

void KervoSkinManager::Disabled() {
  if (animation_helper()) facade->OnDisabled();
  effectManager().StopAndClearAllEffects();
}

void KervoSkinManager::Frame() {
  // In Manual mode the owner has to call OnUpdate. Auto runs on frame time, not on the fight's
  // scaled step.
  if (updateMode == UpdateMode::Auto) OnUpdate(Time::Delta());
}

void KervoSkinManager::LateFrame() { effectManager().LateUpdate(); }

void KervoSkinManager::OnUpdate(float deltaTime) {
  if (animation_helper()) facade->OnUpdate(deltaTime);
}

// The order matters. The skin must be in place before the helper is given its animation component,
// and the listeners are added after the helper's Initialize because that drops the earlier ones.
// The effect manager has its pooler before an event can ask it for an effect.
void KervoSkinManager::Initialize(const std::optional<SkinInitData>& initData, PrefabVarietyPooler* pooler) {
  if (prepareSkinAt == PrepareSkinAt::Initialize) PrepareSkin();
  UseInitData(initData);
  InitializeAnimationHelper();
  SetSortingLayer();
  effectManager().Initialize(pooler);
  ListenToAnimations();
  PlayFxElementIfSkinIsFX();
}

void KervoSkinManager::PrepareSkin() {
  // A predefined skin is already in the scene, so it is adopted and nothing is created or
  // destroyed.
  if (skinType == SkinType::SkinPredefined) return ChangeSkinObject(skinObj);
  // SkinFromData waits for UseInitData, which brings the data.
  if (skinType != SkinType::SkinFromPrefab && skinType != SkinType::SkinFromRandomPrefab) return;

  if (skinObj) skinObj->Destroy();
  DestroySkinChild();
  const Template* prefab = skinPrefab;
  if (skinType == SkinType::SkinFromRandomPrefab) {
    // Has to stay in scope until the draw below is made.
    const engine::Random::ForLooks looks;
    prefab =
        skinPrefabs.empty() ? nullptr : skinPrefabs[engine::Random::Range(0, static_cast<int>(skinPrefabs.size()))];
  }
  // An empty list or an unset template arrives as null; MakeSkinObject then warns, and the actor
  // is left without a skin object.
  ChangeSkinObject(MakeSkinObject(prefab));
}

Node* KervoSkinManager::MakeSkinObject(const Template* prefab) {
  if (!prefab) {
    LogWarning(GetNode().Name(), " has no skin template");
    return nullptr;
  }
  // Asleep first, so that it is created even below a pooled actor that is still inactive.
  Node& skin = prefab->Instantiate(skin_parent ? *skin_parent : GetNode(), Template::Start::Asleep);
  // Gives the copy the active state that the template's root has, in place of the asleep start.
  skin.SetActive(prefab->Root().IsActiveSelf());
  return &skin;
}

void KervoSkinManager::UseInitData(const std::optional<SkinInitData>& init_value) {
  // Stored even when empty, so init_data() tells of the latest Initialize and not of an earlier
  // use.
  lastInitData = init_value;
  if (!init_value) return;
  if (skinType == SkinType::SkinFromData) {
    DestroySkinChild();
    ChangeSkinObject(LoadSkinFromData(init_value->skin));
  } else if (init_value->skin) {
    // The other skin types keep the skin they have; the data is ignored with a warning.
    LogWarning("Skintype is NOT SkinType.SkinFromData, but its init data has skin data. Please check ",
               GetNode().Name(), " object.");
  }
}

void KervoSkinManager::DestroySkinChild() {
  if (!skin_parent || skin_parent->ChildCount() == 0) return;
  if (skin_parent->ChildCount() > 1)
    LogError(GetNode().Name(), " has more than 1 child! Please check prefab hierarchy!");
  skin_parent->Child(0).Destroy();
}

Node* KervoSkinManager::LoadSkinFromData(const IPrefabSkinDataElement* skinData) {
  // Init data without a skin keeps the present skin object.
  if (!skinData) return skinObj;
  if (skinObj) skinObj->Destroy();
  return skinObj = MakeSkinObject(skinData->prefab());
}

void KervoSkinManager::ChangeSkinObject(Node* newSkinObj) {
  skinObj = newSkinObj;
  if (!newSkinObj) return;
  // Parts that the new skin lacks become null here, so nothing of the former skin stays in use.
  description = newSkinObj->Get<::skin_prefab>();
  skinFxFlipper = newSkinObj->Get<FxFlipper>();
  skinFX = newSkinObj->Get<FxElement>();
}

Component* KervoSkinManager::GetAnimationComponent() const {
  if (!skinObj || skinType == SkinType::None) return nullptr;
  // A skeleton goes before an animator when the skin has both.
  if (auto* skeleton = skinObj->Get<engine::Skeleton>()) return skeleton;
  return skinObj->Get<engine::Animator>();
}

void KervoSkinManager::InitializeAnimationHelper() {
  if (animation_helper()) facade->Initialize(GetAnimationComponent());
}

void KervoSkinManager::ListenToAnimations() {
  // Without a description there are no effect or sound tables to look the ids up in, so nothing is
  // connected.
  if (!description || !animation_helper()) return;
  facade->AddPlayEffectEvent(this, &KervoSkinManager::Event_PlayEffect);
  facade->AddStopEffectEvent(this, &KervoSkinManager::Event_StopEffect);
  facade->AddPlayPredefinedEffectEvent(this, &KervoSkinManager::Event_PlayPredefinedEffect);
  // Both stop events share one handler, since StopEffect searches the predefined effects first and
  // then the spawned ones.
  facade->AddStopPredefinedEffectEvent(this, &KervoSkinManager::Event_StopEffect);
  if (description->sfxs) facade->AddOnPlaySkinSFXEvent(this, &KervoSkinManager::Event_PlaySkinSFX);
}

void KervoSkinManager::PlayFxElementIfSkinIsFX() {
  // Activated first, so that Play runs on an active node.
  if (skinFX) skinFX->GetNode().SetActive(true);
  if (skinFX) skinFX->Play();
}

void KervoSkinManager::Event_PlayEffect(const std::string& fx_id) { effectManager().PlayEffect(fx_id); }
void KervoSkinManager::Event_StopEffect(const std::string& fx_id) { effectManager().StopEffect(fx_id); }

void KervoSkinManager::Event_PlayPredefinedEffect(const std::string& fx_id) {
  effectManager().PlayPredefinedEffect(fx_id);
}

void KervoSkinManager::Event_PlaySkinSFX(const std::string& sfx_id) {
  // The description is checked again because the skin may have changed since the listener was
  // added.
  if (description && description->sfxs && IsInEarshot(GetNode())) description->sfxs->PlaySFX(sfx_id);
}

float KervoSkinManager::direction_x() const {
  const Node& turned = flip_pivot ? *flip_pivot : GetNode();
  // An unturned pivot has a y of 0 and gives 1; the half turn set below gives -1. The sign is
  // dropped because the same half turn can be stored with either one.
  return std::abs(turned.LocalRotation().y) > 0.5f ? -1 : 1;
}

void KervoSkinManager::SetDirection(float next_direction) {
  if (ignore_flip || !flip_pivot) return;
  if (skinObj && skinFxFlipper) skinFxFlipper->SetDirection(direction_x());
  // Turns only when the signs differ: facing 1, a direction of -0.3 flips, while 0.3 changes
  // nothing. A direction of 0 keeps the present side.
  if (direction_x() * next_direction >= 0) return;
  next_direction > 0 ? flip_pivot->SetLocalAngle(0) : flip_pivot->SetLocalEuler({0, 180, 0});
}

void KervoSkinManager::SetSortingLayer() {
  if (!sortingLayerComponent) return;
  sortingLayerComponent->Refresh();
  GetNode().SetWorldPosition({Vec2(GetNode().WorldPosition()), GetZPosBySortingLayer()});
}

float KervoSkinManager::GetZPosBySortingLayer() const {
  return GetNode().WorldPosition().z + (sortingLayerComponent ? sortingLayerComponent->sortingOffset() : 0);
}

Node* KervoSkinManager::GetSlot(SlotType slotType) const {
  // The marker belongs to the manager and not to the skin, so it is answered even without a
  // description. It is null if no pivot was set.
  if (slotType == SlotType::Slot_Marker) return marker_pivot;
  return description && description->slots ? description->slots->GetSlotObject(slotType) : &GetNode();
}

Node* KervoSkinManager::GetSlotObject(std::string_view BoneName) const {
  return description && description->slots ? description->slots->GetSlotObject(BoneName) : &GetNode();
}
