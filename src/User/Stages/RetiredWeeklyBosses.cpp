#include "User/Stages/RetiredWeeklyBosses.h"

#include "Engine/Describe/Describe.h"

void UserData::WeeklyBossWeapon::FloorInfo::Describe(engine::Class<FloorInfo>& c) {
  c.Field("bossName", &FloorInfo::bossName);
  c.Field("floorStyle", &FloorInfo::floorStyle);
  c.Field("monsterLv", &FloorInfo::monsterLv);
  c.Field("worldEffectCode", &FloorInfo::worldEffectCode);
}

void UserData::WeeklyBossWeapon::StageInfo::Describe(engine::Class<StageInfo>& c) {
  c.Field("isTry", &StageInfo::isTry);
  c.Field("weekIndex", &StageInfo::weekIndex);
  c.Field("clearedFloor", &StageInfo::clearedFloor);
  c.Field("baseCombetPower", &StageInfo::baseCombetPower);
  c.Field("floorInfoList", &StageInfo::floorInfoList);
}

void UserData::WeeklyBossWeapon::Describe(engine::Class<WeeklyBossWeapon>& c) {
  c.Field("stageInfo", &WeeklyBossWeapon::stageInfo);
}

void UserData::WeeklyBossS2::RoomInfo::Describe(engine::Class<RoomInfo>& c) {
  c.Field("bossCode", &RoomInfo::bossCode);
  c.Field("floorStyleCode", &RoomInfo::floorStyleCode);
  c.Field("monsterLv", &RoomInfo::monsterLv);
  c.Field("worldEffectCodes", &RoomInfo::worldEffectCodes);
  c.Field("rewardItem", &RoomInfo::rewardItem);
  c.Field("isCleared", &RoomInfo::isCleared);
}

void UserData::WeeklyBossS2::StageInfo::Describe(engine::Class<StageInfo>& c) {
  c.Field("isTry", &StageInfo::isTry);
  c.Field("weekIndex", &StageInfo::weekIndex);
  c.Field("roomInfoDic", &StageInfo::roomInfoDic);
  c.Field("layoutIndex", &StageInfo::layoutIndex);
}

void UserData::WeeklyBossS2::Describe(engine::Class<WeeklyBossS2>& c) {
  c.Field("stageInfo", &WeeklyBossS2::stageInfo);
}

void UserData::WeeklyBossS3::Describe(engine::Class<WeeklyBossS3>& c) {
  c.Field("currentClearLv", &WeeklyBossS3::currentClearLv);
  c.Field("currentWeekIndex", &WeeklyBossS3::currentWeekIndex);
}
