#pragma once

#include <vector>

#include "Engine/Describe/ClassInfo.h"
#include "Engine/Describe/Json.h"

namespace Extensions_JToken {

// Missing or null, or a text, list or object with nothing in it.
inline bool IsNullOrEmpty(const engine::Json& token) {
  return !token.IsBool() && !token.IsNumber() && token.Text().empty() && token.Items().empty() &&
         token.Members().empty();
}

}  // namespace Extensions_JToken

// The members of a class that a file can set, for a tool that writes only what can be read back. Every described field
// is one, so this leaves out no more than "hideFlags", which belongs to editors.
inline std::vector<engine::FieldInfo> WritablePropertiesOnlyResolver(const engine::ClassInfo& type) {
  std::vector<engine::FieldInfo> members = type.fields;
  std::erase_if(members, [](const engine::FieldInfo& field) { return field.name == "hideFlags"; });
  return members;
}
