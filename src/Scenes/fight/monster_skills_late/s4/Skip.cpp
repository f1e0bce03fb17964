// What Captain Skip and his crew leave behind: fishbones, shaken bottles and dirty plates.

#include "Scenes/fight/actors/s4/Skip.h"

#include <utility>

#include "Data/Characters/Character.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/FallingMissile.h"
#include "Scenes/fight/skills/families/MinionCall.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

using SkipTheCaptain = fight_actor_animate_character_monster_s4_boss004;

// Kept on the caster and not in the skill, so that the turn goes on from one cast to the next.
const ActorVar<int> s4_boss004_auto_002_spawncount{"s4_boss004_auto_002_spawncount"};
// Carries the landing x from the thrower's skill to the plate.
const ActorVar<float> TargetPointKey{"TargetPointKey"};

}  // namespace

// Two quick pecks of the fork gun.
class fight_actorcomp_control_skill_monster_s4_boss004_default_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, duration, leftAttackDelay, rightAttackDelay);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<SkipTheCaptain>();
    if (!actor_boss) co_return;
    const Use<fight_actor_animate> attackTarget = target_actor_first();
    FreezeWithCaster();
    actor_boss->animationController->PlayDefaultAttack();
    actor_boss->BeginFollowIKTarget(attackTarget);

    bool leftAttacked = false, rightAttacked = false;
    const auto attack = [&](bool& attacked) {
      // The flag goes up before the target is checked, so a peck is dealt with once even if the
      // target is gone by then. Each takes half of RawDamage(): 100 comes as 50 and 50.
      if (!std::exchange(attacked, true) && !IsGone(attackTarget)) Hit(attackTarget, {.damage = RawDamage() / 2});
    };
    co_await Over(duration, [&](float fraction) {
      // Over hands out a fraction, while the delays are in seconds. With 2 seconds in all, the
      // pecks fall at fractions of about 0.033 and 0.117; one long frame can bring both.
      const float count = fraction * duration;
      if (count >= leftAttackDelay) attack(leftAttacked);
      if (count >= rightAttackDelay) attack(rightAttacked);
    });
  }

  float duration = 2, leftAttackDelay = 0.06666667f, rightAttackDelay = 0.23333333f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004_default_000_control);

// Whoever is marked has three fishbones coming, one after the other, each to where that one then stands.
class fight_actorcomp_control_skill_monster_s4_boss004_auto_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, missilePrefab, fixTargetDelayField, fixTargetTermField, missileSpawnY);

 private:
  Routine Play() override {
    constexpr int kMissiles = 3;
    const auto actor_boss = Caster<SkipTheCaptain>();
    const Use<fight_actor_animate> currentTarget = target_actor_first();
    if (!actor_boss || !currentTarget) co_return;
    // Where the target stood when it was marked. It is the fallback for all three bones and is not
    // renewed while the skill runs.
    const float lastTargetXPos = X(currentTarget), fixTargetDelay = Stat(fixTargetDelayField);
    const float fixTargetTerm = Stat(fixTargetTermField);
    Mark(currentTarget, fixTargetDelay, Tie::Caster);
    actor_boss->animationController->PlayMissileShot();

    co_await Delay(fixTargetDelay);
    for (int spawnCounter = 0; spawnCounter < kMissiles; ++spawnCounter) {
      // No wait before the first, as the marking delay has just run out. With a delay of 2 and a
      // term of 0.5 the bones start at 2, 2.5 and 3 seconds.
      if (spawnCounter > 0) co_await Delay(fixTargetTerm);
      const float x = IsGone(currentTarget) ? lastTargetXPos : X(currentTarget);
      SpawnSubObject(missilePrefab, {x, missileSpawnY, Ground(x).z});
    }
  }

  const Template* missilePrefab = nullptr;
  SkillStatField fixTargetDelayField, fixTargetTermField;
  float missileSpawnY = 15;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004_auto_000_control);

// It does the captain's own crew no harm, but they count it.
class fight_actorcomp_control_skill_monster_s4_boss004_auto_000_missile : public FallingMissile {
 public:
  FIELDS(FallingMissile);

