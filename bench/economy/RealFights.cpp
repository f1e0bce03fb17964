#include "RealFights.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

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

void LoadPlayer(std::string_view save) {
  auto loaded = UserData::FromJson(save);
  if (!loaded.data) throw std::runtime_error(loaded.detail);
  User::userData = std::move(loaded.data);
  User::userData->Initialize();
}

// Somebody whose skill hurts, and not only helps.
bool IsStriker(const data_character_element_hero* hero) {
  constexpr float kStrong = 5;  // default attacks
  return RankInfoListExtension::Get_Value(hero->rankInfo, 1, hero->name, "active_000", "damageEffectiveness") >=
         kStrong;
}

// Whoever knows the answer to a trouble or the boss, one or two in front, and shooters behind, with two strikers among
// them if there are as many: others each time. Heroes who have not kept up stay at home.
HeroList ChooseParty(const SimulatedFight& fight, uint64_t luck) {
  constexpr float kKeptUp = 0.8f;
  constexpr int kStrikers = 2;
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
  auto firstHelper = behind.begin();
  for (auto strikers = std::ranges::count_if(wanted, IsStriker); strikers < kStrikers; ++strikers) {
    const auto next = std::find_if(firstHelper, behind.end(), IsStriker);
    if (next == behind.end()) break;
    std::rotate(firstHelper++, next, next + 1);
  }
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

std::shared_ptr<FightData> RealFights::Make(std::string_view save, const SimulatedFight& fight, uint64_t seed,
                                            std::optional<float> share) {
  LoadPlayer(save);
  User::userData->party->Set_HeroList("normal", fight.needHeroes.empty() ? ChooseParty(fight, seed) : fight.needHeroes);

  FightData::Given given = SettingOff::WithParty("normal", {});
  given.floorStyle = fight.floorStyle;
  given.monsterLv = fight.monsterLv;
  given.worldEffects = fight.worldEffects;
  given.subOptions = share ? std::make_shared<FightData::SubOptions_Debug>() : fight.kind();
  constexpr auto kMinionsFirst = FightAutoAI::AutoAITargetPriority::Minion;
  given.autoFightOptions =
      FightData::AutoFightOptions{.aiDefaultAtkTargetPriority = kMinionsFirst, .aiSkillTargetPriority = kMinionsFirst};
  FightSetup::LeaveOutLesson(given);
  if (share) ScaleParty(given, *share);
  auto made = std::make_shared<FightData>(std::move(given));
  made->seed = seed;
  return made;
}

bool RealFights::Win(const SimulatedFight& fight, float strength) {
  if (fight.growsWithParty) return Play(fight);
  const float share = strength / UserData::CombatPower::Get_MonsterCombatPower_Raw(fight.monsterLv);
  Known& before = known[{fight.floorStyle, fight.monsterLv / kLevelsAlike}];
  if (share < kStrongerForNextTry * before.lostWith) return false;
  if (share >= std::max(before.wonWith, kFarFromDefeat * before.lostWith)) {
    fight.kind()->OnCleared();
    return true;
  }
  const bool won = Play(fight);
  if (won) {
    before.wonWith = std::min(before.wonWith, share);
  } else {
    before.lostWith = std::max(before.lostWith, share);
  }
  return won;
}

bool RealFights::Play(const SimulatedFight& fight) {
  User::Set_savedData(User::userData->ToJson());
  std::vector<TrialRun> runs{{fight.name, {FightTrial::Kind::Open}}};
  runs[0].trial.makeFight = [&fight, seed = fought] { return Make(User::savedData(), fight, seed); };
  runs[0].trial.whenOver = [&fight](const FightTrial::Result& result) {
    // A lesson's floor is fought plainly, which writes nothing.
    if (result.won && fight.floorStyle->isTutorialFloor) fight.kind()->OnCleared();
    User::Set_savedData(User::userData->ToJson());
  };
  TrialRun::PlayAll(runs, 1);
  LoadPlayer(User::savedData());

  ++fought;
  const FightTrial::Result& result = runs[0].result;
  if (!result.won) {
    ++lost;
    ++defeats[fight.name];
  }
  for (const std::string& error : result.errors) {
    if (errors.insert(error).second) std::printf("  error: %s  [%s]\n", error.c_str(), fight.name.c_str());
  }
  return result.won;
}
