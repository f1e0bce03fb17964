/*
 * Builds the skill bar from the fight's heroes, spirit and creams, finds buttons by their caster's
 * name, and shows a prompt while a skill is aimed. Initialize makes the buttons from the actors it
 * finds, so heroes and companions must exist before it runs. Frame does nothing but add up how
 * long the heroes' buttons were ready or cooling. ShowAim fills the prompt and has FindRoomForAim
 * move it clear of the health bars; HideAim switches it off again.
 */
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"

#include "Data/Skills/SkillTable.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Scenes/widgets/Outfit.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "Utilities/Widgets/ui_button.h"

// Leaves room in the bar only for the companions that came along.
class fight_ui_activeskills_buttonFit : public Component {
 public:
  FIELDS(Component, empty_spirits, spiritsPivot, empty_cream, creamPivot);

  void Initialize(bool spiritExists, bool creamExists) {
    empty_spirits->SetActive(spiritExists);
    spiritsPivot->SetActive(spiritExists);
    empty_cream->SetActive(creamExists);
    creamPivot->SetActive(creamExists);
  }

 private:
  Ref<Node> empty_spirits, spiritsPivot, empty_cream, creamPivot;
};
REGISTER_CLASS(fight_ui_activeskills_buttonFit);

namespace {

// What that actor's button is initialised with; none if it has no active skill.
Value ButtonValueOf(fight_actor* actor) {
  // A null actor, or one that is no IActiveSkillCaster, leaves caster null and ends in an empty
  // Value.
  auto* caster = dynamic_cast<IActiveSkillCaster*>(actor);
  const data_skilltable_element* table = caster ? caster->data_character()->active_skill_table() : nullptr;
  if (!table) return {};
  const data_skill_element* skill_data = table->skill(0);
  if (const Template* marker = skill_data->dragMarkerPrefab()) {
    // Registers the marker's pool together with the button, before a drag can ask for the marker.
    fight_manager::ins->prefabVarietyPooler->AddNewPooler(marker, 1);
  }
  return fight_ui_activeskills::CasterSkillPair{caster, skill_data};
}

std::vector<Ref<fight_ui_draggablebutton>> PoolButtons(PrefabPoolerComp& pooler, const auto& actors) {
  std::vector<Value> pairs;
  for (fight_actor* actor : actors) {
    // Actors without a skill drop out here: three actors of whom the second has none give two
    // pairs. A button's index therefore need not be its actor's, and GetCasterSkillBtn searches by
    // name.
    if (Value pair = ButtonValueOf(actor); !pair.IsNone()) pairs.push_back(std::move(pair));
  }
  std::vector<Ref<fight_ui_draggablebutton>> buttons;
  for (Node* button : pooler.ClearAndPool(pairs)) buttons.emplace_back(button->Get<fight_ui_draggablebutton>());
  return buttons;
}

}  // namespace

DESCRIBE(fight_ui_activeskills, Component, buttonFit, ActiveSkills, SpiritSkills, CreamSkills, CreamSkillSwitchButton,
         aimBadge, aimFace, aimIcon, aimHint, skillInfoImage, skillNameText, skillInfoText, heroSkillPooler,
         creamSkillPooler, prefab_spiritButton_earth, prefab_spiritButton_fire, prefab_spiritButton_ice,
         OnClick_ChooseCream, OnClick_LeaveCream);

void fight_ui_activeskills::Initialize() {
  fight_manager& fight = *fight_manager::ins;
  MakeHeroButtons();
  MakeSpiritButton();
  MakeCreamButtons();
  buttonFit->Initialize(fight.spirit->SpiritExists(), fight.cream->CreamExists());
  // With creams along, the switch stays off until onFightBegin calls
  // ActivateCreamSkillSwitchButton.
  if (fight.cream->CreamExists()) CreamSkillSwitchButton->interactable = false;
  fight.onFightBegin.AddOnce(this, &fight_ui_activeskills::ActivateCreamSkillSwitchButton);
}

