#pragma once

#include <string>
#include <string_view>

#include "Data/Rows.h"
#include "Engine/Core/Object.h"

// Where somebody wrote a row, for whoever finds fault with it. Packed tables don't tell.
struct WrittenAt {
  const std::string* file = nullptr;
  int line = 0;
};

// A row of a table, known by its name. The texts below follow from its class and its name; the examples are those of
// the data_character_element_hero named hero_003.
class DataElement_Json : public engine::Described {
 public:
  static void Describe(engine::Class<DataElement_Json>& c);

  std::string prefix() const;       // character_hero
  std::string path_prefix() const;  // character/hero
  std::string family() const;       // character
  std::string type() const;         // hero
  int index() const;                // 3, or 0 where the name ends in no number
  std::string path_name() const;    // hero/003

  std::string name;
  WrittenAt written;
};

// A row that is a file of its own, and is named after it.
class DataElement_SO : public engine::Described {
 public:
  std::string name;
  WrittenAt written;
};

// Something whose templates and pictures can be read ahead of a fight.
class KervoPreloadable {
 public:
  virtual void Preload() const = 0;

 protected:
  ~KervoPreloadable() = default;
};

// The counter of the player that opens something, and how far it must have come. No task means open from the start.
struct UnlockCondition {
  std::string unlockTask;
  int unlockProgress = 0;
};

// The stories around a fight.
struct FightStories {
  StoryList stories_beforeFight() const;
  StoryList stories_afterFight() const;
  bool HasStory() const { return !storyCodes_beforeFight.empty() || !storyCodes_afterFight.empty(); }

  Codes storyCodes_beforeFight, storyCodes_afterFight;
};
