#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Animation/ClipBindings.h"
#include "Engine/Tree/Component.h"

namespace engine {

// Plays clips by states: code sets parameters, the controller says what follows from them. It starts anew, with its
// parameters as declared, whenever it has been disabled. An unknown parameter or state is a log line.
class Animator : public Component {
 public:
  static void Describe(Class<Animator>& c);

  const AnimatorController* Controller() const { return controller; }
  void SetController(const AnimatorController* value);
  std::span<const AnimatorController::Parameter> Parameters() const;

  // A trigger stays set until a transition takes it or it is reset.
  void SetTrigger(std::string_view name) { SetNumber(name, 1); }
  void ResetTrigger(std::string_view name) { SetNumber(name, 0); }
  void SetBool(std::string_view name, bool value) { SetNumber(name, value); }
  void SetNumber(std::string_view name, float value);
  // For a bool, and for whether a trigger is still pending.
  bool IsSet(std::string_view name) { return Number(name) != 0; }
  float Number(std::string_view name);

  // -1 when there is none of that name.
  int LayerNumber(std::string_view name) const;
  void SetLayerWeight(int layer, float weight);
  // Empty for a layer that does not exist.
  std::string_view StateName(int layer = 0);
  // In lengths of the state's clip; it goes on counting past 1.
  float StateProgress(int layer = 0);
  // Goes to the state at once, whatever the transitions say.
  void Play(std::string_view state);

  // Takes the open transitions, moves time on, writes the pose and calls the events. 0 does all but move time.
  void Advance(float seconds);
  // Back to the first states and the declared parameters.
  void Rebind();

  void Enabled() override;
  void Animate() override;
  void Disabled() override { Rebind(); }

  float speed = 1;
  bool byHand = false;  // its owner calls Advance; otherwise it follows the frame time

 private:
  struct Playing {
    int state = 0;
    const ClipBindings::Bound* bound = nullptr;
    double time = 0;
    bool begun = false;
  };
  struct Layer {
    Playing now, before;
    float weight = 1, blend = 0, blendLeft = 0;
  };
  struct Parameter {
    float value = 0;
    int takenBy = -1;  // the last layer that took this trigger in the running step
  };

  std::string Problem() const;
  bool Prepare();
  bool HasLayer(int layer);
  Parameter* Find(std::string_view name);
  const AnimatorController::State& StateOf(int layer, const Playing& playing) const;
  bool Holds(const AnimatorController::Transition& transition, int layer) const;
  void Enter(int layer, int state, float blend);
  void Take(const AnimatorController::Transition& transition, int layer);
  void AdvanceLayer(int layer, float seconds);
  void RunTo(int layer, double time, float seconds);
  void Pose();

  const AnimatorController* controller = nullptr;
  std::vector<Layer> layers;
  std::vector<Parameter> parameters;
  ClipBindings bindings;
};

}  // namespace engine
