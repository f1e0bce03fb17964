#pragma once

#include "Scenes/fight/stages/FloorStages.h"

namespace engine {
struct SoundClip;
}

class KervoAnimationHelper;
class KervoSkinManager_Fight;

// The sea on which the pirates' ship lies.
class fight_stage_epiloguesub_shipdefence : public fight_stage_floor {
 public:
  static void Describe(Class<fight_stage_epiloguesub_shipdefence>& c);

  void ManualUpdate(float deltaTime) override;
  // Whoever fires from the ship calls this.
  void PlayRandomFireAnimation();

  Ref<KervoAnimationHelper> pirateShipAnimator;

 private:
  void Begin() override;
  void OnFightFinished(bool isWon);

  const engine::SoundClip* shotSfx = nullptr;
  Ref<KervoSkinManager_Fight> skinManager;
};
