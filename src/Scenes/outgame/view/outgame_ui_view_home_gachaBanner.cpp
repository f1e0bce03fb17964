#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/outgame_ui_view_home.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Currency.h"
#include "User/Shop/API.h"

namespace {
using EventStatus = MainController_serverAPI::EventStatus;
}

REGISTER_CLASS(outgame_ui_view_home_gachaBanner);
void outgame_ui_view_home_gachaBanner::Describe(Class<outgame_ui_view_home_gachaBanner>& c) {
  c.Base<Observer_MultiRefresher>();
  c.Field("panel_isEvent", &outgame_ui_view_home_gachaBanner::panel_isEvent);
  c.Field("panel_noEvent", &outgame_ui_view_home_gachaBanner::panel_noEvent);
  c.Field("obj_notice_freeGacha", &outgame_ui_view_home_gachaBanner::obj_notice_freeGacha);
  c.Field("obj_eventCurrency", &outgame_ui_view_home_gachaBanner::obj_eventCurrency);
  c.Field("obj_notice_eventStore", &outgame_ui_view_home_gachaBanner::obj_notice_eventStore);
  c.Method("OnClick_banner", &outgame_ui_view_home_gachaBanner::OnClick_banner);
  c.Method("OnClick_Currency", &outgame_ui_view_home_gachaBanner::OnClick_Currency);
}

void outgame_ui_view_home_gachaBanner::Set_refreshers() {
  UserData& user = *User::userData;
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
  obj_notice_eventStore->SetActive(isEventOn && skins.Get_CanBuyAnyEventSkin(EventStatus::currentEventSkinStyle()));
}

void outgame_ui_view_home_gachaBanner::OnClick_banner() { outgame::ins->Swap_View(outgame::ViewType::gacha, "gacha"); }

void outgame_ui_view_home_gachaBanner::OnClick_Currency() {
  outgame::ins->Swap_View(outgame::ViewType::gacha, "eventStore");
}