void fight_ui_activeskills::Frame() {
  const fight_manager* fight = fight_manager::ins;
  if (!fight || !fight->IsPlaying()) return;
  for (const fight_ui_draggablebutton* button : skillButtons) {
    const auto state = button->state();
    const bool isReady = state == fight_ui_draggablebutton::State::Active;
    // The sums run over all the hero buttons. With two ready and one cooling, a second of the
    // fight adds 2 to readySeconds and 3 to standingSeconds. A button in any other state adds to
    // neither.
    if (isReady) readySeconds += fight->fight_deltaTime();
    if (isReady || state == fight_ui_draggablebutton::State::Cooltime) standingSeconds += fight->fight_deltaTime();
  }
}

void fight_ui_activeskills::MakeHeroButtons() {
  skillButtons = PoolButtons(*heroSkillPooler, fight_manager::ins->actors->GetMainHeroes());
}

void fight_ui_activeskills::MakeSpiritButton() {
  // Removes what already stands there, so that another call does not put a second button beside
  // the first.
  SpiritSkills->DestroyChildren();
  const auto& spirits = fight_manager::ins->spirit->spirits;
  if (spirits.empty()) return SpiritSkills->SetActive(false);

  const Value pair = ButtonValueOf(spirits.front());
  const std::string& name = spirits.front()->ActiveSkillCasterName();
  // The prefab hangs on the spirit's name, so a new spirit needs a line here as well as a prefab.
  const Template* prefab = name == "spirit_earth"  ? prefab_spiritButton_earth
                           : name == "spirit_fire" ? prefab_spiritButton_fire
                           : name == "spirit_ice"  ? prefab_spiritButton_ice
                                                   : nullptr;
  // No button is made without a prefab or a skill. GetCasterSkillBtn allows for an unset
  // skillButtonSpirit.
  if (!prefab || pair.IsNone()) return;
  skillButtonSpirit = prefab->Instantiate(*SpiritSkills).Get<fight_ui_draggablebutton>();
  skillButtonSpirit->Initialize(pair);
}

void fight_ui_activeskills::MakeCreamButtons() {
  const fight_manager_cream& creams = *fight_manager::ins->cream;
  creamSkillButtons = PoolButtons(*creamSkillPooler, creams.creams);
  for (fight_ui_draggablebutton* button : creamSkillButtons) {
    // A cream that is not valid keeps its place in the bar, but its button is locked.
    if (!creams.IsCreamValid(button->caster->ActiveSkillCasterName())) button->LockButtonManually();
  }
}

// Looks through the heroes, then the creams, then the spirit, and takes the first match. Gives
// null if nobody of that name has a button.
fight_ui_draggablebutton* fight_ui_activeskills::GetCasterSkillBtn(std::string_view casterName) const {
  const auto isTheirs = [&](const fight_ui_draggablebutton* button) {
    return button && button->caster && button->caster->ActiveSkillCasterName() == casterName;
  };
  for (const auto* buttons : {&skillButtons, &creamSkillButtons}) {
    for (fight_ui_draggablebutton* button : *buttons) {
      if (isTheirs(button)) return button;
    }
  }
  return isTheirs(skillButtonSpirit) ? skillButtonSpirit.Get() : nullptr;
}

fight_ui_draggablebutton* fight_ui_activeskills::GetCasterSkillBtn(const IActiveSkillCaster* caster) const {
  // Goes by name and not by identity, so two casters of one name would both lead to the first
  // one's button.
  return GetCasterSkillBtn(caster->ActiveSkillCasterName());
}

// False means that the caster has no button and nothing was locked. The other three lock and
// unlock methods answer in the same way.
bool fight_ui_activeskills::LockSkillButtonOf(std::string_view casterName) {
  fight_ui_draggablebutton* button = GetCasterSkillBtn(casterName);
  if (button) button->LockButtonManually();
  return button != nullptr;
}

bool fight_ui_activeskills::UnLockSkillButtonOf(std::string_view casterName) {
  fight_ui_draggablebutton* button = GetCasterSkillBtn(casterName);
  if (button) button->UnLockButtonManually();
  return button != nullptr;
}

bool fight_ui_activeskills::LockSkillButtonOf(const IActiveSkillCaster* caster) {
  return LockSkillButtonOf(caster->ActiveSkillCasterName());
}

bool fight_ui_activeskills::UnLockSkillButtonOf(const IActiveSkillCaster* caster) {
  return UnLockSkillButtonOf(caster->ActiveSkillCasterName());
}

