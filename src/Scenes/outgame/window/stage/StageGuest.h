#pragma once

#include "Data/Stages/Stage.h"
#include "Engine/Draw/Sprite.h"

// The picture of the boss who waits in a stage.
inline const engine::Sprite* GuestOf(const data_stage_element& stage) {
  return engine::Sprite::Find("portrait/monster_" + stage.name + "_boss");
}
