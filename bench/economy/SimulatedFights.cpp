#include <algorithm>

#include "Data/Tables.h"
#include "SimulatedPlayer.h"
#include "User/AllParts.h"

namespace {

constexpr double kFight = 57, kBossFight = 97, kPopup = 4;  // seconds, with the screens around them

const data_floorstyle_element* FloorStyle(std::string_view name) { return data::floorstyle().Get_element(name); }

WorldEffectList Trouble(std::string_view name) {
  const auto* row = dynamic_cast<const data_character_element_worldeffect*>(data::character().Find(name));
  return row ? WorldEffectList{row} : WorldEffectList{};
}

void View(UserData& user, const FightStories& fight) {
  for (const auto* story : fight.stories_beforeFight()) user.story->Set_Viewed(story);
  for (const auto* story : fight.stories_afterFight()) user.story->Set_Viewed(story);
}

}  // namespace

bool SimulatedPlayer::IsStrongEnough(int monsterLv) const {
  return Strength() >= habit.enough * UserData::CombatPower::Get_MonsterCombatPower_Raw(monsterLv);
}

std::vector<bool> SimulatedPlayer::Try(const std::vector<RealFights::Fight>& fights) {
  std::vector<bool> won;
  for (const auto& fight : fights) won.push_back(IsStrongEnough(fight.monsterLv));
  return realFights ? realFights->Play(*data, Strength(), fights, won) : won;
}

void SimulatedPlayer::NoteProgress() {
  longestWall = std::max(longestWall, (now - lastWin).TotalDays());
  lastWin = now;
}

SimulatedPlayer::Fight SimulatedPlayer::FindNextFight() {
  for (const auto* stage : data->stage->All()) {
    const StageFloorPair next = stage->Get_LatestStageFloor();
    if (data->stage->Get_stageFloor_isDone(next)) continue;
    const FloorInfo& floor = *next.Get_floorInfo();
    return {Fight::Kind::Floor,
            next.ToString_info(),
            {floor.floorStyle(), floor.monsterLv, floor.worldEffectList(), floor.needHeroes()},
            floor.isBoss,
            next.stage,
            next.floor};
  }
  if (const auto* finale = data->oneTimeStage->Get_element("s1"); !finale->cleared) {
    return {Fight::Kind::Finale, "end of season 1", {finale->myData->Get_floorStyle(), finale->myData->monsterLv}};
  }

  Fight next{Fight::Kind::None, "all beaten", {nullptr, INT32_MAX}};
  if (const int lv = data->dailyBossS1->Get_CurrentStageLv(); lv <= data_dailyBossS1::Get_maxStageLevel()) {
    const auto boss = data::dailyBossS1().Get_StageInfo(lv, data->Get_current_dateIndex());
    next = {
        Fight::Kind::DailyBoss,
        engine::Concat("daily boss ", lv + 1),
        {FloorStyle(boss->floorStyle), data_dailyBossS1::Get_MonsterLv_byStageLv(lv), Trouble(boss->worldEffectCode)}};
  }
  const int weaponLv = data->weapon->Get_WeaponLv();
  if (const auto* floor = data::weaponStage().floorInfoDic.Find(weaponLv);
      floor && floor->monsterLv < next.fight.monsterLv) {
    next = {Fight::Kind::Weapon,
            engine::Concat("weapon ", weaponLv + 1),
            {FloorStyle(floor->floorStyle), floor->monsterLv, floor->Get_worldEffect()}};
  }
  return next;
}

