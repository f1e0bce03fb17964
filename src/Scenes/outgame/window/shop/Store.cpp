#include "Scenes/outgame/window/shop/Store.h"

#include "Data/Economy/Shop.h"
#include "Data/Language/Language.h"
#include "Scenes/outgame/outgame.h"

void Store::Buy(std::string_view productName) {
  LogInfo("No store to buy ", productName, " from");
  outgame::Ui().toast->Print_LanguageCode("store_unavailable");
}

std::string Store::PriceText(const data_iap_element& product) {
  const std::string price = product.GetPriceString();
  return price.empty() ? data_language::Get_element("global", "upgrade_add") : price;
}
