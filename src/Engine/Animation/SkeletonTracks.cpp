/*
 * Keeps the time of each track's animation and layers them into a pose. Set, Queue and Clear
 * change what plays, Advance moves the clocks and collects passed events and completions in order
 * within a track, and ApplyTo writes the result from the lowest track up. A change only raises a
 * flag, which the next ApplyTo that has something playing turns into a mix.
 */
#include "Engine/Animation/SkeletonTracks.h"

#include <cmath>

#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Core/Log.h"

namespace engine {

SkeletonTracks::Track* SkeletonTracks::Reach(int track) {
  if (track < 0 || track >= kMostTracks) {
    LogError("There is no animation track ", track);
    return nullptr;
  }
  // Growing the list may move the tracks, which is why entries are good only until the next call.
  if (track >= std::ssize(tracks)) tracks.resize(track + 1);
  return &tracks[track];
}

void SkeletonTracks::Start(Track& track, const TrackEntry& entry) {
  changed |= mixesIntoItself || track.current.animation != entry.animation;
  track.current = entry;
}

TrackEntry* SkeletonTracks::Set(int number, const SkeletonAnimation& animation, bool loop) {
  Track* track = Reach(number);
  if (!track) return nullptr;
  track->queue.clear();
  Start(*track, {&animation, loop});
  return &track->current;
}

TrackEntry* SkeletonTracks::Queue(int number, const SkeletonAnimation& animation, bool loop) {
  // With nothing playing there is no end to wait for, so it starts at once.
  if (!Current(number)) return Set(number, animation, loop);
  return &tracks[number].queue.emplace_back(TrackEntry{&animation, loop});
}

TrackEntry* SkeletonTracks::Current(int track) {
  const bool plays = track >= 0 && track < std::ssize(tracks) && tracks[track].current.animation;
  return plays ? &tracks[track].current : nullptr;
}

void SkeletonTracks::Clear(int track) {
  if (!Current(track)) return;
  tracks[track].queue.clear();
  // The empty entry marks the track as silent and counts as a change.
  Start(tracks[track], {});
}

void SkeletonTracks::ClearAll() {
  for (int track = 0; track < std::ssize(tracks); ++track) Clear(track);
}

void SkeletonTracks::Advance(float seconds, std::vector<Passed>& passed) {
  for (Track& track : tracks) {
    if (track.current.animation) Advance(track, seconds, passed);
  }
}

// Goes cycle by cycle, so that a long step skips no event and no completion.
void SkeletonTracks::Advance(Track& track, float seconds, std::vector<Passed>& passed) {
  while (true) {
    TrackEntry& entry = track.current;
    const SkeletonAnimation& animation = *entry.animation;
    // Wraps a time that was set from outside beyond the end.
    if (entry.loop && animation.length > 0 && entry.time > animation.length)
      entry.time = std::fmod(entry.time, animation.length);
    const float from = std::clamp(entry.time, 0.0f, animation.length);
    const float to = from + std::max(0.0f, seconds * entry.speed);
    for (const SkeletonEvent& event : animation.events) {
      // The first step includes its starting moment, so an event at 0 is told; later ones exclude
      // it, so none is told twice.
      const bool ahead = entry.begun ? event.time > from : event.time >= from;
      if (ahead && event.time <= to) passed.push_back({&animation, &event});
    }
    const bool wasCompleted = entry.completed;
    entry.begun = true;
    entry.completed = to >= animation.length;
    entry.time = std::min(to, animation.length);
    if (!entry.completed) return;
    if (!wasCompleted) passed.push_back({&animation, nullptr});

    // Hands the unused time on: at 0.9 of 1 s, a step of 0.3 s at speed 2 reaches 1.5 and leaves
    // 0.25 s.
    if (entry.speed > 0) seconds = (to - animation.length) / entry.speed;
    if (!track.queue.empty()) {
      Start(track, track.queue.front());
      track.queue.erase(track.queue.begin());
    } else if (entry.loop && animation.length > 0) {
      // A new cycle has not begun, so its events at 0 count again. Speed and weight carry over.
      entry = {&animation, true, entry.speed, entry.alpha};
    } else {
      return;
    }
  }
}

void SkeletonTracks::ApplyTo(SkeletonPose& pose) {
  bool first = true;
  for (const Track& track : tracks) {
    const TrackEntry& entry = track.current;
    if (!entry.animation) continue;
    if (std::exchange(first, false)) {
      // The old pose must be saved before Rest wipes it.
      if (changed) pose.Remember();
      pose.Rest();
    }
    pose.Apply(*entry.animation, entry.time, entry.alpha);
  }
  if (first) return;
  // The difference is taken only now, when all tracks have been applied.
  if (std::exchange(changed, false)) pose.MixFromRemembered(mixTime);
}

}  // namespace engine
