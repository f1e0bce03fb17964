/*
 * Finds skins by category, type and style, and works out what a playable skin costs and brings.
 * Price and bonus are not stored with the skin: its rank leads to a SkinRankInfo in the container,
 * and the amounts for several levels are multiplied up from there. The character skins use
 * skinType as the key of a character, while facilities use it as the type of building. The
 * pictures, prefabs and texts are found through paths and keys made from the row's fields.
 */
#include "Data/Economy/Skin.h"

#include "Data/Characters/Character.h"
#include "Data/DataNumPairDic.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

ROW_KEYS(data_skin_element, skinType)
DERIVED_KEYS(data_skin_element_playable, data_skin_element, maxLv, rank, style, worth)
KIND_KEYS(data_skin_element_enemy, data_skin_element)
KIND_KEYS(data_skin_element_hero, data_skin_element_playable)
KIND_KEYS(data_skin_element_facility, data_skin_element_playable)
KIND_KEYS(data_skin_element_furniture, data_skin_element_playable, variations)
RECORD_KEYS(data_skin_container, rankInfos, styleFilterList)

void data_skin_container::SkinRankInfo::Describe(engine::Class<SkinRankInfo>& c) {
  // currencyNum is missing from this list because it needs more than a plain key: it has the alias
  // "currency" and a range that starts at 0.
  KEYS(SkinRankInfo, rank, stat, normalGachaRate, freeGachaRate, heroBonusGachaRate)
  c.Field("currencyNum", &SkinRankInfo::currencyNum).Alias("currency").Range(0, std::numeric_limits<int>::max());
}

std::string data_skin_element::prefabPath() const {
  // The category's enumerator name is part of the path, so renaming an enumerator moves the
  // prefabs. A hero skin "red" with skinType "knight" gives prefabs/skins/hero/knight/red.
  return engine::Concat("prefabs/skins/", engine::EnumName(category()), "/", skinType, "/", name);
}

const engine::Template* data_skin_element::prefab() const { return LoadPrefab(prefabPath()); }

const engine::Sprite* data_skin_container::SkinRankInfo::icon() const { return Icon("skinRank.", rank); }

engine::Color data_skin_container::SkinRankInfo::color() const {
  return ColorPalette::GetColor(engine::Concat("skinRank_", rank));
}

data_skin_container::List data_skin_container::Get_SkinList(data_skin_element::Category category) const {
  return Where(list(), [&](const Row* skin) { return skin->category() == category; });
}

data_skin_container::List data_skin_container::Get_SkinList(data_skin_element::Category category,
                                                            std::string_view skinType,
                                                            std::string_view skinStyle) const {
  // Narrows the category's list further, so the type and style tests only see skins of the right
  // category.
  return Where(Get_SkinList(category), [&](const Row* skin) {
    if (skin->skinType != skinType) return false;
    // Only playable skins have a style. An enemy skin therefore passes when no style is asked for
    // and fails for any named style.
    const auto* playable = dynamic_cast<const data_skin_element_playable*>(skin);
    return skinStyle.empty() || (playable && playable->style == skinStyle);
  });
}

const engine::Sprite* data_skin_container::Get_StyleIcon(std::string_view styleCode) {
  // An empty code stands for all styles here as well, and has an icon of its own.
  return Icon("skinStyle.", styleCode.empty() ? "all" : styleCode);
}

const data_character_element* data_skin_element_enemy::character() const {
  return data::character().Get_element(skinType);
}

const data_skin_container::SkinRankInfo& data_skin_element_playable::rankInfo() const {
  // Stands in for a rank that rankInfos does not list. All its numbers are 0, so such a skin costs
  // nothing and brings nothing. It is static because the method returns a reference.
  static const data_skin_container::SkinRankInfo kWorthless;
  const auto* info = data::skin().rankInfos.Find(rank);
  return info ? *info : kWorthless;
}

