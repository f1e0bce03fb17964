/*
 * Builds what the story scene needs to play several stories in a row. Each link carries one story
 * and a function that opens the scene again with the next, and the last one carries the caller's
 * own ending instead.
 */
#include "App/SceneTransfer.h"

#include "App/Main.h"

namespace {

using Stories = std::vector<const data_story_element*>;

story_InitializeData LinkOfChain(const Stories& stories, size_t index, std::function<void()> atTheEnd, bool isTest) {
  // Copies everything, since it runs long after this call has returned. Of three stories, index 0
  // and 1 get `next`, and index 2 gets `atTheEnd`.
  const auto next = [=] { story_InitializeData::ChangeToNextStory(stories, index + 1, atTheEnd, isTest); };
  return story_InitializeData::BuildStoryData(stories.at(index), index + 1 == stories.size() ? atTheEnd : next, isTest);
}

}  // namespace

std::optional<story_InitializeData> story_InitializeData::BuildStorySequenceData(Stories storySequence,
                                                                                 std::function<void()> OnStoryFinished,
                                                                                 bool isTest) {
  if (storySequence.empty()) return std::nullopt;
  return LinkOfChain(storySequence, 0, std::move(OnStoryFinished), isTest);
}

void story_InitializeData::ChangeToNextStory(Stories storySequence, size_t storyIndex,
                                             std::function<void()> OnEveryStoryFinished, bool isTest) {
  Main::ins()->ChangeScene("story", LinkOfChain(storySequence, storyIndex, std::move(OnEveryStoryFinished), isTest));
}
