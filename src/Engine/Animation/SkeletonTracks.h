#pragma once

#include <vector>

#include "Engine/Animation/Rig.h"

namespace engine {

class SkeletonPose;

// One playing of an animation. Its speed, weight and time may be changed at any moment.
struct TrackEntry {
  const SkeletonAnimation* animation = nullptr;
  bool loop = false;
  float speed = 1;
  float alpha = 1;  // the share by which it replaces the tracks below
  float time = 0;   // seconds into the present cycle

  bool begun = false;
  bool completed = false;
};

// The animations that a skeleton plays, one a track, higher tracks over lower ones. It keeps their time and notes
// what they pass; the skeleton tells the listeners.
class SkeletonTracks {
 public:
  static constexpr int kMostTracks = 64;

  // An event of the animation, or without one its completion.
  struct Passed {
    const SkeletonAnimation* animation;
    const SkeletonEvent* event;
  };

  // The entry is good until the next of these calls. None for a number that is no track.
  TrackEntry* Set(int track, const SkeletonAnimation& animation, bool loop);
  // It starts when what is before it ends; a loop ends with its running cycle.
  TrackEntry* Queue(int track, const SkeletonAnimation& animation, bool loop);
  TrackEntry* Current(int track);
  void Clear(int track);
  void ClearAll();

  void Advance(float seconds, std::vector<Passed>& passed);
  // Leaves the pose as it is when nothing plays.
  void ApplyTo(SkeletonPose& pose);

  float mixTime = 0.12f;        // seconds in which the bones glide from one animation into the next
  bool mixesIntoItself = true;  // also when an animation starts anew

 private:
  struct Track {
    TrackEntry current;
    std::vector<TrackEntry> queue;
  };

  Track* Reach(int track);
  void Start(Track& track, const TrackEntry& entry);
  void Advance(Track& track, float seconds, std::vector<Passed>& passed);

  std::vector<Track> tracks;
  bool changed = false;
};

}  // namespace engine
