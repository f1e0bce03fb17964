#include "Scenes/outgame/view/town/outgame_ui_view_townSkin.h"

#include <algorithm>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/town/outgame_ui_view_townSkin_info.h"
#include "Scenes/town/town.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Town/Town.h"
#include "User/Town/TownBackground.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

using SkinCategory = data_skin_element::Category;

constexpr struct {
  SkinCategory category;
  std::string_view skinType;
} kSkinPages[] = {
    {SkinCategory::facility, "cook"}, {SkinCategory::furniture, "front"}, {SkinCategory::furniture, "back"}};

// -1 for a skin that is not the town's.
int Get_pageByElement(const data_skin_element& skin) {
  for (int page = 0; page < std::ssize(kSkinPages); ++page) {
    if (kSkinPages[page].category == skin.category() && kSkinPages[page].skinType == skin.skinType) return page;
  }
  return -1;
}

bool Lists(const data_skin_container::List& skins, const DataElement_Json* row) {
  return std::ranges::find(skins, row) != skins.end();
}

outgame_ui_view_townSkin& CatalogueOf(const Component& part) {
  return *part.GetNode().GetAbove<outgame_ui_view_townSkin>();
}

}  // namespace

DESCRIBE(outgame_ui_view_townSkin, Component, clip_onOpenPage, parent_buttons, parent_pages, info, styleFilter,
         tutorial_edit, tutorial_pageBound, OnClick_Gacha, OnClick_Edit, On_Esc);

data_skin_container::List outgame_ui_view_townSkin::SkinsOf(int page) {
  return data::skin().Get_SkinList(kSkinPages[page].category, kSkinPages[page].skinType,
                                   User::userData->skin->styleFilter);
}

const std::vector<Ref<ui_button_selectable_tab>>& outgame_ui_view_townSkin::buttons() {
  if (!_buttons.empty()) return _buttons;
  for (auto* tab : parent_buttons->GetAllBelow<ui_button_selectable_tab>(Inactive::Include)) {
    tab->OnClick.Add(this, [this, page = static_cast<int>(_buttons.size())] { Open_Page(page, true); });
    _buttons.emplace_back(tab);
  }
  return _buttons;
}

void outgame_ui_view_townSkin::Initialize(const Value& value) {
  if (const auto* skin = value.As<data_skin_element>()) return Open_Page(skin, false);
  currentObject ? Show(currentPage, currentObject, false) : Open_Page(currentPage, false);
}

void outgame_ui_view_townSkin::Open_Page(const data_skin_element* element, bool playSfx) {
  Show(Get_pageByElement(*element), element, playSfx);
}

void outgame_ui_view_townSkin::Open_Page(const data_townBackground_element* element, bool playSfx) {
  Show(kBackgroundPage, element, playSfx);
}

void outgame_ui_view_townSkin::Open_Page(int page, bool playSfx) {
  UserData::Town& layout = *User::userData->town;
  if (page >= kBackgroundPage) return Open_Page(layout.Get_CurrentBackground(), playSfx);

  const data_skin_container::List skins = SkinsOf(page);
  const bool isFacility = kSkinPages[page].category == SkinCategory::facility;
  const data_skin_element* inUse = isFacility ? layout.facility.Get_Skin(kSkinPages[page].skinType) : nullptr;
  Show(page, Lists(skins, inUse) ? inUse : skins.empty() ? nullptr : skins.front(), playSfx);
}

void outgame_ui_view_townSkin::Show(int page, const DataElement_Json* element, bool playSfx) {
  if (playSfx) Main::ins()->Sound->Play_SFX(clip_onOpenPage);
  currentPage = page;
  currentObject = element;
  styleFilter->SetActive(page != kBackgroundPage);
  for (int index = 0; index < std::ssize(buttons()); ++index) {
    buttons()[index]->selected = index == page;
    parent_pages->Child(index).SetActive(index == page);
  }
  // The page that has just been shown may have chosen another.
  info->Show(currentObject);
  OnChangedPage.Invoke();
}

void outgame_ui_view_townSkin::OnClick_Gacha() { outgame::Ui().window->Open("shop", "others"); }

void outgame_ui_view_townSkin::OnClick_Edit() {
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  outgame::ins->town->Set_Mode(town::ModeSetting_furniture_selecting());
  outgame::ins->Swap_View(outgame::ViewType::townEditor);
}

void outgame_ui_view_townSkin::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

DESCRIBE(outgame_ui_view_townSkin_list, Observer_MultiRefresher, page, pooler);

void outgame_ui_view_townSkin_list::Set_refreshers() {
  refreshers = {&User::userData->skin->OnAnyElementChanged, &User::userData->skin->OnChanged_StyleFilter};
}

