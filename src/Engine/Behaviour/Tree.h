#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Behaviour/Task.h"

namespace engine::behaviour {

// A behaviour tree as its file has it (see the README): sequences in the order of their priority. It is shared by all
// who run it, and holds nothing of theirs.
struct Tree {
  struct Step {
    const Task* task = nullptr;
    bool inverted = false;
    std::vector<Input> inputs;
  };
  using Line = std::vector<Step>;
  struct Variable {
    std::string name;
    float value = 0;
  };

  // By resource path, without the ending. It stays for good. None, and a log line for each fault, if it is broken.
  static const Tree* Load(std::string_view path);
  // `path` is what messages call it, and where `use` looks.
  static std::optional<Tree> Parse(std::string_view text, std::string_view path);

  // -1 for none.
  int IndexOfVariable(std::string_view name) const;

  std::vector<Line> lines;
  std::vector<Variable> variables;
};

}  // namespace engine::behaviour
