/*
 * Shows the mining upgrades as a page of cards sorted into three pools: attack power, the other
 * lines, and full tiers folded into one card each. The page decides from the saved levels which
 * tiers are open and rebuilds the pools whenever any level changes. Each line card listens for
 * itself to levels, stage, heroes and two currencies, then draws one of two faces, and both faces
 * share ShowCost. Folded cards have no refreshers of their own and are filled once, in Initialize.
 */
#include "Scenes/outgame/window/upgrade/outgame_ui_window_upgrade_miningLv.h"

#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/window/upgrade/UpgradeLine.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Progress/Task.h"
#include "User/Stages/MiningStage.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Widgets/ui_button.h"

using BigNumToString::ToString_BigNum;
using engine::Tween;

DESCRIBE(outgame_ui_window_upgrade_miningLv, Observer_MultiRefresher, pooler, pooler_attackPower, pooler_unified,
         scrollrect);

void outgame_ui_window_upgrade_miningLv::Set_refreshers() {
  refreshers = {&User::userData->miningLv->OnAnyElementChanged};
}

// Sorts the tiers in table order. With tier 0 full and tier 1 not, tier 0 folds, tier 1 gives
// cards and tier 2 is skipped, since the tier below it is not full.
void outgame_ui_window_upgrade_miningLv::OnChanged() {
  // Tiers above this one keep their separate cards even when full.
  constexpr int kLastFoldingTier = 1;
  const UserData::MiningLv& levels = *User::userData->miningLv;
  std::vector<const data_miningLv_element*> rows, attackPower;
  std::vector<int> folded;
  for (const int tier : data::miningLv().tierList()) {
    if (tier > 0 && !levels.Get_UpgradeMaxAll(tier - 1)) continue;
    if (tier <= kLastFoldingTier && levels.Get_UpgradeMaxAll(tier)) {
      // Inserting at the front puts the highest folded tier first: 0 and then 1 end up as 1, 0.
      folded.insert(folded.begin(), tier);
      continue;
    }
    for (const auto* row : levels.Get_UpgradeList(tier)) {
      (row->name == "miningLv.attackPower" ? attackPower : rows).push_back(row);
    }
  }

  // An empty list is hidden, or it would leave a gap.
  const auto show = [](PrefabPooler& list, const auto& values) {
    list.parent->SetActive(!values.empty());
    list.ClearAndPool(values);
  };
  show(pooler_attackPower, attackPower);
  show(pooler, rows);
  show(pooler_unified, folded);
}

DESCRIBE(outgame_ui_window_upgrade_miningLv_element, Observer_MultiRefresher, text_title, obj_noLv,
         obj_noLv_outline_normal, obj_noLv_outline_tier2, img_noLv_icon, text_noLv_statInfo, obj_noLv_locked,
         text_noLv_unlockInfo, obj_noLv_enabled, button_noLv_upgrade, text_noLv_price, obj_noLv_ether, text_noLv_ether,
         img_noLv_ether_fill, obj_noLv_ether_corver, obj_noLv_ether_glow, obj_hasLv, obj_hasLv_background_normal,
         obj_hasLv_background_tier2, obj_hasLv_outline_normal, obj_hasLv_outline_tier2, img_hasLv_icon, obj_hasLv_icon,
         text_hasLv_lv, text_hasLv_statInfo, text_hasLv_statInfo_next, button_hasLv_upgrade, obj_hasLv_button_upgrade,
         obj_hasLv_button_isMax, text_hasLv_button_price, obj_hasLv_ether, text_hasLv_ether, img_hasLv_ether_fill,
         obj_hasLv_ether_corver, obj_hasLv_ether_glow, nextPieceColor, OnClick);

struct outgame_ui_window_upgrade_miningLv_element::CostDisplay {
  ui_button& button;
  engine::Text& price;
  Node& ether;
  engine::Text& etherAmounts;
  engine::Image& etherFill;
  Node &etherCover, &etherGlow;
};

