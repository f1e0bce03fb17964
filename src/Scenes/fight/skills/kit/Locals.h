#pragma once

#include <vector>

#include "Scenes/fight/core/FightTypes.h"

class FxElement;

// What a skill's routine keeps among its locals. However its use ends, these let go of what they hold.

// An effect that stops with its scope. Holding none, or one that is over, is fine.
class Held {
 public:
  Held() = default;
  Held(Use<FxElement> effect) : effect(effect) {}
  Held(Held&& other) noexcept : effect(std::exchange(other.effect, {})) {}
  // Stops the one that it held.
  Held& operator=(Held&& other) noexcept;
  ~Held() { Stop(); }

  FxElement* Get() const;
  explicit operator bool() const { return Get() != nullptr; }

  void MoveTo(Vec3 position) const;
  // Only a line has a far end.
  void ReachTo(Vec3 end) const;
  // These three let go of it. What is in the air runs out, …
  void Stop();
  // … a line first draws back to its root, …
  void Shrink(float seconds);
  // … or all of it is gone at once.
  void Hide();
  // It plays on by itself.
  void LetGo() { effect = {}; }

 private:
  Use<FxElement> effect;
};

// A mark over somebody, or red ground, that goes with its scope.
class HeldMark {
 public:
  explicit HeldMark(Use<Node> mark = {}) : mark(mark) {}
  HeldMark(const HeldMark&) = delete;
  // Takes away the one that it held.
  HeldMark& operator=(Use<Node> next);
  ~HeldMark() { *this = Use<Node>(); }

 private:
  Use<Node> mark;
};

// `if (once(hero)) Hit(hero);`
class Once {
 public:
  // True the first time for each. One that comes back from its pool is somebody new.
  bool operator()(fight_actor_animate* actor);
  bool Contains(const fight_actor_animate* actor) const;
  size_t Count() const { return met.size(); }
  void Clear() { met.clear(); }

 private:
  struct Met {
    const fight_actor_animate* actor;
    uint32_t use;
  };

  engine::InlineList<Met, 8> met;
};

// `for (beat.Count(); beat.Due();) Strike();` strikes once for each term, however long the frames are.
class Beat {
 public:
  // With `counted` = `term` the first one is due at once. A term of 0 is due once after each count.
  explicit Beat(float term, float counted = 0) : term(term), counted(counted) {}

  // By this frame's step.
  void Count();
  // Takes a term off.
  bool Due();

  float term, counted;

 private:
  bool spent = false;
};

// Extra speed on top of an actor's own walking.
class Pull {
 public:
  Pull() = default;
  Pull(const Pull&) = delete;
  ~Pull() { LetGo(); }

  // Until it is said again. A negative speed pushes away.
  void Towards(fight_actor_animate* actor, float x, float speed);
  void Set(fight_actor_animate* actor, float signedSpeed);
  // The same as Towards, but weaker within the last half metre, and without hold on whoever is entangled.
  void Into(fight_actor_animate* actor, float x, float speed);
  void LetGo();

 private:
  std::vector<Use<fight_actor_animate>> pulled;
};

// Keeps actors where they are.
class Blocks {
 public:
  Blocks() = default;
  Blocks(const Blocks&) = delete;
  ~Blocks() { LetGo(); }

  // False, and nothing changes, for one that it holds already.
  bool Add(fight_actor_animate* actor, bool self = true, bool external = false);
  void LetGo();

 private:
  std::vector<std::pair<Use<fight_actor_animate>, int>> blocked;
};
