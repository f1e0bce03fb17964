#pragma once

#include <string_view>
#include <vector>

#include "Scenes/fight/control/auto/fight_auto_ai.h"

class SkillTargetInfo;

namespace FightAutoAI::Strategy {

// What a hero's skill is the answer to.
struct Threat {
  enum Kind {
    kBossCasts,    // one of the named skills
    kMonster,      // the first of those names in the layer
    kLiveMonster,  // the same, and that one lives
    kWorldeffect,  // the named one has finished a skill, however long ago
  } kind;
  std::vector<std::string_view> names;
  MonsterLayer layer = MonsterLayer::None;
};

// Where the skill goes, once the delay is over.
enum class Aim { Origin, FoundMonster, Boss, BossSkillTarget, WorldeffectTarget };

struct CounterRule {
  using Make = fight_auto_ai_hero::Made (*)(const FightAutoAIStrategy_Hero::Seat&, const CounterRule&);

  bool IsFor(std::string_view hero) const;

  std::string_view name;                 // begins with its hero
  std::vector<std::string_view> stages;  // whose boss it answers; none: it is for the hero's world effect
  Threat threat;
  float delay = 0;
  Aim aim = Aim::Origin;
  Make dodge = nullptr;  // makes the strategy of a hero who also leads the party out of the way
};

// Waits for its rule's threat, and orders the skill against it. One against a boss rests once that is dead.
class Counter : public FightAutoAIStrategy_Hero {
 public:
  Counter(const Seat& seat, const CounterRule& rule);

  const CounterRule& rule;

 protected:
  bool IsTriggered() override;
  Routine Answer() override;
  // None when it plays no timeline skill.
  const SkillTargetInfo* BossSkillTargets() const;

  Use<fight_actor_animate> foundMonster;

 private:
  void OnWorldeffectCastedSkill(fight_skill* skill);
  const fight_actor* AimedActor() const;

  bool worldeffectCasted = false;
  Use<fight_actor_animate> worldeffTarget;
  Subscriptions watched;
};

// Dodges.cpp
fight_auto_ai_hero::Made FleeToTheEdge(const Counter::Seat& seat, const CounterRule& rule);
fight_auto_ai_hero::Made FleeBetweenBombs(const Counter::Seat& seat, const CounterRule& rule);
fight_auto_ai_hero::Made FleeToTheRight(const Counter::Seat& seat, const CounterRule& rule);

}  // namespace FightAutoAI::Strategy
