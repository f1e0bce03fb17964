#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Engine/Tree/Node.h"

namespace engine {

class Json;

// A tree of nodes written as text (docs/templates.md). It is loaded once and lives as long as the program, so its
// address is its identity. Its prototype can be read like any node, but is in no world and never gets a hook.
class Template {
 public:
  enum class Start {
    AsWritten,  // Created and Enabled run at once, if the template is active
    Asleep,     // Created runs for all that the template holds active; the copy stays inactive
  };

  // By resource path without ".json", such as "prefabs/ui/button". None and a log line when it is missing or no JSON.
  static const Template* Load(std::string_view path);
  static bool Exists(std::string_view path);
  static std::vector<const Template*> LoadFolder(std::string_view folder);
  // A template that has no file, for tests and tools; the caller owns it and keeps it while copies live.
  static std::unique_ptr<Template> FromText(std::string_view name, std::string_view text);
  // One that stands within another file, which messages name: every value keeps its line there.
  static std::unique_ptr<Template> FromJson(std::string name, std::string file, const Json& json);

  ~Template();
  const std::string& Path() const { return path; }
  const std::string& Name() const { return Root().Name(); }
  const Node& Root() const;
  // Says what the asset check would of a template that has a file.
  void Check() const;
  template <class T>
  const T* Get() const {
    return Root().Get<T>();
  }

  // The copy becomes the parent's last child, named like the template and placed as written, relative to the parent.
  Node& Instantiate(Node& parent, Start start = Start::AsWritten) const;

 private:
  struct Content;
  explicit Template(std::string path);
  static std::unique_ptr<Node> CopyTree(const Node& original, uint8_t parentLayer, Content& content,
                                        std::vector<Object*>& copies);

  std::string path;
  std::unique_ptr<Content> content;
};

}  // namespace engine
