/*
 * Finds a row's title under its bare name but its floor style under the prefixed code, so a row
 * "x" uses the style "oneTimeStage_x".
 */
#include "Data/Stages/OneTimeStage.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

using namespace data::lookups;

ROW_KEYS(data_oneTimeStage_element, monsterLv, unlockTask, unlockProgress, storyCodes_beforeFight,
         storyCodes_afterFight)

std::string data_oneTimeStage_element::ToString_name() const { return Text("oneTimeStage", name); }
const data_floorstyle_element* data_oneTimeStage_element::Get_floorStyle() const { return FloorStyle(Get_FullCode()); }
