/*
 * Lends out a counter for a currency that is identified by the address of its refresher. BringOut
 * finds the currency, places the row when it is the first, and wakes a child of this node; PutAway
 * puts them all to sleep again for the next use. The children before index `out` are the ones
 * lent.
 */
#include "Scenes/outgame/hud/outgame_ui_briefCounters.h"

#include <algorithm>

#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"

namespace {

// Empty when no element owns this refresher; BringOut takes that as "not of this kind".
std::string CodeOf(const auto& currencies, const Refresher& counted) {
  const auto found = std::ranges::find_if(currencies, [&](const auto* held) { return &held->OnChanged == &counted; });
  return found == currencies.end() ? "" : (*found)->myData->name;
}

}  // namespace

DESCRIBE(outgame_ui_briefCounters, Component, prefab, shiftBesideBar);

// Kept as the fixed base, because ChoosePlace adds its shift to it; added to the current position,
// the shifts would pile up.
void outgame_ui_briefCounters::Created() { place = engine::RectTransform::Of(GetNode()).AnchoredPosition(); }

Node* outgame_ui_briefCounters::BringOut(const Refresher& counted) {
  const std::string small = CodeOf(User::userData->currency->All(), counted);
  const std::string big = small.empty() ? CodeOf(User::userData->bigCurrency->All(), counted) : "";
  if (out == kMost || (small.empty() && big.empty())) return nullptr;

  // The place is chosen for the first counter alone, since a later move would drag along those
  // already out.
  if (out == 0) ChoosePlace();
  CurrencyCounter& counter = Obtain();
  // Code and kind are set before the node is activated, so that the counter wakes with the right
  // currency.
  counter.currencyCode = small.empty() ? big : small;
  counter.bigNum = small.empty();
  counter.GetNode().SetActive(true);
  // Laid out at once, because the caller measures the way to this picture in the same frame.
  engine::RectTransform::LayOutNow();
  return counter.Picture();
}

void outgame_ui_briefCounters::ChoosePlace() {
  const bool overWindow = outgame::Ui().window->Shown() != nullptr;
  const bool overKitchen = !overWindow && outgame::ins->currentView == outgame::ViewType::food;
  const Vec2 shift = overWindow || overKitchen ? shiftBesideBar : Vec2(0);
  auto& rect = engine::RectTransform::Of(GetNode());
  rect.SetAnchoredPosition(place + shift);
  // The kitchen's own name leaves room for one beside the bar; the others hang below it.
  rect.SetSize({overKitchen ? 174.f : 366.f, 100});
}

CurrencyCounter& outgame_ui_briefCounters::Obtain() {
  // An index, which hides the member of the same name. With two counters out and three children
  // made, child 2 is used again; with two children a third is made. The node must therefore hold
  // no other children.
  const int place = out++;
  Node& node = GetNode();
  return *(place < node.ChildCount() ? node.Child(place) : prefab->Instantiate(node, Template::Start::Asleep))
              .Get<CurrencyCounter>();
}

void outgame_ui_briefCounters::PutAway() {
  while (out > 0) GetNode().Child(--out).SetActive(false);
}

DESCRIBE(ui_briefCounter, CurrencyCounter);

std::optional<CurrencyCounter::Holding> ui_briefCounter::Read() const {
  const auto read = [](auto& held) {
    return Holding{&held.OnChanged, held.myData->icon(), static_cast<double>(held.number),
                   static_cast<double>(held.myData->maxValue)};
  };
  UserData& user = *User::userData;
  // The flag picks the table in which the code is looked up, so the two have to be set together.
  if (!bigNum) return read(*user.currency->Get_element(data::currency().Get_element(currencyCode)));
  return read(*user.bigCurrency->Get_element(data::bigcurrency().Get_element(currencyCode)));
}
