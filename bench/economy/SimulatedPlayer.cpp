#include "SimulatedPlayer.h"

#include <cmath>
#include <stdexcept>

#include "Data/Tables.h"
#include "Scenes/Seams.h"
#include "User/Account/User.h"
#include "User/AllParts.h"
#include "User/UserServices.h"

namespace {

constexpr int kFirstVisitMinutes = 20, kFirstOlderIngredients = 4, kAllIngredients = 9;
constexpr double kFirstStory = 40, kPatience = 90;  // seconds

}  // namespace

SimulatedPlayer::SimulatedPlayer(Habit habit, Plays plays, DateTime firstDay, int64_t luck)
    : habit(std::move(habit)),
      plays(plays),
      firstDay(firstDay.Date()),
      olderIngredients(this->habit.choosesIngredients ? kFirstOlderIngredients : kAllIngredients),
      now(firstDay),
      lastAdvance(firstDay),
      dailyStageShare(1 / this->habit.enough),
      data(User::userData) {
  data = std::make_unique<UserData>();
  UserServices::Get().serverNow = [this] { return now; };
  for (auto* stream : data->random->SingleStreams()) stream->Set_lastKey(++luck * 2654435761 % (int64_t{1} << 32));
  data->Initialize();
  data->random->InitializeCollectionBox(std::to_string(luck));
  Pass(0);
}

SimulatedPlayer::~SimulatedPlayer() {
  data.reset();
  FillSeams();
}

void SimulatedPlayer::SaveAndLoad() {
  auto loaded = UserData::FromJson(data->ToJson());
  if (!loaded.data) throw std::runtime_error(loaded.detail);
  data = std::move(loaded.data);
  data->Initialize();
}

void SimulatedPlayer::Pass(double seconds) {
  now = now.AddSeconds(seconds);
  const double goldBefore = data->bigCurrency->gold()->number;
  Extension_UserData_CalculateTime::CalculateTime(*data, now);
  goldFromSales += data->bigCurrency->gold()->number - goldBefore;
  Check();
}

void SimulatedPlayer::Check() const {
  const auto within = [this](std::string_view what, double amount, double most) {
    if (!(amount >= 0 && amount <= most))
      throw std::runtime_error(engine::Concat(what, " is ", amount, " on day ", day + 1));
  };
  for (const auto* held : data->currency->Held()) within(held->myData->name, held->number, held->myData->maxValue);
  for (const auto* held : data->bigCurrency->Held()) within(held->myData->name, held->number, held->myData->maxValue);
  for (const auto* dish : data->food->Held()) within(dish->myData->name, dish->number, dish->Get_maxValue());
  within("stamina", data->stamina->number, data->stamina->Get_max());
  within("additional stamina", data->stamina->number_additional, data::global().stamina_add_maxValue);
}

bool SimulatedPlayer::IsOpen(std::string_view content) const { return data->unlockInfo->Get_IsUnlocked(content); }

float SimulatedPlayer::Strength() const {
  return data->combatPower->Get_HeroAverageCombatPower(data->party->Get_HeroList("normal"));
}

void SimulatedPlayer::WinFirstFloor() {
  data->story->Set_Viewed(data::story().Get_element("main_000"));
  LookAtNews();
  Pass(kFirstStory);
  Advance(*FindNextFight());
}

void SimulatedPlayer::LiveOneDay() {
  SaveAndLoad();
  for (const Habit::Visit& visit : habit.visits) {
    if (!data->task->Get_isCleared("stage.1-1", 1)) {
      WinFirstFloor();
      Visit(kFirstVisitMinutes);
      continue;
    }
    Pass(std::max((firstDay.AddDays(day).AddHours(visit.hour) - now).TotalSeconds(), 0.0));
    Visit(day < 2 ? 2 * visit.minutes : visit.minutes);  // a new game is played longer
  }
  ++day;
}

void SimulatedPlayer::Visit(int minutes) {
  const DateTime end = now.AddMinutes(minutes);
  const bool hasSoldOut = !data->food->isSelling();
  ++returns;
  returnsToAnEmptyKitchen += hasSoldOut;
  if (habit.choosesIngredients)
    olderIngredients = std::clamp(olderIngredients + (hasSoldOut ? -1 : 1), 1, kAllIngredients);
  SkipTime();
  while (now < end) {
    LookAtNews();
    CollectRewards();
    PlayDailyStage();
    Mine();
    if (plays == Plays::Everything) {
      CollectSideRewards();
      PlayMaze();
      PlayLaterSeasons();
      PlayWeekly();
    }
    SpendEther();
    SpendShards();
    BuySkins();
    BuyGoldLevels();
    Check();

    const auto fight = FindNextFight();
    if (fight && data->stamina->Can_Use(1) && Advance(*fight)) {
      LookAtNews();
      continue;
    }
    double wait = SecondsUntilNextUpgrade();
    if (day == 0 && !data->food->isSelling()) {
      Cook(6);
      wait = 5;
    }
    if (wait > std::min(kPatience, (end - now).TotalSeconds())) break;
    Pass(std::max(wait, 1.0));
  }
  GatherForThePot();
  Cook(INT32_MAX);
  hoursCooked += data->food->Get_Status().timeLeft.TotalSeconds() / 3600;
  Melt();
  Check();
}

double SimulatedPlayer::SecondsUntilNextUpgrade() {
  double income = 0, price = INFINITY;
  for (const auto* dish : data->food->All()) {
    if (dish->number > 0) income += dish->Get_sellPrice() / dish->Get_secoundsToSell_one();
  }
  for (const auto* line : data->goldLv->All()) {
    if (line->Get_CanUpgradeState() != UserData::GoldLv::Element::CanUpgradeState::idle) continue;
    price = std::min(price, line->myData->Get_LvInfo(line->lv + 1).price);
  }
  return income > 0 ? (price - data->bigCurrency->gold()->number) / income : INFINITY;
}
