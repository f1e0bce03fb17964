#include "Scenes/widgets/ui_rewardElement.h"

#include "Data/Economy/Collection.h"
#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Skin.h"
#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/widgets/Outfit.h"
#include "Scenes/widgets/RewardPopupData.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/NumberFormat.h"
#include "Utilities/Text/Strings.h"

using BigNumToString::ToString_BigNum;

namespace {

std::string Grouped(int count) { return FormatNumber(count, "N0"); }

ui_about::Words Said(std::string_view sheet, std::string_view name, std::string_view storySheet,
                     std::string_view story) {
  return {data_language::Get_element(sheet, name), data_language::Get_element(storySheet, story)};
}

ui_about::Words Held(const std::string& currency) {
  return Said("currency", currency, "currency", Concat(currency, "_info"));
}

ui_about::Words Labelled(std::string_view thing) {
  return Said("label", Concat("thing.", thing), "label", Concat("thing.", thing, "_info"));
}

ui_about::Words Heirloom(const data_collection_element& row) {
  const int level = std::max(User::userData->collection->Get_element(&row)->lv, 1);
  std::vector<std::string> gains;
  for (const auto& [option, stats] : row.Get_LvInfo(level)->statInfo)
    gains.push_back(row.Get_StatInfo(option, level, false));
  return {row.ToString_name(), Extensions_String::Join(gains, "\n")};
}

}  // namespace

DESCRIBE(ui_rewardElement, Component, obj_common, obj_collection, text_number, text_collection_number, img_icon,
         img_rank, img_collection_icon, img_collection_fillAmount, staminaIcon, adsIcon, adsSkipIcon, plusSign,
         OPTIONAL(text_name), OPTIONAL(about));

std::vector<Value> ui_rewardElement::Get_uiInitDataList(const RewardItem& reward) {
  std::vector<Value> cells;
  if (reward.stamina) cells.emplace_back(InitData_Stamina{*reward.stamina});
  if (reward.ads_exp) cells.emplace_back(InitData_AdsExperience{*reward.ads_exp});
  if (reward.ads_skip_ticket) cells.emplace_back(InitData_AdsSkipTicket{*reward.ads_skip_ticket});
  for (const auto& skin : reward.Get_SkinList()) cells.emplace_back(InitData_Skin{skin});
  for (const auto& skin : reward.Get_CreamSkinList()) cells.emplace_back(InitData_CreamSkin{skin});
  for (const auto& box : reward.Get_CollectionBoxList()) cells.emplace_back(InitData_CollectionBox{box});
  for (const auto& piece : reward.Get_CollectionList()) cells.emplace_back(InitData_Collection{piece, true});
  for (const auto& amount : reward.Get_CurrencyList()) cells.emplace_back(InitData_Currency{amount});
  for (const auto& amount : reward.Get_BigCurrencyList()) cells.emplace_back(InitData_BigCurrency{amount});
  return cells;
}

ui_about::Words ui_rewardElement::InWords(const Value& value) {
  if (const auto* cell = value.As<InitData_Currency>()) return Held(cell->currency.first->name);
  if (const auto* big = value.As<InitData_BigCurrency>()) return Held(big->currency.first->name);
  if (const auto* skin = value.As<InitData_Skin>())
    return {skin->skin.first->ToString_name(), skin->skin.first->ToString_info()};
  if (const auto* cream = value.As<InitData_CreamSkin>())
    return Said("skin", cream->skin.first->name, "skin_info", cream->skin.first->name);
  if (const auto* piece = value.As<InitData_Collection>()) return Heirloom(*piece->collection.first);
  if (value.As<InitData_Stamina>()) return Labelled("spare");
  if (value.As<InitData_AdsExperience>()) return Labelled("samples");
  if (value.As<InitData_AdsSkipTicket>()) return Labelled("noQueue");
  if (value.As<InitData_CollectionBox>()) return Labelled("heirloomBox");
  return {};
}

void ui_rewardElement::Initialize(const Value& value) {
  if (text_name) text_name->SetText(InWords(value).name);
  if (about) about->tell = [value] { return InWords(value); };
  if (const auto* cell = value.As<InitData_Currency>()) {
    DrawCommon(cell->currency.first->icon(), ToString_BigNum(cell->currency.second));
  } else if (const auto* big = value.As<InitData_BigCurrency>()) {
    DrawCommon(big->currency.first->icon(), ToString_BigNum(big->currency.second));
  } else if (const auto* skin = value.As<InitData_Skin>()) {
    DrawCommon(skin->skin.first->icon(), Grouped(skin->skin.second), skin->skin.first->rankInfo().icon());
    Outfit::Shade(*img_icon, Outfit::IsOfStranger(*skin->skin.first));
  } else if (const auto* cream = value.As<InitData_CreamSkin>()) {
    DrawCommon(cream->skin.first->icon(), Grouped(cream->skin.second));
  } else if (const auto* stamina = value.As<InitData_Stamina>()) {
    DrawCommon(staminaIcon, Grouped(stamina->value));
  } else if (const auto* experience = value.As<InitData_AdsExperience>()) {
    DrawCommon(adsIcon, Grouped(experience->value));
  } else if (const auto* tickets = value.As<InitData_AdsSkipTicket>()) {
    DrawCommon(adsSkipIcon, Grouped(tickets->value));
  } else if (const auto* box = value.As<InitData_CollectionBox>()) {
    const auto& [code, count] = box->collectionBox;
    DrawCommon(data_collection_container::Get_Icon_CollectionBox(code), ToString_BigNum(count));
  } else if (const auto* piece = value.As<InitData_Collection>()) {
    DrawCollection(*piece);
  }
}

void ui_rewardElement::DrawCommon(const engine::Sprite* icon, std::string_view amount, const engine::Sprite* rank) {
  obj_common->SetActive(true);
  obj_collection->SetActive(false);
  img_icon->SetSprite(icon);
  Outfit::Shade(*img_icon, false);
  text_number->SetText(amount);
  img_rank->GetNode().SetActive(rank != nullptr);
  img_rank->SetSprite(rank);
}

void ui_rewardElement::DrawCollection(const InitData_Collection& piece) {
  const auto [row, count] = piece.collection;
  obj_common->SetActive(false);
  obj_collection->SetActive(true);
  img_collection_icon->SetSprite(row->icon());
  text_collection_number->SetText(Concat(piece.isRewardResult && plusSign ? "+" : "", ToString_BigNum(count)));
  if (!img_collection_fillAmount) return;

  const auto& owned = *User::userData->collection->Get_element(row);
  const auto* level = row->Get_LvInfo(owned.lv);
  const int need = level ? level->needAmount : 1;
  // The last level needs nothing more.
  img_collection_fillAmount->SetFillAmount(need > 0 ? static_cast<float>(owned.ownAmount) / need : 1);
}

DESCRIBE(ui_rewardResult_viewer, Component, prefabInstantiator);

void ui_rewardResult_viewer::Show(RewardResult rewardResult, std::function<void()> OnClose, HeroList friends) {
  outgame_ui_popup_reward_InitData initData(std::move(rewardResult));
  initData.OnClose_IfNotOutgame = std::move(OnClose);
  initData.friends = std::move(friends);
  if (Node* closed = prefabInstantiator.instance()) closed->SetActive(true);
  prefabInstantiator.Instantiate(std::move(initData));
}
