#pragma once

#include "Scenes/fight/actors/BlendTracks.h"

// The Dine-and-Dash and her captain's gravy boat are built alike, deck for deck.
class ShipTracks : public BlendTracks {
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

  static void Describe(Class<ShipTracks>& c);

 protected:
  ShipTracks() = default;
  // For a pose that lasts.
  static constexpr Part Lying(int track, std::string_view animation) { return {track, animation, true, true}; }
  // Everything from the second deck up.
  void PlayUpperDecksSleep();
};
