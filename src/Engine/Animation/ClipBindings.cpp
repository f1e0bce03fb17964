/*
 * Blends the clips of one player into nodes and component fields, and calls the methods that the
 * clips name. Bind turns a clip's tracks into numbers of shared Targets, so that clips which key
 * the same thing meet in one Target. Add and EndLayer then only gather values in memory, and Write
 * puts the outcome into the scene and resets the Targets for the next evaluation. Events go their
 * own way: Pass notes the receivers and CallPassed calls them. Add and Pass need the Bound that
 * Bind gives.
 */
#include "Engine/Animation/ClipBindings.h"

#include <cstring>

#include "Engine/Core/Log.h"
#include "Engine/Core/Running.h"
#include "Engine/Describe/ClassInfo.h"
#include "Engine/Describe/JsonReader.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

using enum Clip::Kind;

const Node* NodeAt(const Node& root, const std::string& path) { return path.empty() ? &root : root.Find(path); }

// Components of a derived class count as well, and the first match in the node's order is taken.
Component* ComponentOf(const Node& node, const ClassInfo& wanted) {
  for (const auto& component : node.Components()) {
    const ClassInfo* info = ClassInfo::Of(*component);
    if (info && info->IsA(wanted)) return component.get();
  }
  return nullptr;
}

// Every component of the node that has the method gets the call.
std::vector<ClipBindings::Receiver> ReceiversOf(const Node& root, const Clip::Call& call) {
  std::vector<ClipBindings::Receiver> receivers;
  const Node* node = NodeAt(root, call.path);
  if (!node) return receivers;
  for (const auto& component : node->Components()) {
    const ClassInfo* info = ClassInfo::Of(*component);
    if (!info) continue;
    // A method that takes as many arguments as the call has is preferred; failing that, one is
    // taken by its name alone.
    const MethodInfo* method = info->FindMethod(call.method, call.arguments.size());
    if (!method) method = info->FindMethod(call.method);
    if (method) receivers.push_back({&call, component.get(), method});
  }
  return receivers;
}

}  // namespace

// Tells only the first thing that is missing, tracks before calls.
std::string ClipBindings::Problem(const Node& root, const Clip& clip) {
  for (const Clip::Track& track : clip.tracks) {
    const Node* node = NodeAt(root, track.path);
    if (node && (!track.owner || ComponentOf(*node, *track.owner))) continue;
    // When there is a node here, the track must have an owner, or the test above would have gone
    // on; so its name can be read.
    return Concat("clip ", clip.name, " finds no ", node ? track.owner->name : "node", " at \"", track.path, "\"");
  }
  for (const Clip::Call& call : clip.calls) {
    if (!ReceiversOf(root, call).empty()) continue;
    return Concat("clip ", clip.name, " finds no method ", call.method, " at \"", call.path, "\"");
  }
  return {};
}

const ClipBindings::Bound& ClipBindings::Bind(Node& root, const Clip& clip) {
  for (const Bound& bound : bounds) {
    if (bound.clip == &clip) return bound;
  }
  if (const std::string problem = Problem(root, clip); !problem.empty()) LogWarning(root.Path(), ": ", problem);
  // The deque keeps earlier elements in place as it grows, so a Bound that was handed out, and the
  // Receivers noted from it, stay good.
  Bound& bound = bounds.emplace_back(Bound{&clip});
  // A missing target is entered as -1 and not skipped, because Add finds a track and its target by
  // the same index.
  for (const Clip::Track& track : clip.tracks) bound.targets.push_back(TargetOf(root, track));
  for (const Clip::Call& call : clip.calls) {
    for (const Receiver& receiver : ReceiversOf(root, call)) bound.receivers.push_back(receiver);
  }
  return bound;
}

