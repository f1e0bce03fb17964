#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Ui/Dropdown.h"
#include "Engine/Ui/TextField.h"
#include "Utilities/Vocabulary.h"

class LevelList;

// Every number of a launched fight that is no choice of floor or actors, and the two strengths that follow from them.
class fightdebug_ui_stageStatus : public Component {
 public:
  using Levels = OrderedMap<std::string, int>;  // by row; only those above 0
  struct InstanceState {
    static void Describe(Class<InstanceState>& c);

    int monsterLv = 0, heroHPLv = 0, heroDamageLv = 0, heroRank = 0;
    float heroSkinMult = 0, creamSkinMult = 0;
    int heroWeaponLv = 0;
    Levels miningLvElemDic, collectionElemDic;
    int heroSpiritSelectedIndex = 0;
  };
  static void Describe(Class<fightdebug_ui_stageStatus>& c);

  void Initialize();
  void OnMonsterLvChanged();
  void OnHeroStatChanged();
  void Set_StageFloorMonsetStatus();
  void Set_DefaultSetup();
  // Throws when a field holds no number.
  InstanceState DumpState() const;
  void RestoreState(const std::optional<InstanceState>& state);

  // A field that holds no number reads as the least that makes sense.
  int monsterLv() const;
  int monsterRank() const;
  float monsterAtkPwrMult() const;
  int heroHPLv() const;
  int heroDamageLv() const;
  int heroRank() const;
  float heroSkinMult() const;
  int heroWeaponLv() const;
  std::vector<const data_character_element_spirit*> spirits() const;
  static int GoldLvMax(std::string_view id);
  Levels GetMiningDic() const;
  Levels GetCollectionDic() const;

 private:
  void ColorMonsterPower();

  Ref<engine::TextField> input_monsterLv, input_heroHPLv, input_heroDamageLv;
  Ref<engine::TextField> input_heroRank, input_heroSkinMult, input_heroWeaponLv;
  Ref<engine::Text> text_monsterRank, text_monsterAttackPowerMult, text_monsterCombatPower, text_heroCombatPower;
  Ref<engine::Dropdown> dropdown_heroSpirit;
  Ref<LevelList> ui_collection, ui_mining;
  float monsterCombatPower = 0, heroCombatPowerAvg = 0;
};
