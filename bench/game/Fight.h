/*
 * Starts a fight from a line of setup text and takes down the fight that stands, so a bench can
 * play many in a row.
 */
#pragma once

#include <string_view>

#include "App/Main.h"
#include "DevTools/FightSetup.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Prefabs/PrefabSwapper.h"

// Begins with a space, because it is joined straight onto a floor's name.
inline constexpr std::string_view kParty = " heroes=hero_000,hero_001,hero_002,hero_003 strength=1 auto seed=1";

// In the place of the one before.
inline fight_manager& BeginFight(std::string_view setup) {
  if (fight_manager::ins) fight_manager::ins->GetNode().Destroy();
  Main::ins()->sceneSwapper->SwapTo("fight", FightSetup::Parse(setup).GetFightData());
  return *fight_manager::ins;
}
