#pragma once

#include "User/UserData.h"

// How much of each content the player has reached, and of how much, for the statistics view.
class UserData::ContentProgress {
 public:
  enum class Type { skin, furniture, collection, weapon, s1, s2, s3, s4, epilogue };

  static bool IsContentUnlocked(UserData& root, Type contentType);
  static int GetMaxProgress(Type contentType);
  // Throws std::out_of_range for a value that is no type.
  static int GetCurrentProgress(UserData& root, Type contentType);
};
