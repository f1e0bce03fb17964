/*
 * Runs scripts in routines and keeps a table of those still going, keyed by a random id.
 * StartScript parses the whole text, registers the runner and starts Run, which executes plain
 * statements back to back and awaits a routine or starts it alongside. A script that ends or
 * throws leaves through its callback, a stopped one silently.
 */
#include "Utilities/Script/KervoScriptRunnerBehaviour.h"

#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"

using ScriptRunner = KervoScriptRunnerBehaviour::ScriptRunner;

namespace {

// Only each x is replaced; the fixed 4 and 8 mark a version 4 UUID of the standard variant.
std::string NewGuid() {
  std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
  for (char& digit : guid) {
    if (digit == 'x') digit = "0123456789abcdef"[engine::Random::Range(0, 16)];
  }
  return guid;
}

}  // namespace

ScriptRunner::ScriptRunner(engine::Component& host, std::string_view text, OnFinished onScriptFinished,
                           const std::vector<KervoScriptVariable>& predefinedVariables)
    : scriptParser(host, text, predefinedVariables), guid(NewGuid()), onScriptFinished(std::move(onScriptFinished)) {}

void ScriptRunner::StartScriptCoroutine() {
  if (scriptCoroutine.IsRunning()) {
    engine::LogWarning("Another Script is already running! Forcing Stop and starting new one!");
    StopScriptCoroutine();
  }
  scriptCoroutine = StoppableCoroutine(*scriptParser.parent, Run(shared_from_this()));
}

engine::Routine ScriptRunner::Run(std::shared_ptr<ScriptRunner> self) {
  // A copy of this run's own handle: a restart overwrites scriptCoroutine, and the old run must
  // still see that it was stopped.
  const StoppableCoroutine own = self->scriptCoroutine;
  KervoScriptParser& parser = self->scriptParser;
  size_t index = 0;
  try {
    for (; own.IsRunning() && index < parser.statements.size(); ++index) {
      Statement& statement = *parser.statements[index];
      if (!statement.shouldRunCoroutine()) {
        statement.RunStmtAction();
        continue;
      }
      engine::Routine routine = statement.CoroutineFunction()->InvokeFunction().routine;
      if (statement.shouldYield()) {
        co_await routine;
      } else if (own.IsRunning()) {
        // The call itself may have stopped this script, and then its routine is not started.
        parser.parent->StartRoutine(std::move(routine));
      }
    }
  } catch (...) {
    // index moves on only after a statement has finished, so here it still names the one that
    // threw, counted from 0.
    engine::LogException(engine::Concat("Script statement ", index, ", ", parser.statements[index]->ToString()));
  }
  if (own.IsRunning() && self->onScriptFinished) self->onScriptFinished(self->guid);
}

void KervoScriptRunnerBehaviour::Describe(engine::Class<KervoScriptRunnerBehaviour>& c) { c.Base<Component>(); }

void KervoScriptRunnerBehaviour::Disabled() {
  for (const auto& [guid, runner] : std::exchange(scriptRunners, {})) runner->StopScriptCoroutine();
}

std::string KervoScriptRunnerBehaviour::StartScript(std::string_view story_text, OnFinished onScriptFinished,
                                                    const std::vector<KervoScriptVariable>& predefinedVariables) {
  const auto finish = [this, callback = std::move(onScriptFinished)](const std::string& guid) {
    // The runner is still registered during the callback. Erasing it afterwards leaves guid valid,
    // because Run still holds the runner that owns it.
    if (callback) callback(guid);
    scriptRunners.erase(guid);
  };
  // A parse error leaves here before anything is registered.
  const auto runner = std::make_shared<ScriptRunner>(*this, story_text, finish, predefinedVariables);
  scriptRunners.emplace(runner->guid, runner);
  runner->StartScriptCoroutine();
  return runner->guid;
}

bool KervoScriptRunnerBehaviour::StopScript(std::string_view guid) {
  const auto found = scriptRunners.find(guid);
  if (found == scriptRunners.end()) return false;
  const std::shared_ptr<ScriptRunner> runner = found->second;
  scriptRunners.erase(found);
  runner->StopScriptCoroutine();
  return true;
}
