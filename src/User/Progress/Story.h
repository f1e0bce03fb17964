#pragma once

#include <span>

#include "Data/Progress/Story.h"
#include "User/Part.h"

// The story episodes that the player has seen. No story at all counts as seen.
class UserData::Story : public Child {
 public:
  static void Describe(engine::Class<Story>& c);

  bool Get_isViewed(const data_story_element* story) const;
  bool Get_AllStoryViewed(std::span<const data_story_element* const> stories) const;
  void Set_Viewed(const data_story_element* story);

  std::vector<std::string> viewedList;
  Refresher OnChanged;
};
