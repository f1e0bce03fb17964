/*
 * Collects the tasks that Tasks constants register and finds them by name.
 */
#include "Engine/Behaviour/Task.h"

#include <deque>

namespace engine::behaviour {
namespace {

std::deque<Task>& KnownTasks() {
  // A deque, because growing at the end leaves pointers from Named valid.
  static std::deque<Task> tasks;
  return tasks;
}

}  // namespace

Tasks::Tasks(std::initializer_list<Task> tasks) { KnownTasks().insert(KnownTasks().end(), tasks); }

const Task* Task::Named(std::string_view name) {
  for (const Task& task : KnownTasks()) {
    if (task.Name() == name) return &task;
  }
  return nullptr;
}

}  // namespace engine::behaviour
