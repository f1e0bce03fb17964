/*
 * Finds the pictures, prefab and currency of a cream skin from its name and style, and searches
 * the table for a skin by style or for the one that is free.
 */
#include "Data/Economy/CreamSkin.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"

using namespace data::lookups;

ROW_KEYS(data_creamSkin_element, style, statAmount, currencyNum)

const data_currency_element* data_creamSkin_element::currency() const { return Currency("skin_hero"); }
const engine::Sprite* data_creamSkin_element::icon() const { return Icon("skin.", name); }
// Goes by style and not by name, so skins of one style share this picture.
const engine::Sprite* data_creamSkin_element::styleIcon() const { return Icon("skinStyle.", style); }
const engine::Template* data_creamSkin_element::prefab() const { return Prefab("prefabs/skins/cream/", name); }

const data_creamSkin_element* data_creamSkin_container::Get_ElementByStyle(std::string_view skinStyle) const {
  return FirstRow(list(), [&](const Row* skin) { return skin->style == skinStyle; });
}

const data_creamSkin_element* data_creamSkin_container::GetDefaultSkin() const {
  // A price of 0 is the only mark of the default skin, so the table should hold just one such row.
  return FirstRow(list(), [](const Row* skin) { return skin->currencyNum == 0; });
}
