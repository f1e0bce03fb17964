// The cream's three skills. Each brings the cream on stage in the player's skin; their numbers are its heirlooms'.
#include <cmath>

#include "Data/Economy/CreamSkin.h"
#include "Engine/Draw/DebugLines.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/core/Collision.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

const GlobalStat kProtectSeconds{"collection_epilogue_02_000.cream.buffDuration"};
const GlobalStat kProtectShield{"collection_epilogue_02_000.cream.totalShieldEffectiveness"};
const GlobalStat kVolleyDamage{"collection_epilogue_02_001.cream.totalDamageEffectiveness"};
const GlobalStat kVolleySeconds{"collection_epilogue_02_001.cream.damageDuration"};
const GlobalStat kVolleyWeakening{"collection_epilogue_02_001.cream.weakenDebuffAmount"};
const GlobalStat kSweepDamage{"collection_epilogue_02_002.cream.totalDamageEffectiveness"};
const GlobalStat kSweepStunSeconds{"collection_epilogue_02_002.cream.stunDuration"};

// The volley writes these two on each dollop's own actor and the projectile reads them back when
// it strikes, so both sides must keep to the same keys.
const ActorVar<float> TickDamageRaw{"TickDamageRaw"};
const ActorVar<bool> Weaken{"Weaken"};

// All but the wind-up and the loop of the volley.
bool IsCreamsLastAnimation(std::string_view name) { return name != "Skill_03_Start" && name != "Skill_03_Loop"; }

}  // namespace

// The cream on stage: it shrinks away in a puff once its skill's last animation is over.
class CreamFigureControl : public fight_actorcomp_control_empty {
 public:
  FIELDS(fight_actorcomp_control_empty, figure, size);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_empty::Initialize(actor);
    // The figure comes from a pool and may have been on stage before. Its last exit left it tiny
    // and still leaving, so each of these has to be set anew.
    isLeaving = false;
    seconds = 0;
    figure->SetLocalScale(Vec3(size));
    // The flag is only ever raised here, so an animation that completes later cannot call the
    // figure back.
    Listen(actor->animation_helper()->TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete),
           [this](const std::string& name) { isLeaving |= IsCreamsLastAnimation(name); });
  }

  void OnUpdate(float deltaTime) override {
    if (!isLeaving) return;
    seconds += deltaTime;
    // With size 1 the scale is 0.5005 after 0.1 seconds and 0.001 after 0.2. The fraction runs on
    // to 5 before the node is switched off at one second, so Lerp has to hold its end value beyond
    // 1. The time in between leaves room for the puff.
    figure->SetLocalScale(Vec3(size * Lerp(1.f, kSpeck, seconds / kShrinkSeconds)));
    if (seconds >= kPuffSeconds) GetNode().SetActive(false);
  }

 private:
  static constexpr float kShrinkSeconds = 0.2f, kPuffSeconds = 1, kSpeck = 0.001f;

  Ref<Node> figure;
  float size = 1, seconds = 0;
  bool isLeaving = false;
};
REGISTER_CLASS(CreamFigureControl);

