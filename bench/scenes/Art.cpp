/*
 * Cuts the shared atlas into named sprites and reads settings from the environment. The first call
 * of Art cuts every region that atlas.txt lists; later calls only look up a name, and an unknown
 * one throws.
 */
#include <cstdlib>
#include <map>
#include <sstream>

#include "Engine/Draw/Picture.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Platform/Files.h"
#include "Scenes.h"

using namespace engine;

namespace {

std::map<std::string, const Sprite*> CutAtlas() {
  const std::string file = Setting("ART") + "/atlas.png", png = files::Read(file).value();
  const Picture atlas = Picture::FromPng({reinterpret_cast<const uint8_t*>(png.data()), png.size()}, file).value();

  std::map<std::string, const Sprite*> sprites;
  std::istringstream regions(files::Read(Setting("ART") + "/atlas.txt").value());
  std::string name;
  for (int x, y, width, height; regions >> name >> x >> y >> width >> height;) {
    std::vector<uint8_t> pixels;
    for (int row = y; row < y + height; ++row) {
      // Four bytes a pixel, row after row: x 3 in row 2 of an atlas 256 wide starts at (2 * 256 +
      // 3) * 4 = 2060.
      const auto start = atlas.pixels.begin() + (row * atlas.size.width + x) * 4;
      pixels.insert(pixels.end(), start, start + width * 4);
    }
    sprites[name] = Sprite::Make(width, height, pixels);
  }
  return sprites;
}

}  // namespace

std::string Setting(const char* name) {
  const char* value = std::getenv(name);
  return value ? value : "";
}

const Sprite& Art(const std::string& name) {
  static const auto sprites = CutAtlas();
  return *sprites.at(name);
}
