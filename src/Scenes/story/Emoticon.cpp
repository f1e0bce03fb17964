/*
 * Shows and hides an emoticon balloon through its animator's triggers, where the emoticon's id is
 * itself the trigger's name, and plays the matching sound.
 */
#include "Scenes/story/Emoticon.h"

#include <algorithm>
#include <utility>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Animation/Animator.h"

namespace {

// An id that is not listed here still sets its trigger, but makes no sound.
constexpr std::pair<std::string_view, std::string_view> kSounds[] = {
    {"anger", "story/balloon_anger"}, {"dots", "story/balloon_dots"},         {"exclaim", "story/balloon_exclaim"},
    {"heart", "story/balloon_heart"}, {"hungry", "story/balloon_hungry"},     {"note", "story/balloon_note"},
    {"proud", "story/balloon_proud"}, {"question", "story/balloon_question"}, {"sweat", "story/balloon_sweat"},
    {"zzz", "story/balloon_zzz"},
};

}  // namespace

void OpenEmoticon(engine::Animator& balloon, std::string_view emoticon_id) {
  // A trigger stays set until a transition uses it up, so an "off" left from a close in this frame
  // would shut the new balloon.
  balloon.ResetTrigger("off");
  balloon.SetTrigger(emoticon_id);
  const auto* sound = std::ranges::find(kSounds, emoticon_id, &std::pair<std::string_view, std::string_view>::first);
  if (sound != std::end(kSounds)) Main::ins()->Sound->Play_SFX(sound->second);
}

void CloseEmoticon(engine::Animator& balloon) {
  // Outside the "enabled" state nothing would use up the trigger, and it would wait there to close
  // a later balloon.
  if (balloon.StateName(balloon.LayerNumber("balloon")) == "enabled") balloon.SetTrigger("off");
}
