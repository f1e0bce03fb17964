/*
 * Binds the calls of a script and carries out its statements. A ParsedFunction finds its method
 * and converts its arguments when it is built; InvokeFunction later joins those values with the
 * current variables and makes the call. Assignments write into the parser's variables, the state
 * that statements share, so a later call sees what an earlier one stored. A call that found no
 * method stays in place and is logged again whenever it is invoked.
 */
#include "Utilities/Script/Statement.h"

#include "Engine/Core/Log.h"
#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Script/KervoScriptParser.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Text/Strings.h"

using engine::Concat;
using engine::LogError;
using engine::Value;
using Extensions_String::Join;

namespace {

std::string NameOf(const std::type_info* type) {
  if (!type) return "";
  if (*type == typeid(std::string)) return "string";
  return *type == typeid(engine::Vec2) ? "Vector2" : engine::TypeName(*type);
}

// Serves the ToString texts. A type without a branch here prints as "an object", an empty value as
// nothing.
std::string TextOf(const Value& value) {
  if (const auto text = value.As<std::string>()) return *text;
  if (const auto flag = value.As<bool>()) return Format("{0}", *flag);
  if (const auto whole = value.As<int64_t>()) return FormatNumber(*whole);
  if (const auto number = value.As<float>()) return FormatNumber(*number);
  if (const auto pivot = value.As<KervoPivot>()) return Format("{0}", *pivot);
  if (const auto* vector = value.As<engine::Vec2>()) return Format("({0}, {1})", vector->x, vector->y);
  return value.IsNone() ? "" : "an object";
}

}  // namespace

std::string KervoScriptVariable::ToString() const {
  return Concat("[name : ", variable_name, "][value : ", TextOf(variable_value), "][type : ", NameOf(variable_type),
                "]");
}

ParsedFunction::ParsedFunction(KervoScriptParser& parser, int lineNumber, std::string where, std::string name,
                               std::vector<std::string> arguments, bool shouldYield)
    : lineNumber(lineNumber),
      function_name(std::move(name)),
      param_array(std::move(arguments)),
      shouldYield(shouldYield),
      parser_parent(parser),
      where(std::move(where)) {
  if (const auto* host = engine::ClassInfo::Of(*parser.parent)) {
    methodInfo = host->FindMethod(function_name, param_array.size());
  }
  if (!methodInfo) {
    // this->where is the member; the parameter of that name has already been moved from. After
    // this return parsed_param_array stays empty.
    LogError("Error at line ", lineNumber, ": ", function_name, "(", Join(param_array, ","), ")", this->where);
    return;
  }
  for (size_t i = 0; i < param_array.size(); ++i) {
    parsed_param_array.push_back(Convert(param_array[i], *methodInfo->parameters[i]));
  }
}

ParsedFunction::Argument ParsedFunction::Convert(const std::string& text, const std::type_info& type) const {
  // A variable wins over every literal reading: a string parameter given hero reads the variable
  // hero if one is known by now. Only the name is kept, and the value is fetched at each call.
  if (parser_parent.variables.contains(text)) return {.variable = text};
  if (type == typeid(int)) return {ScriptLiterals::ParseToInt(text, where)};
  if (type == typeid(float)) return {ScriptLiterals::ParseToFloat(text, where)};
  if (type == typeid(std::string)) return {ScriptLiterals::ParseToString(text)};
  if (type == typeid(bool)) return {ScriptLiterals::ParseToBool(text, where)};
  if (type == typeid(KervoPivot)) return {ScriptLiterals::ParseToEnum<KervoPivot>(text, where)};
  if (type == typeid(engine::Vec2)) return {ScriptLiterals::ParseToVector2(text, where)};
  LogError("Function ", function_name, " do not support ", NameOf(&type), " type parameter!", where);
  // The empty value keeps the arguments lined up with the method's parameters.
  return {};
}

engine::MethodInfo::Result ParsedFunction::InvokeFunction() const {
  if (!methodInfo) {
    LogError("Function ", function_name, " methodinfo is not found!", where);
    return {};
  }
  std::vector<Value> values;
  for (const auto& [value, variable] : parsed_param_array) {
    values.push_back(variable ? parser_parent.variables.at(*variable).variable_value : value);
  }
  return methodInfo->Call(engine::ClassInfo::Whole(*parser_parent.parent), values);
}

void ParsedFunction::LogParamLengthError(std::span<const int> counts) const {
  std::vector<std::string> allowed;
  for (const int count : counts) allowed.push_back(FormatNumber(count));
  LogError(function_name, " function MUST have ", Join(allowed, " or "), ", but has ", param_array.size(), " params!",
           where);
}

std::string ParsedFunction::Signature() const {
  std::vector<std::string> types;
  // Runs over the converted arguments, not their texts: an unbound call has none, so the null
  // methodInfo is not read and the result is name().
  for (size_t i = 0; i < parsed_param_array.size(); ++i) types.push_back(NameOf(methodInfo->parameters[i]));
  return Concat(function_name, "(", Join(types, ", "), ")");
}

std::string ParsedFunction::ToString() const {
  const engine::Component& host = *parser_parent.parent;
  return Concat("parent : ", NameOf(&typeid(host)), ", function name : ", function_name,
                ", params : ", param_array.size(), ", returnType : ", NameOf(returnType()));
}

std::string VariableAssignmentStatement::ToString() const {
  return Concat(variable.variable_name, "(", NameOf(variable.variable_type), ") : ", TextOf(variable.variable_value));
}

void VariableAssignmentStatement::RunStmtAction() {
  // Replaces the declared type along with the value. The statement keeps its own copy, so a second
  // run sets the same value again.
  parent.variables.insert_or_assign(variable.variable_name, variable);
}

// The variable is known from here on, so that later statements can pass it.
FunctionAssignmentStatement::FunctionAssignmentStatement(KervoScriptParser& parent, std::string variable_name,
                                                         ParsedFunction function)
    : Statement(parent), variable_name(std::move(variable_name)), function(std::move(function)) {
  Variable();
}

// The right side is evaluated first, so the variable is looked up only after the call has
// returned. If the call throws, the old value stays.
void FunctionAssignmentStatement::RunStmtAction() { Variable().variable_value = function.InvokeFunction().value; }

KervoScriptVariable& FunctionAssignmentStatement::Variable() {
  // typeid(void) stands for a missing result type. The variable stores the address of this object,
  // which lasts as long as the program.
  const std::type_info& type = function.returnType() ? *function.returnType() : typeid(void);
  // An existing entry comes back untouched, so x keeps the type it was first declared with even if
  // the function returns another.
  return parent.variables.try_emplace(variable_name, variable_name, Value(), type).first->second;
}

void FunctionCallStatement::RunStmtAction() {
  // Run invokes calls of routines itself and does not come here with them; on this path the
  // returned routine would be discarded.
  if (shouldRunCoroutine()) return LogError("You should Run Coroutine with this function manually!");
  function.InvokeFunction();
}
