#include "Scenes/fight/stages/s3/DoctorTrain.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Sound/SoundSource.h"

DESCRIBE(fight_stage_s3_016, fight_stage, trainRattleSFX, physicsBoundaryLeft);

// A wall keeps the shape that it was made with, and follows its node.
void fight_stage_s3_016::ResizePhysicsBoundaryLeft(float playAreaXMin) {
  Node& wall = physicsBoundaryLeft->GetNode();
  const float way = playAreaXMin - physicsBoundaryLeft->Bounds().XMax();
  wall.SetWorldPosition(wall.WorldPosition() + Vec3(way, 0, 0));
}

void fight_stage_s3_016::StopTrainRattleSFX() { trainRattleSFX->GetNode().SetActive(false); }
