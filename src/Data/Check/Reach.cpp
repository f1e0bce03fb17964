#include <map>
#include <set>

#include "Data/Check/TableCheck.h"
#include "Data/Tables.h"
#include "Utilities/Text/Strings.h"

// Plays the game on paper: whatever is open is done, which raises the player's counters, which opens more. What is
// left at the end waits for a counter that nothing raises, or for itself.
namespace data::check {
namespace {

using engine::Concat;
using Counters = std::vector<UnlockCondition>;

constexpr int kEndless = std::numeric_limits<int>::max();

// The rules of the player's data count these as they happen.
constexpr const char* kCustomCounters[] = {"s1Cleared",          "epilogueMain004_tutorialShown",
                                           "specialTicketUsed",  "bait_used",
                                           "trapBait_used",      "trapReward",
                                           "foodAutoAddStamina", "foodAutoAdd",
                                           "foodTimeSkip",       "heroRank",
                                           "anyHeroMaxLv",       "allHeroMaxLv",
                                           "anyMiningT1LvMax",   "allMiningT1LvMax",
                                           "miningLvT2Unlock",   "iap",
                                           "gacha_free",         "gacha_normal",
                                           "gacha_total",        "anyTownSkin",
                                           "anyHeroSkin",        "explore",
                                           "stamina_totalUsed",  "anyCollectionRewarded"};

// No table leads to these: screens play them to open the game, a season, the daily stage or the pier.
const Codes kOpeningStories = {"main_000", "main_035", "main_052", "main_093",
                               "main_105", "sub_006",  "sub_007",  "sub_008"};

class PaperGame {
 public:
  void Add(std::string what, Counters needs, Counters raises = {}) {
    waiting.push_back({std::move(what), std::move(needs), std::move(raises)});
  }

  void Tells(const Codes& stories) { told.insert(stories.begin(), stories.end()); }
  void Tells(const FightStories& fight) {
    Tells(fight.storyCodes_beforeFight);
    Tells(fight.storyCodes_afterFight);
  }

  void PlayAndReport() {
    while (std::erase_if(waiting, [this](const Step& step) { return TryToTake(step); }) > 0) continue;
    for (const Step& step : waiting) {
      const UnlockCondition& need = *FirstUnmet(step);
      engine::LogError(step.what, ": cannot be reached, for ", need.unlockTask, " never comes to ",
                       need.unlockProgress);
    }
    for (const auto* row : story().list()) {
      if (!told.contains(row->name)) engine::LogError("story: ", row->name, ": nothing plays it");
    }
  }

 private:
  struct Step {
    std::string what;
    Counters needs, raises;
  };

  const UnlockCondition* FirstUnmet(const Step& step) const {
    for (const UnlockCondition& need : step.needs) {
      const auto counter = counters.find(need.unlockTask);
      if (!need.unlockTask.empty() && (counter == counters.end() || counter->second < need.unlockProgress))
        return &need;
    }
    return nullptr;
  }

  bool TryToTake(const Step& step) {
    if (FirstUnmet(step)) return false;
    for (const auto& [task, progress] : step.raises) counters[task] = std::max(counters[task], progress);
    return true;
  }

