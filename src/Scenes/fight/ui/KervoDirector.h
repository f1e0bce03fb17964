#pragma once

#include <functional>

#include "Utilities/Vocabulary.h"

// A timed sequence of the fight's interface. Any of its callbacks may be empty.
class KervoDirector : public Component {
 public:
  using Action = std::function<void()>;

  static void Describe(Class<KervoDirector>& c);

  virtual void PerformShow(Action onShowStart, Action onShowFinished, Action onShowCancelled) = 0;
  virtual void Initialize(const Value& data) {}

 protected:
  Action onShowFinished, onShowCancelled;
};
