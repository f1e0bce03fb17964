#include "PlayerTest.h"

namespace {

using Adverts = PlayerTest;
using Claims = PlayerTest;

class Purchases : public PlayerTest {
 protected:
  std::optional<RewardResult> Buy(std::string_view product, std::string_view style = "") {
    return user->iap->ConfirmPurchase(data::iap().Get_element(product), std::to_string(++receipts),
                                      {"spring", std::string(style)});
  }
  int receipts = 0;
};

TEST_F(Adverts, LevelsGoOnBeyondTheTable) {
  for (const auto& [experience, level, within, step] :
       {std::array{9, 0, 9, 10}, {29, 1, 19, 20}, {30, 2, 0, 30}, {480, 17, 0, 30}, {539, 18, 29, 30}}) {
    user->ads->level_experience = experience;
    const auto is = user->ads->Get_ads_level();
    EXPECT_EQ((std::array{is.level, is.experience, is.needExperience}), (std::array{level, within, step}))
        << experience;
  }
}

TEST_F(Adverts, TenOfAKindADayAndEachLevelOnceInOrder) {
  auto& ads = *user->ads;
  int watched = 0;
  while (ads.Add_ads_reward(UserData::Ads::kStamina)) ++watched;
  EXPECT_EQ(std::pair(watched, user->stamina->number_additional), std::pair(10, 100));
  EXPECT_FALSE(ads.Add_ads_reward(3));

  ads.Add_Experience(500);
  EXPECT_FALSE(ads.Add_level_reward(2));
  for (int level = 1; level <= 18; ++level) EXPECT_TRUE(ads.Add_level_reward(level)) << level;
  EXPECT_FALSE(ads.Add_level_reward(18));
  EXPECT_FALSE(ads.Add_level_reward(19));
  EXPECT_EQ(Amount("normal_gem"), 9 * 400);
  EXPECT_TRUE(ads.stat_s2_reward_cleared() && ads.stat_rank && ads.stat_mining && ads.stat_fishing);
  EXPECT_EQ(user->fishing->bait, global.fishing_baitMaxValue + global.fishing_packageAddBaitMaxValue);
}

TEST_F(Adverts, ASkipTicketNeverShortensARunningPeriod) {
  user->ads->Add_ads_skip_count(3);
  user->ads->Add_ads_skip_count(1);
  EXPECT_EQ(user->ads->Get_ads_skip_remains(), (16 + 48) * 3'600'000LL);
  Away(3 * kDay);
  EXPECT_TRUE(user->ads->Is_ads_skip_expired());
}

TEST_F(Claims, EachIsPaidOnceAlsoAcrossASave) {
  RewardItem_FromJson gem;
  gem.currencyList_code["normal_gem"] = 1;
  const std::function<std::optional<RewardResult>()> claims[] = {
      [&] { return user->api->RewardMail(-3, gem); },
      [&, code = "welcome"]() mutable { return user->api->UseCoupon(std::exchange(code, "WelCome"), gem); },
      [&] { return user->api->Try_Sns_Share(); },
      [&] { return user->dailyReward->Set_Reward(Today()); },
      [&] { return user->iap->ConfirmPurchase(data::iap().Get_element("gem_00"), "the same receipt", {}); },
      [&] {
        user->localMail->Set_AddNewMail({.id = "gift", .rewardItem = gem});
        return user->localMail->Set_RewardMail("gift");
      },
  };
  for (const auto& claim : claims) {
    const int gems = Amount("normal_gem");
    EXPECT_TRUE(claim());
    EXPECT_GT(Amount("normal_gem"), gems);
    Reload();
    const std::string paid = Holdings();
    EXPECT_FALSE(claim());
    EXPECT_EQ(Holdings(), paid);
  }
}

TEST_F(Claims, TheCalendarMovesOnlyByClaimsAndStartsAgain) {
  Tune(data::dailyReward().gemReward, {1, 10});
  for (const int day : {0, 5, 6}) user->dailyReward->Set_Reward(Today() + day);
  EXPECT_EQ(Amount("normal_gem"), 12);
}

TEST_F(Purchases, DailyOffersHaveALimitThatReturns) {
  Tune(global.dailyPurchase_staminaAdd_limit, 5);
  Tune(global.dailyPurchase_staminaAdd_needGem, 100);
  Tune(global.dailyPurchase_timeSkip_limit, 2);
  Tune(global.dailyPurchase_timeSkip_needGem, 10);
  auto& offers = *user->dailyPurchase;
  Amount("normal_gem") = 770;
  EXPECT_EQ(offers.Set_StaminaAdd_Purchase(3, Today())->stamina, 3);
  EXPECT_FALSE(offers.Set_StaminaAdd_Purchase(3, Today()));
  EXPECT_EQ(offers.Get_StaminaAdd_PurchasableAmount_Final(Today()), 2);
  EXPECT_EQ(offers.Get_StaminaAdd_PurchasableAmount_Final(Today() + 1), 4);
  EXPECT_TRUE(offers.Set_StaminaAdd_Purchase(4, Today() + 1));
  EXPECT_EQ(offers.Get_StaminaAdd_PurchasableAmount_OnlyLimits(Today() + 1), 1);

  EXPECT_TRUE(offers.Set_TimeSkip_Purchase(2, Today()));
  EXPECT_FALSE(offers.Set_TimeSkip_Purchase(1, Today()));
  EXPECT_EQ(std::pair(Amount("normal_gem"), Amount("normal_timeSkip")), std::pair(50, 2));
}

TEST_F(Purchases, ALimitedPackageIsGrantedOnce) {
  EXPECT_EQ(Buy("package_rank")->effects.size(), 2u);
  EXPECT_EQ(user->globalStat->Get_total(StatType::etherMult), 2);
  EXPECT_TRUE(user->api->Get_isPurchasedUser());
  EXPECT_FALSE(user->iap->Can_Purchase(data::iap().Get_element("package_rank")));
  EXPECT_FALSE(Buy("package_rank"));
  EXPECT_EQ(Counter("custom.iap"), 1);
}

TEST_F(Purchases, TheGemPackagePaysOnTwentyEightDays) {
  Buy("package_gem");
  const int gems = Amount("normal_gem");
  for (int halfDays = 0; halfDays < 70; ++halfDays) {
    EXPECT_EQ(user->iap->Can_Purchase(data::iap().Get_element("package_gem")), halfDays > 54) << halfDays;
    user->iap->Receive_package_gem();
    Away(kDay / 2);
  }
  EXPECT_EQ(Amount("normal_gem") - gems, 28 * 200);
}

TEST_F(Purchases, EventPackagesPayCoinsForSkinsTheyCannotGive) {
  const data_eventInfo& zodiac = *data::eventInfoDicionary().Find("zodiac");
  Tune(zodiac.iapTableCode, {zodiac.gachaTableCode.begin(), zodiac.gachaTableCode.begin() + 6});
  Tune(zodiac.iapCreamTableCode, {"cream.default.000", "cream.snow.000"});
  const struct {
    const char *product, *style;
    size_t skins;
    int coins;
  } cases[] = {{"package_newheroskin", "zodiac", 4, 0},        {"package_newheroskin", "zodiac", 2, 3200},
               {"package_newheroskin", "unheard of", 0, 6400}, {"package_creamthemeskin", "zodiac", 1, 0},
               {"package_creamthemeskin", "zodiac", 0, 4000},  {"package_creamthemeskin", "unheard of", 0, 4000}};
  for (const auto& c : cases) {
    Amount("skin_hero") = 0;
    const RewardResult result = *Buy(c.product, c.style);
    EXPECT_EQ(std::pair(result.skin.size() + result.creamSkin.size(), Amount("skin_hero")), std::pair(c.skins, c.coins))
        << c.product;
  }
  event = RunningEvent{"spring", now, now.AddDays(1)};
  EXPECT_FALSE(user->iap->Can_Purchase(data::iap().Get_element("package_creamthemeskin")));
}

TEST_F(Purchases, TheChestBonusMailsOnceWhatClearedRoomsWouldHaveAdded) {
  EXPECT_FALSE(user->iap->SendS2PackageRewardsMailAndProgressTask());
  const auto& chests = MazeRewardRoomTable::GetTable();
  const Codes rooms = chests.GetRewardRoomUIDs();
  const double missed = chests.GetGoldAmount(rooms[0]) + chests.GetGoldAmount(rooms[1]);
  const std::function<void()> buyPackage = [this] { Buy("package_s2"); };
  const std::function<void()> reachLevel = [this] { user->ads->ConfirmLevelUpEffect(16); };

  for (const auto& [first, second] : {std::pair(buyPackage, reachLevel), std::pair(reachLevel, buyPackage)}) {
    Load("");
    user->mazeStage->roomClearDic = {{rooms[0], true}, {rooms[1], true}};
    first();
    user->localMail->Set_RewardMail("localMail_s2BoostReward");
    EXPECT_EQ(BigAmount("normal_gold"), missed);
    EXPECT_EQ(user->localMail->Get_MailList_Rewarded().size(), 1u);

    // Rooms cleared with the bonus have paid it already.
    user->localMail->elements.clear();
    second();
    EXPECT_FALSE(user->localMail->Get_HasAnyNotRewardedMail());
  }
}

}  // namespace
