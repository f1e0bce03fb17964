#pragma once

#include <string_view>

namespace engine {
class Animator;
}

// With the emoticon's own sound. A script may close one and open the next in one frame; the new one wins.
void OpenEmoticon(engine::Animator& balloon, std::string_view emoticon_id);
void CloseEmoticon(engine::Animator& balloon);
