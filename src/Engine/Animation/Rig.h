#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/Keys.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Describe/Json.h"

// What the files under cast/ say, read once and shared by every skeleton. All of it is in drawing units, y down and
// angles clockwise, as the parts are drawn; a skeleton turns that into the world's manner at its root.
namespace engine {

class JsonReader;
struct Sprite;

inline constexpr float kDrawingUnitsPerMetre = 200;

// A flat coordinate system: its two axes and its origin.
struct Frame2D {
  Vec2 Along(Vec2 way) const { return x * way.x + y * way.y; }
  Vec2 At(Vec2 point) const { return origin + Along(point); }
  Frame2D operator*(const Frame2D& inner) const { return {Along(inner.x), Along(inner.y), At(inner.origin)}; }

  Vec2 x{1, 0}, y{0, 1}, origin{0, 0};
};

struct SkeletonEvent {
  float time = 0;
  std::string name, text;
};

struct SkeletonAnimation {
  // Each bone has three channels, in this order. Rotation and move add to the rest pose, scale multiplies it.
  enum Channel { kRotate, kMove, kScale, kChannels };

  struct BoneTrack {
    int channel = 0;  // bone * kChannels + Channel
    Glide<Vec2> values;
  };
  struct ColorTrack {
    int slot = 0;
    Glide<Vec4> values;
  };
  struct PartTrack {
    int slot = 0;
    std::vector<Keyframe<int>> choices;
  };

  std::string name;
  float length = 0;
  bool loops = false;  // how its keys are joined; whether it repeats is up to whoever plays it
  std::vector<BoneTrack> bones;
  std::vector<ColorTrack> colors;
  std::vector<PartTrack> parts;
  std::vector<SkeletonEvent> events;  // in order of time
};

struct RestBone {
  // A weight on a spring that hangs `length` up the bone and turns it by `most` degrees at most.
  struct Sway {
    float length = 0, stiffness = 0, damping = 0, most = 0;
  };

  // What the JSON leaves out stays as it is.
  void ReadPlace(const Json& json, JsonReader& reader);

  std::string name;
  int parent = -1;  // always an earlier bone
  Vec2 position{};
  float rotation = 0, scale = 1;
  std::optional<Sway> sway;
};

// A body type: the bones, slots and animations that all figures of one build share.
struct Body {
  struct Slot {
    static constexpr int kHidden = 0, kUnchosen = 1;

    std::string name;
    int bone = 0;
    std::vector<std::string> choices{"", ""};  // the two above, then every part that is named for it
    int restChoice = kUnchosen;
  };

  static const Body* Load(std::string_view name);
  void ReadJson(const Json& json, JsonReader& reader);

  const SkeletonAnimation* FindAnimation(std::string_view animation) const;

  std::string name;
  std::vector<RestBone> bones;
  std::vector<Slot> slots;                    // from back to front
  std::vector<SkeletonAnimation> animations;  // in the file's order
  NameMap<int> animationNumbers;
  Json skin;  // what its figures show unless they say otherwise
};

// Lets code steer a bone through a target, a free bone with the constraint's name. While the target lies at its home
// the animation alone moves the bone.
struct RigConstraint {
  enum class Kind {
    move,  // the bone goes to the target, by `most` units at most
    aim,   // the bone turns as the direction to the target does, by `most` degrees at most
    bend,  // its parent and grandparent turn like a limb, so that the bone reaches the target
  };

  std::string name;
  Kind kind = Kind::move;
  int bone = 0;
  float most = std::numeric_limits<float>::infinity();
  std::optional<Vec2> home;
};

// A figure: a body type with its own proportions and pictures.
struct Rig {
  // What a slot shows, and how that sits on its bone.
  struct Look {
    int slot = 0;
    Frame2D place;                       // from the sprite's own space, which is y up
    std::vector<const Sprite*> sprites;  // by the slot's choice
  };

  // None, and a log line, when there is no such figure or its files are broken.
  static const Rig* Load(std::string_view name);
  static std::vector<std::string> AllNames();
  // For a figure that has no file; `name` and `body` are set first.
  void ReadJson(const Json& json, JsonReader& reader);

  const SkeletonAnimation* FindAnimation(std::string_view animation) const;
  // Seconds; 0 for an animation that it lacks.
  float AnimationLength(std::string_view animation) const;
  // What that slot shows at rest; none for an empty or unknown one.
  const Sprite* PictureOf(std::string_view slot) const;
  // Skin 0 is the figure itself; the others are figures of the same body type that a skeleton can change into.
  int SkinCount() const { return 1 + static_cast<int>(skins.size()); }
  const Rig* Skin(int index) const;

  std::string name;
  const Body* body = nullptr;
  float scale = 1;
  Rect portrait;  // what a picture of its face shows, as it poses or idles
  std::vector<RestBone> bones;
  std::vector<Look> looks;   // from back to front; only of slots that show something
  NameMap<int> boneNumbers;  // also under the further names that the figure gives them
  std::vector<RigConstraint> constraints;
  std::vector<SkeletonAnimation> ownAnimations;  // others of its body, under the names by which it plays them
  std::vector<std::string> skins;
};

}  // namespace engine
