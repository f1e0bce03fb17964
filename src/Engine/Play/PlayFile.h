#pragma once

#include <span>
#include <string>

#include "Engine/Play/Launch.h"
#include "Engine/Play/Script.h"

namespace engine {

// A script on disk, played against the whole program. It adds the commands that concern the process: "kill",
// "restart", and "allow" for an error that the game is expected to log.
class PlayFile {
 public:
  // Throws PlayFailure when the file is missing or does not parse.
  explicit PlayFile(std::string path);

  // False after a failed line, which has been reported with its reason and a last picture.
  bool Run(const Program& program, Switches switches) const;

  const std::string path, folder;
  const Script script;

 private:
  using Lines = std::span<const ScriptLine>;
  bool RunInOwnProcess(const Program& program, const Switches& switches, Lines lines) const;
  bool RunOneLife(const Program& program, const Switches& switches, Lines lines) const;
};

}  // namespace engine
