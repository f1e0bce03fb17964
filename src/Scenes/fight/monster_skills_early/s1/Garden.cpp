/*
 * Drives the duellist's aim and thrusts, a streak for show, and the plant's aim and homing shot.
 * Small skills start the aim on the caster, and the duellist's longer ones stop it when the skill
 * ends. Their callbacks refer to locals of the routine, so these routines have to stay suspended
 * while events can still come. The plant's shot takes its first direction from the plant's aim and
 * then steers itself frame by frame.
 */
#include <algorithm>
#include <charconv>
#include <glm/geometric.hpp>

#include "Scenes/fight/actors/s1/Garden.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Math/Vectors.h"

using Duellist = fight_actor_animate_character_monster_006_boss;

// Starts the aim and is done. Stopping it is left to the attack handler, which does so when the
// skill is finished or cancelled.
class fight_actorcomp_control_skill_monster_006_boss_auto_000_begintarget : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto actor_boss_006 = Caster<Duellist>()) actor_boss_006->BeginFollowIKTarget(target_actor_first());
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_boss_auto_000_begintarget);

// The duel: each further action of the skill is one thrust at the hero who was challenged, wherever that one stands.
class fight_actorcomp_control_skill_monster_006_boss_auto_000_attackhandler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    StepAlways();
    const auto actor_boss_006 = Caster<Duellist>();
    // With a caster of another kind it leaves before any listener is set.
    if (!actor_boss_006) co_return;
    Use<fight_actor_animate> currentTarget = target_actor_first();

    // Runs from an event, perhaps after the caster has gone, hence the check. A cancel asks for an
    // immediate reset of the aim, a normal finish does not.
    const auto finish = [&](bool resetImmediate) {
      if (actor_boss_006) actor_boss_006->StopFollowIKTarget(resetImmediate);
      End();
    };
    Listen(actor_boss_006->skill->A_OnSkillCancelled, [&] { finish(true); });
    Listen(actor_boss_006->skill->A_OnSkillFinished, [&] { finish(false); });
    OnAction([&](const std::string& cue) {
      int action = 0;
      // A cue that does not start with a number is no thrust. Cue "2" deals the share of action 2.
      if (!currentTarget || std::from_chars(cue.data(), cue.data() + cue.size(), action).ec != std::errc()) return;
      // Aims afresh at each thrust, since the loop below may have changed the target without
      // touching the aim.
      actor_boss_006->BeginFollowIKTarget(currentTarget);
      Hit(currentTarget, {.damage = Skill().raw_damage(action), .byCaster = true});
    });

    for (co_await NextFrame(); !CasterIs(Invalid); co_await NextFrame()) {
      const bool needsAnother = !fight_actor::IsAlive(currentTarget) && !MainHeroesAlive().empty();
      // A new hero is chosen only while the animation plays, so a skill that is over does not
      // challenge anyone.
      if (needsAnother && actor_boss_006->skill->isSkillAnimationPlaying()) currentTarget = target_actor_first();
    }
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_boss_auto_000_attackhandler);

class fight_actorcomp_control_skill_monster_006_boss_default_000_followtarget : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    const auto actor_boss_006 = Caster<Duellist>();
    if (!actor_boss_006) co_return;
    actor_boss_006->BeginFollowIKTarget(target_actor_first());
    OnSkillEnd([&] {
      if (actor_boss_006) actor_boss_006->StopFollowIKTarget(false);
      End();
    });
    // Keeps `actor_boss_006` alive for the callback above, which holds it by reference; returning
    // here would leave that reference dangling.
    co_await Forever();
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_boss_default_000_followtarget);

