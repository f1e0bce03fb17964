#include "App/Services/SmallServices.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"

REGISTER_CLASS(Main_DragThresholdHelper);

void Main_DragThresholdHelper::Describe(Class<Main_DragThresholdHelper>& c) {
  c.Base<Component>();
  c.Field("dragThresholdCMDefault", &Main_DragThresholdHelper::dragThresholdCMDefault);
}

void Main_DragThresholdHelper::SetDragThreshold(float thresholdCM) { engine::Input::SetDragThreshold(thresholdCM); }

void Main_ErrorTracer::HandleLog(std::string_view logString, std::string_view, engine::LogLevel type) {
  if (type == engine::LogLevel::Error) LogInfo("TEST!!", engine::EnumName(type), "/", logString);
}
