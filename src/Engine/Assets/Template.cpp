/*
 * Builds a prototype tree from a template's draft and stamps copies of it into the scene. Load,
 * FromText and FromJson only note where the draft comes from; Root has PrototypeBuilder make the
 * tree at its first call. Instantiate then copies nodes and components, next their fields and
 * handlers, and only then hands the tree to its parent. What ties it together is one walking
 * order: an object's index in `entries` is also its copy's index in `objects`. The checks build
 * throwaway prototypes with stricter reading.
 */
#include "Engine/Assets/Template.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/EventBinding.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/TemplateDraft.h"
#include "Engine/Assets/TemplateFolders.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Describe/JsonBinding.h"

namespace engine {
namespace {

// PrototypeBuilder reads this in its constructor, so it must be set before a builder is made and
// cleared afterwards.
bool validating = false;

// A template's nodes and components in the order of a walk: a copy's stand at the same places.
struct Prototype {
  struct Entry {
    const Object* object;
    const ClassInfo* info = nullptr;  // none for a node
    bool hasOwnLayer = false;
    std::vector<EventBinding> bindings;
  };

  std::unique_ptr<Node> root;
  std::vector<Entry> entries;
  // From an object of the prototype to its index in `entries`, and so to its copy in
  // Copies::objects.
  std::unordered_map<const Object*, size_t> places;
};

// Makes all nodes and components before it reads any field, so that references may point anywhere.
class PrototypeBuilder {
 public:
  explicit PrototypeBuilder(Prototype& prototype, bool mustBeWhole = false)
      : prototype(prototype), mustBeWhole(mustBeWhole) {
    reader.validates = validating;
  }

  void Build(const TemplateDraft& draft) {
    prototype.root = std::make_unique<Node>(draft.name);
    Make(*prototype.root, draft);
    Fill(*prototype.root, draft);
    reader.LogProblems();
  }

 private:
  void Enter(const Object& object, const ClassInfo* info) {
    // The index must be taken before the push, while the size is still that of the entry to come.
    prototype.places[&object] = prototype.entries.size();
    prototype.entries.push_back({&object, info});
  }
  Prototype::Entry& EntryOf(const Object& object) { return prototype.entries[prototype.places.at(&object)]; }

  // Enters a node, then its components, then its children, depth first. CopyTree counts on exactly
  // this order to find each entry by position, so the two must change together.
  void Make(Node& node, const TemplateDraft& draft) {
    Enter(node, nullptr);
    for (const auto& part : draft.parts) Enter(node.Attach(detail::MakeAs<Component>(*part.info)), part.info);
    for (const auto& child : draft.children) Make(node.AddChild(child.name), child);
  }

  // Runs after Make, so components and children can be matched to the draft by index. The scope
  // moves on to the children in the recursion, which is why everything of this node is read before
  // them.
  void Fill(Node& node, const TemplateDraft& draft) {
    reader.scope = &node;
    // The parent has been filled already, so its layer is final; a "layer" of the node's own, read
    // next, overrides it.
    if (node.Parent()) node.SetLayer(node.Parent()->Layer());
    for (const auto& piece : draft.pieces) ReadNode(node, piece);
    for (size_t i = 0; i < draft.parts.size(); ++i) ReadComponent(*node.Components()[i], draft.parts[i]);
    for (int i = 0; i < node.ChildCount(); ++i) Fill(node.Child(i), draft.children[i]);
  }

  template <class T>
  T Read(const Json& json, T value) {
    ReadJson(value, json, reader);
    return value;
  }

  // Pieces are applied in turn, so where two give the same key, the later one wins.
  void ReadNode(Node& node, const TemplateDraft::Piece& piece) {
    reader.source = piece.file->name;
    for (const auto& [key, value] : piece.json->Members()) {
      const JsonReader::Step step(reader, key);
      if (key == "active") node.SetActive(Read(value, true));
      if (key == "position") node.SetLocalPosition(Read(value, Vec3(0)));
      if (key == "scale") node.SetLocalScale(Read(value, Vec3(1)));
      // A single number is a turn about z: 90 gives (0, 0, 90).
      if (key == "rotation")
        node.SetLocalEuler(value.IsNumber() ? Vec3(0, 0, Read(value, 0.0f)) : Read(value, Vec3(0)));
      if (key == "layer") {
        node.SetLayer(LayerNamed(Read(value, std::string())));
        // Makes copies keep this layer; other nodes take that of the parent they are copied under.
        EntryOf(node).hasOwnLayer = true;
      }
    }
  }

