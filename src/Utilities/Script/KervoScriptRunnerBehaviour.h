#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Utilities/Script/KervoScriptParser.h"
#include "Utilities/Script/StoppableCoroutine.h"

// Runs scripts against itself, any number at once, each with its own variables. The commands of a script are the
// methods in the subclass's Describe, so the subclass must be registered. Disabling ends every script without its
// callback.
class KervoScriptRunnerBehaviour : public engine::Component {
 public:
  using OnFinished = std::function<void(const std::string& guid)>;

  // One started script. Its routine shares it, because a command may stop the very script that called it.
  class ScriptRunner : public std::enable_shared_from_this<ScriptRunner> {
   public:
    ScriptRunner(engine::Component& host, std::string_view text, OnFinished onScriptFinished,
                 const std::vector<KervoScriptVariable>& predefinedVariables);

    void StartScriptCoroutine();
    // The runner stays registered.
    void StopScriptCoroutine() { scriptCoroutine.Stop(); }

    KervoScriptParser scriptParser;
    const std::string guid;

   private:
    static engine::Routine Run(std::shared_ptr<ScriptRunner> self);

    StoppableCoroutine scriptCoroutine;
    OnFinished onScriptFinished;
  };

  static void Describe(engine::Class<KervoScriptRunnerBehaviour>& c);
  void Created() override { scriptRunners.clear(); }
  void Disabled() override;

  // Answers the script's id; its first statements run in the next frame. Throws ScriptParseError. A command that
  // throws is logged and ends the script through the callback, so that no story waits for ever.
  std::string StartScript(std::string_view story_text, OnFinished onScriptFinished = {},
                          const std::vector<KervoScriptVariable>& predefinedVariables = {});
  // Without the callback. Routines that the script started without `yield` go on. False for an unknown id.
  bool StopScript(std::string_view guid);

 protected:
  engine::NameMap<std::shared_ptr<ScriptRunner>> scriptRunners;
};
