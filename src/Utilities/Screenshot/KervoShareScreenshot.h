#pragma once

#include <string_view>

#include "Utilities/Screenshot/KervoScreenshotHelper.h"

// A picture of the town for the player's friends. A desktop has no share sheet, so sharing puts it among the player's
// pictures, under its date.
namespace KervoShareScreenshot {

using KervoScreenshotHelper::Cameras;

// In the player's own cache folder. Each screenshot replaces the one before.
std::string tmpFilePath();

std::vector<uint8_t> TakeScreenshot(Cameras camsToRender, int resWidth, int resHeight);
void TakeAndSaveScreenshotToTmpFilePath(Cameras camsToRender, int resWidth, int resHeight);

// Throw std::runtime_error when the file is not there or cannot be kept. Subject and text are for a share sheet.
void ShareTmpFilePathScreenshot();
void ShareScreenshot(const std::string& filePath, std::string_view subject, std::string_view text);

}  // namespace KervoShareScreenshot
