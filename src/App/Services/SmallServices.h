#pragma once

#include <string_view>

#include "Utilities/Vocabulary.h"

// Says how far a finger moves before it drags, as a length on the glass. A fight, where skills are aimed, wants less.
class Main_DragThresholdHelper : public Component {
 public:
  static void Describe(Class<Main_DragThresholdHelper>& c);
  void Created() override { ResetDragThreshold(); }

  void SetDragThreshold(float thresholdCM);
  void ResetDragThreshold() { SetDragThreshold(dragThresholdCMDefault); }

  float dragThresholdCMDefault = 0.3f;
};

// Where a crash reporter would listen to the log. None is attached.
class Main_ErrorTracer {
 public:
  void Initialize() {}
  void HandleLog(std::string_view logString, std::string_view stackTrace, engine::LogLevel type);
};

// Adverts and purchases go through the market vendor's strategy; these keep their places on the root.
class Main_Ads {};
class Main_IAP {};