 private:
  // Runs the usual blast first, then gives the monsters in the same column a hit with no damage in
  // it.
  void Explode(Rect column) override {
    FallingMissile::Explode(column);
    for (auto* monster : MonstersIn(column)) Hit(monster, {.damage = 0});
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004_auto_000_missile);

class fight_actorcomp_control_skill_monster_s4_boss004_auto_001_spawnBombs : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnBombCharacterId, spawnCountField, spawnDelayField, spawnWidthField, spawnY);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<SkipTheCaptain>();
    if (!actor_boss) co_return;
    const int spawnCount = static_cast<int>(Stat(spawnCountField));
    const float spawnWidth = Stat(spawnWidthField);
    actor_boss->animationController->PlayBombSpawn();
    co_await Delay(Stat(spawnDelayField));
    // Each bottle gets the middle of its own slice of the width. A width of 12 for three makes
    // slices of 4, so they come at -4, 0 and +4 from the middle of the floor. With a count of 0
    // the loop does not run, and nothing is divided by it.
    const float left = PlayArea().Center().x - spawnWidth / 2;
    for (int i = 0; i < spawnCount; ++i) {
      SpawnBombAt(left + spawnWidth * (static_cast<float>(i) + 0.5f) / static_cast<float>(spawnCount));
    }
  }

  void SpawnBombAt(float x) const {
    using Bottle = fight_actor_animate_character_monster_s4_boss004Bomb;
    // An id without a row brings no bottle, and the skill goes on quietly.
    const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(spawnBombCharacterId);
    if (!row) return;
    fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), caster(), {x, spawnY, Ground(x).z},
                                             MonsterLayer::Minion_Small,
                                             std::make_shared<Bottle::BombInitData>(x, caster()), false);
  }

  std::string spawnBombCharacterId = "monster_s4_boss004Bomb";
  SkillStatField spawnCountField, spawnDelayField, spawnWidthField;
  float spawnY = 15;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004_auto_001_spawnBombs);

// The places are taken in turn, also when nobody has come.
class fight_actorcomp_control_skill_monster_s4_boss004_auto_002_minionspawner : public MinionCall {
 public:
  FIELDS(MinionCall, spawnPosX);

 private:
  Vec3 MinionPlace() override {
    // Leaves before the count is touched; without this the remainder below would divide by zero.
    if (spawnPosX.empty()) return Ground(PlayArea().Center().x);
    // The old value picks the place and the count then moves on: three places are taken as 0, 1,
    // 2, 0.
    const int spawnCount = caster()->actor_variables.Edit(s4_boss004_auto_002_spawncount)++;
    return Ground(spawnPosX[spawnCount % spawnPosX.size()]);
  }

  std::vector<float> spawnPosX;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004_auto_002_minionspawner);

class fight_actorcomp_control_skill_monster_s4_boss004Bomb_auto_000_explode : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX), explodeAreaField);

 private:
  Routine Play() override {
    constexpr float kShake = 0.5f;
    StepAlways();
    // Measured before the wait for the next frame, so the blast stays where the caster was when
    // the skill began.
    const Rect column = Column(X(caster()), Stat(explodeAreaField));
    co_await NextFrame();
    Blast(column, explodeFxPrefab, explodeSFX);
    for (auto* monster : MonstersIn(column)) Hit(monster, {.damage = 0});
    Shake(kShake);
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
  SkillStatField explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004Bomb_auto_000_explode);

