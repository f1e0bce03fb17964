/*
 * Holds the skills of all characters and answers by id, by character and type, by level and by
 * stats. Set_list takes the loaded tables, drops those without a character, links their pieces and
 * files each under its character and type. A skill's id carries its character, type and number, so
 * RefreshName builds it and the static container methods take it apart again. Get_SkillStat sums a
 * skill's numbers from its caster's rank rows and weapon on first use and keeps the result in the
 * element.
 */
#include "Data/Skills/SkillTable.h"

#include <algorithm>
#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Engine/Draw/Sprite.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

ROW_KEYS(data_skilltable_element, skill_type, characterID, skillID, isClickableSkill, lookSkillTarget, skills)

namespace {

// The position is the enum's value in both directions: RefreshName indexes by it and
// GetSkillTypeFromID casts the position back, so the order must follow SkillType.
constexpr std::string_view kTypeWords[] = {"active", "special", "auto", "default"};  // by SkillType

// How many words of a skill's id are the name of its character.
constexpr std::pair<std::string_view, int> kCasterWords[] = {
    {"hero", 2}, {"spirit", 2}, {"cream", 2}, {"monster", 3}, {"worldeffect", 3}, {"entity", 3}, {"object", 3}};

}  // namespace

const data_character_element* data_skilltable_element::skill_caster_data() const {
  return data::character().Get_element(characterID);
}

const engine::Template* data_skilltable_element::skill_caster_prefab() const {
  const data_character_element* caster = skill_caster_data();
  return caster ? caster->prefab_character_fight() : nullptr;
}

// Only the skills that the player sees have one.
const engine::Sprite* data_skilltable_element::icon() const { return engine::Sprite::Find("skill." + name); }

// Searches from the back, which relies on skills being sorted by rising typeID. With levels 0, 2
// and 5, a typeID of 4 gives level 2; a typeID below the lowest level gives null.
const data_skill_element* data_skilltable_element::skill(int typeID) const {
  const auto level =
      std::find_if(skills.rbegin(), skills.rend(), [&](const auto& each) { return each->typeID <= typeID; });
  return level == skills.rend() ? nullptr : level->get();
}

// The first call for a pair builds the map, later ones return the kept one. Entries of a std::map
// do not move, so the reference stays valid while others are added. Rank rows changed after the
// first call do not show up here.
const SkillStatMap& data_skilltable_element::Get_SkillStat(int rank, int weaponLv) const {
  const auto [entry, isNew] = skillStatCache.try_emplace({weaponLv, rank});
  if (isNew) entry->second = BuildSkillStat(characterID, name, rank, weaponLv);
  return entry->second;
}

SkillStatMap data_skilltable_element::BuildSkillStat(std::string_view characterID, std::string_view skillName, int rank,
                                                     int weaponLv) {
  SkillStatMap stats;
  const data_character_element* caster = data::character().Get_element(characterID);
  if (!caster) return stats;
  if (caster->rankInfo.empty()) {
    engine::LogWarning(characterID, " skillStat Empty!");
    return stats;
  }
  for (const auto& row : caster->rankInfo) {
    const auto* ofSkill = dynamic_cast<const RankInfo_skill*>(row.get());
    // Rows add up over the ranks. With area 2 at rank 1 and area 0.5 at rank 3, rank 2 gives 2 and
    // rank 3 gives 2.5.
    if (ofSkill && ofSkill->skillName == skillName && row->rank <= rank) stats[row->variable] += row->value;
  }

  const auto* hero = dynamic_cast<const data_character_element_hero*>(caster);
  // The weapon's part is for heroes only and starts at the level from Get_NeedWeaponLv; below it
  // the rank sums are the whole result.
  if (!hero || weaponLv < hero->Get_NeedWeaponLv()) return stats;
  if (const auto* fromWeapon = hero->weaponSkillInfo.Find(skillName)) {
    for (const auto& [variable, value] : *fromWeapon) stats[variable] += value;
  }
  return stats;
}

// Gathers the templates made from rows inside spawn subactions, over all levels. The pointers
// still belong to those subactions, so they must not outlive this element.
std::vector<const engine::Template*> data_skilltable_element::ObjectsInRow() const {
  std::vector<const engine::Template*> objects;
  for (const auto& level : skills) {
    for (const auto& action : level->actions) {
      for (const auto& subaction : action->subactions) {
        const auto* spawn = dynamic_cast<const data_skillsubaction_element_objectspawn*>(subaction.get());
        if (spawn && spawn->objectInRow.made) objects.push_back(spawn->objectInRow.made.get());
      }
    }
  }
  return objects;
}

std::string data_skilltable_element::ToString_name() const { return Text("skill", name); }

