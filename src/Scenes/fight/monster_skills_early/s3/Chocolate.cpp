// The skills of the Last Chocolate, of all who smear the floor, and the toad's.

#include "Scenes/fight/actors/s3/Chocolate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

namespace {

using Praline = fight_actor_animate_character_monster_s3_boss001;
using PralineMinion = fight_actor_animate_character_monster_s3_boss001minion;

// Where the volley will land. It is marked and thrown by two objects of the same cast.
const ActorVar<std::vector<Vec2>> Key_Vector2Array_Target_Points{"auto_001_target_point"};
// Red ground, in the same order.
const ActorVar<std::vector<Use<Node>>> kTargetWarnings{"auto_001_target_warnings"};

}  // namespace

// The first half of the volley: it notes where the targets stand, puts up the signs and leaves
// both lists on the caster. The launcher then reads the points to throw at, and the signs if it
// has to break off.
class fight_actorcomp_control_skill_monster_s3_boss001_auto_001_targeting : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, warnDuration);

 private:
  Routine Play() override {
    EndIfCalledOff();
    const float area = Stat(areaField);
    std::vector<Vec2> targetPoints;
    std::vector<Use<Node>> warnings;
    // Points and signs are added in the same pass, so number i in one list belongs to number i in
    // the other. CallOff relies on that.
    for (const auto* target : target_actors()) {
      targetPoints.emplace_back(target->Position());
      // The sign stays where the target stands now. The shot flies to that same spot, so a hero
      // who moves on escapes it.
      warnings.push_back(Warn(Column(X(target), area), warnDuration, Tie::Self));
    }
    // Both lists are replaced even when there was no target, so the launcher can't throw at the
    // places of an earlier cast.
    caster()->actor_variables.Set(kTargetWarnings, std::move(warnings));
    caster()->actor_variables.Set(Key_Vector2Array_Target_Points, std::move(targetPoints));
    // The signs are tied to this skill, so it lives on for as long as they are meant to show.
    co_await Delay(warnDuration);
  }

  SkillStatField areaField;
  float warnDuration = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_auto_001_targeting);

// Prepares its shots in Initialize and throws them one after another once it is enabled. The
// targeting skill must have stored its points before Initialize runs, for points stored later
// aren't picked up.
class fight_actorcomp_control_skill_monster_s3_boss001_auto_001_projectilelauncher
    : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, projectilePrefab, spawnTimeOffset);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    const Node* mouth = caster()->GetBoneObject("Bone_Mouth");
    // A model without that bone still throws, from the middle of its hurt shape. The point is
    // taken once and serves the whole volley.
    const Vec2 launchPoint = mouth ? Vec2(mouth->WorldPosition()) : HurtCenter(caster());
    const SummonInfo where{.summon_at_type = SummonInfo::summon_at::Absolute, .pos = launchPoint};
    // Keeps a second Initialize from adding its shots to those of the volley before.
    skillsToCast.clear();
    for (const Vec2 point : caster()->actor_variables.Get(Key_Vector2Array_Target_Points)) {
      // One skill for each point and in the order of the points, so the index of a shot is also
      // the index of its sign.
      skillsToCast.push_back(
          Build({.name = "monster_s3_boss001_auto_001_projectile", .damage = SkillTotal(), .point = point},
                SpawnObject{projectilePrefab, where}));
    }
  }

  void OnEnabled() override { Run(Launch()); }

 private:
  Routine Launch() {
    for (size_t i = 0; i < skillsToCast.size(); ++i) {
      // Asked before each shot, not only the first. If he is stunned after the first of three, i
      // is 1, and CallOff takes away signs 1 and 2. Sign 0 stays, for its shot is already in the
      // air.
      if (CasterIs(Dead | Stunned | Frozen)) co_return CallOff(i);
      caster()->skill->CastRuntimeSkill(skillsToCast[i], nullptr);
      // With 0.3 seconds between shots, three of them leave at about 0, 0.3 and 0.6.
      co_await WaitForSeconds_Fight(spawnTimeOffset);
    }
  }

  // What hasn't left his mouth yet.
  void CallOff(size_t first) const {
    // The caster may be gone by now. Then there is no list to read, and the loop has nothing to
    // do.
    const auto warnings = caster() ? caster()->actor_variables.Get(kTargetWarnings) : std::vector<Use<Node>>();
    for (size_t i = first; i < warnings.size(); ++i) {
      // A sign may have ended by itself in the meantime, which leaves its handle empty.
      if (warnings[i]) warnings[i]->SetActive(false);
    }
  }

  const Template* projectilePrefab = nullptr;
  float spawnTimeOffset = 0.3f;

  std::vector<std::shared_ptr<fight_skill>> skillsToCast;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_auto_001_projectilelauncher);

