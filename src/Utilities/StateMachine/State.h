#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Engine/Core/Value.h"

using TransitParameters = std::vector<engine::Value>;

struct TransitInfo {
  std::string stateFrom;
  std::string trigger;
  TransitParameters parameters;
};

class IStateMachine {
 public:
  virtual bool CanTransit(std::string_view trigger) = 0;
  // The name of the state that `trigger` leads to; empty when it leads nowhere.
  virtual std::string_view PeekTransit(std::string_view trigger) = 0;

 protected:
  ~IStateMachine() = default;
};

// Takes the requests for a transition, so that states need not know their machine.
class ITransitListener {
 public:
  virtual ~ITransitListener() = default;
  virtual bool TrySetNextTransit(std::string_view stateFrom, std::string_view trigger,
                                 TransitParameters parameters) = 0;
  virtual const TransitInfo& GetNextTransit() const = 0;
  virtual TransitInfo PopNextTransit() = 0;
  virtual bool IsEmpty() const = 0;
  virtual void Initialize(IStateMachine& stateMachine) = 0;
};

// Keeps the one transition that is pending.
class TransitListener final : public ITransitListener {
 public:
  bool TrySetNextTransit(std::string_view stateFrom, std::string_view trigger, TransitParameters parameters) override;
  const TransitInfo& GetNextTransit() const override { return transitInfo.value(); }
  TransitInfo PopNextTransit() override { return std::exchange(transitInfo, std::nullopt).value(); }
  bool IsEmpty() const override { return !transitInfo; }
  void Initialize(IStateMachine& machine) override { stateMachine = &machine; }

 private:
  IStateMachine* stateMachine = nullptr;
  std::optional<TransitInfo> transitInfo;
};

class IState {
 public:
  virtual ~IState() = default;
  virtual const std::string& Name() const = 0;
  virtual void OnEnterState(std::string_view stateBefore) = 0;  // Empty for the first state.
  virtual void OnUpdateState(float deltaTime) = 0;
  virtual void OnExitState(std::string_view stateNext) = 0;
  virtual void SetTransitListener(ITransitListener& transitListener) = 0;
  virtual bool TryTransit(std::string_view trigger, TransitParameters args = {}) = 0;
  virtual void SetParameters(TransitParameters args) = 0;
  virtual bool CanEnter() = 0;
};

// The base of every state: a subclass gives the four hooks, and leaves by TryTransit.
class State : public IState {
 public:
  explicit State(std::string name) : name(std::move(name)) {}

  const std::string& Name() const final { return name; }
  void SetTransitListener(ITransitListener& listener) final { transitListener = &listener; }
  void SetParameters(TransitParameters args) final { parameters = std::move(args); }
  bool TryTransit(std::string_view trigger, TransitParameters args = {}) final {
    return transitListener && transitListener->TrySetNextTransit(name, trigger, std::move(args));
  }

 protected:
  TransitParameters parameters;  // Of the transition that entered this state.

 private:
  std::string name;
  ITransitListener* transitListener = nullptr;
};
