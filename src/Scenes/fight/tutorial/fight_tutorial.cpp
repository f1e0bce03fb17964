#include "Scenes/fight/tutorial/fight_tutorial.h"

#include "Data/Language/Language.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/tutorial/Motions.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"

namespace {

constexpr float kMaskFadeSeconds = 0.5f;

fight_ui_activeskills& SkillBar() { return *fight_manager::ins->input->ui_activeskills; }
bool IsAiming() { return fight_manager::ins->input->CurrentMode == fight_manager_input::Mode::Skill; }

}  // namespace

DESCRIBE(fight_tutorial, Component);

void fight_tutorial::Initialize() {
  steps.clear();
  current_tutorial_index = 0;
}

auto fight_tutorial::ObtainTutorialCoroutine() -> StepFactory {
  if (current_tutorial_index >= std::ssize(steps)) return {};
  return steps[static_cast<size_t>(current_tutorial_index++)];
}

void fight_tutorial::StopTutorialAndUnblockInput() {
  for (const auto& ui : interfaces) ui->StopAllRoutines();
  StopAllRoutines();
  fight_manager::ins->Fight_UI_Tutorial_Parent->SetActive(false);
  fight_manager::ins->UnBlockInputs();
  fight_manager::ins->UnblockEscapeKey();
}

fight_tutorial_ui* fight_tutorial::AddInterface(const Template& prefab) {
  Node& copy = prefab.Instantiate(*fight_manager::ins->Fight_UI_Tutorial_Parent);
  return interfaces.emplace_back(copy.Get<fight_tutorial_ui>()).Get();
}

void fight_tutorial::LockSkillButtons(std::vector<std::string_view> casterNames) {
  lockedCasters = std::move(casterNames);
  for (const std::string_view name : lockedCasters) SkillBar().LockSkillButtonOf(name);
}

void fight_tutorial::UnlockSkillButtons() {
  for (const std::string_view name : std::exchange(lockedCasters, {})) SkillBar().UnLockSkillButtonOf(name);
}

void fight_tutorial::RestoreOnTutorialError() {
  fight_manager& fight = *fight_manager::ins;
  for (const auto& ui : interfaces) ui->Hide();
  if (IsAiming()) fight.input->SwitchToNormal();
  fight.UnBlockInputs();
  fight.UnblockEscapeKey();
  ReleaseTime();
  UnlockSkillButtons();
}

bool fight_tutorial::IsStageEmpty() {
  return fight_manager::ins->actors->GetMonstersOfLayerCount(MonsterLayer::Stage) == 0;
}

Routine fight_tutorial::UntilPlaying() {
  while (!fight_manager::ins->IsPlaying()) co_await NextFrame();
}

Routine fight_tutorial::UntilNoMonsterLives() {
  while (fight_manager::ins->actors->GetAllMonstersAliveCount() > 0) co_await NextFrame();
}

Routine fight_tutorial::WaitOutTheStage() {
  while (!IsStageEmpty()) co_await NextFrame();
}

void fight_tutorial::HoldTime() { fight_manager::ins->time->LerpTimescale(0); }
void fight_tutorial::ReleaseTime() { fight_manager::ins->time->LerpTimescale(1); }

void fight_tutorial::Narrate(std::string_view code) {
  fight_manager::ins->ShowNarrator(data_language::Get_element("tutorial_fight", code));
}

void fight_tutorial::BlankNarrator() { fight_manager::ins->ShowNarrator(""); }

Routine fight_tutorial::Dim(fight_tutorial_ui* ui) {
  ui->ShowMask(true);
  co_await StartRoutine(ui->IE_FadeTutoMaskColor(kMaskFadeSeconds));
}

Routine fight_tutorial::Offer(Prompt prompt) {
  co_await Wait(ShowWithPop(*prompt.decoy));
  prompt.finger->SetActive(true);
  ShowWithPop(*prompt.balloon);
}

bool fight_tutorial::CanCast(std::string_view casterName) {
  const fight_ui_draggablebutton* button = SkillBar().GetCasterSkillBtn(casterName);
  if (!button || !button->skill || fight_actor::IsInvalid(button->caster->self())) return false;
  return !button->caster->ActiveSkillLocked() && button->caster->IsCooltimeDone(button->skill->skillName());
}

void fight_tutorial::ClickSkillButton(std::string_view casterName) {
  fight_ui_draggablebutton* button = SkillBar().GetCasterSkillBtn(casterName);
  if (!button) return;
  const auto corners = engine::RectTransform::Of(button->GetNode()).WorldCorners();
  button->FakeClick((corners[0] + corners[2]) * 0.5f);
}

bool fight_tutorial::BeginAiming(std::string_view casterName) {
  fight_manager::ins->BlockInputs(false);
  ReleaseTime();
  ClickSkillButton(casterName);
  SkillBar().HideAim();
  HoldTime();
  return IsAiming();
}

void fight_tutorial::CastAt(std::string_view casterName, float x) {
  // The aim may have been dropped while the lesson waited.
  if (!IsAiming()) ClickSkillButton(casterName);
  if (IsAiming()) fight_manager::ins->input->OnClick({x, 0, 0});
  ReleaseTime();
}
