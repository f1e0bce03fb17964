#pragma once

#include <functional>

class data_story_element;

// What the root hands to the two scenes that it opens itself. They stand here because the scenes lie above it; each
// scene gives its own the short name (`using InitState = outgame_InitState;`).

enum class outgame_InitState { isFirstShow, none };

struct story_InitializeData {
  static story_InitializeData BuildStoryData(const data_story_element* storyData, std::function<void()> OnStoryFinished,
                                             bool isTest) {
    return {storyData, std::move(OnStoryFinished), isTest};
  }

  const data_story_element* storyData = nullptr;
  std::function<void()> OnStoryFinished;
  bool isTest = false;  // A test play does not mark the story as viewed.
};
