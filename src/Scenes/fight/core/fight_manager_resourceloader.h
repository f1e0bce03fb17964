#pragma once

#include <span>
#include <vector>

#include "Scenes/fight/core/FightData.h"
#include "Utilities/Vocabulary.h"

class PictureKeeper;

// Loads and pools all that a fight may need before it begins, so that nothing waits for the disk between the intro and
// the verdict. What is missing is reported and left out.
class fight_manager_resourceloader : public Component {
 public:
  static constexpr int kNoMaximum = -1;

  static void Describe(Class<fight_manager_resourceloader>& c);

  void LoadResources(const FightData& fightData);
  // Once the fight is built: for the party's costumes, and the panels that are still hidden.
  void KeepPicturesOf(const Node& scene);

  // As many copies of each as its ResourcePreloadInfo says. A template that has a pool keeps it as it is.
  void PoolPrefabs(const std::vector<const Template*>& prefabs);
  void PoolPrefab(const Template* prefab, int poolCount, int maxPoolCount);

  void LoadSFXes();
  void LoadBTs();
  void LoadBG(const FightData& fightData);
  void LoadDamageTexts();
  void LoadPublicEffects();
  void LoadWarnAreas();
  void LoadDebugMonsters(std::span<const FightData::debug_fight_monsterData> monsters);
  void LoadStageResources(const data_floorstyle_element& floorstyle);
  void LoadWorldeffectResources(const WorldEffectList& worldEffects);
  void LoadHeroResources(std::span<const FightData::HeroData> heroes);
  void LoadCompanionResources(const FightData& fightData);
  void PreloadCharacterResources(const data_character_element& character);
  void PreloadSkillPrefabs(const data_character_element& character);
  void PreloadEffectPrefabs(const data_character_element& character);

  int defaultPoolCounts = 5;

 private:
  void PoolFolder(std::string_view folder, std::string_view below = {});
  void PoolSkillObjects(std::string casters);
  void PoolWhatIsNamedBy(const Template& prefab);
  void LoadListedCharacter(const std::string& id);

  Ref<PictureKeeper> pictures;
};
