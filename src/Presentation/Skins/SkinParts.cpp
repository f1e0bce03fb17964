/*
 * Holds the data that a skin prefab carries (effects, slots, sounds, IK, meals, poses and the
 * emission loop) and answers questions about it. Lookups go by id or name, the first match wins,
 * and null or an empty text means that there is none. Where several entries fit, one is drawn at
 * random on each call. Prefabs and clips are stored as paths and loaded when asked for.
 * KervoIKElement differs from the rest in that it acts every frame, moving its node between a
 * remembered rest position and a target.
 */
#include "Presentation/Skins/SkinParts.h"

#include <glm/geometric.hpp>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Effects/FxElement.h"

using engine::SoundClip;

namespace {

// Of several entries with the same name only the first is ever found. The pointer leads into the
// list itself and holds only as long as the list is not changed.
template <class T>
const T* FirstNamed(const std::vector<T>& list, std::string T::*name, std::string_view wanted) {
  const auto found = std::find_if(list.begin(), list.end(), [&](const T& item) { return item.*name == wanted; });
  return found == list.end() ? nullptr : &*found;
}

template <class T>
const T* AnyOf(const std::vector<T>& list) {
  const engine::Random::ForLooks looks;
  // Relies on Range leaving out its upper end: for three items it may draw 0, 1 or 2. The empty
  // list is handled first, as there is no index to draw.
  return list.empty() ? nullptr : &list[engine::Random::Range(0, static_cast<int>(list.size()))];
}

}  // namespace

void FxSpawnData::Describe(Class<FxSpawnData>& c) {
  MEMBERS(fxPrefabPath, FxID, followActorDirection, stopIfActorDead, stopIfActorStunned, snapGround, spawnMode,
          targetSlotName, followSlot, followSlotRotZ, spawnAtPlayAreaZ, givenSlot);
  // Problem gives an empty text for good data and otherwise the message to report.
  c.Validate(&FxSpawnData::Problem);
}

const Template* FxSpawnData::fxPrefab() const { return fxPrefabPath.empty() ? nullptr : Template::Load(fxPrefabPath); }

std::string FxSpawnData::Problem() const {
  return Template::Exists(fxPrefabPath) ? "" : Concat("no effect \"", fxPrefabPath, "\"");
}

void FxIDPair::Describe(Class<FxIDPair>& c) { MEMBERS(fxElement, FxID); }

DESCRIBE(skin_prefab_effect, Component, effectSpawnDatas, predefined_effects);

const FxSpawnData* skin_prefab_effect::GetFxSpawnData(std::string_view fx_id) const {
  return FirstNamed(effectSpawnDatas, &FxSpawnData::FxID, fx_id);
}

const FxIDPair* skin_prefab_effect::GetPredefinedFx(std::string_view fx_id) const {
  return FirstNamed(predefined_effects, &FxIDPair::FxID, fx_id);
}

void skin_prefab_effect::PreloadResources() const {
  // The result is dropped on purpose; the call is made for the loading alone.
  for (const FxSpawnData& spawn : effectSpawnDatas) spawn.fxPrefab();
}

DESCRIBE(skin_prefab_slots, Component, Pivot_Body, Pivot_Head, Pivot_Feet, boneObjects, slotGameObjects);

Node* skin_prefab_slots::GetSlotObject(SlotType attatchTo) const {
  switch (attatchTo) {
    case SlotType::Slot_Body: return Pivot_Body;
    case SlotType::Slot_Head: return Pivot_Head;
    case SlotType::Slot_Feet: return Pivot_Feet;
    default: return nullptr;
  }
}

// Bones are searched before slot objects, so a bone wins over an object of the same name. The
// pivots are not searched here; they are reached through SlotType. Empty entries in either list
// are skipped.
Node* skin_prefab_slots::GetSlotObject(std::string_view slotName) const {
  for (const engine::BoneFollower* follower : boneObjects) {
    if (follower && follower->BoneName() == slotName) return &follower->GetNode();
  }
  for (Node* slot : slotGameObjects) {
    if (slot && slot->Name() == slotName) return slot;
  }
  return nullptr;
}

void SFXSpawnData::Describe(Class<SFXSpawnData>& c) {
  MEMBERS(playType, sfxClipPath, sfxClipPaths, sfxID);
  c.Validate(&SFXSpawnData::Problem);
}

const SoundClip* SFXSpawnData::sfxClip() const { return sfxClipPath.empty() ? nullptr : SoundClip::Load(sfxClipPath); }

const std::vector<const SoundClip*>& SFXSpawnData::sfxClips() const {
  // Loads on the first call and afterwards compares only the counts, so the paths are taken as
  // fixed once loaded. A clip that fails to load keeps its place as null, which lets the counts
  // agree and lets Problem find it.
  if (loadedClips.size() == sfxClipPaths.size()) return loadedClips;
  loadedClips.clear();
  for (const std::string& path : sfxClipPaths) loadedClips.push_back(SoundClip::Load(path));
  return loadedClips;
}

std::string SFXSpawnData::Problem() const {
  const bool missing =
      (!sfxClipPath.empty() && !sfxClip()) || std::count(sfxClips().begin(), sfxClips().end(), nullptr);
  return missing ? Concat("a sound of \"", sfxID, "\" is missing") : "";
}

DESCRIBE(skin_prefab_sfx, Component, sfxSpawnDatas);

