#pragma once

#include <string>
#include <string_view>

class data_iap_element;

// Where products are bought for money. A screen hands the product over and does nothing more: a finished purchase
// comes back as a change of UserData::IAP.
namespace Store {

// A desktop has no store, and the player is told so.
void Buy(std::string_view productName);
// For a product's button: its price, or "Buy" while no store has named one.
std::string PriceText(const data_iap_element& product);

}  // namespace Store
