/*
 * Turns a body's JSON into a Body whose parts refer to each other by number instead of by name.
 * BodyReader goes over the file once: bones, then slots, then animations, because a slot looks up
 * its bone and an animation looks up both in the lists filled so far. Mistakes go to the shared
 * JsonReader and reading goes on, so one run can report several. Body::Load finds the file by name
 * and keeps the result in a static map.
 */
#include <memory>

#include "Engine/Animation/KeyReading.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Core/Log.h"

namespace engine {
namespace {

// Ends a circle such as a like b and b like a, on which Resolved would otherwise recurse without
// end. Depth starts at 0 and the test is "greater than", so 17 links are followed and the 18th is
// reported.
constexpr int kLongestLikeChain = 16;

// The first of several equal names wins. A number stays good only while nothing is inserted or
// removed before it, and the reader only appends.
template <class Named>
int NumberOf(const std::vector<Named>& list, std::string_view name) {
  const auto found = std::find_if(list.begin(), list.end(), [name](const Named& item) { return item.name == name; });
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// Holds references only, so the body, the JSON and the reader must outlive it.
class BodyReader {
 public:
  BodyReader(Body& body, const Json& file, JsonReader& reader) : body(body), file(file), reader(reader) {}

  void Read() {
    AllowOnly(file, {"bones", "slots", "skin", "animations"}, reader);
    for (const Json& bone : file["bones"].Items()) ReadBone(bone);
    if (body.bones.empty()) reader.Problem(file, "has no bones");
    for (const Json& slot : file["slots"].Items()) ReadSlot(slot);
    for (const auto& [name, written] : file["animations"].Members()) {
      const JsonReader::Step step(reader, name);
      // Taken before the push, so it is the place the animation is about to get: 0 for the first.
      body.animationNumbers.emplace(name, static_cast<int>(body.animations.size()));
      body.animations.push_back(ReadAnimation(name, Resolved(written, 0)));
    }
    body.skin = file["skin"];
  }

 private:
  // Only bones that are already in the list are found. A parent must therefore be written before
  // its children and has a lower number than they do, and no bone can name itself. An unknown name
  // is reported and gives -1.
  int BoneNamed(std::string_view name, const Json& at) {
    const int bone = NumberOf(body.bones, name);
    if (bone < 0) reader.Problem(at, Concat("no bone \"", name, "\" stands above"));
    return bone;
  }

  void ReadBone(const Json& json) {
    AllowOnly(json, {"name", "parent", "x", "y", "rotation", "scale", "sway"}, reader);
    RestBone bone{json["name"].Text()};
    if (json.Find("parent")) bone.parent = BoneNamed(json["parent"].Text(), json);
    bone.ReadPlace(json, reader);
    if (const Json* sway = json.Find("sway")) {
      const Vec4 numbers = ReadNumbers(sway->Items(), 4, *sway, reader);
      // The sign of the fourth number is dropped: -2 and 2 read alike.
      bone.sway = {numbers.x, numbers.y, numbers.z, std::abs(numbers.w)};
    }
    body.bones.push_back(std::move(bone));
  }

  void ReadSlot(const Json& json) {
    AllowOnly(json, {"name", "bone", "part"}, reader);
    Body::Slot slot{json["name"].Text(), BoneNamed(json["bone"].Text(), json)};
    // The choices are still empty here, so the part that a slot names for itself becomes choice 0.
    if (json.Find("part")) slot.restChoice = Choice(slot, json["part"].Text());
    body.slots.push_back(std::move(slot));
  }

  // Gives the part's place in the slot's list and adds the part at the end if it is new. With
  // choices a and b, "b" gives 1; "c" gives 2, the old size, and makes the list three long.
  static int Choice(Body::Slot& slot, const std::string& part) {
    const auto number = std::find(slot.choices.begin(), slot.choices.end(), part) - slot.choices.begin();
    if (number == std::ssize(slot.choices)) slot.choices.push_back(part);
    return static_cast<int>(number);
  }

  // A text names another animation; "like" takes one over, but for the bones and slots that it names itself.
  Json Resolved(const Json& written, int depth) {
    const Json* other = written.IsText() ? &written : written.Find("like");
    if (!other) return written;
    const Json* base = file["animations"].Find(other->Text());
    if (!base || depth > kLongestLikeChain) {
      reader.Problem(*other, Concat("\"", other->Text(), "\" leads to no animation"));
      // An empty value goes back, so that ReadAnimation has something to read and the other
      // animations still get their turn.
      return {};
    }
    // The base is resolved first, so a chain is put together from its far end: if c is like b and
    // b is like a, b takes over a before c takes over the result.
    return TakenOver(Resolved(*base, depth + 1), written, {"bones", "slots"});
  }

  SkeletonAnimation ReadAnimation(const std::string& name, const Json& json) {
    AllowOnly(json, {"like", "length", "loop", "bones", "slots", "events"}, reader);
    SkeletonAnimation animation{name, ReadNumber(json["length"], 0, reader), json["loop"].AsBool().value_or(false)};
    if (animation.length < kShortestAnimation) reader.Problem(json, "has no length");
    for (const auto& [bone, tracks] : json["bones"].Members()) ReadBoneTracks(animation, bone, tracks);
    for (const auto& [slot, tracks] : json["slots"].Members()) {
      // "*" waits until the named slots are done. An unknown name arrives as -1, which
      // ReadSlotTracks reports.
      if (slot != "*") ReadSlotTracks(animation, NumberOf(body.slots, slot), tracks);
    }
    if (const Json* all = json["slots"].Find("*")) {
      AllowOnly(*all, {"color"}, reader);
      for (int slot = 0; slot < std::ssize(body.slots); ++slot) {
        // A slot's own color track wins over "*", so no slot gets two from this. With slots head
        // and hand and a color written for hand, "*" reaches only head.
        if (!json["slots"][body.slots[slot].name].Find("color")) ReadSlotTracks(animation, slot, *all);
      }
    }
    for (const Json& event : json["events"].Items()) ReadEvent(animation, event);
    // Stable, so that events at the same time keep the order in which they are written.
    std::stable_sort(animation.events.begin(), animation.events.end(),
                     [](const SkeletonEvent& a, const SkeletonEvent& b) { return a.time < b.time; });
    return animation;
  }

  template <class T>
  Glide<T> ReadGlide(const SkeletonAnimation& animation, const Json& track, size_t count) {
    std::vector<Keyframe<T>> keys;
    for (const WrittenKey& key : ReadKeys(track, animation.length, reader)) {
      keys.push_back({key.time, T(ReadNumbers(key.value, count, track, reader)), key.ease});
    }
    // Without keys a default Glide stands in, so the other constructor never gets an empty list.
    return keys.empty() ? Glide<T>() : Glide<T>(keys, animation.length, animation.loops);
  }

  void ReadBoneTracks(SkeletonAnimation& animation, std::string_view name, const Json& tracks) {
    using enum SkeletonAnimation::Channel;
    AllowOnly(tracks, {"rotate", "move", "scale"}, reader);
    const int bone = BoneNamed(name, tracks);
    for (const auto& [kind, track] : tracks.Members()) {
      // Any other word counts as scale here; AllowOnly has been given the list of permitted ones.
      const int channel = kind == "rotate" ? kRotate : kind == "move" ? kMove : kScale;
      // Bone and channel share one number: dividing it by kChannels gives the bone, and the
      // remainder is the channel. A rotation has one number for each key, the others two.
      animation.bones.push_back(
          {bone * kChannels + channel, ReadGlide<Vec2>(animation, track, channel == kRotate ? 1 : 2)});
    }
  }

  void ReadSlotTracks(SkeletonAnimation& animation, int slot, const Json& tracks) {
    if (slot < 0) return reader.Problem(tracks, "no such slot");
    AllowOnly(tracks, {"part", "color"}, reader);
    if (const Json* color = tracks.Find("color")) {
      animation.colors.push_back({slot, ReadGlide<Vec4>(animation, *color, 4)});
    }
    if (const Json* part = tracks.Find("part")) {
      // The reference holds through the loop, because Choice may lengthen the slot's list but
      // nothing is added to animation.parts meanwhile.
      auto& choices = animation.parts.emplace_back(SkeletonAnimation::PartTrack{slot}).choices;
      for (const WrittenKey& key : ReadKeys(*part, animation.length, reader)) {
        choices.push_back({key.time, Choice(body.slots[slot], key.value[0].Text())});
      }
    }
  }

  void ReadEvent(SkeletonAnimation& animation, const Json& json) {
    const auto& items = json.Items();
    // A missing or unreadable time becomes -1 and fails the same test as a negative one. A time
    // equal to the length is allowed.
    const float time = items.empty() ? -1 : ReadNumber(items[0], -1, reader);
    if (items.size() < 2 || !items[1].IsText() || time < 0 || time > animation.length) {
      return reader.Problem(json, "an event is [time, name, text], within the length");
    }
    animation.events.push_back({time, items[1].Text(), items.size() > 2 ? items[2].AsText().value_or("") : ""});
  }

  Body& body;
  const Json& file;
  JsonReader& reader;
};

}  // namespace

// Each present value is the fallback for its own key, so a key that is left out changes nothing.
void RestBone::ReadPlace(const Json& json, JsonReader& reader) {
  position = {ReadNumber(json["x"], position.x, reader), ReadNumber(json["y"], position.y, reader)};
  rotation = ReadNumber(json["rotation"], rotation, reader);
  scale = ReadNumber(json["scale"], scale, reader);
}

void Body::ReadJson(const Json& json, JsonReader& reader) { BodyReader(*this, json, reader).Read(); }

const Body* Body::Load(std::string_view name) {
  // The map holds each Body through a pointer, so what was handed out stays in place when the map
  // grows.
  static NameMap<std::unique_ptr<Body>> loaded;
  return LoadOnce(loaded, name, Concat("cast/bodies/", name, ".json"));
}

// Null for an unknown name. The result points into a vector, so it is good only while no animation
// is added.
const SkeletonAnimation* Body::FindAnimation(std::string_view animation) const {
  const auto found = animationNumbers.find(animation);
  return found == animationNumbers.end() ? nullptr : &animations[found->second];
}

}  // namespace engine
