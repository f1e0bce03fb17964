#pragma once

#include "Engine/Core/NameMap.h"
#include "User/Part.h"

class data_unlockInfo_element;

// Whether a content of the unlock table is open. A door that has been open stays open, also when a later version's row
// asks for more.
class UserData::UnlockInfo : public Child {
 public:
  void initialize(UserData* owner) override;

  // A code without a row is locked.
  bool Get_IsUnlocked(std::string_view code);

 private:
  struct Content {
    const data_unlockInfo_element* row;
    bool isUnlocked = false;
  };

  engine::NameMap<Content> _unlockedCache;
};
