#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Utilities/StateMachine/State.h"

// The triggers that one state permits, and the states that they lead to.
class TransitCondition {
 public:
  // Throws std::invalid_argument for a trigger that is already permitted.
  TransitCondition& Permit(std::string triggerName, std::string transitState);
  bool IsPermittedTrigger(std::string_view triggerName) const { return GetNextStateName(triggerName) != nullptr; }
  const std::string* GetNextStateName(std::string_view triggerName) const;

 private:
  std::vector<std::pair<std::string, std::string>> triggerStatePair;
};

// Named states joined by named triggers; an actor's control builds one and updates it each fight frame. A request is
// checked when it is made and applied in the next Update, where the last accepted one wins, so a state's hook never
// runs inside another's. The machine owns its states and its listener. Mistakes are logged and change nothing.
class StateMachine final : public IStateMachine {
 public:
  // States that ask for a transition without end would freeze the game; what is left waits for the next Update.
  static constexpr int kMaxTransitionsPerUpdate = 64;

  explicit StateMachine(std::unique_ptr<ITransitListener> listener = std::make_unique<TransitListener>());
  StateMachine(const StateMachine&) = delete;
  StateMachine& operator=(const StateMachine&) = delete;

  // machine.Configure(std::make_shared<Sleep>(actor))->Permit("Wake", "Awake").Permit("Die", "Dying");
  TransitCondition* Configure(std::shared_ptr<IState> state);
  void Start(std::string_view startStateName);
  void Update(float deltaTime);

  bool Transit(std::string_view trigger) { return TransitWithParams(trigger, {}); }
  bool TransitWithParams(std::string_view trigger, TransitParameters args);

  bool HasState(std::string_view stateName) const { return Find(stateName) != nullptr; }
  bool CanTransit(std::string_view trigger) override;
  std::string_view PeekTransit(std::string_view trigger) override;

  bool IsRunning() const { return running; }
  IState* CurrentState() const { return current ? current->state.get() : nullptr; }
  IState* StateBefore() const { return before; }

 private:
  struct Configured {
    std::shared_ptr<IState> state;
    TransitCondition condition;
  };

  Configured* Find(std::string_view stateName) const;
  bool HasTransit(std::string_view trigger) const;
  void SetState(Configured& next);
  void TryTransition();

  std::unique_ptr<ITransitListener> transitListener;
  std::vector<std::unique_ptr<Configured>> states;
  Configured* current = nullptr;
  IState* before = nullptr;
  bool running = false;
};
