#include "Scenes/fight/ui/DefeatAdvice.h"

#include <algorithm>

#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Language/Language.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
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

// Who has an answer to this fight's troubles or to its floor.
const data_character_element_hero* FindExpert(const FightData& fight, const HeroList& heroes) {
  const data_recommendHeroInfo& table = data::recommendHeroInfo();
  HeroList experts = table.GetRecommendedHeros_ByWorldEffectList(fight.worldEffects);
  if (fight.floorStyle) {
    const HeroList forTheFloor = table.GetRecommendedHeros_ByFloorstyleName(fight.floorStyle->name);
    experts.insert(experts.end(), forTheFloor.begin(), forTheFloor.end());
  }
  const auto found = std::ranges::find_first_of(heroes, experts);
  return found == heroes.end() ? nullptr : *found;
}

}  // namespace

bool HasLostWhatItGuarded(const FightData& lost) {
  return fight_manager::ins && lost.floorStyle && !lost.floorStyle->defence_object_code.empty() &&
         gauge::DefenceHealthLeft() <= 0;
}

std::string DefeatAdvice(const FightData& lost) {
  if (HasLostWhatItGuarded(lost))
    return Advice("Guarded", data_language::Get_element("character", lost.floorStyle->defence_object_code));
  UserData& user = *User::userData;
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
  return data_language::Get_element("label", "fight.advice");
}

// Writes it into the label beside it.
class fight_ui_advice : public Component {
 public:
  FIELDS(Component);

  void Started() override { GetNode().Get<engine::Text>()->SetText(DefeatAdvice(*fight_manager::ins->fightData)); }
};
REGISTER_CLASS(fight_ui_advice);
