#include "Scenes/outgame/view/hero/outgame_ui_view_hero_skin.h"

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/Outfit.h"
#include "Scenes/widgets/ui_skinElement.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

const data_character_element_hero* WearerOf(const data_skin_element_hero& skin) {
  return static_cast<const data_character_element_hero*>(skin.character());
}

bool IsWorn(const data_skin_element_hero& skin) { return User::userData->town->Get_HeroSkin(WearerOf(skin)) == &skin; }

ui_skinElement::InitData CellOf(const data_skin_element_hero& skin, int lv) {
  return {.icon = skin.icon(),
          .styleIcon = skin.styleIcon(),
          .info = skin.ToString_LvInfo(lv),
          .rankInfo = &skin.rankInfo(),
          .isOfStranger = Outfit::IsOfStranger(skin)};
}

}  // namespace

DESCRIBE(outgame_ui_view_hero_skin, outgame_ui_view_hero_tab, obj_enabled, obj_disabled, pooler_skin, text_skin_status,
         skinInfo, tutorial_status, tutorial_skinList);

void outgame_ui_view_hero_skin::OnChanged() {
  UserData& user = *User::userData;
  FollowSelection({&user.skin->OnAnyElementChanged, &user.town->OnChanged, &user.currency->OnAnyElementChanged});
  const data_character_element_hero* hero = userHero->myData;
  const std::string lock = userHero->Get_HasAnySkinExceptDefault() ? "" : Offers::LockOfHero(*hero);
  if (!Offers::ShowUnlessLocked(lock, *obj_enabled, *obj_disabled, *text_unlockInfo)) return;

  if (!selectedSkin || selectedSkin->character() != hero) selectedSkin = user.town->Get_HeroSkin(hero);
  pooler_skin.ClearAndPool(hero->Get_mySkinList());
  text_skin_status->SetText(Offers::Total(user.globalStat->Get_skinStat_total_toString()));
  skinInfo->Refresh(selectedSkin);
  _root->TryOn(selectedSkin);
}

void outgame_ui_view_hero_skin::Disabled() {
  outgame_ui_view_hero_tab::Disabled();
  if (_root) _root->TryOn(nullptr);
}

void outgame_ui_view_hero_skin::Set_selectedSkin(const data_skin_element_hero* skin) {
  if (skin == selectedSkin) return;
  selectedSkin = skin;
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  OnChanged();
}

DESCRIBE(outgame_ui_view_hero_skin_element, Component, canvasGroup, button, skinElement, obj_equiped, obj_notice,
         OnClick);

void outgame_ui_view_hero_skin_element::Initialize(const Value& value) {
  playable = value.As<data_skin_element_hero>();
  if (!playable) return;
  const auto& userSkin = *User::userData->skin->Get_element(playable);
  canvasGroup->alpha = userSkin.lv < 1 ? 0.5f : 1;
  skinElement.Instantiate(CellOf(*playable, userSkin.lv));
  obj_equiped->SetActive(IsWorn(*playable));
  button->selected = _root().selectedSkin == playable;
  ui_dot::Show(*obj_notice, userSkin.Can_Upgrade(1) || userSkin.isNew(), userSkin.isNew());
}

DESCRIBE(outgame_ui_view_hero_skin_info, Component, skinElement, text_name, text_story, text_stat, text_stat_perLv,
         text_upgrade, text_currency, text_setup, img_currency, button_upgrade, button_setup, tutorial_buttonGroup,
         tutorial_statGroup, OnClick_upgrade, OnClick_setup, OnClick_preview);

void outgame_ui_view_hero_skin_info::Refresh(const data_skin_element_hero* skin) {
  myData = skin;
  userSkin = User::userData->skin->Get_element(skin);
  userHero = User::userData->hero->Get_element(WearerOf(*skin));
  userSkin->Set_Confirmed();
  state = userSkin->Get_state();

  // Work clothes are called after who wears them.
  const bool wouldTell = !userHero->Get_isUnlocked() && skin == data_skin_element_hero::Get_Default(WearerOf(*skin));
  text_name->SetText(wouldTell ? "???" : skin->ToString_name());
  text_story->SetText(wouldTell ? "" : skin->ToString_info());
  skinElement.Instantiate(CellOf(*skin, userSkin->lv));
  text_stat->SetText(skin->ToString_statInfo(state == State::locked ? 1 : userSkin->lv));
  text_stat_perLv->SetText(Concat(
      "(", state == State::max ? data_language::Get_element("global", "isMaxLv") : skin->ToString_statInfo_perLv(),
      ")"));
  DrawButtons();
}

void outgame_ui_view_hero_skin_info::DrawButtons() {
  const bool hasJoined = userHero->Get_isUnlocked();
  button_upgrade->GetNode().SetActive(hasJoined && state != State::max);
  button_setup->GetNode().SetActive(hasJoined && state != State::locked);

  const CurrencyAmount price = myData->Get_BasePrice();
  const Color ink = Offers::PriceColor(User::userData->currency->Can_Use(price));
  Offers::ShowPayable(*button_upgrade, userSkin->Can_Upgrade(1), price.first->name);
  text_upgrade->SetText(data_language::Get_element("global", state == State::locked ? "upgrade_add" : "upgrade_lvUp"));
  text_upgrade->SetColor(Offers::ButtonInk(button_upgrade->interactable));
  img_currency->SetSprite(price.first->icon());
  text_currency->SetText(Concat(price.second));
  text_currency->SetColor(ink);
  Offers::ShowEquip(*button_setup, *text_setup, IsWorn(*myData));
}

void outgame_ui_view_hero_skin_info::OnClick_upgrade() {
  if (!userSkin->Can_Upgrade(1)) return;
  const auto raise = [skin = myData] {
    auto& owned = *User::userData->skin->Get_element(skin);
    const auto result = owned.Upgrade(1, false);
    if (!result) return;
    owned.Set_Confirmed();
    outgame::Ui().popup->Add(outgame_ui_popup_skinUpgrade_InitData(*result));
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::skin_hero, .action_onFinished = raise});
}

void outgame_ui_view_hero_skin_info::OnClick_setup() {
  if (!userHero->Get_isUnlocked() || state == State::locked) return;
  outgame::ins->town->Mode_SetHeroSkin(userHero->myData, myData);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  outgame::Ui().toast->Print_LanguageCode("skin_hero_changed");
}

void outgame_ui_view_hero_skin_info::OnClick_preview() { outgame::ins->skinPreview->Show(myData); }
