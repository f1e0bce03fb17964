/*
 * Works out the colours, opacities and sound levels of any hour from a few key hours in a JSON
 * file. Daylight::At reads the file at its first call and keeps the keys for the run; it then
 * finds the two keys around the hour and blends all their values. Keys refer to grades by name, so
 * several hours can share one.
 */
#include "Engine/Scenery/Daylight.h"

#include <cmath>
#include <vector>

#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"

namespace engine {
namespace {

constexpr std::string_view kFile = "places/daylight.json";

// At searches the keys from front to back, so the file must list them by rising hour.
struct Key {
  float hour = 0;
  Daylight light;
};

Daylight ReadGrade(const Json& grade, JsonReader& reader) {
  Daylight light;
  ReadJson(light.sky, grade["sky"], reader);
  // Grade::none is not read and keeps Paint's defaults.
  for (const Grade tone : {Grade::air, Grade::far, Grade::mid, Grade::near, Grade::actors}) {
    Paint& paint = light.tones[static_cast<size_t>(tone)];
    ReadJson(paint.tint, grade[EnumName(tone)]["tint"], reader);
    ReadJson(paint.light, grade[EnumName(tone)]["light"], reader);
  }
  // Shows::always is left out and keeps its opacity of 1.
  for (const Shows shows : {Shows::lamps, Shows::stars, Shows::sunrise}) {
    ReadJson(light.opacities[static_cast<size_t>(shows)], grade[EnumName(shows)], reader);
  }
  ReadJson(light.dawnSound, grade["sound"]["dawn"], reader);
  ReadJson(light.morningSound, grade["sound"]["morning"], reader);
  ReadJson(light.nightSound, grade["sound"]["night"], reader);
  return light;
}

std::vector<Key> ReadKeys() {
  const Json file = Resources::ReadJson(kFile).value_or(Json());
  JsonReader reader(Resources::DisplayName(kFile));
  std::vector<Key> keys;
  for (const Json& key : file["hours"].Items()) {
    keys.push_back({.light = ReadGrade(file["grades"][key["grade"].Text()], reader)});
    ReadJson(keys.back().hour, key["hour"], reader);
  }
  reader.LogProblems();
  return keys;
}

Daylight Between(const Daylight& from, const Daylight& to, float t) {
  Daylight light;
  for (size_t i = 0; i < light.sky.size(); ++i) light.sky[i] = Lerp(from.sky[i], to.sky[i], t);
  for (size_t i = 0; i < light.tones.size(); ++i) {
    light.tones[i].tint = Lerp(from.tones[i].tint, to.tones[i].tint, t);
    light.tones[i].light = Lerp(from.tones[i].light, to.tones[i].light, t);
  }
  for (size_t i = 0; i < light.opacities.size(); ++i) light.opacities[i] = Lerp(from.opacities[i], to.opacities[i], t);
  light.dawnSound = Lerp(from.dawnSound, to.dawnSound, t);
  light.morningSound = Lerp(from.morningSound, to.morningSound, t);
  light.nightSound = Lerp(from.nightSound, to.nightSound, t);
  return light;
}

}  // namespace

Daylight Daylight::At(float hour) {
  static const std::vector<Key> keys = ReadKeys();
  // Wraps into 0 to 24: 25 becomes 1, and -1 becomes 23.
  hour -= 24 * std::floor(hour / 24);
  for (size_t next = 1; next < keys.size(); ++next) {
    if (hour > keys[next].hour) continue;
    const float t = InverseLerp(keys[next - 1].hour, keys[next].hour, hour);
    // Eases in and out, so that the change has no jolt at a key: t = 0.25 gives 0.0625 * 2.5,
    // about 0.16.
    return Between(keys[next - 1].light, keys[next].light, t * t * (3 - 2 * t));
  }
  // Reached with fewer than two keys or after the last one, so the hours must run up to 24 to
  // cover the evening.
  return {};
}

}  // namespace engine
