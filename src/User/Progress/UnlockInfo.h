#pragma once

#include "Engine/Core/NameMap.h"
#include "User/Part.h"

class data_unlockInfo_element;

// Whether a content of the unlock table is open. Once true an answer stays true.
class UserData::UnlockInfo : public Child {
 public:
  // A code without a row is locked.
  bool Get_IsUnlocked(std::string_view code);

 private:
  struct Content {
    const data_unlockInfo_element* row;
    bool isUnlocked = false;
  };

  engine::NameMap<Content> _unlockedCache;
};
