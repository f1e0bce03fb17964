#include "Utilities/Script/KervoScriptParser.h"

#include "Engine/Core/Log.h"
#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Text/Strings.h"

using engine::Concat;
using engine::LogError;
using Extensions_String::Trim;

namespace {

constexpr std::string_view kYield = "yield ";

bool Holds(std::string_view text, char character) { return text.find(character) != std::string_view::npos; }

bool IsCall(std::string_view value) {
  return !value.starts_with('"') && !value.starts_with("Vector2(") && Holds(value, '(') && value.ends_with(')');
}

}  // namespace

KervoScriptParser::KervoScriptParser(engine::Component& parent, std::string_view story_text,
                                     const std::vector<KervoScriptVariable>& predefinedVariables)
    : parent(&parent) {
  Load(story_text, predefinedVariables);
}

void KervoScriptParser::Load(std::string_view text, const std::vector<KervoScriptVariable>& predefinedVariables) {
  statements.clear();
  variables.clear();
  lines.clear();
  if (text.empty()) return;
  if (text.size() > kMaxScriptBytes) throw ScriptParseError(Concat("A script of ", text.size(), " bytes is too long"));

  for (const KervoScriptVariable& variable : predefinedVariables) {
    const bool added = variables.emplace(variable.variable_name, variable).second;
    if (!added) LogError("Variable ", variable.variable_name, " Already exists!");
  }

  lines = ScriptSource::CutStatements(Extensions_String::WithoutByteOrderMark(text));
  std::vector<std::unique_ptr<Statement>> scanned;
  for (scanning_line_index = 0; scanning_line_index < std::ssize(lines); ++scanning_line_index) {
    const std::string_view statement = Trim(lines[scanning_line_index].text);
    scanned.push_back(Holds(statement, '=') ? ScanAssignment(statement)
                                            : std::make_unique<FunctionCallStatement>(*this, ScanCall(statement)));
  }
  statements = std::move(scanned);
}

void KervoScriptParser::PrintParsedLines() const {
  for (const ScriptSource::Piece& line : lines) engine::LogInfo(line.text);
}

std::unique_ptr<Statement> KervoScriptParser::ScanAssignment(std::string_view statement) {
  const std::vector<std::string> sides = Extensions_String::Split(statement, '=');
  const std::string name(Trim(sides[0]));
  const std::string_view value = Trim(sides[1]);
  if (Holds(name, ' ')) {
    throw ScriptParseError(Concat(statement, " Line : Variable name cannot have empty space!", Where()));
  }
  if (IsCall(value)) return std::make_unique<FunctionAssignmentStatement>(*this, name, ScanCall(value));
  return std::make_unique<VariableAssignmentStatement>(*this, ScanLiteral(name, value));
}

KervoScriptVariable KervoScriptParser::ScanLiteral(const std::string& name, std::string_view value) const {
  if (value.starts_with('"')) return {name, ParseToString(value)};
  if (value.starts_with("Vector2(")) return {name, ParseToVector2(value, Where())};
  if (Holds(value, '.') || value.ends_with('f') || value.ends_with('F')) return {name, ParseToFloat(value, Where())};
  if (const std::optional<int> number = TryParseInt(value)) return {name, *number};
  try {
    return {name, ParseToEnum<KervoPivot>(value, Where())};
  } catch (const ScriptParseError&) {
    throw ScriptParseError(Concat("Line ", scanning_line_index, " : Variable Value Parse Error, ", value,
                                  " Could not be parsed!", Where()));
  }
}

ParsedFunction KervoScriptParser::ScanCall(std::string_view call) {
  const bool waits = call.starts_with(kYield);
  if (waits) call.remove_prefix(kYield.size());
  const size_t opening = call.find('(');
  if (opening == std::string_view::npos || opening + 1 == call.size()) {
    throw ScriptParseError(Concat("Line ", scanning_line_index, " : \"", call, "\" is no call", Where()));
  }
  const std::string name(Trim(call.substr(0, opening)));
  const std::string_view arguments = call.substr(opening + 1, call.size() - opening - 2);
  return {*this, scanning_line_index, Where(), name, JoinVectors(ScriptSource::SplitArguments(arguments)), waits};
}

std::vector<std::string> KervoScriptParser::JoinVectors(std::vector<std::string> pieces) const {
  std::vector<std::string> arguments;
  for (auto piece = pieces.begin(); piece != pieces.end(); ++piece) {
    std::string& argument = arguments.emplace_back(std::move(*piece));
    if (!argument.starts_with("Vector2")) continue;
    if (++piece == pieces.end()) {
      LogError("Scan Error : Line ", scanning_line_index, " is out of index, Total lines : ", lines.size(), Where());
      throw ScriptParseError(Concat("Line ", scanning_line_index, " : ", argument, " lacks its y", Where()));
    }
    argument += ',' + *piece;
  }
  return arguments;
}

std::string KervoScriptParser::Where() const {
  const ScriptSource::Piece& piece = lines[scanning_line_index];
  return Concat(" (line ", piece.line, ", column ", piece.column, ")");
}
