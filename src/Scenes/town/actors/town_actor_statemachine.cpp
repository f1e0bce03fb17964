#include "Scenes/town/actors/town_actor_statemachine.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"

void town_actor_statemachine::Describe(Class<town_actor_statemachine>& c) { c.Base<Component>(); }

bool town_actor_statemachine::IsIn(std::initializer_list<std::string_view> states) const {
  return std::ranges::find(states, current) != states.end();
}

void town_actor_statemachine::SetState(std::string_view next) { OnLeave(std::exchange(current, next)); }

void town_actor_statemachine::OnLateUpdate() {
  if (current == town_actor_state::Idle) return UpdateIdle();
  if (current == town_actor_state::Walk) return UpdateWalk();
  if (current == town_actor_state::GotoUserClickPos) return UpdateGotoUserClickPos();
  if (current == town_actor_state::StayAtUserClickPos) return UpdateStayAtUserClickPos();
  if (current == town_actor_state::Posing) return UpdatePosing();
  if (current == town_actor_state::PosingToIdle) return UpdatePosingToIdle();
}
