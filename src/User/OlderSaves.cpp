#include "User/OlderSaves.h"

#include <algorithm>

#include "Data/Progress/Quest.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "User/AllParts.h"

namespace {

// The Pot's measures were a thousand times larger once.
void MeasureThePotFiner(UserData& user) {
  constexpr int64_t kFiner = 1000;
  for (int* stock : {&user.alchemy->Get_UserCurrency()->number, &user.alchemy->potAmount})
    *stock = ClampedAmount(*stock * kFiner);
}

// Main quests from 4-1 on and the daily presents paid a tenth of today's Sugar Stars once, or a little more. The rest
// comes by mail, or whoever took them then would stand before monsters that count on it.
void SendRaisedRewards(UserData& user) {
  constexpr std::string_view kFirstRaised = "021", kMail = "localMail_raisedRewards", kGem = "normal_gem";
  constexpr int kMostPresents = 3650;
  int64_t gems = 0;
  for (const auto* quest : data::mainQuest().list()) {
    if (quest->name >= kFirstRaised && user.mainQuest->Get_IsCompleted(quest))
      gems += quest->rewardItem.Get_CurruncyValue(kGem).value_or(0);
  }
  const std::vector<int>& presents = data::dailyReward().gemReward;
  for (int day = 0; day < std::min(user.dailyReward->Dday, kMostPresents); ++day)
    gems += presents[day % presents.size()];
  gems = gems * 9 / 10;
  if (gems < 1) return;

  UserData::LocalMail::Element mail{.id = std::string(kMail), .textCode = std::string(kMail)};
  mail.rewardItem.currencyList_code[std::string(kGem)] = ClampedAmount(gems);
  user.localMail->Set_AddNewMail(std::move(mail));
}

}  // namespace

void OlderSaves::BringToTodaysPrices(UserData& user) {
  constexpr int kToday = 1;
  const bool isNewPlayer = !user.time_started;
  if (std::exchange(user.meta->prices, kToday) >= kToday || isNewPlayer) return;
  MeasureThePotFiner(user);
  SendRaisedRewards(user);
}
