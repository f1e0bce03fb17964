#pragma once

#include "Data/Economy/TownBackground.h"
#include "User/Part.h"

namespace user_element {

class TownBackground : public UserData::DicElement<data_townBackground_element> {
 public:
  static void Describe(engine::Class<TownBackground>& c);

  // What the owned levels of skins in this background's style are worth.
  int Get_CurrentPoint() const;
  bool Get_IsUnlocked() const;
  float Get_CurrentPointFillRate() const;
  void Set_Confirmed();

  bool confirmed = false;
};

}  // namespace user_element

// The town's backgrounds, which open by collecting skins of their style.
class UserData::TownBackground : public Dic<data_townBackground_element, user_element::TownBackground> {
 public:
  static void Describe(engine::Class<TownBackground>& c);
};
