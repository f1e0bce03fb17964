#include "Utilities/Screenshot/KervoShareScreenshot.h"

#include <filesystem>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"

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
  engine::LogInfo("The screenshot to share is ", filePath);
  engine::Device::OpenFolder(std::filesystem::absolute(filePath).parent_path());
}
