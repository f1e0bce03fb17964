#pragma once

#include "Data/Economy/Shop.h"
#include "User/Part.h"

// The event that was running when a purchase began.
struct PurchaseMeta {
  std::string eventCode, eventSkinStyle;
};

// What a completed purchase grants, and the records that keep it from being granted twice. The store is elsewhere.
class UserData::IAP : public Child {
 public:
  static void Describe(engine::Class<IAP>& c);

  bool Can_Purchase(const data_iap_element* iap) const;
  // Records the receipt. None, and nothing granted, for a receipt seen before or a limited product already bought.
  std::optional<RewardResult> ConfirmPurchase(const data_iap_element* iap, std::string_view receiptID,
                                              const PurchaseMeta& purchaseMeta);

  bool Can_Receive_package_gem() const;
  std::optional<RewardResult> Receive_package_gem();

  // Mails what the bonus on treasure rooms would have added to those cleared before it; false when there are none.
  bool SendS2PackageRewardsMailAndProgressTask();

  int package_gem = 0;  // days still to claim
  int package_gem_earnDateIndex = 0;
  std::vector<std::string> purchasedLimitedIAP;
  Refresher OnChanged;

 private:
  void GrantPackage(std::string_view name, const PurchaseMeta& meta, RewardResult& result);
  void GrantNewHeroSkins(const PurchaseMeta& meta, RewardResult& result);
  void GrantCreamSkin(const PurchaseMeta& meta, RewardResult& result);
  void GrantSkinCoins(int amount, RewardResult& result);
  void AddBait(int most);
};
