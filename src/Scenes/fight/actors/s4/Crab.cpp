/*
 * Runs a boss whose mouth, cannon and arms animate on skeleton tracks of their own, together with
 * those arms and the balls he lobs. Enabling an attack starts an animation and a timer, and the
 * cast conditions let its skill through once Update_Playing has counted that timer down.
 * PrepareBerserkMode shuts both attacks, spawns the arms and makes him invincible;
 * FinishBerserkMode takes that phase back, also when he dies in it. An arm at zero health breaks
 * and can be resurrected, unless the damage was its own.
 */
#include "Scenes/fight/actors/s4/Crab.h"

#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/SkillStat.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

using CaptainPincer = fight_actor_animate_character_monster_s4_bossCrab;
using BigPincer = fight_actor_animate_character_monster_s4_bossCrabArm;
using PincerBlend = fight_actor_inanimate_monster_s4_bossCrab_blend;
using PincerBall = fight_actor_inanimate_s4_bossCrabCannonball;

void PincerBlend::Initialize(fight_actor* root, int trackId) {
  this->root = root;
  this->trackId = trackId;
}

void PincerBlend::SetAnimation(std::string_view anim_name, AnimationPlay how) {
  // The caller's track and self-transit are overwritten, so a part cannot disturb the track of
  // another.
  how.track = trackId;
  how.canTransitSelf = true;
  root->animation_helper()->SetAnimation(anim_name, how);
}

void PincerBlend::AddAnimation(std::string_view anim_name, AnimationQueue how) {
  how.track = trackId;
  root->animation_helper()->AddAnimation(anim_name, how);
}

void PincerBlend::ClearAnimation() { root->animation_helper()->ClearTrack(trackId); }
void PincerBlend::SetTimeScale(float speed) { root->animation_helper()->setTimeScale(speed, trackId); }
float PincerBlend::GetTimeScale() const { return root->animation_helper()->getTimeScale(trackId); }

DESCRIBE(fight_actor_animate_character_monster_s4_bossCrab, fight_actor_animate_character_monster_boss,
         exhaustTimeField, IkBoneName, awakeZOffset, lerpZTime);

void CaptainPincer::Initialize(const Value& value) {
  // An entry's index is its track number: Blend_Right is 5, so there are six entries, and index 1
  // is filled though no BlendTrackId names it. Until this has run their root is null and they
  // cannot play anything.
  for (int track = 0; track < static_cast<int>(blendObjects.size()); ++track)
    blendObjects[track].Initialize(this, track);
  // Reset ahead of the base call, so that whatever it runs finds the first phase and nothing left
  // from an earlier use.
  isInBerserkMode = false;
  currentPhase = PHASE_01;
  canTap = true;
  armTargetLeft = armTargetRight = {};
  ikFollowTarget = {};
  _mouthState = MouthState::Disabled;
  _cannonState = CannonState::Disabled;
  fight_actor_animate_character_monster_boss::Initialize(value);

  // The depth he ends at is his own; the skin starts awakeZOffset away from it and LerpSkinZPos
  // closes the gap.
  awakeZTo = Position().z;
  lerpZTimeCounter = 0;
  PlaceSkin(awakeZTo + awakeZOffset);
}

void CaptainPincer::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster_boss::OnEnabled(initialized);
  // Making it anew also takes the bone's present place as its home.
  if (initialized) ikTarget = AimedBone(*this, IkBoneName);
}

void CaptainPincer::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  LerpSkinZPos();
  // Nothing else counts these two, so mouth and cannon get ready only while this update runs.
  for (KervoTimer* timer : {&mouthOpenDelayTimer, &cannonReadyDelayTimer}) {
    if (!timer->Finished()) timer->Count(Step());
  }
  ikTarget.Follow(ikFollowTarget);
}

void CaptainPincer::Update_FightDone() {
  fight_actor_animate_character_monster_boss::Update_FightDone();
  // The bone goes on easing after the fight, after its target or back home.
  ikTarget.Follow(ikFollowTarget);
}

