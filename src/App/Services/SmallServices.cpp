#include "App/Services/SmallServices.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"

DESCRIBE(Main_DragThresholdHelper, Component, dragThresholdCMDefault);

void Main_DragThresholdHelper::SetDragThreshold(float thresholdCM) { engine::Input::SetDragThreshold(thresholdCM); }

void Main_ErrorTracer::HandleLog(std::string_view logString, std::string_view, engine::LogLevel type) {
  if (type == engine::LogLevel::Error) LogInfo("TEST!!", engine::EnumName(type), "/", logString);
}
