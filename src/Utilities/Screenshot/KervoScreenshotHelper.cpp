#include "Utilities/Screenshot/KervoScreenshotHelper.h"

#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Platform/Files.h"

std::vector<uint8_t> KervoScreenshotHelper::TakeScreenshot(int resWidth, int resHeight, int scale, bool isRGBA,
                                                           Cameras camerasToRender) {
  engine::LogInfo("Taking Screenshot");
  return engine::Capture(camerasToRender, {resWidth * scale, resHeight * scale}).ToPng(isRGBA);
}

void KervoScreenshotHelper::SaveScreenshot(const std::string& savePath, std::span<const uint8_t> screenshotBytes) {
  const std::string_view bytes(reinterpret_cast<const char*>(screenshotBytes.data()), screenshotBytes.size());
  if (bytes.empty() || !engine::files::Replace(savePath, bytes)) {
    throw std::runtime_error("No screenshot was written to " + savePath);
  }
  engine::LogInfo("Took screenshot to: ", savePath);
}
