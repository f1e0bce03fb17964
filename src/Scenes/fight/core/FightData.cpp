/*
 * Holds the parameters a fight is started with and answers questions about party and monster
 * level. The constructor takes over what it is given, deep-copies the player's stats, sorts the
 * party, and fills two look-ups by hero name from which rank and skin multiplier are answered. The
 * monster level may change during the fight; a second copy of the starting level lets OnRestart go
 * back to it.
 */
#include "Scenes/fight/core/FightData.h"

#include <algorithm>
#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/Economy/CreamSkin.h"
#include "Data/Economy/Global.h"
#include "Data/data.h"
#include "User/Account/User.h"
#include "User/Growth/CombatPower.h"
#include "User/Town/Town.h"
#include "Utilities/Text/Format.h"

namespace {

// The cast yields null both for a null pointer and for another kind of dictionary. Either way an
// empty dictionary is made, so statDic can be read without a check.
std::shared_ptr<const IStatDictionary> FrozenCopyOf(const IStatDictionary* stats) {
  using StatDictionary = UserData::GlobalStat::StatDictionary;
  const auto* given = dynamic_cast<const StatDictionary*>(stats);
  return std::make_shared<StatDictionary>(given ? given->DeepCopy() : StatDictionary());
}

template <class T>
T OfHeroOrOne(const engine::NameMap<T>& values, const data_character_element_hero* hero) {
  const auto found = hero ? values.find(hero->name) : values.end();
  return found == values.end() ? 1 : found->second;
}

}  // namespace

const data_character_element_monster* FightData::debug_fight_monsterData::monster() const {
  return data::character().Get_element<data_character_element_monster>(monsterId);
}

FightData::FightData(Given given)
    : floorStyle(given.floorStyle),
      heroCombatPower(given.heroCombatPower),
      monsterLv(given.monsterLv),
      worldEffects(std::move(given.worldEffects)),
      spirits(std::move(given.spirits)),
      heroHPLv(given.heroHPLv),
      heroDamageLv(given.heroDamageLv),
      heroWeaponLv(given.heroWeaponLv),
      statDic(FrozenCopyOf(given.statDic)),
      afterStories(std::move(given.afterStories)),
      returnSceneInfo(std::move(given.returnSceneInfo)),
      autoFightOptions(given.autoFightOptions),
      subOptions(std::move(given.subOptions)),
      isRestart(given.isRestart),
      monsterLvInitial(given.monsterLv),
      metaDictionary(std::move(given.metaDictionary)) {
  Set_heroes(std::move(given.heroes));
  for (const HeroData& member : _heroes) {
    heroRankDict[member.hero->name] = member.rank;
    heroSkinAttackPowerMultDict[member.hero->name] = member.skinAttackPowerMult;
  }
  // With no user loaded there is no town to ask, and the skin entry is left out.
  if (const auto* creamSkin = User::userData ? User::userData->town->Get_CreamSkin() : nullptr) {
    metaDictionary.emplace(Key_Str_CreamSkinId, creamSkin->name);
  }
}

void FightData::Set_heroes(std::vector<HeroData> party) {
  _heroes = std::move(party);
  // Stable, so heroes of equal weight keep the order in which they were given. The comparison
  // reads each hero, so none may be null.
  std::stable_sort(_heroes.begin(), _heroes.end(),
                   [](const HeroData& a, const HeroData& b) { return a.hero->reorderWeight < b.hero->reorderWeight; });
}

int FightData::hero_rank(const data_character_element_hero* hero) const { return OfHeroOrOne(heroRankDict, hero); }

float FightData::hero_skinAttackPowerMult(const data_character_element_hero* hero) const {
  return OfHeroOrOne(heroSkinAttackPowerMultDict, hero);
}

float FightData::TryGetHeroGlobalStat(std::string_view key) const { return statDic->Get_statAmount(key); }

// Five levels make a rank: 4 gives 1, 5 gives 2, and 12 gives floor(2.4) + 1 = 3.
int FightData::monster_RankFromLv(int lv) { return static_cast<int>(std::floor(lv / 5.0f)) + 1; }

float FightData::monster_AttackPowerMultFromLv(int lv) { return data::global().Get_monster_statMult(lv); }

std::string FightData::GetCombatPowerDiffString() const {
  // Written as a negation so that NaN is caught along with zero and negative power, before the
  // division. Otherwise 1500 against 1000 gives "1.50".
  if (!(heroCombatPower > 0)) return "0";
  return Format("{0:0.00}", UserData::CombatPower::Get_MonsterCombatPower_FromFightData(*this) / heroCombatPower);
}

// Takes back what SetFloorLv and LvUpFloor did. With the tutorial entry erased, GetMeta answers
// zero for it on the next run.
void FightData::OnRestart() {
  monsterLv = monsterLvInitial;
  metaDictionary.erase(std::string(Key_Float_ShowPaellaTutorial));
}
