/*
 * Keeps the names of viewed episodes in the order of their first viewing and tells listeners when
 * one is added.
 */
#include "User/Progress/Story.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"

void UserData::Story::Describe(engine::Class<Story>& c) { MEMBERS(viewedList); }

bool UserData::Story::Get_isViewed(const data_story_element* story) const {
  return !story || std::ranges::find(viewedList, story->name) != viewedList.end();
}

bool UserData::Story::Get_AllStoryViewed(std::span<const data_story_element* const> stories) const {
  return std::ranges::all_of(stories, [this](const auto* story) { return Get_isViewed(story); });
}

void UserData::Story::Set_Viewed(const data_story_element* story) {
  // Also stops a null story, which counts as viewed, so the name below comes from a real row.
  if (Get_isViewed(story)) return;
  viewedList.push_back(story->name);
  OnChanged.Invoke();
}
