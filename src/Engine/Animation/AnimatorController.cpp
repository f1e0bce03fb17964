/*
 * Turns the JSON of an .animator file into parameters, layers, states and transitions, checking
 * names and values on the way. Parameters are declared before the layers, and within a layer all
 * states are read before its transitions, because names are resolved to list positions as they are
 * met. The Animator then steps by these numbers. A mistake is reported to the JsonReader and
 * reading goes on, so one run can show several.
 */
#include "Engine/Animation/AnimatorController.h"

#include "Engine/Animation/KeyReading.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Core/Log.h"

namespace engine {
namespace {

using Controller = AnimatorController;
using Kind = Controller::Parameter::Kind;
using Test = Controller::Condition::Test;

// A text, or a list of texts.
std::span<const Json> OneOrMany(const Json& json) {
  // A missing member gives no items, so callers can loop without asking first. A single value
  // becomes a span over the caller's own Json and is valid only as long as that is.
  if (json.IsArray() || json.IsNull()) return json.Items();
  return {&json, 1};
}

// Good for one layer: Read fills the member and moves it out at the end.
class LayerReader {
 public:
  LayerReader(Controller& controller, JsonReader& reader) : controller(controller), reader(reader) {}

  Controller::Layer Read(std::string_view name, const Json& json) {
    layer.name = name;
    layer.weight = ReadNumber(json["weight"], 1, reader);
    // A pass of its own, so that a transition can name a state that is written further down.
    for (const auto& [state, content] : json["states"].Members()) ReadState(state, content);
    // The Animator enters state 0 of every layer without looking.
    if (layer.states.empty()) reader.Problem(json, "a layer needs a state");
    // The written transitions first: where two are open, the one that was spelled out is meant.
    for (const Json& transition : json["transitions"].Items()) ReadTransition(transition);
    for (const auto& [state, content] : json["states"].Members()) ReadShorthands(StateNamed(state, content), content);
    return std::move(layer);
  }

 private:
  int StateNamed(std::string_view name, const Json& at) {
    for (int i = 0; i < std::ssize(layer.states); ++i) {
      if (layer.states[i].name == name) return i;
    }
    reader.Problem(at, Concat("no state \"", name, "\""));
    // The problem is noted, and the first state's number lets reading go on.
    return 0;
  }

  // Unlike a trigger, a bool or number has to be declared under "parameters" with that very kind;
  // otherwise a problem is reported.
  int Declared(std::string_view name, Kind kind, const Json& at) {
    const int parameter = controller.ParameterNumber(name);
    if (parameter < 0 || controller.parameters[parameter].kind != kind) {
      reader.Problem(at, Concat("\"", name, "\" is no ", kind == Kind::Bool ? "bool" : "number", " parameter"));
    }
    return parameter;
  }

  void ReadState(const std::string& name, const Json& json) {
    const JsonReader::Step step(reader, name);
    AllowOnly(json, {"clip", "length", "loop", "keys", "events", "speed", "time", "on", "then", "blend"}, reader);
    Controller::State state{name, nullptr, ReadNumber(json["speed"], 1, reader)};
    if (const Json* time = json.Find("time")) state.timeParameter = Declared(time->Text(), Kind::Number, *time);

    // Collects what belongs to a clip written inside the state, so that Clip::ReadJson is not
    // handed members such as "on" or "speed". It stays null when there is none of these.
    Json written;
    for (const char* member : {"length", "loop", "keys", "events"}) {
      if (json.Find(member)) written.Set(member, json[member]);
    }
    if (const Json* path = json.Find("clip")) {
      state.clip = Clip::Load(path->Text());
      // A state names a clip file or writes its own keys, not both. With neither it has no clip,
      // and the Animator counts its length as 0.
      if (!state.clip || !written.IsNull()) reader.Problem(*path, "needs a usable clip file or keys of its own");
    } else if (!written.IsNull()) {
      auto clip = std::make_shared<Clip>(Clip{name});
      clip->ReadJson(written, reader);
      // The controller owns the clip and the state only points to it. The pointer stays good when
      // ownClips grows, as only the shared_ptr moves.
      state.clip = controller.ownClips.emplace_back(std::move(clip)).get();
    }
    layer.states.push_back(std::move(state));
  }

