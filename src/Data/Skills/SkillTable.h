#pragma once

#include <map>

#include "Data/DataContainer.h"
#include "Data/Skills/Skill.h"

class data_character_container;

// One skill of one character, with its levels. Its name is <character>_<type>_<number>: hero_004_active_000.
class data_skilltable_element : public DataElement_Json, public KervoPreloadable {
 public:
  static void Describe(engine::Class<data_skilltable_element>& c);

  const data_character_element* skill_caster_data() const;
  const engine::Template* skill_caster_prefab() const;
  const engine::Sprite* icon() const;

  // The highest level up to typeID; 0 asks for the base level.
  const data_skill_element* skill(int typeID) const;
  // The caster's rank rows for this skill, and what a hero's weapon adds. Kept for each rank and weapon level.
  const SkillStatMap& Get_SkillStat(int rank, int weaponLv) const;
  static SkillStatMap BuildSkillStat(std::string_view characterID, std::string_view skillName, int rank, int weaponLv);

  // The skill objects that have no files of their own.
  std::vector<const engine::Template*> ObjectsInRow() const;

  std::string ToString_name() const;
  std::string ToString_info(const SkillStatMap& statDictionary) const;
  std::string ToString_type() const;
  void Preload() const override;

  const std::string& RefreshName();
  // Tells every level, action, subaction and decoration whose it is.
  void LinkPieces();

  SkillType skill_type = SkillType::Active;
  std::string characterID;
  int skillID = 0;
  bool isClickableSkill = false;  // false: the player aims it by dragging
  bool lookSkillTarget = false;
  std::vector<std::unique_ptr<data_skill_element>> skills;  // by rising typeID

 private:
  mutable std::map<std::pair<int, int>, SkillStatMap> skillStatCache;
};

// All skills, in the order of their names.
class data_skilltable_container : public DataContainer_Json<data_skilltable_element> {
 public:
  using ByType = engine::OrderedMap<SkillType, List>;

  // Skips, with a warning, a skill whose character does not exist.
  void Set_list(std::vector<std::unique_ptr<data_skilltable_element>> tables, const data_character_container& casters);

  const engine::OrderedMap<std::string, ByType>& skilltable_dict() const { return byCharacter; }
  const data_skilltable_element* GetTableFromID(std::string_view skilltableID) const;
  List DictAsList() const;

  static SkillType GetSkillTypeFromID(std::string_view skilltableID);  // throws where it names none
  static std::string GetCharacterID(std::string_view skilltableID);

 private:
  engine::OrderedMap<std::string, ByType> byCharacter;
};
