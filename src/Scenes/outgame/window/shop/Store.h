#pragma once

#include <string_view>

class data_iap_element;
class ui_button;
namespace engine {
class Text;
}

// Where products are bought for money. A screen hands the product over and does nothing more: a finished purchase
// comes back as a change of UserData::IAP.
namespace Store {

// A desktop has no store, and the player is told so.
void Buy(std::string_view productName);
// Writes a product's price on its button. While no store has named one the button is pale, and says so before it is
// pressed.
void ShowPrice(const data_iap_element& product, ui_button& button, engine::Text& label);

}  // namespace Store
