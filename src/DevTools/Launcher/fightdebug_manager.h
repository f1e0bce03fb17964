/*
 * Declares the launcher's settings and the calls that carry them around. DumpCurrentSettings
 * collects them from the toggles and panels and UseInitData spreads them out again, so a new
 * setting needs a place in both, in InitializeData and in its description. Between the two they
 * travel as a shared object with a fight or as JSON through the clipboard.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "DevTools/Launcher/StageSelectors.h"
#include "DevTools/Launcher/StageStatus.h"
#include "Scenes/fight/core/FightData.h"
#include "User/Growth/GlobalStat.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

class CharacterToggle;
class fightdebug_ui_monster_toggle;

// The launcher's root. It has the toggles of heroes, monsters and world effects, asks its two panels for the rest, and
// starts an ordinary fight that comes back with these settings.
class fightdebug_manager : public Component, public IPrefabInitializable {
 public:
  // Adds a limit and a description but no data, so nothing is lost when it is used as its base.
  struct MonsterCount : FightData::debug_fight_monsterData {
    static constexpr int kMost = 999;
    static void Describe(Class<MonsterCount>& c);
  };
  // All settings; as JSON they are what the clipboard holds.
  struct InitializeData {
    static void Describe(Class<InitializeData>& c);

    fightdebug_ui_stagetypeselect::StageType stageType{};
    // May be null, and is then passed on to the selector as a null pointer.
    std::shared_ptr<fightdebug_ui_stageselect_base::InstanceState> stageSelectState;
    Codes heroesSelected;
    std::optional<fightdebug_ui_stageStatus::InstanceState> stageStatusState;
    bool useCustomWorldeffect = false;
    Codes customWorldeffects;
    bool useCustomMonster = false;
    // Can be filled while useCustomMonster is false, in which case UseInitData ignores it.
    std::vector<MonsterCount> customMonsters;
  };
  // The launcher that was created first. Monster toggles report to it.
  static inline Ref<fightdebug_manager> ins;
  static void Describe(Class<fightdebug_manager>& c);

  void Created() override;
  void Initialize(const Value& value) override;

  // None, and an error, without a floor.
  std::shared_ptr<FightData> BuildFightData() const;
  void OnClick_Fight();
  void OnClick_Exit();

  InitializeData DumpCurrentSettings() const;
  void UseInitData(const InitializeData& data);
  static std::string DumpToJson(const InitializeData& data);
  // Throws with the reason.
  static InitializeData RestoreFromJson(std::string_view text);
  void SaveToClipboard();
  void RestoreFromClipboard();

  // Gives the panel of the stage type selected now. Ask again after a Select instead of keeping
  // the reference.
  fightdebug_ui_stageselect_base& CurrentSelector() const { return *ui_stagetypeselect->current_ui; }
  Codes GetSelectedHeroNames() const;
  // For callers that have no stats at hand. BuildFightData passes its own, so that they are not
  // built twice.
  float CalculateHeroAvgCp() const { return CalculateHeroAvgCp(CustomStatDic()); }
  float CalculateHeroAvgCp(const UserData::GlobalStat::StatDictionary& statDic) const;

  bool useCustomWorldeffect() const { return toggle_customWorldeffect->IsOn(); }
  void OnUseCustomWorldeffectToggle(bool isOn) { worldeffect_selector_parent->SetActive(isOn); }
  WorldEffectList GetCustomWorldeffects() const;

  void ShowMonsterPicker(bool shown) { monster_selector_root->SetActive(shown); }
  void Toggle_LoadMinions(bool load);
  void OnClick_Monster_Edit(fightdebug_ui_monster_toggle* target);
  void OnSummonCountChanged(const std::string& text);

  // Null while no monster is being edited. Public because a monster toggle compares itself with it
  // when switched off.
  Ref<fightdebug_ui_monster_toggle> edit_target;

 private:
  using Toggles = std::vector<Ref<CharacterToggle>>;

  void MakeToggles();
  void RestoreMonsters(const std::vector<MonsterCount>& monsters);
  std::vector<MonsterCount> ChosenMonsters() const;
  UserData::GlobalStat::StatDictionary CustomStatDic() const;

  Ref<Node> hero_selector_parent, monster_selector_parent, worldeffect_selector_parent, monster_selector_root;
  const Template *hero_selector_toggle_prefab = nullptr, *monster_seletor_group_prefab = nullptr;
  const Template *monster_seletor_toggle_prefab = nullptr, *worldeffect_toggle_prefab = nullptr;
  Ref<engine::Toggle> toggle_customWorldeffect;
  Ref<fightdebug_ui_stagetypeselect> ui_stagetypeselect;
  Ref<fightdebug_ui_stageStatus> _ui_stageStatus;
  Ref<engine::Text> CurrentEditText;
  Ref<engine::TextField> SummonCountInputField;
  Toggles hero_toggles, worldeffect_toggles;
  // Kept in their own type, unlike the other two lists, because the counts and the editing need
  // more than the base toggle offers.
  std::vector<Ref<fightdebug_ui_monster_toggle>> monster_toggles;
};
