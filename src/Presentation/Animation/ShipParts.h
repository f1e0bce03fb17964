#pragma once

// The ship of season 4 and what wakes below it, in fights and in stories: each part has an animation track of its own.
struct ShipParts {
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
};
