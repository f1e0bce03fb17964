/*
 * Checks how a player becomes a JSON document and comes back. FromJson returns either the data or
 * a problem with a detail, ToJson writes the player, and the fixture's Load and Reload put a
 * document in the player's place. The first group of tests pins the text: number formats, kept
 * members, refusals and the version check. The Preparation tests look at what is set up or
 * repaired in a loaded player, and at conversions and payments that may happen only once.
 */
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Json.h"
#include "PlayerTest.h"

namespace {

using Document = PlayerTest;
using Preparation = PlayerTest;
using Problem = UserData::Problem;
using testing::HasSubstr;

std::string Save(std::string_view name) {
  return engine::Resources::Read(engine::Concat("saves/", name, ".json")).value();
}

// The first member that `written` has lost or changed. It may hold more than `saved`, which may be from an older build.
std::string FirstLoss(const engine::Json& saved, const engine::Json& written) {
  // Puts each name in front of the loss found below it, so a missing stamina.left reads "stamina
  // left is gone". Members that only `written` has are never visited, and what is not an object is
  // compared by its text.
  for (const auto& [name, value] : saved.Members()) {
    const engine::Json* kept = written.Find(name);
    const std::string loss = kept ? FirstLoss(value, *kept) : "is gone";
    if (!loss.empty()) return engine::Concat(name, " ", loss);
  }
  return saved.IsObject() || saved.ToString() == written.ToString() ? "" : "was " + saved.ToString();
}

TEST_F(Document, NothingReadsAsANewPlayer) {
  const std::string fresh = UserData().ToJson();
  // No text, a null part and an unknown member all give the document of a new player. The unknown
  // member is dropped, not carried along.
  for (const char* text : {"", "null", "{}", R"({"stamina":null,"fromTheFuture":[1]})"}) {
    EXPECT_EQ(UserData::FromJson(text).data->ToJson(), fresh) << text;
  }
  EXPECT_THAT(fresh, testing::StartsWith(R"({"csVersion":0,"meta":{"nickname":null,"clientVersion":null,)"));
  EXPECT_THAT(fresh, HasSubstr(R"("townState":{"townStateElements":[null,null,null,null,null]})"));
  EXPECT_THAT(fresh, testing::EndsWith(R"("time_started":null,"time_calculated":"0","time_skipped_godmode":"0"})"));
}

TEST_F(Document, WritesNumbersByTheRule) {
  const auto gold = [](std::string_view number) {
    return engine::Concat(R"({"bigCurrency":{"dic":{"normal_gold":{"number":)", number, "}}}}");
  };
  // The form of a number depends on its member and not on how it was read: stamina given as "12"
  // comes back bare, a time given bare comes back in quotes. Big currencies keep 15 significant
  // digits, so 9007199254740992 loses its last one. "1,5" counts as 0, neither as 1.5 nor as a
  // reason to refuse the document.
  const std::pair<std::string, const char*> cases[] = {
      {gold(R"("1e20")"), R"("number":"1E+20")"},
      {gold("0.1"), R"("number":"0.1")"},
      {gold("0.000001"), R"("number":"1E-06")"},
      {gold("9007199254740992"), R"("number":"9.00719925474099E+15")"},
      {gold(R"("1,5")"), R"("confirmed":false,"number":"0")"},
      {R"({"time_calculated":1700000000000})", R"("time_calculated":"1700000000000")"},
      {R"({"stamina":{"number":"12"}})", R"("stamina":{"number":12,"left":"0")"},
      {R"({"food":{"dic":{"food_000":{"hiddenStatus":2,"sellProgress":0.4}}}})",
       R"("hiddenStatus":2,"number":0,"sellProgress":0.4)"},
      {R"({"task":{"dic":{"stage":{"1-3":{"progress":3000000000}}}}})",
       R"("dic":{"stage":{"1-3":{"progress":"3000000000"}}})"},
      {R"({"townState":{"townStateElements":[{"meta":{"savedTime":5}}]}})", R"("meta":{"name":null,"savedTime":5})"},
  };
  for (const auto& [text, written] : cases)
    EXPECT_THAT(UserData::FromJson(text).data->ToJson(), HasSubstr(written)) << text;
}

TEST_F(Document, WhatWasLoadedIsSavedAgain) {
  for (const char* name : {"fresh", "first_floor", "day3", "day30", "late"}) {
    const std::string text = Save(name);
    const auto loaded = UserData::FromJson(text);
    ASSERT_TRUE(loaded.data) << name << ": " << loaded.detail;
    const std::string written = loaded.data->ToJson();
    EXPECT_EQ(FirstLoss(*engine::Json::Parse(text), *engine::Json::Parse(written)), "") << name;
    // A plain comparison inside EXPECT_TRUE, since EXPECT_EQ would print both documents in full on
    // failure.
    EXPECT_TRUE(UserData::FromJson(written).data->ToJson() == written) << name;
    EXPECT_LT(text.size(), 1'000'000u);
  }
}

TEST_F(Document, KeepsWhatOlderVersionsAndVanishedRowsLeft) {
  // The pieces are looked for as text, so spelling and the order of members count too. The pet,
  // the collection item and the null hero must merely do no harm while a minute passes.
  const char* kept[] = {
      R"("heroRankBeforeV330":{"hero_000":7})",
      R"("gone":{"confirmed":true,"number":4})",
      R"({"isTry":true,"weekIndex":3,"clearedFloor":1,"baseCombetPower":2.5,"floorInfoList":[{"bossName":"a","floorStyle":"b","monsterLv":9,"worldEffectCode":null}]})",
      R"("weeklyBossS3":{"currentClearLv":2,"currentWeekIndex":8})",
  };
  Load(engine::Concat(
      R"({"meta":{)", kept[0], R"(},"currency":{"dic":{)", kept[1], R"(}},"weeklyBossWeapon":{"stageInfo":)", kept[2],
      "},", kept[3],
      R"(,"pet":{"dic":{"gone":{}}},"collection":{"dic":{"gone":{"lv":1}}},"hero":{"dic":{"hero_002":null}}})"));
  Away(60);
  EXPECT_FALSE(user->currency->Get_ownDic().Contains(nullptr));
  EXPECT_FLOAT_EQ(user->combatPower->Get_HeroAverageCombatPower(), 1);
  for (const char* part : kept) EXPECT_THAT(user->ToJson(), HasSubstr(part));
}

TEST_F(Document, ACutSaveIsNeverHalfLoaded) {
  const std::string text = Save("day3");
  // Cuts at every 211th character stand for the rest, and the whole text is never among them. Each
  // must yield no data at all, so that no caller can go on with half a player.
  for (size_t length = 1; length < text.size(); length += 211) {
    const auto loaded = UserData::FromJson(std::string_view(text).substr(0, length));
    ASSERT_EQ(loaded.problem, Problem::unreadable) << length;
    ASSERT_FALSE(loaded.data);
  }
}

TEST_F(Document, NamesTheMemberThatCannotBe) {
  // The text is proper JSON here, and only a value is impossible. 4294967296 is 2 to the 32nd and
  // would wrap to 0 in 32 bits. The limit on a task counter depends on the counter: 2147483647 is
  // too much for fish, while a stage may hold 3000000000.
  const std::pair<const char*, const char*> cases[] = {
      {"[1]", "player data"},
      {R"({"stamina":{"number":"many"}})", "stamina.number"},
      {R"({"stamina":{"number":4294967296}})", "stamina.number"},
      {R"({"stamina":{"left":"NaN"}})", "stamina.left"},
      {R"({"time_calculated":"1.5"})", "time_calculated"},
      {R"({"time_calculated":"9223372036854775807"})", "time_calculated"},
      {R"({"currency":{"dic":{"normal_gem":{"number":-1}}}})", "normal_gem.number"},
      {R"({"bigCurrency":{"dic":{"normal_gold":{"number":"Infinity"}}}})", "normal_gold.number"},
      {R"({"hero":{"dic":{"hero_000":{"hiddenStatus":9}}}})", "hiddenStatus"},
      {R"({"goldLv":{"dic":{"damage":{"lv":2147483647}}}})", "damage.lv"},
      {R"({"random":{"fishing":{"_lastKey":"9000000000000000000"}}})", "_lastKey"},
      {R"({"task":{"dic":{"fish":{"any":{"progress":"2147483647"}}}}})", "task"},
      {R"({"party":{"ElementDic":[]}})", "ElementDic"},
  };
  for (const auto& [text, member] : cases) {
    const auto loaded = UserData::FromJson(text);
    EXPECT_EQ(loaded.problem, Problem::implausible) << text;
    EXPECT_FALSE(loaded.data);
    EXPECT_THAT(loaded.detail, HasSubstr(member));
  }
}

TEST_F(Document, ANumberGoneWrongInPlayDoesNotCostTheSave) {
  log.Allow("out of its range");
  Amount("normal_gem") = 70;
  // FromJson refuses NaN for stamina.left, so such numbers have to be put right on the way into
  // the document. The bait and the NaN become 0, the counter is cut to a value still above the
  // 32-bit range, and the gems beside them stay.
  user->fishing->bait = -3;
  user->stamina->left = NAN;
  user->task->Get_element("custom.explore")->progress = INT64_MAX;
  Reload();
  EXPECT_EQ(std::tuple(Amount("normal_gem"), user->fishing->bait, user->stamina->left), std::tuple(70, 0, 0.0));
  EXPECT_GT(Counter("custom.explore"), INT32_MAX);
  EXPECT_TRUE(log.Has("bait is -3"));
}

TEST_F(Document, ALaterBuildsSaveIsToldApartFromADamagedOne) {
  const auto problem = [](std::string_view version, std::string_view rest = "") {
    return UserData::FromJson(engine::Concat(R"({"meta":{"clientVersion":")", version, "\"}", rest, "}"), "1.9.0")
        .problem;
  };
  EXPECT_EQ(problem("1.9.0"), Problem::none);
  EXPECT_EQ(problem("1.8.12"), Problem::none);
  // Versions compare number by number: 10 is more than 9, though as text "1.10.0" sorts before
  // "1.9.0".
  EXPECT_EQ(problem("1.10.0"), Problem::newerVersion);
  // The version is judged before the members, or the reshaped stamina would be reported as
  // implausible.
  EXPECT_EQ(problem("2.0.0", R"(,"stamina":{"number":{"normal":1}})"), Problem::newerVersion);
}

