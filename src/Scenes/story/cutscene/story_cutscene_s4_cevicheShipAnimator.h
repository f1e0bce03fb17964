#pragma once

#include <string_view>

#include "Presentation/Animation/AnimationHelperBase.h"

class KervoAnimationHelper;
namespace engine {
class Skeleton;
}

// The ship of season 4, and what wakes below it. Each part has a track of its own; this sets them all at once.
class story_cutscene_s4_cevicheShipAnimator : public Component {
 public:
  enum BlendTrackId {
    Blend_Main,
    Blend_00,
    Blend_01,
    Blend_01_Turret,
    Blend_01_Missile,
    Blend_02,
    Blend_03,
    Blend_03_Cannon01,
    Blend_03_Cannon02,
    Blend_03_Cannon03,
    Blend_03_Cannon04,
    Blend_04,
    Blend_04_MainCannon,
    Blend_05_EyesA,
    Blend_05_EyesB,
    Blend_05_EyesC,
    Blend_05,
    Blend_05_EyesBig,
  };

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
