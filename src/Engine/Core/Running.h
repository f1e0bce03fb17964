#pragma once

#include <string>
#include <utility>

#include "Engine/Core/Object.h"

namespace engine {

// Whoever calls into a component keeps one of these meanwhile, so that a warning can say whose code was running.
// Every thread has its own.
class Running {
 public:
  // What is no component leaves the name to whoever ran before.
  explicit Running(Lifetime who) : who(who), outer(std::exchange(innermost, this)) {}
  ~Running() { innermost = outer; }
  Running(const Running&) = delete;
  Running& operator=(const Running&) = delete;

  // Empty when nobody is known to run. It searches the tree, so only whoever has something to say asks.
  static std::string Name() {
    std::string name;
    for (const Running* each = innermost; each && name.empty(); each = each->outer) name = nameOf(each->who);
    return name;
  }

 private:
  friend class Scheduler;
  static inline std::string (*nameOf)(Lifetime) = [](Lifetime) { return std::string(); };  // the tree's
  static inline constinit thread_local const Running* innermost = nullptr;

  const Lifetime who;
  const Running* const outer;
};

}  // namespace engine
