#include <deque>
#include <map>
#include <set>

#include "Data/Check/Each.h"
#include "Data/Check/TableCheck.h"
#include "Data/Tables.h"
#include "Utilities/Text/Strings.h"

// Plays the game on paper: whatever is open is done, which raises the player's counters, which opens more. What is
// left at the end waits for a counter that nothing raises, or for itself.
// Then it asks of each quest, favour, dish and lesson whether the doors on its way are open when it appears.
namespace data::check {
namespace {

using engine::Concat;

// What has to be done first. Behind a door: what opens it may lie on another road than the one that leads there.
struct Need : UnlockCondition {
  Need(UnlockCondition condition, std::string door = {})
      : UnlockCondition(std::move(condition)), door(std::move(door)) {}
  Need(std::string task, int progress) : UnlockCondition{std::move(task), progress} {}

  std::string door;  // its code in the unlock table
};
using Counters = std::vector<Need>;

constexpr int kEndless = std::numeric_limits<int>::max();

// Every door that the code asks for by its name, and what lies behind it beside what its tables say: counters that the
// rules raise as things happen, and lessons that are not named after it.
struct Door {
  const char* code;
  Codes counters, lessons;
};
const Door kDoors[] = {
    {"", {"specialTicketUsed", "iap", "stamina_totalUsed"}, {}},
    {"isNotFirstPlay", {}, {}},
    {"cook", {}, {"firstCook"}},
    {"hero", {}, {}},
    {"stage.search", {"explore"}, {"explore"}},
    {"gacha", {"gacha_free", "gacha_normal", "gacha_total", "anyHeroSkin"}, {"heroSkin"}},
    {"cook.autoAdd", {"foodAutoAdd"}, {"cookAutoAdd"}},
    {"furniture", {"anyTownSkin"}, {"townSkin"}},
    {"cook.timeSkip", {"foodTimeSkip"}, {"cookTimeSkip"}},
    {"fishing", {"bait_used", "trapBait_used", "trapReward"}, {}},
    {"dailyStage", {"heroRank", "anyHeroMaxLv", "allHeroMaxLv"}, {"heroRankUp"}},
    {"cook.autoAddSearch", {"foodAutoAddStamina"}, {"cookAutoAddSearch"}},
    {"pet", {}, {"petNew"}},
    {"miningStage", {"anyMiningT1LvMax", "allMiningT1LvMax", "miningLvT2Unlock"}, {"miningLv", "miningLvT2"}},
    {"cream", {}, {}},
    {"alchemy", {}, {}},
    {"collection", {"anyCollectionRewarded"}, {}},
    {"dailyBossS1", {}, {}},
    {"weapon", {}, {}},
    {"weeklyBossWeapon", {}, {}},
    {"weeklyBossS2", {}, {}},
    {"weeklyBossS3", {}, {}},
    {"season2", {}, {"mazeStage", "mazeDefence"}},
    {"spirit_earth", {}, {"spirit"}},
    {"season3", {}, {"s3Stage"}},
    {"season4", {}, {"s4Stage"}},
    {"season4Challenge", {}, {"s4Challenge"}},
    {"epilogue", {"epilogueMain004_tutorialShown"}, {"epilogueStage"}},
    {"epilogueSub", {}, {"epilogueStageSub"}},
    {"silverDragonContract", {}, {"epilogueContract"}},
};

// No table leads to these: screens play them to open the game, a season, the daily stage or the pier.
const Codes kOpeningStories = {"main_000", "main_035", "main_052", "main_093",
                               "main_105", "sub_006",  "sub_007",  "sub_008"};

class PaperGame {
 public:
  void Add(std::string what, Counters needs, Counters raises = {}) {
    const Step& step =
        steps.emplace_back(std::move(what), engine::AssetCheck::At::Now(), std::move(needs), std::move(raises));
    for (const Need& counter : step.raises) raisers[counter.unlockTask].push_back(&step);
    waiting.push_back(&step);
  }

  void Tells(const Codes& stories) { told.insert(stories.begin(), stories.end()); }
  void Tells(const FightStories& fight) {
    Tells(fight.storyCodes_beforeFight);
    Tells(fight.storyCodes_afterFight);
  }

