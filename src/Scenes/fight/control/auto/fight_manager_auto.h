#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Scenes/fight/core/AutoFightKinds.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/Script/StoppableCoroutine.h"

class fight_actor_animate_character_hero;

namespace FightAutoAI {

class fight_auto_ai;

// Plays the main heroes in a developer's fight. It uses only the player's two doors, a tap on the field and the order
// for an active skill: it keeps tapping the preferred monster, and leaves the skills to one strategy for each hero.
// In a fight without auto options the manager destroys its node.
class fight_manager_auto : public Component {
 public:
  static void Describe(Class<fight_manager_auto>& c);

  fight_manager_auto();
  ~fight_manager_auto() override;

  void SetAutoMode(bool on) { isAutoMode = on; }
  // It starts working with the fight only if auto mode is on by now.
  void Initialize(const Actors& heroes, HeroAIUseSkillMode aIUseSkillMode,
                  AutoAITargetPriority defaultAtkTargetPriority, AutoAITargetPriority skillTargetPriority);
  void BeginWork();
  void EndWork(bool isSuccess);

  // Not when the target is tapped already, nor with `tapIfNotMoving` while the party walks to a point.
  void Tap(fight_actor_animate* target, bool tapIfNotMoving);
  // Without any test.
  void UseActiveSkill(fight_actor_animate_character_hero* hero, Vec2 position);

  // A strategy that moves the party holds a ticket meanwhile, so that no tap and no other skill undoes its dodge.
  int BeginStrategyWait();
  void EndStrategyWait(int idx);
  bool isStrategyWaiting() const { return !strategyWaitList.empty(); }
  // Takes the next ticket's number.
  int strategyWaitIndex() { return nextTicket++; }

  static fight_actor_animate* GetBestTargetMonster(AutoAITargetPriority priority);
  static fight_actor_animate* GetBestDefaultAtkTarget(AutoAITargetPriority priority);
  // The layer's first monster that takes any damage.
  static fight_actor_animate* GetAttackableBossMinion(MonsterLayer layer);
  static fight_actor_animate* GetRandomMonster();
  static Vec2 GetRandomMonsterPos();
  static fight_actor_animate* GetRandomHero();
  static Vec2 GetRandomHeroPos();

  void Disabled() override;

  bool isAutoMode = false;
  std::vector<std::unique_ptr<fight_auto_ai>> autoAIs;

 private:
  Routine AutoPlayerCoroutine();

  bool initialized = false;
  AutoAITargetPriority defaultAtkTargetPriority = AutoAITargetPriority::None;
  StoppableCoroutine autoPlayerCoroutine;
  int nextTicket = 0;
  std::vector<int> strategyWaitList;
};

namespace Extensions_HeroActor {
// Empty when its row has none.
std::string_view GetActiveSkillName(const fight_actor_animate_character_hero* hero);
// None for a dead hero.
fight_skill* GetActiveSkill(const fight_actor_animate_character_hero* hero);
bool CanCastActiveSkill(const fight_actor_animate_character_hero* hero);
// Only while CanCastActiveSkill holds.
fight_actor_animate* GetBestSkillTarget(const fight_actor_animate_character_hero* hero, AutoAITargetPriority priority);
}  // namespace Extensions_HeroActor

namespace Extensions_MonsterActor {
bool IsBossCastingSkill(const fight_actor* boss, std::string_view skillName);
}  // namespace Extensions_MonsterActor

}  // namespace FightAutoAI