int ClipBindings::TargetOf(Node& root, const Clip::Track& track) {
  Target target{.node = track.path.empty() ? &root : root.Find(track.path), .kind = track.kind, .size = track.size};
  if (!target.node) return -1;
  if (track.owner) {
    target.component = ComponentOf(*target.node, *track.owner);
    if (!target.component) return -1;
    target.info = ClassInfo::Of(*target.component)->FindField(track.field);
    target.field = target.info->In(ClassInfo::Whole(*target.component));
  }
  for (int i = 0; i < std::ssize(targets); ++i) {
    const Target& known = targets[i];
    // Position and Offset of one node differ in kind and stay two Targets. Clips that key x and y
    // of one position share a Target and differ only in the bits they set.
    if (known.node.Get() == target.node.Get() && known.kind == target.kind && known.field == target.field) return i;
  }
  // Rest is what stands there at the first binding, and what a number returns to once no clip keys
  // it.
  target.rest = target.below = target.value = target.Get();
  targets.push_back(target);
  return static_cast<int>(targets.size()) - 1;
}

Vec4 ClipBindings::Target::Get() const {
  Vec4 numbers{0};
  switch (kind) {
    case Position: return {node->LocalPosition(), 0};
    case Offset: return {shift, 0};
    case Rotation: {
      // Near 0 rather than near 360, so that a blend with the rest does not go the long way round.
      const Vec3 euler = node->LocalEuler();
      // 350 becomes -10. The limit lies a little above 180, so that rounding does not turn a half
      // turn into -180.
      for (int i = 0; i < 3; ++i) numbers[i] = euler[i] > 180.01f ? euler[i] - 360 : euler[i];
      return numbers;
    }
    case Scale: return {node->LocalScale(), 0};
    case Active: return Vec4(node->IsActiveSelf());
    case Bool: return Vec4(*static_cast<bool*>(field));
    case Int: return Vec4(static_cast<float>(*static_cast<int*>(field)));
    // At most four floats, by the size that the track was given; the numbers beyond it stay 0.
    case Floats: std::memcpy(&numbers, field, size * sizeof(float)); return numbers;
    case Other: return numbers;
  }
  return numbers;
}

void ClipBindings::Target::Set(Vec4 numbers) {
  switch (kind) {
    case Position: return node->SetLocalPosition(numbers);
    // Takes the old shift off and puts the new one on, so that movement from elsewhere survives: a
    // node at 5 with shift 2 that gets shift 3 goes to 6.
    case Offset: return node->SetLocalPosition(node->LocalPosition() - std::exchange(shift, numbers) + Vec3(numbers));
    case Rotation: return Vec2(numbers) == Vec2(0) ? node->SetLocalAngle(numbers.z) : node->SetLocalEuler(numbers);
    case Scale: return node->SetLocalScale(numbers);
    case Active: return node->SetActive(numbers.x >= 0.5f);
    case Bool: {
      // A component's own switch is a described field, too, but has hooks to run.
      const bool on = numbers.x >= 0.5f;
      if (info->name == "enabled") return component->SetEnabled(on);
      *static_cast<bool*>(field) = on;
      break;
    }
    // Rounds to the nearest, so a blend that reaches 2.6 gives 3.
    case Int: *static_cast<int*>(field) = static_cast<int>(std::lround(numbers.x)); break;
    case Floats: std::memcpy(field, &numbers, size * sizeof(float)); break;
    case Other: {
      JsonReader reader;
      info->ops->read(field, *chosen, reader);
    }
  }
  // Only fields of a component get here; the kinds that belong to the node have returned above,
  // and they have no component.
  component->FieldsChanged();
}

