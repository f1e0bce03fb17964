#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Engine/Tree/Component.h"
#include "Utilities/Script/ScriptLiterals.h"
#include "Utilities/Script/ScriptSource.h"
#include "Utilities/Script/Statement.h"

// Reads one script (docs/scripts.md) into statements that are bound to a host's described methods. Small mistakes are
// logged and the script still runs; others throw ScriptParseError. Every message ends in the line and column of its
// statement. The language has no nesting, so reading it never recurses.
class KervoScriptParser : public ScriptLiterals {
 public:
  static constexpr size_t kMaxScriptBytes = 1 << 20;

  KervoScriptParser(engine::Component& parent, std::string_view story_text,
                    const std::vector<KervoScriptVariable>& predefinedVariables = {});
  KervoScriptParser(const KervoScriptParser&) = delete;
  KervoScriptParser& operator=(const KervoScriptParser&) = delete;

  // Replaces the script; after a failure there are no statements.
  void Load(std::string_view text, const std::vector<KervoScriptVariable>& predefinedVariables = {});
  void PrintParsedLines() const;

  engine::Ref<engine::Component> parent;
  engine::NameMap<KervoScriptVariable> variables;
  std::vector<std::unique_ptr<Statement>> statements;

 private:
  std::unique_ptr<Statement> ScanAssignment(std::string_view statement);
  KervoScriptVariable ScanLiteral(const std::string& name, std::string_view value) const;
  ParsedFunction ScanCall(std::string_view call);
  std::vector<std::string> JoinVectors(std::vector<std::string> pieces) const;
  std::string Where() const;

  std::vector<ScriptSource::Piece> lines;
  int scanning_line_index = 0;  // Counts statements, not lines of the file.
};
