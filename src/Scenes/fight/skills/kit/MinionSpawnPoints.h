#pragma once

#include <vector>

#include "Data/Skills/SkillRecords.h"

// Lays the spawn shape into the play area, notes it as `info.spawnShapeRect`, and chooses so many points inside it.
std::vector<engine::Vec2> DecideSpawnPoints(MinionSpawnInfo& info, engine::Vec3 selfPos, int totalSpawnCounts);