// Splashes whoever is near, and leaves chocolate on the floor.
class fight_actorcomp_control_skill_monster_s3_boss001_auto_001_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, addChocoAreaPrefab, areaField, reachTargetTime);

  void Initialize(fight_actor* actor) override {
    // The base goes first, because the lines below adjust the flight data that it has set up.
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    flight.targetType = TargetType::Point;
    // The point was noted at a target's position, which may be above the floor. It is lowered
    // before landing and LobIn use it, so the shot and the chocolate both end on the ground.
    flight.target_point.y = Ground(0).y;
    const SummonInfo landing{.summon_at_type = SummonInfo::summon_at::Absolute, .pos = flight.target_point};
    // Only prepared here. OnAfterCollidePoint casts it once the shot has arrived.
    eodSkill = Build({.name = Skill().skillName(), .closest = 1, .credit = SkillRecipe::ForSelf},
                     SpawnObject{addChocoAreaPrefab, landing});
    LobIn(flight.target_point, reachTargetTime);
  }

 private:
  void ProjectileUpdate(float) override { MoveProjectile(Fly(false)); }

  void OnAfterCollidePoint(Vec3 collidedPoint) override {
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      // Tests the whole hurt shape against the column, so a hero whose edge reaches into it is hit
      // even if the middle is outside.
      if (HurtShape(hero).CheckCollision(Column(collidedPoint.x, Stat(areaField)))) Hit(hero, {.byCaster = true});
    }
    // The splash above needs no living caster, but the chocolate is cast through the caster's own
    // skills, so a dead one leaves none.
    if (!CasterIs(Dead)) caster()->skill->CastRuntimeSkill(eodSkill, nullptr);
  }

  const Template* addChocoAreaPrefab = nullptr;
  SkillStatField areaField;
  float reachTargetTime = 1;

  std::shared_ptr<fight_skill> eodSkill;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_auto_001_projectile);

// Never loses its target.
class fight_actorcomp_control_skill_monster_s3_boss001_default_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile);

 private:
  void ProjectileUpdate(float deltaTime) override {
    // Has to come first, since the next line reads the target's position. With the target gone,
    // the projectile simply ends.
    if (IsGone(flight.target)) return End();
    // Worked out afresh in each update, so the shot bends after a moving target. Only the
    // direction is taken from it: at speed 10 and a frame of 0.02 seconds the step is 0.2, however
    // far the target is.
    const Vec2 way = SlotPosition(flight.target, SlotType::Slot_Body) - Position();
    MoveProjectile(Direction(way) * projectileSpeed * deltaTime);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_default_000_projectile);

// From the right and from the left, life by life.
class fight_actorcomp_control_skill_monster_s3_boss001_minionspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, minionPref);

 private:
  Routine Play() override {
    StepAlways();
    co_await NextFrame();

    const auto actor_boss = Caster<Praline>();
    if (!actor_boss) co_return;
    // An odd life brings the minion in at the right edge, an even one at the left, so the side
    // changes whenever lifeNow goes down by one.
    const float x = actor_boss->lifeNow % 2 != 0 ? PlayArea().XMax() : PlayArea().x;
    MinionSpawnInfo minion{.minion_prefab = minionPref,
                           .spawn_layer = MonsterLayer::Minion_Big,
                           .spawnShapeAt = MinionSpawnInfo::SpawnShapeAt::Absolute};
    minion.SetSpawnAtPos(Ground(x));
    const auto minionSpawnSkill =
        Build({.name = "SpawnMinion", .credit = SkillRecipe::BySelf, .property = AttackPropertyType::None},
              SpawnMinion{minion});
    if (actor_boss->skill->CanCastSkill(minionSpawnSkill.get(), nullptr)) {
      actor_boss->skill->CastRuntimeSkill(minionSpawnSkill, nullptr);
    }
    // Cleared whether or not the minion could be cast, so a refused cast uses up the turn as well.
    actor_boss->actor_variables.Set(Praline::Key_Bool_Auto_000_Ready, false);
  }

  const Template* minionPref = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_minionspawner);

