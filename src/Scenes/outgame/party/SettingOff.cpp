/*
 * Gathers what a fight needs from the user's data, and wraps the way into it in a function that a
 * button can call later. WithParty fills in the heroes, spirits, levels and the screens to come
 * back to; StoriesThenFight packs the result together with any stories to play first. Now and
 * AskIfNotFull run such a function, the latter after a question if seats are free. The data is
 * read when WithParty is called, not when the fight begins, so it should be built for the party
 * that is about to go.
 */
#include "Scenes/outgame/party/SettingOff.h"

#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Data/Economy/GoldLv.h"
#include "Data/data.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Belongings/Weapon.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GlobalStat.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/Story.h"
#include "Utilities/AppServices.h"

namespace SettingOff {

void LeaveWindow(outgame::InitUIState& screens, bool) {
  screens.window.clear();
  screens.windowInitData = {};
}

void LeaveWindowAndPage(outgame::InitUIState& screens, bool) {
  LeaveWindow(screens);
  screens.viewInitData = {};
}

FightData::Given WithParty(std::string_view partyCode, outgame::InitUIState returnState, AfterWin afterWin) {
  UserData& user = *User::userData;
  HeroList heroes = user.party->Get_HeroList(partyCode);
  // Empty places are dropped first, so that neither the average nor the loop below meets a null
  // hero.
  std::erase(heroes, nullptr);
  const auto levelOf = [&](std::string_view row) { return user.goldLv->Get_element(row)->lv; };

  FightData::Given fight;
  fight.heroCombatPower = user.combatPower->Get_HeroAverageCombatPower(heroes);
  fight.spirits = user.party->Get_SpiritAsList(partyCode);
  // One total for the whole party: each hero below carries the same figure beside a rank of its
  // own.
  const float attackPower = user.globalStat->Get_total(UserData::GlobalStat::StatType::attackPower);
  for (const auto* hero : heroes) fight.heroes.push_back({hero, user.hero->Get_element(hero)->rank, attackPower});
  fight.heroDamageLv = levelOf("damage");
  fight.heroHPLv = levelOf("hp");
  fight.heroWeaponLv = user.weapon->Get_WeaponLv();
  // A pointer into the user's stats, not a copy like the levels above, so those stats must outlive
  // the fight's use of them.
  fight.statDic = &user.globalStat->Get_StatDic();
  fight.returnSceneInfo = {"outgame", std::move(returnState)};
  if (afterWin) {
    // Set only if there is something to change; otherwise the screens return as they were given.
    // The cast is dereferenced unchecked, so the value must still hold an InitUIState.
    fight.returnSceneInfo.onCleared = [afterWin = std::move(afterWin)](Value& screens, bool isRewarded) {
      afterWin(*screens.AsMutable<outgame::InitUIState>(), isRewarded);
    };
  }
  return fight;
}

// Reads the view at the moment of the call, so it must run while the outgame scene is still there.
// mainStoryInitData counts only if that view is mainStory; elsewhere it is dropped.
outgame::InitUIState BackTo(std::string window, Value windowInitData, Value mainStoryInitData) {
  const outgame::ViewType view = outgame::ins->currentView;
  return {.view = view,
          .viewInitData = view == outgame::ViewType::mainStory ? std::move(mainStoryInitData) : Value(),
          .window = std::move(window),
          .windowInitData = std::move(windowInitData)};
}

std::function<void()> StoriesThenFight(FightData::Given fight, StoryList stories_beforeFight,
                                       std::function<void()> asItBegins) {
  // The fight data is held by a shared pointer because a std::function must be copyable and
  // toFight is copied into the story sequence. All copies lead to the same FightData.
  const auto toFight = [data = std::make_shared<FightData>(std::move(fight)), asItBegins = std::move(asItBegins)] {
    if (asItBegins) asItBegins();
    Main::ins()->ChangeScene("fight", data);
  };
  return [toFight, stories = std::move(stories_beforeFight)] {
    // Checked when the player starts, not when the function is built. One unseen story is enough
    // to send the whole list, and toFight goes along as what follows it.
    if (User::userData->story->Get_AllStoryViewed(stories)) return toFight();
    Main::ins()->ChangeScene("story", *story_InitializeData::BuildStorySequenceData(stories, toFight, false));
  };
}

// True means that the start is off and the player has been told, so the caller only has to return.
bool NobodyGoes(std::string_view partyCode) {
  if (!User::userData->party->Get_HeroList(partyCode).empty()) return false;
  outgame::Ui().toast->Print_LanguageCode("stage_needHeroes");
  return true;
}

void Now(const std::function<void()>& start) {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  start();
}

// Full is measured against maxPartyCount. A full party starts at once through Now, with its sound;
// otherwise `start` is handed to the warning as its OK action, and nothing starts here.
void AskIfNotFull(std::string_view partyCode, std::function<void()> start) {
  if (User::userData->party->Get_HeroIsFulled(partyCode, UserData::Party::maxPartyCount)) return Now(start);
  outgame::Ui().selector->Show_Warning({.text_code = "canAddHeroes", .action_ok = std::move(start)});
}

}  // namespace SettingOff
