#include <random>
#include <set>

#include "Engine/Assets/Resources.h"
#include "PlayerTest.h"

namespace {

// Calls every rule that changes something, in any order and with any argument, as no screen would.
class RandomCalls : public PlayerTest {
 protected:
  using Call = std::function<void()>;

  int Below(size_t count) { return static_cast<int>(generator() % count); }
  bool Coin() { return Below(2); }
  int Small() { return Below(12) - 2; }
  int Any() { return Below(8) ? Small() : Pick(std::array{INT32_MIN, -1000, 1000, 1 << 30, INT32_MAX}); }
  template <class List>
  typename List::value_type Pick(const List& list) {
    return list[Below(list.size())];
  }
  const char* Style() { return Pick(std::array{"", "", "zodiac", "unheard of"}); }
  StageFloorPair Floor() { return {Pick(data::stage().list()), Small()}; }

  // A reward that was paid, under a name that only it has.
  template <class Paid, class... Name>
  void Once(const Paid& paid, const Name&... name) {
    if (!paid) return;
    EXPECT_TRUE(paidBefore.insert(engine::Concat(name...)).second) << "paid twice: " << engine::Concat(name...);
  }

  RewardItem_FromJson WildReward() {
    RewardItem_FromJson reward;
    reward.stamina = Any();
    reward.ads_exp = Small();
    reward.ads_skip_ticket = Any();
    reward.currencyList_code[Pick(data::currency().list())->name] = Any();
    reward.bigCurrencyList_code[Pick(data::bigcurrency().list())->name] =
        Pick(std::array<double, 5>{-1, 1e4, 1e8, 1e9, NAN});
    reward.skinList_code[Pick(data::skin().list())->name] = Any();
    reward.collectionList_code[Pick(data::collection().list())->name] = Any();
    reward.collectionBoxList_code[Pick(std::array{"s1", "s3", "s4"})] = Small();
    return reward;
  }

