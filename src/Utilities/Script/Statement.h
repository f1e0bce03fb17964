#pragma once

#include <optional>
#include <span>
#include <string>
#include <typeinfo>
#include <vector>

#include "Engine/Describe/ClassInfo.h"

class KervoScriptParser;

struct KervoScriptVariable {
  KervoScriptVariable(std::string name, engine::Value value, const std::type_info& type)
      : variable_name(std::move(name)), variable_value(std::move(value)), variable_type(&type) {}
  // Declared with the value's own type: {"talker", "hero_000"}.
  template <class T>
  KervoScriptVariable(std::string name, T value)
      : KervoScriptVariable(std::move(name), value, std::is_same_v<T, const char*> ? typeid(std::string) : typeid(T)) {}

  std::string ToString() const;

  std::string variable_name;
  engine::Value variable_value;
  const std::type_info* variable_type;
};

// One call of a script, bound to the first of the host's described methods with its name and number of parameters.
// The arguments are converted here, once, by the parameters' types; only variables are read when the call runs.
class ParsedFunction {
 public:
  struct Argument {
    engine::Value value;
    std::optional<std::string> variable;  // Instead of the value.
  };

  // `where` follows every message about this call.
  ParsedFunction(KervoScriptParser& parser, int lineNumber, std::string where, std::string name,
                 std::vector<std::string> arguments, bool shouldYield);

  // An unbound call is logged and answers nothing.
  engine::MethodInfo::Result InvokeFunction() const;
  const std::type_info* returnType() const { return methodInfo ? methodInfo->resultType : nullptr; }
  bool IsRoutine() const { return methodInfo && methodInfo->returns == engine::MethodInfo::Returns::Routine; }

  void LogParamLengthError(int count) const { LogParamLengthError(std::span(&count, 1)); }
  void LogParamLengthError(std::span<const int> counts) const;
  std::string Signature() const;  // "name(int, string)"
  std::string ToString() const;

  int lineNumber;
  std::string function_name;
  std::vector<std::string> param_array;
  bool shouldYield;
  std::vector<Argument> parsed_param_array;
  const engine::MethodInfo* methodInfo = nullptr;

 private:
  Argument Convert(const std::string& text, const std::type_info& type) const;

  KervoScriptParser& parser_parent;
  std::string where;
};

class Statement {
 public:
  explicit Statement(KervoScriptParser& parent) : parent(parent) {}
  virtual ~Statement() = default;

  virtual std::string ToString() const = 0;
  // The call, when it is one of a routine: only the runner can start those.
  virtual const ParsedFunction* CoroutineFunction() const { return nullptr; }
  bool shouldRunCoroutine() const { return CoroutineFunction() != nullptr; }
  bool shouldYield() const { return shouldRunCoroutine() && CoroutineFunction()->shouldYield; }
  virtual void RunStmtAction() = 0;

 protected:
  KervoScriptParser& parent;
};

// x = 5;
class VariableAssignmentStatement final : public Statement {
 public:
  VariableAssignmentStatement(KervoScriptParser& parent, KervoScriptVariable variable)
      : Statement(parent), variable(std::move(variable)) {}

  std::string ToString() const override;
  void RunStmtAction() override;

  KervoScriptVariable variable;
};

// x = f(1);
class FunctionAssignmentStatement final : public Statement {
 public:
  FunctionAssignmentStatement(KervoScriptParser& parent, std::string variable_name, ParsedFunction function);

  std::string ToString() const override { return variable_name + " = " + function.Signature(); }
  void RunStmtAction() override;

  std::string variable_name;
  ParsedFunction function;

 private:
  KervoScriptVariable& Variable();
};

// f(1);   yield f(1);
class FunctionCallStatement final : public Statement {
 public:
  FunctionCallStatement(KervoScriptParser& parent, ParsedFunction function)
      : Statement(parent), function(std::move(function)) {}

  std::string ToString() const override { return function.Signature(); }
  const ParsedFunction* CoroutineFunction() const override { return function.IsRoutine() ? &function : nullptr; }
  void RunStmtAction() override;

  ParsedFunction function;
};