TEST_F(Document, AChangeFiresItsPartOnceForLoadedAndNewElements) {
  Load(R"({"currency":{"dic":{"normal_gem":{"number":1}}}})");
  user->Initialize();
  const Firings changes(user->currency->OnAnyElementChanged);
  user->currency->Get_element("normal_gem")->Add(1);
  EXPECT_EQ(changes, 1);
  // Asking for a currency that the save lacks creates it silently. The total of 2 is one firing
  // for each Add, so an element that was hooked up twice would show here.
  user->currency->Get_element("normal_event");
  user->currency->Get_element("normal_event")->Add(1);
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(Amount("normal_gem"), 2);
}

TEST_F(Document, AskingForAnElementNeverReplacesTheSavedOne) {
  // FromJson is called directly, so that the first question comes before Initialize. A lookup that
  // made a new element would answer 0.
  user = UserData::FromJson(R"({"currency":{"dic":{"normal_gem":{"number":70}}}})").data;
  EXPECT_EQ(Amount("normal_gem"), 70) << "before the parts are joined";
  user->Initialize();
  data::Load();
  EXPECT_EQ(Amount("normal_gem"), 70) << "by a row of newer tables";
}

TEST_F(Document, WeeksBeginOnWednesdayAndSaturday) {
  const struct {
    int day, wednesdayWeek, saturdayWeek, nextWednesday, nextSaturday;
  } cases[] = {{0, -1, -1, 6, 2}, {20000, 2856, 2856, 20005, 20001}, {20005, 2857, 2857, 20012, 20008}};
  // Day 0 is a Thursday, so the first Wednesday is day 6 and the first Saturday day 2. Day 20000
  // lies in Wednesday week (20000 - 6) / 7 = 2856, and the next begins on 2857 * 7 + 6 = 20005.
  // Days before the first start belong to week -1, which needs rounding down and not towards zero.
  // On a Wednesday itself, as on day 20005, the next one is a week off.
  for (const auto& c : cases) {
    user->time_calculated = c.day * 86'400'000LL + 1000;
    const DateTime epoch(1970, 1, 1);
    EXPECT_EQ(user->Get_current_weekIndex_forWed(), c.wednesdayWeek);
    EXPECT_EQ(user->Get_current_weekIndex_forSat(), c.saturdayWeek);
    EXPECT_EQ(user->Get_NextWeek_forWed(), epoch.AddDays(c.nextWednesday));
    EXPECT_EQ(user->Get_NextWeek_forSat(), epoch.AddDays(c.nextSaturday));
  }
}

