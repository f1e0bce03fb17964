#pragma once

#include "Engine/Animation/Animator.h"

// A script may close one emoticon and open the next in one frame; the new one wins.
inline void OpenEmoticon(engine::Animator& balloon, std::string_view emoticon_id) {
  balloon.ResetTrigger("off");
  balloon.SetTrigger(emoticon_id);
}

inline void CloseEmoticon(engine::Animator& balloon) {
  if (balloon.StateName(balloon.LayerNumber("balloon")) == "enabled") balloon.SetTrigger("off");
}
