/*
 * Dresses the gacha banner for a running event or for none, and opens the gacha view from it.
 * OnChanged redraws it whenever the event, the event currency or the skins report a change.
 */
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Currency.h"
#include "User/Shop/API.h"
#include "Utilities/Widgets/Pulses.h"

namespace {
using EventStatus = MainController_serverAPI::EventStatus;
}

DESCRIBE(outgame_ui_view_home_gachaBanner, Observer_MultiRefresher, panel_isEvent, panel_noEvent, obj_notice_freeGacha,
         obj_eventCurrency, obj_notice_eventStore, OnClick_banner, OnClick_Currency);

void outgame_ui_view_home_gachaBanner::Set_refreshers() {
  UserData& user = *User::userData;
  // Addresses inside the user's data, so userData must be set before this runs.
  refreshers = {&EventStatus::OnEventStatusChanged, &user.api->eventState.OnChanged,
                &user.currency->Get_element("normal_event")->OnChanged, &user.skin->OnAnyElementChanged,
                &user.skin->OnFreeGachaStateChanged};
}

void outgame_ui_view_home_gachaBanner::OnChanged() {
  UserData::Skin& skins = *User::userData->skin;
  const bool isEventOn = EventStatus::isEventOn();
  obj_notice_freeGacha->SetActive(skins.Get_FreeGachaEnabled());
  panel_isEvent->SetActive(isEventOn);
  panel_noEvent->SetActive(!isEventOn);
  obj_eventCurrency->SetActive(isEventOn);
  // The store is searched only while an event is on, so the event's style is not asked for
  // otherwise.
  ui_dot::Show(*obj_notice_eventStore, isEventOn && skins.Get_CanBuyAnyEventSkin(EventStatus::currentEventSkinStyle()),
               false);
}

void outgame_ui_view_home_gachaBanner::OnClick_banner() { outgame::ins->Swap_View(outgame::ViewType::gacha, "gacha"); }

// Leads to the same view as the banner; only the second argument differs.
void outgame_ui_view_home_gachaBanner::OnClick_Currency() {
  outgame::ins->Swap_View(outgame::ViewType::gacha, "eventStore");
}
