/*
 * Finds a story's sheet, prefab and script and a gallery picture's sprite, building each asset
 * path from the row's name.
 */
#include "Data/Progress/Story.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Engine/Assets/Resources.h"

using namespace data::lookups;

ROW_KEYS(data_story_element, storyType, storyDirectionType)
ROW_KEYS(data_storyIllust_element, needStory)

std::string_view data_story_element::storySheetName() const {
  switch (storyType) {
    case StoryType::Main: return "story_main";
    case StoryType::Sub: return "story_sub";
    case StoryType::Event: return "story_event";
    case StoryType::Tutorial: return "story_tutorial";
  }
  // Reached only by a value outside the enum; the caller then gets an empty name.
  return {};
}

const engine::Template* data_story_element::story_element_prefab() const {
  return Prefab("prefabs/scenes/story/stories/", name);
}

std::optional<std::string> data_story_element::textAsset() const {
  // A row named "intro" reads text/story/intro.txt.
  return engine::Resources::Read("text/story/" + name + ".txt");
}

const engine::Sprite* data_storyIllust_element::illust() const { return Icon("illust/story/", name); }
