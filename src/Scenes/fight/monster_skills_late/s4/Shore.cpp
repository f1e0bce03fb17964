// The creditors on the mud flats and below the lighthouse: mud pies, darts and spikes of bills, and the till's roll.

#include <functional>

#include <glm/geometric.hpp>

#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/families/PiercingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

// Set on the caster by the preparing skill and read from there by the mud pie.
const ActorVar<Vec3> KEY_SKILL_TARGET{"key_s4_mudskipper_target"};

// As long as the tower presents its bill, something is charged at each term.
class TowersBill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damagePerTickField, beginDelay, tickTerm);

 protected:
  // Never ends by itself.
  Routine ChargeAtEachTerm(std::function<void(float rawDamagePerTick)> charge) {
    // Worked out once, before the first charge, so the same amount is passed on at each term.
    const float rawDamagePerTick = caster()->CalculateRawDamage(Stat(damagePerTickField), true);
    co_await Delay(beginDelay);
    // The counter starts full, so the first charge falls right after beginDelay. Taking off the
    // term instead of setting zero carries the surplus over: with a term of 0.5, a counter at 0.52
    // goes on from 0.02.
    for (float tickTermCounter = tickTerm;; co_await NextFrame()) {
      if (tickTermCounter >= tickTerm) {
        tickTermCounter -= tickTerm;
        charge(rawDamagePerTick);
      } else {
        tickTermCounter += Step();
      }
    }
  }

 private:
  SkillStatField damagePerTickField;
  float beginDelay = 0.7f, tickTerm = 0.5f;
};

}  // namespace

// Chooses where the mud pie goes, never right in front of its own feet.
class fight_actorcomp_control_skill_monster_s4_mudskipper_prepareProjectile : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectilePrefab, spawnDelay);

 private:
  Routine Play() override {
    constexpr float kNearest = 2;
    // The skill's own target comes first, then a hero at random; with neither, nothing is thrown.
    const fight_actor_animate* target = target_actor_first();
    if (!target) target = RandomHero();
    if (!target) co_return;
    FreezeWithCaster();
    const Vec3 from = caster()->Position();
    Vec3 landing = SlotPosition(target, SlotType::Slot_Body);
    // Just x is moved, towards the side the target is on: from x 10, a landing at 10.5 becomes 12.
    if (glm::distance(from, landing) < kNearest) landing.x = from.x + Side(landing.x - from.x) * kNearest;
    // Fixed before the delay, so the target can walk away from it, and before the spawn, since the
    // projectile takes its aim from this key.
    caster()->actor_variables.Set(KEY_SKILL_TARGET, landing);
    co_await Delay(spawnDelay);
    SpawnSubObject(projectilePrefab, Position());
  }

  const Template* projectilePrefab = nullptr;
  float spawnDelay = 0.6666667f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_mudskipper_prepareProjectile);

class fight_actorcomp_control_skill_monster_s4_mudskipper_default_000_projectile : public ArcingShot {
 public:
  FIELDS(ArcingShot);

 private:
  Vec2 AimPoint() const override { return Vec2(caster()->actor_variables.Get(KEY_SKILL_TARGET)); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_mudskipper_default_000_projectile);

SAME_SKILL(fight_actorcomp_control_skill_monster_s4_soldierRange_default_000,
           fight_actorcomp_control_skill_shared_projectile);

// A spike of bills that nobody stops.
class fight_actorcomp_control_skill_monster_s4_bigRange_default_000 : public PiercingShot {
 public:
  FIELDS(PiercingShot);

 private:
  float penetrateDamageRate() const override { return 1; }
  float penetrateTargetMaxCounts() const override { return 999; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_bigRange_default_000);

// Everybody at its foot pays.
class fight_actorcomp_control_skill_monster_s4_tower_default_000_control : public TowersBill {
 public:
  FIELDS(TowersBill, OPTIONAL(attackAreaFx), attackAreaField);

 private:
  Routine Play() override {
    // Needed because ChargeAtEachTerm runs on without an end of its own.
    EndWithSkill();
    const Rect column = Column(X(caster()), Stat(attackAreaField));
    const auto show = [&] { return Fx(attackAreaFx, Ground(column.Center().x), {.width = column.width}); };
    Held shown = show();
    FreezeWithCaster([&] { shown.Stop(); });
    co_await ChargeAtEachTerm([&](float rawDamagePerTick) {
      // A freeze stops the effect; the first charge after it brings it back.
      if (!shown) shown = show();
      // Looked up at each charge, so a hero who has left the column by then does not pay.
      for (auto* hero : HeroesIn(column)) Hit(hero, {.damage = rawDamagePerTick});
    });
  }

  const Template* attackAreaFx = nullptr;
  SkillStatField attackAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_tower_default_000_control);

// And its light finds one who owes, wherever that one stands.
class fight_actorcomp_control_skill_monster_s4_tower_default_000_targetAttackControl : public TowersBill {
 public:
  FIELDS(TowersBill, beamFxPrefab);

 private:
  Routine Play() override {
    EndWithSkill();
    // Shared by reference: the loop below picks a new hero when this one is gone, and the charge
    // running beside it then strikes the new one. While there is no hero, the terms pass without a
    // hit.
    Use<fight_actor_animate> targetHero = RandomHero();
    Held beam;
    FreezeWithCaster([&] { beam.Stop(); });
    Beside(ChargeAtEachTerm([&](float rawDamagePerTick) {
      if (!IsGone(targetHero)) Hit(targetHero, {.damage = rawDamagePerTick});
    }));
    for (;; co_await NextFrame()) {
      if (IsGone(targetHero)) targetHero = RandomHero();
      // Covers the first frame as well as the return after a freeze, which stops the beam.
      if (!beam) beam = Fx(beamFxPrefab, SlotPosition(caster(), SlotType::Slot_Body));
      if (targetHero) beam.ReachTo(SlotPosition(targetHero, SlotType::Slot_Body));
    }
  }

  const Template* beamFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_tower_default_000_targetAttackControl);
