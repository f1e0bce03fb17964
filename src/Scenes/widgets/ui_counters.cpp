/*
 * Draws currencies, stamina and monster power as text, mostly in answer to refreshers. A
 * CurrencyCounter gets amount, limit and icon from Read, which its subclasses fill from different
 * tables, and takes off what OnTheWay still holds back. With withLerp on, OnChanged only sets the
 * new goal and LateFrame rolls the shown number towards it; otherwise OnChanged draws at once. The
 * additional stamina also leaves out what has not landed, but does not roll.
 */
#include "Scenes/widgets/ui_counters.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GoldLv.h"
#include "User/Shop/Ads.h"
#include "User/Shop/IAP.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

using BigNumToString::ToString_BigNum;

namespace {

// How much fits stands beside what one holds, in smaller letters that can still be read on a phone.
float SizeOfLimit(const engine::Text& number, float share) { return std::max(20.f, number.FontSize() * share); }

}  // namespace

double RollTowards(double now, double target) {
  // The step is five times the frame's seconds as a share of the rest: at 0.1 seconds, 0 goes to
  // 50 and then 75 on the way to 100. The cap at 1 keeps a frame longer than 0.2 seconds from
  // overshooting.
  const double next = now + (target - now) * std::min(1.f, Time::Delta() * 5);
  // Among very large numbers a step can be too small to count, long before the rest is below a half.
  const bool isStuck = next == now && Time::Delta() > 0;
  // The end is the exact target, not something close to it, because LateFrame compares for
  // equality to know when to stop.
  return std::abs(next - target) <= 0.5 || isStuck ? target : next;
}

Color AmountColor(bool isMax) { return isMax ? ColorPalette::GetColor("text_red") : engine::kWhite; }

void CurrencyCounter::Describe(Class<CurrencyCounter>& c) {
  c.Base<Observer>();
  MEMBERS(currencyCode, bigNum, withMaxValue, withLerp, img_icon, text_number);
}

Refresher* CurrencyCounter::refresher() {
  // A wrong code is logged and gives null, so callers of refresher and Counted have to expect
  // that.
  if (const auto holding = Read()) return holding->onChanged;
  LogError(GetNode().Name(), " : currencyCode가 잘못되었습니다 : ", currencyCode);
  return nullptr;
}

Node* CurrencyCounter::Picture() { return img_icon ? &img_icon->GetNode() : nullptr; }

void CurrencyCounter::Enabled() {
  Observer::Enabled();
  // The number jumps to its goal here, so a counter that was hidden during a change does not roll
  // up from an old value.
  now = Arrived();
  if (Read()) Set_Text(target >= maxValue);
}

void CurrencyCounter::OnChanged() {
  const auto holding = Read();
  if (!holding) return;

  if (img_icon) img_icon->SetSprite(holding->icon);
  // The whole amount is kept beside the part on the way. The red of a full pocket goes by the
  // whole, so it can show before the last pictures land.
  target = holding->amount;
  maxValue = holding->maxValue;
  // Of gives no more than the amount passed in, so what is left to show does not fall below zero.
  onTheWay = OnTheWay::Of(*holding->onChanged, holding->amount);
  if (withLerp) return;
  now = Arrived();
  Set_Text(target >= maxValue);
}

void CurrencyCounter::LateFrame() {
  Observer::LateFrame();
  if (now == Arrived()) return;
  now = RollTowards(now, Arrived());
  Set_Text(target >= maxValue);
}

void CurrencyCounter::Set_Text(bool isMax) {
  std::string text = bigNum ? ToString_BigNum(now) : Format("{0:n0}", now);
  if (withMaxValue) {
    // The limit is {0} and its letter size {1}. At font size 40 it is written in 28; at 24 the
    // share would be 16.8, so the floor of 20 applies.
    text += Format("<size={1}> / {0}</size>", bigNum ? ToString_BigNum(maxValue) : Format("{0:F0}", maxValue),
                   SizeOfLimit(*text_number, 0.7f));
  }
  text_number->SetText(text);
  text_number->SetColor(AmountColor(isMax));
}

DESCRIBE(ui_curNumPair, CurrencyCounter);

std::optional<CurrencyCounter::Holding> ui_curNumPair::Read() const {
  const auto* row = data::currency().Find(currencyCode);
  if (!row) return {};
  auto* held = User::userData->currency->Get_element(row);
  // The refresher's address is also the key by which OnTheWay finds amounts, so it has to be the
  // one in the player's own element.
  return Holding{&held->OnChanged, row->icon(), static_cast<double>(held->number), static_cast<double>(row->maxValue)};
}

DESCRIBE(ui_curBigNumPair, CurrencyCounter);

std::optional<CurrencyCounter::Holding> ui_curBigNumPair::Read() const {
  const auto* row = data::bigcurrency().Find(currencyCode);
  if (!row) return {};
  auto* held = User::userData->bigCurrency->Get_element(row);
  // The same as for small currencies, but from the table and holdings of the big ones; these
  // values go in without a cast.
  return Holding{&held->OnChanged, row->icon(), held->number, row->maxValue};
}

DESCRIBE(ui_stamina, Observer_MultiRefresher, text_number);

void ui_stamina::Set_refreshers() {
  UserData& user = *User::userData;
  // OnChanged reads the stamina alone, yet its maximum is asked for anew when any of the other
  // three fires as well.
  refreshers = {&user.stamina->OnChanged, &user.iap->OnChanged, &user.ads->OnChanged,
                &user.goldLv->OnAnyElementChanged};
}

void ui_stamina::OnChanged() {
  const UserData::Stamina& stamina = *User::userData->stamina;
  text_number->SetText(
      Format("{0}<size={2}> / {1}</size>", stamina.number, stamina.Get_max(), SizeOfLimit(*text_number, 0.8f)));
}

DESCRIBE(ui_stamina_add, ui_stamina, obj_whileAny, OPTIONAL(icon));

// This must be the refresher that OnChanged passes to Of, or amounts added for this counter would
// not be held back from it.
Refresher* ui_stamina_add::Counted() { return &User::userData->stamina->OnChanged; }

void ui_stamina_add::OnChanged() {
  const UserData::Stamina& stamina = *User::userData->stamina;
  const int held = stamina.number_additional;
  // With 30 held and 20 still on the way, 10 is shown.
  additional = held - static_cast<int>(OnTheWay::Of(stamina.OnChanged, held));
  text_number->SetText(Concat(additional));
  // Goes by what has landed, so the object stays hidden while the first additional stamina is
  // still flying.
  if (obj_whileAny) obj_whileAny->SetActive(additional > 0);
}

DESCRIBE(ui_monsterCombatPower, Component, img_monsterCp, text_monsterCP);

void ui_monsterCombatPower::Draw(int monsterLv, float heroCombatPower, engine::Text& text, engine::Image& image) {
  using CombatPower = UserData::CombatPower;
  const float power = CombatPower::Get_MonsterCombatPower_Raw(monsterLv);
  // One colour, from the comparison of both powers, serves text and image alike. Nothing is read
  // from a component, so other screens can pass in their own pair.
  const Color color = CombatPower::Get_MonsterCombatPower_RelativeColor(heroCombatPower, power);
  text.SetText(CombatPower::Get_CombatPower_ToString(power));
  text.SetColor(color);
  image.SetColor(color);
}
