/*
 * Keeps a balance in a double together with running totals of what came in and went out. Use and
 * Add change the balance and its total first and notify listeners last, so a listener reads
 * finished values.
 */
#include "User/Economy/BigCurrency.h"

#include "Engine/Core/Log.h"
#include "Engine/Describe/Describe.h"
#include "User/Progress/Task.h"
#include "User/SavedRanges.h"

namespace user_element {

void BigCurrency::Describe(engine::Class<BigCurrency>& c) {
  MEMBERS(confirmed);
  c.Field("number", &BigCurrency::number).Range(0, saved::kAmount);
  // Add books the change in balance. A balance above the row's cap is pulled down to it, which
  // counts as a negative gain, so this total may fall below zero.
  c.Field("totalAddNumber", &BigCurrency::totalAddNumber).Range(-saved::kAmount, saved::kAmount);
  c.Field("totalUseNumber", &BigCurrency::totalUseNumber).Range(0, saved::kAmount);
}

void BigCurrency::Use(double amount) {
  if (!Can_Use(amount)) {
    engine::LogError("Spending ", amount, " of ", myData->name, " with ", number, " held");
    // An overspend takes all that is held, and a negative or NaN amount takes nothing: 50 asked
    // with 30 held spends 30.
    amount = amount > 0 ? number : 0;
  }
  number -= amount;
  totalUseNumber += amount;
  OnChanged.Invoke();
}

bool BigCurrency::Can_Add(double amount) const { return amount >= 0 && number + amount <= myData->maxValue; }

void BigCurrency::Add(double amount) {
  // Written as a negated comparison so that NaN is turned away too; `amount <= 0` would let it
  // through.
  if (!(amount > 0)) return;
  const double sum = std::min(number + amount, myData->maxValue);
  if (sum == number) return;

  // Only the part that fits is counted: with 90 held and a cap of 100, adding 25 books 10.
  totalAddNumber += sum - number;
  number = sum;
  OnAdded.Invoke();
  OnChanged.Invoke();
}

void BigCurrency::Set_Confirmed() {
  if (confirmed) return;
  confirmed = true;
  OnChanged.Invoke();
}

bool BigCurrency::Get_isUnlocked() const {
  return root->task->Get_isCleared(myData->unlockTask(), myData->unlockProgress());
}

}  // namespace user_element

void UserData::BigCurrency::Describe(engine::Class<BigCurrency>& c) { MEMBERS(dic); }
