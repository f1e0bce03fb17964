/*
 * Runs the first season's map, with its stages, the daily stage, the boss and the weapon stage.
 * The map gathers its stage markers once and hands each its data row at every Initialize. The
 * markers are observers: Set_refreshers names the user data to watch, OnChanged redraws from it,
 * and OnClick opens a window if the thing is unlocked. Some markers keep what Set_refreshers or
 * OnChanged found for later use, so those have to run before a click.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s1.h"

#include "App/Main.h"
#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Data/Stages/Daily.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/stage/StageGuest.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Weapon.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "User/Stages/DailyStage.h"
#include "User/Stages/OneTimeStage.h"
#include "User/Stages/Stage.h"
#include "Utilities/Widgets/Dressing.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

// Stages and the weapon stage share this, so both are measured against the average power of the
// heroes and not that of a single one.
void DrawAgainstAllHeroes(int monsterLv, engine::Text& text, engine::Image& image) {
  ui_monsterCombatPower::Draw(monsterLv, User::userData->combatPower->Get_HeroAverageCombatPower(), text, image);
}

}  // namespace

DESCRIBE(outgame_ui_view_mainStory_s1, Component, stages_parent, tutorial_stage_000, OnClick_show_debug);

// The guests rise from behind the table one after the other.
void outgame_ui_view_mainStory_s1::Created() {
  constexpr float kSecondsApart = 0.02f;
  for (const auto& seat : stages_parent->Children()) {
    // Everything below one seat gets the same delay, by the seat's place among its siblings: the
    // seat with index 5 starts 0.1 seconds after the one with index 0. Inactive guests are
    // included, so they have their delay when they appear later.
    for (ui_entrance* guest : seat->GetAllBelow<ui_entrance>(Inactive::Include))
      guest->delay = kSecondsApart * static_cast<float>(seat->SiblingIndex());
  }
}

void outgame_ui_view_mainStory_s1::Initialize(const Value&) {
  // Gathered on the first opening only; later ones reuse the list and just hand out the rows
  // again.
  if (_stages.empty()) {
    stages_parent->Visit(
        [this](Node& node) {
          if (auto* marker = node.Get<outgame_ui_view_mainStory_s1_stage>()) _stages.emplace_back(marker);
        },
        Inactive::Include);
  }
  for (const auto& marker : _stages) {
    // The cast reaches the interface's Initialize, which takes a value. The marker's class has
    // another without arguments, which reads the row through myData().
    static_cast<IPrefabInitializable&>(*marker).Initialize(data::stage().Get_element(marker->stageCode()));
  }
}

void outgame_ui_view_mainStory_s1::OnClick_show_debug() { Main::ins()->ChangeScene("fightdebug"); }

DESCRIBE(outgame_ui_view_mainStory_s1_stage, Observer_MultiRefresher, obj_locked, obj_open, obj_notice, obj_namePlate,
         obj_combatPower, obj_nextFloorLocked, img_icon, img_combatPower, img_place, img_guests, text_stageFloor,
         text_unlockStageFloor, text_combatPower, OnClick);

void outgame_ui_view_mainStory_s1_stage::Set_refreshers() {
  // OnChanged uses userStage without a test, and Initialize calls OnChanged, so this has to run
  // before either. It needs myData() to be there already.
  userStage = User::userData->stage->Get_element(myData());
  refreshers = {&userStage->OnChanged};
}

void outgame_ui_view_mainStory_s1_stage::Initialize() {
  img_icon->SetSprite(myData()->rewardCurrency()->icon());
  img_place->SetSprite(myData()->illust());
  for (const auto& guest : img_guests) guest->SetSprite(GuestOf(*myData()));
  // Floor 0 is the first floor, and its task is what a closed stage is waiting for. OnClick takes
  // its refusal from the same floor.
  text_unlockStageFloor->SetText(UserData::Task::Get_Language_Short(myData()->Get_FloorInfo(0)->unlockTask));
  // What is set above doesn't depend on progress; this draws the rest at once, without waiting for
  // a change in the user's data.
  OnChanged();
}

void outgame_ui_view_mainStory_s1_stage::OnChanged() {
  // Kept for OnClick, which goes by the state last drawn.
  isOpen = userStage->Get_isUnlocked();
  obj_locked->SetActive(!isOpen);
  obj_open->SetActive(isOpen);
  obj_notice->SetActive(isOpen && userStage->Get_HasQuestTarget());
  // A closed stage has no floor to show, so the fields below keep their old contents.
  if (!isOpen) return;

  const StageFloorPair next = userStage->Get_LatestStageFloor();
  text_stageFloor->SetText(next.ToString_info());
  const bool isDone = User::userData->stage->Get_stageFloor_isDone(next);
  // If even the latest floor is done, nothing is left to announce: the name plate goes and the
  // floor's strength isn't looked up.
  obj_namePlate->SetActive(!isDone);
  if (isDone) return;

  const FloorInfo& floor = *next.Get_floorInfo();
  // An open stage can still have a closed next floor, since each floor has its own task and
  // progress. Exactly one of the two objects below is shown: the strength of the monsters, or the
  // lock.
  const bool isNextOpen = User::userData->task->Get_isCleared(floor.unlockTask, floor.unlockProgress);
  obj_combatPower->SetActive(isNextOpen);
  obj_nextFloorLocked->SetActive(!isNextOpen);
  if (isNextOpen) DrawAgainstAllHeroes(floor.monsterLv, *text_combatPower, *img_combatPower);
}

void outgame_ui_view_mainStory_s1_stage::OnClick() {
  if (!isOpen) return GetNode().Get<ui_button>()->Refuse(Offers::NotYet(*myData()->Get_FloorInfo(0)));
  outgame::Ui().window->Open("stage", myData());
}

DESCRIBE(outgame_ui_view_mainStory_s1_dailyStage, Observer_MultiRefresher, obj_locked, obj_open, text_unlockStageFloor,
         OnClick);

void outgame_ui_view_mainStory_s1_dailyStage::Set_refreshers() {
  refreshers = {&User::userData->dailyStage->OnChanged, &User::userData->stage->OnAnyElementChanged};
}

void outgame_ui_view_mainStory_s1_dailyStage::OnChanged() {
  const data_dailyStage& daily = data::dailyStage();
  // Kept for OnClick. The text is written only while the stage is closed.
  isOpen = User::userData->task->Get_isCleared(daily.Get_unlockTask(), daily.Get_unlockProgress());
  if (!isOpen) text_unlockStageFloor->SetText(UserData::Task::Get_Language_Short(daily.Get_unlockTask()));
  obj_locked->SetActive(!isOpen);
  obj_open->SetActive(isOpen);
}

void outgame_ui_view_mainStory_s1_dailyStage::OnClick() {
  if (!isOpen) return GetNode().Get<ui_button>()->Refuse(Offers::NotYet("dailyStage"));
  outgame::Ui().window->Open("dailyStage");
}

DESCRIBE(outgame_ui_view_mainStory_s1_s1Boss, Observer_MultiRefresher, obj_enabled, obj_locked, obj_open, obj_notice,
         text_unlockStageFloor, OnClick);

void outgame_ui_view_mainStory_s1_s1Boss::Set_refreshers() {
  // OnChanged and OnClick use both pointers without a test, so the row has to exist and this has
  // to run first.
  stage = data::oneTimeStage().Get_element(stageCode());
  userStage = User::userData->oneTimeStage->Get_element(stage);
  // Any change to a stage redraws the boss too, so that its lock can open without a change to its
  // own record.
  refreshers = {&userStage->OnChanged, &User::userData->stage->OnAnyElementChanged};
}

void outgame_ui_view_mainStory_s1_s1Boss::OnChanged() {
  text_unlockStageFloor->SetText(UserData::Task::Get_Language_Short(stage->unlockTask));
  obj_enabled->SetActive(!userStage->cleared);
  // Once the boss is beaten the whole marker is off, and what lies below is left as it was.
  if (userStage->cleared) return;

  obj_open->SetActive(userStage->Get_isUnlocked());
  obj_locked->SetActive(!userStage->Get_isUnlocked());
  obj_notice->SetActive(false);
}

void outgame_ui_view_mainStory_s1_s1Boss::OnClick() {
  // Tested before the lock, so a beaten boss neither opens a window nor gives a reason.
  if (userStage->cleared) return;
  if (!userStage->Get_isUnlocked()) return GetNode().Get<ui_button>()->Refuse(Offers::NotYet(*stage));
  outgame::Ui().window->Open("oneTimeStage", stage);
}

DESCRIBE(outgame_ui_view_mainStory_s1_weapon, Observer_MultiRefresher, obj_enabled, obj_notice, obj_namePlate,
         obj_combatPower, obj_nextFloorLocked, img_combatPower, text_pageText, text_combatPower, OnClick);

void outgame_ui_view_mainStory_s1_weapon::Set_refreshers() {
  // The level decides which floor is shown; the tasks are watched so that the marker can appear
  // when one of them is cleared.
  refreshers = {&User::userData->weapon->onWeaponLvChanged, &User::userData->task->OnAnyElementChanged};
}

void outgame_ui_view_mainStory_s1_weapon::OnChanged() {
  const UserData::Weapon& weapon = *User::userData->weapon;
  const bool isUnlocked = weapon.Get_isWeaponStageUnlocked();
  obj_enabled->SetActive(isUnlocked);
  obj_notice->SetActive(isUnlocked && weapon.Get_HasQuestTarget());
  if (!isUnlocked) return;

  const int lv = weapon.Get_WeaponLv();
  // The weapon's level is also the key of the floor to play next, and maxFloor is still a valid
  // key. With a maxFloor of 9, level 9 shows its plate and level 10 hides it.
  obj_namePlate->SetActive(lv <= data::weaponStage().maxFloor);
  if (lv > data::weaponStage().maxFloor) return;

  // Keys start one lower than the number shown: level 3 is written as 4, while the strength below
  // comes from entry 3. An entry has to exist for each level up to maxFloor that the player can
  // reach.
  text_pageText->SetText(Format(data_language::Get_element("global", "weaponStageFloor_25p"), lv + 1));
  obj_combatPower->SetActive(true);
  obj_nextFloorLocked->SetActive(false);
  DrawAgainstAllHeroes(data::weaponStage().floorInfoDic.Find(lv)->monsterLv, *text_combatPower, *img_combatPower);
}

void outgame_ui_view_mainStory_s1_weapon::OnClick() {
  // A locked weapon stage gives no reason for refusing, as its marker is switched off anyway. The
  // unlock is asked for afresh here and not kept from OnChanged.
  if (User::userData->weapon->Get_isWeaponStageUnlocked()) outgame::Ui().overlayWindow->Open("weaponStage");
}
