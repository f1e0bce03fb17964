#pragma once

#include "User/Part.h"

// Mails that the game itself puts beside the server's. They are never removed, only marked as claimed.
class UserData::LocalMail : public Child {
 public:
  struct Element {
    static void Describe(engine::Class<Element>& c);
    std::string Get_Text() const;

    std::string id, textCode;
    RewardItem_FromJson rewardItem;
    bool isRewarded = false;
  };

  static void Describe(engine::Class<LocalMail>& c);

  // A second mail with the same id is dropped.
  void Set_AddNewMail(Element element);
  std::optional<RewardResult> Set_RewardMail(std::string_view id);
  std::vector<const Element*> Get_MailList_NotRewarded() const { return List(false); }
  std::vector<const Element*> Get_MailList_Rewarded() const { return List(true); }
  bool Get_HasAnyNotRewardedMail() const;

  engine::OrderedMap<std::string, Element> elements;
  Refresher onAnyMailChanged;

 private:
  std::vector<const Element*> List(bool isRewarded) const;
};
