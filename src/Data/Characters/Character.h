/*
 * Describes what can stand in a fight: an abstract base with the shared stats, template and skill
 * queries, subclasses with the fields and naming rules of their kind, and a container that finds
 * them by code. Two small interfaces carry in what the tables do not know, the player's bonuses
 * and the facts of a template's actor. Level, rank and bonuses are handed over with each call, so
 * one element can serve many fighters at once. Some kinds cut their type or stage out of the name,
 * which makes the form of the name part of the data's rules.
 */
#pragma once

#include <optional>

#include "Data/Characters/RankInfo.h"
#include "Data/DataContainer.h"
#include "Data/Kinds.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/NameMap.h"
#include "Engine/Core/OrderedMap.h"

// The player's bonuses from mining levels and heirlooms, as shares. What it does not hold is 0.
class IStatDictionary {
 public:
  virtual float Get_statAmount(std::string_view code) const = 0;
  virtual float Get_collection_total_hp() const = 0;
  virtual float Get_collection_total_damage() const = 0;

 protected:
  // Protected and not virtual: whoever holds only the interface cannot delete the object behind
  // it.
  ~IStatDictionary() = default;
};

// What the actor on a character's fight template tells the tables.
class IFightTemplateActor {
 public:
  virtual bool IsSpawnPointFixed() const = 0;
  virtual engine::Vec2 SpawnPoint() const = 0;
  // Has a default, so only actors that want to be loaded with the stage need to override it.
  virtual bool IsPreloadedInStage() const { return false; }

 protected:
  ~IFightTemplateActor() = default;
};

using SkillTableList = std::vector<const data_skilltable_element*>;

// Anybody and anything that can stand in a fight. All its numbers come from its rank rows.
class data_character_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_character_element>& c);

  // The sum of the stat rows up to this rank, without gold levels, rank multiplier or bonuses.
  float Get_RankInfo_Stat(int rank, std::string_view variable) const;
  // The level picks the gold factor, while the rank counts twice: in the rows and in the rank
  // multiplier. A null statDic leaves the player's bonuses out.
  float Get_damage(int damageLv, int rank, float mult, const IStatDictionary* statDic = nullptr) const;
  float Get_hp(int hpLv, int rank, float mult, const IStatDictionary* statDic = nullptr) const;
  // Static, since nothing of the character's own rows goes in.
  static float Get_hp_hardcoded(int hpLv, int rank, float mult, float hpEffectiveness);
  // Unlike damage and hp, speed and defense do not grow with gold levels or the rank multiplier.
  float Get_moveSpeed_rank(int rank) const { return Get_RankInfo_Stat(rank, "moveSpeed"); }
  float Get_defense(int rank) const { return Get_RankInfo_Stat(rank, "defense"); }

  const engine::Sprite* icon() const;
  const engine::Sprite* portrait() const;
  const engine::Sprite* portrait_locked() const;
  std::string ToString_name() const;
  std::string ToString_story() const;

  // The one hook for where the fight template lies; every prefab_ query below depends on it.
  virtual std::string prefabPath() const;
  const engine::Template* prefab_character_fight() const;
  bool prefab_spawnPointFixed() const;
  engine::Vec2 prefab_spawnAt() const;

  // Refers into the skill table, or to a shared empty list if there is nothing, so the result must
  // not be kept longer than that table.
  const SkillTableList& GetSkilltables(SkillType type) const;
  const SkillTableList& default_skill_tables() const { return GetSkilltables(SkillType::Default); }
  const SkillTableList& auto_skill_tables() const { return GetSkilltables(SkillType::Auto); }
  const data_skilltable_element* active_skill_table() const;  // of heroes, creams and spirits
  void PreloadResources() const;

  // Pure, so that the base cannot be created by itself. It still has a body in the .cpp, because
  // the destructor of each subclass calls it.
  ~data_character_element() override = 0;

  float baseRunAnimMeter = 0;  // the way that one cycle of its run covers; 0: not paced
  bool undying = false;
  int targetWeight = 0;
  // Owned through pointers, since a row is either of a stat or of a skill, and the sums tell the
  // two apart by their dynamic type.
  RankInfoList rankInfo;

 protected:
  const IFightTemplateActor* TemplateActor() const;
  float FirstRankValue(std::string_view skill, std::string_view variable) const;

 private:
  // By variable, then by rank. The getter only ever adds to it, so the rank rows must stay as they
  // are once a stat has been asked for; a later change would not show.
  mutable engine::NameMap<std::unordered_map<int, float>> statCache;
};

