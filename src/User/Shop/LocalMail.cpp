#include "User/Shop/LocalMail.h"

#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"

void UserData::LocalMail::Element::Describe(engine::Class<Element>& c) {
  MEMBERS(id, textCode, rewardItem, isRewarded);
}

std::string UserData::LocalMail::Element::Get_Text() const {
  return data::language().Get_element("localMailInfo", textCode);
}

void UserData::LocalMail::Describe(engine::Class<LocalMail>& c) { MEMBERS(elements); }

void UserData::LocalMail::Set_AddNewMail(Element element) {
  if (elements.Contains(element.id)) return;
  Element& mail = elements[element.id];
  mail = std::move(element);
  onAnyMailChanged.Invoke();
}

std::optional<RewardResult> UserData::LocalMail::Set_RewardMail(std::string_view id) {
  Element* mail = elements.Find(id);
  if (!mail || mail->isRewarded) return {};
  mail->isRewarded = true;
  auto result = root->Set_Reward(mail->rewardItem);
  onAnyMailChanged.Invoke();
  return result;
}

bool UserData::LocalMail::Get_HasAnyNotRewardedMail() const {
  return std::ranges::any_of(elements, [](const auto& entry) { return !entry.second.isRewarded; });
}

std::vector<const UserData::LocalMail::Element*> UserData::LocalMail::List(bool isRewarded) const {
  std::vector<const Element*> mails;
  for (const auto& [id, mail] : elements) {
    if (mail.isRewarded == isRewarded) mails.push_back(&mail);
  }
  return mails;
}