// He rises out of the deep.
void CaptainPincer::LerpSkinZPos() {
  // The run that passes lerpZTime still places the skin, with the share clamped to 1, so it ends
  // exactly at awakeZTo. With the defaults of 2 and 2, half a second leaves an offset of 2 * (1 -
  // 0.25) = 1.5.
  if (lerpZTimeCounter > lerpZTime) return;
  lerpZTimeCounter += Step();
  PlaceSkin(awakeZTo + awakeZOffset * (1 - engine::Clamp01(lerpZTimeCounter / lerpZTime)));
}

void CaptainPincer::PlaceSkin(float z) const {
  Node& skin = *skinObj();
  skin.SetWorldPosition({Vec2(skin.WorldPosition()), z});
}

void CaptainPincer::StopFollowIKTarget(bool resetImmediate) {
  // Without the reset the bone eases home over the next updates, since its target is gone.
  if (resetImmediate) ikTarget.Reset();
  ikFollowTarget = {};
}

int CaptainPincer::targetWeight() const {
  return isInBerserkMode ? 0 : fight_actor_animate_character_monster_boss::targetWeight();
}

void CaptainPincer::SetAnimation(std::string_view anim_name, const AnimationPlay& how) {
  // The track is used as an index without a check, so it must be below six.
  blendObjects[how.track].SetAnimation(anim_name, how);
}

void CaptainPincer::AddAnimation(std::string_view anim_name, const AnimationQueue& how) {
  blendObjects[how.track].AddAnimation(anim_name, how);
}

void CaptainPincer::ClearAnimation(BlendTrackId trackId) { blendObjects[trackId].ClearAnimation(); }

bool CaptainPincer::IsTrackPlaying(std::string_view anim_name, BlendTrackId trackId) const {
  return animation_helper()->IsPlayingAnimation(anim_name, trackId);
}

float CaptainPincer::LengthOf(std::string_view animation) const {
  return animation_helper()->GetAnimationDuration(animation);
}

void CaptainPincer::EnableDefaultAttack() {
  // A repeated call must not restart the timer, or it would put off the first spit each time.
  if (_mouthState == MouthState::Enabled) return;
  _mouthState = MouthState::Enabled;
  mouthOpenDelayTimer = KervoTimer(LengthOf("Blend_Attack_01_Start"));
  SetAnimation("Blend_Attack_01_Open", {.track = Blend_Mouth});
}

void CaptainPincer::DisableDefaultAttack() {
  if (_mouthState == MouthState::Disabled) return;
  // The state flips before the closing animation has played, so canCastDefaultAttack is false from
  // here on.
  _mouthState = MouthState::Disabled;
  SetAnimation("Blend_Attack_01_Close", {.track = Blend_Mouth, .then = "Blend_Attack_01_Sleep"});
}

void CaptainPincer::EnableCannonAttack() {
  if (_cannonState == CannonState::Enabled) return;
  _cannonState = CannonState::Enabled;
  // The cannon counts as ready once its start animation has had time to play; the loop follows on
  // the same track.
  cannonReadyDelayTimer = KervoTimer(LengthOf("Blend_Skill_01_Start"));
  SetAnimation("Blend_Skill_01_Start", {.track = Blend_Cannon, .then = "Blend_Skill_01_Loop"});
}

void CaptainPincer::DisableCannonAttack() {
  if (_cannonState == CannonState::Disabled) return;
  _cannonState = CannonState::Disabled;
  SetAnimation("Blend_Skill_01_End", {.track = Blend_Cannon, .then = "Blend_Skill_01_Sleep"});
}

void CaptainPincer::PlayingDyingAnimationBlend() {
  const auto plays = [this](BlendTrackId track, std::string_view closing, std::string_view closed) {
    return IsTrackPlaying(closing, track) || IsTrackPlaying(closed, track);
  };
  // A part is shut only if its track plays neither closing animation and its state is still
  // enabled, since the Disable methods return early otherwise.
  if (!plays(Blend_Mouth, "Blend_Attack_01_Close", "Blend_Attack_01_Sleep")) DisableDefaultAttack();
  if (!plays(Blend_Cannon, "Blend_Skill_01_End", "Blend_Skill_01_Sleep")) DisableCannonAttack();
}

