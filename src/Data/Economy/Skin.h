/*
 * Models skins as a small class tree: a common base with a prefab, a playable layer with levels
 * and prices, and a concrete class for each category. The container holds rows of all kinds in one
 * table, together with the rank table from which playable skins read their price and bonus.
 * Callers tell the kinds apart by category() or by asking for rows of one type.
 */
#pragma once

#include "Data/DataContainer.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/OrderedMap.h"

// Lets code that only needs a prefab take any skin without knowing its class.
class IPrefabSkinDataElement {
 public:
  virtual const engine::Template* prefab() const = 0;

 protected:
  // Protected and not virtual, so nobody can delete a skin through this interface.
  ~IPrefabSkinDataElement() = default;
};

// A look of a hero, a monster or a facility, or a piece of furniture.
class data_skin_element : public DataElement_Json, public IPrefabSkinDataElement {
 public:
  static void Describe(engine::Class<data_skin_element>& c);

  enum class Category { hero, enemy, facility, furniture };

  // Added to the kinds that a character wears, which are enemy and hero skins. Facilities and
  // furniture lack it.
  class ICharacter {
   public:
    virtual const data_character_element* character() const = 0;

   protected:
    ~ICharacter() = default;
  };

  const engine::Template* prefab() const override;
  std::string prefabPath() const;
  // Fixed by the class and not read from the row. It drives both the prefab path and the filter of
  // Get_SkinList, so a new kind needs its own enumerator.
  virtual Category category() const = 0;

  std::string skinType;  // the character that wears it, or the type of town object
};

// Keeps the skins of every category, and the rank table that they share.
class data_skin_container : public DataContainer_Json<data_skin_element> {
 public:
  static void Describe(engine::Class<data_skin_container>& c);

  struct SkinRankInfo {
    static void Describe(engine::Class<SkinRankInfo>& c);

    const engine::Sprite* icon() const;
    engine::Color color() const;

    int rank = 0;
    int currencyNum = 0;  // the price of a level
    float stat = 0;       // the bonus of a level
    float normalGachaRate = 0, freeGachaRate = 0, heroBonusGachaRate = 0;
  };

  // Walks the whole table on each call and builds a new list.
  List Get_SkinList(data_skin_element::Category category) const;
  // An empty style stands for all.
  List Get_SkinList(data_skin_element::Category category, std::string_view skinType, std::string_view skinStyle) const;
  static const engine::Sprite* Get_StyleIcon(std::string_view styleCode);

  // Looked up by a skin's rank; a rank missing here gives a skin without price or bonus.
  engine::OrderedMap<int, SkinRankInfo> rankInfos;
  Codes styleFilterList;
};

class data_skin_element_enemy : public data_skin_element, public data_skin_element::ICharacter {
 public:
  static void Describe(engine::Class<data_skin_element_enemy>& c);

  Category category() const override { return Category::enemy; }
  const data_character_element* character() const override;
};

// A skin that the player owns and raises. Its rank sets the price and the bonus of each level.
class data_skin_element_playable : public data_skin_element {
 public:
  static void Describe(engine::Class<data_skin_element_playable>& c);

  const data_skin_container::SkinRankInfo& rankInfo() const;
  // Each concrete kind names the currency that its levels cost; the amount comes from the rank.
  virtual const data_currency_element* currency() const = 0;
  int currencyNum() const { return rankInfo().currencyNum; }
  // The price of a single level, by the same calculation as for several.
  CurrencyAmount Get_BasePrice() const { return Get_totalNeedPrice(1); }
  CurrencyAmount Get_totalNeedPrice(int addLv) const;
  // Whether there is still room for another level: with a maxLv of 10, level 9 gives true and
  // level 10 false.
  bool Get_isRewardable(int currentLv) const { return currentLv < maxLv; }
  // The bonus of one level: a rank stat of 2 and a worth of 0.5 give 1.
  float stat() const { return rankInfo().stat * worth; }
  float Get_stat(int current_lv) const;

  const engine::Sprite* icon() const;
  const engine::Sprite* styleIcon() const;
  std::string ToString_name() const;
  std::string ToString_info() const;
  virtual std::string ToString_LvInfo(int lv) const;
  std::string ToString_statInfo(int lv) const;
  virtual std::string ToString_statInfo_perLv() const;

  int maxLv = 0, rank = 0;
  std::string style;
  float worth = 1;  // the share of its rank's bonus that a level brings
};

class data_skin_element_hero : public data_skin_element_playable, public data_skin_element::ICharacter {
 public:
  static void Describe(engine::Class<data_skin_element_hero>& c);

  Category category() const override { return Category::hero; }
  const data_currency_element* currency() const override;
  const data_character_element* character() const override;

  // Compares skinType with the character's name; a null character gives an empty list.
  static std::vector<const data_skin_element_hero*> Get_SkinList(const data_character_element_hero* character);
  static const data_skin_element_hero* Get_Default(const data_character_element_hero* character);
};

// Furniture is owned in numbers, so its level is the count of pieces.
class data_skin_element_furniture : public data_skin_element_playable {
 public:
  static void Describe(engine::Class<data_skin_element_furniture>& c);

  Category category() const override { return Category::furniture; }
  const data_currency_element* currency() const override;
  std::string ToString_LvInfo(int lv) const override;
  std::string ToString_statInfo_perLv() const override;
  // Every piece owned can be set up, so the limit equals the level.
  float Get_maxSetupAmount(int lv) const { return static_cast<float>(lv); }
  // Both 0, the value of a row that sets none, and 1 mean that there is only one look.
  bool HasVariation() const { return variations > 1; }

  int variations = 0;
};

class data_skin_element_facility : public data_skin_element_playable {
 public:
  static void Describe(engine::Class<data_skin_element_facility>& c);

  Category category() const override { return Category::facility; }
  const data_currency_element* currency() const override;

  // The facility skin of this type whose style is "default", or nullptr.
  static const data_skin_element_facility* Get_DefaultSkin(std::string_view skinType);
  static const engine::Template* Get_HiddenPrefab(std::string_view skinType);
  static const engine::Template* Get_RevealedPrefab(std::string_view skinType);
};
