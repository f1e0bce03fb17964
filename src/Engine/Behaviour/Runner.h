#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Engine/Behaviour/Task.h"

namespace engine::behaviour {

struct Tree;

// One user's place in a tree: the step that is running, and its own values of the variables. Whoever the tasks work on
// derives from it, and ticks it by hand.
class Runner {
 public:
  // From the top, with the variables as the file declares them. Without a tree, ticks fail.
  void SetTree(const Tree* tree);
  // The answer of the line that won. It allocates nothing.
  Result Tick();
  // Forgets the running step. A task may call it: no further step of that tick is taken.
  void Rewind();

  // None for one that the tree does not declare.
  std::optional<float> GetVariable(std::string_view name) const;
  void SetVariable(std::string_view name, float value);

 private:
  static constexpr size_t kNoLine = -1;

  Result TickLine(size_t line, bool resumed);

  const Tree* played = nullptr;
  std::vector<float> values;
  size_t runningLine = kNoLine, runningStep = 0;
  uint32_t rewinds = 0;
};

}  // namespace engine::behaviour
