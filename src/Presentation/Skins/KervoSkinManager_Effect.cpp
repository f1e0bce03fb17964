/*
 * Plays and stops a skin's effects by id. Spawned effects are obtained from the pooler, placed by
 * their spawn data and listed in createdEffectsPlaying, which LateUpdate clears of those that have
 * ended. Predefined effects are part of the skin: they are played where they are and never enter
 * that list. Both kinds end in ActivateAndPlay. Initialize must hand over the pooler first, or
 * each new spawn falls back to a fresh copy with a warning.
 */
#include "Presentation/Skins/KervoSkinManager_Effect.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

void KervoSkinManager_Effect::Initialize(PrefabVarietyPooler* pooler) {
  fxPooler = pooler;
  // Forgets the effects of the previous use without stopping them.
  createdEffectsPlaying.clear();
}

const skin_prefab_effect* KervoSkinManager_Effect::SkinEffects() const {
  return parent.skin_prefab() ? parent.skin_prefab()->skin_effects.Get() : nullptr;
}

FxElement* KervoSkinManager_Effect::TakeSpawned(std::string_view fx_id) {
  const auto named = [fx_id](const Spawned& spawned) { return spawned.id == fx_id; };
  const auto found = std::find_if(createdEffectsPlaying.begin(), createdEffectsPlaying.end(), named);
  if (found == createdEffectsPlaying.end()) return nullptr;
  // Taken out before the erase, which makes `found` invalid. The element may itself be null if it
  // was destroyed meanwhile, and callers treat that like an unknown id.
  FxElement* element = found->element;
  createdEffectsPlaying.erase(found);
  return element;
}

FxElement* KervoSkinManager_Effect::PlayEffect(std::string_view fx_id) {
  if (!parent.skin_prefab()) return nullptr;
  const FxSpawnData* spawn = SkinEffects() ? SkinEffects()->GetFxSpawnData(fx_id) : nullptr;
  if (!spawn) {
    LogWarning(parent.GetNode().Name(), "'s FX with ID [", fx_id, "] not exists!");
    return nullptr;
  }

  // An id that is still listed gets its own element stopped and played anew, so an id has at most
  // one entry in the list.
  FxElement* element = TakeSpawned(fx_id);
  if (element) {
    element->Stop();
  } else {
    // An effect that is to be placed stays inactive until Place has moved it, so it does not show
    // at its former position.
    element = ObtainFxElem(spawn->fxPrefab(), spawn->spawnMode == FxSpawnData::SpawnMode::None);
  }
  if (!element) return nullptr;
  createdEffectsPlaying.push_back({std::string(fx_id), element, spawn->stopIfActorDead});
  Fit(*element);
  Place(*element, *spawn);
  if (!spawn->givenSlot.empty()) LendPicture(*element, spawn->givenSlot);
  return ActivateAndPlay(*element);
}

void KervoSkinManager_Effect::LendPicture(FxElement& element, std::string_view slot) const {
  auto* skeleton = parent.skin_prefab()->GetNode().Get<engine::Skeleton>();
  // Without a pose there is no picture to lend, and the particles keep their own.
  if (!skeleton || !skeleton->Pose()) return;
  for (engine::ParticleSystem* system : element.particles()) {
    if (system) system->Lend(skeleton->Pose()->Worn().PictureOf(slot));
  }
}

void KervoSkinManager_Effect::Place(FxElement& element, const FxSpawnData& spawn) const {
  Node& node = element.GetNode();
  if (spawn.spawnMode != FxSpawnData::SpawnMode::None) {
    Node& place =
        GetFxTargetTransform(spawn.spawnMode == FxSpawnData::SpawnMode::At_Slot ? std::string_view(spawn.targetSlotName)
                                                                                : std::string_view());
    if (spawn.followSlot) FollowObject::AttatchAndFollow(node, &place, false, spawn.followSlotRotZ);
    if (spawn.followSlotRotZ) node.SetWorldRotation(place.WorldRotation());
    // Comes before the overrides below, which replace single coordinates. With a slot at (2, 3, 0)
    // and the ground at 0.5, snapGround leads to (2, 0.5, 0).
    node.SetWorldPosition(place.WorldPosition());
  }
  if (spawn.followActorDirection) element.SetDirection(parent.direction_x());

  Vec3 position = node.WorldPosition();
  if (spawn.snapGround) position.y = ground_y();
  if (spawn.spawnAtPlayAreaZ && FightContext::Current()) position.z = FightContext::Current()->play_area_z();
  node.SetWorldPosition(position);
}