// What the three share: the cream's coming and going.
class CreamSkill : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, creamSkinActorPrefab, appearSFX, disappearSFX);

 protected:
  // Has to come first in Play: it sets creamSkinActor, which Animation(), Effects() and the later
  // steps use without asking.
  void Appear(KervoPivot at, std::string_view animation) {
    StepAlways();
    const fight_manager& fight = *fight_manager::ins;
    // The figure fights for nobody: null stands where other spawns pass their caster, and just the
    // chosen skin is given.
    const fight_actor::InitializeData look(nullptr, fight_manager_cream::ChosenSkin());
    Node& copy = fight.prefabVarietyPooler->Obtain(creamSkinActorPrefab, look, true);
    copy.SetWorldPosition(fight.GetPlayAreaPosOfPivot(at));
    creamSkinActor = copy.Get<fight_actor>();

    // Lowered before the new animation is set, since a value left from an earlier cast would end
    // the wait in Leave at once. The figure's own control follows the same rule for the last
    // animation, so the skill's farewell and the shrinking belong to the same moment.
    creamAnimFinished = false;
    Animation().SetAnimation(animation);
    OnAnimationEnd(*creamSkinActor,
                   [this](const std::string& name) { creamAnimFinished |= IsCreamsLastAnimation(name); });
    Effects().PlayEffect("fx_appear");
    Effects().PlayEffect("fx_halo");
    Sfx(appearSFX);
  }

  void StopHalo() { Effects().StopEffect("fx_halo"); }

  // Waits for the last animation however early it is called, so a skill may hand over to it as
  // soon as its own work is done.
  Routine Leave() {
    while (!creamAnimFinished) co_await NextFrame();
    StopHalo();
    Sfx(disappearSFX);
    Effects().PlayEffect("fx_disappear");
  }

  KervoAnimationHelper& Animation() const { return *creamSkinActor->animation_helper(); }
  // Gives zero while the fight is not playing, so a timer fed with it stands still and its loop
  // needs no extra test for a pause.
  static float PlayingStep() { return Playing() ? Step() : 0; }

  Ref<fight_actor> creamSkinActor;
  bool creamAnimFinished = false;

 private:
  KervoSkinManager_Effect_Fight& Effects() const { return *creamSkinActor->effectManager(); }

  const Template* creamSkinActorPrefab = nullptr;
  const SoundClip* appearSFX = nullptr;
  const SoundClip* disappearSFX = nullptr;
};
REGISTER_CLASS(CreamSkill);

// Cures the party, shields it, and keeps ailments off for as long as the shield lasts.
class fight_actorcomp_control_skill_cream_protect_active_000_protect : public CreamSkill {
 public:
  FIELDS(CreamSkill, castSFX, castFxPrefab, skillDelay, stopHaloFxAfter);

 private:
  Routine Play() override {
    Appear(KervoPivot::Bottom, "Skill_01");
    KervoTimer haloFxTimer(stopHaloFxAfter);
    float skillDelayTimer = 0;
    // The loop lasts as long as the animation, so skillDelay must be shorter than that for the
    // protection to be given at all.
    for (bool skillCasted = false; !creamAnimFinished;) {
      co_await NextFrame();
      if (!Playing()) continue;
      skillDelayTimer += Step();
      // The exchange answers false just once, which limits the cast to one. It stands behind the
      // time test on purpose: run earlier, it would use up that one chance before the delay is
      // over.
      if (skillDelayTimer >= skillDelay && !std::exchange(skillCasted, true)) Protect();
      // Once the timer is up, StopHalo runs in every remaining playing frame and again in Leave,
      // so it has to bear being repeated.
      haloFxTimer.Finished() ? StopHalo() : haloFxTimer.Count(Step());
    }
    co_await Leave();
  }

  void Protect() {
    // Read once, for buff and shield alike, so the guard against ailments is given the same length
    // as the shield. Two separate readings could drift apart if the stat were changed.
    const float buffDuration = kProtectSeconds.Get();
    const auto buff = StatusEffectDataFactory::CreateRuntime(StatusEffectType::Cream_Protect_Buff,
                                                             StatusEffectAccumulateType::Overwrite, buffDuration);
    for (auto* hero : MainHeroesAlive()) {
      Give(hero, buff);
      hero->CureAllDebuffStatusEffects();
      // Damage over time has a handler of its own and needs its own cure beside the one for
      // debuffs.
      hero->dotHandler->CureAllDots();
      hero->IncrementShield(kProtectShield.Get(), buffDuration, false, 0, 0, true);
    }
    Sfx(castSFX);
    Fx(castFxPrefab, SlotPosition(creamSkinActor.Get(), SlotType::Slot_Body));
  }

  const SoundClip* castSFX = nullptr;
  const Template* castFxPrefab = nullptr;
  float skillDelay = 0.5f, stopHaloFxAfter = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_cream_protect_active_000_protect);

// Pipes cream over the whole floor, from left to right, once in each window. The first sweep also stuns.
class fight_actorcomp_control_skill_cream_rangeattack_active_000_attack : public CreamSkill {
 public:
  FIELDS(CreamSkill, attackInfos, groundSlideFxPrefab, beamFxPrefab, beamShortSFX, beamLongSFX, beamTargetBoneName);

