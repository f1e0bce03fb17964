#pragma once

#include "Utilities/Notification/Observer.h"

// Redraws whenever the heroes' power, or anything that feeds it, has grown.
class GrowthObserver : public Observer_MultiRefresher {
 protected:
  void Set_refreshers() final;
};
