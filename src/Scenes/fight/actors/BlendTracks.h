#pragma once

#include <span>
#include <string_view>

#include "Presentation/Animation/AnimationHelperBase.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"

// Animates a boss whose parts each have a track of their own. A subclass numbers the tracks and says, in tables, what
// plays on them at each moment:
//   void PlayMissileShot() { Play({{.track = Blend_01_Missile, .animation = "Blend_01_Missile_Shot", .clear = true}});
//   }
class BlendTracks : public fight_actorcomp_optional {
 public:
  struct Part {
    int track;
    std::string_view animation;
    bool loop = false;
    bool clear = false;       // cuts off what plays there, itself included
    std::string_view then{};  // follows it, looping
    float speed = 1;
  };

  static void Describe(Class<BlendTracks>& c);

  void SetAnimation(std::string_view anim_name, const AnimationPlay& how);
  float GetAnimationDuration(std::string_view anim_name) const;
  bool IsTrackPlaying(std::string_view anim_name, int trackId) const;

  // What a TrackedBoss asks for, and how long it wakes and dies.
  virtual void PlaySleep() {}
  virtual void PlayAwake() {}
  virtual void PlayDying() {}

  float awakeDelay = 2, dyingTime = 3;

 protected:
  BlendTracks() = default;
  void Play(std::span<const Part> parts);
  void Play(std::initializer_list<Part> parts) { Play(std::span(parts.begin(), parts.size())); }
};