TEST_F(Preparation, ANewPlayerHasTwoHeroesAndTheDefaultLooks) {
  EXPECT_EQ(user->hero->Get_unlockedHeroList().size(), 2u);
  EXPECT_TRUE(user->hero->Get_element("hero_001")->Get_isNewHero());
  EXPECT_EQ(user->hero->Get_element("hero_000")->Get_skin_equiped()->lv, 1);
  EXPECT_FALSE(user->skin->Get_hasNew(data_skin_element::Category::hero));
  EXPECT_THAT(user->creamSkin->skinList, testing::ElementsAre("cream.default.000"));
  EXPECT_EQ(user->time_started, user->time_calculated);
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Preparation, RepairsAnOldSaveWithoutTakingAnything) {
  // Levels out of range move to the nearest limit, 0 to 1 and 999 to the highest, while the others
  // stay. Unlike the currency without a row, which is kept, skins and furniture without one are
  // dropped. Progress on s1 also marks the stories after its fight as viewed.
  Load(R"({"time_started":"5","hero":{"dic":{"hero_000":{"hiddenStatus":2,"rank":9}}},
      "skin":{"dic":{"hero.hero_000.default.000":{"lv":3},"gone":{"lv":1}}},
      "goldLv":{"dic":{"damage":{"lv":0},"hp":{"lv":5}}},"miningLv":{"dic":{"miningLv.shield":{"lv":999}}},
      "town":{"furniture":{"dic":{"back":[{"furniture":"gone"},null,{"furniture":"furniture.back.kingdom.clock"}]}}},
      "task":{"dic":{"oneTimeStage":{"s1":{"progress":"1"}}}}})");
  EXPECT_EQ(user->time_started, 5);
  EXPECT_EQ(user->hero->Get_element("hero_000")->rank, 9);
  EXPECT_EQ(user->skin->Get_element("hero.hero_000.default.000")->lv, 3);
  EXPECT_THAT(user->ToJson(), testing::Not(HasSubstr("gone")));
  EXPECT_EQ(user->town->furniture.Get_List("back").size(), 1u);
  EXPECT_EQ(user->goldLv->Get_element("damage")->lv, 1);
  EXPECT_EQ(user->goldLv->Get_element("hp")->lv, 5);
  const auto* shield = user->miningLv->Get_element("miningLv.shield");
  EXPECT_EQ(shield->lv, shield->myData->Get_MaxLv());
  EXPECT_FALSE(user->story->viewedList.empty());
  EXPECT_TRUE(user->story->Get_AllStoryViewed(data::oneTimeStage().Get_element("s1")->stories_afterFight()));
}