  void PlayAndReport() {
    while (std::erase_if(waiting, [this](const Step* step) { return TryToTake(*step); }) > 0) continue;
    for (const Step* step : waiting) {
      const engine::AssetCheck::At here(step->place);
      const UnlockCondition& need = *FirstUnmet(*step);
      engine::LogError(step->what, ": cannot be reached, for ", need.unlockTask, " never comes to ",
                       need.unlockProgress);
    }
    for (const auto* row : Each(story().list())) {
      if (!told.contains(row->name)) engine::LogError("story: ", row->name, ": nothing plays it");
    }
  }

  using Progress = std::map<std::string, int>;

  // What somebody has done who has come that far: this, and all on the way there.
  void Reach(const UnlockCondition& condition, Progress& done) const {
    if (IsMet(condition, done)) return;
    const Step* step = RaiserOf(condition);
    if (!step) return;
    for (const Need& counter : step->raises) Raise(counter, done);
    for (const Need& need : step->needs) Reach(need, done);
  }

  // Whoever has done only that is sent there.
  void Asks(std::string_view who, const Counters& needs, const Progress& done) const {
    std::set<const Step*> walked;
    if (const Need* shut = ShutDoor(needs, done, walked))
      engine::LogError(who, ": comes before ", shut->door, " opens, which waits for ", shut->unlockTask);
  }

 private:
  struct Step {
    std::string what, place;
    Counters needs, raises;
  };

  static bool IsMet(const UnlockCondition& need, const Progress& done) {
    const auto counter = done.find(need.unlockTask);
    return need.unlockTask.empty() || (counter != done.end() && counter->second >= need.unlockProgress);
  }

  static void Raise(const UnlockCondition& counter, Progress& done) {
    int& progress = done[counter.unlockTask];
    progress = std::max(progress, counter.unlockProgress);
  }

  const Step* RaiserOf(const UnlockCondition& condition) const {
    const auto found = raisers.find(condition.unlockTask);
    if (found == raisers.end()) return nullptr;
    for (const Step* step : found->second) {
      for (const Need& counter : step->raises) {
        if (counter.unlockTask == condition.unlockTask && counter.unlockProgress >= condition.unlockProgress)
          return step;
      }
    }
    return nullptr;
  }

  // The first on the way to these that doesn't open by walking on.
  const Need* ShutDoor(const Counters& needs, const Progress& done, std::set<const Step*>& walked) const {
    for (const Need& need : needs) {
      if (IsMet(need, done)) continue;
      if (!need.door.empty()) return &need;
      const Step* step = RaiserOf(need);
      if (!step || !walked.insert(step).second) continue;
      if (const Need* shut = ShutDoor(step->needs, done, walked)) return shut;
    }
    return nullptr;
  }

  const UnlockCondition* FirstUnmet(const Step& step) const {
    const auto unmet = std::ranges::find_if(step.needs, [this](const Need& need) { return !IsMet(need, counters); });
    return unmet == step.needs.end() ? nullptr : &*unmet;
  }

  bool TryToTake(const Step& step) {
    if (FirstUnmet(step)) return false;
    for (const Need& counter : step.raises) Raise(counter, counters);
    return true;
  }

