/*
 * Runs one skill button: it judges whether the caster's skill can be cast, shows the child for
 * that state, and turns taps and long presses into mode changes of the fight's input. OnUpdate
 * leads to UpdateState, which passes JudgeState's answer to the StateHandler. The pointer
 * callbacks set isValidSkillCastInput and the long-press counter, which OnClicked and LateFrame
 * read. Initialize has to come first, as UpdateState does nothing until a state child has been
 * chosen.
 */
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/ui/skillbar/ButtonStates.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/widgets/Outfit.h"

namespace {

// Counted in fight time, as LateFrame adds fight_deltaTime.
constexpr float kLongPressSeconds = 0.5f;

bool IsReadingDescription() {
  return fight_manager::ins->input->CurrentMode == fight_manager_input::Mode::SkillDescription;
}

}  // namespace

DESCRIBE(fight_ui_draggablebutton, ui_button_draggable, buttonstate_active, buttonstate_cooltime,
         buttonstate_lockedmanual, buttonstate_locked, buttonstate_dead, OPTIONAL(face));

void fight_ui_draggablebutton::Initialize(const Value& value) {
  ui_button_draggable::Initialize(value);
  const auto& pair = *value.As<fight_ui_activeskills::CasterSkillPair>();
  const data_skilltable_element& table = *pair.skill_data->parent;
  caster = pair.caster;
  skill_data = pair.skill_data;
  // A caster without this active skill leaves skill null, and JudgeState then answers Disabled.
  fight_skill* active = caster->GetActiveSkill(table.name);
  skill = active ? active->shared_from_this() : nullptr;

  if (table.icon()) SetIcon(table.icon());
  const auto* hero = dynamic_cast<const data_character_element_hero*>(caster->data_character());
  if (face && hero) face->SetSprite(Outfit::Face(*hero));

  // A button can be initialised again for another caster, so the marker of the last one goes
  // first.
  if (dragObj) std::exchange(dragObj, nullptr)->GetNode().Destroy();
  if (const Template* marker = skill_data->dragMarkerPrefab()) {
    dragObj = marker->Instantiate(*fight_manager::ins->Fight_World_Parent).Get<fight_skills_dragobj_base>();
    dragObj->GetNode().SetActive(false);
    dragObj->Initialize(active);
  }

  for (fight_ui_draggablebutton_state* child : StateChildren()) child->Initialize(this);
  // SetState returns early when the state does not change. Starting from Active makes the step to
  // Cooltime a real change, even on a reused button that already stood at Cooltime, so activeState
  // gets set.
  stateHandler.state = State::Active;
  stateHandler.SetState(State::Cooltime);
}

// In the order of State.
std::array<fight_ui_draggablebutton_state*, 5> fight_ui_draggablebutton::StateChildren() const {
  // SetState uses the enum's number as the index: Disabled is 4 and gives buttonstate_dead.
  return {buttonstate_active, buttonstate_cooltime, buttonstate_lockedmanual, buttonstate_locked, buttonstate_dead};
}

void fight_ui_draggablebutton::StateHandler::SetState(State next) {
  // Stores the new state and compares the old one, so a repeated call leaves the children alone.
  if (std::exchange(state, next) == next) return;
  const auto children = parent->StateChildren();
  activeState = children[static_cast<size_t>(next)];
  for (fight_ui_draggablebutton_state* child : children) child->GetNode().SetActive(child == activeState.Get());
  parent->OnStateChanged(next);
  // No time has passed for the new child, but it is updated once right at the switch.
  activeState->OnUpdate(0);
}

// Never answers LockedManually, so a manual lock has to be tested apart from this. The caster's
// validity is checked before its lock and cooltime are asked for.
auto fight_ui_draggablebutton::JudgeState() const -> State {
  if (!caster || !skill || fight_actor::IsInvalid(caster->self())) return State::Disabled;
  if (caster->ActiveSkillLocked()) return State::Locked;
  return caster->IsCooltimeDone(skill->skillName()) ? State::Active : State::Cooltime;
}