void outgame_ui_window_upgrade_miningLv_element::Set_refreshers() {
  UserData& user = *User::userData;
  userMiningLv = user.miningLv->Get_element(myData());
  // The two currencies are here because price colour, ether bar and button all depend on what is
  // held, which can change without any level changing.
  refreshers = {&user.miningLv->OnAnyElementChanged, &user.miningStage->OnChanged, &user.hero->OnAnyElementChanged,
                &user.bigCurrency->Get_element("normal_ether")->OnChanged,
                &user.bigCurrency->Get_element("normal_mining")->OnChanged};
}

void outgame_ui_window_upgrade_miningLv_element::Initialize() {
  text_title->SetText(myData()->ToString_Title());
  // Only tier 2 has the second look; every other tier takes the normal one. Both groups are set
  // each time, as a reused card may have shown the other tier.
  const bool isTier2 = myData()->tier == 2;
  for (Node* look : {obj_noLv_outline_normal, obj_hasLv_outline_normal, obj_hasLv_background_normal}) {
    look->SetActive(!isTier2);
  }
  for (Node* look : {obj_noLv_outline_tier2, obj_hasLv_outline_tier2, obj_hasLv_background_tier2}) {
    look->SetActive(isTier2);
  }
  OnChanged();
}

void outgame_ui_window_upgrade_miningLv_element::OnChanged() {
  // Read before either face is drawn, since ShowWithoutLevel, ShowLevel and ShowCost all use the
  // stored state.
  state = userMiningLv->Get_CanUpgradeState();
  const int lv = userMiningLv->lv;
  obj_noLv->SetActive(lv < 1);
  obj_hasLv->SetActive(lv >= 1);
  lv < 1 ? ShowWithoutLevel() : ShowLevel(lv);
}

// The face for level 0: it previews the stat of level 1 and asks ShowCost for the price at level
// 0.
void outgame_ui_window_upgrade_miningLv_element::ShowWithoutLevel() {
  img_noLv_icon->SetSprite(myData()->GetIcon(0));
  text_noLv_statInfo->SetText(myData()->ToString_StatInfo(1));
  // Two states shut the card: the mine itself is not open, or this line's own task is not done.
  // Each has its own unlock text below.
  const bool isShut = state == State::locked || state == State::notEnoughTask;
  obj_noLv_locked->SetActive(isShut);
  obj_noLv_enabled->SetActive(!isShut);
  obj_noLv_locked->Get<ui_button>()->Set_Lock(state == State::locked
                                                  ? Offers::NotYet("miningStage")
                                                  : Offers::NotYet({myData()->needTask, myData()->needProgress}));
  if (state == State::locked) {
    const auto* mine = data::unlockInfo().Get_element("miningStage");
    text_noLv_unlockInfo->SetText(UserData::Task::Get_Language_Short(mine->unlockTask));
  } else if (state == State::notEnoughTask) {
    text_noLv_unlockInfo->SetText(data_language::Get_element("task", myData()->needTask));
  }
  ShowCost(0, {*button_noLv_upgrade, *text_noLv_price, *obj_noLv_ether, *text_noLv_ether, *img_noLv_ether_fill,
               *obj_noLv_ether_corver, *obj_noLv_ether_glow});
}

void outgame_ui_window_upgrade_miningLv_element::ShowLevel(int lv) {
  const bool isMax = state == State::isMax;
  // A save may hold a level that the table no longer has.
  const int shownLv = std::min(lv, myData()->Get_MaxLv());
  img_hasLv_icon->SetSprite(myData()->GetIcon(shownLv));
  // The icon pieces come from the clamped level, because Get_LvInfo is dereferenced and must find
  // a row. The label and stat texts still use the saved level.
  ShowPieces(myData()->Get_LvInfo(shownLv)->sourceIndex);
  text_hasLv_lv->SetText(Concat("Lv.", lv));
  text_hasLv_statInfo->SetText(myData()->ToString_StatInfo(lv));
  UpgradeLine::ShowText(*text_hasLv_statInfo_next, !isMax, UpgradeLine::NextText(myData()->ToString_StatInfo(lv + 1)));
  obj_hasLv_button_upgrade->SetActive(!isMax);
  obj_hasLv_button_isMax->SetActive(isMax);
  ShowCost(lv, {*button_hasLv_upgrade, *text_hasLv_button_price, *obj_hasLv_ether, *text_hasLv_ether,
                *img_hasLv_ether_fill, *obj_hasLv_ether_corver, *obj_hasLv_ether_glow});
}

