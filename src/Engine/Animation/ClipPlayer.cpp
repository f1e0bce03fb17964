/*
 * Moves layer 0 of a ClipGraph on by frame time until the clip ends or Stop is called. Play makes
 * the graph before it sets `playing`, so Animate can use the graph and its clip unchecked.
 */
#include "Engine/Animation/ClipPlayer.h"

#include "Engine/Animation/ClipGraph.h"
#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"

namespace engine {

REGISTER_CLASS(ClipPlayer);
void ClipPlayer::Describe(Class<ClipPlayer>& c) {
  c.Base<Component>();
  MEMBERS(clip, playsWhenEnabled, speed, Play, Stop);
  c.Validate(&ClipPlayer::Problem);
}

ClipPlayer::ClipPlayer() = default;
ClipPlayer::~ClipPlayer() = default;

std::string ClipPlayer::Problem() const { return clip ? ClipBindings::Problem(GetNode(), *clip) : ""; }

void ClipPlayer::Enabled() {
  if (playsWhenEnabled) Play();
}

void ClipPlayer::Play() {
  if (!clip) return;
  if (!graph) graph = std::make_unique<ClipGraph>(GetNode());
  playing = true;
  graph->Connect(0, *clip);
  graph->Evaluate();
}

void ClipPlayer::Animate() {
  if (!playing) return;
  const Clip& played = *graph->ClipOn(0);
  const float time = graph->Time(0) + std::max(0.0f, Time::Delta() * speed);
  graph->SetTime(0, time);
  // With a length of 1, a time of 1.1 first passes the events up to the end, then going back to
  // 0.1 passes those of the new cycle.
  if (time >= played.length) {
    playing = played.loops;
    if (played.loops) graph->SetTime(0, std::fmod(time, played.length));
  }
  graph->Evaluate();
}

}  // namespace engine
