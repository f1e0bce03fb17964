#include <algorithm>

#include "Data/Tables.h"
#include "Scenes/fight/core/SubOptions.h"
#include "SimulatedPlayer.h"
#include "User/Account/User.h"
#include "User/AllParts.h"

namespace {

using F = FightData;

constexpr double kFight = 57, kBossFight = 97, kDailyStage = 90, kPopup = 4;  // seconds, with the screens around them
constexpr int kDaysBetweenRealDailyStages = 7;

const data_floorstyle_element* FloorStyle(std::string_view name) { return data::floorstyle().Get_element(name); }

WorldEffectList Trouble(std::string_view name) {
  const auto* row = dynamic_cast<const data_character_element_worldeffect*>(data::character().Find(name));
  return row ? WorldEffectList{row} : WorldEffectList{};
}

template <class Kind, class... Arguments>
std::function<SimulatedFight::Kind()> Writes(Arguments... arguments) {
  return [=] { return std::make_shared<Kind>(arguments...); };
}

// The boss of the week belongs to the player of that moment.
template <class Kind>
std::function<SimulatedFight::Kind()> OfThisWeek(auto boss) {
  return [=] { return std::make_shared<Kind>(((*User::userData).*boss)->Get_StageInfo()); };
}

}  // namespace

bool SimulatedPlayer::IsStrongEnough(int monsterLv) const {
  return Strength() >= habit.enough * UserData::CombatPower::Get_MonsterCombatPower_Raw(monsterLv);
}

bool SimulatedPlayer::Win(const SimulatedFight& fight) {
  if (!realFights) {
    fight.kind()->OnCleared();
  } else if (!realFights->Win(fight, Strength())) {
    return false;
  }
  if (fight.stories) {
    for (const auto* story : fight.stories->stories_beforeFight()) data->story->Set_Viewed(story);
    for (const auto* story : fight.stories->stories_afterFight()) data->story->Set_Viewed(story);
  }
  Pass(fight.isBoss ? kBossFight : kFight);
  return true;
}

bool SimulatedPlayer::Advance(const SimulatedFight& fight) {
  if (!IsStrongEnough(fight.monsterLv) || !Win(fight)) return false;
  constexpr double kWorthTelling = 5;
  const double days = (now - std::exchange(lastAdvance, now)).TotalDays();
  if (days >= kWorthTelling) walls.push_back({days, day + 1, fight.name});
  return true;
}

std::optional<SimulatedFight> SimulatedPlayer::FindNextFloor() const {
  for (const auto* stage : data->stage->All()) {
    const StageFloorPair next = stage->Get_LatestStageFloor();
    if (data->stage->Get_stageFloor_isDone(next)) continue;
    const FloorInfo& floor = *next.Get_floorInfo();
    return SimulatedFight{.name = next.ToString_info(),
                          .floorStyle = floor.floorStyle(),
                          .monsterLv = floor.monsterLv,
                          .worldEffects = floor.worldEffectList(),
                          .kind = Writes<F::SubOptions_Food>(next),
                          .stories = &floor,
                          .needHeroes = floor.needHeroes(),
                          .isBoss = floor.isBoss};
  }
  if (const auto* finale = data->oneTimeStage->Get_element("s1"); !finale->cleared) {
    return SimulatedFight{.name = "end of season 1",
                          .floorStyle = finale->myData->Get_floorStyle(),
                          .monsterLv = finale->myData->monsterLv,
                          .kind = Writes<F::SubOptions_OneTimeStage>(finale->myData),
                          .stories = finale->myData};
  }
  return {};
}

