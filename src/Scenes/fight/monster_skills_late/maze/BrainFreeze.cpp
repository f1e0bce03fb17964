/*
 * Plays the attacks of the ice boss and the chilling shot of his minion totem. Some skills do no
 * more than call the boss, who keeps the state that outlasts a cast, such as the count that
 * decides which side a volley opens on. The volley skill prepares its icicles at the start and
 * casts them phase by phase as skills of their own, each with a target point. An icicle rises,
 * dives at its point and bursts. Icicle and totem shot both slow heroes through Chill.
 */
#include <array>
#include <cmath>

#include "Scenes/fight/actors/maze/BrainFreeze.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

using IceBoss = fight_actor_animate_character_monster_maze_iceboss;

namespace {

// One more stack of the slow.
void Chill(fight_actor_animate& hero, const fight_actorcomp_control_skill& by, float duration, float factor) {
  // Duplicate lets the stacks stand side by side, which the icicle relies on when it calls this
  // several times in a row for one hero.
  const auto slow = StatusEffectDataFactory::CreateMazeIcebossStackableSlowRuntime(
      StatusEffectAccumulateType::Duplicate, duration, factor, factor);
  hero.AddStatusEffect(by.actor, by.caster(), StatusEffectType::MazeIcebossStackableSlow, slow, true);
}

}  // namespace

// Frost springs up here and there, in both halves of the floor.
class fight_actorcomp_control_skill_monster_maze_iceboss_auto_000_spawnIceAOE : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, aoePrefab);

 private:
  static constexpr int spawnCountPerHalf = 2;

  Routine Play() override {
    const Rect floor = PlayArea();
    // Each turn starts at the left edge of one half. On a floor from 0 to 20 the first two land
    // between 0 and 10, the next two between 10 and 20, so neither half stays empty.
    for (const float from : {floor.x, floor.Center().x}) {
      for (int i = 0; i < spawnCountPerHalf; ++i) {
        Fx(aoePrefab, Ground(engine::Random::Range(from, from + floor.width / 2)));
      }
    }
    // Nothing else in the body makes it a coroutine, and without this line it would not compile as
    // a proper Routine.
    co_return;
  }

  const Template* aoePrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_iceboss_auto_000_spawnIceAOE);

// Raises a flag on the boss and ends at once. With a caster of another kind it does nothing.
class fight_actorcomp_control_skill_monster_maze_iceboss_auto_003_skill04ready : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto boss = Caster<IceBoss>()) boss->SetSkill04Ready(true);
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_iceboss_auto_003_skill04ready);

// Icicles on one half of the floor, then on the other, then on all but its edges. Volleys open left and right in turn.
class fight_actorcomp_control_skill_monster_maze_iceboss_auto_004_shoticicle : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, iciclePrefab, icicleSpawnTerm, safeAreaEachWidth);

 private:
  static constexpr float kPhaseTime = 2.5f;
  static constexpr size_t spawnCount = 3;

  // Three skills built beforehand and a beat to cast them by. Update and Wrapup move the same
  // counter, so no icicle is cast twice and none is left out.
  struct IcicleSpawner {
    void Update(fight_actor& boss) {
      // Time is counted once per call, but the test repeats, so a long frame can release several
      // icicles. The counter is tested first and keeps the index inside the array.
      for (beat.Count(); skillIndexCounter < spawnCount && beat.Due();) CastNext(boss);
    }
    // Casts whatever the beat has not reached by the end of the phase, so a slow term can't cost
    // the volley an icicle.
    void Wrapup(fight_actor& boss) {
      while (skillIndexCounter < spawnCount) CastNext(boss);
    }
    void CastNext(fight_actor& boss) { boss.skill->CastRuntimeSkill(spawnSkills[skillIndexCounter++], nullptr); }

    Beat beat;
    std::array<std::shared_ptr<fight_skill>, spawnCount> spawnSkills{};
    size_t skillIndexCounter = 0;
  };

  Routine Play() override {
    const Use<IceBoss> boss = Caster<IceBoss>();
    if (!boss) co_return;
    // The loop below dereferences the boss frame after frame, which holds only because the routine
    // ends once he is gone.
    EndWhen([boss] { return IsGone(boss.Get()); });
    FreezeWithCaster();

    const float xMin = PlayArea().x, middle = PlayArea().Center().x, xMax = PlayArea().XMax();
    // All four are aimed before the first cast, so the icicles start from where the bones are now.
    // On a floor from 0 to 20 with edges of 3, the ranges run 0 to 10, 20 to 10, 10 to 3 and 10 to
    // 17.
    IcicleSpawner spawners[] = {Aim(xMin, middle, {2, 1, 0}), Aim(xMax, middle, {5, 4, 3}),
                                Aim(middle, xMin + safeAreaEachWidth, {0, 1, 2}),
                                Aim(middle, xMax - safeAreaEachWidth, {3, 4, 5})};
    if (boss->Skill04CastCount % 2 == 1) std::swap(spawners[0], spawners[1]);
    // The third phase takes the last two spawners together, so its icicles spread from the middle
    // to both sides at once.
    const std::span<IcicleSpawner> phases[] = {{spawners, 1}, {spawners + 1, 1}, {spawners + 2, 2}};

    float counted = 0;
    for (const auto phase : phases) {
      do {
        co_await NextFrame();
        counted += Step();
        for (IcicleSpawner& spawner : phase) spawner.Update(*boss);
      } while (counted < kPhaseTime);
      // What ran over is carried into the next phase. If this one ended at 2.52, the next starts
      // at 0.02, and the volleys don't drift.
      counted -= kPhaseTime;
      for (IcicleSpawner& spawner : phase) spawner.Wrapup(*boss);
    }
    boss->OnSkill04PlayFinished();
  }

  // Its icicles leave those bones, and land in the middles of equal parts of the range.
  IcicleSpawner Aim(float targetXFrom, float targetXTo, std::array<int, spawnCount> bones) {
    IcicleSpawner spawner{Beat(icicleSpawnTerm)};
    // The step is negative when the range runs leftwards, so the order of the landings follows the
    // direction. From 0 to 9 they fall at 1.5, 4.5 and 7.5; from 18 to 9 at 16.5, 13.5 and 10.5.
    const float step = (targetXTo - targetXFrom) / spawnCount;
    for (size_t i = 0; i < spawnCount; ++i) {
      const Node* bone = caster()->GetBoneObject(Concat("icicle_", bones[i]));
      const Vec2 from = bone ? bone->WorldPosition() : caster()->Position();
      // Damage, target and starting point are fixed here, though CastNext may use the skill
      // seconds later.
      spawner.spawnSkills[i] =
          Build({.name = "monster_maze_iceboss_auto_004",
                 .damage = SkillTotal(),
                 .point = Ground(targetXFrom + step * (i + 0.5f))},
                SpawnObject{iciclePrefab, {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = from}});
    }
    return spawner;
  }

  const Template* iciclePrefab = nullptr;
  float icicleSpawnTerm = 0.1f, safeAreaEachWidth = 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_iceboss_auto_004_shoticicle);