 private:
  using AttackInfo = Vec2;  // from and to, in seconds of the animation

  // The progress of one window. A negative lastActiveTime means it has not begun. lastActiveX is
  // how far the floor has been swept, and the next strip starts there. Each worker remembers its
  // own victims, so a monster is hit once in a window but again in the next.
  struct AttackWorker {
    bool done = false;
    float lastActiveTime = -1, lastActiveX = -1;
    Once attackedActor;
    Held groundSlideFxObj, beam;
  };

  Routine Play() override {
    Appear(KervoPivot::Left_Bottom, "Skill_02");
    beamTargetBone = Animation().FindBone(beamTargetBoneName);
    if (!beamTargetBone) LogError("The cream has no bone ", beamTargetBoneName);
    // Without the bone there is nothing to aim by, so no workers are made. The loop below then
    // ends before its first frame, and the cream still plays its animation and leaves.
    std::vector<AttackWorker> workers(beamTargetBone ? attackInfos.size() : 0);
    const auto sweeps = static_cast<float>(std::max<size_t>(workers.size(), 1));
    // The damage is shared out among the windows: with six of them, each hit is worked out from a
    // sixth of the stat. The lower bound of 1 keeps the division valid when there are none.
    tickDamageRaw = caster()->CalculateRawDamage(kSweepDamage.Get() / sweeps, false);

    for (float runTime = 0; !FightIsDone() && !std::ranges::all_of(workers, &AttackWorker::done);) {
      co_await NextFrame();
      if (!Playing()) continue;
      for (size_t i = 0; i < workers.size(); ++i) Update(workers[i], i, runTime);
      // Moved on after the workers, so the first playing frame counts as time 0. Paused frames are
      // skipped above and add nothing.
      runTime += Step();
    }
    // Lets go of the held effects before the wait in Leave. When the fight ends in the middle of a
    // window they would otherwise stay in this routine until the animation is over.
    workers.clear();
    StopHalo();
    co_await Leave();
  }

  void Update(AttackWorker& worker, size_t index, float time) {
    const float from = attackInfos[index].x, to = attackInfos[index].y;
    if (worker.done || time < from) return;
    const Rect area = PlayArea();
    // Closes a window one frame after its end has been reached. With an end of 1.5 and frames at
    // 1.49, 1.51 and 1.53, the beam still moves at 1.51, because the last active time is 1.49, and
    // closes at 1.53. Even a window that falls entirely between two frames is thus opened and
    // swept before it closes.
    if (time >= to && worker.lastActiveTime >= to) {
      // The bone may stop short of the edge. This last strip covers the rest, so every window
      // reaches the right end of the floor.
      if (worker.lastActiveX < area.XMax()) Attack(worker, index, area.XMax());
      worker.groundSlideFxObj.Stop();
      worker.beam.Stop();
      worker.done = true;
      return;
    }

    const Vec3 mouth = SlotPosition(creamSkinActor.Get(), SlotType::Slot_Body);
    if (worker.lastActiveTime < 0) {
      // Starts at the left edge and not at the bone, so the first strip includes the floor the
      // bone has already passed.
      worker.lastActiveX = area.x;
      worker.groundSlideFxObj = Fx(groundSlideFxPrefab, Ground(area.x));
      worker.beam = Fx(beamFxPrefab, mouth);
      const bool isFinalBeam = index + 1 == attackInfos.size();
      Sfx(isFinalBeam ? beamLongSFX : beamShortSFX);
    }
    const Vec3 end = Ground(BoneToWorld(*creamSkinActor, *beamTargetBone).x);
    worker.groundSlideFxObj.MoveTo(end);
    worker.beam.MoveTo(mouth);
    worker.beam.ReachTo(end);
    // Must come before lastActiveX is moved, since the strip runs from the old position to the new
    // one.
    Attack(worker, index, end.x);
    worker.lastActiveTime = time;
    worker.lastActiveX = end.x;
  }