// A dish dodger looks after its target for a while, and sends it a plate.
class fight_actorcomp_control_skill_monster_s4_boss004Minion_default_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectilePrefab, targetDelayField, animationName, shotAnimDelay);

 private:
  Routine Play() override {
    const auto thrower = Caster<fight_actor_animate>();
    const Use<fight_actor_animate> currentTarget = target_actor_first();
    if (!thrower || !currentTarget) co_return;
    // The thrower is checked once above and used without a check after the waits, so the skill has
    // to end when the caster is no longer valid.
    EndWhen([this] { return CasterIs(Invalid); });
    FreezeWithCaster();
    // Keeps the last place seen: when the target is gone, the plate still goes there.
    float targetPosX = X(currentTarget);
    // The unused parameter lets Over pass its fraction, and its default lets the first call below
    // go without one.
    const auto follow = [&](float = 0) {
      if (!IsGone(currentTarget)) targetPosX = X(currentTarget);
      thrower->SetDirection(Side(targetPosX - X(thrower)));
    };

    follow();
    // The throwing animation is part of the delay, not added to it. With a delay of 2 the thrower
    // follows for about 0.93 seconds, starts the throw and follows for the other 1.07, so the
    // plate leaves at 2.
    co_await Over(Stat(targetDelayField) - shotAnimDelay, follow);
    thrower->animation_helper()->SetAnimation(animationName, {.canTransitSelf = true, .then = "Idle_Fight"});
    co_await Over(shotAnimDelay, follow);

    // Has to come before the spawn, because the plate reads this key from its spawner when it
    // begins.
    actor->actor_variables.Set(TargetPointKey, targetPosX);
    SpawnSubObject(projectilePrefab, SlotPosition(thrower, SlotType::Slot_Head), true,
                   fight_actor::InitializeData(actor));
  }

  const Template* projectilePrefab = nullptr;
  SkillStatField targetDelayField;
  std::string animationName = "Attack01";
  float shotAnimDelay = 1.0666667f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004Minion_default_000_control);

class fight_actorcomp_control_skill_monster_s4_boss004Minion_default_000_projectile : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFx), OPTIONAL(explodeSfx), explodeDelayField, explodeAreaField);

 private:
  Routine Play() override {
    StepAlways();
    EndWhen(FightIsDone);
    const fight_actor* launcher = actor->spawner();
    // Without a launcher the plate is lobbed at x 0.
    LobIn(Ground(launcher ? launcher->actor_variables.Get(TargetPointKey) : 0), Stat(explodeDelayField));
    // The plate moves once before its height is checked, so one that starts at floor level is
    // still flown.
    do {
      co_await NextFrame();
      Fly();
    } while (Position().y > Ground(0).y);

    // Struck where the plate has come down, not at the stored target point.
    Blast(Column(Position().x, Stat(explodeAreaField)), explodeFx, explodeSfx);
  }

  const Template* explodeFx = nullptr;
  const SoundClip* explodeSfx = nullptr;
  SkillStatField explodeDelayField, explodeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004Minion_default_000_projectile);

// Whoever comes too near a dish dodger gets the whole stack.
class fight_actorcomp_control_skill_monster_s4_boss004Minion_default_001_attackarea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(prepareSFX), OPTIONAL(explodeSFX), areaField, delayField,
         animationName, attackAnimDelay);

 private:
  Routine Play() override {
    const auto stacker = Caster<fight_actor_animate>();
    if (!stacker) co_return;
    EndWhen([this] { return CasterIs(Invalid); });
    FreezeWithCaster();
    const float attackDelay = Stat(delayField);
    // Fixed at the start, so that warning and blast share one column even if the position changes.
    const Rect column = Column(Position().x, Stat(areaField));
    const auto play = [&](std::string_view first, std::string_view then) {
      // The views point at strings joined in the call itself, which last until play returns.
      stacker->animation_helper()->SetAnimation(first, {.canTransitSelf = true, .then = then});
    };
    Warn(column, attackDelay, Tie::Self);
    play(animationName + "_Start", animationName + "_Loop");
    Sfx(prepareSFX);

    // The closing animation takes up the end of the delay: with 2 seconds it starts at 1.5, and
    // the blast comes at 2, when the time given to the warning has run out.
    co_await Delay(attackDelay - attackAnimDelay);
    play(animationName + "_End", "Idle_Fight");
    co_await Delay(attackAnimDelay);
    Blast(column, explodeFxPrefab, explodeSFX);
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip *prepareSFX = nullptr, *explodeSFX = nullptr;
  SkillStatField areaField, delayField;
  std::string animationName = "Skill_01";
  float attackAnimDelay = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss004Minion_default_001_attackarea);
