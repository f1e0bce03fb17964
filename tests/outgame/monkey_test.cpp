#include <malloc.h>
#include <sanitizer/allocator_interface.h>

#include <cstdlib>
#include <map>
#include <random>

#include "Data/Tables.h"
#include "Engine/Draw/Pages.h"
#include "Engine/Ui/Font.h"
#include "outgame/Outgame.h"
#include "outgame/Purse.h"

namespace {

using TaskType = UserData::Task::Type;

int NodeCount() {
  int count = 0;
  engine::World::Root().Visit([&](const Node&) { ++count; });
  return count;
}

// Without the pictures' texture, which the software renderer keeps there, and which grows to fit the fullest screen.
double HeapMegabytes() {
#if __has_feature(address_sanitizer)
  const size_t bytes = __sanitizer_get_current_allocated_bytes();
#else
  const auto heap = mallinfo2();
  const size_t bytes = heap.uordblks + heap.hblkhd;
#endif
  return (static_cast<double>(bytes) - static_cast<double>(engine::Pages::Get().TextureBytes())) / (1 << 20);
}

// All that the player holds at one moment, and all that it has ever bought.
struct Books {
  struct Holding {
    double amount;
    int64_t bought;  // of what this pays for
  };

  explicit Books(UserData& user) {
    const auto counted = [&](TaskType type, std::string_view name) {
      return user.task->Get_element(type, name)->progress;
    };
    for (const auto* line : user.goldLv->All()) levels += line->lv;
    for (const auto* line : user.miningLv->All()) levels += line->lv;
    for (const auto* dish : user.food->All()) {
      const int64_t cooked = counted(TaskType::food, dish->myData->name);
      dishes += cooked;
      for (const auto& [row, amount] : dish->myData->Get_needCurrencyDic()) unexplained[row->name] -= cooked * amount;
    }
    skips = counted(TaskType::custom, "foodTimeSkip");
    unexplained["normal_timeSkip"] -= skips;

    for (const auto* held : user.currency->All()) {
      const std::string& name = held->myData->name;
      holdings[name] = {static_cast<double>(held->number), held == user.currency->timeSkip() ? skips : dishes};
      unexplained[name] += counted(TaskType::currency_used, name);
    }
    for (const auto* held : user.bigCurrency->All()) holdings[held->myData->name] = {held->number, levels};
    holdings["stamina"] = {static_cast<double>(user.stamina->Get_totalStamina()),
                           dishes + counted(TaskType::custom, "explore")};

    CountBelongings(user);

    const auto& gold = *user.bigCurrency->gold();
    unaccountedGold = gold.number - gold.totalAddNumber + gold.totalUseNumber;
  }

  // These are also won in draws, so what was spent on them is held against their worth step by step.
  void CountBelongings(UserData& user) {
    const auto add = [&](const std::string& currency, int64_t value) { holdings[currency].bought += value; };
    const auto own = [&](const std::string& currency, int64_t price) { worth[currency] += price; };
    for (const auto* skin : user.skin->All()) {
      if (!skin->playable()) continue;
      own(skin->playable()->currency()->name, int64_t{skin->lv} * skin->playable()->currencyNum());
      own("normal_event", int64_t{skin->lv} * skin->playable()->currencyNum());
    }
    for (const auto* skin : data::creamSkin().list())
      own("skin_hero", user.creamSkin->Get_HasSkin(skin) * skin->currencyNum);
    for (const auto* pet : user.pet->All()) {
      for (const auto& skin : pet->myData->skinInfoList)
        own(skin.currencyName, pet->Get_HasSkin(&skin) * skin.currencyNum);
    }
    for (const auto& [currency, value] : worth) {
      add(currency, value);
      spent[currency] = std::exchange(unexplained[currency], 0);
    }
    for (const auto* card : user.collection->All()) add("normal_collection", card->lv);
    unexplained["normal_collection"] = 0;
    for (const auto* hero : user.hero->All()) add("normal_ether", hero->rank);
    draws = user.task->Get_element(TaskType::custom, "gacha_normal")->progress;
    add("normal_gem", draws);
    unexplained["normal_gem"] -= draws * data::global().gacha_normal_price;
  }

  void ExpectGoodsForAllSpentSince(const Books& before) const {
    for (const auto& [name, was] : before.holdings) {
      const Holding& is = holdings.at(name);
      EXPECT_TRUE(is.amount >= was.amount || is.bought > was.bought) << name << " went for nothing";
    }
    for (const auto& [name, total] : spent) {
      const int64_t paid = total - before.spent.at(name);
      EXPECT_TRUE(paid == 0 || paid == worth.at(name) - before.worth.at(name)) << paid << " of " << name;
    }
  }

