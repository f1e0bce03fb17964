#include "Scenes/outgame/view/hero/outgame_ui_view_hero_rank.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button.h"

DESCRIBE(outgame_ui_view_hero_rank, outgame_ui_view_hero_tab, obj_enable, obj_locked, obj_upgrade_price,
         obj_upgrade_error, text_rank, text_rankStat, text_upgrade_price, text_upgrade_error, button_upgrade, pooler,
         tutorial_top, tutorial_scrollRect, OnClick_Upgrade);

void outgame_ui_view_hero_rank::OnChanged() {
  FollowSelection();
  std::string lock = Offers::LockOfHero(*userHero->myData);
  if (lock.empty()) lock = Offers::LockOfFunction("dailyStage");
  if (!Offers::ShowUnlessLocked(lock, *obj_enable, *obj_locked, *text_unlockInfo)) return;

  text_rank->SetText(Concat(userHero->rank, "<size=25> Lv</size>"));
  text_rankStat->SetText(Format(data_language::Get_element("global", "rankStat_info"),
                                data_global::Get_RankStatMult(userHero->rank), data::global().rank_statMult_perLv));
  DrawPrice();

  std::vector<const RankInfo*> rows;
  for (const auto& row : userHero->myData->rankInfo) {
    if (row->rank > 0) rows.push_back(row.get());
  }
  pooler.ClearAndPool(rows);
  if (rows.empty()) return;

  // The player has come for what the next ranks bring.
  const auto next =
      std::find_if(rows.begin(), rows.end() - 1, [&](const auto* row) { return row->rank > userHero->rank; });
  Extention_ScrollRect::ScrollToCenter(*pooler.parent->GetAbove<engine::ScrollView>(),
                                       engine::RectTransform::Of(*pooler.pool()[next - rows.begin()]), 1);
}

void outgame_ui_view_hero_rank::DrawPrice() {
  price = userHero->myData->Get_rankUpgrade_price(userHero->rank);
  obj_upgrade_price->SetActive(price.has_value());
  obj_upgrade_error->SetActive(!price);
  shownAsAffordable.reset();
  if (price) {
    text_upgrade_price->SetText(BigNumToString::ToString_BigNum(price->second));
    Frame();
  } else {
    const std::string& isHighest = data_language::Get_element("global", "isMaxLv");
    button_upgrade->Set_Lock(isHighest);
    text_upgrade_error->SetText(isHighest);
  }
}

void outgame_ui_view_hero_rank::Frame() {
  if (!price) return;
  const bool isAffordable = User::userData->bigCurrency->Can_Use(*price);
  if (std::exchange(shownAsAffordable, isAffordable) == isAffordable) return;
  Offers::ShowPayable(*button_upgrade, isAffordable, price->first->name);
  text_upgrade_price->SetColor(Offers::PriceColor(isAffordable));
}

void outgame_ui_view_hero_rank::OnClick_Upgrade() {
  const auto rankUp = [hero = userHero->myData] {
    if (const auto result = User::userData->hero->Get_element(hero)->Upgrade_rank())
      outgame::Ui().popup->Add(outgame_ui_popup_heroRankUpgrade_InitData(*result));
  };
  outgame::Ui().selector->Try_Show_Working(
      {.type = outgame_ui_selector_working_Type::rank, .action_onFinished = rankUp});
}

DESCRIBE(outgame_ui_view_hero_rank_element, Component, text_rank, text_info, text_rank_outline);

void outgame_ui_view_hero_rank_element::Initialize(const Value& value) {
  const auto* rankInfo = value.As<RankInfo>();
  if (!rankInfo) return;
  const auto* hero = GetNode().GetAbove<outgame_ui_view_hero>()->hero_selected();
  const bool isReached = User::userData->hero->Get_element(hero)->rank >= rankInfo->rank;
  text_rank->SetText(Concat(rankInfo->rank, "<size=20> Lv</size>"));
  text_rank->SetRim(isReached ? text_rank_outline : 0);
  text_info->SetText(rankInfo->ToString_info());
  // The row fades, its words stay.
  GetNode().Get<engine::Graphic>()->SetColor(Color(1, 1, 1, isReached ? 1 : 0.5f));
  text_info->SetColor(ColorPalette::GetColor(isReached ? "text_paper" : "text_paper_120"));
}
