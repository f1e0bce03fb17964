/*
 * Works out a character's fight numbers from its rank rows, the gold levels and the player's
 * bonuses, and finds its texts, sprites, fight template and skill tables through codes built from
 * its name. Damage and hp take the same path: the rank sum first, then the gold and rank factors,
 * then the bonuses if a dictionary is given, and the caller's multiplier last. The template
 * queries go through the virtual prefabPath, so a kind that keeps its templates elsewhere
 * overrides only that. The container at the end turns lists of codes into typed elements.
 */
#include "Data/Characters/Character.h"

#include <stdexcept>

#include "Data/Economy/Global.h"
#include "Data/Economy/GoldLv.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Sprite.h"
#include "Utilities/Text/Format.h"

using namespace data::lookups;

ROW_KEYS(data_character_element, baseRunAnimMeter, undying, targetWeight, rankInfo)
KIND_KEYS(data_character_element_monster, data_character_element, monsterType)
KIND_KEYS(data_character_element_worldeffect, data_character_element, beginCondition, stopCondition)
KIND_KEYS(data_character_element_cream, data_character_element)
KIND_KEYS(data_character_element_spirit, data_character_element)
KIND_KEYS(data_character_element_object, data_character_element)

namespace {

// The table holds the share on top of the base, so a stat of 0.5 gives a factor of 1.5. A kind
// without a row gives 1 and leaves the number as it is.
float GoldFactor(std::string_view kind, int lv) {
  const data_goldLv_element* goldLv = data::goldLv().Get_element(kind);
  return 1 + (goldLv ? goldLv->Get_LvInfo(lv).stat : 0);
}

float RankFactor(int rank) { return 1 + data_global::Get_RankStatMult(rank); }

// The three shares multiply instead of adding up: 100 with 0.1, 0.2 and 0.5 becomes 100 * 1.1 *
// 1.2 * 1.5 = 198. The attackPower share goes into hp as well as damage, because both come through
// here.
float WithBonuses(float stat, const IStatDictionary& bonuses, std::string_view miningCode, float collectionTotal) {
  return stat * (1 + bonuses.Get_statAmount(miningCode)) * (1 + bonuses.Get_statAmount("miningLv.attackPower")) *
         (1 + collectionTotal);
}

}  // namespace

data_character_element::~data_character_element() = default;

float data_character_element::Get_RankInfo_Stat(int rank, std::string_view variable) const {
  // Looked up by the view first, so that a std::string is built only the first time a variable is
  // asked for.
  auto byRank = statCache.find(variable);
  if (byRank == statCache.end()) byRank = statCache.try_emplace(std::string(variable)).first;
  // try_emplace does both the lookup and the reservation: a new rank gets an entry that the next
  // line fills, a known one is returned without going through the rows again. A variable that no
  // row names is kept as 0.
  const auto [entry, isNew] = byRank->second.try_emplace(rank);
  if (isNew) entry->second = RankInfoListExtension::Get_Value(rankInfo, rank, variable);
  return entry->second;
}

float data_character_element::Get_damage(int damageLv, int rank, float mult, const IStatDictionary* statDic) const {
  float damage = Get_RankInfo_Stat(rank, "damage") * GoldFactor("damage", damageLv) * RankFactor(rank);
  if (statDic) damage = WithBonuses(damage, *statDic, "miningLv.miningDamage", statDic->Get_collection_total_damage());
  return damage * mult;
}

float data_character_element::Get_hp(int hpLv, int rank, float mult, const IStatDictionary* statDic) const {
  float hp = Get_RankInfo_Stat(rank, "hp") * GoldFactor("hp", hpLv) * RankFactor(rank);
  if (statDic) hp = WithBonuses(hp, *statDic, "miningLv.miningHp", statDic->Get_collection_total_hp());
  return hp * mult;
}

// Takes hpEffectiveness where Get_hp takes the rank sum, and knows no player bonuses. With 200, a
// gold stat of 0.5, a rank share of 0 and a mult of 1 it gives 300.
float data_character_element::Get_hp_hardcoded(int hpLv, int rank, float mult, float hpEffectiveness) {
  return GoldFactor("hp", hpLv) * hpEffectiveness * RankFactor(rank) * mult;
}

const engine::Sprite* data_character_element::icon() const { return Icon("character.", type(), ".", name); }
const engine::Sprite* data_character_element::portrait() const {
  return engine::Sprite::Find("illust/portrait/" + name);
}

const engine::Sprite* data_character_element::portrait_locked() const {
  return engine::Sprite::Find("illust/portrait/" + name + "_locked");
}

std::string data_character_element::ToString_name() const { return Text("character", name); }
std::string data_character_element::ToString_story() const { return Text("character_story", name); }

std::string data_character_element::prefabPath() const {
  return engine::Concat("prefabs/scenes/fight/character/", type(), "/", name);
}

const engine::Template* data_character_element::prefab_character_fight() const { return LoadPrefab(prefabPath()); }

// Null if the template does not load. The callers take null as an answer of its own: not fixed, a
// default point, not preloaded.
const IFightTemplateActor* data_character_element::TemplateActor() const {
  const engine::Template* prefab = prefab_character_fight();
  return prefab ? prefab->Get<IFightTemplateActor>() : nullptr;
}