// The streak that leaves the needle, the faster the farther its target is. It is only for show.
class fight_actorcomp_control_skill_monster_006_boss_default_000_shotthrust : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fx_thrust_prefab, moveTime);

 private:
  static constexpr float BASE_SPEED = 10;

  Routine Play() override {
    StepAlways();
    const Node* needleTip = caster()->GetBoneObject("NeedleTip");
    if (!needleTip) co_return;
    const Vec3 tip = needleTip->WorldPosition();
    const fight_actor* target = target_actor_first();
    const float distance = target ? glm::distance(Vec2(tip), Vec2(SlotPosition(target, SlotType::Slot_Body))) : 0;
    // 10 at no distance, 20 at 6 and 30 at 12. Without a target the distance is 0, so the streak
    // still flies, at base speed.
    const float shotSpeed = BASE_SPEED * (distance / 6 + 1);
    // Taken from two points, since a figure that faces left is mirrored, not turned.
    const Vec3 ahead(Direction(Vec2(needleTip->ToWorld({1, 0, 0}) - tip)), 0);

    const Use<FxElement> fx_thrust_obj = Fx(fx_thrust_prefab, tip, {.direction = Side(ahead.x)});
    co_await Over(moveTime, [&](float) {
      // The effect may be gone before `moveTime` is over, so it is checked on every step.
      if (!fx_thrust_obj) return;
      Node& streak = fx_thrust_obj->GetNode();
      streak.SetWorldPosition(streak.WorldPosition() + ahead * shotSpeed * Step());
    });
  }

  const Template* fx_thrust_prefab = nullptr;
  float moveTime = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_boss_default_000_shotthrust);

class fight_actorcomp_control_skill_monster_006_plant_default_000_begintarget : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto actor_plant_006 = Caster<fight_actor_animate_character_monster_006_plant>())
      actor_plant_006->BeginFollowIKTarget(target_actor_first());
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_plant_default_000_begintarget);

// Leaves well above the plant's aim and bends down upon its target, however far that is.
class fight_actorcomp_control_skill_monster_006_plant_default_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    current_target = target_actor_first();
    const auto plant = Caster<fight_actor_animate_character_monster_006_plant>();
    // A caster other than the plant shoots the way it faces.
    const Vec2 aim = plant ? Vec2(plant->projectileShotDirection()) : Vec2(actor->direction_x(), 0);
    // The sign of the turn follows the side, so that both tilt upwards: (1, 0) becomes about (0.7,
    // 0.7), and (-1, 0) becomes (-0.7, 0.7).
    currentMoveAmount = Direction(Extension_KervoVector::Rotate(aim, aim.x > 0 ? 45 : -45));
  }

 private:
  void ProjectileUpdate(float deltaTime) override {
    // Without its target the shot ends as it does at the floor, with a collision that names no
    // actor.
    if (IsGone(current_target)) return OnCollideActor(nullptr);
    // In a pause there is no time to move in, and the frame rate below would divide by zero.
    if (deltaTime <= 0) return;
    // In long frames it turns harder, or it would overshoot; in slow motion a frame is short, and turns it less.
    const float frameRate = 1 / deltaTime, inertia = frameRate >= 20 ? std::max(4.0f, frameRate / 15) : frameRate / 20;
    const Vec3 way = Vec3(HurtCenter(current_target), 0) - Position();
    // Normalizing a zero vector would give no valid direction, so on the very spot the shot just
    // keeps its course.
    const Vec2 toTarget = way == Vec3(0) ? Vec2(0) : Vec2(glm::normalize(way));
    // The larger `inertia`, the smaller the turn. Flying right with the target straight above, 60
    // frames a second give an inertia of 4 and a turn of about 14 degrees; 10 frames give 0.5 and
    // about 63 degrees.
    currentMoveAmount = Direction(toTarget + inertia * currentMoveAmount);
    SplitMoveAndCheckCollision(currentMoveAmount * projectileSpeed * deltaTime);
  }

  bool CollisionCheck() override {
    // Above the floor's lower edge the shared check decides; below it the flight ends, and the
    // answer is true as for a hit.
    if (Position().y >= PlayArea().y) return fight_actorcomp_control_skill_shared_projectile::CollisionCheck();
    OnCollideActor(nullptr);
    return true;
  }

  Use<fight_actor_animate> current_target;
  Vec2 currentMoveAmount{};  // of length 1, so that a pause does not erase it
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_006_plant_default_000_projectile);

SAME_SKILL(fight_actorcomp_control_skill_monster_007_archerBee_default_000_projectile, ArcingShot);
