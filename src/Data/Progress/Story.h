/*
 * Declares the table rows for stories and gallery pictures, along with their containers. Neither
 * row stores an asset path: the methods derive it from the inherited name, so renaming a row also
 * changes which files it finds.
 */
#pragma once

#include <optional>

#include "Data/DataContainer.h"

class data_story_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_story_element>& c);

  // A new value also needs a case in storySheetName, or its sheet name comes out empty.
  enum class StoryType { Main, Sub, Event, Tutorial };
  enum class StoryDirectionType { Cutscene, Dialogue };

  std::string_view storySheetName() const;  // the sheet that holds its lines
  const engine::Template* story_element_prefab() const;
  std::optional<std::string> textAsset() const;  // its script

  StoryType storyType = StoryType::Main;
  StoryDirectionType storyDirectionType = StoryDirectionType::Cutscene;
};

// A picture of the gallery, which seeing a story reveals.
class data_storyIllust_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_storyIllust_element>& c);

  const engine::Sprite* illust() const;

  std::string needStory;
};

class data_story_container : public DataContainer_Json<data_story_element> {};
class data_storyIllust_container : public DataContainer_Json<data_storyIllust_element> {};
