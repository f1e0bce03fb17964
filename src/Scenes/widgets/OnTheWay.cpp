/*
 * Two file-wide lists carry everything here: amounts that Of sums up until Land or LandAll removes
 * them, and luggage that waits until Unpack empties it.
 */
#include "Scenes/widgets/OnTheWay.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

struct Amount {
  engine::Ref<Refresher> counted;
  double amount;
};
std::vector<Amount> amounts;  // of a few kinds at most
std::vector<OnTheWay::Luggage> luggage;

}  // namespace

double OnTheWay::Of(const Refresher& counted, double held) {
  double sum = 0;
  for (const Amount& each : amounts) {
    // Entries match by the refresher's address, so several additions for one thing are summed.
    if (each.counted.Get() == &counted) sum += each.amount;
  }
  // With 50 and 30 on the way but only 60 held, this gives 60, and a counter that subtracts it
  // shows 0 rather than -20.
  return std::min(sum, held);
}

void OnTheWay::Add(Refresher& counted, double amount) { amounts.push_back({&counted, amount}); }

void OnTheWay::Land(const Refresher& counted) {
  // The entries go before Invoke, so that a counter asking Of again no longer finds them.
  if (std::erase_if(amounts, [&](const Amount& each) { return each.counted.Get() == &counted; }) > 0) counted.Invoke();
}

void OnTheWay::LandAll() {
  // The list is emptied first: redrawn counters find nothing held back, and an Add from within
  // Invoke cannot disturb this loop.
  for (const Amount& each : std::exchange(amounts, {})) {
    if (each.counted) each.counted->Invoke();
  }
}

void OnTheWay::TakeHome(const Luggage& thing) {
  const auto same =
      std::ranges::find(luggage, thing.counted.Get(), [](const Luggage& each) { return each.counted.Get(); });
  // A second thing of the same kind only adds its amount; the picture of the first stays.
  same == luggage.end() ? luggage.push_back(thing) : void(same->amount += thing.amount);
}

std::vector<OnTheWay::Luggage> OnTheWay::Unpack() { return std::exchange(luggage, {}); }
