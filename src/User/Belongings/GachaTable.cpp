/*
 * Builds the chance tables for three kinds of draw and picks skins from them. A table is built
 * when first asked for and kept by style in its Kind. The getters return references into that
 * store, so none may be used after ResetPredefinedTables.
 */
#include "User/Belongings/GachaTable.h"

#include <map>

#include "Data/Economy/Shop.h"
#include "Data/data.h"
#include "Engine/Core/NameMap.h"

namespace {

using SkinRankInfo = data_skin_container::SkinRankInfo;

struct Kind {
  const char* name;
  // Points at the rate field to read, which lets Build serve every kind of draw.
  float SkinRankInfo::*rate;
  bool heroesOnly;
  engine::NameMap<GachaTable> byStyle;
};

Kind normalDraw{"gacha_normal", &SkinRankInfo::normalGachaRate, false};
Kind freeDraw{"gacha_free", &SkinRankInfo::freeGachaRate, false};
Kind heroBonusDraw{"gacha_heroBonus", &SkinRankInfo::heroBonusGachaRate, true};

GachaTable Build(const Kind& kind, std::string_view style) {
  std::map<int, std::vector<const data_skin_element_playable*>> byRank;
  for (const data_skin_element* row : GachaTable::Get_SkinList(style)) {
    const auto* skin = dynamic_cast<const data_skin_element_playable*>(row);
    if (!skin || (kind.heroesOnly && skin->category() != data_skin_element::Category::hero)) continue;
    // Skins with no rate are left out before the rank is shared, so they do not thin the chances
    // of the others.
    if (skin->rankInfo().*kind.rate > 0) byRank[skin->rank].push_back(skin);
  }

  GachaTable built{.name = kind.name};
  if (!style.empty()) built.name.append("_").append(style);
  for (const auto& [rank, skins] : byRank) {
    // A rank rate of 0.06 over three skins gives each 0.02.
    for (const auto* skin : skins)
      built.table.push_back({skin->rankInfo().*kind.rate / static_cast<float>(skins.size()), skin});
  }
  return built;
}

const GachaTable& TableOf(Kind& kind, std::string_view style) {
  if (const auto found = kind.byStyle.find(style); found != kind.byStyle.end()) return found->second;
  return kind.byStyle.emplace(style, Build(kind, style)).first->second;
}

}  // namespace

std::vector<const data_skin_element*> GachaTable::Get_SkinList(std::string_view eventSkinStyle) {
  if (eventSkinStyle.empty()) return data::skin().list();
  const data_eventInfo* event = data::eventInfoDicionary().Find(eventSkinStyle);
  // An unknown style leads to an empty table, on which Pick must not be called.
  if (!event) return {};
  return event->Get_GachaTable();
}

const GachaTable& GachaTable::Get_NormalTable(std::string_view eventSkinStyle) {
  return TableOf(normalDraw, eventSkinStyle);
}

const GachaTable& GachaTable::Get_FreeTable(std::string_view eventSkinStyle) {
  return TableOf(freeDraw, eventSkinStyle);
}

const GachaTable& GachaTable::Get_HeroBonusTable(std::string_view eventSkinStyle) {
  return TableOf(heroBonusDraw, eventSkinStyle);
}

void GachaTable::ResetPredefinedTables() {
  for (Kind* kind : {&normalDraw, &freeDraw, &heroBonusDraw}) kind->byStyle.clear();
}

const data_skin_element_playable* GachaTable::Pick(double draw) const {
  double sum = 0;
  for (const Element& element : table) {
    sum += element.rate;
    // A draw on a boundary belongs to the earlier skin: with rates of 0.5 and 0.5, a draw of 0.5
    // gives the first.
    if (sum >= draw) return element.skin;
  }
  return table.front().skin;
}