  std::vector<Call> EconomyCalls() {
    return {
        [this] {
          Away(Pick(std::array{0.016, 1.0, 600.0, 40'000.0}));
        },
        [this] { user->Set_Reward(WildReward()); },
        [this] { Pick(user->currency->All())->Use(Any()); },
        [this] { Pick(user->bigCurrency->All())->Use(Any()); },
        [this] { user->stamina->Use(Any()); },
        [this] { Coin() ? user->currency->Buy_TimeSkip_gem(Any()) : user->currency->Buy_TimeSkip_stamina(Any()); },
        [this] { user->currency->Buy_TimeSkip_staminaAdd(Any()); },
        [this] { user->stamina->Add_Buy(Any()); },
        [this] { Coin() ? user->stamina->Add_Free_Advertise() : user->stamina->Add_Free_PurchasedUser(); },
        [this] { user->dailyPurchase->Set_StaminaAdd_Purchase(Any(), Today()); },
        [this] { user->dailyPurchase->Set_TimeSkip_Purchase(Any(), Today()); },
        [this] { user->food->Check_NewElement(); },
        [this] { user->food->TimeSkip(Any()); },
        [this] {
          if (Below(20) == 0) user->food->AutoAdd(Any());
        },
        [this] {
          auto* dish = Pick(user->food->All());
          if (const int count = Any(); dish->Can_Add(count)) dish->Add(count);
        },
        [this] {
          user->alchemy->Melt(user->alchemy->Get_MeltSourceList()[Below(user->alchemy->Get_MeltSourceList().size())],
                              Any());
        },
        [this] {
          std::optional<RewardResult> made;
          user->alchemy->Making(Pick(user->alchemy->Get_MakingSourceList()), Any(), made);
        },
        [this] { user->fishing->Set_FishReward(); },
        [this] { Coin() ? user->fishing->Set_InstallTrap(Any()) : user->fishing->Set_UninstallTrap(); },
        [this] { Once(user->fishing->Set_TrapReward(), "trap ", Today()); },
        [this] { user->api->eventState.CollectBox(event->code, Any()); },
        [this] { user->ads->Add_ads_reward(Any()); },
    };
  }

  std::vector<Call> GrowthCalls() {
    return {
        [this] { user->hero->Check_NewHeroes(); },
        [this] { Pick(user->hero->All())->Upgrade_rank(); },
        [this] { Pick(user->goldLv->All())->Upgrade(); },
        [this] { Pick(user->miningLv->All())->Upgrade(); },
        [this] { Pick(user->skin->All())->Upgrade(Any(), Coin()); },
        [this] { user->skin->BuySkin_WithEventCurrency(Pick(user->skin->All())->playable()); },
        [this] { Pick(user->collection->All())->Set_Upgrade(); },
        [this] { Pick(user->pet->All())->Use_RewardCharged(); },
        [this] { user->creamSkin->UpgradeSkin(Pick(data::creamSkin().list()), Coin()); },
        [this] {
          user->party->Set_HeroList("weeklyBossS3", {Pick(UserData::Hero::heroList()), nullptr});
        },
        [this] {
          CurrencyAmount bonus;
          user->skin->Try_NormalGacha(Style(), bonus);
          Once(!user->skin->Try_FreeGacha(Style(), bonus).empty(), "free draw ", Today());
        },
    };
  }

  std::vector<Call> StageCalls() {
    const auto season = [this](auto UserData::*part, const char* name) {
      return [=, this] {
        auto* stage = Pick(((*user).*part)->All());
        const int difficulty = Below(7) - 1;
        Once(stage->Set_Clear(difficulty), name, stage->myData->name, difficulty);
      };
    };
    return {
        [this] { user->stage->Set_StageReward(Floor()); },
        [this] { user->stage->Set_StageSearchReward(Floor(), Small()); },
        [this] { Pick(user->oneTimeStage->All())->Set_StageClear(); },
        [this] { user->dailyStage->Set_Reward(static_cast<float>(Any()), Today() - Coin()); },
        [this] { user->dailyStage->Reset_ClearedInfo(Today()); },
        [this] { user->miningStage->Set_FightSuccess(Any(), Coin(), Today()); },
        [this] { user->miningStage->Set_SearchSuccess(Coin(), Today()); },
        [this, lv = 0]() mutable { lv = Any(), Once(user->weapon->Set_UpgradeLv(lv), "weapon ", lv); },
        [this, lv = 0]() mutable { lv = Any(), Once(user->dailyBossS1->Set_Clear(lv, Today()), "daily boss ", lv); },
        [this] { Once(user->dailyBossS1->Set_Defeat(0, Today()), "daily try ", Today()); },
        [this] {
          const std::string room = engine::Concat(Below(3), "_", Small(), "_", Small());
          Once(user->mazeStage->Set_FightRoomCleared(room), "room ", room);
        },
        [this] {
          if (const auto week = user->weeklyBossWeaponV2->stageInfo)
            Once(user->weeklyBossWeaponV2->Set_FloorCleared(week), "weapon week ", week->weekIndex);
          if (const auto week = user->weeklyBossS2V2->stageInfo)
            Once(user->weeklyBossS2V2->Set_Cleared(week), "s2 week ", week->weekIndex);
          const int week = user->Get_current_weekIndex_forSat() - Coin();
          Once(user->weeklyBossS3V2->Set_Cleared(week), "s3 week ", week);
        },
        [this] {
          auto* side = Pick(user->epilogueSub->All());
          Once(side->Set_Clear(), "side ", side->myData->name);
        },
        season(&UserData::s3, "s3 "),
        season(&UserData::s4, "s4 "),
        season(&UserData::s4Challenge, "challenge "),
        season(&UserData::epilogueMain, "epilogue "),
    };
  }

  std::vector<Call> ClaimCalls() {
    const auto numbered = [this](const char* name, std::function<std::optional<RewardResult>(int)> claim) {
      return [=, this] {
        const int number = Below(40);
        Once(claim(number), name, number);
      };
    };
    return {
        numbered("mail ", [this](int n) { return user->api->RewardMail(n, WildReward()); }),
        numbered(
            "coupon ",
            [this](int n) { return user->api->UseCoupon(engine::Concat(Coin() ? "gift" : "GIFT", n), WildReward()); }),
        numbered("advert level ", [this](int n) { return user->ads->Add_level_reward(n); }),
        numbered("receipt ",
                 [this](int n) {
                   return user->iap->ConfirmPurchase(Pick(data::iap().list()), std::to_string(n), {"spring", Style()});
                 }),
        numbered("main quest ", [this](int n) { return user->mainQuest->Set_Clear(data::mainQuest().list()[n]); }),
        [this] { Once(user->dailyReward->Set_Reward(Today()), "calendar ", Today()); },
        [this] { Once(user->iap->Receive_package_gem(), "gem package ", Today()); },
        [this] { Once(user->localMail->Set_RewardMail("localMail_s2BoostReward"), "boost mail"); },
        [this] { user->fishDictionary->Set_RewardAll(); },
        [this] { Pick(user->repeatQuest->All())->Set_Reward(); },
        [this] {
          auto* quest = Pick(user->subQuest->All());
          Once(quest->Set_Clear(), "quest ", quest->myData->name);
        },
    };
  }

  std::vector<Call> AllCalls() {
    std::vector<Call> calls;
    for (const auto& group : {EconomyCalls(), GrowthCalls(), StageCalls(), ClaimCalls()})
      calls.insert(calls.end(), group.begin(), group.end());
    return calls;
  }

  // The save with one of its numbers replaced; the clock is left alone, because the future is refused at once.
  std::string WithAWildNumber(std::string save) {
    const size_t member = save.rfind(':', Below(save.rfind("time_started")));
    const size_t first = save.find_first_not_of(":\"", member), end = save.find_first_not_of("0123456789.-+E", first);
    if (member == save.npos || end == first) return save;
    return save.replace(first, end - first,
                        Pick(std::array{"0", "-1", "5000", "10000000", "2147483647", "-2147483647",
                                        "4000000000000000000", "3E+38", "1E+300"}));
  }

  // Empty while all is well.
  std::string Broken() {
    std::string broken;
    const auto within = [&](std::string_view what, double amount, double most) {
      if (!(amount >= 0 && amount <= most)) broken += engine::Concat(what, " is ", amount, "\n");
    };
    for (const auto* held : user->currency->Held()) within(held->myData->name, held->number, held->myData->maxValue);
    for (const auto* held : user->bigCurrency->Held()) within(held->myData->name, held->number, held->myData->maxValue);
    for (const auto* dish : user->food->Held())
      within(dish->myData->name, dish->number, dish->number ? dish->Get_maxValue() : 0);
    for (const auto* skin : user->skin->Held())
      within(skin->myData->name, skin->lv, skin->playable() ? skin->playable()->maxLv : 0);
    for (const auto* item : user->collection->Held()) {
      within(item->myData->name, item->lv, item->myData->Get_MaxLv());
      within(item->myData->name, item->ownAmount, item->ownAmount + item->Get_NeedAmount_TotalFromNow());
    }
    within("stamina", user->stamina->number, user->stamina->Get_max());
    within("additional stamina", user->stamina->number_additional, global.stamina_add_maxValue);
    within("free stamina", user->stamina->free_earnNum, global.stamina_free_maxValue);
    within("pot", user->alchemy->potAmount, global.alchemy_pot_max);
    within("fuel", *user->miningStage->fuel, global.miningStage_fuel_MaxValue);
    within("trap", user->fishing->trapBait, global.fishing_trapBaitMaxValue);
    within("bought stamina", user->dailyPurchase->staminaAdd_purchasedAmount, global.dailyPurchase_staminaAdd_limit);
    return broken;
  }

  std::mt19937 generator{1};
  std::set<std::string> paidBefore;
};

TEST_F(RandomCalls, KeepAmountsAndCapsAndPayNothingTwice) {
  log.Allow("");  // nonsense is asked for on purpose, and complained of
  const std::vector<Call> calls = AllCalls();
  event = RunningEvent{"spring", now, now.AddDays(100)};

  const DateTime start = now;
  for (const char* save : {"fresh", "first_floor", "day3", "day30"}) {
    now = start;
    Load(engine::Resources::Read(engine::Concat("saves/", save, ".json")).value());
    paidBefore.clear();
    for (int step = 0; step < 25'000; ++step) {
      const int chosen = Below(calls.size());
      calls[chosen]();
      ASSERT_EQ(Broken(), "") << "after call " << chosen << " at step " << step << " from " << save;
      if (step % 1000 != 999) continue;

      // Whatever the rules can produce must load again.
      const std::string text = user->ToJson();
      ASSERT_FALSE(log.Has("out of its range")) << "at step " << step << " from " << save;
      Load(text);
      ASSERT_TRUE(UserData::FromJson(text).data->ToJson() == text) << "at step " << step << " from " << save;
      log.Clear();
    }
    EXPECT_GT(paidBefore.size(), 300u) << "too few calls got as far as a reward";
  }
}

TEST_F(RandomCalls, WhateverEditLoadsCanBePlayedAndSavedAgain) {
  log.Allow("");  // nonsense is asked for on purpose, and complained of
  const std::vector<Call> calls = AllCalls();
  event = RunningEvent{"spring", now, now.AddDays(100)};

  const DateTime start = now;
  for (int round = 0; round < 4; ++round) {
    std::string save = engine::Resources::Read(round % 2 ? "saves/late.json" : "saves/day30.json").value();
    for (int edit = 0; edit < 100 * (round + 1); ++edit) {
      if (std::string edited = WithAWildNumber(save); UserData::FromJson(edited).data) save = std::move(edited);
    }
    now = start;
    Load(save);
    for (int step = 0; step < 1000; ++step) {
      paidBefore.clear();
      calls[Below(calls.size())]();
    }
    EXPECT_EQ(UserData::FromJson(user->ToJson()).detail, "") << "round " << round;
  }
}

}  // namespace
