/*
 * Stages a fight for a test and moves its time forward by hand. Start turns a line of setup into
 * fight data, Open swaps the scene and empties the records of the former fight, and the run
 * methods then step the world, all through RunFrames. The heroes put up by Heroes write their hits
 * back into the arena with the current frame, so a test runs first and reads the records
 * afterwards.
 */
#include "arena/Arena.h"

#include <cmath>

#include "App/Main.h"
#include "Data/data.h"
#include "DevTools/FightSetup.h"
#include "DevTools/QuickStart.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Tree/World.h"
#include "Scenes/fight/control/BehaviorManager.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Utilities/Prefabs/PrefabSwapper.h"

class ArenaHero : public fight_actor_animate_character_hero {
 public:
  FIELDS(fight_actor_animate_character_hero);

  // The base method goes first, as the record needs its finished numbers. A hit without a
  // subaction is noted with an empty skill name.
  HitResult OnHit(fight_skill_subaction* from, fight_actor* causer, const HitOption& option) override {
    const HitResult result = fight_actor_animate_character_hero::OnHit(from, causer, option);
    const std::string skill = from ? from->skill()->skillName() : "";
    arena->hits.push_back({index, arena->frame, skill, result.rawDamage, result.finalDamage});
    return result;
  }

  // Unless mortal, a hero skips the base method with its check for death and is held at 1 health:
  // with 30 left, a loss of 50 leaves 1. The returned loss is that of DecrementHealth, from before
  // the lift.
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* by, float amount, const HitOption& hit) override {
    if (mortal) {
      return fight_actor_animate_character_hero::DecrementHealthAndCheckDead(by, amount, hit);
    }
    const HealthDecrementInfo lost = DecrementHealth(amount, hit);
    hpHandler->hp_now = std::max(hpHandler->hp_now, 1.0f);
    return lost;
  }

  Arena* arena = nullptr;
  int index = 0;
  bool mortal = false;
};
REGISTER_CLASS(ArenaHero);

// Every type of floor ends when the party is gone, and the referee has no rule for this one.
constexpr auto kNeverJudged = static_cast<FloorType>(-1);

data_floorstyle_element Arena::FlatFloor() {
  data_floorstyle_element flat;
  flat.name = "arena";
  flat.prefab_background_path = "arena/floor";
  flat.fightBeginMode = FightBeginMode::Manual;
  flat.waves.emplace_back().patterns.push_back({.clear_condition = ClearCondition::Manual});
  return flat;
}

// The defaults stand before the caller's words: "level=20" is parsed as "heroes= seed=1 level=20".
std::shared_ptr<FightData> Arena::DataFor(std::string_view setup) {
  if (!Main::ins()) QuickStart::RunWithoutAccount();
  const std::shared_ptr<FightData> data = FightSetup::Parse(Concat("heroes= seed=1 ", setup)).GetFightData();
  // This points at the fixture's member and copies nothing, so Start can still change the floor's
  // type afterwards, and the data must not outlive the fixture.
  if (!data->floorStyle) data->floorStyle = &floor;
  return data;
}

fight_manager& Arena::Open(std::shared_ptr<FightData> data) {
  if (!Main::ins()) QuickStart::RunWithoutAccount();
  if (fight_manager::ins) fight_manager::ins->GetNode().Destroy();
  standing.clear();
  hits.clear();
  verdicts.clear();
  frame = 0;
  Main::ins()->sceneSwapper->SwapTo("fight", std::move(data));
  // The handler goes on the new fight, which SwapTo has to have built by the time it returns. It
  // captures the fixture, so that must live as long as the fight can finish.
  fight_manager::ins->onFightFinished.Add([this](bool won) { verdicts.push_back(won); });
  return *fight_manager::ins;
}

