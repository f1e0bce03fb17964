#pragma once

#include <type_traits>
#include <utility>

#include "Scenes/fight/core/FightTypes.h"

class fight_actorcomp_controlhelper_opponentsearcher;

enum class ControlType { BehaviorTree, Manual };

// Whose end takes a warning off the field before its time.
enum class Tie { None, Caster, Self };

// Decides what its actor does. Every actor and skill object has exactly one, on its own node; the actor calls its
// hooks, and everybody else talks to it through PlayStatus and CurrentStatus. Whom to walk to and whom to attack is
// left to the opponent searcher beside it, if there is one.
class fight_actorcomp_control : public Component {
 public:
  static void Describe(Class<fight_actorcomp_control>& c);

  virtual ControlType controlType() const { return ControlType::Manual; }
  // The last step of the actor's own initialisation, once for each use and before OnEnabled.
  virtual void Initialize(fight_actor* actor);
  // False, and nothing changes, for a status that this control does not know.
  virtual bool PlayStatus(Status action, StatusArgument actionParams = {}) = 0;
  // The developers' test mode; the player's pause does not come here.
  virtual void PauseStatus() { isPaused = true; }
  virtual void ResumeStatus() { isPaused = false; }
  // Once for the node, before the actor's own awake step. There is no `actor` yet.
  virtual void OnAwake() {}
  // In every state of the fight, between the actor's skin and its skills; not while the actor is frozen.
  virtual void OnUpdate(float deltaTime);
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual void OnFightFinished(bool playerWin) {}

  // With `cancelDefaultSkill`, a default attack at anybody else is broken off.
  virtual void SetOpponentManually(fight_actor_animate* opponent, bool cancelDefaultSkill, bool refreshIfTargetDead);
  void SetOpponentAutomatically();
  // Only a target that was imposed: without one, each skill chooses by its own condition.
  fight_actor_animate* GetCurrentAttackTarget() const;
  fight_actor_animate* GetCurrentGotoTarget() const;
  bool ShouldGotoTarget(bool ignoreCooltime) const;

  bool Is(Status status) const { return CurrentStatus == status; }
  Vec3 Position() const { return GetNode().WorldPosition(); }

  // The engine's hooks are taken, so that no subclass can skip them: use OnAwake and OnDisabled.
  void Created() final;
  void Disabled() final;

  Ref<fight_actor> actor;
  bool isPaused = false;
  Status CurrentStatus;
  Ref<fight_actorcomp_controlhelper_opponentsearcher> opponentSearcher;

 protected:
  // Until this use ends. The listener is a method of the control or a lambda, and takes the event's arguments or none.
  // It stays silent in a firing during which the use has ended.
  template <class... Args, class Listener>
  void Listen(Event<Args...>& event, Listener listener) {
    listening.Add(event, this, [this, listener = std::move(listener), use = listeningUse](Args... args) mutable {
      if (use == listeningUse) Hear(listener, args...);
    });
  }
  void StopListening();

  // A warning on the ground for so many seconds of fight time.
  Use<Node> Warn(Rect area, float seconds, Tie tie);
  // The same above a character's head.
  Use<Node> Mark(fight_actor_animate* target, float seconds, Tie tie);
  // Who counts as having put up such a warning. An actor's control is its own caster.
  virtual fight_actor* WarnsFor(Tie tie) { return actor; }

 private:
  template <class Method, class Owner, class... Args>
  void Hear(Method Owner::*method, Args&... args) {
    if constexpr (std::is_invocable_v<decltype(method), Owner*, Args&...>) {
      (static_cast<Owner*>(this)->*method)(args...);
    } else {
      (static_cast<Owner*>(this)->*method)();
    }
  }
  template <class Lambda, class... Args>
    requires std::is_class_v<Lambda>
  static void Hear(Lambda& lambda, Args&... args) {
    if constexpr (std::is_invocable_v<Lambda&, Args&...>) {
      lambda(args...);
    } else {
      lambda();
    }
  }

  Subscriptions listening;
  uint32_t listeningUse = 0;  // goes up whenever `listening` is cleared
};

// For an actor that something else drives: it stands in Idle_Fight and refuses every status.
class fight_actorcomp_control_empty : public fight_actorcomp_control {
 public:
  static void Describe(Class<fight_actorcomp_control_empty>& c);

  void Initialize(fight_actor* actor) override;
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override { return false; }
};
