/*
 * Gives a spawned skill object its link back to the skill, and the verbs by which it hits, flies,
 * spawns and ends. Initialize takes over the subaction that spawned the object; caster, stats,
 * targets and damage are all looked up through it, so they can be had only after that call.
 * Routines are wrapped so that they advance only while fight time runs, and Run also ends the use
 * when its routine returns. End stops what is still going on and gives the node back to its pool.
 */
#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

#include <algorithm>
#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/SkillCastHelper.h"
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"
#include "Utilities/Prefabs/PrefabCopies.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// A lob at one's own feet still takes this long.
constexpr float kShortestLob = 0.05f;

// A missing physics component and one of another kind both end in the exception, so callers may
// use the reference unchecked.
fight_actorComp_physics_newton& LobMoverOf(const fight_actor& actor) {
  auto* mover = dynamic_cast<fight_actorComp_physics_newton*>(actor.physics.Get());
  if (!mover) throw std::logic_error(actor.GetNode().Path() + " cannot be lobbed without a newton mover");
  return *mover;
}

}  // namespace

const SkillStat& fight_actorcomp_control_skill::EMPTY_SKILLSTAT = SkillStat::EMPTY;

void fight_actorcomp_control_skill::Describe(Class<fight_actorcomp_control_skill>& c) {
  c.Base<fight_actorcomp_control>();
}

// The order matters: caster() reads subaction_from, so that is set before the caster is
// remembered. The reset keeps a reused object from holding on to the caster of its previous use.
void fight_actorcomp_control_skill::Initialize(fight_actor* actor) {
  fight_actorcomp_control::Initialize(actor);
  CurrentStatus = status::Idle_Fight;
  if (const auto* spawned = dynamic_cast<const IFromSkillActor*>(actor)) {
    subaction_from = spawned->subaction_from() ? spawned->subaction_from()->Shared() : nullptr;
  }
  casterWithHealth.reset();
  if (auto* animate = dynamic_cast<fight_actor_animate*>(caster())) casterWithHealth = animate;
}

bool fight_actorcomp_control_skill::PlayStatus(Status action, StatusArgument) {
  LogError(GetNode().Name(), " is a skill object and cannot play the status ", action.name);
  return false;
}

fight_skill_subaction& fight_actorcomp_control_skill::Origin() const {
  if (!subaction_from) throw std::logic_error(GetNode().Path() + " was not spawned by a skill");
  return *subaction_from;
}

fight_actor* fight_actorcomp_control_skill::caster() const {
  return subaction_from ? subaction_from->caster() : nullptr;
}

// If the caster had health at Initialize, only the remembered reference counts, even once it is
// empty; caster() is asked only when there was none such. The flags are or-ed: Dead | Stunned (3)
// is true as soon as one of the two holds.
bool fight_actorcomp_control_skill::CasterIs(unsigned anyOf) const {
  const fight_actor_animate* animate = casterWithHealth ? casterWithHealth->Get() : nullptr;
  const fight_actor* who = casterWithHealth ? animate : caster();
  return (anyOf & Dead && !fight_actor::IsAlive(who)) || (anyOf & Invalid && IsGone(who)) ||
         (anyOf & Stunned && animate && animate->isStunned) || (anyOf & Frozen && animate && animate->isFreezed());
}

// Null without a subaction, for an empty target info, and for targets of the other kind. Only the
// empty info is logged, since asking for the wrong kind is an ordinary question.
const SkillTargetInfo* fight_actorcomp_control_skill::TargetsOfKind(TargetType kind) const {
  if (!subaction_from) return nullptr;
  const SkillTargetInfo& info = skill_snapshot()->runtime.targetInfo;
  if (!SkillTargetInfo::IsNullOrEmpty(info)) return info.target_type() == kind ? &info : nullptr;
  LogWarning("SkillTargetInfo is EMPTY!");
  return nullptr;
}

Actors fight_actorcomp_control_skill::target_actors() const {
  const SkillTargetInfo* info = TargetsOfKind(TargetType::Actor);
  return info ? info->targets() : Actors();
}