CurrencyAmount data_skin_element_playable::Get_totalNeedPrice(int addLv) const {
  // Widened to 64 bits before multiplying, since the product can pass the int limit: 100000 levels
  // at 30000 each make 3000000000, above 2147483647. ClampedAmount gets the full product.
  return {currency(), ClampedAmount(int64_t{addLv} * currencyNum())};
}

float data_skin_element_playable::Get_stat(int current_lv) const {
  // Grows in a straight line: with a stat() of 0.5, level 4 gives 2. Below level 1 there is no
  // bonus, so a negative level cannot turn into a penalty.
  return current_lv < 1 ? 0 : stat() * static_cast<float>(current_lv);
}

const engine::Sprite* data_skin_element_playable::icon() const { return SkinIcon("skin." + name); }
const engine::Sprite* data_skin_element_playable::styleIcon() const { return Icon("skinStyle.", style); }
std::string data_skin_element_playable::ToString_name() const { return Text("skin", name); }
std::string data_skin_element_playable::ToString_info() const { return Text("skin_info", name); }

std::string data_skin_element_playable::ToString_LvInfo(int lv) const {
  // Below level 1 there is no label at all, rather than "Lv.0".
  return lv < 1 ? "" : engine::Concat("Lv.", lv);
}

std::string data_skin_element_playable::ToString_statInfo(int lv) const {
  return Format(Text("globalStat", "attackPower"), Get_stat(lv));
}

std::string data_skin_element_playable::ToString_statInfo_perLv() const {
  return Format(Text("globalStat", "perLv"), stat());
}

const data_currency_element* data_skin_element_hero::currency() const { return Currency("skin_hero"); }

const data_character_element* data_skin_element_hero::character() const {
  return data::character().Get_element(skinType);
}

std::vector<const data_skin_element_hero*> data_skin_element_hero::Get_SkinList(
    const data_character_element_hero* character) {
  // A null character matches no skin, so the result is an empty list.
  return Where(data::skin().Get_listOfType<data_skin_element_hero>(),
               [&](const auto* skin) { return character && skin->skinType == character->name; });
}

const data_skin_element_hero* data_skin_element_hero::Get_Default(const data_character_element_hero* character) {
  if (!character) return nullptr;
  // A hero's default skin is the first one of rank 0 in the character's own list; nullptr if there
  // is none.
  return FirstRow(character->Get_mySkinList(), [](const auto* skin) { return skin->rank == 0; });
}

const data_currency_element* data_skin_element_furniture::currency() const { return Currency("skin_town"); }
// For furniture a level counts pieces, so it is shown against the maximum: 3 of 10 reads "3/10".
// Unlike the base text, level 0 is shown too, as "0/10".
std::string data_skin_element_furniture::ToString_LvInfo(int lv) const { return engine::Concat(lv, "/", maxLv); }

std::string data_skin_element_furniture::ToString_statInfo_perLv() const {
  // Uses the text for a bonus per piece in place of the one per level.
  return Format(Text("globalStat", "perNum"), stat());
}

const data_currency_element* data_skin_element_facility::currency() const { return Currency("skin_town"); }

const data_skin_element_facility* data_skin_element_facility::Get_DefaultSkin(std::string_view skinType) {
  // Facilities mark their default by the style "default", not by rank 0 as heroes do.
  return FirstRow(data::skin().Get_listOfType<data_skin_element_facility>(),
                  [&](const auto* skin) { return skin->style == "default" && skin->skinType == skinType; });
}

const engine::Template* data_skin_element_facility::Get_HiddenPrefab(std::string_view skinType) {
  // Depends on the type of facility alone, so it can be asked for without having a skin row.
  return Prefab("prefabs/town/facility.", skinType, ".hidden");
}

const engine::Template* data_skin_element_facility::Get_RevealedPrefab(std::string_view skinType) {
  return Prefab("prefabs/town/facility.", skinType, ".revealed");
}
