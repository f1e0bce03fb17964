/*
 * Opens the tab that was asked for and keeps a notice on each tab where something can be bought.
 * Set_refreshers names the user data that can change an answer, and OnChanged asks for all five
 * answers again whichever of them has changed.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade.h"

#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Belongings/Pet.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GoldLv.h"
#include "User/Growth/MiningLv.h"
#include "User/Stages/MiningStage.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_window_upgrade, Observer_MultiRefresher, tab, obj_notice_goldLv, obj_notice_miningLv,
         obj_notice_pet, obj_notice_cream, obj_notice_collection);

void outgame_ui_window_upgrade::Initialize(const Value& value) {
  // The flag is passed on before it is set, so Open_Given gets false on the first call and true on
  // each later one.
  tab->Open_Given(value, initialized);
  initialized = true;
}

void outgame_ui_window_upgrade::Set_refreshers() {
  UserData& user = *User::userData;
  // A notice added to OnChanged needs its source in this list as well, or it would keep its old
  // look until something else changes.
  refreshers = {&user.goldLv->OnAnyElementChanged,     &user.bigCurrency->gold()->OnChanged,
                &user.miningStage->OnChanged,          &user.miningLv->OnAnyElementChanged,
                &user.collection->OnAnyElementChanged, &user.pet->OnAnyElementChanged,
                &user.currency->OnAnyElementChanged,   &user.creamSkin->OnChanged};
}

void outgame_ui_window_upgrade::OnChanged() {
  UserData& user = *User::userData;
  ui_dot::Show(*obj_notice_goldLv, user.goldLv->Get_AnyElement_CanUpgradeAndHasGold(), false);
  ui_dot::Show(*obj_notice_miningLv, user.miningLv->Get_AnyElement_CanUpgrade(), false);
  obj_notice_collection->SetActive(user.collection->Get_AnyElement_CanUpgrade());
  ui_dot::Show(*obj_notice_pet, user.pet->Get_hasNewOrCanUpgrade(), user.pet->Get_hasNew());
  ui_dot::Show(*obj_notice_cream, user.creamSkin->Get_CanUpgradeAnySkin(), false);
}
