#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "Scenes/fight/control/auto/fight_manager_auto.h"

class data_character_element_worldeffect;

namespace FightAutoAI {

Vec2 HurtCenterOf(const fight_actor& actor);

class IFightAutoAIStrategy {
 public:
  virtual ~IFightAutoAIStrategy() = default;
  // From its beginning on, also after its end.
  virtual bool IsRunning() const = 0;
  virtual void BeginStrategy() = 0;
  virtual void EndStrategy() = 0;
  virtual Routine AICoroutine() = 0;
};

// Decides when one hero's active skill is ordered, and where. While the fight lasts it asks in each frame in which the
// hero can cast whether the moment has come, and then lets the answer run to its end.
class FightAutoAIStrategy_Hero : public IFightAutoAIStrategy {
 public:
  using Hero = fight_actor_animate_character_hero;
  using Names = std::span<const std::string_view>;

  // What every strategy is made from.
  struct Seat {
    fight_manager_auto* host;  // owns it, and runs its routine
    Hero* hero;
    AutoAITargetPriority aiSkillTargetPriority;
  };

  explicit FightAutoAIStrategy_Hero(const Seat& seat);

  void Initialize(Hero* hero);
  bool IsRunning() const override { return hasBegun; }
  void BeginStrategy() override;
  void EndStrategy() override { aiCoroutine.Stop(); }
  Routine AICoroutine() override;

  // Dropped while the party dodges, or when the hero cannot cast.
  void Request_CastActiveSkillIfPossible(Vec2 position);
  void Request_TapTarget(fight_actor_animate* target, bool tapIfNotMoving) { host->Tap(target, tapIfNotMoving); }
  // By the names of their rows. The dead count until they have left their group.
  static fight_actor_animate* GetMonsterActorOfName(MonsterLayer layer, Names targetMonsterNames);
  static Actors GetMonsterActorsOfName(MonsterLayer layer, Names targetMonsterNames);

  Ref<Hero> hero_actor;
  AutoAITargetPriority aiSkillTargetPriority;

 protected:
  virtual bool IsTriggered() = 0;
  virtual Routine Answer() = 0;

  fight_manager_auto* const host;
  Use<fight_actor_animate> boss;  // the first one when the strategy began; a later one is not seen

 private:
  StoppableCoroutine aiCoroutine;
  bool hasBegun = false;
};

namespace Strategy::Hero_Common {

// At the preferred monster, or at some hero if the skill is for friends.
class CastSkillWhenPossible : public FightAutoAIStrategy_Hero {
 public:
  using FightAutoAIStrategy_Hero::FightAutoAIStrategy_Hero;

 private:
  bool IsTriggered() override;
  Routine Answer() override;

  Vec2 aim{};
};

}  // namespace Strategy::Hero_Common

class fight_auto_ai {
 public:
  virtual ~fight_auto_ai() = default;

  std::unique_ptr<IFightAutoAIStrategy> strategy;  // none for a hero who uses no skill
};

// Chooses one hero's strategy. A hero counters a boss or a world effect when its active skill is the answer to it; who
// counters what is in Counters.cpp.
class fight_auto_ai_hero : public fight_auto_ai {
 public:
  using Hero = fight_actor_animate_character_hero;
  using Made = std::unique_ptr<IFightAutoAIStrategy>;

  fight_auto_ai_hero(fight_manager_auto* host, Hero* hero, HeroAIUseSkillMode useSkillMode,
                     AutoAITargetPriority skillTargetPriority);

  static Made CreateStrategy(fight_manager_auto* host, Hero* hero, HeroAIUseSkillMode useSkillMode,
                             AutoAITargetPriority skillTargetPriority);
  static bool CanHeroCounter(std::string_view heroCharacterCode, std::string_view stageIndex);
  // Any of this fight's.
  static bool CanHeroCounterWorldeffect(std::string_view heroCharacterCode);
  static bool CanHeroCounterWorldeffect(std::string_view heroCharacterCode,
                                        const data_character_element_worldeffect& worldeffect);
  // Against the boss rather than the world effect; none against neither.
  static Made GetCounterStrategy(fight_manager_auto* host, Hero* hero, AutoAITargetPriority skillTargetPriority,
                                 std::string_view heroCharacterCode, std::string_view stageIndex);

  Ref<Hero> hero_actor;
};

}  // namespace FightAutoAI
