#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Data/Rows.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Core/Value.h"
#include "Scenes/fight/core/AutoFightKinds.h"

class IStatDictionary;

// What starts a fight: the floor, the party with the player's strength frozen at that moment, and where to go
// afterwards. A window builds it and hands it to the scene "fight" as a shared pointer; a restart passes the same one
// on.
//   Main::ins->ChangeScene("fight", std::make_shared<FightData>(FightData::Given{.floorStyle = style, …}));
class FightData {
 public:
  static constexpr std::string_view Key_Float_ShowPaellaTutorial = "FightData.Meta.ShowPaellaTutorial";
  static constexpr std::string_view Key_Str_CreamSkinId = "FightData.Meta.CreamSkinId";

  struct HeroData {
    const data_character_element_hero* hero = nullptr;
    int rank = 1;
    float skinAttackPowerMult = 1;
  };
  struct ReturnSceneInfo {
    std::string sceneName;
    engine::Value initData;
    // What a win changes in that. It may hold nothing of the scene that has set the fight off.
    std::function<void(engine::Value& initData, bool isRewarded)> onCleared;
  };
  struct AutoFightOptions {
    FightAutoAI::HeroAIUseSkillMode heroAIUseSkillMode = FightAutoAI::HeroAIUseSkillMode::UseToCounterAndPossible;
    FightAutoAI::AutoAITargetPriority aiDefaultAtkTargetPriority = FightAutoAI::AutoAITargetPriority::None;
    FightAutoAI::AutoAITargetPriority aiSkillTargetPriority = FightAutoAI::AutoAITargetPriority::None;
  };
  struct debug_fight_monsterData {
    // None when the id names no monster.
    const data_character_element_monster* monster() const;

    std::string monsterId;
    int count = 1;
  };
  using MetaDictionary = engine::NameMap<engine::Value>;

  // The kind of stage, which names the fight and writes its result. It and its kinds are in SubOptions.h.
  class SubOptions;
  class SubOptions_Debug;
  class SubOptions_Food;
  class SubOptions_MiningStage;
  class SubOptions_DailyStage;
  class SubOptions_OneTimeStage;
  class SubOptions_Weapon;
  class SubOptions_MazeStage;
  class SubOptions_DailyBossS1;
  class SubOptions_WeeklyBossWeapon;
  class SubOptions_WeeklyBossS2;
  class SubOptions_WeeklyBossS3V2;
  template <class Row>
  class SubOptions_Season;
  using SubOptions_S3 = SubOptions_Season<data_s3_element>;
  using SubOptions_S4 = SubOptions_Season<data_s4_element>;
  using SubOptions_S4Challenge = SubOptions_Season<data_s4Challenge_element>;
  using SubOptions_EpilogueMain = SubOptions_Season<data_epilogueMain_element>;
  class SubOptions_EpilogueSub;

  struct Given {
    const data_floorstyle_element* floorStyle = nullptr;
    float heroCombatPower = 0;
    int monsterLv = 1;
    WorldEffectList worldEffects;
    std::vector<const data_character_element_spirit*> spirits;
    MetaDictionary metaDictionary;
    std::vector<HeroData> heroes;
    int heroDamageLv = 1, heroHPLv = 1, heroWeaponLv = 0;
    const IStatDictionary* statDic = nullptr;  // a UserData::GlobalStat::StatDictionary, which is copied
    StoryList afterStories;
    ReturnSceneInfo returnSceneInfo;
    std::shared_ptr<SubOptions> subOptions;
    std::optional<AutoFightOptions> autoFightOptions;
    bool isRestart = false;
  };

  explicit FightData(Given given);

  // In the order in which they stand on the field.
  const std::vector<HeroData>& heroes() const { return _heroes; }
  void Set_heroes(std::vector<HeroData> party);
  // 1 for a hero who is not in the party.
  int hero_rank(const data_character_element_hero* hero) const;
  float hero_skinAttackPowerMult(const data_character_element_hero* hero) const;
  // 0 when absent. A look-up by name: keep the answer.
  float TryGetHeroGlobalStat(std::string_view key) const;
  // A number or a std::string; zero or empty when absent.
  template <class T>
  T GetMeta(std::string_view key) const {
    const auto found = metaDictionary.find(key);
    return found == metaDictionary.end() ? T{} : found->second.As<T>().value();
  }

  int monsterRank() const { return monster_RankFromLv(monsterLv); }
  static int monster_RankFromLv(int lv);
  float monsterAttackPowerMult() const { return monster_AttackPowerMultFromLv(monsterLv); }
  static float monster_AttackPowerMultFromLv(int lv);
  void SetFloorLv(int lv) { monsterLv = lv; }
  void LvUpFloor(int lvUpAmount) { monsterLv += lvUpAmount; }
  std::string GetCombatPowerDiffString() const;

  bool useDebugMonster() const { return debug_monsters.has_value(); }
  void Set_DebugMonster(std::vector<debug_fight_monsterData> list) { debug_monsters = std::move(list); }
  void OnRestart();

  const data_floorstyle_element* floorStyle;  // may be none
  float heroCombatPower;
  int monsterLv;
  WorldEffectList worldEffects;
  std::vector<const data_character_element_spirit*> spirits;
  int heroHPLv, heroDamageLv, heroWeaponLv;
  std::shared_ptr<const IStatDictionary> statDic;  // never none
  StoryList afterStories;
  ReturnSceneInfo returnSceneInfo;
  std::optional<AutoFightOptions> autoFightOptions;  // in developers' fights only
  std::shared_ptr<SubOptions> subOptions;            // may be none
  bool isRestart;
  std::optional<std::vector<debug_fight_monsterData>> debug_monsters;  // these come instead of the floor's waves
  int monsterLvInitial;
  MetaDictionary metaDictionary;
  std::optional<uint64_t> seed;  // of the rules' random numbers; without one every fight is another

 private:
  std::vector<HeroData> _heroes;
  engine::NameMap<int> heroRankDict;
  engine::NameMap<float> heroSkinAttackPowerMultDict;
};
