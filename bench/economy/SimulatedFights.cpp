#include <algorithm>

#include "Data/Tables.h"
#include "SimulatedPlayer.h"
#include "User/AllParts.h"

namespace {

constexpr double kFight = 57, kBossFight = 97, kPopup = 4;  // seconds, with the screens around them

void View(UserData& user, const FightStories& fight) {
  for (const auto* story : fight.stories_beforeFight()) user.story->Set_Viewed(story);
  for (const auto* story : fight.stories_afterFight()) user.story->Set_Viewed(story);
}

}  // namespace

bool SimulatedPlayer::IsStrongEnough(int monsterLv) const {
  return Strength() >= habit.enough * UserData::CombatPower::Get_MonsterCombatPower_Raw(monsterLv);
}

SimulatedPlayer::Fight SimulatedPlayer::FindNextFight() {
  for (const auto* stage : data->stage->All()) {
    const StageFloorPair next = stage->Get_LatestStageFloor();
    if (data->stage->Get_stageFloor_isDone(next)) continue;
    const FloorInfo& floor = *next.Get_floorInfo();
    return {Fight::Kind::Floor, next.ToString_info(), floor.monsterLv, floor.isBoss, next.stage, next.floor};
  }
  if (const auto* finale = data->oneTimeStage->Get_element("s1"); !finale->cleared) {
    return {Fight::Kind::Finale, "end of season 1", finale->myData->monsterLv};
  }

  Fight next{Fight::Kind::None, "all beaten", INT32_MAX};
  if (const int lv = data->dailyBossS1->Get_CurrentStageLv(); lv <= data_dailyBossS1::Get_maxStageLevel()) {
    next = {Fight::Kind::DailyBoss, engine::Concat("daily boss ", lv + 1),
            data_dailyBossS1::Get_MonsterLv_byStageLv(lv)};
  }
  const int weaponLv = data->weapon->Get_WeaponLv();
  if (const auto* floor = data::weaponStage().floorInfoDic.Find(weaponLv); floor && floor->monsterLv < next.monsterLv) {
    next = {Fight::Kind::Weapon, engine::Concat("weapon ", weaponLv + 1), floor->monsterLv};
  }
  return next;
}

void SimulatedPlayer::Win(const Fight& fight) {
  Pass(fight.isBoss ? kBossFight : kFight);
  longestWall = std::max(longestWall, (now - lastWin).TotalDays());
  lastWin = now;

  switch (fight.kind) {
    case Fight::Kind::Floor:
      data->stage->Get_element(fight.stage)->Set_Confirmed();
      data->stamina->Use(1);
      data->stage->Set_StageReward({fight.stage, fight.floor});
      return View(*data, *fight.stage->Get_FloorInfo(fight.floor));
    case Fight::Kind::Finale:
      seasonOneDay = day + 1;
      data->task->Set_Once(UserData::Task::Type::custom, "s1Cleared");
      data->oneTimeStage->Get_element("s1")->Set_StageClear();
      return View(*data, *data::oneTimeStage().Get_element("s1"));
    case Fight::Kind::Weapon:
      View(*data, *data::weaponStage().floorInfoDic.Find(data->weapon->Get_WeaponLv()));
      data->weapon->Set_UpgradeLv(data->weapon->Get_WeaponLv() + 1);
      return data->weapon->Set_WeaponLv_Checked();
    case Fight::Kind::DailyBoss:
      data->dailyBossS1->Set_Clear(data->dailyBossS1->Get_CurrentStageLv(), data->Get_current_dateIndex());
      return;
    case Fight::Kind::None: return;
  }
}

// What the town shows on coming back: new dishes, heroes, pets, heirlooms and tutorials.
void SimulatedPlayer::LookAtNews() {
  for (const auto* dish : data->food->Check_NewElement()) {
    data->food->Get_element(dish)->Set_Confirmed();
    Pass(kPopup);
    Cook(3);
  }
  data->hero->Check_NewHeroes();
  for (const auto* row : data->pet->Check_NewPets()) {
    data->pet->Get_element(row)->popupViewed = true;
    data->pet->Get_element(row)->Set_Confirmed();
  }
  for (const auto* row : data->collection->Check_NewCollection())
    data->collection->Get_element(row)->popupViewed = true;
  for (auto* tutorial : data->tutorial->All()) {
    if (tutorial->Get_isUnlocked()) tutorial->Set_Clear();
  }
  if (data->mazeStage->unlockedSpirit) data->mazeStage->unlockedSpirit = "";
  data->meta->Update_ArgCpLv();

  auto heroes = data->hero->Get_unlockedHeroList();
  std::ranges::stable_sort(heroes, std::greater(), &UserData::Hero::Element::rank);
  HeroList party;
  for (auto* hero : heroes) {
    hero->Set_Confirmed();
    if (party.size() < UserData::Party::maxPartyCount) party.push_back(hero->myData);
  }
  for (const char* code : {"normal", "weeklyBossWeapon", "weeklyBossS2", "weeklyBossS3"})
    data->party->Set_HeroList(code, party);
}