  // "Show", "cooking", "!cooking", "Phase == 2". A plain name that is not declared is a trigger.
  Controller::Condition ReadCondition(const Json& json) {
    const std::string_view text = json.Text();
    if (text.starts_with('!')) return {Declared(text.substr(1), Kind::Bool, json), Test::Equal};
    static constexpr std::pair<std::string_view, Test> kTests[] = {
        {" == ", Test::Equal}, {" != ", Test::NotEqual}, {" > ", Test::Above}, {" < ", Test::Below}};
    for (const auto& [sign, test] : kTests) {
      // The spaces belong to the sign. In "Phase == 2" it is found at 5 and is 4 long, so the name
      // is "Phase" and the number starts at 9.
      const size_t at = text.find(sign);
      if (at == text.npos) continue;
      const auto number = Json(text.substr(at + sign.size())).AsNumber();
      if (!number) reader.Problem(json, "compares with no number");
      return {Declared(text.substr(0, at), Kind::Number, json), test, static_cast<float>(number.value_or(0))};
    }
    // Catches what is left of a comparison without its spaces: "Phase==2" matches no sign above
    // and is reported here.
    if (text.empty() || text.find_first_of(" =<>") != text.npos) reader.Problem(json, "is no condition");
    // Adds the trigger while layers are being read, so conditions that name it later find the same
    // number.
    if (controller.ParameterNumber(text) < 0) controller.parameters.push_back({std::string(text)});
    return {controller.ParameterNumber(text)};
  }

  void ReadTransition(const Json& json) {
    AllowOnly(json, {"from", "to", "when", "after", "blend"}, reader);
    Controller::Transition transition{.to = StateNamed(json["to"].Text(), json)};
    for (const Json& condition : OneOrMany(json["when"])) transition.conditions.push_back(ReadCondition(condition));
    // With neither "when" nor "after" the transition waits for one length of the clip; otherwise
    // it would open as soon as the state is entered. With "when" alone it opens whenever the
    // conditions hold.
    if (json.Find("after") || transition.conditions.empty()) transition.after = ReadNumber(json["after"], 1, reader);
    transition.blend = ReadNumber(json["blend"], 0, reader);
    // Without "from" it is stored once with its default source. A list stores a copy for each
    // name, so two sources give two transitions.
    if (!json.Find("from")) layer.transitions.push_back(transition);
    for (const Json& from : OneOrMany(json["from"])) {
      transition.from = StateNamed(from.Text(), from);
      layer.transitions.push_back(transition);
    }
  }

  void ReadShorthands(int state, const Json& json) {
    const float blend = ReadNumber(json["blend"], 0, reader);
    // Several texts under "on" are alternatives, one transition each, whereas those under "when"
    // must all hold for a single one.
    for (const Json& on : OneOrMany(json["on"])) {
      layer.transitions.push_back({.to = state, .conditions = {ReadCondition(on)}, .blend = blend});
    }
    if (const Json* then = json.Find("then")) {
      // Leaves after one length of the clip. The state's own blend is for entering it through "on"
      // and is not used here.
      layer.transitions.push_back({.from = state, .to = StateNamed(then->Text(), *then), .after = 1});
    }
  }

  Controller& controller;
  JsonReader& reader;
  Controller::Layer layer;
};

// Loads every .animator file, so that its problems are reported without a scene that uses it.
const AssetCheck check("animators", [] {
  for (const std::string& path : Resources::List("", ".animator")) Controller::Load(path);
});

}  // namespace

void AnimatorController::ReadJson(const Json& json, JsonReader& reader) {
  AllowOnly(json, {"parameters", "states", "transitions", "layers"}, reader);
  for (const auto& [parameter, start] : json["parameters"].Members()) {
    // Values are kept as floats whatever the kind, a bool as 1 or 0. The written start value
    // decides the kind.
    if (start.IsBool()) {
      parameters.push_back({parameter, Kind::Bool, *start.AsBool() ? 1.0f : 0.0f});
    } else if (start.Text() == "trigger") {
      parameters.push_back({parameter});
    } else {
      parameters.push_back({parameter, Kind::Number, ReadNumber(start, 0, reader)});
    }
  }
  // A file with neither member is read as a layer too, which reports the missing state. When both
  // are there, "base" comes first and is layer 0. Its weight is 1, as "weight" is not allowed at
  // the top.
  if (json.Find("states") || !json.Find("layers")) layers.push_back(LayerReader(*this, reader).Read("base", json));
  for (const auto& [layer, content] : json["layers"].Members()) {
    const JsonReader::Step step(reader, layer);
    AllowOnly(content, {"weight", "states", "transitions"}, reader);
    layers.push_back(LayerReader(*this, reader).Read(layer, content));
  }
}

const AnimatorController* AnimatorController::Load(std::string_view path) {
  // Owns the controllers, which are handed out as plain pointers and shared by all animators that
  // load the same path.
  static NameMap<std::unique_ptr<AnimatorController>> loaded;
  return LoadOnce(loaded, path, Concat(path, ".animator"));
}

int AnimatorController::ParameterNumber(std::string_view parameter) const {
  for (int i = 0; i < std::ssize(parameters); ++i) {
    if (parameters[i].name == parameter) return i;
  }
  return -1;
}

const Clip* AnimatorController::FindClip(std::string_view clip) const {
  for (const Layer& layer : layers) {
    for (const State& state : layer.states) {
      // Goes by the clip's own name, not the state's; of several clips with that name, the first
      // in layer and state order is returned.
      if (state.clip && state.clip->name == clip) return state.clip;
    }
  }
  return nullptr;
}

}  // namespace engine