// Of the floors, the returning guests and the weapons, whoever is weakest.
std::optional<SimulatedFight> SimulatedPlayer::FindNextFight() const {
  std::optional<SimulatedFight> next = FindNextFloor();
  const auto isNext = [&next](int monsterLv) { return !next || monsterLv < next->monsterLv; };
  const int lv = data->dailyBossS1->Get_CurrentStageLv();
  if (data->dailyBossS1->Get_IsUnlocked() && lv <= data_dailyBossS1::Get_maxStageLevel() &&
      isNext(data_dailyBossS1::Get_MonsterLv_byStageLv(lv))) {
    const int today = data->Get_current_dateIndex();
    const auto boss = data::dailyBossS1().Get_StageInfo(lv, today);
    next = {.name = engine::Concat("daily boss ", lv + 1),
            .floorStyle = FloorStyle(boss->floorStyle),
            .monsterLv = data_dailyBossS1::Get_MonsterLv_byStageLv(lv),
            .worldEffects = Trouble(boss->worldEffectCode),
            .kind = Writes<F::SubOptions_DailyBossS1>(lv, today)};
  }
  const int weaponLv = data->weapon->Get_WeaponLv();
  if (const auto* floor = data::weaponStage().floorInfoDic.Find(weaponLv);
      floor && IsOpen("weapon") && isNext(floor->monsterLv)) {
    next = {.name = engine::Concat("weapon ", weaponLv + 1),
            .floorStyle = FloorStyle(floor->floorStyle),
            .monsterLv = floor->monsterLv,
            .worldEffects = floor->Get_worldEffect(),
            .kind = Writes<F::SubOptions_Weapon>(weaponLv),
            .stories = floor};
  }
  return next;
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
  data->weapon->Set_WeaponLv_Checked();
  for (auto* stage : data->stage->All()) {
    if (stage->Get_isUnlocked()) stage->Set_Confirmed();
  }
  if (data->stage->Get_stageFloor_AllDone()) data->task->Set_Once(UserData::Task::Type::custom, "s1Cleared");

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

// On paper its level follows from the damage that the party should do; a real fight now and then says how much it does.
void SimulatedPlayer::PlayDailyStage() {
  const int today = data->Get_current_dateIndex();
  if (!IsOpen("dailyStage") || data->dailyStage->clearedDateIndex == today) return;

  // The stage's base health is what four heroes without any bonus deal in one run.
  const auto stat = [this](std::string_view code) { return 1 + data->globalStat->Get_StatDic().Get_statAmount(code); };
  float rankMult = 0;
  const HeroList party = data->party->Get_HeroList("normal");
  for (const auto* hero : party) rankMult += 1 + data_global::Get_RankStatMult(data->hero->Get_element(hero)->rank);
  const float damage = data->globalStat->Get_total(UserData::GlobalStat::StatType::damage) * rankMult / party.size() *
                       stat("miningLv.critical") * stat("miningLv.attackSpeed") * data::global().dailyStage_baseHp;

  const auto kind = Writes<F::SubOptions_DailyStage>(today);
  if (realFights && day % kDaysBetweenRealDailyStages == 0 &&
      realFights->Play({.name = "daily stage", .floorStyle = FloorStyle("daily_000"), .kind = kind})) {
    const int reached = std::max(static_cast<int>(data->dailyStage->Get_ClearedLvPercentage(today)), 1);
    dailyStageShare = data::dailyStage().Get_LvInfo(reached).targetHP / damage;
  }
  int level = 1;
  while (level < data::global().dailyStage_maxLv &&
         data::dailyStage().Get_LvInfo(level + 1).targetHP <= damage * dailyStageShare)
    ++level;

  const auto play = [&] { static_cast<F::SubOptions_DailyStage&>(*kind()).OnCleared(static_cast<float>(level)); };
  Pass(kDailyStage);
  play();
  data->dailyStage->Reset_ClearedInfo(today);
  play();
}

void SimulatedPlayer::Mine() {
  if (!IsOpen("miningStage")) return;
  for (;;) {
    const auto& mine = *data->miningStage;
    const int today = data->Get_current_dateIndex(), floor = mine.Get_latestFloor();
    const bool useFuel = mine.fuel > 0;
    if (!useFuel && (mine.Get_Refill_isLimited(today) ||
                     !data->currency->Can_Use(data::global().Get_MiningStage_Refill_NeedCurrency())))
      return;

    const auto next = data_miningStage::Get_FloorInfo(floor);
    const int style = data_miningStage::Get_RandomFloorStyleIndex(data->random->mining_floorStyle.lastKey());
    const bool isWon =
        mine.clearedFloor < floor && Advance({.name = engine::Concat("mine ", floor + 1),
                                              .floorStyle = FloorStyle(engine::Concat("miningStage_", style)),
                                              .monsterLv = next.monsterLv,
                                              .worldEffects = next.Get_worldEffectList(),
                                              .kind = Writes<F::SubOptions_MiningStage>(floor, useFuel, today),
                                              .isBoss = false});
    if (!isWon && !data->miningStage->Set_SearchSuccess(useFuel, today)) return;
  }
}

void SimulatedPlayer::PlayMaze() {
  if (!IsOpen("season2")) return;
  for (bool isNewOpen = true; isNewOpen;) {
    isNewOpen = false;
    for (const auto* floor : data::mazeDungeon().list()) {
      for (const auto* node : floor->GetPreorderWalk()) {
        const data_maze_room_element& room = *node->data;
        if (data->mazeStage->Get_RoomIsCleared(room.name) || !data->mazeStage->Get_RoomIsInteractible(room.name))
          continue;
        const auto* stories = data::mazeRoomStory().Find(room.name);
        if (const auto* fight = data::mazeRoomFight().Find(room.name)) {
          const bool isDefence = room.IsRoomType(MazeRoomType::Stage_Defence);
          isNewOpen |= Advance({.name = "maze " + room.name,
                                .floorStyle = fight->floorStyle(),
                                .monsterLv = fight->monsterLv,
                                .worldEffects = fight->worldEffectList(),
                                .kind = Writes<F::SubOptions_MazeStage>(room.name, isDefence),
                                .stories = stories});
        } else {
          data->mazeStage->Set_FightRoomCleared(room.name);
          isNewOpen = true;
        }
      }
    }
  }
  std::optional<RewardResult> reward;
  for (const auto* mission : data::mazeMission().list()) {
    if (!data->mazeStage->Get_MissionIsCleared(mission) && data->mazeStage->Get_CanMissionClear(mission))
      data->mazeStage->Set_MissionClear(mission, reward);
  }
}

// A real fight leaves another player behind, so each stage is looked up anew.
void SimulatedPlayer::PlayLaterSeasons() {
  const auto climb = [this]<class Kind>(std::type_identity<Kind>, const auto& rows, auto season, const char* content) {
    if (!IsOpen(content)) return;
    for (const auto* row : rows.list()) {
      const auto* stage = ((*data).*season)->Get_element(row);
      const auto* next = row->difficultyInfos.Find(stage->Get_ClearedDifficulty() + 1);
      if (!next || !stage->Get_isUnlocked()) continue;
      SimulatedFight fight{.name = engine::Concat(content, " ", row->name, " ", next->difficulty),
                           .monsterLv = next->monsterLv,
                           .kind = Writes<Kind>(row, next->difficulty),
                           .stories = row};
      if constexpr (requires { next->worldEffects(); }) {
        fight.floorStyle = next->floorStyle();
        fight.worldEffects = next->worldEffects();
      } else {
        fight.floorStyle = row->floorStyle();
      }
      Advance(fight);
    }
  };
  climb(std::type_identity<F::SubOptions_S3>(), data::s3(), &UserData::s3, "season3");
  climb(std::type_identity<F::SubOptions_S4>(), data::s4(), &UserData::s4, "season4");
  climb(std::type_identity<F::SubOptions_EpilogueMain>(), data::epilogueMain(), &UserData::epilogueMain, "epilogue");

  if (!IsOpen("epilogueSub")) return;
  for (const auto* row : data::epilogueSub().list()) {
    const auto* street = data->epilogueSub->Get_element(row);
    if (street->Get_IsCleared() || !street->Get_isUnlocked()) continue;
    Advance({.name = row->name,
             .floorStyle = row->floorStyle(),
             .monsterLv = row->monsterLv,
             .kind = Writes<F::SubOptions_EpilogueSub>(row),
             .stories = row});
  }
}

// Bosses and challenges that grow with the party. A boss is tried once a day until he is won, a challenge once a week.
void SimulatedPlayer::PlayWeekly() {
  const auto& weapon = data->weeklyBossWeaponV2->Get_StageInfo();
  const auto& maze = data->weeklyBossS2V2->Get_StageInfo();
  const int today = data->Get_current_dateIndex(), week = data->Get_current_weekIndex_forSat();
  if (!weapon || !maze || std::exchange(lastWeeklyDay, today) == today) return;

  std::vector<SimulatedFight> bosses;
  if (!weapon->Get_IsAllCleared()) {
    bosses.push_back({.name = "weekly boss of the weapons",
                      .floorStyle = FloorStyle(weapon->floorInfo->floorStyle),
                      .monsterLv = data->weeklyBossWeaponV2->GetTargetStageMonsterLv(),
                      .worldEffects = Trouble(weapon->floorInfo->worldEffectCode),
                      .kind = OfThisWeek<F::SubOptions_WeeklyBossWeapon>(&UserData::weeklyBossWeaponV2)});
  }
  if (!maze->Get_IsCleared()) {
    bosses.push_back({.name = "weekly boss of the maze",
                      .floorStyle = FloorStyle(maze->roomInfo->floorStyleCode),
                      .monsterLv = data->weeklyBossS2V2->GetTargetStageMonsterLv(),
                      .worldEffects = maze->roomInfo->worldEffects(),
                      .kind = OfThisWeek<F::SubOptions_WeeklyBossS2>(&UserData::weeklyBossS2V2)});
  }
  if (IsOpen("weeklyBossS3") && !data->weeklyBossS3V2->cleared) {
    bosses.push_back({.name = "weekly boss of season 3",
                      .floorStyle = FloorStyle(data::weeklyBossS3V2().Get_StageInfo(week)->floorStyleCode),
                      .monsterLv = data->weeklyBossS3V2->GetTargetStageMonsterLv(),
                      .kind = Writes<F::SubOptions_WeeklyBossS3V2>(week)});
  }
  for (SimulatedFight& boss : bosses) {
    boss.growsWithParty = true;
    weeklyBossesWon += Win(boss);
  }

  if (!IsOpen("season4Challenge") || std::exchange(lastWeek, week) == week) return;
  for (const auto* row : data::s4Challenge().list()) {
    const auto* stage = data->s4Challenge->Get_element(row);
    const auto* next = row->difficultyInfos.Find(stage->Get_ClearedDifficulty() + 1);
    if (!next || !stage->Get_isUnlocked()) continue;
    const float power = Strength() * (1 + next->monsterCombatPowerAddRate);
    Advance({.name = engine::Concat("challenge ", row->name, " ", next->difficulty),
             .floorStyle = row->floorStyle(),
             .monsterLv = UserData::CombatPower::Get_MonsterLv_FromCombatPower(power),
             .kind = Writes<F::SubOptions_S4Challenge>(row, next->difficulty)});
  }
}
