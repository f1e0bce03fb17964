#pragma once

#include "Scenes/fight/core/fight_stage.h"

namespace engine {
class SoundSource;
}

// The roofs of the Dessert Train. Its manager (actors/s3/DoctorTrain.h) says when the wall on the left moves up.
class fight_stage_s3_016 : public fight_stage {
 public:
  static void Describe(Class<fight_stage_s3_016>& c);

  void ResizePhysicsBoundaryLeft(float playAreaXMin);
  void StopTrainRattleSFX();

  Ref<engine::SoundSource> trainRattleSFX;
  Ref<engine::BoxCollider2D> physicsBoundaryLeft;
};