void CaptainPincer::OnStunFinished() {
  fight_actor_animate_character_monster_boss::OnStunFinished();
  // In the berserk phase both attacks were shut on purpose, so the end of a stun must not bring
  // them back. A part that is still enabled ignores the call.
  if (currentPhase != PHASE_01 || control->Is(Exhausted)) return;
  EnableCannonAttack();
  EnableDefaultAttack();
}

void CaptainPincer::PrepareBerserkMode() {
  constexpr float kBeside = 4, kForEver = 1000000;
  constexpr StatusEffectType kSafe = StatusEffectType::Invincible;
  DisableDefaultAttack();
  DisableCannonAttack();
  canTap = false;
  ShakeOffParty();
  // The arms are placed at x -4 and 4; his own position is not added.
  armTargetLeft = SpawnArm(-kBeside);
  armTargetRight = SpawnArm(kBeside);
  // The duration is only there to outlast the phase. What ends the effect is its id, which
  // FinishBerserkMode needs to remove it.
  berserkInvincibleId =
      AddStatusEffect(this, this, kSafe, {kSafe, StatusEffectAccumulateType::Overwrite, kForEver}, true);
  isInBerserkMode = true;
  currentPhase = PHASE_02;
  // Comes after the change of phase, so that the skills picked anew are chosen under the new one.
  skill->CancelSkill(false, true);
  for (const SkillType type : {SkillType::Default, SkillType::Auto}) skill->ForcePickNewSkill(type);
}

// Whoever was sent after him would go on hitting in vain.
void CaptainPincer::ShakeOffParty() {
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
  // A tapped order and a hero's present target are separate things, so both are dealt with. Heroes
  // who aim at somebody else keep their target.
  for (fight_actor_animate* hero : MainHeroesAlive()) {
    if (hero->control->GetCurrentAttackTarget() == this) hero->control->SetOpponentAutomatically();
  }
}

// Null when the record is missing or what was spawned is no arm, so whoever uses the result must
// test it.
BigPincer* CaptainPincer::SpawnArm(float x) {
  const data_character_element* row = data::character().Find("monster_s4_bossCrabArm");
  if (!row) return nullptr;
  return dynamic_cast<Arm*>(
      fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), this, Ground(x), MonsterLayer::Stage));
}

// Mouth and cannon stay shut after this; it takes the Enable calls to bring them back.
void CaptainPincer::FinishBerserkMode() {
  RemoveStatusEffect(berserkInvincibleId, false);
  // An arm may never have been spawned or may be gone already, hence the test. The handles are
  // dropped only after this, since they are the way to reach the arms.
  for (const Use<Arm>& arm : {armTargetLeft, armTargetRight}) {
    if (arm) arm->Suicide();
  }
  ClearAnimation(Blend_Left);
  ClearAnimation(Blend_Right);
  armTargetLeft = armTargetRight = {};
  isInBerserkMode = false;
  currentPhase = PHASE_01;
  canTap = true;
}

// Whatever gets at him in his rage, his arms go with him.
void CaptainPincer::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
  // FinishBerserkMode clears this flag, so the clean-up does not run twice.
  if (isInBerserkMode) FinishBerserkMode();
}

CAST_CONDITION(OfFirstBoss<CaptainPincer>([](auto& boss) {
                 return boss.canCastDefaultAttack() && !boss.actor_variables.Get(CaptainPincer::DEFAULT_ATTACK_WORKING);
               }),
               "monster_s4_bossCrab_default_000");
// Unlike the spitting, this asks for no working flag: a raised and ready cannon is enough.
CAST_CONDITION(OfFirstBoss<CaptainPincer>([](auto& boss) { return boss.canCastCannon(); }),
               "monster_s4_bossCrab_auto_003");

DESCRIBE(fight_actor_animate_character_monster_s4_bossCrabArm, fight_actor_animate_character_monster, fxArmChargePrefab,
         fxPlayDelay);

