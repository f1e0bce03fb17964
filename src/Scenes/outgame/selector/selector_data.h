#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/Rows.h"
#include "Utilities/Text/Format.h"

// What the selectors that many screens open are opened with; each selector gives its own the short name.

// "warning": a question, or something to acknowledge.
struct outgame_ui_selector_warning_InitData {
  std::string text_code;                               // sheet "selector_warning"
  std::string ok_code = "ok", cancel_code = "cancel";  // sheet "button"
  std::function<void()> action_ok, action_cancel;      // run after the dialog has closed
  bool canCancel = true;
  std::vector<FormatArgument> param;
  // The template that asks. What can't be undone takes "parting": red for "yes", honey for what keeps everything. A
  // second such question in a row is "parting_again", whose answers have changed sides.
  std::string_view look = "warning";
};

// Also the names of the little plays, and the codes of the sheet "workingEnum".
enum class outgame_ui_selector_working_Type {
  cook,
  goldLv,
  rank,
  stage,
  skin_town,
  skin_hero,
  miningLv,
  alchemy_melting,
  alchemy_making,
  collection_upgrading,
  collection_making,
};

// "working", through outgame_ui_selector::Try_Show_Working.
struct outgame_ui_selector_working_InitData {
  outgame_ui_selector_working_Type type{};
  std::function<void()> action_onFinished, action_onCancel;
};

// "party"
struct outgame_ui_selector_party_PartyInfo {
  std::string partyCode;
  int partyMaxNum = 0;
  HeroList recommendedHeroes;
  const engine::Sprite* place = nullptr;  // where they are going
};

// "partySpirit"
struct outgame_ui_selector_partySpirit_PartyInfo {
  std::string partyCode;
};

enum class outgame_ui_selector_buyStamina_PurchaseType { dailyPurchase, normal };

// "buyStamina"
struct outgame_ui_selector_buyStamina_InitData {
  outgame_ui_selector_buyStamina_PurchaseType purchaseType{};
  int currentDateIndex = 0;  // the player data's today, for the daily offer
};

enum class TimeSkipElementBuyType { Gem, Stamina, StaminaAdd };

// "buyTimeSkip"
struct outgame_ui_selector_buyTimeSkip_InitData {
  TimeSkipElementBuyType timeSkipElementBuyType{};
};

// "buyTimeSkipDailyPurchase"
struct outgame_ui_selector_buyTimeSkipDailyPurchase_InitData {
  int currentDateIndex = 0;
};
