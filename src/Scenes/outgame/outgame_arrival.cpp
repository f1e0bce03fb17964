// What happens when the player arrives: the intro, the news, whatever is due, and the screens to come back to.

#include "Data/Language/Language.h"
#include "Data/Stages/OneTimeStage.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Pet.h"
#include "User/Belongings/Weapon.h"
#include "User/Progress/Task.h"
#include "User/Stages/MazeStage.h"
#include "User/Stages/OneTimeStage.h"
#include "User/Stages/Stage.h"

namespace {

// The reward goes through ShowReward, which adds to this same popup layer, so it is added ahead of
// the heroes who brought it.
void AnnounceHeroes(UserData& userData, outgame_ui_popup& popup) {
  auto joined = userData.hero->Check_NewHeroes();
  if (joined.reward) {
    joined.reward->effects.push_back(data_language::Get_element("label", "popup.joined"));
    outgame::ins->ShowReward(*joined.reward);
  }
  for (const auto* hero : joined.newHeroes) popup.Add(outgame_ui_popup_newHero_InitData(hero));
}

void AnnounceWeapon(const UserData::Weapon& weapon, outgame_ui_popup& popup) {
  if (!weapon.Get_WeaponLv_needCheck()) return;
  // The floor just cleared is one below the current level: at level 5 the table is asked for floor
  // 4, and the popup names floor 4. A floor without an entry, or without heroes' weapons to
  // unlock, gets the second popup alone.
  const int floor = weapon.Get_WeaponLv() - 1;
  const auto* info = data::weaponStage().floorInfoDic.Find(floor);
  if (info && !info->unlockWeaponHero_raw.empty())
    popup.Add(outgame_ui_popup_newWeapon_InitData(info->unlockWeaponHero_raw));
  popup.Add(outgame_ui_popup_weaponStageCleared_InitData(floor));
}

void AnnounceCollections(UserData::Collection& collections, outgame_ui_popup& popup) {
  for (const auto* row : collections.Check_NewCollection()) popup.Add(outgame_ui_popup_collection_InitData(row, false));
}

// Keeps Reopen from bringing back the window of a stage that is cleared or can't be found. Windows
// of other names are never held back.
bool IsOverAndDone(const outgame::InitUIState& state) {
  if (state.window != "oneTimeStage") return false;
  const auto* stage = User::userData->oneTimeStage->Get_element(state.windowInitData.As<data_oneTimeStage_element>());
  return !stage || stage->cleared;
}

}  // namespace

// Each stage waits for the one before: intro, earnings, popups, tutorial, promotions, then the
// screens to come back to. The value is taken as a copy because the routine outlives its caller,
// and `state` further down points into it.
Routine outgame::IE_Initialize(Value value) {
  const bool isFirstShow = value.As<InitState>() == InitState::isFirstShow;
  ui->PlayAnimation(isFirstShow);
  // Only the long intro is waited for; after the normal one's start the news may come while it
  // still plays.
  if (isFirstShow) co_await Until([this] { return !ui->isPlaying; });
  co_await EarningsAreIn();

  if (User::userData->stage->Get_stageFloor_AllDone())
    User::userData->task->Set_Once(UserData::Task::Type::custom, "s1Cleared");
  AnnounceNews();
  // Remembered before the wait, since afterwards the layer is empty and couldn't tell whether
  // anything had been shown.
  const bool hasPopup = ui->popup->HasAnyData();
  co_await Until([this] { return !ui->popup->HasAnyData(); });
  if (hasPopup) ui->earnings->SendLuggage();
  // SendLuggage may just have set off new earnings, so the tutorial waits for those as well.
  co_await EarningsAreIn();

  ui->tutorial->SearchAndPlay();
  const bool hasTutorial = ui->tutorial->isSearchAndPlaying();
  if (hasTutorial) ui->earnings->SendLuggage();  // A lesson may speak of it.
  // A tutorial leaves its window open to be tried at once, and no panel should come between.
  if (hasTutorial) co_await Until([this] { return !ui->tutorial->isSearchAndPlaying() && !ui->window->Shown(); });

  ui->advertise->SearchAndPlay();
  co_await NextFrame();
  co_await NextFrame();

  const auto* state = value.As<InitUIState>();
  // `state` is null when the value holds something else, such as an InitState. After a popup or a
  // tutorial the player stays where that led, and the old screens are not reopened.
  if (state && !hasPopup && !hasTutorial) Reopen(*state);
  ui->earnings->SendLuggage();
}

// Nothing may lie over the gold that the player has come back for. Who has gone elsewhere meanwhile isn't called back.
Routine outgame::EarningsAreIn() {
  // With nothing on its way the routine goes on at once, wherever the player is. Being at home
  // matters only once there was something to wait for.
  if (!ui->earnings->IsBringing()) co_return;
  co_await Until([this] { return !ui->earnings->IsBringing() && IsAtHome(); });
}

void outgame::AnnounceNews() {
  UserData& userData = *User::userData;
  outgame_ui_popup& popup = *ui->popup;

  for (const auto* food : userData.food->Check_NewElement()) popup.Add(outgame_ui_popup_newFood_InitData(food));
  AnnounceHeroes(userData, popup);
  for (const auto* pet : userData.pet->Check_NewPets()) popup.Add(outgame_ui_popup_petFound_InitData(pet));
  AnnounceWeapon(*userData.weapon, popup);
  AnnounceCollections(*userData.collection, popup);
  // An unset spirit and an empty name both mean that there is nothing to announce.
  if (const auto& spirit = userData.mazeStage->unlockedSpirit; spirit && !spirit->empty()) {
    popup.Add(outgame_ui_popup_spiritUnlocked_InitData(*spirit));
  }
}

void outgame::Reopen(const InitUIState& state) {
  if (state.view) Swap_View(*state.view, state.viewInitData);
  if (!state.window.empty() && !IsOverAndDone(state)) ui->window->Open(state.window, state.windowInitData);
  // Opened after the window, because each Open rearranges the two layers: the window puts the
  // overlay window beneath itself, and this call lifts it back on top.
  if (!state.overlayWindow.empty()) ui->overlayWindow->Open(state.overlayWindow, state.overlayWindowInitData);
}
