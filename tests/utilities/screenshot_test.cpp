/*
 * Takes two screenshots of one camera into the same temporary file and reads it back to prove that
 * the second, 5 by 3, replaced the first. Sharing must throw as long as none was taken.
 */
#include "Engine/Platform/Files.h"
#include "Utilities/Screenshot/KervoShareScreenshot.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"
#include "support/TemporaryHome.h"

namespace {

using namespace KervoShareScreenshot;

TEST(Screenshot, TheLatestOneLiesInThePlayersOwnFolderWithoutAlpha) {
  const TemporaryHome home;
  LogCapture log;
  EXPECT_THROW(ShareTmpFilePathScreenshot(), std::runtime_error);

  constexpr engine::Color kOrange{1, 0.5f, 0, 1};
  engine::Camera* cameras[] = {&SpawnCamera(1)};
  TakeAndSaveScreenshotToTmpFilePath(cameras, 8, 8);
  cameras[0]->background = kOrange;
  TakeAndSaveScreenshotToTmpFilePath(cameras, 5, 3);
  ShareTmpFilePathScreenshot();
  EXPECT_TRUE(log.Has("to share is " + home.Path()));

  const std::string file = engine::files::Read(tmpFilePath()).value();
  // Ahead of the colour type lie signature (8), chunk length and type (8), width and height (8)
  // and bit depth (1), 25 bytes together.
  constexpr size_t kColorTypeAt = 25;
  constexpr char kRgb = 2;
  EXPECT_EQ(file.at(kColorTypeAt), kRgb);
  const auto picture = engine::Picture::FromPng(std::vector<uint8_t>(file.begin(), file.end()), "the screenshot");
  EXPECT_EQ(picture.value().size.width, 5);
  EXPECT_THAT(picture->At(4, 2), LooksLike(kOrange));
}

}  // namespace
