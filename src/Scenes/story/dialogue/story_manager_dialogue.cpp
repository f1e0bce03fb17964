/*
 * Turns the calls of a dialogue script into work for the portrait controller, and keeps the list
 * of animation keys that a script can wait for. A play, add or smooth move call gets its key from
 * the controller and records it through AddAnimationKey; the controller takes it off again through
 * SetAnimKeyFinished, and wait_anim_finish polls the list until then. Printing follows its own
 * cycle: the start of a line unmarks the former talkers, the print calls here mark the new ones,
 * and the end of the line makes the figures fall silent.
 */
#include "Scenes/story/dialogue/story_manager_dialogue.h"

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/Overloads.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_controller.h"
#include "Scenes/story/dialogue/story_manager_dialogue_portrait_prefab.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_figure.h"
#include "Scenes/story/story_manager_talkbox_Printer.h"

namespace KervoStory {

REGISTER_CLASS(story_manager_dialogue);
void story_manager_dialogue::Describe(Class<story_manager_dialogue>& c) {
  using D = story_manager_dialogue;
  c.Base<story_manager>();
  MEMBERS(portraits_controller);
  // The address of an overloaded method is ambiguous by itself, so Taking picks one by its
  // parameters. A new overload needs its own registration here, under the same script name.
  c.Method("insert_portrait", Taking<int, Id>(&D::insert_portrait));
  c.Method("insert_portrait", Taking<int, Id, Id>(&D::insert_portrait));
  c.Method("insert_portrait", Taking<int, Id, Id, Id>(&D::insert_portrait));
  MEMBERS(set_portrait_image, set_portrait_face, play_portrait_animation, add_portrait_animation,
          stop_portrait_animation, wait_anim_finish, hide_portrait_with_anim, hide_all_portraits, show_all_portraits,
          reposition_portraits);
  c.Method("reposition_portraits_smoothe", Taking<>(&D::reposition_portraits_smoothe));
  c.Method("reposition_portraits_smoothe", Taking<float>(&D::reposition_portraits_smoothe));
  MEMBERS(reposition_portrait);
  c.Method("reposition_portrait_smoothe", Taking<int>(&D::reposition_portrait_smoothe));
  c.Method("reposition_portrait_smoothe", Taking<int, float>(&D::reposition_portrait_smoothe));
  MEMBERS(set_slot_empty, delete_slot, move_portrait_slot, swap_portraits);
  c.Method("play_emoticon", Taking<int, Id>(&D::play_emoticon));
  c.Method("play_emoticon", Taking<int, Id, float>(&D::play_emoticon));
  MEMBERS(stop_emoticon);
  c.Method("print", Taking<Id, Id, std::string>(&D::print));
  c.Method("print", Taking<Id, Id, float, std::string>(&D::print));
  c.Method("print_and_wait_user_input", Taking<Id, Id, std::string>(&D::print_and_wait_user_input));
  c.Method("print_and_wait_user_input", Taking<Id, Id, float, std::string>(&D::print_and_wait_user_input));
  MEMBERS(print_and_wait_user_input_marked, play_music);
  for (const char* name : {"pause_music", "resume_music", "stop_music"}) c.Method(name, &D::leave_music_alone);
  MEMBERS(play_sound_effect);
  c.Method("play_effect", Taking<Id, int, KervoPivot>(&D::play_effect));
  c.Method("play_effect", Taking<Id, int, KervoPivot, Vec2>(&D::play_effect));
}

void story_manager_dialogue::Initialize(story& scene, const data_story_element& row) {
  story_manager::Initialize(scene, row);
  // Keys start from 0 again, so whatever the last story left running has to end here, in Clear,
  // before new keys are handed out. Otherwise a late end of the old key 0 would finish the new key
  // 0.
  anim_key_alloc = {};
  PlayingAnimationKeys.clear();
  cutscene_status = StoryStatus::BeforeStart;
  portraits_controller->Clear();
  BeginStory();
  printer().OnPrintBegin.Add(this, &story_manager_dialogue::OnPrintBegin);
  printer().OnPrintDone.Add(this, &story_manager_dialogue::OnPrintDone);
}

void story_manager_dialogue::OnSkipClicked() { root->On_Finished(); }
void story_manager_dialogue::Speak(engine::Skeleton& figure) {
  if (figure.GetNode().GetAbove<story_figure>()) return;  // A portrait acts by itself.
  story_manager::Speak(figure);
  portraits_controller->LookAt(figure.GetNode());
}

void story_manager_dialogue::OnPrintBegin() { portraits_controller->UnMarkTalkers(); }
void story_manager_dialogue::OnPrintDone() { portraits_controller->FallSilent(); }

// Finished means no more than not on the list. A key that was never issued, or kNoKey from a call
// that failed, therefore counts as finished, and a wait for it does not hang.
bool story_manager_dialogue::isAnimFinished(int anim_key) const {
  return std::find(PlayingAnimationKeys.begin(), PlayingAnimationKeys.end(), anim_key) == PlayingAnimationKeys.end();
}

// Hands the key back even when it is not recorded, so a script gets -1 from a call that started
// nothing and can still pass it to wait_anim_finish.
int story_manager_dialogue::AddAnimationKey(int anim_key) {
  if (anim_key == kNoKey) {
    LogWarning("Anim Key is -1, not adding!");
  } else if (!isAnimFinished(anim_key)) {
    LogError("Animation Key ", anim_key, " already exists!");
  } else {
    PlayingAnimationKeys.push_back(anim_key);
  }
  return anim_key;
}

void story_manager_dialogue::insert_portrait(int slot_index, Id characterCode) {
  portraits_controller->InsertPortrait(slot_index, characterCode, DEFAULT_FACE_CODE);
}

int story_manager_dialogue::insert_portrait(int slot_index, Id characterCode, Id anim_path) {
  return insert_portrait(slot_index, characterCode, DEFAULT_FACE_CODE, anim_path);
}

// When the row is full and the slot does not exist, the insertion only logs; the clip then finds
// no portrait either, and the answer is -1.
int story_manager_dialogue::insert_portrait(int slot_index, Id characterCode, Id faceCode, Id anim_path) {
  portraits_controller->InsertPortrait(slot_index, characterCode, faceCode);
  return play_portrait_animation(slot_index, anim_path);
}

void story_manager_dialogue::set_portrait_image(int slot_index, Id characterCode) {
  const auto* portrait = portraits_controller->PortraitAt(slot_index);
  // A copy, because SetPortrait overwrites the code that is compared below.
  const std::string before = portrait ? portrait->characterCode : "";
  portraits_controller->SetPortrait(slot_index, characterCode, DEFAULT_FACE_CODE);
  // Somebody else steps in. Whoever only changes ("hero_000" sits down as "hero_000_seated") stays where they are.
  if (!portrait || !portrait->GetNode().IsActive() || before.starts_with(characterCode) ||
      characterCode.starts_with(before))
    return;
  // Going from "hero_000" to "guard_000" gets here, as neither code begins with the other. The
  // clip takes no key, so a script cannot wait for it.
  portraits_controller->PlayPortraitAnimation(slot_index, DialogueResourceLoader::LoadAnimation("default/appear"),
                                              story_manager_dialogue_portrait_controller::LAYER_ANIM_NORMAL, false);
}

void story_manager_dialogue::set_portrait_face(int slot_index, Id faceCode) {
  portraits_controller->SetPortraitFace(slot_index, faceCode);
}

// Replaces what the layer is playing, and thereby finishes the keys of the clips it cuts off. An
// empty slot or a missing clip gives -1.
int story_manager_dialogue::play_portrait_animation(int slot_index, Id anim_path) {
  const engine::Clip* clip = DialogueResourceLoader::LoadAnimation(anim_path);
  return AddAnimationKey(portraits_controller->PlayPortraitAnimation(
      slot_index, clip, story_manager_dialogue_portrait_controller::LAYER_ANIM_NORMAL, true));
}

// Queues the clip behind what the layer is playing and leaves the keys of the earlier clips alone.
int story_manager_dialogue::add_portrait_animation(int slot_index, Id anim_path) {
  const engine::Clip* clip = DialogueResourceLoader::LoadAnimation(anim_path);
  return AddAnimationKey(portraits_controller->AddPortraitAnimation(
      slot_index, clip, story_manager_dialogue_portrait_controller::LAYER_ANIM_NORMAL, true));
}

// Stopping the layer already finishes the keys of tracked clips. The second step is for keys
// without a tracker, those of smooth moves: the wait ends, but the move itself goes on.
void story_manager_dialogue::stop_portrait_animation(int anim_index) {
  portraits_controller->FinishLoopingAnimation(anim_index);
  SetAnimKeyFinished(anim_index);
}

// The key of a looping clip does not run out by itself; it takes a stop, another clip on the same
// layer or a hidden portrait to end this wait. The lambda may refer to the parameter, which lives
// in the coroutine's frame until then.
Routine story_manager_dialogue::wait_anim_finish(int anim_key) {
  co_await Until([&] { return isAnimFinished(anim_key); });
}

// With no portrait or no clip the key is -1, so the slot is deleted without a wait. The slot
// number is used again after the clip and must still mean the same portrait by then.
Routine story_manager_dialogue::hide_portrait_with_anim(int slot_index) {
  portraits_controller->UnMarkTalker(slot_index);
  co_await wait_anim_finish(play_portrait_animation(slot_index, "default/disappear"));
  delete_slot(slot_index);
}

// Talkers are unmarked first, so that they do not come back as talking when show_all_portraits
// brings the row back. The slots keep their portraits.
void story_manager_dialogue::hide_all_portraits() {
  portraits_controller->UnMarkTalkers();
  portraits_controller->HideAllPortraits();
}

void story_manager_dialogue::show_all_portraits() { portraits_controller->ShowAllPortraits(); }
void story_manager_dialogue::reposition_portraits() { portraits_controller->RepositionAll(); }
void story_manager_dialogue::reposition_portrait(int slot_index) { portraits_controller->ReorderPortrait(slot_index); }

int story_manager_dialogue::reposition_portraits_smoothe(float time) {
  return AddAnimationKey(portraits_controller->RepositionAllSmoothe(time));
}

int story_manager_dialogue::reposition_portrait_smoothe(int slot_index, float time) {
  return AddAnimationKey(portraits_controller->ReorderPortraitSmoothe(slot_index, time));
}

void story_manager_dialogue::set_slot_empty(int slot_index) { portraits_controller->SetSlotEmpty(slot_index); }
void story_manager_dialogue::delete_slot(int slot_index) { portraits_controller->DeleteSlot(slot_index); }
void story_manager_dialogue::swap_portraits(int slot_from, int slot_to) {
  portraits_controller->SwapPortraits(slot_from, slot_to);
}

void story_manager_dialogue::move_portrait_slot(int slot_from, int slot_to) {
  portraits_controller->MovePortraitSlot(slot_from, slot_to);
}

void story_manager_dialogue::play_emoticon(int slot_index, Id emoticon_id) {
  portraits_controller->PlayEmoticon(slot_index, emoticon_id);
}

// The emoticon is stopped by slot number, so it is whoever stands in the slot after `time` that
// loses it.
Routine story_manager_dialogue::play_emoticon(int slot_index, Id emoticon_id, float time) {
  play_emoticon(slot_index, emoticon_id);
  co_await Seconds(time);
  stop_emoticon(slot_index);
}

void story_manager_dialogue::stop_emoticon(int slot_index) { portraits_controller->StopEmoticon(slot_index); }

void story_manager_dialogue::print(Id talker, Id line, float print_speed, std::string talker_slots) {
  print(talker, line, print_speed);
  std::vector<int> slots;
  // One digit is one slot: "13" and "1,3" both give slots 1 and 3, as other characters are
  // skipped. A repeated digit is kept, so "11" counts as two talkers and nobody turns to look.
  for (char digit : talker_slots) {
    if (digit >= '0' && digit <= '9') slots.push_back(digit - '0');
  }
  // Marks come after the print call, because OnPrintBegin clears the marks of the line before and
  // would wipe these too.
  portraits_controller->MarkTalkers(slots);
}

// Not a coroutine itself: it passes on the routine of the longer form, with a speed of 1.
Routine story_manager_dialogue::print_and_wait_user_input(Id talker, Id line, std::string talker_slots) {
  return print_and_wait_user_input(talker, line, 1, talker_slots);
}

Routine story_manager_dialogue::print_and_wait_user_input(Id talker, Id line, float print_speed,
                                                          std::string talker_slots) {
  print(talker, line, print_speed, talker_slots);
  co_await wait_user_input();
}

Routine story_manager_dialogue::print_and_wait_user_input_marked(Id talker, Id line) {
  print(talker, line, 1.f);
  // The talker's code must equal the portrait's exactly. If two portraits share it, the lowest
  // slot is marked; if none has it, the line is printed with nobody marked.
  if (const auto slot = portraits_controller->FindSlotIndexOfCharacter(talker)) {
    portraits_controller->MarkTalkers({*slot});
  }
  co_await wait_user_input();
}

int story_manager_dialogue::play_effect(Id effect_path, int slot_index, KervoPivot play_pivot, Vec2 offset_from_pivot) {
  LogInfo("offset_from_pivot : (", offset_from_pivot.x, ", ", offset_from_pivot.y, ")");
  return 27;
}

}  // namespace KervoStory
