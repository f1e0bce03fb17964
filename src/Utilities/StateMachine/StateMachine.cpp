/*
 * Moves between named states in two steps. A trigger is checked against the current state and kept
 * by the listener as a pending request; Update then applies it by leaving the old state, entering
 * the new one and updating it. A state can therefore ask to leave in the middle of its own hook.
 * States are configured first and Start enters one of them; before that, triggers are refused and
 * Update does nothing.
 */
#include "Utilities/StateMachine/StateMachine.h"

#include <stdexcept>

#include "Engine/Core/Log.h"

using engine::LogError;

bool TransitListener::TrySetNextTransit(std::string_view stateFrom, std::string_view trigger,
                                        TransitParameters parameters) {
  // CanTransit judges by the machine's current state, not by stateFrom; TryTransition compares the
  // two later. Initialize must have run before this.
  if (!stateMachine->CanTransit(trigger)) return false;
  // A newer request replaces one still pending, while a refused one leaves it alone.
  transitInfo = TransitInfo{std::string(stateFrom), std::string(trigger), std::move(parameters)};
  return true;
}

TransitCondition& TransitCondition::Permit(std::string triggerName, std::string transitState) {
  if (IsPermittedTrigger(triggerName)) throw std::invalid_argument("Trigger " + triggerName + " is already permitted");
  triggerStatePair.emplace_back(std::move(triggerName), std::move(transitState));
  return *this;
}

const std::string* TransitCondition::GetNextStateName(std::string_view triggerName) const {
  for (const auto& [trigger, state] : triggerStatePair) {
    if (trigger == triggerName) return &state;
  }
  return nullptr;
}

StateMachine::StateMachine(std::unique_ptr<ITransitListener> listener) : transitListener(std::move(listener)) {
  transitListener->Initialize(*this);
}

TransitCondition* StateMachine::Configure(std::shared_ptr<IState> state) {
  if (!state) {
    LogError("Invalid State(null)!");
    return nullptr;
  }
  for (const auto& configured : states) {
    // Compares objects, not names: of two states with the same name, Find answers the one
    // configured first.
    if (configured->state != state) continue;
    LogError("State ", state->Name(), " already configured!");
    return nullptr;
  }
  state->SetTransitListener(*transitListener);
  // Each entry has its own allocation, so this pointer and current stay valid as more states are
  // added.
  return &states.emplace_back(std::make_unique<Configured>(Configured{std::move(state)}))->condition;
}

void StateMachine::Start(std::string_view startStateName) {
  if (current) return LogError("Statemachine already initialized!");
  Configured* first = Find(startStateName);
  if (!first) return LogError("Invalid State(null)!");
  SetState(*first);
  running = true;
}

void StateMachine::Update(float deltaTime) {
  if (!current) return;
  if (transitListener->IsEmpty()) return current->state->OnUpdateState(deltaTime);

  for (int applied = 0; !transitListener->IsEmpty(); ++applied) {
    // The new state is updated in the same call and may ask for another transition at once, as
    // when two states keep triggering each other. At the limit the request stays pending for the
    // next Update.
    if (applied == kMaxTransitionsPerUpdate) {
      return LogError("State ", current->state->Name(), " is part of a chain of transitions that does not end.");
    }
    TryTransition();
    current->state->OnUpdateState(deltaTime);
  }
}

bool StateMachine::TransitWithParams(std::string_view trigger, TransitParameters args) {
  // HasTransit comes first because it answers false without a current state, which the second
  // operand dereferences.
  return HasTransit(trigger) && transitListener->TrySetNextTransit(current->state->Name(), trigger, std::move(args));
}

bool StateMachine::CanTransit(std::string_view trigger) {
  const std::string_view name = PeekTransit(trigger);
  if (const Configured* next = Find(name)) return next->state->CanEnter();
  LogError("State [", name, "] NOT exists for trigger ", trigger);
  return false;
}

std::string_view StateMachine::PeekTransit(std::string_view trigger) {
  if (!current) {
    LogError("CurrentState is null!");
    return {};
  }
  if (const std::string* name = current->condition.GetNextStateName(trigger)) return *name;
  LogError("Transition from ", current->state->Name(), " with trigger ", trigger, " NOT exists!!!");
  return {};
}

StateMachine::Configured* StateMachine::Find(std::string_view stateName) const {
  for (const auto& configured : states) {
    if (configured->state->Name() == stateName) return configured.get();
  }
  return nullptr;
}

bool StateMachine::HasTransit(std::string_view trigger) const {
  if (current) return current->condition.IsPermittedTrigger(trigger);
  LogError("TransitCondition not found!");
  return false;
}

void StateMachine::SetState(Configured& next) {
  // OnExitState runs with the old state still current. A request made there carries the old name,
  // so TryTransition drops it once another state is current. By OnEnterState the new state is
  // current, and its requests are judged by its own triggers.
  if (current) current->state->OnExitState(next.state->Name());
  before = CurrentState();
  current = &next;
  next.state->OnEnterState(before ? std::string_view(before->Name()) : std::string_view());
}

void StateMachine::TryTransition() {
  // Popped before the checks, so that a dropped request does not come back.
  TransitInfo transit = transitListener->PopNextTransit();
  if (transit.stateFrom != current->state->Name()) {
    return LogError("Current state is NOT same as registered transitInfo state(", transit.stateFrom, ").");
  }
  const std::string* name = current->condition.GetNextStateName(transit.trigger);
  Configured* next = name ? Find(*name) : nullptr;
  if (!next) return;
  // Handed over before SetState, so that OnEnterState can already read them.
  next->state->SetParameters(std::move(transit.parameters));
  SetState(*next);
}
