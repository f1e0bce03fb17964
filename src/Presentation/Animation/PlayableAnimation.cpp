/*
 * Plays a row of clips one after another on input 0 of a clip graph. Update moves the time on,
 * evaluates the graph and goes to the next clip at the end of one that does not loop. Past the
 * last clip it stops.
 */
#include "Presentation/Animation/PlayableAnimation.h"

#include "Engine/Describe/Describe.h"

using Player = PlayableAnimation::AnimationPlayHelper;

DESCRIBE(PlayableAnimation, Component);

Player::AnimationPlayHelper(Node& parent, std::span<const engine::Clip* const> row)
    : graph(parent), clips(row.begin(), row.end()) {
  std::erase(clips, nullptr);
}

bool Player::Play(int index) {
  animClipIndex = index;
  if (index < 0 || index >= clipCount()) {
    graph.Disconnect(0);
    return false;
  }
  graph.Connect(0, *clips[index]);
  return true;
}

void Player::Stop() {
  animClipIndex = 0;
  playing = false;
}

void Player::Update(float deltaTime) {
  const engine::Clip* clip = graph.ClipOn(0);
  if (!playing) return;
  if (!clip) return Stop();
  const float time = graph.Time(0) + std::max(0.0f, deltaTime);
  graph.SetTime(0, std::min(time, clip->length));
  // The overshoot is dropped: a looping clip of 1.0 at time 0.9 restarts at 0 after a step of 0.3,
  // not at 0.2.
  if (time >= clip->length && clip->loops) graph.SetTime(0, 0);
  graph.Evaluate();

  // An event may have stopped the row or gone to another clip.
  const bool ended = playing && !clip->loops && graph.Time(0) >= clip->length;
  if (ended && !Play(animClipIndex + 1)) Stop();
}