void fight_ui_draggablebutton::UpdateState() {
  if (!stateHandler.activeState) return;
  const fight_manager& fight = *fight_manager::ins;
  // A manual lock outlasts the updates until UnLockButtonManually or the end of the fight. The
  // other states are judged anew each time, and are Disabled while the fight is not playing.
  if (state() != State::LockedManually || fight.isFightDone()) {
    stateHandler.SetState(fight.IsPlaying() ? JudgeState() : State::Disabled);
  }
  stateHandler.activeState->OnUpdate(fight.fight_deltaTime());
}

void fight_ui_draggablebutton::LateFrame() {
  UpdateSize();
  if (fight_manager::ins->isFightDone()) return StopCountingLongClick();
  if (!countLongClick) return;
  // Tested before this frame's time is added: with steps of 0.2 the counter reaches 0.6 on the
  // third call, and the fourth opens the description.
  if (longClickCounter >= kLongPressSeconds) {
    SwitchToSkillDescription();
    StopCountingLongClick();
  }
  longClickCounter += fight_manager::ins->fight_deltaTime();
}

void fight_ui_draggablebutton::UpdateSize() {
  // Only a press that could cast gets the base class's sizing; otherwise the button eases back to
  // 1.
  if (state() == State::Active && isValidSkillCastInput) return ui_button_draggable::UpdateSize();
  LerpButtonSizeToTarget(1);
}

void fight_ui_draggablebutton::StopCountingLongClick() {
  countLongClick = false;
  longClickCounter = 0;
}

void fight_ui_draggablebutton::FakeClick(Vec3 rawPos) {
  // OnClicked refuses a tap without this flag, which a real press gets from OnPointerDown.
  isValidSkillCastInput = true;
  A_OnClicked.Invoke(rawPos);
}

void fight_ui_draggablebutton::OnPointerDown(Vec3 rawPos) {
  countLongClick = true;
  longClickCounter = 0;
  // Readiness is taken when the finger goes down, so a skill that becomes ready under a resting
  // finger is not cast when it lifts.
  isValidSkillCastInput = state() == State::Active;
}

// A finger that lies on nothing at all was not lifted: the window has lost it.
void fight_ui_draggablebutton::PointerUp(const engine::PointerEvent& event) {
  ui_button_draggable::PointerUp(event);
  if (!event.hit) OnDragCancelled({event.position, 0});
}

void fight_ui_draggablebutton::OnClicked(Vec3 rawPos) {
  if (IsReadingDescription()) return SwitchToNormal();
  if (fight_manager::ins->input->CurrentMode == fight_manager_input::Mode::Skill) return;
  // Judges afresh, because the shown state dates from the last update. The press must have begun
  // ready and the skill must still be ready now.
  if (!isValidSkillCastInput || state() == State::LockedManually || JudgeState() != State::Active) return;
  SwitchToSkill();
  // One press starts at most one cast.
  isValidSkillCastInput = false;
}

void fight_ui_draggablebutton::OnDragEnd(Vec3 rawPos) {
  // A short drag that ends inside the button still counts as a tap. The cancel below runs in
  // either case, to close a description and clear the flag.
  if (longClickCounter < kLongPressSeconds && IsInsideButton(rawPos)) OnClicked(rawPos);
  OnDragCancelled(rawPos);
}

void fight_ui_draggablebutton::OnDragCancelled(Vec3 rawPos) {
  if (IsReadingDescription()) SwitchToNormal();
  isValidSkillCastInput = false;
}

void fight_ui_draggablebutton::SwitchToNormal() { fight_manager::ins->input->SwitchToNormal(); }

void fight_ui_draggablebutton::SwitchToSkill() { fight_manager::ins->input->SwitchToSkill(caster); }

void fight_ui_draggablebutton::SwitchToSkillDescription() {
  fight_manager::ins->input->SwitchToSkillDescription(caster);
}