  void Attack(AttackWorker& worker, size_t index, float toX) {
    const Rect area = PlayArea();
    // From 2 to 3.5 the strip is 1.5 wide. When the bone swings back the width is held at 0, since
    // a negative one would make no proper rectangle.
    const Rect swept{worker.lastActiveX, area.y, std::max(toX - worker.lastActiveX, 0.f), area.height};
    engine::DebugLines::Box(swept, Position().z, engine::DebugLines::kRed, 0.5f);
    for (auto* monster : MonstersIn(swept)) {
      if (!worker.attackedActor(monster)) continue;
      Hit(monster, {.damage = tickDamageRaw});
      // The stun belongs to the first window. The hit before it may have finished the monster,
      // hence the second test.
      if (index > 0 || IsGone(monster)) continue;
      Give(monster,
           StatusEffectDataFactory::CreateRuntime(StatusEffectType::Stun, StatusEffectAccumulateType::OverwriteIfLonger,
                                                  kSweepStunSeconds.Get()));
    }
  }

  // Written as animation frames at 30 a second: the first window runs from about 1.17 to 1.5
  // seconds. The last is 15 frames long instead of 10. They have to fit the movement of the bone
  // in Skill_02.
  std::vector<AttackInfo> attackInfos{{35 / 30.f, 45 / 30.f},   {60 / 30.f, 70 / 30.f},   {85 / 30.f, 95 / 30.f},
                                      {110 / 30.f, 120 / 30.f}, {135 / 30.f, 145 / 30.f}, {175 / 30.f, 190 / 30.f}};
  const Template* groundSlideFxPrefab = nullptr;
  const Template* beamFxPrefab = nullptr;
  const SoundClip* beamShortSFX = nullptr;
  const SoundClip* beamLongSFX = nullptr;
  std::string beamTargetBoneName = "Effect_02_Target";
  const engine::Bone* beamTargetBone = nullptr;
  float tickDamageRaw = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_cream_rangeattack_active_000_attack);

// Whips up a volley of dollops for one monster. The first of them also weakens it.
class fight_actorcomp_control_skill_cream_targetattack_active_000_attack : public CreamSkill {
 public:
  FIELDS(CreamSkill, skillDelay, projectilePrefab, spawnProjectileOffset);

 private:
  static constexpr float DAMAGE_TICK_TERM = 0.5f;

  Routine Play() override {
    Appear(KervoPivot::Left_Bottom, "Skill_03_Start");
    Animation().AddAnimation("Skill_03_Loop", {.loop = true});
    // Held in a handle, since the monster may be gone long before the last dollop is thrown.
    const Use<fight_actor_animate> targetActor = target_actor_first();
    // Halves go to the even neighbour.
    const float targetTickCount = std::nearbyint(kVolleySeconds.Get() / DAMAGE_TICK_TERM);
    // The total is shared out among the ticks: 3 seconds make 6 ticks of a sixth each, and 2.25
    // seconds, being 4.5 terms, make 4. With no ticks at all the divisor is 1 and nothing is
    // thrown.
    const float tickDamageRaw =
        caster()->CalculateRawDamage(kVolleyDamage.Get() / std::max(targetTickCount, 1.f), false);

    for (float skillDelayTimer = 0; skillDelayTimer < skillDelay && !FightIsDone(); skillDelayTimer += PlayingStep()) {
      co_await NextFrame();
    }
    // Starts full, so the first dollop flies as soon as the delay is over. Afterwards one term is
    // taken off instead of setting the timer to zero: 0.52 leaves 0.02 for the next round, and
    // late frames do not add up.
    float tickTimer = DAMAGE_TICK_TERM;
    for (float tickCounter = 0; tickCounter < targetTickCount; ++tickCounter, tickTimer -= DAMAGE_TICK_TERM) {
      for (; tickTimer < DAMAGE_TICK_TERM && !FightIsDone(); tickTimer += PlayingStep()) co_await NextFrame();
      // Tested after the wait and right before the throw, as either may have changed in the
      // meantime.
      if (IsGone(targetActor) || FightIsDone()) break;
      Throw(tickDamageRaw, tickCounter == 0);
    }
    StopHalo();
    // Needed after a volley cut short as well. The loop's own completions do not count as the last
    // animation, so without this one Leave would wait for ever.
    Animation().SetAnimation("Skill_03_End");
    co_await Leave();
  }

