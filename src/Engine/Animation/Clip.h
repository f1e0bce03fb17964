#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/Keys.h"
#include "Engine/Core/Value.h"
#include "Engine/Describe/Json.h"

namespace engine {

class ClassInfo;
class JsonReader;

// Keys for the nodes and described fields below some node, and methods to call on the way (docs/animation.md). It is
// read once and shared; an Animator or a ClipGraph plays it.
struct Clip {
  // How the keyed thing is read and written. All but Other glide, as up to four numbers.
  enum class Kind { Position, Offset, Rotation, Scale, Active, Bool, Int, Floats, Other };

  struct Track {
    std::string path;                  // of the node; empty for the player's own
    const ClassInfo* owner = nullptr;  // none for what a node has itself
    std::string field;
    Kind kind = Kind::Other;
    int size = 1;              // how many numbers the field has
    int first = 0, count = 1;  // and which of them are keyed
    Glide<Vec4> numbers;
    std::vector<Keyframe<Json>> switches;  // for Other
  };

  struct Call {
    float time = 0;
    std::string path, method;
    std::vector<Value> arguments;
  };

  // By resource path without ".clip". None, and a log line, for a missing or broken file.
  static const Clip* Load(std::string_view path);
  void ReadJson(const Json& json, JsonReader& reader);

  std::string name;  // the file's, without its folder
  float length = 0;
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Call> calls;  // in order of time
};

}  // namespace engine