std::string data_skilltable_element::ToString_info(const SkillStatMap& statDictionary) const {
  const auto stat = [&](std::string_view code) {
    const auto found = statDictionary.find(code);
    return found == statDictionary.end() ? 0.0f : found->second;
  };
  // The text picks its numbers by position, so this order is fixed: {0} is damageEffectiveness and
  // {4} is shieldDamageReductionFactor. A stat that the skill lacks is shown as 0.
  return Format(Text("skill_info", name), stat("damageEffectiveness"), stat("area"), stat("duration"),
                stat("hpEffectiveness"), stat("shieldDamageReductionFactor"));
}

std::string data_skilltable_element::ToString_type() const { return Text("skillType", engine::EnumName(skill_type)); }

void data_skilltable_element::Preload() const {
  if (const data_character_element* caster = skill_caster_data()) FindPrefab(caster->prefabPath());
  icon();
  for (const auto& level : skills) level->Preload();
}

// The number is padded to three digits, so hero_004 with the type Active and skillID 7 becomes
// hero_004_active_007. Call it after a change to any of the three parts.
const std::string& data_skilltable_element::RefreshName() {
  return name = Format("{0}_{1}_{2:000}", characterID, kTypeWords[static_cast<int>(skill_type)], skillID);
}

// The links are raw pointers from each piece to its owner. Pieces added or replaced later have
// none until this runs again; moving the unique_ptr of the table does not break them, since the
// table itself stays in place.
void data_skilltable_element::LinkPieces() {
  for (const auto& level : skills) {
    level->parent = this;
    for (const auto& action : level->actions) {
      action->parent_skill = level.get();
      for (const auto& subaction : action->subactions) {
        subaction->parent_action = action.get();
        for (const auto& decoration : subaction->decorations) decoration->parent_subaction = subaction.get();
      }
    }
  }
}

void data_skilltable_container::Set_list(std::vector<std::unique_ptr<data_skilltable_element>> tables,
                                         const data_character_container& casters) {
  // Sorting first also puts each list in byCharacter in name order, as tables are appended one by
  // one.
  std::sort(tables.begin(), tables.end(), [](const auto& a, const auto& b) { return a->name < b->name; });
  for (auto& table : tables) {
    if (!casters.Get_element(table->characterID)) {
      engine::LogWarning(table->characterID, " 캐릭터 데이터가 존재하지 않습니다. 로드하지 않습니다! \n",
                         "[이 상태에서 스킬을 편집하고 저장하면 해당 데이터가 제거됩니다.]");
      continue;
    }
    table->LinkPieces();
    // Taken before the move empties table. It is used only if Add accepts the element, so a
    // refused one never enters byCharacter.
    const data_skilltable_element* added = table.get();
    if (Add(std::move(table))) byCharacter[added->characterID][added->skill_type].push_back(added);
  }
}

const data_skilltable_element* data_skilltable_container::GetTableFromID(std::string_view skilltableID) const {
  if (const auto* table = Find(skilltableID)) return table;
  GetCharacterID(skilltableID);  // warns of an id that could never be found
  return nullptr;
}

data_skilltable_container::List data_skilltable_container::DictAsList() const {
  if (byCharacter.empty()) engine::LogError("Skilltable dictionary is EMPTY!");
  List all;
  for (const auto& [character, byType] : byCharacter) {
    for (const auto& [type, tables] : byType) all.insert(all.end(), tables.begin(), tables.end());
  }
  return all;
}

// The type is the second part from the end, which holds however many words the character has:
// hero_004_active_000 gives active, the first word, and so the SkillType of value 0.
SkillType data_skilltable_container::GetSkillTypeFromID(std::string_view skilltableID) {
  const auto* word = std::find(std::begin(kTypeWords), std::end(kTypeWords), NamePart(skilltableID, -2));
  if (word == std::end(kTypeWords)) throw std::out_of_range(engine::Concat("No skill type in ", skilltableID));
  return static_cast<SkillType>(word - kTypeWords);
}

// The first word decides how many words belong to the character: hero_004_active_000 starts with
// hero, so two are joined to hero_004, while a monster id gives three. An unknown start gives an
// empty string and a warning.
std::string data_skilltable_container::GetCharacterID(std::string_view skilltableID) {
  for (const auto& [start, words] : kCasterWords) {
    if (!skilltableID.starts_with(start)) continue;
    std::string character = NamePart(skilltableID, 0);
    for (int word = 1; word < words; ++word) character += "_" + NamePart(skilltableID, word);
    return character;
  }
  engine::LogWarning("Skill ID Format Wrong : ", skilltableID);
  return {};
}
