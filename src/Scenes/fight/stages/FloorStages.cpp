/*
 * Keeps the clocks of the floors and passes each frame on to their panels. The base class fixes
 * the order: the general stage first, then the Begin or Advance hook, then the panel. Timed and
 * mining floors fill in the hook, and their clocks count only while the fight is playing and stop
 * for good once their flag is set.
 */
#include "Scenes/fight/stages/FloorStages.h"

#include <cmath>

#include "Data/Stages/FloorStyle.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/AppServices.h"

DESCRIBE(fight_stage_panel, Component);
DESCRIBE(fight_stage_floor, fight_stage, OPTIONAL(ui));
DESCRIBE(fight_stage_scenic, fight_stage_floor);
DESCRIBE(fight_stage_timed, fight_stage_floor);
DESCRIBE(fight_stage_mining, fight_stage_floor);

void fight_stage_floor::Initialize(const Value& value) {
  fight_stage::Initialize(value);
  Begin();
  if (ui) ui->Initialize(this);
}

void fight_stage_floor::ManualUpdate(float deltaTime) {
  fight_stage::ManualUpdate(deltaTime);
  Advance(deltaTime);
  if (ui && !fight_manager::ins->isTestMode()) ui->ManualUpdate(deltaTime);
}

void fight_stage_scenic::ManualUpdate(float deltaTime) {
  fight_stage_floor::ManualUpdate(deltaTime);
  if (bgAnimator) bgAnimator->Advance(deltaTime);
}

void fight_stage_timed::Begin() {
  currentPlayTime = 0;
  isTimeout = false;
  TIMEOUT_AFTER = fight_manager::ins->fightData->floorStyle->timeoutAmount;
}

void fight_stage_timed::Advance(float deltaTime) {
  if (!fight_manager::ins->IsPlaying() || isTimeout) return;
  constexpr float kCountedAloud = 10;
  const float leftBefore = TIMEOUT_AFTER - currentPlayTime, left = leftBefore - deltaTime;
  // Sounds once for each whole second crossed: going from 9.02 to 8.98 left, the rounded-up value
  // drops from 10 to 9. Comparing both values keeps it from sounding in every frame.
  if (left < kCountedAloud && std::ceil(left) < std::ceil(leftBefore)) AppServices::Play_SFX("fight/common/time_low");
  currentPlayTime += deltaTime;
  isTimeout = currentPlayTime >= TIMEOUT_AFTER;
}

void fight_stage_mining::Advance(float deltaTime) {
  if (!fight_manager::ins->IsPlaying() || isDefenceDone) return;
  currentDefenceTime += deltaTime;
  isDefenceDone = currentDefenceTime >= DEFENCE_TIME;
}
