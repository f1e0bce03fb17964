/*
 * Answers what a hero costs, needs and owns by looking into the tables for daily stages, unlocks,
 * skins and weapon stages. The hero's name is the link to most of them, and its rank the link to
 * the upgrade prices. Nearly all is looked up anew on each call; the skins are gathered and sorted
 * once and then kept.
 */
#include <algorithm>
#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/Skin.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Progress/Unlock.h"
#include "Data/Stages/Daily.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;
using Hero = data_character_element_hero;

KIND_KEYS(data_character_element_hero, data_character_element, rank_initialize, reorderWeight, weaponSkillInfo)

bool Hero::IsMeleeHero() const {
  // Listed by name: a new hero counts as not melee until it is added here.
  return name == "hero_000" || name == "hero_004" || name == "hero_005" || name == "hero_007";
}

const engine::Sprite* Hero::icon_SD() const { return Icon("heroSD.", name); }
const engine::Sprite* Hero::icon_weapon() const { return Icon("weapon.", name); }
// The upgrade rows are keyed by the rank they lead to. If the last key is 5, rank 4 can still rise
// and rank 5 is the highest.
bool Hero::isMaxRank(int rank) const { return !data::dailyStage().rankUpgradeInfo.Contains(rank + 1); }

std::optional<BigCurrencyAmount> Hero::Get_rankUpgrade_price(int current_rank) const {
  const auto* next = data::dailyStage().rankUpgradeInfo.Find(current_rank + 1);
  if (!next) return {};
  return BigCurrencyAmount{BigCurrency("normal_ether"), next->price};
}

// The kind goes in front of the whole name, so hero_004 is looked up as hero.hero_004.
const std::string& Hero::unlockTask() const { return data::unlockInfo().ConditionOf("hero." + name).unlockTask; }
int Hero::unlockProgress() const { return data::unlockInfo().ConditionOf("hero." + name).unlockProgress; }

const std::vector<const data_skin_element_hero*>& Hero::Get_mySkinList() const {
  if (mySkinList) return *mySkinList;
  // A reference to the kept list, so the sort below works on the member itself. It is stable, so
  // skins of equal rank stay in the order they came in.
  auto& skins = mySkinList.emplace(data_skin_element_hero::Get_SkinList(this));
  std::stable_sort(skins.begin(), skins.end(), [](const auto* a, const auto* b) { return a->rank < b->rank; });
  return skins;
}

std::vector<Hero::WeaponSkillInfoElement> Hero::Get_WeaponInfoList() const {
  std::vector<WeaponSkillInfoElement> infos;
  for (const auto& [skillID, variables] : weaponSkillInfo) infos.push_back({skillID, variables});
  return infos;
}

// The first floor that names this hero wins; 0 means that no floor does.
int Hero::Get_NeedWeaponStageFloor() const {
  for (const auto& [floor, info] : data::weaponStage().floorInfoDic) {
    if (info.unlockWeaponHero_raw == name) return floor;
  }
  return 0;
}

std::string Hero::Get_Weapon_Name() const { return Text("weapon_name", name); }
std::string Hero::Get_Weapon_Story() const { return Text("weapon_story", name); }

std::string Hero::WeaponSkillInfoElement::Get_Language() const {
  // The skill's name is the first argument and the values follow. They lose their sign, so -0.2
  // arrives as 0.2 and the text itself must say whether it is more or less.
  std::vector<FormatArgument> arguments{Text("skill", skillID)};
  for (const auto& [variable, value] : variables) arguments.emplace_back(std::abs(value));
  return FormatList(Text("weapon_skillInfo", skillID), arguments);
}

const engine::Sprite* Hero::WeaponSkillInfoElement::Get_SkillIcon() const { return Icon("skill.", skillID); }
