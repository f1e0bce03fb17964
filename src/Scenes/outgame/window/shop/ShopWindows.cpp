#include "Scenes/outgame/window/shop/ShopWindows.h"

#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"
#include "User/Economy/Stamina.h"
#include "User/Shop/API.h"
#include "User/Shop/IAP.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_window_shop, Observer_MultiRefresher, tab);

void outgame_ui_window_shop::Initialize(const Value& value) {
  tab->Open_Given(value, initialized);
  initialized = true;
}

void outgame_ui_window_shop::Disabled() {
  Observer_MultiRefresher::Disabled();
  initialized = false;
}

DESCRIBE(outgame_ui_window_currency, outgame_ui_window_shop, obj_notice_gem, obj_notice_stamina);

void outgame_ui_window_currency::Set_refreshers() {
  refreshers = {&User::userData->iap->OnChanged, &User::userData->stamina->OnChanged};
}

void outgame_ui_window_currency::OnChanged() {
  obj_notice_gem->SetActive(User::userData->iap->Can_Receive_package_gem());
  obj_notice_stamina->SetActive(User::userData->api->Get_isPurchasedUser() && User::userData->stamina->Can_Add_Free());
}