  std::deque<Step> steps;
  std::map<std::string, std::vector<const Step*>> raisers;
  std::vector<const Step*> waiting;
  Progress counters;
  std::set<std::string> told;
};

Need Opened(std::string_view code) {
  const UnlockCondition* row = unlockInfo().Find(code);
  return {row ? *row : UnlockCondition(), std::string(code)};
}

Need Once(std::string task) { return {std::move(task), 1}; }
Need Often(std::string task) { return {std::move(task), kEndless}; }

// An ingredient lies on the way, but nobody knows it before its own row opens.
Counters WaysTo(const Need& wish) {
  return wish.unlockTask.starts_with("currency.") ? Counters{wish, Opened(wish.unlockTask)} : Counters{wish};
}

void AddFirstSeason(PaperGame& game) {
  Counters everyFloor;
  for (const auto* each : Each(stage().list())) {
    for (int index = 0; index < each->totalFloorsCount(); ++index) {
      const FloorInfo& floor = each->keyFloorInfos[index];
      const std::string code = StageFloorPair(each, index).ToString_info();
      Counters needs{floor, each->keyFloorInfos[0]};
      for (const std::string& hero : floor.needHero) needs.push_back(Opened("hero." + hero));
      game.Add("stage: " + code, needs, {Often("stage." + code), Often("currency." + each->rewardCurrencyCode)});
      everyFloor.push_back(Once("stage." + code));
      game.Tells(floor);
    }
  }
  game.Add("the last floor", everyFloor, {Once("custom.s1Cleared")});
  for (const auto* each : Each(oneTimeStage().list())) {
    game.Add("oneTimeStage: " + each->name, {*each}, {Once("oneTimeStage." + each->name)});
    game.Tells(*each);
  }
}

void AddEveryday(PaperGame& game) {
  for (const Door& door : kDoors) {
    if (*door.code && !unlockInfo().Find(door.code)) {
      engine::LogError("unlockInfo: the game asks for \"", door.code, "\", and no row says what opens it");
    }
    for (const std::string& name : door.counters) game.Add(name, {Opened(door.code)}, {Often("custom." + name)});
  }
  const auto earn = [&](const std::string& name, bool fromStage) {
    Counters raises{Often("currency_used." + name), Often("alchemyMake." + name)};
    if (!fromStage) raises.push_back(Often("currency." + name));
    game.Add("currency: " + name, {Opened("currency." + name)}, raises);
  };
  for (const auto* each : Each(currency().list()))
    earn(each->name, dynamic_cast<const data_currency_element_food*>(each));
  for (const auto* each : Each(bigcurrency().list())) earn(each->name, false);
  for (const auto* dish : Each(food().list())) {
    Counters needs{Opened("food." + dish->name)};
    for (const auto& [ingredient, amount] : dish->need_currencyCode) needs.push_back(Once("currency." + ingredient));
    game.Add("food: " + dish->name, needs, {Often("food." + dish->name)});
  }
  for (const auto* each : Each(fish().list()))
    game.Add("fish: " + each->name, {Opened("fishing")}, {Often("fish." + each->name)});
  game.Add("dailyStage", {Opened("dailyStage")}, {Often("dailyStage.done"), Often("dailyStage.totalRewardedDates")});
  game.Add("miningStage", {Opened("miningStage")}, {Often("miningStage.search"), Often("miningStage.success")});
  game.Tells(data_miningStage::Get_FloorInfo(0));
}

void AddLevels(PaperGame& game, const std::string& feature, int levels) {
  Need before = Opened(feature);
  for (int lv = 1; lv <= levels; ++lv) {
    const Need reached = Once(Concat(feature, ".", lv));
    game.Add(Concat(feature, " ", lv), {before}, {reached, {feature + ".lv", lv}});
    before = reached;
  }
}

void AddMaze(PaperGame& game) {
  Need before = Opened("season2");
  game.Add("maze", {before}, {Once("mazeStatus.unlocked")});
  int defended = 0;
  for (const auto* floor : Each(mazeDungeon().list())) {
    defended += static_cast<int>(floor->GetRoomsOfType(MazeRoomType::Stage_Defence).size());
    Counters raises{Once("maze." + floor->name), {"mazeStatus.defence", defended}};
    if (const auto* spirit = mazeRoomSpiritUnlock().Find(floor->GetRoom(floor->endPoint)->uid()))
      raises.push_back(Once(spirit->unlockTask));
    game.Add("maze: " + floor->name, {before}, raises);
    before = raises[0];
  }
  for (const auto* room : Each(mazeRoomStory().list())) game.Tells(*room);
  for (const auto* mission : Each(mazeMission().list())) {
    game.Add("mazeData_Mission: " + mission->name, {{"mazeStatus.defence", mission->targetClearedRoom}},
             {Once("maze." + mission->name)});
    game.Tells(Extensions_String::Split(mission->story_code, ','));
  }
}

// Answers what it takes to have cleared every difficulty.
template <class Table>
Counters AddSeason(PaperGame& game, const std::string& key, const Table& table, std::string_view feature) {
  Counters cleared;
  for (const auto* each : Each(table.list())) {
    const std::string counter = key + "Status." + each->name;
    Counters needs{Opened(feature), {*each}};
    for (int difficulty = 1; difficulty <= each->maxDifficulty(); ++difficulty) {
      game.Add(Concat(key, ": ", each->name, " ", difficulty), std::exchange(needs, {{counter, difficulty}}),
               {{counter, difficulty}});
    }
    cleared.push_back({counter, each->maxDifficulty()});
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
  for (const auto* each : Each(epilogueSub().list())) {
    game.Add("epilogueSub: " + each->name, {Opened("epilogueSub"), *each},
             {{"epilogueSubStatus." + each->stageId, each->difficulty}});
    game.Tells(*each);
  }
}

void AddWhatOnlyWaits(PaperGame& game) {
  for (const auto* row : Each(unlockInfo().list())) game.Add("unlockInfo: " + row->name, {*row});
  for (const auto* row : Each(tutorial().list())) game.Add("tutorial: " + row->name, {*row});
  for (const auto* row : Each(pet().list())) game.Add("pet: " + row->name, {*row});
  for (const auto* row : Each(miningLv().list()))
    game.Add("miningLv: " + row->name, {{row->needTask, row->needProgress}});
  for (const auto* row : Each(goldLv().list())) {
    for (int lv = 1; row->Get_LvInfo(lv).upgradable; ++lv)
      game.Add(Concat("goldLv: ", row->name, " ", lv), {row->Get_LvInfo(lv)});
  }
  for (const auto* row : Each(mainQuest().list())) game.Add("mainQuest: " + row->name, {Once(row->needTask)});
  for (const auto* row : Each(repeatQuest().list()))
    game.Add("repeatQuest: " + row->name, {{row->needTask, row->needProgress.front()}});
  for (const auto* row : Each(subQuest().list())) {
    Counters needs{*row, {row->needTask, row->needProgress}};
    if (!row->unlockSubQuest.empty()) needs.push_back(Once("subQuest " + row->unlockSubQuest));
    game.Add("subQuest: " + row->name, needs, {Once("subQuest " + row->name)});
  }
}

void AskWhetherDoorsAreOpen(const PaperGame& game) {
  PaperGame::Progress done;
  for (const auto* row : Each(mainQuest().list())) {
    game.Asks("mainQuest: " + row->name, WaysTo(Once(row->needTask)), done);
    game.Reach(Once(row->needTask), done);
  }
  for (const auto* row : Each(subQuest().list())) {
    PaperGame::Progress before;
    game.Reach(*row, before);
    for (const auto* last = row; (last = subQuest().Find(last->unlockSubQuest));) {
      game.Reach(*last, before);
      game.Reach({last->needTask, last->needProgress}, before);
    }
    game.Asks("subQuest: " + row->name, WaysTo({row->needTask, row->needProgress}), before);
  }
  for (const auto* dish : Each(food().list())) {
    PaperGame::Progress before;
    game.Reach(Opened("food." + dish->name), before);
    for (const auto& [ingredient, amount] : dish->need_currencyCode)
      game.Asks("food: " + dish->name, {Opened("currency." + ingredient)}, before);
  }
  for (const auto* row : Each(tutorial().list())) {
    PaperGame::Progress before;
    game.Reach(*row, before);
    const auto* named =
        std::ranges::find_if(kDoors, [&](const Door& door) { return std::ranges::count(door.lessons, row->name) > 0; });
    const std::string door = named == std::end(kDoors) ? row->name : named->code;
    if (unlockInfo().Find(door)) game.Asks("tutorial: " + row->name, {Opened(door)}, before);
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
  AddLevels(game, "dailyBossS1", data_dailyBossS1::Get_maxStageLevel() + 1);
  AddMaze(game);
  AddLaterSeasons(game);
  AddWhatOnlyWaits(game);
  game.PlayAndReport();
  AskWhetherDoorsAreOpen(game);
}

}  // namespace data::check
