/*
 * Sets up fights in which tests can strike, afflict and inspect single figures by hand. StartWith
 * begins a fight with given bonuses; the other helpers put heroes and monsters into the fight and
 * pick the skill parts to hit them with. A figure described as text passes through Written, which
 * keeps its template, before Spawn puts it on the field.
 */
#pragma once

#include "Engine/Assets/Template.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "User/Growth/GlobalStat.h"
#include "arena/Arena.h"

// The arena, with what it takes to strike by hand.
class Fighters : public Arena {
 protected:
  using Bonuses = engine::NameMap<float>;

  // A new fight for a player who has these.
  void StartWith(Bonuses bonuses) {
    auto stats = std::make_shared<UserData::GlobalStat::StatDictionary>();
    stats->amounts = std::move(bonuses);
    // The bonuses go in after Start() has returned, so a figure has to be made after this call to
    // be born with them.
    Start().fightData->statDic = stats;
  }

  auto* Cook(float x = -5) { return Idle(Hero("hero_000", x)); }
  auto* Jelly(float x = 5) { return Idle(Monster("monster_000_small", x)); }
  auto* Boss() {
    auto* boss = Idle(Monster("monster_000_boss", 6));
    boss->control->PlayStatus(status::Idle_Fight);
    return boss;
  }

  static fight_skill_subaction* PartOf(const fight_skill* skill) { return skill->skillactions[0]->subactions[0].get(); }
  static fight_skill_subaction* DefaultAttackOf(fight_actor* actor) { return PartOf(actor->skill->default_skills[0]); }
  static fight_skill_subaction* SkillOf(fight_actor* actor) {
    return PartOf(actor->skill->active_skill ? actor->skill->active_skill : actor->skill->auto_skills[0]);
  }
  static int Afflict(fight_actor_animate* actor, StatusEffectType type, float seconds = 5,
                     const StatusEffectRuntime::Stats& stats = {}) {
    return actor->AddStatusEffect(actor, actor, type, {type, StatusEffectAccumulateType::Duplicate, seconds, stats},
                                  false);
  }

  const Template* Written(std::string_view text) {
    return written.emplace_back(Template::FromText("written", text)).get();
  }
  template <class Actor>
  Actor* Spawn(std::string_view text, const Value& data = fight_actor::InitializeData()) {
    // Null if the spawned object is not an Actor.
    return dynamic_cast<Actor*>(Fight().actors->SpawnObject(Written(text), data, {}));
  }

 private:
  // Owns the templates until the test ends; through unique_ptr, pointers already handed out stay
  // valid when the vector grows.
  std::vector<std::unique_ptr<Template>> written;
};