// Draws everybody in, and tears the foil off those who wear it. Whoever sticks in chocolate hardly moves, and so
// escapes it: a sign would be true only for some.
class fight_actorcomp_control_skill_monster_s3_boss001_pullActors : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, inhaleFxPrefab, damageAreaField, heroPullForceCurve, heroPullVelocityX,
         pullVelocityReachMaxTime, damageTick);

 private:
  Routine Play() override {
    // Only his death ends the pull early. Freezing merely suspends it, by way of FreezeWithCaster
    // below.
    EndWhen([this] { return CasterIs(Dead); });
    const auto boss = Caster<Praline>();
    if (!boss) co_return;
    // Lowered before the first wait, so a pull that is cut short counts as used all the same.
    boss->actor_variables.Set(Praline::Key_Bool_Auto_002_Ready, false);
    const float pullTime = boss->pullTime();
    const Rect attackArea = Column(X(boss), Stat(damageAreaField));
    const Held inhaleFx = Fx(inhaleFxPrefab, fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom));
    if (damageTick <= 0) LogError("Invalid Damage Tick Value: ", damageTick);

    Pull pull;
    // The callback holds the pull by reference, so the pull is declared before it and in the same
    // routine. It lets everybody go when he freezes.
    FreezeWithCaster([&] { pull.LetGo(); });
    KervoTimer durationTimer(pullTime);
    for (float pulled = 0, damageTickCount = 0;; damageTickCount += Step(), durationTimer.Count(Step())) {
      co_await NextFrame();
      pulled += Step();
      // Done anew in each frame, so those who join the fight halfway are caught too, and a change
      // in stickiness tells at once.
      PullAll(pull, heroPullForceCurve.Evaluate(ShareOf(pulled)), pullTime);
      // Takes off one tick at a time and keeps the rest: with a tick of 0.5, a count of 0.52 hits
      // once and leaves 0.02. A long frame can hit several times. Without the test for a positive
      // tick, a tick of 0 would take nothing off and the loop would never end.
      for (; damageTick > 0 && damageTickCount > damageTick; damageTickCount -= damageTick) {
        for (auto* hero : HeroesIn(attackArea, HeroLayer::All)) Hit(hero);
      }
      // Asked after the pull and the hits, so the last frame still counts in full.
      if (durationTimer.Finished()) co_return;
    }
  }

  float ShareOf(float seconds) const {
    // How far the pull has grown, from 0 to 1: with 2 seconds to the maximum, 0.5 seconds give
    // 0.25, and from 2 seconds on it stays at 1. A time of 0 means full strength at once, and the
    // division is avoided.
    return pullVelocityReachMaxTime > 0 ? engine::Clamp01(seconds / pullVelocityReachMaxTime) : 1;
  }

  void PullAll(Pull& pull, float intensity, float pullTime) const {
    constexpr float kStuck = 0.15f;
    for (auto* actor : fight_manager::ins->actors->GetAllAnimatesAlive()) {
      // Set on all living actors, without asking who wears foil. The unwrap time is that of the
      // whole pull, not what is left of it.
      actor->actor_variables.Set(PralineMinion::Key_Bool_IsUnwrapped, true);
      actor->actor_variables.Set(PralineMinion::Key_Float_UnwrapTime, pullTime);
      // At full intensity and a velocity of 5, a free actor is drawn at 5 and a stuck one at 0.75.
      const float hold = actor->Has(StatusEffectType::S3_Boss001_Choco) ? kStuck : 1;
      pull.Into(actor, Position().x, heroPullVelocityX * hold * intensity);
    }
  }

  const Template* inhaleFxPrefab = nullptr;
  SkillStatField damageAreaField;
  Curve heroPullForceCurve;
  float heroPullVelocityX = 5, pullVelocityReachMaxTime = 1, damageTick = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss001_pullActors);

// Adds one rectangle to the chocolate on the floor. Play is the same for all who smear, and a
// derived skill changes only where the rectangle lies, by overriding GetRectToAdd.
class fight_actorcomp_control_skill_monster_s3_addChocoArea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField);

 protected:
  // Centred on the skill's own position, not the caster's, so it suits a skill that was spawned
  // where something landed.
  virtual Rect GetRectToAdd() { return Column(Position().x, Stat(areaField)); }

  SkillStatField areaField;

 private:
  Routine Play() override {
    // There is one shared area for the whole floor. Without it nothing is added, and the rectangle
    // isn't even worked out.
    if (auto* actor_area = fight_actor_inanimate_s3_chocolatearea::Get_Instance()) actor_area->AddRect(GetRectToAdd());
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_addChocoArea);

// Leaves it behind whoever casts.
class fight_actorcomp_control_skill_monster_s3_chocotypemonster_addChocoArea
    : public fight_actorcomp_control_skill_monster_s3_addChocoArea {
 public:
  FIELDS(fight_actorcomp_control_skill_monster_s3_addChocoArea);

 private:
  Rect GetRectToAdd() override {
    // Facing 1 puts the chocolate on the left, and any other value puts it on the right. The
    // middle is moved by half the width, so the edge touches the caster's own middle: at x 10,
    // facing 1, with a width of 2, it covers 8 to 10.
    const float area = Stat(areaField), behind = caster()->direction_x() == 1 ? -1 : 1;
    return Column(X(caster()) + behind * area / 2, area);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_chocotypemonster_addChocoArea);

class fight_actorcomp_control_skill_monster_s3_toad_default_001_projectile : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, explodeFxPrefab, attackAreaField, trajectorySpeedField, OPTIONAL(explodeSFX));

 private:
  Routine Play() override {
    StepAlways();
    fight_actor_inanimate_s3_chocolatearea::Get_Instance();
    const auto* target = target_actor_first();
    // The aim is taken once, so the target can walk away from it. Without a target the shot goes
    // to the middle of the floor.
    LobAtSpeed(Ground(target ? HurtCenter(target).x : PlayArea().Center().x), Stat(trajectorySpeedField));
    // Moves before it asks for the height, so the shot makes at least one step. Being exactly
    // level with the floor still counts as flying, and the first frame below it ends the flight.
    do {
      co_await NextFrame();
      Fly();
    } while (Position().y >= Ground(0).y);

    // Bursts where the shot really came down, which needn't be exactly where it was aimed.
    Blast(Column(Position().x, Stat(attackAreaField)), explodeFxPrefab, explodeSFX);
  }

  const Template* explodeFxPrefab = nullptr;
  SkillStatField attackAreaField, trajectorySpeedField;
  const SoundClip* explodeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_toad_default_001_projectile);
