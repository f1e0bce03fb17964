/*
 * Lists one pet's skins next to a preview of the selected one, and lets the player buy it or put
 * it on. Initialize settles the pet and the selection, and OnChanged redraws from these and the
 * user's data. The pooled elements read both from the selector above them, so both must be set
 * before the pool is filled; a click on an element comes back through Select. Buying goes through
 * the working dialog, whose two actions each open this selector again.
 */
#include "Scenes/outgame/selector/wardrobe/outgame_ui_selector_petSkin.h"

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Belongings/Pet.h"
#include "User/Economy/Currency.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

bool CanPayFor(const data_pet_element::SkinInfo& skin) {
  return User::userData->currency->Can_Use({skin.currency(), skin.currencyNum});
}

}  // namespace

DESCRIBE(outgame_ui_selector_petSkin, Observer_MultiRefresher_NeedInitialize, pooler, img_selectedIcon,
         img_selectedCurrencyIcon, figure, text_selectedStat, text_selectedCurrencyNum, text_totalStat,
         button_buyButton, button_equipButton, OnClick_Equip, OnClick_Buy);

void outgame_ui_selector_petSkin::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // The drawing code dereferences the pet, so without one the selector closes before anything is
  // stored or drawn.
  if (!given || !given->petData) {
    LogError("The selector of pet skins needs a pet");
    return On_Esc();
  }
  initData = *given;
  Observer_MultiRefresher_NeedInitialize::Initialize();
  // A purchase reopens the selector with its skin given, so that skin is selected again even
  // though the pet may wear another.
  selectSkin = initData.skinInfo ? initData.skinInfo : User::userData->town->Get_PetSkin(initData.petData);
  OnChanged();
}

void outgame_ui_selector_petSkin::Set_refreshers() {
  refreshers = {&User::userData->town->OnChanged, &User::userData->pet->OnAnyElementChanged};
}

void outgame_ui_selector_petSkin::OnChanged() {
  UserData& user = *User::userData;
  const data_pet_element* pet = initData.petData;
  const auto& userPet = *user.pet->Get_element(pet);
  std::vector<const SkinInfo*> skins;
  // Taken by reference, so that the pointers lead into the pet's own list. Skins are compared by
  // address here and in the elements, and the address of a copy would match nothing.
  for (const SkinInfo& skin : pet->skinInfoList) skins.push_back(&skin);
  pooler.ClearAndPool(skins);
  img_selectedIcon->SetSprite(selectSkin->icon());
  Outfit::Present(*figure, selectSkin->name);

  const bool isOwned = userPet.Get_HasSkin(selectSkin);
  // Ownership decides which of the two buttons shows. The equip button is also disabled for the
  // skin that the pet already wears.
  button_buyButton->GetNode().SetActive(!isOwned);
  button_equipButton->GetNode().SetActive(isOwned);
  button_equipButton->interactable = selectSkin != user.town->Get_PetSkin(pet);
  Offers::ShowPayable(*button_buyButton, CanPayFor(*selectSkin), selectSkin->currency()->name);
  img_selectedCurrencyIcon->SetSprite(selectSkin->currency()->icon());
  text_selectedCurrencyNum->SetText(Format("{0:N0}", selectSkin->currencyNum));
  // The colour follows the buy button's state, so this has to come after ShowPayable.
  text_selectedCurrencyNum->SetColor(Offers::PriceColor(button_buyButton->interactable));

  // A pet's skins raise one of two stats. The same text template serves for the selected skin's
  // share and for the pet's total.
  const bool raisesPrices = pet->skinStatType == data_pet_element::StatType::foodPrice;
  const std::string& stat =
      data_language::Get_element("globalStat", raisesPrices ? "foodPrice" : "miningLv.etherMiningMult");
  text_selectedStat->SetText(Format(stat, selectSkin->statAmount));
  text_totalStat->SetText(
      Offers::Total(Format(stat, raisesPrices ? userPet.Get_FoodPriceStat() : userPet.Get_EtherMiningMultStat())));
}

void outgame_ui_selector_petSkin::Select(const SkinInfo* skin) {
  selectSkin = skin;
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  // Selecting changes no user data, so no refresher would fire. The redraw also fills the pool
  // again, which moves the mark from the old element to the new one.
  OnChanged();
}

void outgame_ui_selector_petSkin::OnClick_Equip() {
  // A pet for which isShown is false stops here, before the sound and the toast.
  if (!User::userData->pet->Get_element(initData.petData)->isShown()) return;
  outgame::ins->town->Mode_SetPetSkin(initData.petData, selectSkin);
  AppServices::Play_SFX("outgame/sfx_pop_pos");
  outgame::Ui().toast->Print_LanguageCode("skin_pet_changed");
}

void outgame_ui_selector_petSkin::OnClick_Buy() {
  // Pet and skin are copied, so a later selection can't change what is bought. Result::None is the
  // success case and adds the popup; the selector opens again either way.
  const auto buy = [pet = initData.petData, skin = selectSkin] {
    if (User::userData->pet->Get_element(pet)->UpgradeSkin(skin) == UserData::Pet::Element::Result::None)
      outgame::Ui().popup->Add(outgame_ui_popup_petSkinUpgrade_InitData(pet, skin));
    outgame::Ui().selector->Open("petSkin", InitData{pet, skin});
  };
  const auto comeBack = [opened = initData] { outgame::Ui().selector->Open("petSkin", opened); };
  // The working types have none for pets, so this borrows the play of skin_hero.
  outgame::Ui().selector->Try_Show_Working({outgame_ui_selector_working_Type::skin_hero, buy, comeBack});
}

DESCRIBE(outgame_ui_selector_petSkin_element, Component, trans_petIcon, obj_equip, obj_notHas, obj_notice,
         img_styleIcon, img_currencyIcon, text_currencyNum, button, Click_Select);

void outgame_ui_selector_petSkin_element::Initialize(const Value& value) {
  const auto* skin = value.As<data_pet_element::SkinInfo>();
  if (!skin) return;
  // Elements are initialized again on each redraw. The icon is rebuilt only when the element has
  // been given another skin; otherwise the instance it has stays.
  if (std::exchange(myData, skin) != skin) {
    trans_petIcon->DestroyChildren();
    if (const Template* icon = skin->icon_prefab()) icon->Instantiate(*trans_petIcon);
  }
  img_styleIcon->SetSprite(skin->styleIcon());
  // A skin without a style icon hides the image, so no empty frame is left.
  img_styleIcon->GetNode().SetActive(skin->styleIcon() != nullptr);

  const data_pet_element* pet = Selector().initData.petData;
  const bool isOwned = User::userData->pet->Get_element(pet)->Get_HasSkin(skin);
  obj_notHas->SetActive(!isOwned);
  img_currencyIcon->SetSprite(skin->currency()->icon());
  text_currencyNum->SetText(Format("{0:N0}", skin->currencyNum));
  // The dot marks skins that the player could buy right now: not owned yet, and covered by the
  // balance.
  ui_dot::Show(*obj_notice, !isOwned && CanPayFor(*skin), false);
  obj_equip->SetActive(isOwned && User::userData->town->Get_PetSkin(pet) == skin);
  button->selected = Selector().selectSkin == skin;
}
