#pragma once

#include "User/Part.h"

// What the player has claimed from outside the game, so that nothing is claimed twice, and the boxes of events.
class UserData::API : public Child {
 public:
  // The boxes that appear in the town while an event runs, by event code.
  class EventState : public Child {
   public:
    struct Element {
      static void Describe(engine::Class<Element>& c);
      int Get_CurrentBoxNum() const;
      int Get_TotalBoxFoundNum() const { return Get_CurrentBoxNum() + box_used; }

      int64_t time_boxAdded = 0;
      float box_charged = 0;
      int box_used = 0;
      bool iapPurchased = false, iapCreamPurchased = false;
    };

    static void Describe(engine::Class<EventState>& c);
    Element* Get_Element(std::string_view eventCode) { return &dic[eventCode]; }
    std::optional<RewardResult> CollectBox(std::string_view eventCode, int boxNumber);

    engine::OrderedMap<std::string, Element> dic;
    Refresher OnChanged;
  };

  static void Describe(engine::Class<API>& c);
  void initialize(UserData* owner) override;

  // Each gives none when it was claimed before.
  std::optional<RewardResult> RewardMail(int mailIndex, const RewardItem& rewardItem);
  std::optional<RewardResult> UseCoupon(std::string_view code, const RewardItem& rewardItem);
  std::optional<RewardResult> Try_Sns_Share();
  bool Get_isPurchasedUser() const { return !usedIAP.empty(); }

  std::vector<std::string> usedCoupons;  // in capitals
  std::vector<int> usedMails;
  std::vector<std::string> usedIAP;  // receipt ids
  EventState eventState;
  bool snsShared = false;
};
