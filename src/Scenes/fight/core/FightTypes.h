#pragma once

#include <cstdint>
#include <string_view>
#include <variant>

#include "Data/Kinds.h"
#include "Engine/Core/InlineList.h"
#include "Utilities/Vocabulary.h"

// The small words that every part of a fight shares.
class fight_actor;
class fight_actor_animate;
class fight_skill;

// The answer of a search. It is a copy, since a hit may kill or spawn while it is walked, and good for this frame only:
// whoever keeps an actor longer keeps a Use.
using Actors = engine::InlineList<fight_actor_animate*, 64>;

// What a control is doing. Equal by its text, which behaviour trees name, so a boss declares its own beside itself.
// The text must outlive the fight: a literal, or one that a loaded file holds.
struct Status {
  std::string_view name;

  constexpr bool operator==(const Status& other) const { return name == other.name; }
};

namespace status {
inline constexpr Status None{}, Sleep{"Sleep"}, Awake{"Awake"}, Idle_Fight{"Idle_Fight"}, GotoOpponent{"GotoOpponent"},
    GotoTap{"GotoTap"}, CastSkill{"CastSkill"}, Stunned{"Stunned"}, Dying{"Dying"}, Dead{"Dead"},
    FightSuccess{"FightSuccess"};
}  // namespace status

// What comes with a status: nothing, whom or where to walk to, or what to cast.
using StatusArgument = std::variant<std::monostate, fight_actor_animate*, Vec2, SkillType, fight_skill*>;

// The key of a variable, which is known by its address: `inline const ActorVar<bool> isFlying{"isFlying"};`.
// Each enters itself in a list, so that a file can name it.
class VariableKey {
 public:
  enum class Scope { Actor, Fight };

  // None if no such key is declared. For loading only: keep what it answers.
  static const VariableKey* Named(Scope scope, std::string_view name);

  VariableKey(const VariableKey&) = delete;

  const std::string_view name;

 protected:
  VariableKey(Scope scope, std::string_view name);

 private:
  const Scope scope;
  const VariableKey* const next;
};

template <class T, VariableKey::Scope kScope>
struct Variable : VariableKey {
  explicit Variable(std::string_view name) : VariableKey(kScope, name) {}
};
template <class T>
using ActorVar = Variable<T, VariableKey::Scope::Actor>;
template <class T>
using FightVar = Variable<T, VariableKey::Scope::Fight>;

// The state of one use of a pooled copy, made anew whenever the pool hands that copy out, so nobody writes a reset.
// Its owner sits on the copy's root. It is lazy, because Initialize and Enabled come in either order, and Disabled
// still reads the use that ends.
template <class State>
class PerUse {
 public:
  explicit PerUse(const Component* owner) : owner(owner) {}

  State* operator->() { return &Current(); }
  const State* operator->() const { return &Current(); }
  State& operator*() { return Current(); }

 private:
  State& Current() const {
    const uint32_t now = owner->GetNode().UseNumber();
    if (now != use) {
      use = now;
      state = State{};
    }
    return state;
  }

  const Component* owner;
  mutable uint32_t use = 0;
  mutable State state{};
};
