#include "DevTools/FightTests/FightTrial.h"

#include <algorithm>

#include "Data/Skills/SkillTable.h"
#include "Data/Stages/FloorStyle.h"
#include "DevTools/FightSetup.h"
#include "DevTools/FightTests/SignReader.h"
#include "DevTools/FightTests/Testcase.h"
#include "DevTools/FightTests/fighttester.h"
#include "DevTools/QuickStart.h"
#include "Engine/Tree/World.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/actors/s3/Caramella.h"
#include "Scenes/fight/control/auto/fight_manager_auto.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

constexpr int kTrialFramesPerSecond = 60;
constexpr int kLongestTrialSeconds = 400, kAftermathSeconds = 8;
// In a lasting fight.
constexpr float kBossLifeSeconds = 210, kMonsterLifeSeconds = 16, kLastingFightSeconds = 270;
constexpr float kHuntedBossLifeSeconds = 38;  // it would get away
// A party that may win and has not by then tries tapping.
constexpr float kTappingBeginsSeconds = 45, kTapSeconds = 0.25f;
// So many copies that are still out long after the verdict will never come back.
constexpr int kMostCopiesLeftOut = 12;

struct TrialTestcase final : Testcase {
  explicit TrialTestcase(std::shared_ptr<FightData> fight) : Testcase(TestcaseRow{}), fight(std::move(fight)) {}
  std::shared_ptr<FightData> GetFightData() const override { return fight; }

  std::shared_ptr<FightData> fight;
};

// Does what auto battle leaves to the player, and listens to everybody who can cast.
class TrialHands final : public Component {
 public:
  TrialHands(const FightTrial& trial, FightTrial::Result& result)
      : kind(trial.kind),
        keptSkillOf(trial.keptSkillOf),
        isPlain(trial.isPlain),
        result(result),
        signs(trial.isPlain) {}

  // Late, so that it knows whoever was spawned in this frame before the trees let them cast.
  void LateFrame() override {
    fight_manager* fight = fight_manager::ins;
    if (!fight) return;
    fight->onFightFinished.AddOnce(this, &TrialHands::CountVerdict);
    ListenToCasters(*fight);
    if (!fight->IsPlaying()) return;

    seconds += fight->fight_deltaTime();
    if (kind == FightTrial::Kind::Lasting) MeteOutHealth(*fight);
    if (!fight->IsPlaying() || kind == FightTrial::Kind::Watched) return;
    if (kind == FightTrial::Kind::Heedful) signs.Step(*fight);
    result.orders = signs.Orders();
    if (!isPlain) OrderActiveSkills(*fight);
    const bool mayTap = kind == FightTrial::Kind::Strong || kind == FightTrial::Kind::Open;
    if (mayTap && seconds >= nextTap) TapNextMonster(*fight);
  }

  int verdicts = 0;

 private:
  void CountVerdict() { ++verdicts; }
  void NoteCast(fight_skill* skill) { result.skillsCast.insert(skill->skillName()); }

  void ListenToCasters(const fight_manager& fight) {
    size_t copies = 0;
    for (const auto& pool : fight.prefabVarietyPooler->GetNode().Children()) copies += pool->Children().size();
    if (std::exchange(knownCopies, copies) != copies) {
      const auto found = fight.GetNode().GetAllBelow<fight_actorcomp_skill>(Inactive::Include);
      casters.assign(found.begin(), found.end());
    }
    for (fight_actorcomp_skill* caster : casters) {
      if (caster) caster->A_OnSkillBegin.AddOnce(this, &TrialHands::NoteCast);
    }
  }

  // Auto battle casts only at a boss and its minions.
  void OrderActiveSkills(const fight_manager& fight) const {
    const Actors monsters = fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep);
    if (monsters.empty() || (fight.autoBattle && fight.autoBattle->isStrategyWaiting())) return;
    const auto order = [&](IActiveSkillCaster* caster) {
      if (!caster || caster->ActiveSkillLocked()) return;
      const data_skilltable_element* skill = caster->data_character()->active_skill_table();
      if (!skill || !caster->IsCooltimeDone(skill->name)) return;
      const bool isKept = kind == FightTrial::Kind::Heedful && caster->ActiveSkillCasterName() == keptSkillOf;
      if (isKept && !signs.AsksForSkill()) return;
      const auto* chosen = kind == FightTrial::Kind::Heedful ? signs.Chosen(fight) : nullptr;
      caster->CastActiveSkill = true;
      caster->ActiveSkillTargetPos = (chosen ? chosen : monsters[0])->Position();
    };
    for (fight_actor_animate* hero : fight.actors->GetMainHeroesAlive()) order(dynamic_cast<IActiveSkillCaster*>(hero));
    for (fight_actor_inanimate_spirit* spirit : fight.spirit->spirits) order(spirit);
    for (fight_actor_inanimate_cream* cream : fight.cream->creams) {
      if (fight.cream->IsCreamValid(cream->code)) order(cream);
    }
  }

  void TapNextMonster(const fight_manager& fight) {
    nextTap = seconds + kTapSeconds;
    const Actors monsters = fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep);
    if (!monsters.empty()) fight.autoBattle->Tap(monsters[taps++ % monsters.size()], false);
  }

  // Heroes stay whole. A monster's health runs down with its age, through every phase that it has. That of its minions
  // waits until somebody could hurt them.
  void MeteOutHealth(fight_manager& fight) {
    if (seconds > kLastingFightSeconds) return fight.referee->OnFightCancelled();
    for (fight_actor_animate* hero : fight.actors->GetAllHeroesAlive())
      hero->hpHandler->hp_now = hero->hpHandler->hp_max();

    std::erase_if(births, [](const Birth& birth) { return !fight_actor::IsAlive(birth.monster); });
    const data_floorstyle_element* floor = fight.fightData->floorStyle;
    const float bossLife = floor && floor->floorType == FloorType::S4005 ? kHuntedBossLifeSeconds : kBossLifeSeconds;
    for (fight_actor_animate* actor : fight.actors->GetMonstersAliveOfLayer(MonsterLayer::All_Except_Sleep)) {
      auto birth = std::find_if(births.begin(), births.end(), [&](const Birth& b) { return b.monster == actor; });
      if (birth == births.end()) birth = births.insert(birth, {actor, seconds});
      const bool isBoss = actor->AsMonster() && actor->AsMonster()->monsterType() == MonsterType::Boss;
      if (!isBoss && actor->isInvincible()) birth->at = seconds;
      const float left = 1 - (seconds - birth->at) / (isBoss ? bossLife : kMonsterLifeSeconds);
      if (left <= 0) return actor->Suicide();
      actor->hpHandler->hp_now = actor->hpHandler->hp_max() * left;
    }
  }

  struct Birth {
    Use<fight_actor_animate> monster;
    float at;
  };

  const FightTrial::Kind kind;
  const std::string_view keptSkillOf;
  const bool isPlain;
  FightTrial::Result& result;
  SignReader signs;
  float seconds = 0, nextTap = kTappingBeginsSeconds;
  size_t taps = 0, knownCopies = 0;
  std::vector<Ref<fight_actorcomp_skill>> casters;
  std::vector<Birth> births;
};