void SimulatedPlayer::Win(const Fight& fight) {
  Pass(fight.isBoss ? kBossFight : kFight);
  NoteProgress();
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
  const data_character_element_spirit* spirit = nullptr;
  for (const auto* row : data::character().Get_listOfType<data_character_element_spirit>()) {
    if (IsOpen(row->name)) spirit = row;
  }
  for (auto* hero : heroes) {
    hero->Set_Confirmed();
    if (party.size() < UserData::Party::maxPartyCount) party.push_back(hero->myData);
  }
  for (const char* code : {"normal", "weeklyBossWeapon", "weeklyBossS2", "weeklyBossS3"})
    data->party->Set_HeroList(code, party);
  if (data->party->Get_Spirit("normal") != spirit) data->party->Set_Spirit("normal", spirit);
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
    const auto next = data_miningStage::Get_FloorInfo(floor);
    const int style = data_miningStage::Get_RandomFloorStyleIndex(data->random->mining_floorStyle.lastKey());
    if (mine.clearedFloor < floor &&
        Try({{FloorStyle(engine::Concat("miningStage_", style)), next.monsterLv, next.Get_worldEffectList()}})[0]) {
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
  for (bool isNewOpen = true; isNewOpen;) {
    isNewOpen = false;
    std::vector<const data_maze_room_element*> rooms;
    std::vector<RealFights::Fight> fights;
    const auto clear = [&](const data_maze_room_element& room) {
      maze.Set_FightRoomCleared(room.name);
      if (const auto* stories = data::mazeRoomStory().Find(room.name)) View(*data, *stories);
      isNewOpen = true;
    };
    for (const auto* floor : data::mazeDungeon().list()) {
      for (const auto* node : floor->GetPreorderWalk()) {
        const data_maze_room_element& room = *node->data;
        if (maze.Get_RoomIsCleared(room.name) || !maze.Get_RoomIsInteractible(room.name)) continue;
        const auto* fight = data::mazeRoomFight().Find(room.name);
        if (!fight) {
          clear(room);
          continue;
        }
        rooms.push_back(&room);
        fights.push_back({fight->floorStyle(), fight->monsterLv, fight->worldEffectList()});
      }
    }
    const std::vector<bool> won = Try(fights);
    for (size_t i = 0; i < rooms.size(); ++i) {
      if (!won[i]) continue;
      clear(*rooms[i]);
      NoteProgress();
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
    using Stage = std::remove_cvref_t<decltype(*season.All().front())>;
    std::vector<std::pair<Stage*, int>> open;
    std::vector<RealFights::Fight> fights;
    for (Stage* stage : season.All()) {
      const auto* next = stage->myData->difficultyInfos.Find(stage->Get_ClearedDifficulty() + 1);
      if (!next || !stage->Get_isUnlocked()) continue;
      open.emplace_back(stage, next->difficulty);
      if constexpr (requires { next->worldEffects(); }) {
        fights.push_back({next->floorStyle(), next->monsterLv, next->worldEffects()});
      } else {
        fights.push_back({stage->myData->floorStyle(), next->monsterLv});
      }
    }
    const std::vector<bool> won = Try(fights);
    for (size_t i = 0; i < open.size(); ++i) {
      if (!won[i]) continue;
      open[i].first->Set_Clear(open[i].second);
      View(*data, *open[i].first->myData);
      NoteProgress();
    }
  };
  climb(*data->s3, "season3");
  climb(*data->s4, "season4");
  climb(*data->epilogueMain, "epilogue");

  if (!IsOpen("epilogueSub")) return;
  for (auto* side : data->epilogueSub->All()) {
    if (side->Get_IsCleared() || !side->Get_isUnlocked()) continue;
    if (!Try({{side->myData->floorStyle(), side->myData->monsterLv}})[0] || !side->Set_Clear()) continue;
    View(*data, *side->myData);
    NoteProgress();
  }
}

// They grow with the party, so on paper they are always within reach. Real ones get one try a week.
void SimulatedPlayer::PlayWeeklyBosses() {
  const auto& weapon = data->weeklyBossWeaponV2->Get_StageInfo();
  const auto& maze = data->weeklyBossS2V2->Get_StageInfo();
  std::vector<bool> won(3, true);
  if (realFights) {
    const int week = data->Get_current_weekIndex_forSat();
    if (!weapon || !maze || std::exchange(weeklyBossesWeek, week) == week) return;
    const auto* sea = data::weeklyBossS3V2().Get_StageInfo(week);
    won = realFights->Play(
        *data, Strength(),
        {{FloorStyle(weapon->floorInfo->floorStyle), data->weeklyBossWeaponV2->GetTargetStageMonsterLv(),
          Trouble(weapon->floorInfo->worldEffectCode)},
         {FloorStyle(maze->roomInfo->floorStyleCode), data->weeklyBossS2V2->GetTargetStageMonsterLv(),
          maze->roomInfo->worldEffects()},
         {FloorStyle(sea->floorStyleCode), data->weeklyBossS3V2->GetTargetStageMonsterLv()}},
        {true, true, IsOpen("season3")});
  }
  if (won[0]) weeklyBossesWon += data->weeklyBossWeaponV2->Set_FloorCleared(weapon).has_value();
  if (won[1]) weeklyBossesWon += data->weeklyBossS2V2->Set_Cleared(maze).has_value();
  if (won[2]) weeklyBossesWon += data->weeklyBossS3V2->Set_Cleared(data->Get_current_weekIndex_forSat()).has_value();
}