// Draws pieces up to current and hides the rest. With current at 2, pieces 0 and 1 are plain
// white, piece 2 pulses and piece 3 onwards is hidden.
void outgame_ui_window_upgrade_miningLv_element::ShowPieces(int current) {
  for (int i = 0; i < obj_hasLv_icon->ChildCount(); ++i) {
    Node& piece = obj_hasLv_icon->Child(i);
    auto& image = *piece.Get<engine::Image>();
    piece.SetActive(i <= current);
    // The pulse below loops forever, so it has to be stopped before the colour is set, or it would
    // go on tinting a piece that is now complete.
    Tween::StopAll(image);
    image.SetColor(i == current ? engine::kClear : engine::kWhite);
    if (i != current) continue;
    Tween::Tint(image, nextPieceColor, 1)
        .SetEase(engine::Ease::InOutFlash)
        .SetLoops(Tween::kForever, Tween::Loop::BackAndForth);
  }
}

// Cards are pooled, so nothing may be left as the line before had it.
void outgame_ui_window_upgrade_miningLv_element::ShowCost(int lv, const CostDisplay& display) {
  UserData::BigCurrency& purse = *User::userData->bigCurrency;
  const auto price = myData()->Get_UpgradePrice(lv);
  // A level without a price shows 0 in the payable colour.
  display.price.SetText(ToString_BigNum(price ? price->second : 0));
  display.price.SetColor(Offers::PriceColor(!price || purse.Can_Use(*price)));

  const auto ether = myData()->Get_UpgradeEther(lv);
  const bool lacksEther = ether && !purse.Can_Use(*ether);
  // When both currencies are short, ether is the one named; mining currency is named in all other
  // cases.
  Offers::ShowPayable(display.button, state == State::canUpgrade, lacksEther ? "normal_ether" : "normal_mining");
  display.ether.SetActive(ether.has_value());
  // With no ether cost the whole block has just been hidden, so its old texts and fill do not
  // matter.
  if (!ether) return;
  const double held = purse.Get_element(ether->first)->number;
  const bool isEnough = purse.Can_Use(*ether);
  display.etherAmounts.SetText(Concat(ToString_BigNum(held), " / ", ToString_BigNum(ether->second)));
  // The share is worked out only while ether is short: 30 held of 120 fills 0.25. Enough ether
  // gives a full bar, however much is held.
  display.etherFill.SetFillAmount(isEnough ? 1 : static_cast<float>(held / ether->second));
  display.etherGlow.SetActive(isEnough);
  display.etherCover.SetActive(!isEnough);
}

void outgame_ui_window_upgrade_miningLv_element::OnClick() {
  UpgradeLine::Buy<outgame_ui_popup_miningLvUpgrade_InitData>(outgame_ui_selector_working_Type::miningLv, userMiningLv);
}

DESCRIBE(outgame_ui_window_upgrade_miningLv_unified_element, Component, img_icon, text_name, statPooler);

// The value must hold a tier number that tierDic knows, since both lookups are used unchecked.
void outgame_ui_window_upgrade_miningLv_unified_element::Initialize(const Value& tier) {
  myData = tier.As<int>().value();
  img_icon->SetSprite(data_miningLv_container::Get_UnifiedIcon(myData));
  text_name->SetText(data_language::Get_element("global", Concat("miningLv_unified_tier", myData)));
  statPooler.ClearAndPool(*data::miningLv().tierDic().Find(myData));
}

DESCRIBE(outgame_ui_window_upgrade_miningLv_unified_stat_element, Component, text_statInfo);

void outgame_ui_window_upgrade_miningLv_unified_stat_element::Initialize(const Value& row) {
  myData = row.As<data_miningLv_element>();
  // A folded tier is full, so each of its lines shows the stat of its highest level.
  text_statInfo->SetText(myData->ToString_StatInfo(myData->Get_MaxLv()));
}
