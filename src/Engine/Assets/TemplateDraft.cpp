/*
 * Merges a template's JSON with that of the templates it extends into one tree of drafts, where
 * nodes and components list the pieces of JSON that speak of them. Unfold lets an Unfolder walk
 * the file, and a base is applied before the object that extends it, so the most basic pieces
 * stand first. Then needed components are added and abstract ones dropped. Pieces point into the
 * parsed files, which LoadFile keeps in a static map; implied components come from a list that
 * their constants fill when they are constructed.
 */
#include "Engine/Assets/TemplateDraft.h"

#include <algorithm>
#include <utility>

#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Describe/ClassInfo.h"
#include "Engine/Describe/JsonReader.h"

namespace engine {
namespace {

using File = TemplateDraft::File;

// Made on first use, because the constants that register here may be constructed at start-up, in
// an order across files that C++ leaves open.
std::vector<const ImpliedComponent*>& AllImplied() {
  static std::vector<const ImpliedComponent*> all;
  return all;
}

// Of two that claim the same key, the one registered first gets it.
const ImpliedComponent* ImpliedByKey(std::string_view key) {
  for (const ImpliedComponent* implied : AllImplied()) {
    if (std::count(implied->nodeKeys.begin(), implied->nodeKeys.end(), key)) return implied;
  }
  return nullptr;
}

// Compares the whole key, so "Label#2" is not taken for "Label".
auto FindPart(TemplateDraft& node, const ImpliedComponent& implied) {
  return std::find_if(node.parts.begin(), node.parts.end(), [&](auto& part) { return part.key == implied.className; });
}

// A part added here goes to the end and has no pieces yet.
auto PartFor(TemplateDraft& node, const ImpliedComponent& implied) {
  const auto part = FindPart(node, implied);
  return part != node.parts.end() ? part
                                  : node.parts.insert(part, {implied.className, ClassInfo::Named(implied.className)});
}

// Children come first, so that isNeeded can look at their finished parts. A component with an
// isNeeded moves to the front even where the template had it already; the question is asked only
// where it is missing. With several, the one registered last ends up foremost.
void AddNeededComponents(TemplateDraft& node) {
  for (TemplateDraft& child : node.children) AddNeededComponents(child);
  for (const ImpliedComponent* implied : AllImplied()) {
    if (!implied->isNeeded || (FindPart(node, *implied) == node.parts.end() && !implied->isNeeded(node))) continue;
    const auto part = PartFor(node, *implied);
    // Turns [A, B, I] into [I, A, B]: the others keep their order.
    std::rotate(node.parts.begin(), part, part + 1);
  }
}

// A class without make is abstract. Its part is removed either way; isExtended just silences the
// message.
void DropAbstract(TemplateDraft& node, bool isExtended) {
  for (TemplateDraft& child : node.children) DropAbstract(child, isExtended);
  std::erase_if(node.parts, [isExtended](const TemplateDraft::Part& part) {
    if (part.info->make) return false;
    const auto& [file, json, _] = part.pieces.back();
    if (!isExtended) LogError(file->name, ":", json->Line(), ": ", part.key, " is only a base, and needs a kind");
    return true;
  });
}

class Unfolder {
 public:
  // The file stays on the stack while it is applied, since messages, pieces and the test for
  // cycles all look there.
  void ApplyFile(TemplateDraft& node, const File& file) {
    files.push_back(&file);
    Apply(node, file.json);
    files.pop_back();
  }

 private:
  static constexpr int kMaxPieces = 50'000;  // templates that extend each other many times over multiply
  static constexpr int kMaxDepth = 128;

  // For one more node or component.
  bool HasRoomFor(const Json& piece) {
    // Too deep and too many end alike: the first refusal is logged and sets tooLarge, which stops
    // the loops in Apply, so the rest is left out without a flood of messages.
    if (depth < kMaxDepth && ++applied <= kMaxPieces) return true;
    if (!std::exchange(tooLarge, true)) Problem(piece, "the template is too large");
    return false;
  }

