/*
 * Declares the calls that a dialogue script can make; they are private, since scripts reach them
 * through what Describe registers. The public part serves the portrait controller, which draws its
 * keys from `anim_key_alloc` and ends them through SetAnimKeyFinished. Only AddAnimationKey puts a
 * key on the list, so a key that the controller draws without handing it back here can't be waited
 * for.
 */
#pragma once

#include <vector>

#include "Scenes/story/dialogue/AnimationTracker.h"
#include "Scenes/story/story_manager.h"
#include "Utilities/Math/KervoPivot.h"

namespace KervoStory {

// A declaration is enough for the Ref below, and the controller's own source includes this header.
class story_manager_dialogue_portrait_controller;

// Plays a story as a row of portraits that take turns. A clip or move that a script may wait for answers a key, which
// stays in `PlayingAnimationKeys` until it is over.
class story_manager_dialogue : public story_manager {
 public:
  static constexpr const char* DEFAULT_FACE_CODE = "idle";

  static void Describe(Class<story_manager_dialogue>& c);

  void Initialize(story& scene, const data_story_element& row) override;
  void OnSkipClicked() override;

  bool isAnimFinished(int anim_key) const;
  // Keys that are not on the list are accepted and change nothing. That happens for the moves of a
  // whole row, of which only one key is recorded.
  void SetAnimKeyFinished(int anim_key) { std::erase(PlayingAnimationKeys, anim_key); }

  Ref<story_manager_dialogue_portrait_controller> portraits_controller;
  // Clips and smooth moves share this one sequence, so a key belongs to one of them alone within a
  // story.
  IntKeyAllocator anim_key_alloc;

 private:
  // The time of a smooth move when the script names none.
  static constexpr float kSmoothMoveTime = 0.5f;

  using story_manager::print;

  void Speak(engine::Skeleton& figure) override;
  void OnPrintBegin();
  void OnPrintDone();
  int AddAnimationKey(int anim_key);

  void insert_portrait(int slot_index, Id characterCode);
  // The last argument is the clip, not the face, which is the default one here.
  int insert_portrait(int slot_index, Id characterCode, Id anim_path);
  int insert_portrait(int slot_index, Id characterCode, Id faceCode, Id anim_path);
  void set_portrait_image(int slot_index, Id characterCode);
  void set_portrait_face(int slot_index, Id faceCode);
  int play_portrait_animation(int slot_index, Id anim_path);
  int add_portrait_animation(int slot_index, Id anim_path);
  // Takes a key, not a slot number.
  void stop_portrait_animation(int anim_index);
  Routine wait_anim_finish(int anim_key);
  Routine hide_portrait_with_anim(int slot_index);
  void hide_all_portraits();
  void show_all_portraits();
  void reposition_portraits();
  int reposition_portraits_smoothe() { return reposition_portraits_smoothe(kSmoothMoveTime); }
  int reposition_portraits_smoothe(float time);
  void reposition_portrait(int slot_index);
  int reposition_portrait_smoothe(int slot_index) { return reposition_portrait_smoothe(slot_index, kSmoothMoveTime); }
  int reposition_portrait_smoothe(int slot_index, float time);
  void set_slot_empty(int slot_index);
  // The slots above move down by one, so later calls have to use the new numbers.
  void delete_slot(int slot_index);
  void move_portrait_slot(int slot_from, int slot_to);
  void swap_portraits(int slot_from, int slot_to);
  void play_emoticon(int slot_index, Id emoticon_id);
  Routine play_emoticon(int slot_index, Id emoticon_id, float time);
  void stop_emoticon(int slot_index);

  // `talker_slots` has a digit for each slot that speaks.
  void print(Id talker, Id line, std::string talker_slots) { print(talker, line, 1, talker_slots); }
  // A slot is a single digit, so slots from 10 up cannot be marked this way.
  void print(Id talker, Id line, float print_speed, std::string talker_slots);
  Routine print_and_wait_user_input(Id talker, Id line, std::string talker_slots);
  Routine print_and_wait_user_input(Id talker, Id line, float print_speed, std::string talker_slots);
  Routine print_and_wait_user_input_marked(Id talker, Id line);

  // Scripts may call these, and nothing comes of it: play_bgm and play_sfx make the sound.
  void play_music(Id music_file_path, float fade_out_time, float fade_in_time) {}
  void leave_music_alone() {}
  void play_sound_effect(Id sfx_path) {}
  int play_effect(Id effect_path, int slot_index, KervoPivot play_pivot) { return 10; }
  int play_effect(Id effect_path, int slot_index, KervoPivot play_pivot, Vec2 offset_from_pivot);

  // Holds no key twice and never kNoKey; AddAnimationKey sees to both.
  std::vector<int> PlayingAnimationKeys;
};

}  // namespace KervoStory