// A hero whose prices, unlock condition and weapon floor stand in other tables, where they are
// looked up by its name or rank on each call. Only the list of skins is kept.
class data_character_element_hero : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_hero>& c);

  using SkillVariables = engine::OrderedMap<std::string, float>;

  // What the hero's weapon adds to one skill.
  struct WeaponSkillInfoElement {
    std::string Get_Language() const;
    const engine::Sprite* Get_SkillIcon() const;

    std::string skillID;
    // The order matters: Get_Language hands the values to the text by position.
    SkillVariables variables;
  };

  bool IsMeleeHero() const;
  const engine::Sprite* icon_SD() const;
  const engine::Sprite* icon_weapon() const;
  bool isMaxRank(int rank) const;
  // Empty at the highest rank, where there is nothing left to buy.
  std::optional<BigCurrencyAmount> Get_rankUpgrade_price(int current_rank) const;
  const std::string& unlockTask() const;
  int unlockProgress() const;
  const std::vector<const data_skin_element_hero*>& Get_mySkinList() const;  // by rank

  std::vector<WeaponSkillInfoElement> Get_WeaponInfoList() const;
  int Get_NeedWeaponStageFloor() const;
  // A weapon on floor 10 needs level 11. Without any floor it is 0 + 1 = 1.
  int Get_NeedWeaponLv() const { return Get_NeedWeaponStageFloor() + 1; }
  std::string Get_Weapon_Name() const;
  std::string Get_Weapon_Story() const;

  int rank_initialize = 0;
  int reorderWeight = 0;  // the lowest stands in front
  engine::OrderedMap<std::string, SkillVariables> weaponSkillInfo;

 private:
  // Empty until first asked for. Being optional, it tells "not searched yet" from "has no skins",
  // so a hero without skins is searched for only once.
  mutable std::optional<std::vector<const data_skin_element_hero*>> mySkinList;
};

// Named monster_<stage>_<id>.
class data_character_element_monster : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_monster>& c);

  std::string stage() const;
  std::string prefabPath() const override;
  bool prefab_preloadInStage() const;
  const SkillTableList& special_skill_tables() const { return GetSkilltables(SkillType::Special); }

  MonsterType monsterType = MonsterType::Small;
};

// A kitchen trouble that lies on a whole fight. Named worldeffect_<type>_<id>.
class data_character_element_worldeffect : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_worldeffect>& c);

  enum class WorldEffectBeginCondition { Immediate, FightBegin };
  enum class WorldEffectStopCondition { CasterDead, FloorCleared };
  enum class WorldeffectType { Countable, Evadable };

  std::string worldeffectTypeStr() const;
  WorldeffectType worldeffectType() const;  // throws for any other type text
  std::string prefabPath() const override;
  std::string ToString_info() const;

  WorldEffectBeginCondition beginCondition = WorldEffectBeginCondition::Immediate;
  WorldEffectStopCondition stopCondition = WorldEffectStopCondition::CasterDead;
};

class data_character_element_cream : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_cream>& c);

  std::string Get_skillInfo_Active() const { return {}; }  // the screen of the cream has words of its own
  // Read at rank 1, so a higher rank does not change it. Without a matching row it is 0.
  float Get_skillInfo_Active_Cooltime() const { return FirstRankValue("active_000", "cooltime"); }
};

class data_character_element_spirit : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_spirit>& c);

  std::string Get_skillInfo_Passive() const;
  std::string Get_skillInfo_Active() const;
  float Get_skillInfo_Active_Cooltime() const { return FirstRankValue("active_000", "cooltime"); }
};

// Something that a stage puts into the fight.
class data_character_element_object : public data_character_element {
 public:
  static void Describe(engine::Class<data_character_element_object>& c);
};

// Both lists keep the order and the duplicates of the codes, but leave out those that give no
// element of the wanted kind. The result can be shorter than the input, so do not pair the two by
// index.
class data_character_container : public DataContainer_Json<data_character_element> {
 public:
  HeroList Get_Heroes(const Codes& codes) const;
  WorldEffectList Get_WorldEffects(const Codes& codes) const;
};
