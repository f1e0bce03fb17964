/*
 * Carries the boss's mitts through a floor sweep and a stomp, and adds a projectile that takes no
 * status. The hands' place is kept by the caster actor, and that is what links one skill to the
 * next. The sweep starts from the fixed point where its preparing skill parks the left hand, while
 * the two stomp skills read where both hands hang and go on from there. The routines end early
 * when the caster is no such boss, and the moving ones place the hands anew each frame.
 */
#include "Scenes/fight/actors/s1/Oven.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

namespace {

using Oven = fight_actor_animate_character_monster_009_boss;

// One unit beyond the right edge. The preparing skill and the sweep both take it from here, so
// that the hand does not jump between them.
Vec3 WhereTheSweepBegins() { return Ground(PlayArea().XMax() + 1); }

}  // namespace

class fight_actorcomp_control_skill_monster_009_boss_auto_preparesweep : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    Skill01_Prepare();
    co_return;
  }

  void Skill01_Prepare() {
    if (const auto boss_009_cont = Caster<Oven>()) boss_009_cont->PlaceLeftHand(WhereTheSweepBegins());
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_009_boss_auto_preparesweep);

// The left mitt wipes the floor, and leaves the whole party at its left end, slowed.
class fight_actorcomp_control_skill_monster_009_boss_auto_beginsweep : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, sweep_anim_time, slowFactorField, slowDurationField, OPTIONAL(trailFxPrefab));

  void OnEnabled() override { Run(Sweep()); }

 private:
  Routine Sweep() {
    const auto boss_009_cont = Caster<Oven>();
    if (!boss_009_cont) co_return;
    EndOnCancel();
    // Built before the first wait, so its duration and factor are those of the sweep's start,
    // though the heroes get it only at the end.
    const auto runtimeSlow = StatusEffectDataFactory::CreateSlowRuntime(
        StatusEffectAccumulateType::Duplicate, Stat(slowDurationField), Stat(slowFactorField), 0);
    const Vec3 leftEnd = Ground(PlayArea().x);
    const Held trail = Fx(trailFxPrefab, WhereTheSweepBegins());
    Blocks heroMoveBlockDict;
    // The hand is placed before the counter grows, so the first moving frame shows it at the
    // start. The loop leaves only once done is above 1, which ensures a frame at the very left
    // end: with a time of 1 and steps of 0.4, done runs 0, 0.4, 0.8, 1.2, and the last is clamped
    // to 1.
    for (float counter = 0, done = 0; done <= 1 && boss_009_cont; co_await NextFrame()) {
      // The loop still waits for the next frame here, so a pause holds hand and counter, and
      // PushHeroes gets only steps above zero.
      if (!Playing() || Step() <= 0) continue;
      // A freeze breaks the sweep off on the spot: nobody is set at the left end and nobody is
      // slowed.
      if (CasterIs(Frozen)) co_return FinishSkill();
      // A time of zero or less gives 2, which puts the hand at the left end at once and ends the
      // loop after one pass.
      done = sweep_anim_time > 0 ? counter / sweep_anim_time : 2;
      const Vec3 hand = Lerp(WhereTheSweepBegins(), leftEnd, engine::Clamp01(done));
      boss_009_cont->PlaceLeftHand(hand);
      trail.MoveTo(hand);
      PushHeroes(hand, heroMoveBlockDict);
      counter += Step();
    }
    if (!boss_009_cont) co_return;
    SnapHeroesLeftEnd(leftEnd);
    FinishSkill();
    heroMoveBlockDict.LetGo();
    AddSlowEffect(runtimeSlow);
  }

  static void PushHeroes(Vec3 hand, Blocks& blocks) {
    // Heroes are kept one unit to the left of the hand. With the hand at 3, a hero at 2.5 has to
    // cover -0.5 within this step, and one at 1.5 is left alone.
    const float ahead = hand.x - 1;
    for (auto* hero : MainHeroes()) {
      if (X(hero) <= ahead) continue;
      blocks.Add(hero);
      hero->physics->SetVelocityXByDistance(ahead - X(hero), Step(), true);
    }
  }

  static void SnapHeroesLeftEnd(Vec3 leftEnd) {
    for (auto* hero : MainHeroes()) {
      const Vec3 at = hero->Position();
      // Only x changes, and ReachableX has the last word on it for each hero.
      hero->GetNode().SetWorldPosition({conduct::ReachableX(*hero, leftEnd.x), at.y, at.z});
    }
  }

  void AddSlowEffect(const StatusEffectRuntime& slow) {
    for (auto* hero : MainHeroesAlive()) hero->AddStatusEffect(caster(), caster(), slow.effType, slow, true);
  }

  float sweep_anim_time = 1;
  SkillStatField slowFactorField, slowDurationField;
  const Template* trailFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_009_boss_auto_beginsweep);

