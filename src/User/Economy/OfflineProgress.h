#pragma once

#include "User/Economy/Food.h"
#include "User/Shop/API.h"

// The only place where time changes the player data. Every step works on the span that has passed and carries its
// fraction, so a frame and a year away take the same code and the same time.
class Extension_UserData_CalculateTime {
 public:
  enum class ErrorType { success, noData, timeError };

  // timeError, and no change, when the clock has gone back.
  static ErrorType CalculateTime(UserData& userData, DateTime time_now);

  static void Calc_Stamina(UserData::Stamina& stamina, TimeSpan time_passed, DateTime time_now);
  // These three return the price of what was sold, also where the cap on gold cut it short.
  static double Calc_Food(UserData::Food& food, TimeSpan time_passed);
  static double Calc_Food_element(UserData::Food::Element& dish, TimeSpan time_passed);
  static double Food_SkipTime(UserData::Food& food, TimeSpan time_passed) { return Calc_Food(food, time_passed); }
  static void Calc_Event(UserData::API::EventState& eventState, DateTime time_now);
  static void Calc_Fishing(UserData::Fishing& fishing, int currentDateIndex);
  static void Calc_SkinFreeGacha(UserData::Skin& skin, int currentDateIndex);
  static void Calc_MiningStageFuel(UserData::MiningStage& miningStage, TimeSpan time_passed);
  static void Calc_Pet(UserData::Pet& pet, TimeSpan time_passed);
  static void Calc_Alchemy(UserData::Alchemy& alchemy, TimeSpan time_passed);
};
