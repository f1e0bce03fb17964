#pragma once

#include <span>

#include "User/Part.h"

// What floors and automatic runs cost. Normal points come back with time up to a maximum and are spent first;
// additional points come from rewards and purchases, and have a cap of their own.
class UserData::Stamina : public Child {
 public:
  struct UseResult {
    int totalAmount() const { return stamina + stamina_add; }
    UseResult operator+(const UseResult& other) const {
      return {stamina + other.stamina, stamina_add + other.stamina_add};
    }
    static UseResult Sum(std::span<const UseResult> results);

    int stamina = 0, stamina_add = 0;
  };

  static void Describe(engine::Class<Stamina>& c);

  int Get_max() const;
  double Get_needTime() const;  // seconds a point
  bool Get_isMax() const { return number >= Get_max(); }
  bool isMax() const { return Get_isMax(); }
  int Get_totalStamina() const { return number + number_additional; }
  TimeSpan Get_leftTime_total() const;
  TimeSpan Get_leftTime_one() const;

  bool Can_Use(double num) const { return num <= Get_totalStamina(); }
  bool Can_Use_NormalOnly(double num) const { return num <= number; }
  bool Can_Use_AddOnly(int64_t num) const { return num <= number_additional; }
  // Ask the matching test first: spending more than is held is logged as an error and empties the pool.
  UseResult Use(int useNum);
  UseResult Use_NormalOnly(int useNum);
  UseResult Use_AddOnly(int useNum);

  bool Can_Add_Additional(int num) const;
  // Returns the change that the cap allowed.
  int Add_additional(int num);

  bool Can_Add_Free() const;
  std::optional<RewardResult> Add_Free_Advertise();
  // All of the day's free points at once.
  std::optional<RewardResult> Add_Free_PurchasedUser();

  CurrencyAmount Get_Buy_Pirce(int num) const;
  bool Can_Add_Buy(int num) const;
  // None when the points cannot be paid or would not all fit.
  std::optional<RewardResult> Add_Buy(int num);
  int Get_StaminaAdd_PurchasableAmount_Final() const;

  int number = 0;
  double left = 0;  // the part of the next point that has come back
  int number_additional = 0;
  int free_earnNum = 0;
  int64_t free_earnDate = 0;  // start of the day of the last free grant
  double free_cooltime = 0;   // seconds
  Refresher OnChanged;

 private:
  UseResult Spend(int normal, int additional);
  RewardResult GrantFree(int points);
};
