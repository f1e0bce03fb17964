// The leaves of the fight's behaviour trees: all that a tree can ask, and all that it can make its actor do.
#include <algorithm>
#include <cmath>

#include "Engine/Behaviour/Task.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/control/trees/BehaviorTree.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/warnings/RedGround.h"
#include "Scenes/fight/skills/warnings/Signs.h"

namespace fight_tasks {
namespace {

using Me = BehaviorTree;
using engine::behaviour::Result;
using engine::behaviour::Tasks;
using enum Result;

constexpr Status BeginWork{"BeginWork"}, Working{"Working"}, EndWork{"EndWork"}, Block_Begin{"Block_Begin"},
    Block{"Block"};

fight_manager& Fight() { return *fight_manager::ins; }
fight_input_heroActionInfoHolder& Orders() { return *Fight().input->heroActionInfoHolder; }
fight_actorcomp_control& Control(Me& me) { return *me.actor->control; }
fight_actorcomp_skill& Skills(Me& me) { return *me.actor->skill; }
bool IsValid(const fight_actor* actor) { return !fight_actor::IsInvalid(actor); }
Result RunningWhile(bool goesOn) { return goesOn ? Running : Success; }

// A tree is put only on actors of the kind that its tasks need; anything else throws.
template <class Kind>
Kind& As(Me& me) {
  return dynamic_cast<Kind&>(*me.actor);
}

// Statuses.

bool PlayNamed(Me& me, std::string_view name) {
  if (!me.actor) return false;
  Control(me).PlayStatus({name});
  return true;
}

template <const Status& kStatus>
bool Play(Me& me) {
  return PlayNamed(me, kStatus.name);
}

template <const Status& kStatus>
bool PlayTeapot(Me& me) {
  if (dynamic_cast<ITeapotActor*>(me.actor.Get())) return Control(me).PlayStatus(kStatus);
  LogError("This monster doesn't have teapot component!");
  return false;
}

Result PlayFainted(Me& me) {
  Control(me).PlayStatus(status::Stunned);
  return RunningWhile(me.animate->isStunned);
}

const Tasks statuses{
    {"PlayAwake", Play<status::Awake>},
    {"PlaySleep", Play<status::Sleep>},
    {"PlayIdle", Play<status::Idle_Fight>},
    {"PlayDying", Play<status::Dying>},
    {"PlayDead", Play<status::Dead>},
    {"PlayFightSuccess", Play<status::FightSuccess>},
    {"PlayWorldEffectBegin", Play<BeginWork>},
    {"PlayWorldEffectWorking", Play<Working>},
    {"PlayWorldEffectEnd", Play<EndWork>},
    {"PlayStatusByRawString(statusString)", PlayNamed},
    {"PlayTeapotBlockBegin", PlayTeapot<Block_Begin>},
    {"PlayTeapotBlock", PlayTeapot<Block>},
    {"PlayStunned", +[](Me& me) { return IsValid(me.actor) ? PlayFainted(me) : Failure; }},
    {"PlayFainted", PlayFainted},
};

// Walking.

bool IsNearOpponent(Me& me, float tolerance) {
  const fight_actor* target = Control(me).GetCurrentGotoTarget();
  return IsValid(target) && conduct::DistanceBetween(*me.actor, *target) <= tolerance;
}

bool Touches(Me& me, const fight_actor* other) {
  if (!IsValid(other) || !other->colliderholder) return false;
  return me.actor->colliderholder->moveCollision()->CheckCollision(other->colliderholder->moveCollision());
}

Result Goto(Me& me, fight_actor* target, bool hasArrived) {
  if (!IsValid(target)) return Failure;
  if (hasArrived) return Success;
  Control(me).PlayStatus(status::GotoOpponent, dynamic_cast<fight_actor_animate*>(target));
  return Running;
}

Result GotoUntilTouching(Me& me, fight_actor* target) { return Goto(me, target, Touches(me, target)); }

// Passing the point between two ticks counts as arriving, and so does coming as near as the field's edge allows.
Result PlayGotoTap(Me& me, float tolerance) {
  const Vec2 destination = Orders().GetTargetGotoPos(me.actor);
  const float x = me.actor->Position().x, to = conduct::ReachableX(*me.actor, destination.x);
  const bool passed = (to > me.previousX && x >= to) || (to < me.previousX && x <= to);
  if (passed || std::abs(to - x) < tolerance) {
    Orders().OnHeroReachedDestination(me.actor);
    return Success;
  }
  Control(me).PlayStatus(status::GotoTap, destination);
  me.previousX = x;
  return Running;
}

// Nobody walks onto red ground by themselves, also not from other red ground, which may follow them: one tap that leads
// the party out is enough. Who was set upon somebody goes.
bool IsRedGroundAhead(Me& me) {
  constexpr float kStride = 0.4f;
  const fight_actor* target = Control(me).GetCurrentGotoTarget();
  if (!IsValid(target) || Orders().tappedTarget()) return false;
  return RedGround::IsAhead(*me.actor, kStride * conduct::DirectionTo(*me.actor, target->Position().x));
}

// Who stands beside red ground leans against a pull or a wind that would take them onto it.
void LeanOffRedGround(Me& me) {
  constexpr float kNear = 0.1f, kLean = 1.05f;
  fight_actorComp_physics* legs = me.actor->physics;
  const float pull = legs ? legs->additionalVelX() : 0;
  if (pull == 0 || legs->currentVelocityX() != 0) return;
  if (RedGround::IsAhead(*me.actor, pull > 0 ? kNear : -kNear)) legs->SetVelocityX(-kLean * pull, false);
}

// Whoever is led past red ground, but already stands outside of it, comes after the blow. A sign that asks for a place
// or for distance can't wait.
bool IsSafeUntilBlow(Me& me) {
  const auto cantWait = [&](const Signs::Sign& sign) {
    return sign.IsStanding() &&
           (sign.asks == Question::GoThere || (sign.asks == Question::Spread && sign.above.Get() == me.actor.Get()));
  };
  constexpr float kAhead = 1.2f;  // they come up to it
  const float there = conduct::ReachableX(*me.actor, Orders().GetTargetGotoPos(me.actor).x);
  const float here = me.actor->Position().x, next = std::clamp(there, here - kAhead, here + kAhead);
  return RedGround::IsOnWay(*me.actor, next) && !RedGround::IsUnder(*me.actor) && !RedGround::IsAt(*me.actor, there) &&
         std::ranges::none_of(Signs::Get().Latest(), cantWait);
}

// Arrows apart ask for distance until the blow. Whom the player has sent away from the others keeps it.
bool IsSentApart(Me& me) {
  constexpr float kApart = 1;
  const Signs::Sign* arrows = Signs::Get().Above(*me.actor, Question::Spread);
  if (!arrows || Orders().tappedTarget() || Orders().SentAt(*me.actor) < arrows->since) return false;
  return std::ranges::none_of(Fight().actors->GetMainHeroesAlive(), [&](const fight_actor* other) {
    return other != me.actor.Get() && std::abs(other->Position().x - me.actor->Position().x) < kApart;
  });
}

const Tasks walking{
    {"IsRedGroundAhead", IsRedGroundAhead},
    {"IsSafeUntilBlow", IsSafeUntilBlow},
    {"LeanOffRedGround", LeanOffRedGround},
    {"IsSentApart", IsSentApart},
    {"IsOpponentExists", +[](Me& me) { return IsValid(Control(me).GetCurrentGotoTarget()); }},
    {"IsNearOpponent(tolerance=0.5)", IsNearOpponent},
    {"IsNearBoss", +[](Me& me) { return Touches(me, Fight().actors->Get_firstBoss()); }},
    {"IsNearSpawner", +[](Me& me) { return Touches(me, me.actor->spawner()); }},
    {"PlayGotoOpponent(tolerance=0.5)",
     +[](Me& me, float tolerance) {
       return Goto(me, Control(me).GetCurrentGotoTarget(), IsNearOpponent(me, tolerance));
     }},
    {"PlayGotoBoss", +[](Me& me) { return GotoUntilTouching(me, Fight().actors->Get_firstBoss()); }},
    {"PlayGotoSpawner", +[](Me& me) { return GotoUntilTouching(me, me.actor->spawner()); }},
    {"PlayGotoTap(tolerance=0.1)", PlayGotoTap, +[](Me& me) { me.previousX = me.actor->Position().x; }},
    {"PerformSpread", +[](Me& me) { return RunningWhile(conduct::SpreadOut(*me.actor, me.overlap_tolerance)); },
     +[](Me& me) { me.overlap_tolerance = conduct::OverlapTolerance(*me.actor); }},
};

// Skills.

bool IsCastingSkill(Me& me) { return Skills(me).isSkillAnimationPlaying(); }

bool IsSkillTypeValid(Me& me, SkillType type) {
  return Skills(me).CanCastSkill(type, Control(me).GetCurrentAttackTarget());
}

bool IsPickedSkillTimeline(Me& me, SkillType type) {
  const fight_skill* picked = Skills(me).GetPickedSkill(type);
  return picked && picked->skill_data->isTimelineType;
}

bool PlayCastSkill(Me& me, SkillType type) {
  if (!Skills(me).GetPickedSkill(type)) return false;
  if (IsPickedSkillTimeline(me, type) && IsCastingSkill(me)) return false;
  if (!IsSkillTypeValid(me, type)) return false;
  Control(me).PlayStatus(status::CastSkill, type);
  return true;
}

void PickNewSkill(Me& me, SkillType type, bool onlyBetweenCasts) {
  if (!onlyBetweenCasts || !IsCastingSkill(me)) Skills(me).PickNewSkill(type);
}

bool CancelSkillIfPickedSkillTimeline(Me& me, SkillType type, bool fromExternal) {
  if (!Skills(me).GetPickedSkill(type)) return false;
  if (IsPickedSkillTimeline(me, type)) conduct::CancelSkill(*me.actor, fromExternal);
  return true;
}

const Tasks skills{
    {"IsCastingSkill", IsCastingSkill},
    {"IsPickedSkillTimeline(targetType)", IsPickedSkillTimeline},
    {"IsSkillTypeCooldown(targetType)", +[](Me& me, SkillType type) { return Skills(me).IsSkillTypeCooldown(type); }},
    {"IsSkillTypeValid(targetType)", IsSkillTypeValid},
    {"PlayCastSkill(skillTypeToCast)", PlayCastSkill},
    {"PickNewSkill(skillTypeToPick, pickIfSkillAnimationNotPlaying=true)", PickNewSkill},
    {"CancelSkill(FromExternal=false)", +[](Me& me, bool external) { conduct::CancelSkill(*me.actor, external); }},
    {"CancelSkillIfPickedSkillTimeline(pickedSkillType, FromExternal=false)", CancelSkillIfPickedSkillTimeline},
    {"WaitSkillCastFinish", +[](Me& me) { return RunningWhile(IsCastingSkill(me)); }},
};

// The actor itself.

Result RecoverHP(Me& me, float sharePerSecond) {
  HPHandler& health = *me.animate->hpHandler;
  if (health.hp_now >= health.hp_max()) return Success;
  health.RestoreHealth(Fight().fight_deltaTime() * health.hp_max() * sharePerSecond);
  return Running;
}

void Suicide(Me& me) {
  if (IsValid(me.actor)) me.animate->Suicide();
}

bool ActorTimedOut(Me& me) {
  if (const auto* timer = me.GetNode().Get<fight_actorcomp_optional_timer>()) return timer->timeOut;
  LogError("This monster doesn't have timer component!");
  return false;
}

const Tasks self{
    {"IsActorInvalid", +[](Me& me) { return !IsValid(me.actor); }},
    {"IsActorStatus(TargetStatus)", +[](Me& me, std::string_view name) { return Control(me).Is({name}); }},
    {"IsDead", +[](Me& me) { return me.actor->isDead; }},
    {"IsFixedType", +[](Me& me) { return me.actor->FixedType; }},
    {"IsFreezed", +[](Me& me) { return me.animate->isFreezed(); }},
    {"IsStunned", +[](Me& me) { return me.animate->isStunned; }},
    {"IsTaunted", +[](Me& me) { return me.animate->isTaunted; }},
    {"ActorTimedOut", ActorTimedOut},
    {"IsTeapotBlocking", +[](Me& me) { return As<ITeapotActor>(me).isBlocking; }},
    {"ShouldTeapotPlayBlockBegin", +[](Me& me) { return As<ITeapotActor>(me).shouldPlayBlockBegin; }},
    {"RecoverHP(RecoverAmountPercentagePerSecond=0.5)", RecoverHP},
    {"Suicide", Suicide},
    {"WaitFreeze", +[](Me& me) { return RunningWhile(me.animate->isFreezed()); }},
};

// The fight, and the player's orders.

bool ShouldCastActiveSkill(Me& me) { return IsValid(me.actor) && As<IActiveSkillCaster>(me).CastActiveSkill; }
void ResetCastActiveSkill(Me& me) { As<IActiveSkillCaster>(me).CastActiveSkill = false; }

bool ShouldWorldeffectBegin(Me& me) {
  using enum data_character_element_worldeffect::WorldEffectBeginCondition;
  const auto condition = As<fight_actor_inanimate_worldeffect>(me).data_worldeffect()->beginCondition;
  return condition == Immediate || (condition == FightBegin && Fight().IsPlaying());
}

bool ShouldWorldeffectStop(Me& me) {
  using enum data_character_element_worldeffect::WorldEffectStopCondition;
  if (Fight().fightState == fight_manager::state::fight_fail) return true;
  const auto condition = As<fight_actor_inanimate_worldeffect>(me).data_worldeffect()->stopCondition;
  if (condition == FloorCleared) return Fight().fightState == fight_manager::state::fight_success;
  return !IsValid(me.actor->spawner());
}

const Tasks orders{
    {"GetFightdeltaTime(storeAt)", +[](Me&, float& storeAt) { storeAt = Fight().fight_deltaTime(); }},
    {"IsFightStatus(TargetFightState)", +[](Me&, fight_manager::state state) { return Fight().fightState == state; }},
    {"IsInputMode(targetInputMode)",
     +[](Me&, fight_manager_input::Mode mode) { return Fight().input->CurrentMode == mode; }},
    {"ShouldHeroMoveToInputDestination",
     +[](Me& me) { return IsValid(me.actor) && Orders().shouldHeroMoveToDestination(me.actor); }},
    {"ShouldHeroCastActiveSkill", ShouldCastActiveSkill},
    {"ResetHeroCastActiveSkill", ResetCastActiveSkill},
    {"ShouldSpiritCastActiveSkill", ShouldCastActiveSkill},
    {"ResetSpiritCastActiveSkill", ResetCastActiveSkill},
    {"ShouldCreamCastActiveSkill", ShouldCastActiveSkill},
    {"ResetCreamCastActiveSkill", ResetCastActiveSkill},
    {"CanCreamCastActiveSkill",
     +[](Me&) { return !Fight().globalVar->Get(fight_manager_cream::KEY_ANY_SKILL_CASTED); }},
    {"ShouldWorldeffectBegin", ShouldWorldeffectBegin},
    {"ShouldWorldeffectStop", ShouldWorldeffectStop},
};

}  // namespace
}  // namespace fight_tasks
