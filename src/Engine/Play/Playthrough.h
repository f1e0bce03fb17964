#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Play/Script.h"
#include "Engine/Play/SteppedTime.h"

namespace engine {

class Curiosity;
class Node;
struct Picture;

// A player without hands: steps whatever is in the world at a fixed pace and carries out the commands of
// docs/playing.md. A play file drives one, and so can a test. A command that fails throws PlayFailure.
class Playthrough {
 public:
  // One or more lines of a script.
  void Do(std::string_view lines);
  void Do(const ScriptLine& line);

  void StepFrames(int count);
  // Steps until the test holds; false after `seconds` of game time without.
  bool StepUntil(const std::function<bool()>& test, float seconds = kPatienceSeconds);
  // What the screen shows now, as <name>.png among the shots. Returns the file.
  std::string SaveShot(std::string_view name);

  // Whether the command leaves the game alone, and so may come before it has started.
  static bool IsPreparation(const ScriptLine& line);

  static constexpr float kPatienceSeconds = 30;

  SteppedTime time;
  std::string shotsFolder = "shots";
  std::string scriptFolder = ".";  // From where the script's files count.
  // The longest that one frame took, by the wall's clock, and which it was.
  double longestFrameSeconds = 0;
  int64_t longestFrame = 0;

 private:
  using Words = std::span<const ScriptWord>;
  struct Command;
  static const Command* CommandNamed(std::string_view name);

  void Wait(Words words);
  void Until(Words words);
  void Gone(Words words);
  void Absent(Words words);
  void Expect(Words words);
  void Remember(Words words);
  void Unchanged(Words words);
  void Tap(Words words);
  void Follow(Words words);
  void Hold(Words words);
  void Drag(Words words);
  void Wheel(Words words);
  void Fidget(Words words);
  void Type(Words words);
  void Back(Words words);
  void PressKey(Words words);
  void Shot(Words words);
  void Strip(Words words);
  void Shapes(Words words);
  void Drawing(Words words);
  void Tree(Words words);
  void MoveClock(Words words);
  void Pause(Words words);
  void Resume(Words words);
  void Close(Words words);
  void Ended(Words words);
  void Write(Words words);
  void Append(Words words);
  void Copy(Words words);
  void Stored(Words words);

  std::string Save(const Picture& picture, std::string_view name) const;
  Node& AwaitVisible(const ScriptWord& target);
  Vec2 Aim(const ScriptWord& target);
  void Press(Vec2 from, Vec2 to, int frames);
  void FidgetOnce(Curiosity& curiosity, const Node* thing);

  bool drawsFrames = false;
};

}  // namespace engine
