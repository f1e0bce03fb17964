/*
 * Puts all parts above the first deck to sleep in one call, so that a ship built on these tracks
 * adds only its lower ones.
 */
#include "Scenes/fight/actors/s4/ShipTracks.h"

#include "Engine/Describe/Describe.h"

DESCRIBE(ShipTracks, BlendTracks);

void ShipTracks::PlayUpperDecksSleep() {
  // The decks 02 to 04 lie in their "Normal" animation; the guns on them and Blend_05 have one for
  // sleep.
  Play({Lying(Blend_02, "Blend_02_Normal"), Lying(Blend_03, "Blend_03_Normal"),
        Lying(Blend_03_Cannon01, "Blend_03_Cannon01_Sleep"), Lying(Blend_03_Cannon02, "Blend_03_Cannon02_Sleep"),
        Lying(Blend_03_Cannon03, "Blend_03_Cannon03_Sleep"), Lying(Blend_03_Cannon04, "Blend_03_Cannon04_Sleep"),
        Lying(Blend_04, "Blend_04_Normal"), Lying(Blend_04_MainCannon, "Blend_04_MainCannon_Sleep"),
        Lying(Blend_05, "Blend_05_Sleep"), Lying(Blend_05_EyesA, "Blend_05_Eyes_A_Sleep"),
        Lying(Blend_05_EyesB, "Blend_05_Eyes_B_Sleep"), Lying(Blend_05_EyesC, "Blend_05_Eyes_C_Sleep"),
        Lying(Blend_05_EyesBig, "Blend_05_Eyes_Big_Sleep")});
}
