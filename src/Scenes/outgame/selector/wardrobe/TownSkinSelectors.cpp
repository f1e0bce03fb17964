/*
 * Runs two wardrobe dialogs: one picks the style by which skins are filtered, the other makes
 * several levels of a town skin at once. The filter pools one element per style; a click writes
 * the choice to the user's skin data, and the elements watch that data to move the mark. The
 * crafting dialog limits its slider by level and by money, then hands the upgrade to the working
 * dialog as an action.
 */
#include "Scenes/outgame/selector/wardrobe/TownSkinSelectors.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Currency.h"
#include "Utilities/AppServices.h"

DESCRIBE(outgame_ui_selector_styleFilter, Component, pooler);

void outgame_ui_selector_styleFilter::Enabled() {
  // A copy, so that the extra entry for all styles doesn't end up in the shared data.
  std::vector<std::string> styles = data::skin().styleFilterList;
  styles.insert(styles.begin(), "");
  pooler.ClearAndPool(styles);
}

void outgame_ui_selector_styleFilter::On_Esc() {
  GetNode().SetActive(false);
  AppServices::Play_SFX("outgame/sfx_wood_low");
}

DESCRIBE(outgame_ui_selector_styleFilter_element, Observer_MultiRefresher, icon, text_name, selected, OnClick);

void outgame_ui_selector_styleFilter_element::Initialize(const Value& value) {
  // A value that holds no string becomes the empty code, and so the element for all styles.
  myData = value.As<std::string>().value_or("");
  icon->SetSprite(data_skin_container::Get_StyleIcon(myData));
  text_name->SetText(myData.empty() ? data_language::Get_element("label", "wardrobe.allStyles")
                                    : data_language::Get_element("skinStyle", myData));
  OnChanged();
}

void outgame_ui_selector_styleFilter_element::Set_refreshers() {
  // Each element watches the filter itself, so a choice made in one can clear the mark in another.
  refreshers = {&User::userData->skin->OnChanged_StyleFilter};
}

void outgame_ui_selector_styleFilter_element::OnChanged() {
  selected->SetActive(User::userData->skin->styleFilter == myData);
}

void outgame_ui_selector_styleFilter_element::OnClick() {
  User::userData->skin->Set_StyleFilter(myData);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
}

DESCRIBE(outgame_ui_selector_townSkinMultiCraft, Component, text_amount, text_needCurrency, slider_amount, img_skin,
         img_needCurrency, OnSliderValueChanged, OnClick_Ok, On_Esc);

void outgame_ui_selector_townSkinMultiCraft::Initialize(const Value& value) {
  skin = value.As<data_skin_element_playable>();
  if (!skin || skin->maxLv <= 1) return On_Esc();

  UserData& user = *User::userData;
  basePrice = skin->Get_BasePrice();
  // The smaller of two limits counts. With maxLv 10 and lv 4 there are 6 levels left; 50 coins at
  // a price of 12 pay for 50 / 12 = 4, so the slider ends at 4. A price of zero skips the division
  // and leaves the 6.
  canCraftAmount = skin->maxLv - user.skin->Get_element(skin)->lv;
  if (basePrice.second > 0)
    canCraftAmount = std::min(canCraftAmount, user.currency->Get_element(basePrice.first)->number / basePrice.second);
  if (canCraftAmount < 1) return On_Esc();

  // Starting at 0 gives the slider some width even when just one level can be made.
  // OnSliderValueChanged pushes anything below 1 back to 1.
  slider_amount->SetBounds(0, static_cast<float>(canCraftAmount));
  slider_amount->SetValue(1);
  img_skin->SetSprite(skin->icon());
  img_needCurrency->SetSprite(basePrice.first->icon());
  OnSliderValueChanged();
}

int outgame_ui_selector_townSkinMultiCraft::Amount() const {
  // The slider holds a float, which is rounded to the nearest whole level: 2.6 counts as 3.
  return static_cast<int>(std::lrint(slider_amount->GetValue()));
}

void outgame_ui_selector_townSkinMultiCraft::OnSliderValueChanged() {
  if (slider_amount->GetValue() < 1) return slider_amount->SetValue(1);  // which comes back here
  text_amount->SetText(Concat(Amount(), " / ", canCraftAmount));
  // Widened before multiplying, since a large price times many levels can pass the 32-bit range:
  // 300000 * 10000 is 3000000000.
  text_needCurrency->SetText(Concat(int64_t{basePrice.second} * Amount()));
}

void outgame_ui_selector_townSkinMultiCraft::OnClick_Ok() {
  // Skin and amount are captured by value, so what is made stays as it was at the click, even if
  // this dialog is opened for another skin. The user's element is looked up when the action runs.
  const auto craft = [row = skin, levels = Amount()] {
    if (const auto result = User::userData->skin->Get_element(row)->Upgrade(levels, false))
      outgame::Ui().popup->Add(outgame_ui_popup_skinUpgrade_InitData(*result));
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::skin_town, .action_onFinished = craft});
  // No cancel action was passed on, so calling off the work doesn't bring this dialog back.
  On_Esc();
}