fight_actor_animate* fight_actorcomp_control_skill::target_actor_first() const {
  const Actors targets = target_actors();
  return targets.empty() ? nullptr : targets.front();
}

// Answers the origin when there is no target point, which a caller can't tell from a real target
// at 0.
Vec3 fight_actorcomp_control_skill::target_point_first() const {
  const SkillTargetInfo* info = TargetsOfKind(TargetType::Point);
  return info && !info->target_positions().empty() ? info->target_positions().front() : Vec3(0);
}

Node* fight_actorcomp_control_skill::SpawnSubObject(const Template* prefab, Vec3 spawnAt, bool activate) {
  return SpawnSubObject(prefab, spawnAt, activate, fight_actor::InitializeData(caster()));
}

// The object is obtained inactive, so that it knows its subaction before its actor's Initialize
// reads it, and is activated last. Objects without an IFromSkillActor get neither.
Node* fight_actorcomp_control_skill::SpawnSubObject(const Template* prefab, Vec3 spawnAt, bool activate,
                                                    const Value& initData) {
  const Use<Node> object = &fight_manager::ins->prefabVarietyPooler->Obtain(prefab, spawnAt, false);
  if (auto* spawned = object->Get<IFromSkillActor>()) {
    spawned->SetSubactionFrom(subaction_from.get());
    if (auto* itsActor = object->Get<fight_actor>()) itsActor->Initialize(initData);
  }
  // Initialize may already have ended the object, so the reference is tested again before it is
  // activated.
  if (object && activate) object->SetActive(true);
  return object;
}

void fight_actorcomp_control_skill::End() {
  // One that ends before it was activated is never disabled.
  if (!GetNode().IsActiveSelf()) {
    StopAllRoutines();
    StopListening();
  }
  PrefabCopies::Release(GetNode());
}

// Hides the base's method of the same name; the qualified call is needed, or this would call
// itself.
RoutineHandle fight_actorcomp_control_skill::StartRoutine(Routine routine) {
  return fight_actorcomp_control::StartRoutine(WhileTimeRuns(std::move(routine)));
}

RoutineHandle fight_actorcomp_control_skill::Run(Routine routine) {
  return fight_actorcomp_control::StartRoutine(ThenEnd(std::move(routine)));
}

// Steps the given routine by hand, once a frame, and leaves out the frames in which Step() is 0.
// One that has finished by the time the loop is reached costs no frame.
Routine fight_actorcomp_control_skill::WhileTimeRuns(Routine routine) {
  // Lives in the coroutine's frame, so its destructor stops the inner routine also when this outer
  // one is destroyed before its end. Without it the inner one would have nobody left to stop it.
  const struct Attack {
    ~Attack() { handle.Stop(); }
    RoutineHandle handle;
  } attack{StartRoutineByHand(std::move(routine))};
  while (attack.handle.IsRunning()) {
    co_await NextFrame();
    if (Step() > 0) attack.handle.Step();
  }
}

Routine fight_actorcomp_control_skill::ThenEnd(Routine routine) {
  co_await WhileTimeRuns(std::move(routine));
  End();
}

// An explicit damage of 0 is kept as 0; only an unset one falls back to RawDamage(). The victim
// must not be null.
void fight_actorcomp_control_skill::Hit(fight_actor_animate* victim, HitOptions options) {
  victim->OnHit(&Origin(), options.byCaster ? caster() : actor.Get(),
                {.raw_damage = options.damage ? *options.damage : RawDamage(),
                 .canLeechLife = options.leech,
                 .canCritical = options.critical,
                 .playHitFx = options.effect,
                 .physicsForce = options.force});
}

// The heroes are gathered once, before the first hit, so the answer also holds those whom the blow
// has killed.
Actors fight_actorcomp_control_skill::Blast(Rect column, const Template* fx, const engine::SoundClip* sfx,
                                            HitOptions options) {
  Fx(fx, Ground(column.Center().x), {.width = column.width});
  Sfx(sfx);
  const Actors heroes = HeroesIn(column);
  for (auto* hero : heroes) Hit(hero, options);
  return heroes;
}