// What is added is the way from the layers below, so that two clips of one layer share it by their weights.
void ClipBindings::Add(const Bound& bound, float time, float weight) {
  // Written this way round so that a weight that is not a number is turned away, too.
  if (!(weight > 0)) return;
  const Clip& clip = *bound.clip;
  time = time > 0 ? std::min(time, clip.length) : 0;
  for (size_t i = 0; i < clip.tracks.size(); ++i) {
    if (bound.targets[i] < 0) continue;
    const Clip::Track& track = clip.tracks[i];
    Target& target = targets[bound.targets[i]];
    if (track.kind == Other) {
      // Such a value cannot be mixed, so a clip needs at least half the weight to set it, and the
      // last that has it wins.
      if (weight >= 0.5f) target.wanted = &Switched(track.switches, time, clip.loops);
      continue;
    }
    const Vec4 numbers = track.numbers.At(time);
    for (int n = 0; n < track.count; ++n) {
      const int axis = track.first + n;
      // Over a value of 10 from below, a clip at 20 with weight 0.25 adds 2.5 and one at 30 with
      // weight 0.75 adds 15, which makes 27.5 in either order. A full weight replaces whatever was
      // there.
      target.value[axis] = weight >= 1 ? numbers[n] : target.value[axis] + (numbers[n] - target.below[axis]) * weight;
      target.keyed |= 1 << axis;
    }
  }
}

// From here on the next layer measures its differences from what this one has reached.
void ClipBindings::EndLayer() {
  for (Target& target : targets) target.below = target.value;
}

// Switching a node runs hooks, which may play on this very player. So all targets are made ready for the next
// evaluation before the first is written.
void ClipBindings::Write() {
  for (Target& target : targets) {
    // Numbers keyed last time are included, so one that was let go is written once more, now with
    // its rest value, and then left to others. Bits are added and not replaced, because a Write
    // from within a hook may come before the outer one has finished.
    target.unwritten |= target.keyed | target.keyedBefore;
    target.keyedBefore = std::exchange(target.keyed, 0);
    target.result = std::exchange(target.value, target.rest);
    target.below = target.rest;
    // A switching field sets no keyed bits; it is written only when its key changes. With no key
    // wanted, it keeps the last value.
    if (target.wanted != target.chosen) target.unwritten = target.wanted != nullptr;
    target.chosen = std::exchange(target.wanted, nullptr);
  }
  // By index, because a hook may bind another clip and lengthen the deque, which would spoil an
  // iterator but not the reference below.
  for (size_t i = 0; i < targets.size(); ++i) {
    Target& target = targets[i];
    // Cleared before the write, so that a Write from within a hook does not do this target again.
    const int axes = std::exchange(target.unwritten, 0);
    // Node or component may have been destroyed since the binding, and the field pointer would
    // then lead into a dead object.
    if (!axes || !target.node || (target.field && !target.component)) continue;
    const Vec4 now = target.Get();
    Vec4 next = now;
    for (int axis = 0; axis < target.size; ++axis) {
      if (axes & 1 << axis) next[axis] = target.result[axis];
    }
    // An unchanged value is not set again, which spares its hooks. Get gives only zeros for Other,
    // so there a comparison would show nothing.
    if (next != now || target.kind == Other) target.Set(next);
  }
}

void ClipBindings::Pass(const Bound& bound, float from, float to) {
  for (const Receiver& receiver : bound.receivers) {
    // An event on the border of two steps counts once: at 0.5 it belongs to the step from 0 to 0.5
    // and not to the one from 0.5 to 1.
    if (receiver.call->time > from && receiver.call->time <= to) passed.push_back(&receiver);
  }
}

void ClipBindings::CallPassed() {
  // A call from within a called method returns at once. What it noted is at the end of the list,
  // and the outer loop gets there because it asks for the size each time.
  if (std::exchange(calling, true)) return;
  for (size_t i = 0; i < passed.size(); ++i) {
    const Receiver& receiver = *passed[i];
    Component* component = receiver.component;
    // An earlier call may have destroyed this component.
    if (!component) continue;
    const Running running(component->GetLifetime());
    try {
      MethodInfo::Result result = receiver.method->Call(ClassInfo::Whole(*component), receiver.call->arguments);
      if (receiver.method->returns == MethodInfo::Returns::Routine) component->StartRoutine(std::move(result.routine));
    } catch (...) {
      LogException(receiver.call->method);
    }
  }
  passed.clear();
  calling = false;
}

}  // namespace engine
