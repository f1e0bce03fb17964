#pragma once

#include "User/Belongings/GachaTable.h"
#include "User/RandomStreams.h"

namespace user_element {

// An enemy's skin has no levels: it stays locked and refuses every upgrade.
class Skin : public UserData::DicElement<data_skin_element> {
 public:
  enum class State { locked, normal, max };
  struct UpgradeResult {
    const data_skin_element_playable* skin = nullptr;
    int lv_before = 0, lv_after = 0;
  };

  static void Describe(engine::Class<Skin>& c);

  const data_skin_element_playable* playable() const;
  bool isNew() const { return lv >= 1 && !confirmed; }
  void Set_Confirmed();
  State Get_state() const;

  bool Can_Upgrade(int addLv) const;
  std::optional<UpgradeResult> Upgrade(int addLv, bool isReward);
  // What a further copy is paid as; none while it can still be a level.
  std::optional<CurrencyAmount> Can_Reward() const;

  int lv = 0;
  bool confirmed = false;

 private:
  bool HasRoomFor(int addLv) const;
};

}  // namespace user_element

// The levels of hero and town skins, and the draws that bring them.
class UserData::Skin : public Dic<data_skin_element, user_element::Skin> {
 public:
  using Draws = std::vector<GachaTable::ResultElement>;

  static void Describe(engine::Class<Skin>& c);

  float Get_totalStat();
  void Reset_totalStatCache() { totalStatCache.reset(); }

  // An empty skin type means any.
  bool Get_hasNew(data_skin_element::Category category, std::string_view skinType = {}) const;
  bool Get_hasNewOrCanUpgrade(data_skin_element::Category category, std::string_view skinType = {}) const;
  bool Get_anyHeroSkin_canUpgrade();
  bool Get_anyHeroSkin_canUpgrade(const data_character_element_hero* hero);
  bool Get_anyFurniture_canUpgrade();
  bool Get_anyElement_canUpgrade();

  bool Get_FreeGachaEnabled() const { return !freeGachaDateIndex; }
  // No draws, and nothing changed, when the draw is used up or cannot be paid, or the style has nothing to draw.
  Draws Try_FreeGacha(std::string_view skinStyle, CurrencyAmount& eventCurrency);
  Draws Try_NormalGacha(std::string_view skinStyle, CurrencyAmount& eventCurrency);
  Draws DoGacha(int number, const GachaTable& gachaTable, Random::Element& random);

  std::optional<RewardResult> BuySkin_WithEventCurrency(const data_skin_element_playable* targetSkin);
  bool Get_CanBuyAnyEventSkin(std::string_view skinStyle);

  void Set_StyleFilter(std::string_view code);

  std::optional<int> freeGachaDateIndex;  // none while the free draw is there to take
  Refresher OnFreeGachaStateChanged;
  std::string styleFilter;
  Refresher OnChanged_StyleFilter;

 private:
  bool Can_BuyWithEventCurrency(const data_skin_element_playable* skin);
  CurrencyAmount FinishGacha(std::string_view counter, int draws);

  std::optional<float> totalStatCache;
};
