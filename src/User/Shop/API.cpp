#include "User/Shop/API.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Economy/Currency.h"
#include "User/SavedRanges.h"
#include "Utilities/Text/Strings.h"

namespace {

// False when the claim was recorded before.
template <class Claim>
bool Record(std::vector<Claim>& claims, Claim claim) {
  if (std::ranges::find(claims, claim) != claims.end()) return false;
  claims.push_back(std::move(claim));
  return true;
}

}  // namespace

void UserData::API::EventState::Element::Describe(engine::Class<Element>& c) {
  MEMBERS(time_boxAdded);
  c.Field("box_charged", &Element::box_charged).Range(-saved::kCount, saved::kCount);
  c.Field("box_used", &Element::box_used).Range(0, saved::kCount);
  MEMBERS(iapPurchased, iapCreamPurchased);
}

int UserData::API::EventState::Element::Get_CurrentBoxNum() const { return static_cast<int>(std::floor(box_charged)); }

void UserData::API::EventState::Describe(engine::Class<EventState>& c) { MEMBERS(dic); }

std::optional<RewardResult> UserData::API::EventState::CollectBox(std::string_view eventCode, int boxNumber) {
  Element& boxes = *Get_Element(eventCode);
  if (boxNumber < 0 || boxes.Get_CurrentBoxNum() < boxNumber) return {};
  boxes.box_charged -= static_cast<float>(boxNumber);
  boxes.box_used += boxNumber;

  RewardResult result;
  result.currency.Add(data::currency().Get_element("normal_event"),
                      ClampedAmount(int64_t{boxNumber} * data::global().event_box_currencyValue));
  root->currency->Add_dic(result.currency);
  OnChanged.Invoke();
  return result;
}

void UserData::API::Describe(engine::Class<API>& c) { MEMBERS(usedCoupons, usedMails, usedIAP, eventState, snsShared); }

void UserData::API::initialize(UserData* owner) {
  Child::initialize(owner);
  eventState.initialize(owner);
}

std::optional<RewardResult> UserData::API::RewardMail(int mailIndex, const RewardItem& rewardItem) {
  if (!Record(usedMails, mailIndex)) return {};
  return root->Set_Reward(rewardItem);
}

std::optional<RewardResult> UserData::API::UseCoupon(std::string_view code, const RewardItem& rewardItem) {
  if (!Record(usedCoupons, Extensions_String::ToUpper(code))) return {};
  return root->Set_Reward(rewardItem);
}

std::optional<RewardResult> UserData::API::Try_Sns_Share() {
  if (snsShared) return {};
  snsShared = true;
  return root->Set_Reward(RewardItem_Dynamic().AddCurrency("normal_gem", data::global().sns_share_gem_rewardAmount));
}
