#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/Clip.h"

namespace engine {

// The states of an Animator and the ways between them, as its file says (docs/animation.md). Read once and shared.
struct AnimatorController {
  struct Parameter {
    enum class Kind { Trigger, Bool, Number };

    std::string name;
    Kind kind = Kind::Trigger;
    float start = 0;
  };

  struct Condition {
    enum class Test { Equal, NotEqual, Above, Below };

    int parameter = 0;
    Test test = Test::NotEqual;
    float number = 0;
  };

  struct State {
    std::string name;
    const Clip* clip = nullptr;  // a state may be empty
    float speed = 1;
    int timeParameter = -1;  // a number that is the clip's time in seconds, in place of the running time
  };

  struct Transition {
    static constexpr int kAny = -1;

    int from = kAny, to = 0;
    std::vector<Condition> conditions;
    std::optional<float> after;  // not before so many lengths of the state's clip have been played
    float blend = 0;             // seconds
  };

  struct Layer {
    std::string name;
    float weight = 1;
    std::vector<State> states;  // it starts in the first
    std::vector<Transition> transitions;
  };

  // By resource path without ".animator". None, and a log line, for a missing or broken file.
  static const AnimatorController* Load(std::string_view path);
  void ReadJson(const Json& json, JsonReader& reader);

  // -1 when there is none.
  int ParameterNumber(std::string_view parameter) const;
  // A clip that is written inside its state has the state's name.
  const Clip* FindClip(std::string_view clip) const;

  std::string name;
  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<std::shared_ptr<const Clip>> ownClips;
};

}  // namespace engine
