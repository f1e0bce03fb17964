#pragma once

#include "Scenes/fight/actors/fight_actorcomp_optional.h"

// Throws the figure back a little at every blow and lets it spring home. Only the picture moves: where its actor
// stands and can be hit stays as it is, so real knock-back is left to skills.
class HitRecoil : public fight_actorcomp_optional {
 public:
  static void Describe(Class<HitRecoil>& c);

  // Away from what struck it; backwards when that is gone or right above.
  void Play(const fight_actor* causer);

  void OnDisabled() override { Pose(0); }
  void Update_Playing() override;
  void Update_FightDone() override { Update_Playing(); }

 private:
  void Pose(float secondsLeft);

  Ref<Node> figure;
  float distance = 0.3f, seconds = 0.25f;

  float side = 1, left = 0;
};
