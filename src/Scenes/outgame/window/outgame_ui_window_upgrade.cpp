/*
 * Runs the upgrade window, where a tab picks the page and a mark for each of five branches tells
 * that something there can be upgraded. `Set_refreshers` names the parts of the user's data to
 * watch, and `OnChanged` asks them anew and switches the marks, whichever part has changed.
 */
#include "Scenes/outgame/window/outgame_ui_window_upgrade.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/NotOpenYet.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Pet.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GoldLv.h"
#include "User/Growth/MiningLv.h"
#include "User/Stages/MiningStage.h"
#include "Utilities/Widgets/ui_global_tab.h"

using Window = outgame_ui_window_upgrade;

REGISTER_CLASS(outgame_ui_window_upgrade);
void Window::Describe(Class<Window>& c) {
  c.Base<Observer_MultiRefresher>();
  c.Field("tab", &Window::tab);
  c.Field("obj_notice_goldLv", &Window::obj_notice_goldLv);
  c.Field("obj_notice_miningLv", &Window::obj_notice_miningLv);
  c.Field("obj_notice_pet", &Window::obj_notice_pet);
  c.Field("obj_notice_cream", &Window::obj_notice_cream);
  c.Field("obj_notice_collection", &Window::obj_notice_collection);
  c.Method("On_Esc", &Window::On_Esc);
}

void Window::Created() { tab->turnsAway = NotOpenYet::TurnsAwayFromPage; }

void Window::Initialize(const Value& value) {
  // `initialized` is false at the first opening and true at later ones, so the tab can tell a
  // fresh window from one that is opened again.
  tab->Open_Given(value, initialized);
  initialized = true;
}

void Window::Set_refreshers() {
  UserData& user = *User::userData;
  // Gold is watched beside the levels because the goldLv mark also asks whether there is gold
  // enough. A mark that reads other data needs its source in this list, or it goes stale.
  refreshers = {&user.goldLv->OnAnyElementChanged,     &user.bigCurrency->gold()->OnChanged,
                &user.miningStage->OnChanged,          &user.miningLv->OnAnyElementChanged,
                &user.collection->OnAnyElementChanged, &user.pet->OnAnyElementChanged,
                &user.currency->OnAnyElementChanged,   &user.creamSkin->OnChanged};
}

void Window::OnChanged() {
  UserData& user = *User::userData;
  obj_notice_goldLv->SetActive(user.goldLv->Get_AnyElement_CanUpgradeAndHasGold());
  obj_notice_miningLv->SetActive(user.miningLv->Get_AnyElement_CanUpgrade());
  obj_notice_collection->SetActive(user.collection->Get_AnyElement_CanUpgrade());
  obj_notice_pet->SetActive(user.pet->Get_hasNewOrCanUpgrade());
  obj_notice_cream->SetActive(user.creamSkin->Get_CanUpgradeAnySkin());
}
