#include "Scenes/outgame/view/town/outgame_ui_view_townSkin_info.h"

#include <algorithm>

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/ui_skinElement.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Town/Town.h"
#include "User/Town/TownBackground.h"
#include "Utilities/AppServices.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Widgets/ui_button.h"

using SkinPanel = outgame_ui_view_townSkin_info_skin;

namespace {

const std::string& GlobalText(std::string_view code) { return data_language::Get_element("global", code); }

template <class Row>
void ShowIfItIs(Observer_MultiRefresher_PrefabElement<Row>& panel, const DataElement_Json* element) {
  const auto* row = dynamic_cast<const Row*>(element);
  panel.GetNode().SetActive(row != nullptr);
  if (row) panel.Initialize(Value(row));
}

}  // namespace

DESCRIBE(outgame_ui_view_townSkin_info_skin, Observer_MultiRefresher, skinElement, text_name, text_info, text_stat,
         text_stat_perLv, text_upgrade, text_currency, text_setup, text_setupAmount, img_currency, button_upgrade,
         button_setup, tutorial_buttons, tutorial_stats, OnClick_upgrade, OnClick_setup);

void SkinPanel::ShowCell(PrefabInstantiator& cell, const data_skin_element_playable& skin) {
  const int lv = User::userData->skin->Get_element(&skin)->lv;
  cell.Instantiate(ui_skinElement::InitData{.icon = skin.icon(),
                                            .styleIcon = skin.styleIcon(),
                                            .info = skin.ToString_LvInfo(lv),
                                            .rankInfo = &skin.rankInfo()});
}

bool SkinPanel::IsFacilityInUse(const data_skin_element& skin) {
  return skin.category() == data_skin_element::Category::facility &&
         User::userData->town->facility.Get_Skin(skin.skinType) == &skin;
}

bool SkinPanel::IsLocked() const { return userSkin->Get_state() == user_element::Skin::State::locked; }

void SkinPanel::Set_refreshers() {
  UserData& user = *User::userData;
  userSkin = user.skin->Get_element(myData());
  refreshers = {&userSkin->OnChanged, &user.town->OnChanged,
                &user.currency->Get_element(myData()->currency())->OnChanged, &ColorPalette::OnChanged};
}

void SkinPanel::OnChanged() {
  const data_skin_element_playable& row = *myData();
  const bool isMax = userSkin->Get_state() == user_element::Skin::State::max;
  userSkin->Set_Confirmed();
  text_name->SetText(row.ToString_name());
  text_info->SetText(row.ToString_info());
  ShowCell(skinElement, row);
  text_stat->SetText(row.ToString_statInfo(IsLocked() ? 1 : userSkin->lv));
  text_stat_perLv->SetText(Concat("(", isMax ? GlobalText("isMaxLv") : row.ToString_statInfo_perLv(), ")"));
  button_upgrade->GetNode().SetActive(!isMax);
  DrawUpgrade();
  DrawSetup();
}

void SkinPanel::DrawUpgrade() {
  const CurrencyAmount price = myData()->Get_BasePrice();
  const bool addsOne = IsLocked() || myData()->category() == data_skin_element::Category::furniture;
  Offers::ShowPayable(*button_upgrade, userSkin->Can_Upgrade(1), price.first->name);
  text_upgrade->SetText(GlobalText(addsOne ? "upgrade_add" : "upgrade_lvUp"));
  img_currency->SetSprite(price.first->icon());
  text_currency->SetText(Concat(price.second));
  const Color ink = Offers::PriceColor(User::userData->currency->Can_Use(price));
  text_upgrade->SetColor(Offers::ButtonInk(button_upgrade->interactable));
  text_currency->SetColor(ink);
}