// Both mitts travel to hang over the left end of the floor.
class fight_actorcomp_control_skill_monster_009_boss_auto_preparestomp : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, stompPrepareTime, areaField);

  void OnEnabled() override { Run(Reach()); }

 private:
  Routine Reach() {
    const auto boss_009_cont = Caster<Oven>();
    if (!boss_009_cont) co_return;
    // Or it would take hold of the mitts again, which the end of the skill has let go.
    EndWithSkill();
    const Vec3 left = boss_009_cont->leftHandWorldPos(), right = boss_009_cont->rightHandWorldPos();
    // With an area of 4, the middle lies 2 from the left edge; the left hand goes to 3 and the
    // right hand to 1. Both end at the height the right hand had at the start.
    const float middle = PlayArea().x + Stat(areaField) / 2, handHeight = right.y;
    const auto GetHandTarget = [&](float offset) { return Vec3(middle + offset, handHeight, Ground(0).z); };
    for (float counter = 0, done = 0; done <= 1 && boss_009_cont; co_await NextFrame()) {
      done = stompPrepareTime > 0 ? counter / stompPrepareTime : 2;
      boss_009_cont->PlaceLeftHand(Lerp(left, GetHandTarget(1), engine::Clamp01(done)));
      boss_009_cont->PlaceRightHand(Lerp(right, GetHandTarget(-1), engine::Clamp01(done)));
      counter += Step();
    }
  }

  float stompPrepareTime = 1;
  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_009_boss_auto_preparestomp);

// And down they come, from wherever they hang. It is only for show: the blow is the skill's hit box.
class fight_actorcomp_control_skill_monster_009_boss_auto_stomp : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, liftTime, liftHeight, fallTime);

 private:
  Routine Play() override {
    const auto oven = Caster<Oven>();
    if (!oven) co_return;
    EndWithSkill();
    EndWhen([this] { return CasterIs(Dead); });
    const Vec3 left = oven->leftHandWorldPos(), right = oven->rightHandWorldPos();
    const auto hold = [&](float height) {
      oven->PlaceLeftHand({left.x, height, left.z});
      oven->PlaceRightHand({right.x, height, right.z});
    };
    // Both hands take their height from the left one, and keep only their own x and z.
    const float top = left.y + liftHeight, bottom = PlayArea().y + 0.5f;
    // The lift slows towards the top, with three quarters of the way done at half time. The fall
    // gathers speed, with only a quarter done by then.
    co_await Over(liftTime, [&](float f) { hold(Lerp(left.y, top, f * (2 - f))); });
    co_await Over(fallTime, [&](float f) { hold(Lerp(top, bottom, f * f)); });
    hold(bottom);
  }

  float liftTime = 0.7f, liftHeight = 2.5f, fallTime = 0.15f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_009_boss_auto_stomp);

class fight_actorcomp_control_skill_monster_009_firefairy_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile);

  bool PlayStatus(Status, StatusArgument) override { return false; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_009_firefairy_projectile);
