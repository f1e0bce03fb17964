/*
 * Lets a tester put a character on a spot of the fight and play its actions one by one. Started
 * fills the dropdown and places the first choice, and Place is the step for each choice: it clears
 * the buttons, puts the former actor away, instantiates the new one and offers what its test
 * helper lists. A button acts on whoever stands there when it is clicked.
 */
#include "Data/Tables.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Dropdown.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/testmode/TestMode.h"
#include "Utilities/Widgets/ui_button.h"

// One place of the fight's test mode: a list of who may stand there, and a button for each thing that the chosen one
// can play.
class TestStagePlace : public Component {
 public:
  FIELDS(Component, family, first, x, who, actions, actionPrefab, Place);

  void Started() override {
    std::vector<std::string> names;
    int chosen = 0;
    for (const data_character_element* row : data::character().list()) {
      if (!row->name.starts_with(family) || !Template::Exists(row->prefabPath())) continue;
      // Taken before the name is added, so the size is the index it will get. If the name is not
      // found, the first entry stays chosen.
      if (row->name == first) chosen = static_cast<int>(names.size());
      names.push_back(row->name);
    }
    who->SetOptions(std::move(names));
    // Set silently because the next line starts Place itself, so the first actor is not placed
    // twice.
    who->SetValueSilently(chosen);
    StartRoutine(Place(chosen));
  }

  Routine Place(int index) {
    actions->DestroyChildren();
    if (placed) SendOff(*placed->Get<fight_actor>());
    const fight_manager& fight = *fight_manager::ins;
    const data_character_element& row = *data::character().Find(who->Options()[index]);
    placed = &row.prefab_character_fight()->Instantiate(*fight.Fight_World_Parent);
    placed->SetWorldPosition({x, fight.ground_y(), fight.play_area_z()});
    // Only a row with a default outfit under this name gets a skin here.
    if (const auto* outfit = data::skin().Find(Concat("hero.", row.name, ".default.000")))
      placed->Get<KervoSkinManager>()->Initialize(KervoSkinManager::SkinInitData(outfit), fight.prefabVarietyPooler);
    const Ref<Node> actor = placed;
    co_await NextFrame();  // it initialises itself
    co_await NextFrame();
    // Another choice may have been made during the two frames. This routine then stops, so that it
    // adds no buttons for an actor already replaced.
    if (actor != placed) co_return;
    // Turns the actor towards the middle: at x = 3 it faces -1, at x = -3 it faces 1.
    actor->Get<fight_actor>()->SetDirection(x > 0 ? -1 : 1);
    if (const auto* helper = actor->Get<fight_testmode_helper>()) {
      for (const data_skilltable_element* table : helper->valid_skills) Offer(table->name);
      for (const std::string& action : helper->additional_actions) Offer(action);
      for (const char* animation : {"Awake", "Idle_Fight", "Run_Fight", "Stunned", "Dying"}) Offer(animation);
    }
  }

 private:
  // With whom it has called. They are only put away, since their shots may still be in the air.
  static void SendOff(fight_actor& leaving) {
    fight_manager_actor& roster = *fight_manager::ins->actors;
    if (dynamic_cast<fight_actor_animate*>(&leaving)) {
      // The whole team of the leaving actor goes, itself included if it is on the roster. Each is
      // marked dead and registered as such before its node is hidden.
      for (fight_actor_animate* ally : roster.GetAllAnimates()) {
        if (ally->GetTeam() != leaving.GetTeam()) continue;
        ally->isDead = true;
        roster.RegisterDiedAnimates(ally);
        ally->GetNode().SetActive(false);
      }
    }
    leaving.GetNode().SetActive(false);
  }

  void Offer(const std::string& action) {
    Node& button = actionPrefab->Instantiate(*actions);
    button.SetName(action);
    const std::string& row = who->Options()[who->GetValue()];
    // Cuts the row's name and the separator after it, so for a row "hero.a" the action
    // "hero.a.skill" reads "skill". Other actions keep their full name.
    button.GetBelow<engine::Text>()->SetText(action.starts_with(row) ? action.substr(row.size() + 1) : action);
    button.Get<ui_button>()->OnClick.Add(this, [this, action] {
      if (placed) placed->Get<fight_testmode_helper>()->PlayAction(action);
    });
  }

  std::string family, first;  // the start of its rows' names, and who stands there at first
  float x = 0;
  Ref<engine::Dropdown> who;
  Ref<Node> actions, placed;
  const Template* actionPrefab = nullptr;
};
REGISTER_CLASS(TestStagePlace);
