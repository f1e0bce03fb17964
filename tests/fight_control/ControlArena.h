/*
 * Fixture for control tests on top of Arena: it places monsters, afflicts them, taps the stage,
 * and reads the status and position by which a test judges the outcome.
 */
#pragma once

#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Assets/Template.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/Arena.h"

class ControlArena : public Arena {
 protected:
  // Takes the path of a prefab, where Dummy takes a monster id, and leaves the monster free to
  // act.
  fight_actor_animate* Spawn(std::string_view prefab, float x) {
    fight_manager& fight = Fight();
    return fight.actors->SpawnMonster(Template::Load(prefab), nullptr, {x, 0, 0}, MonsterLayer::Stage);
  }
  // It stands there, and outlasts every test.
  fight_actor_animate* Dummy(float x, std::string_view id = "monster_000_small",
                             MonsterLayer layer = MonsterLayer::Stage) {
    fight_actor_animate* dummy = Idle(Monster(id, x, layer));
    // This may exceed the maximum, so the share of health of a dummy means nothing.
    dummy->hpHandler->hp_now = 1e6f;
    return dummy;
  }
  static void Afflict(fight_actor_animate* actor, StatusEffectType type, float seconds) {
    // The actor is named as the source of its own effect, so no second actor is needed.
    actor->AddStatusEffect(actor, actor, type, {type, StatusEffectAccumulateType::Overwrite, seconds}, false);
  }
  void Tap(float x, float y = 6) { Fight().input->OnClick({x, y, 0}); }

  static std::string_view StatusOf(const fight_actor* actor) { return actor->control->CurrentStatus.name; }
  static float XOf(const fight_actor* actor) { return actor->Position().x; }
  bool RunUntilStatus(const fight_actor* actor, Status status, float seconds = 10) {
    return RunUntil([&] { return actor->control->Is(status); }, seconds);
  }
};
