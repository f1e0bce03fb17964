/*
 * Draws the board of collection cards and each card's state. The board builds a list with the
 * known rows first and empty values after them, and the pooler makes a card from each entry. A
 * card given a row follows that row's user element, while one given an empty value has no element,
 * shows the question mark and refuses the click.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_collection.h"

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(outgame_ui_window_upgrade_collection, Observer_MultiRefresher, obj_locked, obj_unlocked, text_unlockInfo,
         pooler, tutorial_currency);

void outgame_ui_window_upgrade_collection::Set_refreshers() {
  refreshers = {&User::userData->task->OnAnyElementChanged, &User::userData->collection->OnAnyElementChanged};
}

void outgame_ui_window_upgrade_collection::OnChanged() {
  // While the function is locked the cards are not built at all; the board observes tasks, so it
  // is drawn again when one of them changes.
  if (!Offers::ShowUnlessLocked(Offers::LockOfFunction("collection"), *obj_unlocked, *obj_locked, *text_unlockInfo))
    return;
  std::vector<Value> cards;
  for (const auto* row : data::collection().list()) {
    const auto& owned = *User::userData->collection->Get_element(row);
    // A row that has a level counts as known, even if Get_IsKnown says no.
    if (owned.Get_IsKnown() || owned.lv != 0) cards.emplace_back(row);
  }
  // Pads the list with empty values up to one entry per row: with 20 rows of which 12 are known,
  // the last 8 cards are question marks. The list can never be longer than the rows, so nothing is
  // cut off.
  cards.resize(data::collection().list().size());
  pooler.ClearAndPool(cards);
}

DESCRIBE(outgame_ui_window_upgrade_collection_element, Observer_MultiRefresher, btn, obj_locked, obj_unlocked,
         obj_unknown, obj_notice, img_icon_locked, img_icon_unlocked, img_fill, text_lv, OnClick);

void outgame_ui_window_upgrade_collection_element::Set_refreshers() {
  userCollection = myData() ? User::userData->collection->Get_element(myData()) : nullptr;
  // A question mark follows nothing, so the list is emptied first; otherwise a card that had a row
  // before would still listen to it.
  refreshers.clear();
  if (userCollection) refreshers = {&User::userData->task->OnAnyElementChanged, &userCollection->OnChanged};
}

void outgame_ui_window_upgrade_collection_element::Initialize() {
  if (myData()) {
    img_icon_locked->SetSprite(myData()->icon());
    img_icon_unlocked->SetSprite(myData()->icon());
  }
  OnChanged();
}

void outgame_ui_window_upgrade_collection_element::OnChanged() {
  const bool isOwned = userCollection && userCollection->lv >= 1;
  btn->Set_Lock(userCollection ? std::string() : data_language::Get_element("toast", "collection_unknown"));
  obj_unknown->SetActive(!userCollection);
  obj_locked->SetActive(userCollection && !isOwned);
  obj_unlocked->SetActive(isOwned);
  obj_notice->SetActive(isOwned && userCollection->Get_IsOwnAmountFull());
  // Level and fill are drawn for owned cards only, and this return also keeps the lines below from
  // reading a null userCollection.
  if (!isOwned) return;
  text_lv->SetText(userCollection->Get_IsMaxLv() ? "MAX" : Concat("Lv.", userCollection->lv));
  img_fill->SetFillAmount(Offers::ShareOfNextLevel(*userCollection));
}

void outgame_ui_window_upgrade_collection_element::OnClick() {
  if (myData()) outgame::Ui().selector->Open("collection", myData());
}
