/*
 * Ticks a tree from its first line down until one doesn't fail, and remembers the step that
 * answered Running, so that the next tick can take it up without starting it again. A change in
 * rewinds tells TickLine that a task has reset the runner meanwhile.
 */
#include "Engine/Behaviour/Runner.h"

#include <utility>

#include "Engine/Behaviour/Tree.h"

namespace engine::behaviour {

void Runner::SetTree(const Tree* tree) {
  Rewind();
  played = tree;
  values.clear();
  if (!tree) return;
  for (const Tree::Variable& variable : tree->variables) values.push_back(variable.value);
}

void Runner::Rewind() {
  runningLine = kNoLine;
  ++rewinds;
}

Result Runner::Tick() {
  // Lines above the running one are tried first; if one of them wins, the running step stays
  // forgotten.
  const size_t wasRunning = std::exchange(runningLine, kNoLine);
  for (size_t line = 0; played && line < played->lines.size(); ++line) {
    const Result result = TickLine(line, line == wasRunning);
    if (result != Result::Failure) return result;
  }
  return Result::Failure;
}

Result Runner::TickLine(size_t line, bool resumed) {
  const Tree::Line& steps = played->lines[line];
  const uint32_t rewindsBefore = rewinds;
  for (size_t i = resumed ? runningStep : 0; i < steps.size(); ++i) {
    const Tree::Step& step = steps[i];
    if (!std::exchange(resumed, false)) step.task->Start(*this);
    const Result result = step.task->Tick(*this, step.inputs.data(), values.data());
    // Tested before Running is stored, or the forgotten step would be resumed. The line then ends
    // as Success, so Tick tries no other.
    if (rewinds != rewindsBefore) break;
    if (result == Result::Running) {
      runningLine = line;
      runningStep = i;
      return result;
    }
    // A plain Failure or an inverted Success ends the line; Running is never inverted.
    if ((result == Result::Success) == step.inverted) return Result::Failure;
  }
  return Result::Success;
}

std::optional<float> Runner::GetVariable(std::string_view name) const {
  const int index = played ? played->IndexOfVariable(name) : -1;
  if (index < 0) return {};
  return values[index];
}

void Runner::SetVariable(std::string_view name, float value) {
  const int index = played ? played->IndexOfVariable(name) : -1;
  if (index >= 0) values[index] = value;
}

}  // namespace engine::behaviour
