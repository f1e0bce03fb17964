/*
 * Turns a handler's text into a checked binding, and a binding into a live subscription on a
 * copied component. Read splits the text into path, class, method and constants and refuses
 * whatever does not resolve, so that mistakes show when the template is read. Subscribe translates
 * the prototype's node to the copy's, and Call looks for the receiving component anew at each
 * event, climbing from that node towards the root.
 */
#include "Engine/Assets/EventBinding.h"

#include <algorithm>

#include "Engine/Core/Running.h"
#include "Engine/Describe/JsonBinding.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

// Takes the first match in the order of the node's components; one without a ClassInfo is passed
// over.
Component* FindOn(const Node& node, const ClassInfo& wanted) {
  for (const auto& component : node.Components()) {
    const ClassInfo* info = ClassInfo::Of(*component);
    if (info && info->IsA(wanted)) return component.get();
  }
  return nullptr;
}

// "(2, 'ko')" is a JSON list but for its brackets and quotes.
std::optional<std::vector<Value>> ReadConstants(std::string text) {
  // Text without brackets arrives here empty and means no constants, just as "()" does.
  if (text.empty()) return std::vector<Value>();
  if (text.back() != ')') return {};
  text.front() = '[';
  text.back() = ']';
  std::replace(text.begin(), text.end(), '\'', '"');
  const auto list = Json::Parse(text);
  if (!list) return {};

  std::vector<Value> constants;
  for (const Json& item : list->Items()) {
    if (item.IsArray() || item.IsObject() || item.IsNull()) return {};
    constants.push_back(item.IsBool()      ? Value(*item.AsBool())
                        : item.IsInteger() ? Value(*item.AsInteger())
                        : item.IsNumber()  ? Value(*item.AsNumber())
                                           : Value(item.Text()));
  }
  return constants;
}

// Enums take names and numbers alike, so only the plain types are held to their constants.
bool Fits(const Value& constant, const std::type_info& parameter) {
  if (parameter == typeid(int)) return constant.Is<int>();
  if (parameter == typeid(float)) return constant.Is<float>();
  if (parameter == typeid(bool)) return constant.Is<bool>();
  return parameter != typeid(std::string) || constant.Is<std::string>();
}

}  // namespace

std::optional<EventBinding> EventBinding::Read(const Json& json, const EventInfo& event, JsonReader& reader) {
  const auto refuse = [&](auto... parts) {
    reader.Problem(json, Concat(parts...));
    return std::nullopt;
  };
  const std::string& text = json.Text();
  // Without a bracket this is the text's length, which leaves ReadConstants an empty string. The
  // dot is then sought backwards from here, so that the one in "Wait(0.5)" is not taken for the
  // one before the method.
  const size_t bracket = std::min(text.find('('), text.size());
  const size_t dot = text.rfind('.', bracket);
  auto constants = ReadConstants(text.substr(bracket));
  if (dot == text.npos || !constants) return refuse("a handler is written \"path:class.Method(1, 'text')\"");
  size_t colon = text.find(':');
  // A colon after the dot belongs to the constants, and a double one to a qualified class name;
  // neither ends a path. A missing colon is npos, which is greater than the dot and so never used
  // as an index.
  if (colon > dot || text[colon + 1] == ':') colon = text.npos;

  EventBinding binding;
  binding.event = &event;
  binding.constants = std::move(*constants);
  // Without a path `colon` is npos, and npos + 1 wraps to 0: the class name then starts at the
  // beginning of the text.
  const std::string className = text.substr(colon + 1, dot - colon - 1),
                    methodName = text.substr(dot + 1, bracket - dot - 1);
  binding.receiver = ClassInfo::Named(className);
  if (!binding.receiver) return refuse("no class \"", className, "\"");

  const size_t given = binding.constants.size();
  // Prefers the method that takes the most of the event's arguments. With one constant and an
  // event of two arguments it looks for three parameters, then two, then one.
  for (size_t passed = event.argumentCount + 1; passed-- > 0 && !binding.method;) {
    binding.method = binding.receiver->FindMethod(methodName, given + passed);
  }
  if (!binding.method) return refuse(className, " has no method \"", methodName, "\" for these arguments");
  for (size_t i = 0; i < given; ++i) {
    if (!Fits(binding.constants[i], *binding.method->parameters[i])) return refuse("argument ", i + 1, " does not fit");
  }
  if (colon == text.npos) return binding;

  const std::string path = text.substr(0, colon);
  // The path is tried from the scope, then from each ancestor, and the first node found decides:
  // if that one lacks the component, the search does not go on.
  for (const Node* from = reader.scope; from && !binding.node; from = from->Parent()) binding.node = from->Find(path);
  if (!binding.node || !FindOn(*binding.node, *binding.receiver)) return refuse("no ", className, " at \"", path, "\"");
  return binding;
}

void EventBinding::Subscribe(Component& sender, const CopyMap& map) const {
  const Ref<Node> start = node ? static_cast<Node*>(map.CopyOf(node)) : &sender.GetNode();
  event->Subscribe(ClassInfo::Whole(sender), sender,
                   [this, &sender, start](std::span<const Value> arguments) { Call(sender, start, arguments); });
}

void EventBinding::Call(Component& sender, Node* start, std::span<const Value> eventArguments) const {
  if (!start) return;
  Component* target = nullptr;
  // Climbs even from a node that was named by a path, so an ancestor's component serves if the
  // node itself has none any more.
  for (const Node* at = start; at && !target; at = at->Parent()) target = FindOn(*at, *receiver);
  if (!target) return LogError(sender.GetNode().Path(), ": no ", receiver->name, " is there for ", method->name);

  // With the constant 2 and an event that passes 7, the method gets (2, 7).
  std::vector<Value> arguments = constants;
  arguments.insert(arguments.end(), eventArguments.begin(), eventArguments.end());
  const Running running(target->GetLifetime());
  try {
    // Asked of the target's own class, in which the base may lie at another offset.
    const MethodInfo* own = ClassInfo::Of(*target)->FindMethod(method->name, method->parameters.size());
    target->StartRoutine(own->Call(ClassInfo::Whole(*target), arguments).routine);
  } catch (...) {
    // A handler that throws is logged here and does not break off the sender's event.
    LogException(method->name);
  }
}

}  // namespace engine
