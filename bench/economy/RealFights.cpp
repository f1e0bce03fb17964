#include "RealFights.h"

#include <algorithm>
#include <cstdio>

#include "Data/Characters/RecommendHeroInfo.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "DevTools/FightSetup.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"

namespace {

constexpr float kStrongerForNextTry = 1.04f, kFarFromDefeat = 1.15f;
constexpr int kLevelsAlike = 100;

float Share(float strength, const RealFights::Fight& fight) {
  return strength / UserData::CombatPower::Get_MonsterCombatPower_Raw(fight.monsterLv);
}

// Whoever knows the answer to a trouble or the boss, one or two in front, and shooters behind: others each time. Heroes
// who have not kept up stay at home.
HeroList ChooseParty(const RealFights::Fight& fight, uint64_t luck) {
  constexpr float kKeptUp = 0.8f;
  const auto heroes = User::userData->hero->Get_unlockedHeroList();
  const int highestRank = (*std::ranges::max_element(heroes, {}, [](const auto* hero) { return hero->rank; }))->rank;
  HeroList front, behind;
  for (const auto* hero : heroes) {
    if (hero->rank >= kKeptUp * highestRank) (hero->myData->IsMeleeHero() ? front : behind).push_back(hero->myData);
  }

  const data_recommendHeroInfo& advice = data::recommendHeroInfo();
  HeroList wanted = advice.GetRecommendedHeros_ByWorldEffectList(fight.worldEffects);
  for (const std::string& id : fight.floorStyle->GetCharactersInWave()) {
    const auto* monster = data::character().Get_element<data_character_element_monster>(id);
    for (const auto* hero : advice.GetRecommendedHeros_ByBoss(monster)) wanted.push_back(hero);
  }
  std::erase_if(wanted,
                [&](const auto* hero) { return !std::ranges::count(hero->IsMeleeHero() ? front : behind, hero); });

  for (HeroList* row : {&front, &behind}) {
    if (!row->empty()) std::ranges::rotate(*row, row->begin() + luck % row->size());
  }
  const size_t inFront = std::min<size_t>(1 + luck % 2, front.size());
  wanted.insert(wanted.end(), front.begin(), front.begin() + inFront);
  wanted.insert(wanted.end(), behind.begin(), behind.end());
  wanted.insert(wanted.end(), front.begin() + inFront, front.end());
  HeroList party;
  for (const auto* hero : wanted) {
    if (party.size() < UserData::Party::maxPartyCount && !std::ranges::count(party, hero)) party.push_back(hero);
  }
  return party;
}

// Companions stay as strong as they are.
void ScaleParty(FightData::Given& fight, float share) {
  const float power = share * UserData::CombatPower::Get_MonsterCombatPower_Raw(fight.monsterLv);
  for (auto& hero : fight.heroes) hero.skinAttackPowerMult *= power / fight.heroCombatPower;
  fight.heroCombatPower = power;
}

}  // namespace

std::shared_ptr<FightData> RealFights::Make(const std::string& save, const Fight& fight, uint64_t seed,
                                            std::optional<float> share) {
  User::userData = std::move(UserData::FromJson(save).data);
  User::userData->Initialize();
  User::userData->party->Set_HeroList("normal", fight.needHeroes.empty() ? ChooseParty(fight, seed) : fight.needHeroes);

  FightData::Given given = SettingOff::WithParty("normal", {});
  given.floorStyle = fight.floorStyle;
  given.monsterLv = fight.monsterLv;
  given.worldEffects = fight.worldEffects;
  given.subOptions = std::make_shared<FightData::SubOptions_Debug>();
  constexpr auto kMinionsFirst = FightAutoAI::AutoAITargetPriority::Minion;
  given.autoFightOptions =
      FightData::AutoFightOptions{.aiDefaultAtkTargetPriority = kMinionsFirst, .aiSkillTargetPriority = kMinionsFirst};
  FightSetup::LeaveOutLesson(given);
  if (share) ScaleParty(given, *share);
  auto made = std::make_shared<FightData>(std::move(given));
  made->seed = seed;
  return made;
}

RealFights::Known& RealFights::Find(const Fight& fight) {
  return known[{fight.floorStyle, fight.monsterLv / kLevelsAlike}];
}

std::vector<bool> RealFights::Play(const UserData& player, float strength, const std::vector<Fight>& fights,
                                   const std::vector<bool>& dares) {
  std::vector<bool> won(fights.size());
  std::vector<TrialRun> runs;
  std::vector<size_t> places;
  std::string save;
  for (size_t i = 0; i < fights.size(); ++i) {
    const Fight& fight = fights[i];
    const Known& before = Find(fight);
    const float share = Share(strength, fight);
    if (!dares[i] || share < kStrongerForNextTry * before.lostWith) continue;
    if (share >= std::max(before.wonWith, kFarFromDefeat * before.lostWith)) {
      won[i] = true;
      continue;
    }
    if (save.empty()) save = player.ToJson();
    places.push_back(i);
    const uint64_t seed = fought + runs.size();
    runs.push_back({fight.floorStyle->name, {FightTrial::Kind::Open}});
    runs.back().trial.makeFight = [&save, &fight, seed] { return Make(save, fight, seed); };
  }
  if (runs.empty()) return won;

  TrialRun::PlayAll(runs, jobs);
  for (size_t i = 0; i < runs.size(); ++i) {
    const Fight& fight = fights[places[i]];
    won[places[i]] = runs[i].result.won;
    ++fought;
    Known& now = Find(fight);
    const float share = Share(strength, fight);
    if (won[places[i]]) {
      now.wonWith = std::min(now.wonWith, share);
    } else {
      ++lost;
      now.lostWith = std::max(now.lostWith, share);
    }
    for (const std::string& error : runs[i].result.errors) {
      if (errors.insert(error).second) std::printf("  error: %s  [%s]\n", error.c_str(), runs[i].title.c_str());
    }
  }
  return won;
}
