#pragma once

#include <string_view>

#include "Presentation/Animation/AnimationHelperBase.h"
#include "Presentation/Animation/ShipParts.h"

class KervoAnimationHelper;
namespace engine {
class Skeleton;
}

// The ship of season 4, and what wakes below it. Each part has a track of its own; this sets them all at once.
class story_cutscene_s4_cevicheShipAnimator : public Component, public ShipParts {
 public:
  static void Describe(Class<story_cutscene_s4_cevicheShipAnimator>& c);

  void PlaySwimBeforeS4_004() { PlayAfloat("Blend_01_Turret_Sleep"); }
  void PlayShipDestroyedAfterS4_004() { PlayAfloat("Blend_01_Turret_Destroyed"); }
  void PlayShipDestroyedAfterS4_005();
  void PlayEyesAwake();
  void PlayEmission();
  bool IsPlayingAnimation(std::string_view anim_name, BlendTrackId trackType) const;

  Ref<KervoAnimationHelper> animationHelper;
  Ref<engine::Skeleton> shipAnimator;

 private:
  bool HasShip() const;
  void PlayAfloat(std::string_view turret);
  void SetAnimation(std::string_view anim_name, const AnimationPlay& how);
};
