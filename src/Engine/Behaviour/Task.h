#pragma once

#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Engine/Core/Enum.h"

namespace engine::behaviour {

class Runner;

enum class Result { Failure, Success, Running };

// What a file gave a task for one of its inputs.
struct Input {
  float number = 0;  // also a flag, an enum's value or a variable's place
  std::string text;
};

// A leaf of a tree: a plain function of its agent, which is a Runner, and of its inputs. It answers a Result, a bool,
// or nothing for success. The signature names the inputs for the files, and gives their defaults:
//   Task{"IsNear(tolerance=0.5)", +[](Hunter& me, float tolerance) { return me.Distance() <= tolerance; }}
// An input is a float, a bool, an enum, a std::string_view that lives for good, or a float& for a variable of the tree.
class Task {
 public:
  struct InputKind {
    enum Type { Number, Flag, Choice, Text, Variable } type;
    std::span<const EnumEntry> choices;
  };

  // None if nobody has registered it.
  static const Task* Named(std::string_view name);

  template <class Answer, class Agent, class... Params>
  Task(std::string_view signature, Answer (*tick)(Agent&, Params...), void (*start)(Agent&) = nullptr)
      : signature(signature),
        kinds{KindOf<Params>()...},
        tick(reinterpret_cast<Erased>(tick)),
        start(reinterpret_cast<Erased>(start)),
        callTick(&CallTick<Answer, Agent, Params...>),
        callStart(&CallStart<Agent>) {}

  std::string_view Name() const { return signature.substr(0, signature.find('(')); }
  // Before the first tick, whenever a line comes to this step anew.
  void Start(Runner& agent) const {
    if (start) callStart(start, agent);
  }
  Result Tick(Runner& agent, const Input* inputs, float* variables) const {
    return callTick(tick, agent, inputs, variables);
  }

  std::string_view signature;
  std::vector<InputKind> kinds;

 private:
  using Erased = void (*)();

  template <class P>
  static InputKind KindOf() {
    if constexpr (std::is_enum_v<P>) return {InputKind::Choice, EnumEntries<P>()};
    if (std::is_same_v<P, float&>) return {InputKind::Variable};
    if (std::is_same_v<P, bool>) return {InputKind::Flag};
    return {std::is_same_v<P, float> ? InputKind::Number : InputKind::Text};
  }
  template <class P>
  static P Read(const Input& input, float* variables) {
    if constexpr (std::is_same_v<P, float&>) {
      return variables[static_cast<int>(input.number)];
    } else if constexpr (std::is_same_v<P, float>) {
      return input.number;
    } else if constexpr (std::is_same_v<P, std::string_view>) {
      return input.text;
    } else {
      return static_cast<P>(static_cast<int>(input.number));
    }
  }
  template <class Answer, class Agent, class... Params>
  static Result CallTick(Erased function, Runner& agent, const Input* inputs, float* variables) {
    const auto call = [&]<size_t... kIndex>(std::index_sequence<kIndex...>) {
      return reinterpret_cast<Answer (*)(Agent&, Params...)>(function)(static_cast<Agent&>(agent),
                                                                       Read<Params>(inputs[kIndex], variables)...);
    };
    constexpr std::index_sequence_for<Params...> kAll;
    if constexpr (std::is_void_v<Answer>) {
      call(kAll);
      return Result::Success;
    } else if constexpr (std::is_same_v<Answer, bool>) {
      return call(kAll) ? Result::Success : Result::Failure;
    } else {
      return call(kAll);
    }
  }
  template <class Agent>
  static void CallStart(Erased function, Runner& agent) {
    reinterpret_cast<void (*)(Agent&)>(function)(static_cast<Agent&>(agent));
  }

  Erased tick, start;
  Result (*callTick)(Erased, Runner&, const Input*, float*);
  void (*callStart)(Erased, Runner&);
};

// Makes tasks known to the files, from a constant of the file that holds them: `const Tasks hunting{{…}, {…}};`.
struct Tasks {
  Tasks(std::initializer_list<Task> tasks);
};

}  // namespace engine::behaviour
