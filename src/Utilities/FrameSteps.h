#pragma once

#include "Engine/Tree/EngineSteps.h"

// The order of a frame, first to last. A class names its step as `kFrameOrder` or `kLateOrder`; within a step,
// components run in the order they were made.
namespace FrameStep {
using engine::FrameStep::kCanvases;
inline constexpr int kApplication = -100;  // the server's clock and the back key, before any scene
inline constexpr int kFightClock = -30;    // eases its scale, so that the whole frame sees one step
inline constexpr int kFight = -20;         // fight time, referee, stage and bodies, before the actors
inline constexpr int kTimePassing = -10;   // what time has brought, before the screens that read it
inline constexpr int kTownView = -1;       // camera target and daylight, before the input and lamps that follow them
using engine::FrameStep::kUsual;           // screens, and the actors of town and fight
inline constexpr int kCounterTurn = 1;     // stays upright on something that has just turned
inline constexpr int kMovers = 5;          // carry out what the actors have asked for
inline constexpr int kShapes = 6;          // hit shapes and shadows, where the movers have left their actors
inline constexpr int kEffects = 10;
}  // namespace FrameStep

namespace LateStep {
using engine::LateStep::kUsual;             // state machines, late controls, the drag receiver
inline constexpr int kFightDecisions = 20;  // behaviour trees; then the frame's caches are dropped
inline constexpr int kFightRemovals = 30;   // the dead leave their groups, once nobody walks those
inline constexpr int kFollowers = 40;       // markers and whatever else keeps to something that moved
inline constexpr int kObservers = 50;       // after everything that may still change the data
inline constexpr int kPopups = 52;          // after the observers, which may have one to add
inline constexpr int kButtons = 55;         // a button that an observer switches looks right in the same frame
inline constexpr int kPulses = 56;          // after a button on the same node, which would pull the size back to 1
using engine::LateStep::kScrolling;
using engine::LateStep::kTrails;
inline constexpr int kTutorialMask = 70;  // after whoever moves the hole
}  // namespace LateStep
