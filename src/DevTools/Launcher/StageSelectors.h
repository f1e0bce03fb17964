#pragma once

#include <memory>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Ui/Dropdown.h"
#include "Utilities/Vocabulary.h"

// Chooses a floor of one kind of stage; each kind knows where the tables keep it.
class fightdebug_ui_stageselect_base : public Component {
 public:
  // Each kind has a subclass, which the clipboard names by "$type".
  struct InstanceState : engine::Described {
    static void Describe(Class<InstanceState>& c) {}
  };
  struct Choice {
    const data_floorstyle_element* floorStyle = nullptr;
    WorldEffectList worldEffects;
    int monsterLv = 1;
  };
  static void Describe(Class<fightdebug_ui_stageselect_base>& c);

  virtual void Initialize() {}
  const data_floorstyle_element* selected_floorStyle() const { return Selected().floorStyle; }
  WorldEffectList selected_worldeffects() const { return Selected().worldEffects; }
  int selected_floorMonsterLv() const { return Selected().monsterLv; }
  virtual bool useCustomMonster() const { return false; }
  virtual std::shared_ptr<InstanceState> DumpState() const { return nullptr; }
  virtual void RestoreState(const InstanceState* state) {}

 protected:
  virtual Choice Selected() const = 0;
};

// Shows one selector at a time.
class fightdebug_ui_stagetypeselect : public Component {
 public:
  enum class StageType { Food, OneTime, Daily, Mining, Weapon, Maze, DailyBossS1, S3, S4, Custom };
  static void Describe(Class<fightdebug_ui_stagetypeselect>& c);

  void Initialize();
  void Select(StageType type);
  void ActivateUI(StageType type);
  void OnStageTypeDropdownValueChanged(int index) { ActivateUI(static_cast<StageType>(index)); }
  StageType GetCurrentStageType() const { return static_cast<StageType>(stageTypeDropdown->GetValue()); }

  // The one shown last. It is hidden while the chosen type has no selector.
  Ref<fightdebug_ui_stageselect_base> current_ui;

 private:
  Ref<engine::Dropdown> stageTypeDropdown;
  std::vector<Ref<fightdebug_ui_stageselect_base>> ui_stageselects;
};