  void Throw(float damage, bool weakens) {
    const Vec3 from = creamSkinActor->skinObj()->WorldPosition() + Vec3(spawnProjectileOffset, 0);
    const Node* dollop = SpawnSubObject(projectilePrefab, from);
    if (!dollop) return;
    fight_actor_variables& variables = dollop->Get<fight_actor>()->actor_variables;
    variables.Set(TickDamageRaw, damage);
    variables.Set(Weaken, weakens);
  }

  float skillDelay = 50 / 30.f;
  const Template* projectilePrefab = nullptr;
  Vec2 spawnProjectileOffset{0.5f, 5.5f};
};
REGISTER_CLASS(fight_actorcomp_control_skill_cream_targetattack_active_000_attack);

// Hangs in the air for a moment, then rises and homes. It carries its own damage, since it may outlast the volley.
class fight_actorcomp_control_skill_cream_targetattack_active_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile_launchandwait {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile_launchandwait, projectileWaitTime, OPTIONAL(awakeSFX),
         OPTIONAL(flySFX));

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile_launchandwait::Initialize(actor);
    // The first velocity points straight up, which is why the dollop rises before the homing bends
    // its path.
    homing.currentVel = {0, projectileSpeed};
  }
  void OnEnabled() override { Sfx(awakeSFX); }

 private:
  static constexpr float kDriftSpeed = 0.5f;

  // Has two phases. During the wait the dollop is moved here, and from the next frame on the base
  // class flies it. A lost target ends the wait early and leaves the rest to the base class too.
  void ProjectileUpdate(float deltaTime) override {
    if (homing.state == State::Shooting || IsGone(flight.target)) {
      return fight_actorcomp_control_skill_shared_projectile_launchandwait::ProjectileUpdate(deltaTime);
    }
    homing.timeCounter += deltaTime;
    if (homing.timeCounter >= projectileWaitTime) {
      homing.state = State::Shooting;
      // The counter is part of the homing state that the base class takes over, so the waiting
      // time is not carried into the flight.
      homing.timeCounter = 0;
      Sfx(flySFX);
    }
    // Drifts slowly outwards, away from the middle of the play area. The frame that ends the wait
    // still makes this move.
    MoveProjectile(Direction(HurtCenter(actor) - PlayArea().Center()) * kDriftSpeed * deltaTime);
  }

  void OnCollideActor(fight_actor_animate* collidedActor) override {
    // A monster already gone counts as none: nothing is struck, yet the dollop still bursts and
    // ends. End comes last, after everything that still needs the object.
    if (IsGone(collidedActor)) collidedActor = nullptr;
    if (collidedActor) Strike(collidedActor);
    Burst(collidedActor);
    OnAfterCollideActor(collidedActor);
    End();
  }

  void Strike(fight_actor_animate* monster) {
    // The weakening goes on before the hit, so it is already there when the damage is dealt and
    // does not depend on the monster outliving the blow. It is given the volley's own length.
    if (actor->actor_variables.Get(Weaken)) {
      const auto weakened = StatusEffectDataFactory::CreateCreamAttackTargetWeakenRuntime(
          StatusEffectAccumulateType::Overwrite, kVolleySeconds.Get(), kVolleyWeakening.Get());
      monster->AddStatusEffect(actor, caster(), weakened.effType, weakened, false);
    }
    const Vec2 force = BrimvaleEnginePhysics::CalculateForce(monster, HurtCenter(actor), physicsForce());
    Hit(monster, {.damage = actor->actor_variables.Get(TickDamageRaw), .effect = playHitPublicFX, .force = force});
  }

  float projectileWaitTime = 0.5f;
  const SoundClip* awakeSFX = nullptr;
  const SoundClip* flySFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_cream_targetattack_active_000_projectile);
