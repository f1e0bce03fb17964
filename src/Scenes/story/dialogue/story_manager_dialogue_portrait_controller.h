#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Scenes/story/dialogue/AnimationTracker.h"

class story_manager_dialogue_portrait_prefab;

namespace KervoStory {

class story_manager_dialogue;

// The row of a dialogue: numbered slots, centred on the screen, over a pool of four portraits. Changing the slots
// moves nobody until a reposition. A command for a slot that is not there is a warning.
class story_manager_dialogue_portrait_controller : public Component {
 public:
  using Portrait = story_manager_dialogue_portrait_prefab;

  static constexpr int LAYER_ANIM_SET_IMAGE = 0, LAYER_ANIM_NORMAL = 1, LAYER_ANIM_TALK = 2;
  static constexpr int kPoolSize = 4;

  static void Describe(Class<story_manager_dialogue_portrait_controller>& c);

  void Initialize() { Clear(); }
  void Begin() {}
  void Clear();

  // Refused while slots hold all four portraits.
  void InsertPortrait(int slot_index, std::string_view characterCode, std::string_view faceCode);
  void SetPortrait(int slot_index, std::string_view characterCode, std::string_view faceCode);
  void SetPortraitFace(int slot_index, std::string_view faceCode);
  // None for an empty or missing slot.
  Portrait* PortraitAt(int slot_index) const;
  std::optional<int> FindSlotIndexOfCharacter(std::string_view characterCode) const;

  // These answer a key, or kNoKey. The key of a clip that is cut off finishes as well.
  int PlayPortraitAnimation(int slot_index, const engine::Clip* clip, int anim_layer, bool assign_anim_key);
  int AddPortraitAnimation(int slot_index, const engine::Clip* clip, int anim_layer, bool assign_anim_key);
  void FinishLoopingAnimation(int anim_key);

  void MarkTalkers(const std::vector<int>& talker_ids);
  void UnMarkTalker(int slot_index);
  void UnMarkTalkers();
  // For a line of somebody who has no portrait, and for newcomers.
  void LookAt(const Node& somebody);
  // Who is marked stays so, but closes the mouth.
  void FallSilent();

  void SetSlotEmpty(int slot_index) { slot[slot_index] = nullptr; }
  // The higher slots move down by one.
  void DeleteSlot(int slot_index);
  void MovePortraitSlot(int slot_from, int slot_to);
  void SwapPortraits(int slot_from, int slot_to);

  void RepositionAll();
  // The key of the last move, which ends with all the others.
  int RepositionAllSmoothe(float time);
  void ReorderPortrait(int slot_index);
  int ReorderPortraitSmoothe(int slot_index, float reorder_time);
  void Reposition(int slot_index) { ReorderPortrait(slot_index); }
  int RepositionSmoothe(int slot_index, float time) { return ReorderPortraitSmoothe(slot_index, time); }

  void HideAllPortraits() { SetAllShown(false); }
  void ShowAllPortraits() { SetAllShown(true); }
  // The whole pool in a row, whatever the slots say.
  void ActivateAllPortraits();

  void PlayEmoticon(int slot_index, std::string_view emoticon_id);
  void StopEmoticon(int slot_index);

  void LateFrame() override { FinishCutOffKeys(); }

  Ref<story_manager_dialogue> manager;
  Ref<Node> parent_slot;
  const Template* prefab_slot = nullptr;
  float padding = 0.1f;

 private:
  const std::vector<Ref<Portrait>>& portraits();
  bool HasSlot(int slot_index) const;
  Portrait* Require(int slot_index) const;
  Vec3 PlaceOf(const Portrait& portrait, int slot_index, int places) const;
  Vec3 PlaceOf(const Portrait& portrait, int slot_index) const;
  void SetAllShown(bool shown);
  int Track(Portrait& portrait, const engine::Clip& clip, int anim_layer);
  void StopLayer(AnimationTracker::Animator& animator, int anim_layer);
  void FinishCutOffKeys();

  IntKeyAllocator layerOrderAlloc;
  bool hasTalked = false;  // Before anybody has, those who come are no newcomers.
  std::vector<Ref<Portrait>> _portraits;
  std::map<int, Ref<Portrait>> slot;  // an empty slot still takes a place
  std::vector<std::unique_ptr<AnimationTracker>> trackers;
};

}  // namespace KervoStory
