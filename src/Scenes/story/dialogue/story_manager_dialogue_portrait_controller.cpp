/*
 * Keeps a fixed pool of portraits and a map, `slot`, from slot numbers to those that stand in the
 * row. Changing the map does not move anybody on the screen; the Reorder and Reposition methods do
 * that from the slot numbers. A clip with a key gets a tracker, which finishes the key when the
 * clip ends; when a layer is stopped or a slot is deleted instead, FinishCutOffKeys finishes it.
 * Smooth moves finish their keys from the tween. Gaze is kept on the portraits and changes hands
 * between UnMarkTalkers and MarkTalkers.
 */
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_controller.h"

#include "Engine/Animation/Clip.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/dialogue/story_manager_dialogue.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_prefab.h"
#include "Scenes/story/story_figure.h"

namespace KervoStory {

using engine::Clip;
using engine::Tween;

DESCRIBE(story_manager_dialogue_portrait_controller, Component, manager, parent_slot, prefab_slot, padding);

// The pool is filled on the first call and keeps its size from then on, so a portrait taken out of
// the row goes back to being free and is not destroyed.
const std::vector<Ref<story_manager_dialogue_portrait_controller::Portrait>>&
story_manager_dialogue_portrait_controller::portraits() {
  while (_portraits.size() < kPoolSize) {
    _portraits.emplace_back(prefab_slot->Instantiate(*parent_slot, Template::Start::Asleep).Get<Portrait>());
  }
  return _portraits;
}

void story_manager_dialogue_portrait_controller::Clear() {
  for (Portrait* portrait : portraits()) {
    Tween::CompleteAll(portrait->GetNode());
    portrait->Set_Talking(false);
    portrait->looksAt = portrait->lookedAt = nullptr;
    portrait->GetNode().SetActive(false);
  }
  layerOrderAlloc = {};
  hasTalked = false;
  // This has to follow the deactivation above: a hidden portrait counts as cut off, so all the
  // trackers go and their keys finish.
  FinishCutOffKeys();
  slot.clear();
}

// A slot can exist and yet be empty, as after a move out of it. Require then gives null without a
// warning.
bool story_manager_dialogue_portrait_controller::HasSlot(int slot_index) const {
  if (!slot.contains(slot_index)) LogWarning("Slot ", slot_index, " Not exists!");
  return slot.contains(slot_index);
}

story_manager_dialogue_portrait_controller::Portrait* story_manager_dialogue_portrait_controller::PortraitAt(
    int slot_index) const {
  const auto found = slot.find(slot_index);
  return found == slot.end() ? nullptr : found->second.Get();
}

story_manager_dialogue_portrait_controller::Portrait* story_manager_dialogue_portrait_controller::Require(
    int slot_index) const {
  return HasSlot(slot_index) ? PortraitAt(slot_index) : nullptr;
}

std::optional<int> story_manager_dialogue_portrait_controller::FindSlotIndexOfCharacter(
    std::string_view characterCode) const {
  for (const auto& [index, portrait] : slot) {
    if (portrait && portrait->characterCode == characterCode) return index;
  }
  return std::nullopt;
}

void story_manager_dialogue_portrait_controller::InsertPortrait(int slot_index, std::string_view characterCode,
                                                                std::string_view faceCode) {
  // What counts is that no slot holds the portrait, not whether it is hidden.
  const auto isFree = [this](Portrait* portrait) {
    return std::none_of(slot.begin(), slot.end(), [portrait](const auto& held) { return held.second == portrait; });
  };
  const auto free = std::find_if(portraits().begin(), portraits().end(), isFree);
  if (free == portraits().end()) return LogError("No room for ", characterCode, ": four portraits stand in the row");

  Portrait& portrait = **free;
  slot[slot_index] = &portrait;
  // The slot must be entered first, because the place depends on the highest slot in the map. Only
  // the newcomer is placed; the others stand where they were until they are repositioned.
  ReorderPortrait(slot_index);
  portrait.GetNode().SetActive(true);
  portrait.SetSortingOrder(layerOrderAlloc.NextIndex());
  SetPortrait(slot_index, characterCode, faceCode);
}

void story_manager_dialogue_portrait_controller::SetPortrait(int slot_index, std::string_view characterCode,
                                                             std::string_view faceCode) {
  Portrait* portrait = Require(slot_index);
  if (!portrait) return;
  // A change of character draws the eyes of the row, but only once the first line has begun, so
  // nobody turns while the opening cast is set up. The codes are compared before Set_Character
  // overwrites the old one.
  if (hasTalked && portrait->characterCode != characterCode) LookAt(portrait->GetNode());
  portrait->Set_Character(characterCode);
  SetPortraitFace(slot_index, faceCode);
}

void story_manager_dialogue_portrait_controller::SetPortraitFace(int slot_index, std::string_view faceCode) {
  Portrait* portrait = Require(slot_index);
  if (portrait && portrait->character) portrait->character->Set_face(faceCode);
}

int story_manager_dialogue_portrait_controller::PlayPortraitAnimation(int slot_index, const Clip* clip, int anim_layer,
                                                                      bool assign_anim_key) {
  Portrait* portrait = Require(slot_index);
  if (!portrait || !clip) return kNoKey;
  // The stop comes before Track because it sweeps out trackers whose layer is still. A new tracker
  // added before it would be swept out at once, with its key.
  StopLayer(*portrait->animator, anim_layer);
  portrait->animator->PlayLayer(anim_layer, clip, true);
  return assign_anim_key ? Track(*portrait, *clip, anim_layer) : kNoKey;
}

int story_manager_dialogue_portrait_controller::AddPortraitAnimation(int slot_index, const Clip* clip, int anim_layer,
                                                                     bool assign_anim_key) {
  Portrait* portrait = Require(slot_index);
  if (!portrait || !clip) return kNoKey;
  // An idle layer would never come to its queue.
  if (!portrait->animator->isLayerPlaying(anim_layer)) {
    return PlayPortraitAnimation(slot_index, clip, anim_layer, assign_anim_key);
  }
  portrait->animator->AddAnimation(anim_layer, clip);
  return assign_anim_key ? Track(*portrait, *clip, anim_layer) : kNoKey;
}

int story_manager_dialogue_portrait_controller::Track(Portrait& portrait, const Clip& clip, int anim_layer) {
  // The erase destroys the tracker that is making this call, so it comes last and nothing may use
  // `ended` after it.
  const AnimationTracker::Callback finish = [this](AnimationTracker& ended, int anim_key) {
    manager->SetAnimKeyFinished(anim_key);
    std::erase_if(trackers, [&ended](const auto& tracker) { return tracker.get() == &ended; });
  };
  const int key = manager->anim_key_alloc.NextIndex();
  // A looping clip gets no callback, as it has no end to report. Its tracker stays until the layer
  // is stopped or the portrait is hidden.
  trackers.push_back(
      std::make_unique<AnimationTracker>(key, *portrait.animator, anim_layer, &clip, clip.loops ? nullptr : finish));
  return key;
}

void story_manager_dialogue_portrait_controller::FinishLoopingAnimation(int anim_key) {
  for (const auto& tracker : trackers) {
    // StopLayer erases trackers from the vector this loop walks, so the loop must be left at once.
    if (tracker->anim_key == anim_key) return StopLayer(*tracker->animator, tracker->layer_index);
  }
}

void story_manager_dialogue_portrait_controller::StopLayer(AnimationTracker::Animator& animator, int anim_layer) {
  animator.StopLayer(anim_layer);
  FinishCutOffKeys();
}

// Looks at the trackers of all portraits, not just the one that was stopped. The keys are finished
// in a first pass, since erasing a tracker loses its key.
void story_manager_dialogue_portrait_controller::FinishCutOffKeys() {
  for (const auto& tracker : trackers) {
    if (tracker->IsCutOff()) manager->SetAnimKeyFinished(tracker->anim_key);
  }
  std::erase_if(trackers, [](const auto& tracker) { return tracker->IsCutOff(); });
}

void story_manager_dialogue_portrait_controller::MarkTalkers(const std::vector<int>& talker_ids) {
  const Portrait* talker = talker_ids.size() == 1 ? PortraitAt(talker_ids.front()) : nullptr;
  for (Portrait* portrait : portraits()) {
    // With one talker, the others look at it, and it looks again at whoever it was looking at
    // before the line began. With several talkers, none, or an empty slot, nobody looks at
    // anybody.
    portrait->looksAt = portrait == talker ? portrait->lookedAt : talker ? &talker->GetNode() : nullptr;
  }
  for (int index : talker_ids) {
    Portrait* portrait = PortraitAt(index);
    if (!portrait) continue;
    portrait->Set_Talking(true);
    // A clip already on the layer, such as an entrance, is not broken off for the talking motion.
    if (portrait->animator->isLayerPlaying(LAYER_ANIM_NORMAL)) continue;
    PlayPortraitAnimation(index, DialogueResourceLoader::LoadAnimation("default/talk_scale"), LAYER_ANIM_NORMAL, false);
  }
}

// `somebody` may stand outside the row; if it is one of the portraits, that one looks at nobody.
void story_manager_dialogue_portrait_controller::LookAt(const Node& somebody) {
  for (Portrait* portrait : portraits()) portrait->looksAt = &portrait->GetNode() == &somebody ? nullptr : &somebody;
}

void story_manager_dialogue_portrait_controller::UnMarkTalker(int slot_index) {
  if (Portrait* portrait = PortraitAt(slot_index)) portrait->Set_Talking(false);
}

void story_manager_dialogue_portrait_controller::UnMarkTalkers() {
  hasTalked = true;
  // The gaze is put aside for MarkTalkers to give back to a lone talker. A second call without new
  // marks in between puts aside null, and the old gaze is lost.
  for (Portrait* portrait : portraits()) portrait->lookedAt = std::exchange(portrait->looksAt, nullptr);
  for (const auto& [index, portrait] : slot) {
    if (!portrait) continue;
    portrait->Set_Talking(false);
    AnimationTracker::Animator& animator = *portrait->animator;
    // Only the talking motion is stopped here. Another clip on this layer may be one a script
    // waits for, and it plays on.
    if (animator.isLayerPlaying(LAYER_ANIM_NORMAL, "talk_scale")) StopLayer(animator, LAYER_ANIM_NORMAL);
    StopLayer(animator, LAYER_ANIM_TALK);
  }
}

// The talking marks stay as they are; UnMarkTalkers takes them off when the next line begins.
void story_manager_dialogue_portrait_controller::FallSilent() {
  for (const auto& [index, portrait] : slot) {
    if (portrait && portrait->character) portrait->character->Fall_Silent();
  }
}

void story_manager_dialogue_portrait_controller::DeleteSlot(int slot_index) {
  if (Portrait* portrait = PortraitAt(slot_index)) {
    portrait->Set_Talking(false);
    portrait->GetNode().SetActive(false);
    // The portrait is hidden by now, so its clips count as cut off and a script waiting for one of
    // them can go on.
    FinishCutOffKeys();
  }
  slot.erase(slot_index);

  std::vector<int> higher;
  for (auto at = slot.upper_bound(slot_index); at != slot.end(); ++at) higher.push_back(at->first);
  // Goes upwards, so each portrait moves into a number that has just been vacated; downwards, it
  // would overwrite its neighbour. Deleting 1 from 0, 1, 2, 3 moves 2 to 1 and 3 to 2, and the
  // emptied 3 is erased below.
  for (int index : higher) MovePortraitSlot(index, index - 1);
  if (!higher.empty()) slot.erase(higher.back());
}

// The slot left behind stays in the map as an empty place and still counts for the width of the
// row. Whoever held `slot_to` loses the slot but is not hidden.
void story_manager_dialogue_portrait_controller::MovePortraitSlot(int slot_from, int slot_to) {
  if (!slot.contains(slot_from)) return LogError(slot_from, " 슬롯의 포트레잇이 없습니다!");
  Portrait* moved = PortraitAt(slot_from);
  // Emptied before the target is filled, so a move onto the same slot keeps its portrait.
  slot[slot_from] = nullptr;
  slot[slot_to] = moved;
}

void story_manager_dialogue_portrait_controller::SwapPortraits(int slot_from, int slot_to) {
  if (HasSlot(slot_from) && HasSlot(slot_to)) std::swap(slot[slot_from], slot[slot_to]);
}

// Centres the row on x = 0 and leaves the other axes alone. With four places the offsets are -1.5,
// -0.5, 0.5 and 1.5 widths, padding included; the division is in floats, as an even count needs
// the half.
Vec3 story_manager_dialogue_portrait_controller::PlaceOf(const Portrait& portrait, int slot_index, int places) const {
  const float offset = static_cast<float>(slot_index) - static_cast<float>(places - 1) / 2;
  Vec3 place = portrait.GetNode().WorldPosition();
  place.x = (Portrait::WIDTH + 2 * padding) * offset;
  return place;
}

// Gaps count as places: slots 0 and 3 alone make a row of four. The map must not be empty, which
// holds for the callers here, as they have found their slot first.
Vec3 story_manager_dialogue_portrait_controller::PlaceOf(const Portrait& portrait, int slot_index) const {
  return PlaceOf(portrait, slot_index, slot.rbegin()->first + 1);
}

void story_manager_dialogue_portrait_controller::RepositionAll() {
  for (const auto& [index, portrait] : slot) ReorderPortrait(index);
}

// Keys only grow, so the highest belongs to the move started last. The moves share one time, so
// this key can stand for the whole row. It is kNoKey when no slot holds a portrait.
int story_manager_dialogue_portrait_controller::RepositionAllSmoothe(float time) {
  int highest = kNoKey;
  for (const auto& [index, portrait] : slot) highest = std::max(highest, ReorderPortraitSmoothe(index, time));
  return highest;
}

void story_manager_dialogue_portrait_controller::ReorderPortrait(int slot_index) {
  if (Portrait* portrait = Require(slot_index)) portrait->GetNode().SetWorldPosition(PlaceOf(*portrait, slot_index));
}

int story_manager_dialogue_portrait_controller::ReorderPortraitSmoothe(int slot_index, float reorder_time) {
  Portrait* portrait = Require(slot_index);
  if (!portrait) return kNoKey;
  const int key = manager->anim_key_alloc.NextIndex();
  // The destination is fixed when the move starts; slots that change later do not redirect it. The
  // end is reported by the tween itself, so no tracker knows this key.
  Tween::Move(portrait->GetNode(), PlaceOf(*portrait, slot_index), reorder_time)
      .SetEase(engine::Ease::InOutQuad)
      .OnComplete([owner = manager, key] { owner->SetAnimKeyFinished(key); });
  return key;
}

void story_manager_dialogue_portrait_controller::SetAllShown(bool shown) {
  for (const auto& [index, portrait] : slot) {
    if (portrait) portrait->GetNode().SetActive(shown);
  }
}

// Works on the whole pool and leaves the slots alone. The count of places is passed in, because
// the map may be empty here.
void story_manager_dialogue_portrait_controller::ActivateAllPortraits() {
  int index = 0;
  for (Portrait* portrait : portraits()) {
    portrait->GetNode().SetWorldPosition(PlaceOf(*portrait, index++, kPoolSize));
    portrait->GetNode().SetActive(true);
  }
}

void story_manager_dialogue_portrait_controller::PlayEmoticon(int slot_index, std::string_view emoticon_id) {
  if (Portrait* portrait = Require(slot_index)) portrait->Play_Emoticon(emoticon_id);
}

void story_manager_dialogue_portrait_controller::StopEmoticon(int slot_index) {
  if (Portrait* portrait = Require(slot_index)) portrait->Stop_Emoticon();
}

}  // namespace KervoStory
