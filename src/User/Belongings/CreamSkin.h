#pragma once

#include "Data/Economy/CreamSkin.h"
#include "User/Part.h"

// The cream skins that the player owns. Each is gained once and adds to the skins' attack power.
class UserData::CreamSkin : public Child {
 public:
  enum class State { hidden, idle };
  enum class UpgradeSkinResult { None, NotEnoughCurrency, AlreadyHas };

  static void Describe(engine::Class<CreamSkin>& c);

  State Get_State() const;
  bool Get_HasSkin(std::string_view code) const;
  bool Get_HasSkin(const data_creamSkin_element* skin) const { return Get_HasSkin(skin->name); }
  bool Get_CanUpgradeSkin(const data_creamSkin_element* skin) const;
  bool Get_CanUpgradeAnySkin() const;
  UpgradeSkinResult UpgradeSkin(const data_creamSkin_element* skin, bool isReward);

  float Get_totalStat();
  std::string Get_totalStat_toString();
  void Reset_totalStatCache() { totalStatCache.reset(); }

  std::vector<std::string> skinList;
  Refresher OnChanged;

 private:
  std::optional<float> totalStatCache;
};