  void Apply(TemplateDraft& node, const Json& json) {
    if (!json.IsObject()) return Problem(json, "a node is an object");
    if (!HasRoomFor(json)) return;
    ++depth;
    // Applied before the object's own piece is added, wherever "extends" stands among the keys.
    if (const Json* base = json.Find("extends")) Extend(node, *base);
    node.pieces.push_back({files.back(), &json});
    // Marks off what came from the base: a subclass may take the place of these parts in
    // ApplyComponent. A null among the keys below can remove some of them, hence the std::min
    // there.
    const size_t inheritedParts = node.parts.size();
    for (const auto& [key, value] : json.Members()) {
      if (tooLarge) break;
      if (key.starts_with('/')) {
        ApplyChild(node, std::string_view(key).substr(1), value);
      } else if (const ImpliedComponent* implied = ImpliedByKey(key)) {
        PartFor(node, *implied)->pieces.push_back({files.back(), &json, key});
      } else if (!IsNodeKey(key)) {
        ApplyComponent(node, key, value, inheritedParts);
      }
    }
    // Waits for the loop to end, so that components written below "with" in the same object are
    // known too.
    if (const Json* members = json.Find("with")) ApplyMembers(node, *members);
    --depth;
  }

  // Each member is its component's that knows it. Of two, and for a slip of the pen, it is the one that came last.
  void ApplyMembers(TemplateDraft& node, const Json& members) {
    if (node.parts.empty()) return Problem(members, "\"with\" needs a component");
    for (const auto& [member, value] : members.Members()) {
      const auto knows = [&name = member](const auto& part) { return part.info->FindField(name); };
      const auto part = std::find_if(node.parts.rbegin(), node.parts.rend(), knows);
      (part == node.parts.rend() ? node.parts.back() : *part).pieces.push_back({files.back(), &members, member});
    }
  }

  static bool IsNodeKey(std::string_view key) {
    constexpr std::string_view kKeys[] = {"extends", "with",     "before",   "active",
                                          "layer",   "position", "rotation", "scale"};
    return std::find(std::begin(kKeys), std::end(kKeys), key) != std::end(kKeys);
  }

  void Extend(TemplateDraft& node, const Json& path) {
    const File* base = TemplateDraft::LoadFile(PathFrom(files.back()->path, path.Text()));
    if (!base) return Problem(path, Concat("no template \"", path.Text(), "\""));
    // Addresses will do, as LoadFile gives the same one for a path it knows. Only files still open
    // count: A, B, A is a cycle, but two children may extend the same base.
    if (std::count(files.begin(), files.end(), base)) return Problem(path, Concat(path.Text(), " contains itself"));
    ApplyFile(node, *base);
  }

  static auto FindChild(TemplateDraft& node, std::string_view name) {
    return std::find_if(node.children.begin(), node.children.end(), [name](auto& child) { return child.name == name; });
  }

  // Walks a path such as "a/b/c" one name at a time. The names before the last slash must exist
  // already; the last is created if missing, unless its value is null, which removes a child.
  void ApplyChild(TemplateDraft& node, std::string_view path, const Json& json) {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    auto child = FindChild(node, name);
    if (child == node.children.end()) {
      if (slash != path.npos || json.IsNull() || name.empty()) return Problem(json, Concat("no child \"", name, "\""));
      child = node.children.insert(child, {.name = std::string(name)});
    }
    if (slash != path.npos) {
      // Each name on the way counts as a level towards kMaxDepth, just like a nested object.
      ++depth;
      ApplyChild(*child, path.substr(slash + 1), json);
      --depth;
      return;
    }
    if (json.IsNull()) return void(node.children.erase(child));

    Apply(*child, json);
    // Asks just the object given for the child here; a "before" at the top of a file which that
    // child extends has no effect.
    const Json* before = json.Find("before");
    if (!before) return;
    const auto next = FindChild(node, before->Text());
    if (next == node.children.end()) return Problem(*before, Concat("no sibling \"", before->Text(), "\""));
    // Both ways move the child alone. With C the child and N the sibling, [N, x, C] becomes [C, N,
    // x], and [C, x, N] becomes [x, C, N].
    next <= child ? std::rotate(next, child, child + 1) : std::rotate(child, child + 1, next);
  }