// Deals one more than full health, such as 501 to a victim with a maximum of 500, past shield,
// defense and invincibility. Whether a lifesave may still step in is up to the caller.
void fight_actorcomp_control_skill::Kill(fight_actor_animate* victim, bool ignoreLifesave) {
  victim->OnHit(&Origin(), actor,
                {.raw_damage = victim->hpHandler->hp_max() + 1,
                 .playHitFx = true,
                 .ignoreShield = true,
                 .ignoreDefense = true,
                 .ignoreInvincible = true,
                 .ignoreLifesave = ignoreLifesave});
}

void fight_actorcomp_control_skill::Burn(fight_actor_animate* victim, SkillDOTRuntime dot, fight_actor* causer) {
  victim->OnHitDOT(&Origin(), causer, dot);
}

int fight_actorcomp_control_skill::Give(fight_actor_animate* target, const StatusEffectRuntime& effect, bool playFX) {
  return target->AddStatusEffect(caster(), actor, effect.effType, effect, playFX);
}

void fight_actorcomp_control_skill::LobIn(Vec2 to, float seconds, Past past) {
  auto& mover = LobMoverOf(*actor);
  seconds = std::max(seconds, kShortestLob);
  if (past == Past::FallOn) {
    mover.MoveParabolasUntilGrounded(Position(), to, seconds, false);
  } else {
    mover.MoveParabolas(Position(), to, seconds, false);
  }
}

// Only the way along x counts, not the height: 6 units at speed 12 take 0.5 seconds. A speed of 0
// or less gives 0 seconds, which LobIn raises to kShortestLob.
void fight_actorcomp_control_skill::LobAtSpeed(Vec2 to, float speed) {
  LobIn(to, speed > 0 ? std::abs(to.x - Position().x) / speed : 0);
}

Vec2 fight_actorcomp_control_skill::Fly(bool translate) { return LobMoverOf(*actor).ManualUpdate(Step(), translate); }

fight_actorcomp_skill& fight_actorcomp_control_skill::CasterSkills() const { return *Skill().caster->skill; }

void fight_actorcomp_control_skill::EndWithSkill() { OnSkillEnd(&fight_actorcomp_control_skill::End); }

void fight_actorcomp_control_skill::EndOnCancel() {
  Listen(CasterSkills().A_OnSkillCancelled, &fight_actorcomp_control_skill::End);
}

// Finds its own action by identity, then looks from there to the end of the list. With damage
// rates {0, 0, 1} the first two actions answer true; the last answers false, because it strikes
// itself.
bool fight_actorcomp_control_skill::IsOfLaterBlow() const {
  const auto& actions = Skill().skillactions;
  const auto own = std::ranges::find_if(actions, [&](auto& each) { return each.get() == Origin().parent_action; });
  const auto strikes = [](auto& action) { return action->skillaction_data->damage_effectiveness_rate > 0; };
  return own != actions.end() && !strikes(*own) && std::any_of(own, actions.end(), strikes);
}

void fight_actorcomp_control_skill::EndIfCalledOff() {
  if (IsOfLaterBlow()) EndOnCancel();
}

// A sign for a later blow shrinks with the haste of the cast: 1 second at haste 2 becomes 0.5. For
// a blow of its own the usual time stands as it is.
float fight_actorcomp_control_skill::UntilBlow(float usualSeconds) const {
  if (usualSeconds <= 0) return SecondsToBlow(Origin());
  return IsOfLaterBlow() ? usualSeconds / CasterSkills().castHelperTimeline->HasteOf(Skill()) : usualSeconds;
}

Event<const std::string&>& fight_actorcomp_control_skill::ActionEvent() const {
  return Skill().caster->animation_helper()->TriggerEvent(AnimationHelperBase::Trigger_PerformNextSkillAction);
}

Event<const std::string&>& fight_actorcomp_control_skill::AnimationEndEvent(fight_actor& animated) {
  return animated.animation_helper()->TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete);
}

fight_actor* fight_actorcomp_control_skill::WarnsFor(Tie tie) { return tie == Tie::Self ? actor.Get() : caster(); }