  void ReadComponent(Component& component, const TemplateDraft::Part& part) {
    const JsonReader::Step step(reader, part.key);
    void* object = ClassInfo::Whole(component);
    for (const auto& piece : part.pieces) {
      reader.source = piece.file->name;
      reader.resourcePath = piece.file->path;
      for (const auto& [member, value] : piece.json->Members()) {
        // A piece may stand for one member of its object only; the others are passed over.
        if (!piece.onlyMember.empty() && member != piece.onlyMember) continue;
        if (const EventInfo* event = part.info->FindEvent(member)) {
          ReadBindings(EntryOf(component).bindings, *event, value);
        } else {
          part.info->ReadMember(object, member, value, reader);
        }
      }
    }
    // What follows reports at the last piece, so there must be one. A part without pieces keeps
    // the values its component was made with.
    if (part.pieces.empty()) return;
    if (reader.validates) CheckRequired(part);
    if (mustBeWhole) CheckReferences(part, object);
    part.info->FinishReading(object, *part.pieces.back().json, reader);
  }

  // It is enough that one piece gives the field, under its name or its alias, so an extending
  // template need not repeat it. An explicit null does not count as given.
  void CheckRequired(const TemplateDraft::Part& part) {
    for (const FieldInfo& field : part.info->fields) {
      const auto gives = [&field](const TemplateDraft::Piece& piece) {
        return !(*piece.json)[field.name].IsNull() || !(*piece.json)[field.alias].IsNull();
      };
      if (field.required && std::none_of(part.pieces.begin(), part.pieces.end(), gives)) {
        reader.Problem(*part.pieces.back().json, Concat("\"", field.name, "\" is missing"));
      }
    }
  }

  void CheckReferences(const TemplateDraft::Part& part, const void* object) {
    for (const FieldInfo& field : part.info->fields) {
      // Required fields are left to CheckRequired, so that one omission is not reported twice.
      if (field.required || !field.IsForgotten(object)) continue;
      reader.Problem(*part.pieces.back().json, Concat("\"", field.name, "\" is not set, nor marked OPTIONAL"));
    }
  }

  // One handler or a list of them, in place of the inherited ones.
  void ReadBindings(std::vector<EventBinding>& bindings, const EventInfo& event, const Json& json) {
    const JsonReader::Step step(reader, event.name);
    // Compares addresses, so handlers of other events stay. An empty list thus removes the
    // inherited handlers and adds none.
    std::erase_if(bindings, [&event](const EventBinding& binding) { return &binding.Event() == &event; });
    for (const Json& handler : json.IsArray() || json.IsNull() ? std::span(json.Items()) : std::span(&json, 1)) {
      // Read has reported a handler that it refuses; the rest of the list still counts.
      if (auto binding = EventBinding::Read(handler, event, reader)) bindings.push_back(std::move(*binding));
    }
  }

  Prototype& prototype;
  bool mustBeWhole;
  JsonReader reader{"", JsonReader::Unknown::Refuse};
};

class Copies final : public CopyMap {
 public:
  explicit Copies(const Prototype& prototype) : prototype(prototype) { objects.reserve(prototype.entries.size()); }
  // Valid once CopyTree has filled `objects`. An object from outside the prototype makes `at`
  // throw.
  Object* CopyOf(const Object* original) const override { return objects[prototype.places.at(original)]; }

  std::vector<Object*> objects;

