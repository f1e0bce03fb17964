/*
 * Plays an AnimatorController as one state machine for each layer, all sharing one set of
 * parameters. Advance takes every layer through its open transitions, noting the clip events it
 * passes, then clears the used triggers, writes one blended pose and calls the events last. By
 * then no layer is being stepped, so an event may change the animator. The controller is only
 * read; the running state is built by Prepare on first need and dropped by Rebind.
 */
#include "Engine/Animation/Animator.h"

#include "Engine/Core/Time.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Tree/Node.h"

namespace engine {
namespace {

using Transition = AnimatorController::Transition;
using Kind = AnimatorController::Parameter::Kind;

// Ends the step of states that hand over to one another without taking any time.
constexpr int kMostTransitionsAStep = 16;
// Bounds the event passes for a tiny loop in a long step: a clip of 0.01 s in a step of 1 s would
// need about 100. The time itself still moves the whole way.
constexpr int kMostCyclesAStep = 64;

}  // namespace

REGISTER_CLASS(Animator);
void Animator::Describe(Class<Animator>& c) {
  c.Base<Component>();
  MEMBERS(controller, speed, byHand, SetTrigger, SetBool);
  c.Validate(&Animator::Problem);
}

std::string Animator::Problem() const {
  if (!controller) return {};
  for (const AnimatorController::Layer& layer : controller->layers) {
    for (const AnimatorController::State& state : layer.states) {
      std::string problem = state.clip ? ClipBindings::Problem(GetNode(), *state.clip) : "";
      if (!problem.empty()) return problem;
    }
  }
  return {};
}

void Animator::SetController(const AnimatorController* value) {
  controller = value;
  // States and parameters are held as numbers into the old controller, so they cannot be kept.
  Rebind();
}

std::span<const AnimatorController::Parameter> Animator::Parameters() const {
  if (!controller) return {};
  return controller->parameters;
}

void Animator::Rebind() {
  layers.clear();
  parameters.clear();
}

bool Animator::Prepare() {
  // Filled layers are the sign of being prepared, so Rebind has to empty both lists together. A
  // controller without layers is never ready.
  if (!layers.empty()) return true;
  if (!controller || controller->layers.empty()) return false;
  for (const AnimatorController::Parameter& parameter : Parameters()) parameters.push_back({parameter.start});
  for (const AnimatorController::Layer& layer : controller->layers) {
    layers.push_back({.weight = layer.weight});
    // Every layer starts in its first state, without a blend.
    Enter(static_cast<int>(layers.size()) - 1, 0, 0);
  }
  return true;
}

// The pointer is good only until the next Rebind.
Animator::Parameter* Animator::Find(std::string_view name) {
  if (!Prepare()) return nullptr;
  const int number = controller->ParameterNumber(name);
  if (number < 0) LogWarning(GetNode().Path(), ": the animator has no parameter \"", name, "\"");
  return number < 0 ? nullptr : &parameters[number];
}

void Animator::SetNumber(std::string_view name, float value) {
  if (Parameter* parameter = Find(name)) parameter->value = value;
}

float Animator::Number(std::string_view name) {
  const Parameter* parameter = Find(name);
  return parameter ? parameter->value : 0;
}

int Animator::LayerNumber(std::string_view name) const {
  for (int i = 0; controller && i < std::ssize(controller->layers); ++i) {
    if (controller->layers[i].name == name) return i;
  }
  return -1;
}

// Prepares as well, so layers can be asked about before the first step.
bool Animator::HasLayer(int layer) { return Prepare() && layer >= 0 && layer < std::ssize(layers); }

void Animator::SetLayerWeight(int layer, float weight) {
  if (HasLayer(layer)) layers[layer].weight = Clamp01(weight);
}

const AnimatorController::State& Animator::StateOf(int layer, const Playing& playing) const {
  return controller->layers[layer].states[playing.state];
}

std::string_view Animator::StateName(int layer) {
  return HasLayer(layer) ? std::string_view(StateOf(layer, layers[layer].now).name) : std::string_view();
}

float Animator::StateProgress(int layer) {
  if (!HasLayer(layer) || !layers[layer].now.bound) return 0;
  // 3 s into a clip of 2 s gives 1.5.
  return static_cast<float>(layers[layer].now.time / layers[layer].now.bound->clip->length);
}

void Animator::Play(std::string_view name) {
  for (int layer = 0; HasLayer(layer); ++layer) {
    const auto& states = controller->layers[layer].states;
    for (int state = 0; state < std::ssize(states); ++state) {
      // Only the first layer that has such a state changes. A state that is already playing starts
      // over.
      if (states[state].name == name) return Enter(layer, state, 0);
    }
  }
  LogWarning(GetNode().Path(), ": the animator has no state \"", name, "\"");
}

void Animator::Enter(int number, int state, float blend) {
  Layer& layer = layers[number];
  // The new Playing starts at time 0 and not yet begun. Entering during a fade drops the state
  // that was still fading out.
  layer.before = std::exchange(layer.now, {state});
  layer.blend = layer.blendLeft = blend;
  // The address is kept, so what Bind returns has to stay put while further clips are bound. A
  // state without a clip stays unbound and adds nothing to the pose.
  if (const Clip* clip = StateOf(number, layer.now).clip) layer.now.bound = &bindings.Bind(GetNode(), *clip);
}

bool Animator::Holds(const Transition& transition, int layer) const {
  const int state = layers[layer].now.state;
  if (transition.from != state && transition.from != Transition::kAny) return false;
  bool triggered = false;
  for (const AnimatorController::Condition& condition : transition.conditions) {
    using enum AnimatorController::Condition::Test;
    const auto [value, takenBy] = parameters[condition.parameter];
    // The last arm serves both Equal and NotEqual: for "!= 2" and a value of 2 it compares true
    // with false, so the condition fails.
    const bool holds = condition.test == Above   ? value > condition.number
                       : condition.test == Below ? value < condition.number
                                                 : (value == condition.number) == (condition.test == Equal);
    // A trigger that this layer has taken in the running step counts as used here, while later
    // layers still see it.
    if (!holds || takenBy == layer) return false;
    triggered |= Parameters()[condition.parameter].kind == Kind::Trigger;
  }
  // From anywhere only a trigger starts the present state anew; a bool would do so in every frame.
  return triggered || transition.from == state || transition.to != state;
}

void Animator::Take(const Transition& transition, int layer) {
  for (const AnimatorController::Condition& condition : transition.conditions) {
    // One number is enough, as Advance finishes a layer before it turns to the next.
    if (Parameters()[condition.parameter].kind == Kind::Trigger) parameters[condition.parameter].takenBy = layer;
  }
  Enter(layer, transition.to, transition.blend);
}

// Runs up to the nearest transition that opens within the step, takes it, and goes on with the rest of the step.
void Animator::AdvanceLayer(int layer, float seconds) {
  // When the limit is reached, the rest of the step is dropped.
  for (int taken = 0; taken < kMostTransitionsAStep; ++taken) {
    const Playing& now = layers[layer].now;
    const AnimatorController::State& state = StateOf(layer, now);
    const Transition* next = nullptr;
    float wait = seconds;
    double due = now.time;
    for (const Transition& transition : controller->layers[layer].transitions) {
      if (!Holds(transition, layer)) continue;
      // The moment in clip time at which the transition opens. With a clip of 2 s, after 1 and the
      // time at 1.5, that is 2; a moment already past gives the present time, as does a state
      // without a clip.
      const double at =
          std::max<double>(now.time, transition.after.value_or(0) * (state.clip ? state.clip->length : 0));
      // Turns clip time into step time: 0.5 s of clip takes 0.25 s at speed 2. The lower bound
      // makes a speed of 0 a huge wait instead of a division by zero.
      const float until = at == now.time ? 0 : static_cast<float>((at - now.time) / std::max(state.speed, 1e-9f));
      // The first candidate may open exactly at the end of the step; a later one has to be
      // strictly sooner, so a tie goes to the one listed first.
      if (next ? until >= wait : until > wait) continue;
      next = &transition;
      wait = until;
      // Kept as clip time, so the state stops exactly at the opening rather than at a value
      // rounded through wait.
      due = at;
    }
    // A negative speed holds the state still; clips do not run backwards.
    if (!next) return RunTo(layer, now.time + seconds * std::max(state.speed, 0.0f), seconds);
    // A state that is left at once was never played, so it calls nothing.
    if (next->after) RunTo(layer, due, wait);
    seconds -= wait;
    Take(*next, layer);
  }
}

void Animator::RunTo(int number, double time, float seconds) {
  Layer& layer = layers[number];
  if (layer.blendLeft > 0) {
    // The state that fades out keeps moving at its own speed, but its events are not called.
    layer.blendLeft -= seconds;
    layer.before.time += seconds * StateOf(number, layer.before).speed;
  }
  Playing& now = layer.now;
  const double from = std::exchange(now.time, time);
  const bool begun = std::exchange(now.begun, true);
  // A state whose time comes from a parameter has no steady run, so it passes no events.
  if (!now.bound || now.bound->receivers.empty() || StateOf(number, now).timeParameter >= 0) return;

  const Clip& clip = *now.bound->clip;
  // For a loop of 2 s going from 3.5 to 6.5, the cycle starts at 2 and the first pass covers 1.5
  // to 4.5. The loop below adds passes up to 2.5 and 0.5 for the cycles that start at 4 and 6.
  double cycle = clip.loops ? std::floor(from / clip.length) * clip.length : 0;
  // Starting from -1 on the first run brings in events that sit at time 0.
  bindings.Pass(*now.bound, begun ? static_cast<float>(from - cycle) : -1, static_cast<float>(time - cycle));
  for (int i = 0; clip.loops && i < kMostCyclesAStep && (cycle += clip.length) <= time; ++i) {
    bindings.Pass(*now.bound, -1, static_cast<float>(time - cycle));
  }
}

void Animator::Pose() {
  for (int number = 0; number < std::ssize(layers); ++number) {
    const Layer& layer = layers[number];
    const auto add = [&](const Playing& playing, float share) {
      if (!playing.bound) return;
      const Clip& clip = *playing.bound->clip;
      const int driver = StateOf(number, playing).timeParameter;
      const double time = driver >= 0 ? parameters[driver].value : playing.time;
      bindings.Add(*playing.bound, static_cast<float>(clip.loops ? std::fmod(time, clip.length) : time),
                   share * layer.weight);
    };
    // With a blend of 0.4 s and 0.1 s left, the old state has a share of 0.25 and the new one
    // 0.75. The test also avoids dividing by a blend of 0.
    const float left = layer.blendLeft > 0 ? layer.blendLeft / layer.blend : 0;
    add(layer.before, left);
    add(layer.now, 1 - left);
    bindings.EndLayer();
  }
  bindings.Write();
}

void Animator::Advance(float seconds) {
  if (!Prepare()) return;
  // Written as a comparison so that a negative product, and NaN too, becomes 0.
  seconds = seconds * speed > 0 ? seconds * speed : 0;
  for (int layer = 0; layer < std::ssize(layers); ++layer) AdvanceLayer(layer, seconds);
  // Only now, so that one trigger reaches every layer.
  for (Parameter& parameter : parameters) {
    // Resets the value as well as the mark. Triggers that no layer took stay set for later steps.
    if (parameter.takenBy >= 0) parameter = {};
  }
  Pose();
  bindings.CallPassed();
}

// Something that is shown late in a frame would otherwise be drawn once as its template has it.
void Animator::Enabled() {
  // Poses only: no time passes, no transition is taken and no event is called.
  if (Prepare()) Pose();
}

void Animator::Animate() {
  if (!byHand) Advance(Time::Delta());
}

}  // namespace engine