  // Looks for a part with the same key, then, if the key has no number, for an inherited one of a
  // base class, and otherwise adds one at the end. A part that is found keeps its earlier pieces
  // beneath the new one.
  void ApplyComponent(TemplateDraft& node, const std::string& key, const Json& json, size_t inheritedParts) {
    const size_t number = key.find('#');
    const ClassInfo* info = ClassInfo::Named(std::string_view(key).substr(0, number));
    if (!info || !info->isComponent) return Problem(json, Concat("no component class \"", key, "\""));
    if (!HasRoomFor(json)) return;

    auto& parts = node.parts;
    auto part = std::find_if(parts.begin(), parts.end(), [&key](const auto& other) { return other.key == key; });
    if (json.IsNull())
      return part == parts.end() ? Problem(json, Concat("no ", key, " to remove")) : void(parts.erase(part));
    if (!json.IsObject()) return Problem(json, "a component is an object");

    if (part == parts.end() && number == key.npos) {
      // A subclass takes the place, and the fields, of an inherited component of its base class.
      const auto inheritedEnd = parts.begin() + static_cast<std::ptrdiff_t>(std::min(inheritedParts, parts.size()));
      const auto base =
          std::find_if(parts.begin(), inheritedEnd, [info](auto& other) { return info->IsA(*other.info); });
      if (base != inheritedEnd) part = base;
    }
    if (part == parts.end()) part = parts.emplace(part);
    // From here on the part goes by the subclass's name. If a later object names the base class
    // again, that adds a second part.
    part->key = key;
    part->info = info;
    part->pieces.push_back({files.back(), &json});
  }

  void Problem(const Json& at, std::string_view message) {
    LogError(files.back()->name, ":", at.Line(), ": ", message);
  }

  std::vector<const File*> files;  // the one being applied last
  int applied = 0, depth = 0;
  bool tooLarge = false;
};

}  // namespace

// A failure is not remembered, so the next call for that path reads the file again.
const File* TemplateDraft::LoadFile(std::string_view path) {
  static NameMap<File> files;
  if (const auto known = files.find(path); known != files.end()) return &known->second;

  const std::string fileName = Concat(path, ".json");
  auto json = Resources::ReadJson(fileName);
  if (!json) return nullptr;
  if (!json->IsObject()) {
    LogError(Resources::DisplayName(fileName), ":1: a template is an object");
    return nullptr;
  }
  return &files.emplace(path, File{Resources::DisplayName(fileName), std::string(path), std::move(*json)})
              .first->second;
}

// Each call has its own Unfolder, so the limits on size count per template. Needed components are
// added while abstract parts are still in place, so isNeeded sees those too.
TemplateDraft TemplateDraft::Unfold(const File& file, std::string name, bool isExtended) {
  TemplateDraft root{.name = std::move(name)};
  Unfolder().ApplyFile(root, file);
  AddNeededComponents(root);
  DropAbstract(root, isExtended);
  return root;
}

ImpliedComponent::ImpliedComponent(std::string className, std::vector<std::string_view> nodeKeys,
                                   bool (*isNeeded)(const TemplateDraft&))
    : className(std::move(className)), nodeKeys(std::move(nodeKeys)), isNeeded(isNeeded) {
  // The list keeps this address and never drops it, so the object must stay where it is for as
  // long as templates are unfolded.
  AllImplied().push_back(this);
}

}  // namespace engine
