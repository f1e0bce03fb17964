#pragma once

#include <initializer_list>
#include <string_view>

namespace engine {

// Folders whose templates may go by their names alone. Define one as a constant; where two templates share a name, it
// means the one whose folder stands first.
struct TemplateFolders {
  TemplateFolders(std::initializer_list<std::string_view> folders);
};

}  // namespace engine