// Rises from the boss, turns its point to its place on the floor, and dives.
class fight_actorcomp_control_skill_monster_maze_iceboss_auto_004_icicle : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField, slowDurationField, slowFactorField, slowStackCountField, OPTIONAL(spawnSFX),
         OPTIONAL(explodeSFX), OPTIONAL(explodeFxPrefab), launchSpeed, headUpAccelMult, icicleParticle);

 private:
  static constexpr float accelMult = 50, headUpsideTime = 1, dyingTime = 1;

  Routine Play() override {
    if (!caster()) co_return;
    Sfx(spawnSFX);
    const Vec2 targetPos = target_point_first(), outwards = Position() - caster()->Position();
    // It flies away from the boss, but its point first looks at the floor half a unit back towards
    // him.
    Vec2 velocity = Direction(outwards) * launchSpeed, lookAt = Ground(Position().x - Side(outwards.x) * 0.5f);
    Warn(Column(targetPos.x, Stat(attackAreaField)), 2, Tie::Self);
    Held icicle = Fx(icicleParticle, Position());
    Show(icicle, lookAt);

    const auto fly = [&] {
      MoveTo(Position() + Vec3(velocity * Step(), 0));
      Show(icicle, lookAt);
    };
    co_await Over(headUpsideTime, [&](float way) {
      if (way < 0.5f) {
        velocity.y += headUpAccelMult * Step();
      } else {
        // The look closes a share of the gap per frame, a tenth at a step of 0.02. The clamp keeps
        // a frame longer than 0.2 seconds from shooting past the target.
        lookAt += (targetPos - lookAt) * engine::Clamp01(Step() * 5);
        velocity *= 1 - ShareOfStep(0.1f);
      }
      fly();
    });
    // The speed left from the rise is kept and bent towards the target frame by frame. Reaching
    // the bottom of the play area ends the dive, whatever the x.
    for (lookAt = targetPos; Position().y > PlayArea().y; velocity += Dive(targetPos)) {
      fly();
      co_await NextFrame();
    }
    icicle.Stop();
    Explode();
    co_await Delay(dyingTime);
  }

  Vec2 Dive(Vec2 targetPos) const { return Direction(targetPos - Vec2(Position())) * accelMult * Step(); }

  // It is drawn pointing down.
  void Show(const Held& icicle, Vec2 lookAt) const {
    if (!icicle) return;
    const Vec2 way = lookAt - Vec2(Position());
    icicle.MoveTo(Position());
    // Measured from straight down: a way of (0, -1) gives 0 degrees, and (1, 0) gives 90.
    icicle.Get()->GetNode().SetLocalAngle(glm::degrees(std::atan2(way.x, -way.y)));
  }

  void Explode() {
    for (auto* hero : Blast(Column(Position().x, Stat(attackAreaField)), explodeFxPrefab, explodeSFX)) {
      // The stat is cut to a whole number, so 3.7 means three stacks and anything below 1 means
      // none. Death is tested before each stack, as the blast may have killed the hero already.
      for (int stacks = static_cast<int>(Stat(slowStackCountField)); stacks > 0 && !hero->isDead; --stacks) {
        Chill(*hero, *this, Stat(slowDurationField), Stat(slowFactorField));
      }
    }
  }

  SkillStatField attackAreaField, slowDurationField, slowFactorField, slowStackCountField;
  const SoundClip *spawnSFX = nullptr, *explodeSFX = nullptr;
  const Template *explodeFxPrefab = nullptr, *icicleParticle = nullptr;
  float launchSpeed = 1, headUpAccelMult = 5;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_iceboss_auto_004_icicle);

class fight_actorcomp_control_skill_monster_maze_iceboss_auto_005_buffself : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto boss = Caster<IceBoss>()) boss->BuffSelf();
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_iceboss_auto_005_buffself);

class fight_actorcomp_control_skill_monster_maze_icebossMinionTotem_default_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile_launchandwait {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile_launchandwait, slowDurationField, slowFactorField);

 private:
  void OnAfterCollideActor(fight_actor_animate* collidedActor) override {
    // The collision has been dealt with before this runs and may have removed the actor, hence the
    // test. A hit adds a single stack.
    if (!IsGone(collidedActor)) Chill(*collidedActor, *this, Stat(slowDurationField), Stat(slowFactorField));
  }

  SkillStatField slowDurationField, slowFactorField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_icebossMinionTotem_default_000_projectile);