  std::vector<Step> waiting;
  std::map<std::string, int> counters;
  std::set<std::string> told;
};

UnlockCondition Opened(std::string_view code) {
  const UnlockCondition* row = unlockInfo().Find(code);
  return row ? *row : UnlockCondition();
}

UnlockCondition Once(std::string task) { return {std::move(task), 1}; }
UnlockCondition Often(std::string task) { return {std::move(task), kEndless}; }

void AddFirstSeason(PaperGame& game) {
  for (const auto* each : stage().list()) {
    for (int index = 0; index < each->totalFloorsCount(); ++index) {
      const FloorInfo& floor = each->keyFloorInfos[index];
      const std::string code = StageFloorPair(each, index).ToString_info();
      Counters needs{floor, each->keyFloorInfos[0]};
      for (const std::string& hero : floor.needHero) needs.push_back(Opened("hero." + hero));
      game.Add("stage: " + code, needs, {Often("stage." + code), Often("currency." + each->rewardCurrencyCode)});
      game.Tells(floor);
    }
  }
  for (const auto* each : oneTimeStage().list()) {
    game.Add("oneTimeStage: " + each->name, {*each}, {Once("oneTimeStage." + each->name)});
    game.Tells(*each);
  }
}

void AddEveryday(PaperGame& game) {
  for (const char* name : kCustomCounters) game.Add(name, {}, {Often(Concat("custom.", name))});
  const auto earn = [&](const std::string& name, bool fromStage) {
    Counters raises{Often("currency_used." + name), Often("alchemyMake." + name)};
    if (!fromStage) raises.push_back(Often("currency." + name));
    game.Add("currency: " + name, {Opened("currency." + name)}, raises);
  };
  for (const auto* each : currency().list()) earn(each->name, dynamic_cast<const data_currency_element_food*>(each));
  for (const auto* each : bigcurrency().list()) earn(each->name, false);
  for (const auto* dish : food().list()) {
    Counters needs{Opened("food." + dish->name)};
    for (const auto& [ingredient, amount] : dish->need_currencyCode) needs.push_back(Once("currency." + ingredient));
    game.Add("food: " + dish->name, needs, {Often("food." + dish->name)});
  }
  for (const auto* each : fish().list())
    game.Add("fish: " + each->name, {Opened("fishing")}, {Often("fish." + each->name)});
  game.Add("dailyStage", {Opened("dailyStage")}, {Often("dailyStage.done"), Often("dailyStage.totalRewardedDates")});
  game.Add("miningStage", {Opened("miningStage")}, {Often("miningStage.search"), Often("miningStage.success")});
  game.Tells(data_miningStage::Get_FloorInfo(0));
}

void AddLevels(PaperGame& game, const std::string& feature, int levels) {
  Counters raises{{feature + ".lv", levels}};
  for (int lv = 1; lv <= levels; ++lv) raises.push_back(Once(Concat(feature, ".", lv)));
  game.Add(feature, {Opened(feature)}, raises);
}

void AddMaze(PaperGame& game) {
  UnlockCondition before = Opened("season2");
  game.Add("maze", {before}, {Once("mazeStatus.unlocked")});
  int defended = 0;
  for (const auto* floor : mazeDungeon().list()) {
    defended += static_cast<int>(floor->GetRoomsOfType(MazeRoomType::Stage_Defence).size());
    Counters raises{Once("maze." + floor->name), {"mazeStatus.defence", defended}};
    if (const auto* spirit = mazeRoomSpiritUnlock().Find(floor->GetRoom(floor->endPoint)->uid()))
      raises.push_back(Once(spirit->unlockTask));
    game.Add("maze: " + floor->name, {before}, raises);
    before = raises[0];
  }
  for (const auto* room : mazeRoomStory().list()) game.Tells(*room);
  for (const auto* mission : mazeMission().list()) {
    game.Add("mazeData_Mission: " + mission->name, {{"mazeStatus.defence", mission->targetClearedRoom}},
             {Once("maze." + mission->name)});
    game.Tells(Extensions_String::Split(mission->story_code, ','));
  }
}

// Answers what it takes to have cleared every stage once.
template <class Table>
Counters AddSeason(PaperGame& game, const std::string& key, const Table& table, std::string_view feature) {
  Counters cleared;
  for (const auto* each : table.list()) {
    cleared.push_back(Once(key + "Status." + each->name));
    game.Add(key + ": " + each->name, {Opened(feature), *each}, {{cleared.back().unlockTask, each->maxDifficulty()}});
    if constexpr (std::is_base_of_v<FightStories, typename Table::Row>) game.Tells(*each);
  }
  return cleared;
}

void AddLaterSeasons(PaperGame& game) {
  game.Add("s3", {Opened("season3")}, {Once("s3Status.unlocked")});
  game.Add("s4", {Opened("season4")}, {Once("s4Status._unlocked")});
  game.Add("epilogueMain", {Opened("epilogue")}, {Once("epilogueMainStatus._unlocked")});
  AddSeason(game, "s3", s3(), "season3");
  game.Add("s4: its end", AddSeason(game, "s4", s4(), "season4"), {Once("s4Status._allCleared")});
  AddSeason(game, "s4Challenge", s4Challenge(), "season4Challenge");
  AddSeason(game, "epilogueMain", epilogueMain(), "epilogue");
  for (const auto* each : epilogueSub().list()) {
    game.Add("epilogueSub: " + each->name, {Opened("epilogueSub"), *each},
             {{"epilogueSubStatus." + each->stageId, each->difficulty}});
    game.Tells(*each);
  }
}

void AddWhatOnlyWaits(PaperGame& game) {
  for (const auto* row : unlockInfo().list()) game.Add("unlockInfo: " + row->name, {*row});
  for (const auto* row : tutorial().list()) game.Add("tutorial: " + row->name, {*row});
  for (const auto* row : pet().list()) game.Add("pet: " + row->name, {*row});
  for (const auto* row : miningLv().list()) game.Add("miningLv: " + row->name, {{row->needTask, row->needProgress}});
  for (const auto* row : goldLv().list()) {
    for (int lv = 1; row->Get_LvInfo(lv).upgradable; ++lv)
      game.Add(Concat("goldLv: ", row->name, " ", lv), {row->Get_LvInfo(lv)});
  }
  for (const auto* row : mainQuest().list()) game.Add("mainQuest: " + row->name, {Once(row->needTask)});
  for (const auto* row : repeatQuest().list())
    game.Add("repeatQuest: " + row->name, {{row->needTask, row->needProgress.front()}});
  for (const auto* row : subQuest().list()) {
    Counters needs{*row, {row->needTask, row->needProgress}};
    if (!row->unlockSubQuest.empty()) needs.push_back(Once("subQuest " + row->unlockSubQuest));
    game.Add("subQuest: " + row->name, needs, {Once("subQuest " + row->name)});
  }
}

}  // namespace

void Reach() {
  PaperGame game;
  game.Tells(kOpeningStories);
  AddFirstSeason(game);
  AddEveryday(game);
  AddLevels(game, "weapon", weaponStage().maxFloor + 1);
  for (const auto& [number, floor] : weaponStage().floorInfoDic) game.Tells(floor);
  AddLevels(game, "dailyBossS1", data_dailyBossS1::Get_maxStageLevel());
  AddMaze(game);
  AddLaterSeasons(game);
  AddWhatOnlyWaits(game);
  game.PlayAndReport();
}

}  // namespace data::check