// The caster must have an active skill, as the table is used unchecked. Casters with a button meet
// this, because ButtonValueOf makes none without a table.
void fight_ui_activeskills::ShowAim(const IActiveSkillCaster& caster) {
  const data_skilltable_element& table = *caster.data_character()->active_skill_table();
  const data_skill_element& skill = *table.skill(0);
  const fight_actor_animate_character_hero* hero = caster.self()->AsHero();
  // The badge holds a hero's face, so it is hidden for other casters.
  aimBadge->SetActive(hero);
  if (hero) aimFace->SetSprite(Outfit::Face(*hero->data_hero()));
  aimIcon->SetSprite(table.icon());
  // The order decides: a skill aimed at a point asks for a place even if it also targets
  // teammates, and what fits neither asks for a monster.
  const char* hint = skill.skill_cast_target_type == TargetType::Point ? "fight.aim.place"
                     : skill.targetConditionData.target_teammates      ? "fight.aim.friend"
                                                                       : "fight.aim.monster";
  aimHint->SetText(AppServices::Text("label", hint));
  // The text is set and the prompt is switched on before room is sought, because its size depends
  // on both.
  aimHint->GetNode().Parent()->SetActive(true);
  FindRoomForAim();
}

// On the side on which it lies on no health bar. What numbers still hang there go.
void fight_ui_activeskills::FindRoomForAim() {
  // Without this the areas below would still be measured from the layout before the new hint.
  engine::RectTransform::LayOutNow();
  const fight_manager& fight = *fight_manager::ins;
  Node& prompt = *aimHint->GetNode().Parent();
  const auto& place = *engine::RectTransform::On(prompt);
  // Puts the prompt on one side and tells whether it is clear of health bars there. It changes
  // sides by mirroring about the parent's centre: from 200 right of it, a shift of -400 leads to
  // 200 left of it. A prompt already on the wanted side stays put.
  const auto stand = [&](bool onRight) {
    const float offCentre = place.AreaInParent().Center().x - place.Parent()->LocalRect().Center().x;
    if ((offCentre > 0) != onRight) prompt.SetLocalPosition(prompt.LocalPosition() - Vec3(2 * offCentre, 0, 0));
    const Rect area = AimArea();
    return std::ranges::none_of(fight.actors->GetAllAnimatesAlive(), [&](const fight_actor_animate* actor) {
      const fight_healthbar* bar = actor->healthbar;
      // Actors without a bar, or with a hidden one, do not stand in the way.
      return bar && bar->GetNode().IsActive() && bar->healthbarTargetYRect().Overlaps(area);
    });
  };
  // Tries the left first and stops at the first clear side, where the call has already put the
  // prompt. If both are covered, the last call brings it back to the left.
  if (!stand(false) && !stand(true)) stand(false);
  // Has to follow the choice of side, since AimArea measures the prompt where it stands.
  for (const fight_marker_damageText* number : fight.GetNode().GetAllBelow<fight_marker_damageText>()) {
    if (number->Path().Overlaps(AimArea())) number->GetNode().SetActive(false);
  }
}

Rect fight_ui_activeskills::AimArea() const {
  // Takes two opposite corners from the interface to the screen and from there to the field, where
  // the health bars and numbers are measured too.
  const auto corners = engine::RectTransform::On(*aimHint->GetNode().Parent())->WorldCorners();
  const auto onField = [](const Vec3& corner) {
    const fight_manager& fight = *fight_manager::ins;
    return Vec2(fight.ScreenToFightWorldPos(fight.UICam->WorldToScreen(corner), false));
  };
  return Rect::FromCorners(onField(corners[0]), onField(corners[2]));
}

void fight_ui_activeskills::HideAim() { aimHint->GetNode().Parent()->SetActive(false); }

void fight_ui_activeskills::ActivateCreamSkillSwitchButton() {
  // Asks again because Initialize subscribes this with or without creams.
  if (fight_manager::ins->cream->CreamExists()) CreamSkillSwitchButton->interactable = true;
}

// The bar keeps no mode of its own: both clicks only ask the input to switch.
void fight_ui_activeskills::OnClick_ChooseCream() { fight_manager::ins->input->SwitchToChooseCreamSkill(); }

void fight_ui_activeskills::OnClick_LeaveCream() { fight_manager::ins->input->SwitchToNormal(); }
