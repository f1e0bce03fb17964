#pragma once

#include <string_view>

#include "Engine/Animation/Animator.h"

// True once the trigger was taken and the clip after it has ended. Whoever waits for a clip's last event asks this,
// too, so that a clip without the event cannot lock the player out.
inline bool HasRunOut(engine::Animator& animator, std::string_view trigger) {
  return !animator.IsSet(trigger) && animator.StateProgress() >= 1;
}