void BigPincer::Initialize(const Value& value) {
  // Cleared before the base call, so that IsInvalid does not report a reused arm as broken during
  // its set-up.
  isBroken = false;
  fight_actor_animate_character_monster::Initialize(value);
  if (healthbar) healthbar->HideHealthbar();
  PrepareChargeFx();
}

// A broken arm is still there but counts as invalid until Resurrect clears the flag.
bool BigPincer::IsInvalid() const { return isBroken || fight_actor_animate_character_monster::IsInvalid(); }

void BigPincer::OnDisabled(bool initialized) {
  StopChargeFx();
  fight_actor_animate_character_monster::OnDisabled(initialized);
}

void BigPincer::PrepareChargeFx() {
  // Stopping first means that a call during a charge starts the delay over and does not leave two
  // glows.
  StopChargeFx();
  chargeFxDelayCounter = 0;
  prepareChargeFx = true;
}

void BigPincer::StopChargeFx() {
  if (chargeFxObj) chargeFxObj->Stop();
  chargeFxObj = {};
  prepareChargeFx = false;
}

void BigPincer::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  if (!prepareChargeFx) return;
  // The counter is tested before the step is added. With steps of 0.1 s and a delay of 0.8666667
  // it reaches 0.9 in the ninth update, and the glow comes in the tenth.
  if (chargeFxDelayCounter > fxPlayDelay) {
    prepareChargeFx = false;
    DoPlayChargeFx();
  } else {
    chargeFxDelayCounter += Step();
  }
}

void BigPincer::DoPlayChargeFx() {
  constexpr float kOutwards = 1, kBehind = 1.5f;
  // An arm exactly in the middle counts as left. With its hurt centre at x -4, left of the middle,
  // the glow is placed at -5.
  const float side = Position().x <= PlayArea().Center().x ? -1 : 1;
  chargeFxObj = Fx(fxArmChargePrefab, Ground(HurtCenter(this).x + side * kOutwards) + Vec3(0, 0, kBehind));
}

HPHandler::HealthDecrementInfo BigPincer::DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                                      const HitOption& hit) {
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  if (hpNow() > 0) return info;
  // Suicide and blows from others part here: only damage that the arm does to itself marks it as
  // dying. The isBroken test keeps further hits at zero health from playing the break again.
  if (damage_instigator == this) {
    fight_manager::ins->MarkActorDying(this, damage_instigator);
  } else if (!isBroken) {
    StopChargeFx();
    isBroken = true;
    control->PlayStatus(Broken);
    Shake(0.5f);
  }
  return info;
}

void BigPincer::Resurrect() {
  isBroken = false;
  // Health has to come back along with the flag, or the next hit would find it at zero and break
  // the arm again.
  hpHandler->hp_now = hpHandler->hp_max();
  control->PlayStatus(status::Idle_Fight);
  PrepareChargeFx();
}

void BigPincer::Suicide() {
  fight_actor_animate_character_monster::Suicide();
  // The glow ends now and does not wait for OnDisabled, so it is gone while the arm is dying.
  StopChargeFx();
  control->PlayStatus(status::Dying);
}

DESCRIBE(fight_actor_inanimate_s4_bossCrabCannonball, fight_actor_inanimate_character_object, OPTIONAL(sfxExplode),
         OPTIONAL(fxExplodePrefab), explodeAreaField, reachTargetTime);

float PincerBall::explodeArea() const {
  return explodeAreaField.GetValue(SkillStat::Get_SkillStat(
      "object_s4_bossCrabCannonball", "object_s4_bossCrabCannonball_default_000", rank(), weaponLv()));
}

void PincerBall::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  const auto* lobbed = dynamic_cast<const InitData*>(init_data.get());
  auto* mover = dynamic_cast<fight_actorComp_physics_newton*>(physics.Get());
  if (!lobbed || !mover) return;
  // Flight and warning are given the same reachTargetTime, so the ground is marked for as long as
  // the ball is in the air. Without launch data or a mover neither begins.
  mover->MoveParabolas(Position(), lobbed->targetPos, reachTargetTime, false);
  Fight_WarnSpawnerHelper::ObtainWarnArea(this, Column(lobbed->targetPos.x, explodeArea()), reachTargetTime, true,
                                          true);
}
