#pragma once

#include <optional>
#include <vector>

#include "Engine/Describe/ClassInfo.h"

namespace engine {

class Component;
class Node;

// A handler as a template names it: "path/to/node:class.Method(2, 'ko')". Without a path it is the nearest such
// component at or above the event's node, which may stand outside the template. The event's own arguments follow the
// constant ones.
class EventBinding {
 public:
  // The path is followed from `reader.scope`.
  static std::optional<EventBinding> Read(const Json& json, const EventInfo& event, JsonReader& reader);

  // `sender` is a copy's component; the binding must outlive it.
  void Subscribe(Component& sender, const CopyMap& map) const;
  const EventInfo& Event() const { return *event; }

 private:
  void Call(Component& sender, Node* start, std::span<const Value> eventArguments) const;

  const EventInfo* event = nullptr;
  const Node* node = nullptr;  // of the prototype
  const ClassInfo* receiver = nullptr;
  const MethodInfo* method = nullptr;
  std::vector<Value> constants;
};

}  // namespace engine
