#include "Scenes/outgame/window/shop/Store.h"

#include "Data/Economy/Shop.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/ui_button.h"

void Store::Buy(std::string_view productName) {
  LogInfo("No store to buy ", productName, " from");
  outgame::Ui().toast->Print_LanguageCode("store_unavailable");
}

void Store::ShowPrice(const data_iap_element& product, ui_button& button, engine::Text& label) {
  const std::string price = product.GetPriceString();
  button.isPale = price.empty();
  label.SetText(price.empty() ? AppServices::Text("label", "shop.notSoldHere") : price);
}
