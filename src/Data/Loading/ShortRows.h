#pragma once

#include <map>

#include "Engine/Describe/Describe.h"

// Characters and skills are written with only what is their own (docs/skills.md); the rest follows from their names and
// from what they extend. These make the whole rows, as the classes read them. Every value keeps its line.
namespace data {

// Its kind is the first word of its name. Its numbers stand under "ranks", by rank, skill and name.
engine::Json WholeCharacter(const engine::Json& row);

class SkillRows {
 public:
  SkillRows();

  // The skills of the next file. A row may extend any skill or base before it.
  engine::Json Whole(const engine::Json& file, engine::JsonReader& reader);

 private:
  using Paths = std::map<std::string, std::string, std::less<>>;  // of templates, by their names

  static Paths PathsByName(std::string_view folder);
  static engine::Json Animations(const engine::Json& list);
  engine::Json WithInherited(const engine::Json& row, engine::JsonReader& reader) const;
  engine::Json WithLevel(const engine::Json& row, engine::JsonReader& reader) const;
  engine::Json Action(const engine::Json& action, std::string_view skill, engine::JsonReader& reader) const;
  engine::Json Subaction(const engine::Json& subaction, std::string_view skill, engine::JsonReader& reader) const;
  engine::Json Spawned(const engine::Json& subaction, std::string_view skill, engine::JsonReader& reader) const;
  static engine::Json Named(const engine::Json& members, std::string_view skill);

  std::map<std::string, engine::Json, std::less<>> before;
  Paths skillObjects, effects;
};

}  // namespace data
