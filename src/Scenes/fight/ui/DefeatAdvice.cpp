#include "Scenes/fight/ui/DefeatAdvice.h"

#include <algorithm>

#include "Data/Characters/Character.h"
#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Core/Enum.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/FightEvents.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/skills/warnings/Signs.h"
#include "Scenes/fight/stages/Gauges.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Economy/Food.h"
#include "User/Growth/CombatPower.h"
#include "User/Growth/GoldLv.h"
#include "User/Progress/UnlockInfo.h"
#include "Utilities/Text/Format.h"

namespace {

using GoldLine = user_element::GoldLv;

// A party that deals twice what it can take falls, though its strength, which is the average of both, looks enough.
constexpr float kLopsided = 1.5f;

std::string Advice(std::string_view code, const std::string& what) {
  return Format(data_language::Get_element("label", Concat("fight.advice", code)), what);
}

bool IsPartyImposed(const FightData& fight) {
  const auto* stage = dynamic_cast<const FightData::SubOptions_Food*>(fight.subOptions.get());
  const FloorInfo* floor = stage ? stage->stageFloor.Get_floorInfo() : nullptr;
  return floor && !floor->needHeroes().empty();
}

HeroList WhoStayedHome(const FightData& fight) {
  HeroList heroes;
  if (IsPartyImposed(fight)) return heroes;
  for (const auto* member : User::userData->hero->Get_unlockedHeroList()) {
    if (std::ranges::count(fight.heroes(), member->myData, &FightData::HeroData::hero) == 0)
      heroes.push_back(member->myData);
  }
  return heroes;
}

// Who has an answer to this fight's troubles, its floor or its boss.
const data_character_element_hero* FindExpert(const FightData& fight, const HeroList& heroes) {
  const data_recommendHeroInfo& table = data::recommendHeroInfo();
  HeroList experts = table.GetRecommendedHeros_ByWorldEffectList(fight.worldEffects);
  const auto add = [&experts](const HeroList& more) { experts.insert(experts.end(), more.begin(), more.end()); };
  if (fight.floorStyle) {
    add(table.GetRecommendedHeros_ByFloorstyleName(fight.floorStyle->name));
    for (const std::string& code : fight.floorStyle->GetCharactersInWave())
      add(table.GetRecommendedHeros_ByBoss(
          dynamic_cast<const data_character_element_monster*>(data::character().Find(code))));
  }
  const auto found = std::ranges::find_first_of(heroes, experts);
  return found == heroes.end() ? nullptr : *found;
}

// What beats a party that still stands is the clock, whoever fell before, unless the player gave up.
bool HasRunOutOfTime() {
  const fight_manager* fight = fight_manager::ins;
  if (!fight) return false;
  return gauge::IsPatienceOver() || (!fight->referee->isCancelled && !fight->actors->GetMainHeroesAlive().empty());
}

}  // namespace

bool HasLostWhatItGuarded(const FightData& lost) {
  return fight_manager::ins && lost.floorStyle && !lost.floorStyle->defence_object_code.empty() &&
         gauge::DefenceHealthLeft() <= 0;
}

std::optional<Question> MissedSign(const FightData& lost) {
  if (!fight_manager::ins || HasLostWhatItGuarded(lost) || HasRunOutOfTime()) return std::nullopt;
  const auto& reasons = fight_manager::ins->smartGuide->heroDeathReason;
  std::optional<Question> missed;
  for (const FightData::HeroData& member : lost.heroes()) {
    const auto reason = reasons.find(member.hero->name);
    const auto asked = reason == reasons.end() ? std::nullopt : Signs::Get().AskedBy(reason->second);
    if (asked && (!missed || *asked < *missed)) missed = asked;
  }
  return missed;
}

std::string DefeatAdvice(const FightData& lost) {
  UserData& user = *User::userData;
  if (HasLostWhatItGuarded(lost))
    return Advice("Guarded", data_language::Get_element("character", lost.floorStyle->defence_object_code));
  if (const auto missed = MissedSign(lost))
    return data_language::Get_element("label", Concat("fight.missed", engine::EnumName(*missed)));
  const std::string healer = fight_manager::ins ? fight_manager::ins->smartGuide->bossHealedBy : "";
  if (!healer.empty()) return Advice("Healer", data_language::Get_element("character", healer));
  if (HasRunOutOfTime()) return Advice("Time", user.goldLv->Get_element("damage")->myData->ToString_Title());
  const HeroList home = WhoStayedHome(lost);
  const auto* expert = FindExpert(lost, home);
  if (!home.empty() && std::ssize(lost.heroes()) < UserData::Party::maxPartyCount) {
    const auto power = [&](const auto* hero) { return user.combatPower->Get_HeroCombatPower(hero); };
    return Advice("Seat", (expert ? expert : *std::ranges::max_element(home, {}, power))->ToString_name());
  }

  const GoldLine *weaker = user.goldLv->Get_element("hp"), *stronger = user.goldLv->Get_element("damage");
  const bool lacksHealth = weaker->Get_CurrentStat() <= stronger->Get_CurrentStat();
  if (!lacksHealth) std::swap(weaker, stronger);
  const bool canGrow = weaker->Get_CanUpgradeState() == GoldLine::CanUpgradeState::idle;
  if (canGrow && 1 + stronger->Get_CurrentStat() >= kLopsided * (1 + weaker->Get_CurrentStat()))
    return Advice(lacksHealth ? "Health" : "Damage", weaker->myData->ToString_Title());

  if (expert) return Advice("Expert", expert->ToString_name());
  for (const GoldLine* line : {weaker, stronger}) {
    if (line->Get_CanUpgradeAndHasUpgradeGold()) return Advice("Gold", line->myData->ToString_Title());
  }
  const bool hasLevels = user.unlockInfo->Get_IsUnlocked("dailyStage");
  for (const FightData::HeroData& member : lost.heroes()) {
    if (hasLevels && user.hero->Get_element(member.hero)->Can_Upgrade_rank())
      return Advice("Level", member.hero->ToString_name());
  }

  // Nothing can be bought yet, and gold comes from the kitchen.
  const auto kitchen = user.food->Get_Status();
  const char* code = kitchen.isSelling ? "" : kitchen.canCook ? "Cook" : "Explore";
  return data_language::Get_element("label", Concat("fight.advice", code));
}

// Writes it into the label, beside the sign that it explains.
class fight_ui_advice : public Component {
 public:
  FIELDS(Component, words, signs);

  void Started() override {
    const FightData& lost = *fight_manager::ins->fightData;
    words->SetText(DefeatAdvice(lost));
    const auto missed = MissedSign(lost);
    signs->SetActive(missed.has_value());
    if (missed) signs->FindChild(engine::EnumName(*missed))->SetActive(true);
  }

 private:
  Ref<engine::Text> words;
  Ref<Node> signs;  // one for each question, by its name
};
REGISTER_CLASS(fight_ui_advice);
