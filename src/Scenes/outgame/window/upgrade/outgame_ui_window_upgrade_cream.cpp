/*
 * Shows the skins as a list with the details of the picked one beside it, and lets the player buy,
 * wear or preview that skin. The window owns the pick in selectedSkin: list elements read it
 * through _root(), and the info panel receives it through Refresh. A new pick redraws both by way
 * of OnChanged, and so does a change in the skins, tasks, currencies or town that the window
 * observes.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_cream.h"

#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/town/town.h"
#include "User/Account/User.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/Task.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

void ShowCreamSkin(const data_creamSkin_element& skin, engine::Image& icon, engine::Image& style) {
  icon.SetSprite(skin.icon());
  style.SetSprite(skin.styleIcon());
  // A skin may have no style icon; its node is then switched off, so that no empty image is left
  // standing.
  style.GetNode().SetActive(skin.styleIcon() != nullptr);
}

}  // namespace

DESCRIBE(outgame_ui_window_upgrade_cream, Observer_MultiRefresher, obj_enabled, obj_disabled, text_unlockInfo,
         text_skin_status, pooler_skin, skinInfo, tutorial_status, tutorial_skinList);

void outgame_ui_window_upgrade_cream::Set_refreshers() {
  UserData& user = *User::userData;
  // The town is among the sources because it holds the skin being worn, which the list and the
  // info panel both mark.
  refreshers = {&user.creamSkin->OnChanged, &user.task->OnAnyElementChanged, &user.currency->OnAnyElementChanged,
                &user.town->OnChanged};
}

void outgame_ui_window_upgrade_cream::OnChanged() {
  if (!Offers::ShowUnlessLocked(Offers::LockOfFunction("cream"), *obj_enabled, *obj_disabled, *text_unlockInfo)) return;
  // The worn skin is only the first pick; later refreshes keep what the player has chosen. This
  // must come before the pooling, since each element compares itself with selectedSkin while it is
  // set up.
  if (!selectedSkin) selectedSkin = User::userData->town->Get_CreamSkin();
  pooler_skin.ClearAndPool(data::creamSkin().list());
  text_skin_status->SetText(Offers::Total(User::userData->globalStat->Get_skinStat_total_toString()));
  skinInfo->Refresh(selectedSkin);
}

void outgame_ui_window_upgrade_cream::Set_selectedSkin(const data_creamSkin_element* skin) {
  // Picking the same skin again makes no sound and rebuilds nothing.
  if (skin == selectedSkin) return;
  selectedSkin = skin;
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  OnChanged();
}

DESCRIBE(outgame_ui_window_upgrade_cream_element, Component, button, obj_equiped, obj_notice, obj_locked, img_skinIcon,
         img_styleIcon, OnClick);

void outgame_ui_window_upgrade_cream_element::Initialize(const Value& value) {
  myData = value.As<data_creamSkin_element>();
  if (!myData) return;
  UserData& user = *User::userData;
  const bool isOwned = user.creamSkin->Get_HasSkin(myData);
  ShowCreamSkin(*myData, *img_skinIcon, *img_styleIcon);
  obj_equiped->SetActive(user.town->Get_CreamSkin() == myData);
  obj_locked->SetActive(!isOwned);
  // The dot marks only skins that can be bought now; an owned skin never gets one.
  ui_dot::Show(*obj_notice, !isOwned && user.creamSkin->Get_CanUpgradeSkin(myData), false);
  button->selected = _root().selectedSkin == myData;
}

DESCRIBE(outgame_ui_window_upgrade_cream_info, Component, text_name, text_stat, text_currency, text_setup, img_skinIcon,
         img_styleIcon, img_currency, figure, button_upgrade, button_setup, tutorial_buttonGroup, tutorial_statGroup,
         OnClick_upgrade, OnClick_setup, OnClick_preview);

void outgame_ui_window_upgrade_cream_info::Refresh(const data_creamSkin_element* skin) {
  // Stores the new skin and compares the old one with it in one step. The rig is loaded only when
  // the skin differs, so a refresh caused by a change of currency does not start the figure's
  // animation over.
  if (std::exchange(myData, skin) != skin) {
    figure->SetRig(engine::Rig::Load(skin->name));
    figure->Play("Idle", true);
    figure->Advance(0);
  }
  text_name->SetText(data_language::Get_element("skin", skin->name));
  ShowCreamSkin(*skin, *img_skinIcon, *img_styleIcon);
  text_stat->SetText(Format(data_language::Get_element("globalStat", "attackPower"), skin->statAmount));
  img_currency->SetSprite(skin->currency()->icon());
  text_currency->SetText(Concat(skin->currencyNum));

  UserData& user = *User::userData;
  const bool isOwned = user.creamSkin->Get_HasSkin(skin);
  // Exactly one of the two buttons is visible: buying for a skin not yet owned, wearing for an
  // owned one.
  button_upgrade->GetNode().SetActive(!isOwned);
  button_setup->GetNode().SetActive(isOwned);
  Offers::ShowPayable(*button_upgrade, user.creamSkin->Get_CanUpgradeSkin(skin), skin->currency()->name);
  // Has to follow ShowPayable, because the colour is taken from the button's state and not worked
  // out again.
  text_currency->SetColor(Offers::PriceColor(button_upgrade->interactable));
  Offers::ShowEquip(*button_setup, *text_setup, user.town->Get_CreamSkin() == skin);
}

void outgame_ui_window_upgrade_cream_info::OnClick_upgrade() {
  if (!User::userData->creamSkin->Get_CanUpgradeSkin(myData)) return;
  // Holds the skin and not this panel, as another skin may be picked before the work is done; the
  // one that was asked for is bought all the same.
  const auto buy = [skin = myData] {
    // The purchase itself happens only at the end of the work, and its result decides: None brings
    // the popup, while any other result ends without one.
    if (User::userData->creamSkin->UpgradeSkin(skin, false) == UserData::CreamSkin::UpgradeSkinResult::None)
      outgame::Ui().popup->Add(outgame_ui_popup_creamSkinUpgrade_InitData(skin));
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::skin_hero, .action_onFinished = buy});
}

void outgame_ui_window_upgrade_cream_info::OnClick_setup() {
  UserData& user = *User::userData;
  // Nothing happens for a skin that is not owned or is already worn, so sound and toast come only
  // with a real change.
  if (!user.creamSkin->Get_HasSkin(myData) || user.town->Get_CreamSkin() == myData) return;
  outgame::ins->town->Mode_SetCreamSkin(myData);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  outgame::Ui().toast->Print_LanguageCode("skin_hero_changed");
}

// Does not ask whether the skin is owned, so it can be looked at before it is bought.
void outgame_ui_window_upgrade_cream_info::OnClick_preview() { outgame::ins->skinPreviewCream->Show(myData); }
