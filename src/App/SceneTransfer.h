#pragma once

#include <functional>
#include <optional>
#include <vector>

class data_story_element;

// What the root hands to the two scenes that it opens itself. They stand here because the scenes lie above it; each
// scene gives its own the short name (`using InitState = outgame_InitState;`).

enum class outgame_InitState { isFirstShow, none };

struct story_InitializeData {
  static story_InitializeData BuildStoryData(const data_story_element* storyData, std::function<void()> OnStoryFinished,
                                             bool isTest) {
    return {storyData, std::move(OnStoryFinished), isTest};
  }
  // For the first of several stories, each of which opens the next as it ends. None for no stories.
  static std::optional<story_InitializeData> BuildStorySequenceData(
      std::vector<const data_story_element*> storySequence, std::function<void()> OnStoryFinished, bool isTest);
  static void ChangeToNextStory(std::vector<const data_story_element*> storySequence, size_t storyIndex,
                                std::function<void()> OnEveryStoryFinished, bool isTest);

  const data_story_element* storyData = nullptr;
  std::function<void()> OnStoryFinished;
  bool isTest = false;  // A test play does not mark the story as viewed.
};