FxElement* KervoSkinManager_Effect::ActivateAndPlay(FxElement& element) const {
  element.GetNode().SetActive(true);
  // The figure is set before Play, so it is known by the time the effect starts.
  element.SetFigure(&parent.GetNode());
  element.Play(parent.sortingLayerComponent, true);
  return &element;
}

// The three pivot names go through GetSlot, which a derived manager may override; other names are
// looked up as bones. An empty name quietly means the actor's own node, while an unknown bone
// warns before it falls back to that node.
Node& KervoSkinManager_Effect::GetFxTargetTransform(std::string_view slotName) const {
  Node* slot = nullptr;
  if (slotName == "Pivot_Body") {
    slot = parent.GetSlot(SlotType::Slot_Body);
  } else if (slotName == "Pivot_Feet") {
    slot = parent.GetSlot(SlotType::Slot_Feet);
  } else if (slotName == "Pivot_Head") {
    slot = parent.GetSlot(SlotType::Slot_Head);
  } else if (!slotName.empty()) {
    slot = parent.GetSlotObject(slotName);
    if (!slot) LogWarning(slotName, " not exists!");
  }
  return slot ? *slot : parent.GetNode();
}

FxElement* KervoSkinManager_Effect::Obtain(PrefabVarietyPooler* pooler, const Template* prefab, bool activate) {
  if (!prefab) return nullptr;
  // Checked on the template, so that nothing is pooled or copied for a prefab without an
  // FxElement.
  if (!prefab->Get<FxElement>()) {
    LogWarning(prefab->Path(), " is no effect");
    return nullptr;
  }
  if (pooler) return pooler->Obtain(prefab, activate).Get<FxElement>();

  LogWarning("PrefabVarietyPooler not found!!");
  // Beside the actor, so that it neither moves with it nor outlives its scene.
  Node& copy = prefab->Instantiate(*parent.GetNode().Parent(), Template::Start::Asleep);
  copy.SetActive(activate);
  return copy.Get<FxElement>();
}

FxElement* KervoSkinManager_Effect::Predefined(std::string_view fx_id) const {
  const FxIDPair* pair = SkinEffects() ? SkinEffects()->GetPredefinedFx(fx_id) : nullptr;
  return pair ? pair->fxElement.Get() : nullptr;
}

// Warns when the skin has no effect table, whereas Predefined stays silent, as StopEffect needs
// for skins with no such table.
FxElement* KervoSkinManager_Effect::ObtainPredefinedEffect(std::string_view fx_id) const {
  if (!SkinEffects()) LogWarning("fight_predefineeffect not found!");
  return Predefined(fx_id);
}

FxElement* KervoSkinManager_Effect::PlayPredefinedEffect(std::string_view fx_id) {
  FxElement* element = ObtainPredefinedEffect(fx_id);
  if (!element) return nullptr;
  if (element->isPlaying()) element->Stop();
  return ActivateAndPlay(*element);
}

FxElement* KervoSkinManager_Effect::StopEffect(std::string_view fx_id) {
  FxElement* element = Predefined(fx_id);
  // Taking it off the list means that the next PlayEffect with this id obtains an element anew.
  if (!element) element = TakeSpawned(fx_id);
  if (element) element->Stop();
  return element;
}

void KervoSkinManager_Effect::LateUpdate() {
  // Ended elements must leave the list, or a later PlayEffect or StopEffect would reach for one
  // that the pooler may have given to another actor.
  std::erase_if(createdEffectsPlaying,
                [](const Spawned& spawned) { return !spawned.element || !spawned.element->isPlaying(); });
}

void KervoSkinManager_Effect::StopAndClearAllEffects() {
  for (const Spawned& spawned : createdEffectsPlaying) {
    // Effects not bound to the actor play on, but once the list is cleared they can no longer be
    // stopped by id from here.
    if (spawned.element && spawned.stopsWithActor) spawned.element->Stop();
  }
  createdEffectsPlaying.clear();
}