bool data_character_element::prefab_spawnPointFixed() const {
  const IFightTemplateActor* actor = TemplateActor();
  return actor && actor->IsSpawnPointFixed();
}

engine::Vec2 data_character_element::prefab_spawnAt() const {
  const IFightTemplateActor* actor = TemplateActor();
  return actor ? actor->SpawnPoint() : engine::Vec2{};
}

const SkillTableList& data_character_element::GetSkilltables(SkillType type) const {
  // The method returns a reference, so a missing character or type needs a list that outlives the
  // call. Callers can loop over the result without a test.
  static const SkillTableList kNone;
  const auto* byType = data::skilltable().skilltable_dict().Find(name);
  const SkillTableList* tables = byType ? byType->Find(type) : nullptr;
  return tables ? *tables : kNone;
}

const data_skilltable_element* data_character_element::active_skill_table() const {
  const SkillTableList& tables = GetSkilltables(SkillType::Active);
  // Only the first active table counts here; front() on an empty list would be undefined, hence
  // the test.
  return tables.empty() ? nullptr : tables.front();
}

void data_character_element::PreloadResources() const {
  // The types are listed by hand: one that is not named here is not preloaded.
  for (const SkillType type : {SkillType::Active, SkillType::Default, SkillType::Auto, SkillType::Special}) {
    for (const data_skilltable_element* table : GetSkilltables(type)) table->Preload();
  }
}

// Adds up the skill rows of rank 1 and below, so what a later rank brings does not show. For
// spirit_fire and "default_000" it reads the rows of spirit_fire_default_000.
float data_character_element::FirstRankValue(std::string_view skill, std::string_view variable) const {
  return RankInfoListExtension::Get_Value(rankInfo, 1, name, skill, variable);
}

// Parts are counted from 0: monster_cave_boss gives cave.
std::string data_character_element_monster::stage() const { return NamePart(name, 1); }

std::string data_character_element_monster::prefabPath() const {
  return engine::Concat("prefabs/scenes/fight/character/monster/", stage(), "/", name);
}

bool data_character_element_monster::prefab_preloadInStage() const {
  const IFightTemplateActor* actor = TemplateActor();
  return actor && actor->IsPreloadedInStage();
}

std::string data_character_element_worldeffect::worldeffectTypeStr() const { return NamePart(name, 1); }

// The type is read from the name each time. A new type needs a value in the enum and a line here,
// or its effects throw.
data_character_element_worldeffect::WorldeffectType data_character_element_worldeffect::worldeffectType() const {
  const std::string text = worldeffectTypeStr();
  if (text == "countable") return WorldeffectType::Countable;
  if (text == "evadable") return WorldeffectType::Evadable;
  throw std::logic_error("Worldeffect enum str [" + text + "] not exists!");
}

// Puts the name together again from its parts: worldeffect_evadable_002 ends up at
// worldeffect/evadable/worldeffect_evadable_002.
std::string data_character_element_worldeffect::prefabPath() const {
  const std::string kind = worldeffectTypeStr();
  return engine::Concat("prefabs/scenes/fight/character/worldeffect/", kind, "/worldeffect_", kind, "_",
                        NamePart(name, -1));
}

std::string data_character_element_worldeffect::ToString_info() const { return Text("worldeffect_info", name); }

// Which texts have a place for a number is settled here by name, and so is the variable that fills
// it. A new spirit needs a branch here and in Get_skillInfo_Active, or the player reads ERROR.
std::string data_character_element_spirit::Get_skillInfo_Passive() const {
  const std::string& text = Text("spirit_skill", name + ".passive");
  if (name == "spirit_earth") return text;
  if (name == "spirit_fire") return Format(text, FirstRankValue("default_000", "skillEffectivenessBuff"));
  if (name == "spirit_ice") return Format(text, FirstRankValue("default_000", "defaultAttackDamageBuff"));
  return "ERROR";
}

std::string data_character_element_spirit::Get_skillInfo_Active() const {
  const std::string& text = Text("spirit_skill", name + ".active");
  if (name == "spirit_earth") return Format(text, FirstRankValue("active_000", "hpEffectiveness"));
  if (name == "spirit_fire") return text;
  if (name == "spirit_ice") return Format(text, FirstRankValue("active_000", "duration"));
  return "ERROR";
}

HeroList data_character_container::Get_Heroes(const Codes& codes) const {
  HeroList heroes;
  for (const std::string& code : codes) {
    // A code that gives no hero is left out without a word, while Get_WorldEffects logs it.
    if (const auto* hero = Get_element<data_character_element_hero>(code)) heroes.push_back(hero);
  }
  return heroes;
}

WorldEffectList data_character_container::Get_WorldEffects(const Codes& codes) const {
  WorldEffectList effects;
  for (const std::string& code : codes) {
    if (const auto* effect = Get_element<data_character_element_worldeffect>(code)) {
      effects.push_back(effect);
    } else {
      // Only logged, so one wrong code does not cost the caller the other effects.
      engine::LogError("Worldeff character [", code, "] not exists!");
    }
  }
  return effects;
}