  std::map<std::string, int64_t> worth, spent;
  int64_t draws = 0;
  std::map<std::string, Holding> holdings;
  std::map<std::string, int64_t> unexplained;  // spent, but neither in a dish nor as a timer
  int64_t levels = 0, dishes = 0, skips = 0;
  double unaccountedGold;
};

// MONKEY_MINUTES=30 for the long run, best under the sanitizers.
TEST_F(Outgame, SurvivesRandomTapsDragsAndBackKeys) {
  const char* minutes = std::getenv("MONKEY_MINUTES");
  const double seconds = 60 * (minutes ? std::atof(minutes) : 3);
  UserData& user = Play("day30");
  for (auto* held : user.currency->All()) held->Add(2000);
  user.bigCurrency->gold()->Add(1e9);
  // What is large and loaded only once is not growth: the pictures of the blurred town, and every language's typeface.
  player.Do("tap home/food\nwait 1\nback");
  for (const char* cut : {"fonts/ui", "fonts/ui.en", "fonts/ui.zh-CN"}) engine::Font::Load(cut);
  std::string errors;
  const auto before = engine::SetLogSink([&](engine::LogLevel level, std::string_view line) {
    // A layout pasted from an empty clipboard is rightly refused.
    if (level == engine::LogLevel::Error && !line.starts_with("Wrong data!")) errors.append(line) += '\n';
  });

  Books first(user);
  Books last = first;
  std::mt19937 random(7);
  const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
  int nodesAtHalfTime = 0;
  double heapAtHalfTime = 0;
  for (const double start = Time::Now(); Time::Now() < start + seconds;) {
    const std::string point = Concat(below(1280), ",", below(720));
    // A yes to these would end the game, or put another player in this one's place.
    const std::string window = Shown(*ui().window);
    const bool mayLeave = !Shown(*ui().selector).empty() && (window == "menu" || window == "apiUserData");
    const int kind = mayLeave ? 0 : below(20);
    const Purse purse = PurseOf(user);
    player.Do(kind == 0  ? "back"
              : kind < 3 ? Concat("drag ", point, " ", below(600) - 300, " ", below(400) - 200)
                         : "tap " + point);
    if (Main::ins()->isSceneChanging()) {  // other scenes have random runs of their own
      Main::ins()->ChangeScene("outgame");
      player.StepUntil([] { return !Main::ins()->isSceneChanging(); });
    }
    player.StepFrames(below(12));

    const Books now(user);
    if (IsAFairTrade(ChangeSince(purse, user))) {
      for (auto& [name, amount] : first.unexplained) amount += now.unexplained.at(name) - last.unexplained.at(name);
    } else {
      now.ExpectGoodsForAllSpentSince(last);
    }
    last = now;
    if (Time::Now() < start + seconds / 2) {
      nodesAtHalfTime = std::max(nodesAtHalfTime, NodeCount());
      heapAtHalfTime = std::max(heapAtHalfTime, HeapMegabytes());
    }
  }

  // The back key still leads home, where the doors still answer. A notice wants its button.
  const auto isHome = [] {
    return outgame::ins && outgame::ins->currentView == outgame::ViewType::home && !ui().window->Shown() &&
           !ui().selector->Shown() && !ui().popup->Shown();
  };
  player.Do("wait 5\nback\nwait 1");
  if (Shown(*ui().selector) == "warning") player.Do("tap warning/yes");
  for (int presses = 0; presses < 20 && !isHome(); ++presses) player.Do("back\nwait 1");
  player.Do("tap dungeon/open\nuntil dungeonList 1");

  engine::SetLogSink(before);
  EXPECT_EQ(errors, "");
  EXPECT_EQ(last.unexplained, first.unexplained);
  EXPECT_NEAR(last.unaccountedGold, first.unaccountedGold, user.bigCurrency->gold()->totalAddNumber * 1e-9);
  EXPECT_LT(NodeCount(), nodesAtHalfTime * 2);
  // A screen that is first seen late brings its nodes.
  EXPECT_LT(HeapMegabytes(), heapAtHalfTime + 4);
  std::printf("%d levels, %d dishes, %d timers; heap %.1f MB at half time, %.1f MB at the end\n",
              static_cast<int>(last.levels - first.levels), static_cast<int>(last.dishes - first.dishes),
              static_cast<int>(last.skips - first.skips), heapAtHalfTime, HeapMegabytes());
}

// From home a random finger seldom gets as far as a purchase, so this one is set down at each counter in turn.
TEST_F(Outgame, SurvivesRandomTapsAmongHeroesDrawsAndCollections) {
  UserData& user = Play("late");
  for (auto* held : user.currency->All()) held->Add(20'000);
  for (auto* skin : user.skin->All()) skin->lv = std::min(skin->lv, 1);
  for (auto* hero : user.hero->All()) hero->rank = 1;
  for (auto* card : user.collection->All()) card->lv = 1;
  for (auto* pet : user.pet->All()) pet->skinList.clear();
  user.skin->freeGachaDateIndex = user.Get_current_dateIndex();
  const Books first(user);
  Books last = first;
  std::mt19937 random(7);
  const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
  for (const char* way :
       {"tap home/hero\ntap buttons/rank\ntap rank/raise\nuntil popup/heroRankUpgrade",
        "tap home/hero\ntap buttons/skin\ntap skins/skin_cell:3\ntap info/raise\nuntil popup/skinUpgrade",
        "tap home/stall\ntap gacha/paid\ntap warning/yes", "tap combatPower",
        "tap home/upgrade\ntap buttons/pet\ntap pet/outfits", "tap home/upgrade\ntap buttons/cream",
        "tap home/upgrade\ntap buttons/collection\ntap shelves/thing"}) {
    player.Do(way);
    for (int taps = 0; taps < 60; ++taps) {
      player.Do(Concat("tap ", 340 + below(900), ",", 170 + below(520)));
      player.StepFrames(below(20));
      const Books now(user);
      now.ExpectGoodsForAllSpentSince(last);
      last = now;
    }
    player.Do("wait 4\nback");
    while (ui().popup->HasAnyData()) {
      ui().popup->Next();
      player.StepFrames(1);
    }
    outgame::ins->ResetView();
    last = Books(user);
  }
  EXPECT_GT(last.draws, first.draws);
  EXPECT_GT(last.spent.at("skin_hero"), first.spent.at("skin_hero"));
  EXPECT_EQ(last.unexplained, first.unexplained);
}

}  // namespace