void SkinPanel::DrawSetup() {
  const auto* furniture = IsLocked() ? nullptr : dynamic_cast<const data_skin_element_furniture*>(myData());
  bool isUsedUp = !IsLocked() && IsFacilityInUse(*myData());
  text_setupAmount->GetNode().SetActive(furniture != nullptr);
  if (furniture) {
    const int placed = User::userData->town->furniture.Get_setupAmount(furniture);
    const float most = furniture->Get_maxSetupAmount(userSkin->lv);
    text_setupAmount->SetText(Format("({0}/{1})", placed, most));
    isUsedUp = most <= static_cast<float>(placed);
  }
  button_setup->interactable = !isUsedUp;
  text_setup->SetText(GlobalText(IsLocked() ? "preview" : isUsedUp ? "setupFurniture_done" : "setupFurniture"));
  text_setup->SetColor(Offers::ButtonInk(!isUsedUp));
  text_setupAmount->SetColor(Offers::ButtonInk(!isUsedUp));
}

void SkinPanel::OnClick_upgrade() {
  if (!userSkin->Can_Upgrade(1)) return;
  outgame_ui_selector& selector = *outgame::Ui().selector;
  if (myData()->maxLv > 1) {
    selector.Open("townSkinMultiCraft", myData());
    return;
  }
  const auto raise = [row = myData()] {
    const auto result = User::userData->skin->Get_element(row)->Upgrade(1, false);
    if (result) outgame::Ui().popup->Add(outgame_ui_popup_skinUpgrade_InitData(*result));
  };
  selector.Try_Show_Working({.type = outgame_ui_selector_working_Type::skin_town, .action_onFinished = raise});
}

void SkinPanel::OnClick_setup() {
  if (IsLocked()) return outgame::ins->skinPreview->Show(myData());
  town& street = *outgame::ins->town;
  if (const auto* facility = dynamic_cast<const data_skin_element_facility*>(myData())) {
    street.Set_Mode(town::ModeSetting_facility_changing(facility));
  } else {
    street.Set_Mode(town::ModeSetting_furniture_adding(dynamic_cast<const data_skin_element_furniture*>(myData())));
  }
  outgame::ins->Swap_View(outgame::ViewType::townEditor);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
}

DESCRIBE(outgame_ui_view_townSkin_info_background, Observer_MultiRefresher, text_name, text_info, text_fillRate,
         img_icon, img_styleIcon, img_fill, img_fill_styleIcon, obj_isLocked, obj_isUnlocked, button_equip,
         OnClick_Equip);

void outgame_ui_view_townSkin_info_background::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.skin->OnAnyElementChanged, &user.town->OnChanged,
                &user.townBackground->Get_element(myData())->OnChanged};
}

void outgame_ui_view_townSkin_info_background::OnChanged() {
  const data_townBackground_element& row = *myData();
  const auto& progress = *User::userData->townBackground->Get_element(&row);
  text_name->SetText(row.ToString_name());
  text_info->SetText(row.ToString_info());
  img_icon->SetSprite(row.icon());
  img_styleIcon->SetSprite(row.styleIcon());

  const bool isUnlocked = progress.Get_IsUnlocked();
  obj_isUnlocked->SetActive(isUnlocked);
  obj_isLocked->SetActive(!isUnlocked);
  button_equip->interactable = User::userData->town->Get_CurrentBackground() != &row;
  if (isUnlocked) return;
  img_fill->SetFillAmount(progress.Get_CurrentPointFillRate());
  img_fill_styleIcon->SetSprite(row.styleIcon());
  text_fillRate->SetText(Concat(progress.Get_CurrentPoint(), "/", row.needPoints));
}

void outgame_ui_view_townSkin_info_background::OnClick_Equip() {
  if (!User::userData->townBackground->Get_element(myData())->Get_IsUnlocked()) return;
  outgame::ins->town->background->ChangeBackGround(myData());
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  outgame::Ui().toast->Print_LanguageCode("townBackground_changed");
}

DESCRIBE(outgame_ui_view_townSkin_info, Component, skin, background, obj_nothing);

void outgame_ui_view_townSkin_info::Show(const DataElement_Json* element) {
  ShowIfItIs(*skin, element);
  ShowIfItIs(*background, element);
  obj_nothing->SetActive(!element);
}
