#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {
class Camera;
}

namespace KervoScreenshotHelper {

using Cameras = std::span<engine::Camera* const>;

// What the cameras see, drawn in their order, as a PNG of the given size times `scale`.
std::vector<uint8_t> TakeScreenshot(int resWidth, int resHeight, int scale, bool isRGBA, Cameras camerasToRender);
// Replaces the file. Throws std::runtime_error when it cannot be written, or there is no picture.
void SaveScreenshot(const std::string& savePath, std::span<const uint8_t> screenshotBytes);

}  // namespace KervoScreenshotHelper