fight_manager& Arena::Start(std::string_view setup) {
  const std::shared_ptr<FightData> data = DataFor(setup);
  const bool isOwnFloor = data->floorStyle == &floor;
  // Only the two types that this method sets itself are worked out anew; another type chosen by
  // the test stays. After a Start without heroes, Start("heroes=hero_000") turns kNeverJudged back
  // into Normal.
  if (floor.floorType == FloorType::Normal || floor.floorType == kNeverJudged) {
    floor.floorType = data->heroes().empty() ? kNeverJudged : FloorType::Normal;
  }
  fight_manager& fight = Open(data);
  if (isOwnFloor && floor.fightBeginMode == FightBeginMode::Manual) {
    fight.beginFight();
  } else {
    // Up to 20 seconds of intro are run, 1280 frames at the usual step. The count then goes back
    // to 0 so that the first frame of play is 1.
    EXPECT_TRUE(RunUntil([&] { return fight.IsPlaying(); }, 20)) << "the intro does not end";
    frame = 0;
  }
  return fight;
}

std::vector<fight_actor_animate_character_hero*> Arena::Heroes(const std::vector<float>& xs, bool mortal) {
  fight_manager& fight = Fight();
  const Template* prefab = Template::Load("arena/hero");
  const fight_actor::InitializeData data(nullptr, prefab->Get<ArenaHero>()->EquippedSkin());
  std::vector<fight_actor_animate_character_hero*> heroes;
  for (const float x : xs) {
    auto* hero = static_cast<ArenaHero*>(fight.actors->SpawnObject(prefab, data, {x, 0, 0}, HeroLayer::Main));
    hero->arena = this;
    // Numbers go on across calls: after Heroes({0, -3}) the next hero gets 2. It is also the
    // hero's place in `standing`.
    hero->index = static_cast<int>(standing.size());
    hero->mortal = mortal;
    standing.emplace_back(Idle(hero));
    heroes.push_back(hero);
  }
  return heroes;
}

fight_actor_animate_character_hero* Arena::Hero(std::string_view id, float x) {
  fight_manager& fight = Fight();
  fight_actor_animate* hero = fight.actors->SpawnHero(data::character().Get_element<data_character_element_hero>(id));
  Place(hero, x);
  return hero->AsHero();
}

fight_actor_animate_character_monster* Arena::Monster(std::string_view id, float x, MonsterLayer layer) {
  fight_manager& fight = Fight();
  const Template* prefab = data::character().Get_element(id)->prefab_character_fight();
  return fight.actors->SpawnMonster(prefab, nullptr, {x, 0, 0}, layer)->AsMonster();
}

void Arena::StopDeciding(fight_actor& actor) {
  if (auto* tree = actor.GetNode().Get<BehaviorTree>()) fight_manager::ins->behaviorManager->Remove(tree);
  if (auto* control = actor.GetNode().Get<fight_actorcomp_control_animate_statemachine>())
    control->stateMachine.reset();
}

void Arena::Kill(fight_actor_animate* actor) {
  // Without this an ArenaHero would be held at 1 health and survive.
  if (auto* hero = dynamic_cast<ArenaHero*>(actor)) hero->mortal = true;
  actor->DecrementHealthAndCheckDead(nullptr, actor->hpHandler->hp_max() * 100,
                                     {.ignoreShield = true, .ignoreDefense = true, .ignoreLifesave = true});
}

void Arena::Place(fight_actor* actor, float x) {
  actor->GetNode().SetWorldPosition({x, actor->Position().y, actor->Position().z});
}

void Arena::RunFrames(int count) {
  for (int i = 0; i < count; ++i) {
    ++frame;
    engine::World::Step(step);
  }
}

void Arena::RunFor(float seconds) { RunFrames(static_cast<int>(std::lround(seconds / step))); }

bool Arena::RunUntil(const std::function<bool()>& test, float seconds) {
  // The test is asked before the first frame and again after the last: one second at 1/64 allows
  // 64 frames and 65 questions. If it holds at once, nothing is run.
  for (long left = std::lround(seconds / step); !test(); --left) {
    if (left <= 0) return false;
    RunFrames(1);
  }
  return true;
}

std::vector<float> Arena::HeroXs() const {
  std::vector<float> xs;
  for (const auto& hero : standing) xs.push_back(hero->Position().x);
  return xs;
}

void PrintTo(const Arena::Hit& hit, std::ostream* out) {
  *out << "hero " << hit.hero << " in frame " << hit.frame << " by " << hit.skill << " for " << hit.damage;
}
