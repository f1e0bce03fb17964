// How play begins, once somebody is signed in: the part of Main that knows the player's data.

#include <algorithm>

#include "App/BuildHelper_Asset.h"
#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/SignIn/MarketVendor.h"
#include "Data/Characters/Character.h"
#include "Data/Economy/MiningLv.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Growth/MiningLv.h"
#include "User/Meta.h"
#include "User/Progress/Story.h"
#include "User/Progress/Task.h"
#include "User/Progress/Tutorial.h"
#include "User/RandomStreams.h"

namespace {

const data_story_element* FirstStory() { return data::story().Get_element("main_000"); }

// With the first story marked as viewed, StartGame goes straight to the town. This has to happen
// before StartGame asks for that mark.
void SkipIntroductions(UserData& player) {
  for (auto* tutorial : player.tutorial->All()) tutorial->Set_Clear();
  player.story->Set_Viewed(FirstStory());
}

// Keeps the first maxPartyCount heroes of each party and drops the rest from its list. A party
// within the limit is not written at all.
void TrimParties(UserData::Party& parties) {
  for (const std::string& code : parties.Get_PartyCodeAll()) {
    auto heroes = parties.Get_HeroList(code);
    if (heroes.size() <= UserData::Party::maxPartyCount) continue;
    heroes.resize(UserData::Party::maxPartyCount);
    parties.Set_HeroList(code, heroes);
  }
}

// An upgrade raises these marks. A save from before a mark existed, or from before a table changed, catches up here.
void UnlockEarnedTasks(UserData& player) {
  constexpr auto kCustom = UserData::Task::Type::custom;
  const auto isCleared = [&](std::string_view name) { return player.task->Get_isCleared(kCustom, name, 1); };
  // Only ever sets a mark. One that is already there stays, even when the player no longer meets
  // its condition.
  const auto unlockIf = [&](std::string_view name, bool earned) {
    if (earned) player.task->Set_Once(kCustom, name);
  };
  const auto isAtMaxRank = [&](const auto* hero) { return hero->isMaxRank(player.hero->Get_element(hero)->rank); };
  const auto isAtMaxLv = [&](const auto* line) { return player.miningLv->Get_element(line)->lv >= line->Get_MaxLv(); };

  const auto& heroes = player.hero->heroList();
  unlockIf("anyHeroMaxLv", std::any_of(heroes.begin(), heroes.end(), isAtMaxRank));
  unlockIf("allHeroMaxLv", player.hero->isMaxRankAll());
  auto lines = data::miningLv().list();
  std::erase_if(lines, [](const auto* line) { return line->tier != 1; });
  unlockIf("anyMiningT1LvMax", std::any_of(lines.begin(), lines.end(), isAtMaxLv));
  // all_of is true for an empty list, so without the first test a table with no lines of tier 1
  // would grant this mark.
  unlockIf("allMiningT1LvMax", !lines.empty() && std::all_of(lines.begin(), lines.end(), isAtMaxLv));
  // Asks for the marks and not for the ranks and levels behind them, so it has to follow the lines
  // that set the two. Both can be set and counted in the same run, and one earned long ago still
  // counts.
  unlockIf("miningLvT2Unlock", isCleared("allHeroMaxLv") && isCleared("allMiningT1LvMax"));
}

void OpenTown() { Main::ins()->ChangeScene("outgame", outgame_InitState::isFirstShow); }

}  // namespace

void Main::PreparePlay() {
  MarketVendorDelegator::PlatformStrategy().EnterGame();
  UserData& player = *User::userData;
  player.Initialize();
  if (buildOptions->newGameAsFullItem) SkipIntroductions(player);
  player.meta->clientVersion = buildOptions->version().ToString();
  player.random->InitializeCollectionBox(User::userAuth->uid);
  User::initialized = true;
  User::waitsForClock = false;
  MainController_serverAPI::ResetAll();
  // The two repairs need the player's data, so they come after Initialize, and before StartGame
  // opens a scene that could read it.
  TrimParties(*player.party);
  UnlockEarnedTasks(player);
}

void Main::StartGame() {
  PreparePlay();
  if (User::userData->story->Get_isViewed(FirstStory())) return OpenTown();
  // OpenTown is handed over to run when the story ends. The false makes this a real play, which
  // counts as viewed, so that the next start takes the way above.
  ChangeScene("story", story_InitializeData::BuildStoryData(FirstStory(), OpenTown, false));
}