const SoundClip* skin_prefab_sfx::GetSFX(std::string_view sfx_id) const {
  const SFXSpawnData* sound = FirstNamed(sfxSpawnDatas, &SFXSpawnData::sfxID, sfx_id);
  if (!sound) return nullptr;
  if (sound->playType == SFXSpawnData::PlayType::Single) return sound->sfxClip();
  // AnyOf gives null for an empty list, so emptiness must be tested before the result is
  // dereferenced.
  return sound->sfxClips().empty() ? nullptr : *AnyOf(sound->sfxClips());
}

// Follows the same choice as GetSFX but draws for itself: for a sound with several clips, the two
// may name different ones.
std::string_view skin_prefab_sfx::GetSFXPath(std::string_view sfx_id) const {
  const SFXSpawnData* sound = FirstNamed(sfxSpawnDatas, &SFXSpawnData::sfxID, sfx_id);
  if (!sound) return {};
  if (sound->playType == SFXSpawnData::PlayType::Single) return sound->sfxClipPath;
  return sound->sfxClipPaths.empty() ? std::string_view() : *AnyOf(sound->sfxClipPaths);
}

bool skin_prefab_sfx::PlaySFX(std::string_view sfx_id) const {
  const SoundClip* clip = GetSFX(sfx_id);
  if (clip && Main::ins()) Main::ins()->Sound->Play_SFX(clip);
  // Tells whether a clip was found, not whether it was heard: it is also true when there is no
  // Main to play it.
  return clip;
}

void skin_prefab_sfx::PreloadResources() const {
  for (const SFXSpawnData& sound : sfxSpawnDatas) sound.sfxClip();
}

DESCRIBE(KervoIKElement, Component, ikTarget, ikID, ikAmount, isTransformKeyed);

// Taken once, at creation. ResetIKTarget goes back to this target, and the local position is the
// rest from which LateFrame blends.
void KervoIKElement::Created() {
  initialTarget = ikTarget;
  initialLocalPos = GetNode().LocalPosition();
}

void KervoIKElement::ResetIKTarget(bool resetPosition) {
  ikTarget = initialTarget;
  if (resetPosition) ReturnIfMoved();
}

void KervoIKElement::ReturnIfMoved() {
  const Vec3 way = GetNode().LocalPosition() - initialLocalPos;
  // A keyed transform belongs to the animation and is left alone. The squared length of 1e-10
  // means a distance of 0.00001; anything nearer counts as being at rest and saves a needless
  // write.
  if (!isTransformKeyed && glm::dot(way, way) >= 1e-10f) GetNode().SetLocalPosition(initialLocalPos);
}

void KervoIKElement::LateFrame() {
  if (ikAmount == 0) return ReturnIfMoved();
  // With an amount but no target the node stays where it is and does not return to rest.
  if (!ikTarget) return;
  Node& self = GetNode();
  const Vec3 target = ikTarget->WorldPosition();
  // A keyed node blends from where it stands now, which counts on the animation placing it anew
  // before each blend.
  if (isTransformKeyed) return self.SetWorldPosition(engine::Lerp(self.WorldPosition(), target, ikAmount));
  // Blends from the rest position, not the present one, or the node would creep on each frame:
  // with rest 0, target 10 and amount 0.5 it stays at 5, instead of going on to 7.5. The node
  // needs a parent, in whose space the blend is done.
  self.SetLocalPosition(engine::Lerp(initialLocalPos, self.Parent()->ToLocal(target), ikAmount));
}

DESCRIBE(skin_prefab_ik, Component, ikElements);

KervoIKElement* skin_prefab_ik::GetIKElement(std::string_view ikID) const {
  for (KervoIKElement* element : ikElements) {
    if (element && element->ikID == ikID) return element;
  }
  return nullptr;
}

void skin_prefab_animationmeta::Eat::Describe(Class<Eat>& c) {
  MEMBERS(foodType, eatAnimationName, foodAttatchBone, foodAppearDelay, foodDisappearDelay);
}

void skin_prefab_animationmeta::Pose::Describe(Class<Pose>& c) { MEMBERS(poseName); }

DESCRIBE(skin_prefab_animationmeta, Component, eatAnimationMetas, poseAnimationMetas);

const skin_prefab_animationmeta::Eat* skin_prefab_animationmeta::SelectEatAnimation(FoodType foodType) const {
  // Collects pointers so that the draw is made among the fitting meals only. They lead into
  // eatAnimationMetas, so the result outlives this local list.
  std::vector<const Eat*> fitting;
  for (const Eat& eat : eatAnimationMetas) {
    if (eat.foodType == foodType) fitting.push_back(&eat);
  }
  return fitting.empty() ? nullptr : *AnyOf(fitting);
}

const skin_prefab_animationmeta::Pose* skin_prefab_animationmeta::SelectRandomPoseAnimation() const {
  return AnyOf(poseAnimationMetas);
}

const skin_prefab_animationmeta::Pose* skin_prefab_animationmeta::SelectPose(std::string_view poseName) const {
  return FirstNamed(poseAnimationMetas, &Pose::poseName, poseName);
}

DESCRIBE(skin_prefab_emissionloop, Component, emissionLoopAnim);

bool skin_prefab_emissionloop::PlayEmissionAnimation() {
  auto* skeleton = GetNode().Get<engine::Skeleton>();
  // Checks for the animation first, so that a skin without it gets false and its skeleton is left
  // untouched.
  if (!skeleton || !skeleton->GetRig() || !skeleton->GetRig()->FindAnimation(emissionLoopAnim)) return false;
  return skeleton->Play(emissionLoopAnim, true, kTrack);
}
