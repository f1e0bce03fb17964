#pragma once

#include "Utilities/Vocabulary.h"

// On the root of a template that the fight pools: how many copies to make before the fight, and how many at most.
class ResourcePreloadInfo : public Component {
 public:
  static void Describe(Class<ResourcePreloadInfo>& c);

  int PreloadCounts = 5;
  bool limitMaximum = false;
  int maxCounts = 0;
};
