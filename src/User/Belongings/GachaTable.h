#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/Economy/Skin.h"

// The skins that a kind of draw can bring, with their chances. Each is built once for an event's style (the empty
// style: no event) and kept; the skins of a rank share that rank's chance equally.
class GachaTable {
 public:
  struct Element {
    double rate = 0;
    const data_skin_element_playable* skin = nullptr;
  };
  struct ResultElement {
    bool duplicated() const { return skin && currency; }

    const data_skin_element_playable* skin = nullptr;
    std::optional<CurrencyAmount> currency;  // paid in place of a level
    const data_skin_container::SkinRankInfo* rankInfo = nullptr;
  };

  static std::vector<const data_skin_element*> Get_SkinList(std::string_view eventSkinStyle);
  static const GachaTable& Get_NormalTable(std::string_view eventSkinStyle);
  static const GachaTable& Get_FreeTable(std::string_view eventSkinStyle);
  static const GachaTable& Get_HeroBonusTable(std::string_view eventSkinStyle);
  static void ResetPredefinedTables();

  // The skin for a draw from 0 up to 1; the first one when the chances run out. The table must not be empty.
  const data_skin_element_playable* Pick(double draw) const;

  std::string name;
  std::vector<Element> table;
};