void outgame_ui_view_townSkin_list::OnChanged() {
  const data_skin_container::List skins = outgame_ui_view_townSkin::SkinsOf(page);
  pooler.ClearAndPool(skins);
  outgame_ui_view_townSkin& view = CatalogueOf(*this);
  if (!Lists(skins, view.currentObject)) view.Open_Page(page, false);
}

DESCRIBE(outgame_ui_view_townSkin_element, Observer_MultiRefresher, canvasGroup, button, skinElement, obj_notice,
         obj_equiped, OnClick);

void outgame_ui_view_townSkin_element::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.skin->Get_element(myData())->OnChanged,
                &user.currency->Get_element(myData()->currency())->OnChanged, &CatalogueOf(*this).OnChangedPage};
}

void outgame_ui_view_townSkin_element::OnChanged() {
  const auto& userSkin = *User::userData->skin->Get_element(myData());
  outgame_ui_view_townSkin_info_skin::ShowCell(skinElement, *myData());
  button->selected = CatalogueOf(*this).currentObject == myData();
  canvasGroup->alpha = userSkin.Get_state() == UserData::Skin::Element::State::locked ? 0.5f : 1;
  ui_dot::Show(*obj_notice, userSkin.isNew() || userSkin.Can_Upgrade(1), userSkin.isNew());
  obj_equiped->SetActive(outgame_ui_view_townSkin_info_skin::IsFacilityInUse(*myData()));
}

void outgame_ui_view_townSkin_element::OnClick() { CatalogueOf(*this).Open_Page(myData(), true); }

DESCRIBE(outgame_ui_view_townSkin_background, Component, pooler);

void outgame_ui_view_townSkin_background::Enabled() { pooler.ClearAndPool(data::townBackground().list()); }

DESCRIBE(outgame_ui_view_townSkin_background_element, Observer_MultiRefresher, canvasGroup, button, obj_notice,
         obj_equiped, obj_locked, img_icon, img_styleIcon, OnClick);

void outgame_ui_view_townSkin_background_element::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.skin->OnAnyElementChanged, &user.town->OnChanged,
                &user.townBackground->Get_element(myData())->OnChanged, &CatalogueOf(*this).OnChangedPage};
}

void outgame_ui_view_townSkin_background_element::OnChanged() {
  const auto& userTownBackground = *User::userData->townBackground->Get_element(myData());
  button->selected = CatalogueOf(*this).currentObject == myData();
  img_icon->SetSprite(myData()->icon());
  img_styleIcon->SetSprite(myData()->styleIcon());
  canvasGroup->alpha = userTownBackground.Get_IsUnlocked() ? 1 : 0.5f;
  obj_locked->SetActive(!userTownBackground.Get_IsUnlocked());
  obj_equiped->SetActive(User::userData->town->Get_CurrentBackground() == myData());
  obj_notice->SetActive(userTownBackground.confirmed);
}

void outgame_ui_view_townSkin_background_element::OnClick() { CatalogueOf(*this).Open_Page(myData(), true); }

DESCRIBE(outgame_ui_view_townSkin_button, Observer_MultiRefresher, page, obj_new);

void outgame_ui_view_townSkin_button::Set_refreshers() {
  refreshers = {&User::userData->skin->OnAnyElementChanged, &User::userData->currency->OnAnyElementChanged};
}

void outgame_ui_view_townSkin_button::OnChanged() {
  const UserData::Skin& skins = *User::userData->skin;
  const auto& [category, skinType] = kSkinPages[page];
  ui_dot::Show(*obj_new, skins.Get_hasNewOrCanUpgrade(category, skinType), skins.Get_hasNew(category, skinType));
}

DESCRIBE(outgame_ui_view_townSkin_styleFilter, Observer, img_styleIcon, OnClick_Change);

Refresher* outgame_ui_view_townSkin_styleFilter::refresher() { return &User::userData->skin->OnChanged_StyleFilter; }

void outgame_ui_view_townSkin_styleFilter::OnChanged() {
  img_styleIcon->SetSprite(data_skin_container::Get_StyleIcon(User::userData->skin->styleFilter));
}

void outgame_ui_view_townSkin_styleFilter::OnClick_Change() { outgame::Ui().selector->Open("skinStyleFilter"); }

DESCRIBE(outgame_ui_view_townSkin_totalStat, Observer, text_totalStat);

Refresher* outgame_ui_view_townSkin_totalStat::refresher() { return &User::userData->skin->OnAnyElementChanged; }

void outgame_ui_view_townSkin_totalStat::OnChanged() {
  text_totalStat->SetText(Offers::Total(User::userData->globalStat->Get_skinStat_total_toString()));
}
