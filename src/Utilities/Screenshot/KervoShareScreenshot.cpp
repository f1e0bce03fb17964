#include "Utilities/Screenshot/KervoShareScreenshot.h"

#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Utilities/Time/DateTime.h"

std::string KervoShareScreenshot::tmpFilePath() { return engine::Device::CacheFolder() + "/share_screenshot.png"; }

std::vector<uint8_t> KervoShareScreenshot::TakeScreenshot(Cameras camsToRender, int resWidth, int resHeight) {
  return KervoScreenshotHelper::TakeScreenshot(resWidth, resHeight, 1, false, camsToRender);
}

void KervoShareScreenshot::TakeAndSaveScreenshotToTmpFilePath(Cameras camsToRender, int resWidth, int resHeight) {
  KervoScreenshotHelper::SaveScreenshot(tmpFilePath(), TakeScreenshot(camsToRender, resWidth, resHeight));
}

void KervoShareScreenshot::ShareTmpFilePathScreenshot() { ShareScreenshot(tmpFilePath(), "", ""); }

void KervoShareScreenshot::ShareScreenshot(const std::string& filePath, std::string_view subject,
                                           std::string_view text) {
  if (!engine::files::Exists(filePath)) throw std::runtime_error("No screenshot to share at " + filePath);
  const std::string name = DateTime::Now().ToString("yyyy-MM-dd HH.mm.ss.fff");
  const std::string kept = engine::Device::PicturesFolder() + "/Brimvale " + name + ".png";
  if (!engine::files::Replace(kept, engine::files::Read(filePath).value_or("")))
    throw std::runtime_error("The screenshot could not be kept at " + kept);
  engine::LogInfo("The screenshot to share is ", kept);
}