void SimulatedPlayer::PlayDailyStage() {
  const int today = data->Get_current_dateIndex();
  if (!IsOpen("dailyStage") || data->dailyStage->clearedDateIndex == today) return;

  // The stage's base health is what four heroes without any bonus deal in one run.
  const auto stat = [this](std::string_view code) { return 1 + data->globalStat->Get_StatDic().Get_statAmount(code); };
  float rankMult = 0;
  const HeroList party = data->party->Get_HeroList("normal");
  for (const auto* hero : party) rankMult += 1 + data_global::Get_RankStatMult(data->hero->Get_element(hero)->rank);
  const float damage = data->globalStat->Get_total(UserData::GlobalStat::StatType::damage) * rankMult / party.size() *
                       stat("miningLv.critical") * stat("miningLv.attackSpeed") * data::global().dailyStage_baseHp /
                       habit.enough;
  int level = 1;
  while (level < data::global().dailyStage_maxLv && data::dailyStage().Get_LvInfo(level + 1).targetHP <= damage)
    ++level;

  Pass(90);
  data->dailyStage->Set_Reward(level, today);
  data->dailyStage->Reset_ClearedInfo(today);
  data->dailyStage->Set_Reward(level, today);
}

void SimulatedPlayer::Mine() {
  if (!IsOpen("miningStage")) return;
  auto& mine = *data->miningStage;
  for (bool wasPaid = true; wasPaid;) {
    const int today = data->Get_current_dateIndex(), floor = mine.Get_latestFloor();
    const bool useFuel = mine.fuel > 0;
    if (mine.clearedFloor < floor && IsStrongEnough(data_miningStage::Get_FloorInfo(floor).monsterLv)) {
      wasPaid = mine.Set_FightSuccess(floor, useFuel, today).has_value();
      if (wasPaid) Pass(kFight);
    } else {
      wasPaid = mine.Set_SearchSuccess(useFuel, today).has_value();
    }
  }
}

void SimulatedPlayer::PlayMaze() {
  if (!IsOpen("season2")) return;
  auto& maze = *data->mazeStage;
  for (const auto* floor : data::mazeDungeon().list()) {
    for (const auto* node : floor->GetPreorderWalk()) {
      const data_maze_room_element& room = *node->data;
      if (maze.Get_RoomIsCleared(room.name) || !maze.Get_RoomIsInteractible(room.name)) continue;
      const auto* fight = data::mazeRoomFight().Find(room.name);
      if (fight && !IsStrongEnough(fight->monsterLv)) continue;
      maze.Set_FightRoomCleared(room.name);
      if (const auto* stories = data::mazeRoomStory().Find(room.name)) View(*data, *stories);
    }
  }
  std::optional<RewardResult> reward;
  for (const auto* mission : data::mazeMission().list()) {
    if (!maze.Get_MissionIsCleared(mission) && maze.Get_CanMissionClear(mission))
      maze.Set_MissionClear(mission, reward);
  }
}

void SimulatedPlayer::PlayLaterSeasons() {
  const auto climb = [this](auto& season, std::string_view content) {
    if (!IsOpen(content)) return;
    for (auto* stage : season.All()) {
      const auto* next = stage->myData->difficultyInfos.Find(stage->Get_ClearedDifficulty() + 1);
      if (!next || !stage->Get_isUnlocked() || !IsStrongEnough(next->monsterLv)) continue;
      stage->Set_Clear(next->difficulty);
      View(*data, *stage->myData);
    }
  };
  climb(*data->s3, "season3");
  climb(*data->s4, "season4");
  climb(*data->epilogueMain, "epilogue");

  if (!IsOpen("epilogueSub")) return;
  for (auto* side : data->epilogueSub->All()) {
    if (side->Get_isUnlocked() && IsStrongEnough(side->myData->monsterLv) && side->Set_Clear())
      View(*data, *side->myData);
  }
}

// They grow with the party, so they are always within reach.
void SimulatedPlayer::PlayWeeklyBosses() {
  data->weeklyBossWeaponV2->Set_FloorCleared(data->weeklyBossWeaponV2->Get_StageInfo());
  data->weeklyBossS2V2->Set_Cleared(data->weeklyBossS2V2->Get_StageInfo());
  data->weeklyBossS3V2->Set_Cleared(data->Get_current_weekIndex_forSat());
}
