/*
 * Pairs each story fight's data row with two saved flags, confirmed and cleared.
 */
#pragma once

#include "Data/Stages/OneTimeStage.h"
#include "User/Part.h"

namespace user_element {

class OneTimeStage : public UserData::DicElement<data_oneTimeStage_element> {
 public:
  static void Describe(engine::Class<OneTimeStage>& c);

  bool Get_isUnlocked() const;
  // A win does not touch confirmed, so a cleared stage still counts as new until Set_Confirmed
  // runs.
  bool isNew() const { return Get_isUnlocked() && !confirmed; }
  void Set_Confirmed();
  void Set_StageClear();

  bool confirmed = false, cleared = false;
};

}  // namespace user_element

// Story fights that count once and pay nothing themselves.
class UserData::OneTimeStage : public Dic<data_oneTimeStage_element, user_element::OneTimeStage> {
 public:
  static void Describe(engine::Class<OneTimeStage>& c);
};
