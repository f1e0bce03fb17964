#pragma once

#include "Utilities/Vocabulary.h"

// Makes an effect as wide as the area of the skill that spawned it. Which parts follow, and how, is up to the kind
// that the effect's template names; each call reckons from what the template said, so a pooled copy keeps no trace.
class FxSizeSetter : public Component {
 public:
  static void Describe(Class<FxSizeSetter>& c);

  virtual void SetWidth(float width) = 0;
};
