#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Describe/Json.h"

namespace engine {

class ClassInfo;

// A template with every "extends" unfolded: which nodes and components there are, and for each the pieces of JSON that
// speak of it, the most basic first. No field is read yet.
struct TemplateDraft {
  struct File {
    std::string name;  // for messages
    std::string path;  // as a resource
    Json json;
  };
  struct Piece {
    const File* file;
    const Json* json;
    std::string_view onlyMember;  // set where `json` is the node's object and just this member is the component's
  };
  struct Part {
    std::string key;  // the class's name, and "#2" behind it for a second one
    const ClassInfo* info;
    std::vector<Piece> pieces;
  };

  // Parsed once. None, with a log line, when it is missing or not a JSON object.
  static const File* LoadFile(std::string_view path);
  // Logs what is wrong and leaves that out. Abstract components are only wrong in a template that nobody extends: those
  // who do say which kind they are.
  static TemplateDraft Unfold(const File& file, std::string name, bool isExtended = true);

  std::string name;
  std::vector<Piece> pieces;
  std::vector<Part> parts;
  std::vector<TemplateDraft> children;
};

// A component that a template need not name. Some of its fields may stand on the node itself ("at": [0, 0, 64, 64]),
// and a node for which `isNeeded` holds gets it anyway, before all others. Define one as a constant beside the class.
struct ImpliedComponent {
  ImpliedComponent(std::string className, std::vector<std::string_view> nodeKeys,
                   bool (*isNeeded)(const TemplateDraft& node) = nullptr);

  std::string className;
  std::vector<std::string_view> nodeKeys;
  bool (*isNeeded)(const TemplateDraft& node);  // asked after the node's children were
};

}  // namespace engine
