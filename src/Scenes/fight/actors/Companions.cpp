/*
 * Prepares the companions for a fight and notes when their skills are used. Setup runs the shared
 * initialization first; then the spirit, the cream and the maze effect each hook a handler to an
 * event of their skill component. The spirit and the maze effect record the use in a flag of their
 * own, while the cream changes state that the whole fight shares: a global variable and the skill
 * buttons.
 */
#include "Scenes/fight/actors/Companions.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/testmode/TestMode.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Utilities/Widgets/ui_button.h"

REGISTER_CLASS(fight_actor_inanimate_spirit);
void fight_actor_inanimate_spirit::Describe(Class<fight_actor_inanimate_spirit>& c) {
  c.Base<InanimateCharacter>();
  // The shared member is filled under a name of its own for this class, so data that sets it
  // depends on this string.
  c.Field("spiritCode", &InanimateCharacter::code);
  MEMBERS(OnPassiveSkillCasted);
}

const data_character_element_spirit* fight_actor_inanimate_spirit::data_spirit() const {
  // Null when the row is of another kind, so a caller may only rely on it for a spirit's code.
  return dynamic_cast<const data_character_element_spirit*>(data_character());
}

std::unique_ptr<fight_stat> fight_actor_inanimate_spirit::InitializeStat() {
  return std::make_unique<fight_stat_spirit>(*this, Row());
}

void fight_actor_inanimate_spirit::Initialize(const Value& value) {
  InanimateCharacter::Initialize(value);
  // Cleared before the handler is hooked up, so that a new setup starts as not yet cast.
  DefaultPassiveSkillCasted = false;
  skill->A_OnSkillFinished.AddOnce(this, &fight_actor_inanimate_spirit::OnDefaultSkillCasted);
}

void fight_actor_inanimate_spirit::OnDefaultSkillCasted(const fight_skill* castedSkill) {
  // Another skill that finishes first changes nothing and leaves the handler in place: after an
  // active skill and then a default attack, only the second sets the flag and unhooks the handler.
  if (!castedSkill->isDefaultAttack()) return;
  LogInfo("Default Skill Casted! : ", GetNode().Name());
  DefaultPassiveSkillCasted = true;
  skill->A_OnSkillFinished.Remove(this, &fight_actor_inanimate_spirit::OnDefaultSkillCasted);
}

REGISTER_CLASS(fight_actor_inanimate_cream);
void fight_actor_inanimate_cream::Describe(Class<fight_actor_inanimate_cream>& c) {
  c.Base<InanimateCharacter>();
  c.Field("creamCode", &InanimateCharacter::code);
}
DESCRIBE(fight_actor_inanimate_creamskin, fight_actor_inanimate_impl);

const data_character_element_cream* fight_actor_inanimate_cream::data_cream() const {
  return dynamic_cast<const data_character_element_cream*>(data_character());
}

std::unique_ptr<fight_stat> fight_actor_inanimate_cream::InitializeStat() {
  return std::make_unique<fight_stat_cream>(*this);
}

void fight_actor_inanimate_cream::Initialize(const Value& value) {
  InanimateCharacter::Initialize(value);
  // Hooked to the beginning and not the end, so that no second cream can be chosen from the
  // buttons while the first skill still runs.
  skill->A_OnSkillBegin.AddOnce(this, &fight_actor_inanimate_cream::OnSkillCasted);
}

void fight_actor_inanimate_cream::OnSkillCasted() {
  const fight_manager& fight = *fight_manager::ins;
  fight.globalVar->Set(fight_manager_cream::KEY_ANY_SKILL_CASTED, true);
  for (const auto& button : fight.input->ui_activeskills->creamSkillButtons) button->LockButtonManually();
  // The toggle may be absent, unlike the rest of the input that is reached here.
  if (ui_button* toggle = fight.input->creamSkillToggleButton) toggle->interactable = false;
}

REGISTER_CLASS(fight_actor_inanimate_worldeffect);
void fight_actor_inanimate_worldeffect::Describe(Class<fight_actor_inanimate_worldeffect>& c) {
  c.Base<InanimateCharacter>();
  c.Field("worldeffectCode", &InanimateCharacter::code);
}
DESCRIBE(fight_actor_inanimate_worldeffect_maze_castonce, fight_actor_inanimate_worldeffect);

const data_character_element_worldeffect* fight_actor_inanimate_worldeffect::data_worldeffect() const {
  return dynamic_cast<const data_character_element_worldeffect*>(data_character());
}

std::unique_ptr<fight_stat> fight_actor_inanimate_worldeffect::InitializeStat() {
  return std::make_unique<fight_stat_worldeffect>(*this, Row());
}

void fight_actor_inanimate_worldeffect::Initialize(const Value& value) {
  InanimateCharacter::Initialize(value);
  // The helper is attached in test mode only, and after the shared setup.
  if (fight_manager::ins->isTestMode()) fight_testmode_helper_worldeffect::AttatchToObject(GetNode());
}

void fight_actor_inanimate_worldeffect_maze_castonce::Initialize(const Value& value) {
  fight_actor_inanimate_worldeffect::Initialize(value);
  skillCasted = false;
  // Whichever skill finishes counts here, whereas the spirit waits for a default attack.
  skill->A_OnSkillFinished.AddOnce(this, &fight_actor_inanimate_worldeffect_maze_castonce::OnSkillCasted);
}