TEST_F(Preparation, AnOlderSavesPotKeepsItsWorthAndWhatItWasPaidTooLittleComesByMailOnce) {
  const auto waiting = [this] { return user->localMail->Get_MailList_NotRewarded().size(); };
  Reload();
  EXPECT_EQ(waiting(), 0u) << "who begins today misses nothing";

  Tune(data::dailyReward().gemReward, {100, 200});
  Tune(data::mainQuest().Find("021")->rewardItem.currencyList_code, {{"normal_gem", 700}});
  Load(R"({"time_started":"5","mainQuest":{"clearedList":["020","021"]},"dailyReward":{"Dday":2},
      "currency":{"dic":{"normal_alchemy":{"number":30}}},"alchemy":{"potAmount":7}})");
  // The 30 and the 7 count a thousandfold, 37 * 1000 = 37000. The loop reloads after each pass, so
  // a second conversion or a second mail would show in the next one.
  for (int start = 0; start < 2; ++start, Reload()) {
    EXPECT_EQ(Amount("normal_alchemy") + user->alchemy->potAmount, 37'000);
    EXPECT_EQ(waiting(), 1u);
  }
  EXPECT_NE(user->localMail->Get_MailList_NotRewarded().front()->Get_Text(), "");
  user->localMail->Set_RewardMail("localMail_raisedRewards");
  EXPECT_EQ(Amount("normal_gem"), 900);
  Reload();
  EXPECT_EQ(waiting(), 0u);
}

TEST_F(Preparation, TheFirstAccountSeedsTheBoxesWhateverItsId) {
  const auto seeds = [](std::string_view document, std::string_view uid) {
    const auto player = UserData::FromJson(document).data;
    player->random->InitializeCollectionBox(uid);
    std::vector<int64_t> keys;
    for (const char* box : {"s1", "s2", "weapon", "s3"})
      keys.push_back(player->random->Get_CollectionBox(box)->lastKey());
    return keys;
  };
  // The first twelve characters are read as a base 36 number, in capitals or not, so eleven zeros
  // and z give 35, and the boxes take successive keys from there. A box whose key was saved keeps
  // it, and the others get the same keys as without it.
  EXPECT_THAT(seeds("", "00000000000z-and-more"), testing::ElementsAre(35, 36, 37, 38));
  EXPECT_THAT(seeds(R"({"random":{"collectionBox":{"s2":{"_lastKey":"1"}}}})", "00000000000Z"),
              testing::ElementsAre(35, 1, 37, 38));
  // Keys need 64 bits: this one would be negative as a 32-bit int. A minus sign in the id must not
  // lead to a negative key either.
  EXPECT_EQ(seeds("", "a")[0], 0xe40c292c);
  EXPECT_THAT(seeds("", "-00000000001"), testing::Each(testing::Ge(0)));
}

}  // namespace
