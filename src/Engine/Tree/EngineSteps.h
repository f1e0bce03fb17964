#pragma once

// Where the engine's own classes run within a frame, for `kFrameOrder` and `kLateOrder`. The game's steps lie between
// these (Utilities/FrameSteps.h).
namespace engine::FrameStep {
inline constexpr int kCanvases = -1000;  // they take the window's size before anybody measures them
inline constexpr int kUsual = 0;
}  // namespace engine::FrameStep

namespace engine::LateStep {
inline constexpr int kUsual = 0;
inline constexpr int kScrolling = 60;  // after whoever fills a list
inline constexpr int kTrails = 60;     // what remembers where its node has been looks after it was moved
}  // namespace engine::LateStep