 private:
  const Prototype& prototype;
};

// Never destroyed: prototypes hold components, whose services may be gone when the process exits.
NameMap<std::unique_ptr<Template>>& LoadedTemplates() {
  static auto* templates = new NameMap<std::unique_ptr<Template>>;
  return *templates;
}

std::vector<std::string_view>& FoldersByName() {
  static std::vector<std::string_view> folders;
  return folders;
}

// As it is, unless it is a name without a folder.
std::string_view WholePath(std::string_view path) {
  if (path.find('/') != path.npos) return path;
  // Made at the first short name and kept, so a folder that is registered later is not searched.
  // `emplace` does not replace: if two folders have a "button", the one registered first wins.
  static const auto paths = [] {
    NameMap<std::string> found;
    for (const std::string_view folder : FoldersByName()) {
      for (std::string& each : Resources::List(folder, ".json")) {
        std::string name = each.substr(each.rfind('/') + 1);
        found.emplace(std::move(name), std::move(each));
      }
    }
    return found;
  }();
  const auto known = paths.find(path);
  // The view stays valid because the static map it points into is not changed again.
  return known == paths.end() ? path : std::string_view(known->second);
}

// A piece from another file shows that this template builds on that file, at whatever depth of the
// tree it stands.
void NoteExtended(const TemplateDraft& node, const TemplateDraft::File& own,
                  std::unordered_set<const TemplateDraft::File*>& extended) {
  for (const auto& piece : node.pieces) {
    if (piece.file != &own) extended.insert(piece.file);
  }
  for (const TemplateDraft& child : node.children) NoteExtended(child, own, extended);
}

// Goes over the files twice, because only after the first round is it known which of them others
// extend. The second round looks for unset references, and does so in an extended template only if
// it has also been loaded by itself.
void CheckAll() {
  std::vector<const TemplateDraft::File*> files;
  for (const std::string& path : Resources::List("prefabs", ".json")) {
    if (const auto* file = TemplateDraft::LoadFile(path)) files.push_back(file);
  }
  const auto build = [](const TemplateDraft& draft, bool mustBeWhole) {
    Prototype prototype;  // anew, because an earlier check may have had it built without validating
    PrototypeBuilder(prototype, mustBeWhole).Build(draft);
  };

  validating = true;
  std::unordered_set<const TemplateDraft::File*> extended;
  for (const auto* file : files) {
    const TemplateDraft draft = TemplateDraft::Unfold(*file, file->path);
    NoteExtended(draft, *file, extended);
    build(draft, false);
  }
  // One that is only ever extended may leave references to those that extend it.
  for (const auto* file : files) {
    if (!extended.contains(file) || LoadedTemplates().contains(file->path)) {
      build(TemplateDraft::Unfold(*file, file->path, extended.contains(file)), true);
    }
  }
  validating = false;
}

const AssetCheck check("templates", CheckAll);

}  // namespace

// The prototype is built when it is first needed, so that naming a template does not load all that it names in turn.
struct Template::Content : Prototype {
  const TemplateDraft::File* file = nullptr;
  // Holds the source of a template made from text or JSON. `file` then points here, and Root
  // compares the addresses to tell such a template from a loaded one.
  TemplateDraft::File ownFile;
};

Template::Template(std::string path) : path(std::move(path)), content(std::make_unique<Content>()) {}
// Defined here because the unique_ptr can destroy Content only where its type is complete.
Template::~Template() = default;

TemplateFolders::TemplateFolders(std::initializer_list<std::string_view> folders) {
  FoldersByName().insert(FoldersByName().end(), folders);
}

// Gives the same Template for the same path each time. A failure is not remembered, so a later
// call tries the file again.
const Template* Template::Load(std::string_view path) {
  path = WholePath(path);
  // Of a name that leads nowhere, only whoever read it knows the line.
  if (path.find('/') == path.npos && !Exists(path)) return nullptr;
  auto& templates = LoadedTemplates();
  if (const auto known = templates.find(path); known != templates.end()) return known->second.get();

  const auto* file = TemplateDraft::LoadFile(path);
  if (!file) return nullptr;
  std::unique_ptr<Template> loaded(new Template(std::string(path)));
  loaded->content->file = file;
  return templates.emplace(path, std::move(loaded)).first->second.get();
}

bool Template::Exists(std::string_view path) { return Resources::Exists(Concat(path, ".json")); }

std::vector<const Template*> Template::LoadFolder(std::string_view folder) {
  std::vector<const Template*> templates;
  for (const std::string& path : Resources::List(folder, ".json")) {
    if (const Template* loaded = Load(path)) templates.push_back(loaded);
  }
  return templates;
}

std::unique_ptr<Template> Template::FromText(std::string_view name, std::string_view text) {
  JsonReader reader{std::string(name)};
  auto json = reader.Parse(text);
  reader.LogProblems();
  return json ? FromJson(std::string(name), std::string(name), *json) : nullptr;
}

std::unique_ptr<Template> Template::FromJson(std::string name, std::string file, const Json& json) {
  std::unique_ptr<Template> made(new Template(name));
  made->content->ownFile = {std::move(file), std::move(name), json};
  // Content lies on the heap, so this pointer into it survives when the Template changes hands.
  made->content->file = &made->content->ownFile;
  return made;
}

// Builds a separate prototype, so neither the one that Root keeps nor existing copies are touched.
void Template::Check() const {
  validating = true;
  Prototype prototype;
  PrototypeBuilder(prototype, true).Build(TemplateDraft::Unfold(*content->file, path, false));
  validating = false;
}

// Builds on the first call and returns the same tree afterwards. The root node is named after the
// last part of the path: "button" for "prefabs/ui/button".
const Node& Template::Root() const {
  if (!content->root)
    PrototypeBuilder(*content).Build(
        TemplateDraft::Unfold(*content->file, path.substr(path.rfind('/') + 1), content->file != &content->ownFile));
  return *content->root;
}

// `copies.size()` is always the index of the next entry, so each entry must be looked up before
// its copy is pushed. This makes the objects and sets the nodes' own values; component fields wait
// for Instantiate.
std::unique_ptr<Node> Template::CopyTree(const Node& original, uint8_t parentLayer, Content& content,
                                         std::vector<Object*>& copies) {
  auto node = std::make_unique<Node>(original.name);
  // Passed on to the children below: under a parent in layer 3 the copy is in layer 3 down to the
  // first node that has its own.
  node->layer = content.entries[copies.size()].hasOwnLayer ? original.layer : parentLayer;
  node->activeSelf = original.activeSelf;
  node->position = original.position;
  node->scale = original.scale;
  node->rotation = original.rotation;
  node->angle = original.angle;
  node->flat = original.flat;
  copies.push_back(node.get());
  for (size_t i = 0; i < original.components.size(); ++i) {
    copies.push_back(&node->Attach(detail::MakeAs<Component>(*content.entries[copies.size()].info)));
  }
  for (const auto& child : original.children) node->Adopt(CopyTree(*child, node->layer, content, copies));
  return node;
}

Node& Template::Instantiate(Node& parent, Start start) const {
  // Comes first because it fills `entries`, on which both Copies and CopyTree rely.
  const Node& original = Root();
  Copies copies(*content);
  std::unique_ptr<Node> owned = CopyTree(original, parent.layer, *content, copies.objects);
  for (size_t i = 0; i < content->entries.size(); ++i) {
    const Prototype::Entry& entry = content->entries[i];
    if (!entry.info) continue;
    auto& component = static_cast<Component&>(*copies.objects[i]);
    // A field may refer to any object of the tree, so copying waits until all copies exist and
    // CopyOf can find them.
    entry.info->Copy(ClassInfo::Whole(component), ClassInfo::Whole(*entry.object), copies);
    // The subscription keeps a pointer to the binding inside `entries`, which must therefore stay
    // unchanged as long as copies live.
    for (const EventBinding& binding : entry.bindings) binding.Subscribe(component, copies);
  }

  // Taken before ownership passes to the parent; the node itself does not move, so the reference
  // stays good.
  Node& copy = *owned;
  copy.source = this;
  parent.Adopt(std::move(owned));
  if (start == Start::Asleep) {
    copy.activeSelf = false;
    copy.CreateAsleep();
  } else {
    copy.Reconcile();
  }
  parent.TellTreeChanged();
  return copy;
}

}  // namespace engine
