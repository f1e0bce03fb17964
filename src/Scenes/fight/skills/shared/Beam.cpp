#include "Scenes/fight/skills/shared/Beam.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/skills/kit/Kit.h"

using BeamBase = fight_actorcomp_control_skill_shared_beam_base;
using SharedBeam = fight_actorcomp_control_skill_shared_beam;

std::optional<Vec3> BeamEnd(const SkillTargetInfo& targets, const fight_actor* target, float depth) {
  if (SkillTargetInfo::IsNullOrEmpty(targets)) return {};
  if (targets.target_type() == TargetType::Point) {
    if (targets.target_positions().empty()) return {};
    return Vec3(Vec2(targets.target_positions().front()), depth);
  }
  const CollisionInfo* shape = target && target->colliderholder ? target->colliderholder->hurtCollision() : nullptr;
  if (!shape) return {};
  return Vec3(shape->Center(), shape->GetNode().WorldPosition().z);
}

void BeamBase::Describe(Class<BeamBase>& c) {
  c.Base<fight_actorcomp_control_skill>();
  MEMBERS(shotSFX, isPredefinedFx, predefinedFxID, OPTIONAL(lineFxPrefab), lineSecondsField, playLineExplodeFx,
          explodeFxPlayMode, OPTIONAL(lineExplodeFxPrefab), lineExplodeFxPlayTerm, lineEndFollowTarget);
}

void BeamBase::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill::Initialize(actor);
  lineExplodeFxPlayTermCount = 0;
  lineEndTargetActor = {};
  init_success = false;
  InitLineObject();
  if (!tookLine) return;

  lineEndTargetActor = target_actor_first();
  const std::optional<Vec3> end = GetLineEndWorldPos();
  if (!end) return;
  lineFxObj->UpdateLineEnd(initialLineEndPos = *end);
  if (playLineExplodeFx) PlayLineExplodeFx();
  init_success = true;
  Listen(caster()->skill->A_OnSkillCancelled, &BeamBase::OnSkillCancelled);
}

void BeamBase::InitLineObject() {
  FxElement* effect = isPredefinedFx ? caster()->effectManager()->ObtainPredefinedEffect(predefinedFxID)
                                     : Fx(lineFxPrefab, Position()).Get();
  lineFxObj = dynamic_cast<FxLineElement*>(effect);
  tookLine = lineFxObj.Get() != nullptr;
}

std::optional<Vec3> BeamBase::GetLineEndWorldPos() const {
  return BeamEnd(skill_snapshot()->runtime.targetInfo, lineEndTargetActor, Position().z);
}

Vec3 BeamBase::LineRoot() const { return lineFxObj->GetNode().WorldPosition(); }

void BeamBase::OnEnabled() {
  StopAllRoutines();
  if (!init_success || !lineFxObj) return;
  lineFxObj->GetNode().SetActive(true);
  lineFxObj->Play();
  if (const float seconds = Stat(lineSecondsField); seconds > 0) lineFxObj->StopAfter(seconds);
  OnSuccessEnable();
}

void BeamBase::OnUpdate(float deltaTime) {
  fight_actorcomp_control_skill::OnUpdate(deltaTime);
  if (tookLine) {
    const std::optional<Vec3> end = GetLineEndWorldPos();
    if (!end || !lineFxObj || !lineFxObj->isPlaying() || CasterIs(Dead | Stunned | Frozen)) return Wrapup();
    if (lineEndFollowTarget) lineFxObj->UpdateLineEnd(*end);
  }
  if (explodeFxPlayMode != LineExplodeFxPlayMode::Loop) return;
  if (lineExplodeFxPlayTermCount >= lineExplodeFxPlayTerm) {
    PlayLineExplodeFx();
    lineExplodeFxPlayTermCount -= lineExplodeFxPlayTerm;
  }
  lineExplodeFxPlayTermCount += deltaTime;
}

void BeamBase::PlayLineExplodeFx() {
  const std::optional<Vec3> end = GetLineEndWorldPos();
  if (!end) return;
  Node* const target = lineEndFollowTarget && lineEndTargetActor ? &lineEndTargetActor->GetNode() : nullptr;
  lineExplodeFxObj = Fx(lineExplodeFxPrefab, *end, {.follow = target});
}

Routine BeamBase::MoveLineEnd(Vec3 from, Vec3 to, float seconds) {
  co_await Over(seconds, [&](float fraction) { lineFxObj->UpdateLineEnd(Lerp(from, to, fraction)); });
  lineFxObj->UpdateLineEnd(to);
}

void BeamBase::OnSkillCancelled() {
  StopAllRoutines();
  Wrapup();
}

void BeamBase::Wrapup() {
  if (lineFxObj) lineFxObj->GetNode().SetActive(false);
  lineEndTargetActor = {};
  End();
}

DESCRIBE(fight_actorcomp_control_skill_shared_beam, BeamBase, beginBoneName, followBeginBone);

void SharedBeam::Initialize(fight_actor* actor) {
  BeamBase::Initialize(actor);
  const KervoAnimationHelper* animation = caster()->animation_helper();
  beginBone = animation && !beginBoneName.empty() ? animation->FindBone(beginBoneName) : nullptr;
  SetLineBegin();
  Sfx(shotSFX);
}

void SharedBeam::OnUpdate(float deltaTime) {
  BeamBase::OnUpdate(deltaTime);
  if (followBeginBone && IsActiveAndEnabled()) SetLineBegin();
}

void SharedBeam::SetLineBegin() {
  if (!beginBone || !lineFxObj) return;
  // Its end would move along with its root.
  const Vec3 end = lineFxObj->lineEndPos();
  lineFxObj->GetNode().SetWorldPosition(BoneToWorld(*caster(), *beginBone));
  lineFxObj->UpdateLineEnd(end);
}