void FindGrowingPools(const fight_manager& fight, std::vector<std::string>& errors) {
  for (const auto& [prefab, pool] : fight.prefabVarietyPooler->prefabPoolerDictionary()) {
    // Those who have won stay, and so does the spun sugar that Caramella bursts no more.
    if (prefab->Get<fight_actor_animate>() || prefab->Get<fight_actor_inanimate_s3_gravityBall>()) continue;
    const auto& copies = pool->childs();
    const auto out = std::count_if(copies.begin(), copies.end(), [](const Node* copy) { return copy->IsTaken(); });
    if (out > kMostCopiesLeftOut)
      errors.push_back(Concat("the pool of ", prefab->Path(), " only grows: ", out, " never came back"));
  }
}

}  // namespace

FightTrial::Result FightTrial::Play() const {
  Result result;
  const engine::LogSink before = engine::SetLogSink([&result](engine::LogLevel level, std::string_view line) {
    auto& errors = result.errors;
    if (level == engine::LogLevel::Error && std::find(errors.begin(), errors.end(), line) == errors.end())
      errors.emplace_back(line);
  });

  QuickStart::RunWithoutAccount();
  TrialHands& hands = engine::World::Root().AddChild("hands").Add<TrialHands>(*this, result);
  if (measuresLegibility) MeasureLegibility(hands.GetNode(), result.legibility);
  if (watchesSigns) WatchSigns(hands.GetNode(), *watchesSigns, result.signs);
  const bool byHand =
      kind == Kind::Heedless || kind == Kind::Heedful || kind == Kind::Watched || watchesSigns == SignTrial::Heeded;
  const auto testcase = std::make_shared<TrialTestcase>(
      makeFight ? makeFight() : FightSetup::Parse(setup + (byHand ? "" : " auto")).GetFightData());
  bool isJudged = false;
  fighttester& tester = fighttester::Create();
  tester.timeScale = 1;
  tester.BeginTest({testcase});
  tester.OnTestCaseFinished = [&](fighttester&, Testcase& played) {
    const fight_statistics& statistics = *fight_manager::ins->statistics;
    played.SaveResult(statistics.play_time(), statistics.GetHeroHPLeftRate(), statistics.GetEnemyHPLeftRate(),
                      statistics.GetHeroTotalAttackDPS());
    result.won = fight_manager::ins->fightState == fight_manager::state::fight_success;
    isJudged = true;
    tester.StopTest();
  };

  const auto step = [] { engine::World::Step(1.0f / kTrialFramesPerSecond); };
  for (int frame = 0; !isJudged && frame < kLongestTrialSeconds * kTrialFramesPerSecond; ++frame) step();
  for (int frame = 0; isJudged && frame < kAftermathSeconds * kTrialFramesPerSecond; ++frame) step();

  result.seconds = testcase->fightTime;
  result.heroHealth = testcase->heroHealthPercentage;
  result.monsterHealth = testcase->bossHealthPercentage;
  const data_floorstyle_element* floor = testcase->fight->floorStyle;
  if (hands.verdicts != 1) {
    result.errors.push_back(Concat(hands.verdicts, " verdicts in ", kLongestTrialSeconds, " s"));
  } else if (kind == Kind::Strong && !result.won) {
    result.errors.push_back("the strong party lost");
  } else if (kind == Kind::Weak && result.won && !(floor && floor->floorType == FloorType::Daily)) {
    result.errors.push_back("the weak party won");
  }
  if (isJudged) FindGrowingPools(*fight_manager::ins, result.errors);
  if (whenOver) whenOver(result);

  tester.GetNode().Destroy();
  hands.GetNode().Destroy();
  engine::SetLogSink(before);
  return result;
}
