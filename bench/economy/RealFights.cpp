#include "RealFights.h"

#include <algorithm>
#include <cstdio>

#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightSetup.h"
#include "DevTools/FightTests/TrialRuns.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "User/Account/User.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"

namespace {

constexpr float kStrongerForNextTry = 1.04f, kFarFromDefeat = 1.15f;
constexpr int kLevelsAlike = 100;

float Share(float strength, const RealFights::Fight& fight) {
  return strength / UserData::CombatPower::Get_MonsterCombatPower_Raw(fight.monsterLv);
}

std::shared_ptr<FightData> MakeFight(const std::string& save, const RealFights::Fight& fight, uint64_t seed) {
  User::userData = std::move(UserData::FromJson(save).data);
  User::userData->Initialize();
  if (!fight.needHeroes.empty()) User::userData->party->Set_HeroList("normal", fight.needHeroes);

  FightData::Given given = SettingOff::WithParty("normal", {});
  given.floorStyle = fight.floorStyle;
  given.monsterLv = fight.monsterLv;
  given.worldEffects = fight.worldEffects;
  given.subOptions = std::make_shared<FightData::SubOptions_Debug>();
  constexpr auto kMinionsFirst = FightAutoAI::AutoAITargetPriority::Minion;
  given.autoFightOptions =
      FightData::AutoFightOptions{.aiDefaultAtkTargetPriority = kMinionsFirst, .aiSkillTargetPriority = kMinionsFirst};
  FightSetup::LeaveOutLesson(given);
  auto made = std::make_shared<FightData>(std::move(given));
  made->seed = seed;
  return made;
}

}  // namespace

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
    runs.back().trial.makeFight = [&save, &fight, seed] { return MakeFight(save, fight, seed); };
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
