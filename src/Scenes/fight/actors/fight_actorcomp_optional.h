#pragma once

#include "Data/Characters/RankInfo.h"
#include "Utilities/Vocabulary.h"

class fight_actor;

// A small behaviour that a template puts beside an actor, which calls all its hooks: each frame the one of the
// fight's state, before the actor's own work.
class fight_actorcomp_optional : public Component {
 public:
  static void Describe(Class<fight_actorcomp_optional>& c);

  // For each use. The actor has its numbers by then, but not yet its health, skills or control.
  virtual void Initialize(fight_actor* actor);
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  // Once for the node. There is no `actor` yet.
  virtual void OnAwake() {}
  virtual void OnStart() {}
  virtual void Update_Before_Start() {}
  virtual void Update_Playing() {}
  virtual void Update_FightDone() {}
  virtual void Update_Paused() {}

  Ref<fight_actor> actor;

 protected:
  fight_actorcomp_optional() = default;
  float ValueOf(const RankInfoField& field) const;
};

// The fuse of a bomb, or the lifetime of a minion. It only counts: trees, bars and skills read it.
class fight_actorcomp_optional_timer : public fight_actorcomp_optional {
 public:
  static void Describe(Class<fight_actorcomp_optional_timer>& c);

  float aliveTime() const { return ValueOf(aliveTimeField); }
  float delay() const { return ValueOf(contDelayField); }
  void ForceTimeout();

  void Initialize(fight_actor* actor) override;
  void OnEnabled() override;
  void Update_Playing() override;
  void Update_FightDone() override { Count(); }

  RankInfoField aliveTimeField, contDelayField;
  bool countAfterDelay = false, countAfterAwake = false;

  bool timeOut = false;
  float aliveTimeCount = 0;

 private:
  bool IsDelayed() const { return countAfterDelay && delayCounter < delay(); }
  void Count();

  bool beginTimeCount = false;
  float delayCounter = 0;
};
