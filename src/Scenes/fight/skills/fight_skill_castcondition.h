#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor.h"

class data_skill_element;

// Declares a rule under the ids by which skill tables ask for it. It stands beside the actor that it reads:
//   CAST_CONDITION(OfCaster<my_boss>([](auto& boss) { return boss.rageCount < 3; }), "monster_s9_boss_auto_001");
//   CAST_CONDITION(OfVariable(isUnwrapped, false), "monster_s9_sweet_auto_000", "monster_s9_toffee_auto_000");
#define CAST_CONDITION(rule, ...)                                                                            \
  static const CastConditionChecker ENGINE_JOIN(castCondition, __COUNTER__)(fight_skill_castcondition::rule, \
                                                                            {__VA_ARGS__})

// Says whether a caster may cast a skill now. It has no state, so one serves every actor and every fight.
class CastConditionChecker {
 public:
  using Rule = std::function<bool(fight_actor& caster)>;

  // The ids are literals.
  CastConditionChecker(Rule rule, std::initializer_list<std::string_view> ids);
  CastConditionChecker(const CastConditionChecker&) = delete;

  bool CanCastSkill(fight_actor* checkedActor) const { return checkedActor && rule(*checkedActor); }

 private:
  Rule rule;
};

// The checkers by id, and the shapes that their rules take.
class fight_skill_castcondition {
 public:
  using checker = CastConditionChecker;
  using Rule = checker::Rule;

  // None for an id that nobody has declared.
  static const checker* GetConditionChecker(std::string_view conditionID);
  // None for a skill without a condition; none and an error for one whose id is unknown.
  static const checker* RequireConditionChecker(const data_skill_element& level);

  // For a rule that asks nothing of the caster's class.
  static Rule OfAnybody(Rule test) { return test; }
  static Rule Constant(bool answer) {
    return [answer](fight_actor&) { return answer; };
  }
  static Rule OfVariable(const ActorVar<bool>& key, bool wanted = true) {
    return [&key, wanted](fight_actor& caster) { return caster.actor_variables.Get(key) == wanted; };
  }
  // A caster of another class is refused, with a warning.
  template <class Actor>
  static Rule OfCaster(auto test) {
    return [test](fight_actor& caster) {
      auto* actor = dynamic_cast<Actor*>(&caster);
      if (!actor) LogWarning("This monster cannot do proper skill cast check!");
      return actor && test(*actor);
    };
  }
  // Whoever casts. False without a boss of that class.
  template <class Boss>
  static Rule OfFirstBoss(auto test) {
    return [test](fight_actor&) {
      auto* boss = dynamic_cast<Boss*>(FirstBoss());
      return boss && test(*boss);
    };
  }

 private:
  static fight_actor* FirstBoss();
};
