/*
 * Builds figures from the JSON under cast/figures and keeps them for the whole run. Figures()
 * parses the files, Resolved lays a figure over the ones it is "like", and Rig::ReadJson fills the
 * rig on top of its body type. Rig::Load does this at the first request for a name and hands out
 * the same pointer from then on, or null if anything was wrong.
 */
#include <algorithm>
#include <memory>

#include "Engine/Animation/KeyReading.h"
#include "Engine/Animation/Rig.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/OrderedMap.h"
#include "Engine/Draw/Sprite.h"

namespace engine {
namespace {

// Figures that are "like" each other in a circle would recurse without end; past this depth they
// get a problem instead.
constexpr int kLongestFigureChain = 16;

struct Figure {
  std::string file;
  Json json;
  // Set before the figure is read and kept when that fails, so a broken figure is read and logged
  // once.
  bool tried = false;
  std::unique_ptr<Rig> rig;
};

// The files are small, so all are parsed at the first request; a figure is put together when it is asked for.
OrderedMap<std::string, Figure>& Figures() {
  static OrderedMap<std::string, Figure> figures;
  if (!figures.empty()) return figures;
  for (const std::string& path : Resources::List("cast/figures", ".json")) {
    ReadAssetFile(path + ".json", [](const Json& file, JsonReader& reader) {
      for (const auto& [name, json] : file.Members()) {
        if (figures.Contains(name)) reader.Problem(json, Concat("there is another figure \"", name, "\""));
        // Of two figures with one name the later one stands, after the problem is noted.
        figures[name] = {reader.source, json};
      }
    });
  }
  return figures;
}

// The furthest ancestor comes first and each nearer figure is laid over it, so the figure's own
// members win. Its colours, bones and skin are joined name by name; other members, such as the
// scale, replace the inherited ones.
Json Resolved(const Json& json, JsonReader& reader, int depth = 0) {
  const Json* like = json.Find("like");
  if (!like) return json;
  if (!Figures().Contains(like->Text()) || depth > kLongestFigureChain) {
    reader.Problem(*like, Concat("\"", like->Text(), "\" leads to no figure"));
    return json;
  }
  return TakenOver(Resolved(Figures()[like->Text()].json, reader, depth + 1), json, {"colors", "bones", "skin"});
}

int BoneNamed(const Rig& rig, std::string_view name, const Json& at, JsonReader& reader) {
  const auto found = rig.boneNumbers.find(name);
  if (found != rig.boneNumbers.end()) return found->second;
  reader.Problem(at, Concat("no bone \"", name, "\""));
  // A bone number that can be used as an index lets the caller read on and find further problems;
  // ReadFigure drops the rig in the end.
  return 0;
}

// The build draws each part in the figure's colours and names it after figure, slot and choice.
Rig::Look ReadLook(const Rig& rig, int slotNumber, const Json& json, JsonReader& reader) {
  if (!json.IsText()) {
    AllowOnly(json, {"part", "picture", "sprite", "size", "as", "colors", "x", "y", "rotation", "scale", "flip"},
              reader);
  }
  RestBone own;
  own.ReadPlace(json, reader);
  // The sprite's x axis in drawing units. A rotation of 90 gives (0, 1), which points down, so the
  // turn is clockwise. The y axis below stands at a right angle to it and points up the drawing at
  // rotation 0, as sprites are y up. A flip reverses x alone.
  const Vec2 axis = Vec2(std::cos(own.rotation * kDegToRad), std::sin(own.rotation * kDegToRad)) * own.scale;
  Rig::Look look{slotNumber, {json["flip"].AsBool().value_or(false) ? -axis : axis, {axis.y, -axis.x}, own.position}};

  const Body::Slot& slot = rig.body->slots[slotNumber];
  const std::string name = json.Find("sprite") ? json["sprite"].Text() : Concat("cast/", rig.name, "/", slot.name);
  // A part that ends in a slash has a picture for each choice: "open" of the slot "mouth" is
  // loaded from the figure's mouth/open. Otherwise one sprite serves each choice but the hidden
  // one.
  const bool isFolder = (json.IsText() ? json : json["part"]).Text().ends_with('/');
  const Sprite* single = isFolder ? nullptr : Sprite::Load(name);
  // Hidden and unchosen, in the order of Body::Slot's constants. The loop then adds one entry for
  // each named choice, so a choice's number can index this list directly.
  look.sprites = {nullptr, single};
  for (size_t choice = look.sprites.size(); choice < slot.choices.size(); ++choice) {
    look.sprites.push_back(isFolder ? Sprite::Load(Concat(name, "/", slot.choices[choice])) : single);
  }
  return look;
}

void ReadSkin(Rig& rig, const Json& own, JsonReader& reader) {
  const auto& slots = rig.body->slots;
  for (const auto& [name, look] : own.Members()) {
    const auto named = [&name = name](const Body::Slot& slot) { return slot.name == name; };
    if (std::none_of(slots.begin(), slots.end(), named)) reader.Problem(look, Concat("no slot \"", name, "\""));
  }
  // Going by the body's slots rather than the file's members keeps the looks in drawing order. A
  // slot that the figure leaves out takes the body's look, and one that neither fills gets none.
  for (int slot = 0; slot < std::ssize(slots); ++slot) {
    const Json& look = (own.Find(slots[slot].name) ? own : rig.body->skin)[slots[slot].name];
    if (!look.IsNull()) rig.looks.push_back(ReadLook(rig, slot, look, reader));
  }
}

void ReadConstraint(Rig& rig, const std::string& name, const Json& json, JsonReader& reader) {
  AllowOnly(json, {"move", "aim", "bend", "most", "at"}, reader);
  for (const auto kind : EnumValues<RigConstraint::Kind>()) {
    const Json* bone = json.Find(EnumName(kind));
    if (!bone) continue;
    RigConstraint constraint{name, kind, BoneNamed(rig, bone->Text(), *bone, reader)};
    // Without "most" the constraint keeps its infinite reach.
    constraint.most = std::abs(ReadNumber(json["most"], constraint.most, reader));
    if (const Json* at = json.Find("at")) constraint.home = ReadNumbers(at->Items(), 2, *at, reader);
    const int joint = rig.bones[constraint.bone].parent;
    // Bending turns the parent and the grandparent, so both must exist.
    if (kind == RigConstraint::Kind::bend && (joint < 0 || rig.bones[joint].parent < 0)) {
      reader.Problem(json, "a limb needs two bones above its end");
    }
    return rig.constraints.push_back(std::move(constraint));
  }
  reader.Problem(json, "names no bone to move, aim or bend");
}

std::unique_ptr<Rig> ReadFigure(std::string_view name, const Figure& figure) {
  JsonReader reader(figure.file, JsonReader::Unknown::Refuse);
  const JsonReader::Step step(reader, name);
  const Json json = Resolved(figure.json, reader);
  auto rig = std::make_unique<Rig>();
  rig->name = name;
  rig->body = Body::Load(json["body"].Text());
  // The body comes from the resolved JSON, so it may be inherited. ReadJson copies its bones and
  // looks up its slots, so it can't run without one.
  rig->body ? rig->ReadJson(json, reader) : reader.Problem(figure.json, "has no usable body type");
  reader.LogProblems();
  return reader.Ok() ? std::move(rig) : nullptr;
}

// Loading is the check, as it logs what is wrong. Skins are asked for too, since a figure's own
// reading only notes their names.
const AssetCheck checkCast("cast", [] {
  for (const std::string& path : Resources::List("cast/bodies", ".json")) Body::Load(path.substr(path.rfind('/') + 1));
  for (const std::string& name : Rig::AllNames()) {
    const Rig* rig = Rig::Load(name);
    for (int skin = 1; rig && skin < rig->SkinCount(); ++skin) rig->Skin(skin);
  }
});

}  // namespace

void Rig::ReadJson(const Json& json, JsonReader& reader) {
  AllowOnly(
      json,
      {"body", "like", "scale", "portrait", "colors", "bones", "skin", "names", "constraints", "animations", "skins"},
      reader);
  scale = ReadNumber(json["scale"], 1, reader);
  if (scale <= 0) reader.Problem(json["scale"], "must be above 0");
  if (const Json* square = json.Find("portrait")) {
    const Vec4 numbers = ReadNumbers(square->Items(), 3, *square, reader);
    // The third number is the side of a square, used for both width and height.
    portrait = {numbers.x, numbers.y, numbers.z, numbers.z};
  }
  bones = body->bones;
  // emplace keeps a name that is already there, so a further name can't take a bone's own name
  // away from it.
  for (int bone = 0; bone < std::ssize(bones); ++bone) boneNumbers.emplace(bones[bone].name, bone);
  for (const auto& [bone, place] : json["bones"].Members()) {
    AllowOnly(place, {"x", "y", "rotation", "scale"}, reader);
    bones[BoneNamed(*this, bone, place, reader)].ReadPlace(place, reader);
  }
  // Further names are added before the constraints are read, which may therefore use them; the
  // bone places above know only the body's names.
  for (const auto& [further, bone] : json["names"].Members()) {
    boneNumbers.emplace(further, BoneNamed(*this, bone.Text(), bone, reader));
  }
  for (const auto& [target, constraint] : json["constraints"].Members())
    ReadConstraint(*this, target, constraint, reader);
  for (const auto& [own, animation] : json["animations"].Members()) {
    const SkeletonAnimation* found = body->FindAnimation(animation.Text());
    if (!found) {
      reader.Problem(animation, Concat("no animation \"", animation.Text(), "\""));
      continue;
    }
    // A copy under the figure's own name. FindAnimation looks at these first, so it can stand in
    // for one of the body's.
    ownAnimations.push_back(*found);
    ownAnimations.back().name = own;
  }
  // Only names are kept and Skin() loads them when asked, so two figures can be skins of each
  // other without loading in a circle.
  for (const Json& skin : json["skins"].Items()) skins.push_back(skin.Text());
  ReadSkin(*this, json["skin"], reader);
}

const Rig* Rig::Load(std::string_view name) {
  const std::string key(name);
  // Asked first because indexing the map would add an empty figure.
  if (!Figures().Contains(key)) {
    LogError("There is no figure \"", name, "\"");
    return nullptr;
  }
  Figure& figure = Figures()[key];
  if (!std::exchange(figure.tried, true)) figure.rig = ReadFigure(name, figure);
  return figure.rig.get();
}

std::vector<std::string> Rig::AllNames() {
  std::vector<std::string> names;
  for (const auto& [name, figure] : Figures()) names.push_back(name);
  return names;
}

const SkeletonAnimation* Rig::FindAnimation(std::string_view animation) const {
  const auto own = std::ranges::find(ownAnimations, animation, &SkeletonAnimation::name);
  return own != ownAnimations.end() ? &*own : body->FindAnimation(animation);
}

float Rig::AnimationLength(std::string_view animation) const {
  const SkeletonAnimation* found = FindAnimation(animation);
  return found ? found->length : 0;
}

const Sprite* Rig::PictureOf(std::string_view slot) const {
  for (const Look& look : looks) {
    if (body->slots[look.slot].name == slot) return look.sprites[body->slots[look.slot].restChoice];
  }
  return nullptr;
}

const Rig* Rig::Skin(int index) const {
  if (index == 0) return this;
  const Rig* skin = index > 0 && index < SkinCount() ? Load(skins[index - 1]) : nullptr;
  // Slots and bones are known by number, and the numbers fit only within one body type. Each body
  // is shared, so comparing pointers is enough.
  if (skin && skin->body == body) return skin;
  LogError(name, " has no skin ", index, " of its own body type");
  return nullptr;
}

}  // namespace engine
