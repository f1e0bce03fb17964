/*
 * Draws the pet page: a row of pet cards and the details of the picked pet, with its worn skin,
 * stats and notices. Clicking a card calls Set_selected on the page, which redraws and pools the
 * cards again so that the highlight moves. The page redraws on any change to tasks, pets, currency
 * or town, while a card follows only the tasks and its own pet. The skin button opens the petSkin
 * selector for the picked pet.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_pet.h"

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/selector/wardrobe/outgame_ui_selector_petSkin.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Progress/Task.h"
#include "User/Town/Town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

DESCRIBE(outgame_ui_window_upgrade_pet, Observer_MultiRefresher, obj_locked, obj_unlocked, obj_skinFoodPriceStat,
         obj_skinEtherMiningMultStat, obj_skinChangeNotice, text_unlockInfo, text_name, text_foodCurrencyMultStat,
         text_expRewardInfo, text_skinFoodPriceStat, text_skinEtherMiningMultStat, img_lockPetIcon, img_unlockPetIcon,
         figure, pooler, btn_skinChange, tutorial_stat, tutorial_skinChange, OnClick_SkinChange);

void outgame_ui_window_upgrade_pet::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.task->OnAnyElementChanged, &user.pet->OnAnyElementChanged, &user.currency->OnAnyElementChanged,
                &user.town->OnChanged};
}

void outgame_ui_window_upgrade_pet::OnChanged() {
  // While the feature is locked nothing further is drawn, so selectedPet may still be null here.
  if (!Offers::ShowUnlessLocked(Offers::LockOfFunction("pet"), *obj_unlocked, *obj_locked, *text_unlockInfo)) return;
  // Chosen before the cards are pooled, because they compare themselves with selectedPet when they
  // draw.
  if (!selectedPet) selectedPet = data::pet().list().front();
  pooler.ClearAndPool(data::pet().list());

  auto& pet = *User::userData->pet->Get_element(selectedPet);
  const bool isFound = pet.isShown();
  img_lockPetIcon->GetNode().SetActive(!isFound);
  img_unlockPetIcon->GetNode().SetActive(isFound);
  // The icon comes from the skin the pet wears in town, not from the pet's own row, which the
  // cards use.
  const auto& worn = *User::userData->town->Get_PetSkin(selectedPet);
  (isFound ? img_unlockPetIcon : img_lockPetIcon)->SetSprite(worn.icon());
  figure->GetNode().SetActive(isFound);
  if (isFound) Outfit::Present(*figure, worn.name);

  text_name->SetText(isFound ? selectedPet->ToString_Name() : "???");
  text_foodCurrencyMultStat->SetText(pet.Get_FoodCurrencyMultStat_toString());
  text_expRewardInfo->SetText(data_language::Get_element("petStat", selectedPet->name + "_tap"));
  // A stat of 0 hides its whole line, so the text set next is seen only above 0.
  obj_skinFoodPriceStat->SetActive(pet.Get_FoodPriceStat() > 0);
  text_skinFoodPriceStat->SetText(pet.Get_FoodPriceStat_toString());
  obj_skinEtherMiningMultStat->SetActive(pet.Get_EtherMiningMultStat() > 0);
  text_skinEtherMiningMultStat->SetText(pet.Get_EtherMiningMultStat_toString());

  pet.Set_Confirmed();
  btn_skinChange->interactable = isFound;
  ui_dot::Show(*obj_skinChangeNotice, pet.Get_CanUpgradeAnySkin(), false);
}

void outgame_ui_window_upgrade_pet::Set_selected(const data_pet_element* pet) {
  // Picking the same pet again, or one not found yet, does nothing: no sound and no redraw.
  if (pet == selectedPet || !User::userData->pet->Get_element(pet)->isShown()) return;
  selectedPet = pet;
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  OnChanged();
}

void outgame_ui_window_upgrade_pet::OnClick_SkinChange() {
  outgame::Ui().selector->Open("petSkin", outgame_ui_selector_petSkin::InitData{.petData = selectedPet});
}

DESCRIBE(outgame_ui_window_upgrade_pet_element, Observer_MultiRefresher, ui_selectable, obj_locked, obj_unlocked,
         obj_unlocked_notice, img_locked_icon, img_unlocked_icon, OnClick);

void outgame_ui_window_upgrade_pet_element::Set_refreshers() {
  _userPet = User::userData->pet->Get_element(myData());
  refreshers = {&User::userData->task->OnAnyElementChanged, &_userPet->OnChanged};
}

void outgame_ui_window_upgrade_pet_element::OnChanged() {
  const bool isFound = _userPet->isShown();
  obj_locked->SetActive(!isFound);
  obj_unlocked->SetActive(isFound);
  ui_selectable->Set_Lock(Offers::NotYet(*myData()));
  ui_selectable->interactable = isFound;
  // The page picks the first pet by default even if it has not been found, so isFound is needed to
  // keep such a card from looking selected.
  ui_selectable->selected = isFound && _root().selectedPet == myData();
  (isFound ? img_unlocked_icon : img_locked_icon)->SetSprite(myData()->icon());
  // The dot shows for a new pet or for a skin that can be upgraded; the last argument is true only
  // for a new one.
  ui_dot::Show(*obj_unlocked_notice, _userPet->isNew() || _userPet->Get_CanUpgradeAnySkin(), _userPet->isNew());
}
