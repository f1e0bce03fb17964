/*
 * Steers a hovering boss by a move mode that events set and each frame carries out. The start of a
 * skill sends him home or after the skill's target; at leisure, the frame update keeps the one he
 * follows or picks a hero. Move() then turns the mode into a new position.
 */
#include "Scenes/fight/actors/s3/Doctor.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

using SugarDoctor = fight_actor_animate_character_monster_s3_doctor;

DESCRIBE(fight_actor_animate_character_monster_s3_doctor, fight_actor_animate_character_monster_boss);

void SugarDoctor::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Entangle});
  skill->A_OnSkillBegin.AddOnce(this, &SugarDoctor::OnSkillBegin);
  GoHome();
}

void SugarDoctor::MoveToPos(Vec3 pos, bool lerp) {
  moveMode = MoveMode::MoveToPos;
  followTarget = {};
  moveToPos = pos;
  this->lerp = lerp;
}

void SugarDoctor::FollowTarget(fight_actor* followTarget) {
  moveMode = MoveMode::FollowTarget;
  this->followTarget = followTarget;
}

void SugarDoctor::GoHome() { MoveToPos(fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom), true); }

// Home is the default and drops the last target; the one skill that needs a target overrides it,
// so the order of the two calls matters.
void SugarDoctor::OnSkillBegin(fight_skill* skill) {
  GoHome();
  if (skill->skillName() == "monster_s3_doctor_auto_001") FollowTarget(GetCurrentSkillTarget());
}

fight_actor* SugarDoctor::GetCurrentSkillTarget() const { return conduct::CurrentTarget(*this); }

void SugarDoctor::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  if (isFreezed()) return;
  // During a skill the mode stands as it was set and ChoosePatient() isn't asked; at leisure he
  // moves only if there is somebody to follow.
  if (!conduct::IsAtLeisure(*this) || ChoosePatient()) Move();
}

bool SugarDoctor::ChoosePatient() {
  if (IsInvalid(followTarget)) followTarget = control->Is(status::CastSkill) ? GetCurrentSkillTarget() : RandomHero();
  if (IsInvalid(followTarget)) return false;
  moveMode = MoveMode::FollowTarget;
  return true;
}

void SugarDoctor::Move() {
  constexpr float kSpeed = 3;
  if (moveMode == MoveMode::FollowTarget && IsInvalid(followTarget)) return GoHome();
  if (moveMode == MoveMode::None) return;
  const Vec3 goal = moveMode == MoveMode::FollowTarget ? followTarget->Position() : moveToPos;
  const bool eases = moveMode == MoveMode::FollowTarget || lerp;
  // Easing covers a share of the way left: with a step of 0.02 that is 0.06, so from 10 units away
  // he moves 0.6.
  GetNode().SetWorldPosition(eases ? engine::Lerp(Position(), goal, Step() * kSpeed) : goal);
}

// One of his pills.
class fight_actor_animate_character_monster_s3_doctorBomb : public PhysicsBomb {
 public:
  FIELDS(PhysicsBomb);
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_doctorBomb);
