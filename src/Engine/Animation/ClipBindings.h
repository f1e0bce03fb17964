#pragma once

#include <deque>
#include <string>
#include <vector>

#include "Engine/Animation/Clip.h"

namespace engine {

class Component;
class Node;
struct FieldInfo;
struct MethodInfo;

// Ties the clips of one player to the nodes, fields and methods below it. Each is looked up once, when a clip is first
// played. A number that no playing clip keys any more goes back to what it was before the first one did.
class ClipBindings {
 public:
  struct Receiver {
    const Clip::Call* call;
    Ref<Component> component;
    const MethodInfo* method;
  };
  struct Bound {
    const Clip* clip = nullptr;
    std::vector<int> targets;  // by track; -1 where there is none
    std::vector<Receiver> receivers;
  };

  // What the clip names below `root` and is not there: empty when all is well.
  static std::string Problem(const Node& root, const Clip& clip);

  // Logs the Problem, once; the rest of the clip still plays. The result lives as long as this.
  const Bound& Bind(Node& root, const Clip& clip);

  // One evaluation: for each layer from the bottom its Add calls and EndLayer, then Write.
  void Add(const Bound& bound, float time, float weight);
  void EndLayer();
  void Write();

  // Notes the events after `from` up to and with `to`. A start, whose event at 0 counts, is a negative `from`.
  void Pass(const Bound& bound, float from, float to);
  // Calls what was noted. The methods may play and evaluate again.
  void CallPassed();

 private:
  struct Target {
    Ref<Node> node;
    Ref<Component> component;
    void* field = nullptr;
    const FieldInfo* info = nullptr;
    Clip::Kind kind = Clip::Kind::Other;
    int size = 0;
    Vec4 rest{}, below{}, value{}, result{};
    Vec3 shift{};                                     // by how much an Offset has moved the node
    int keyed = 0, keyedBefore = 0, unwritten = 0;    // a bit for each number
    const Json *wanted = nullptr, *chosen = nullptr;  // the key of a field that switches

    Vec4 Get() const;
    void Set(Vec4 numbers);
  };

  int TargetOf(Node& root, const Clip::Track& track);

  std::deque<Bound> bounds;
  std::deque<Target> targets;  // they stay in place when a hook binds another clip
  std::vector<const Receiver*> passed;
  bool calling = false;
};

}  // namespace engine
