// The Rained-Off Barbecue spits charcoals, and when it has spat enough its vent draws everybody in and stomps.

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"

// It counts the charcoals that it has spat since the last stomp, not those that still glow.
class fight_actor_animate_character_monster_weapon_002 : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, charcoalSpawner);

  // The spawn hook is set and the count cleared before the base call, so a charcoal spawned during
  // that call would be counted and not wiped out afterwards.
  void Initialize(const Value& value) override {
    charcoalSpawner->SetOnSpawnMinion([this] { OnSpawnCharcoal(); });
    ResetCharcoalCount();
    fight_actor_animate_character_monster_boss::Initialize(value);
  }

  void OnSpawnCharcoal() { ++charcoalSpawnCount; }
  // This compares a running total and not a head count: with maxSpawnCount at 5 it turns true at
  // the fifth charcoal and stays true when some of them die, until ResetCharcoalCount is called.
  bool CharcoalFull() const { return charcoalSpawnCount >= charcoalSpawner->maxSpawnCount; }
  void ResetCharcoalCount() { charcoalSpawnCount = 0; }
  // Hands out the spawner's own list by reference, not a copy, so what a caller sees changes with
  // the spawner.
  const std::vector<Use<fight_actor_animate>>& GetCharcoals() const { return charcoalSpawner->spawnedMinions; }

 private:
  Ref<fight_actorcomp_optional_monsterMinionSpawner> charcoalSpawner;
  int charcoalSpawnCount = 0;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_002);

using Barbecue = fight_actor_animate_character_monster_weapon_002;

// The stomp may be cast once the count is full. The same test closes the spawner below, so no new
// charcoals come between that moment and the reset in ExplodeCharcoals.
CAST_CONDITION(OfCaster<Barbecue>([](auto& boss) { return boss.CharcoalFull(); }), "monster_weapon_002_auto_001");

// Wraps the usual spawner with a gate, so spitting stops at the full count and starts again when
// the stomp has reset it.
class fight_actorcomp_optional_weapon_002_monsterMinionSpawner : public fight_actorcomp_optional_monsterMinionSpawner {
 public:
  FIELDS(fight_actorcomp_optional_monsterMinionSpawner);

  // The spawner has to sit on the same node as the Barbecue, since CanSpawnCharcoal uses this
  // reference without a null check.
  void OnAwake() override { actor_weapon_002 = GetNode().Get<Barbecue>(); }
  void SpawnMinion() override {
    if (CanSpawnCharcoal()) fight_actorcomp_optional_monsterMinionSpawner::SpawnMinion();
  }

 private:
  bool CanSpawnCharcoal() const {
    // The manager is tested first because the next term goes through it. In test mode nothing is
    // spat.
    return fight_manager::ins && !fight_manager::ins->isTestMode() && !actor_weapon_002->CharcoalFull();
  }

  Ref<Barbecue> actor_weapon_002;
};
REGISTER_CLASS(fight_actorcomp_optional_weapon_002_monsterMinionSpawner);

// Keeps the marker upright and straight above its owner, and the shadow flat below it, however that tumbles.
class fight_actorcomp_optional_weapon_002_positionsnap : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, marker_pivot, OPTIONAL(shadow));

  // The local offset serves twice: its y is the height that LateFrame holds above the owner, and
  // the whole of it is put back on disabling, so a reused object starts from its authored pose.
  void OnAwake() override { initialMarkerPivotPosition = marker_pivot->LocalPosition(); }
  void OnDisabled() override { marker_pivot->SetLocalPosition(initialMarkerPivotPosition); }

  void LateFrame() override {
    if (!fight_manager::ins || Step() <= 0 || !(Playing() || FightIsDone())) return;
    marker_pivot->SetWorldRotation({1, 0, 0, 0});
    // The offset is added in world space, so the owner's rotation has no part in it. With an
    // offset of y = 2 and an owner at (3, 1) the marker stands at (3, 3), even when the owner is
    // upside down.
    marker_pivot->SetWorldPosition(GetNode().WorldPosition() + Vec3(0, initialMarkerPivotPosition.y, 0));
    if (!shadow) return;
    shadow->SetWorldRotation({1, 0, 0, 0});
    // Only x comes from the owner. The shadow's own y and z are written back as they were read, so
    // a leaping owner doesn't lift it here.
    shadow->SetWorldPosition({GetNode().WorldPosition().x, shadow->WorldPosition().y, shadow->WorldPosition().z});
  }

 private:
  Ref<Node> marker_pivot, shadow;
  Vec3 initialMarkerPivotPosition{};
};
REGISTER_CLASS(fight_actorcomp_optional_weapon_002_positionsnap);

// A bomb that is thrown up at 45 degrees, can't be tapped at first, and is later dragged and blown
// up by the stomp skill through its physics body.
class fight_actor_animate_character_monster_weapon_charcoal : public PhysicsBomb {
 public:
  FIELDS(PhysicsBomb, awakeForce, canTapAfter);

  void Initialize(const Value& value) override {
    PhysicsBomb::Initialize(value);
    // Set after the base call, so whatever value that leaves in canTap is overruled, and a reused
    // charcoal waits out its delay again.
    canTap = false;
    canTapAfterTimer = KervoTimer(canTapAfter);
  }

  // Up, half to the right or to the left.
  void AddForceOnAwake() override {
    // The factor is the sine and cosine of 45 degrees: a force of 50 gives about 35.4 on each
    // axis, which together make 50 again.
    const float along = awakeForce * 0.70710677f;
    AddForce({engine::Random::Range(0, 2) == 0 ? along : -along, along});
  }

 private:
  void SetImmunities() override { MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt}); }
  void CapVelocity() override {}

  void Update_Playing() override {
    PhysicsBomb::Update_Playing();
    canTapAfterTimer.Count(Step());
    // This is repeated on each playing step after the delay, so the flag can't stay false for long
    // if something else clears it.
    if (canTapAfterTimer.Finished()) canTap = true;
  }

  float awakeForce = 50, canTapAfter = 0.5f;
  KervoTimer canTapAfterTimer;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_charcoal);

// Draws heroes and charcoals to where it stands, blows the charcoals up and stomps the middle of the floor.
class fight_actorcomp_control_skill_monster_weapon_002_auto_001 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, appearWaitTime, durationField, stompAreaField, charcoalLoseVelocityBefore, stompWaitTime,
         charcoalPullForceX, charcoalPullForceY, charcoalPullTorque, heroPullMaxX, charcoalForceXDecayCurve,
         heroPullForceCurve);

  void OnDisabled() override {
    // When the skill is disabled in the middle of the pull, Play doesn't get to its own removal,
    // and the manager would go on calling a disabled skill. The manager itself may already be
    // gone.
    if (fight_manager::ins) fight_manager::ins->RemoveOnPhysicsUpdate(this, &Inhale::PullCharcoals);
  }

 private:
  using Inhale = fight_actorcomp_control_skill_monster_weapon_002_auto_001;

  Routine Play() override {
    // It lives in the coroutine's frame, so the lambdas that refer to it still find it after a
    // wait.
    Pull pull;
    EndWhen([this] { return CasterIs(Invalid); });
    FreezeWithCaster([&] { pull.LetGo(); });
    const auto boss = Caster<Barbecue>();
    const float stompArea = Stat(stompAreaField);
    // Built before the first wait, so damage and width are fixed at the start of the cast. The
    // warning below uses the same stompArea and the same middle, and so matches the hitbox.
    const auto stompRuntimeSkill =
        Build({.name = "StompHeroes", .damage = SkillTotal(), .credit = SkillRecipe::ForSelf, .copyHitSound = true},
              Hitbox{stompArea, {.summon_at_type = SummonInfo::summon_at::PlayAreaCenter, .snap_ground = true}},
              Shove{3, 0.5f, KnuckbackDirectionType::OppositeFromCaster});
    co_await Delay(appearWaitTime);

    // Cleared before the physics callback is added, or the first steps would pull with the
    // strength left over from the last cast.
    pullFraction = 0;
    fight_manager::ins->AddOnPhysicsUpdate(this, &Inhale::PullCharcoals);
    // The pull on charcoals ends charcoalLoseVelocityBefore ahead of the full duration. With a
    // duration of 4 and the defaults, this phase takes 3 seconds and the one after the warning
    // 1.5, so the stomp comes 4.5 seconds after the pull began.
    co_await Over(Stat(durationField) - charcoalLoseVelocityBefore, [&](float fraction) {
      pullFraction = fraction;
      PullHeroes(pull, fraction);
    });
    // The callback goes first: a physics step after the velocities are cleared would otherwise set
    // the charcoals moving again.
    fight_manager::ins->RemoveOnPhysicsUpdate(this, &Inhale::PullCharcoals);
    for (const auto& charcoal : boss->GetCharcoals()) {
      if (auto* body = BodyOf(charcoal)) body->SetVelocity({0, 0});
    }
    Warn(Column(PlayArea().Center().x, stompArea), 2, Tie::Self);
    // Heroes are still drawn at the end value of their curve while the charcoals are left alone.
    co_await Over(charcoalLoseVelocityBefore + stompWaitTime, [&](float) { PullHeroes(pull, 1); });

    FinishSkill();
    ExplodeCharcoals(*boss);
    // Heroes are let go before the stomp is cast, so the pull doesn't work against its shove.
    pull.LetGo();
    boss->skill->CastRuntimeSkill(stompRuntimeSkill, nullptr);
  }

  // Answers null for an empty handle and for an actor without a physics body, so callers test the
  // result before using it.
  static IEnginePhysicsActor* BodyOf(const Use<fight_actor_animate>& charcoal) {
    return dynamic_cast<IEnginePhysicsActor*>(charcoal.Get());
  }

  void PullHeroes(Pull& pull, float fraction) const {
    const float speed = heroPullForceCurve.Evaluate(fraction) * heroPullMaxX;
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      const float way = Position().x - X(hero);
      // The speed fades within half a unit of the boss: 0.25 away gives half of it and 0 gives
      // none, so heroes settle instead of jerking from side to side.
      pull.Set(hero, speed * Side(way) * std::min(1.0f, 2 * std::abs(way)));
    }
  }

  // Runs on physics steps while Play runs on its own, and pullFraction is what passes the strength
  // from one to the other.
  void PullCharcoals(float) {
    if (CasterIs(Invalid | Frozen)) return;
    for (const auto& charcoal : Caster<Barbecue>()->GetCharcoals()) {
      IEnginePhysicsActor* body = BodyOf(charcoal);
      if (!body) continue;
      const Vec2 way = Position() - charcoal->Position();
      // The sideways distance in half widths of the play area: 2.5 units in an area 10 wide make
      // 0.5. Its sign is that of way.x, so adding it to the direction below tilts the pull towards
      // the horizontal, more so from farther out.
      const float aside = way.x / (PlayArea().width * 0.5f), far = std::abs(aside);
      const Vec2 strength{std::abs(charcoalForceXDecayCurve.Evaluate(far)) * charcoalPullForceX, charcoalPullForceY};
      Vec2 force = Direction(Direction(way) + Vec2(aside, 0)) * strength * pullFraction;
      // Near the boss a charcoal would overshoot and swing, so it loses a tenth of its velocity
      // per physics step and the force shrinks with the distance. At 0.2 a fifth of the force is
      // left.
      if (far <= 0.25f) {
        body->SetVelocity(body->GetVelocity() * 0.9f);
        force *= far;
      }
      body->AddForce(force);
      body->AddTorque(charcoalPullTorque);
    }
  }

  void ExplodeCharcoals(Barbecue& boss) const {
    for (const auto& charcoal : boss.GetCharcoals()) {
      // The push comes before the death, while the charcoal is still there to be pushed. One that
      // is already dead but still listed is pushed too, but isn't killed twice.
      if (auto* body = BodyOf(charcoal)) body->AddExplosionForce(200, Position());
      if (fight_actor::IsAlive(charcoal)) charcoal->Suicide();
    }
    boss.ResetCharcoalCount();
  }

  float appearWaitTime = 1;
  SkillStatField durationField, stompAreaField;
  float charcoalLoseVelocityBefore = 1, stompWaitTime = 0.5f;
  float charcoalPullForceX = 10, charcoalPullForceY = 5, charcoalPullTorque = 1, heroPullMaxX = 10;
  // The two curves are read along different axes: the first over distance in half widths, 0 at the
  // boss, and the second over the share of the pull time that has passed.
  Curve charcoalForceXDecayCurve, heroPullForceCurve;

  float pullFraction = 0;  // for the steps of the rigid bodies
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_002_auto_001);

// Only what is seen of it, on a clock of its own.
class fight_actorcomp_control_skill_monster_weapon_002_auto_001_vent : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, fxVentInhalePrefab, fxVentStompPrefab, appearTime, pullDurationField, stompTime,
         stompAfterDelay, disappearTime);

 private:
  Routine Play() override {
    StepAlways();
    // The middle of the floor, which is also where the stomp skill puts its hitbox and warning.
    MoveTo({PlayArea().Center().x, PlayArea().y, Position().z});
    KervoAnimationHelper& figure = *actor->animation_helper();
    Held inhale;
    // Freezing stops the figure and the effect, and there is no matching call for the thaw. The
    // steps below do that work by setting the time scale back to 1 whenever they run.
    FreezeWithCaster([&] {
      figure.setTimeScale(0);
      inhale.Stop();
    });
    const auto move = [&](float) { figure.setTimeScale(1); };
    figure.SetAnimation("Appear");
    co_await Over(appearTime, move);
    figure.SetAnimation("Inhale", {.loop = true});
    co_await Over(Stat(pullDurationField), [&](float) {
      figure.setTimeScale(1);
      // Tested on every step and not just started once, so the effect comes back after a freeze
      // has stopped it.
      if (!inhale) inhale = Fx(fxVentInhalePrefab, Position());
    });
    inhale.Stop();
    figure.SetAnimation("Stomp");
    co_await Over(stompTime, move);
    // The burst and the shake wait for stompTime, so they fall on the blow and not on the start of
    // the animation.
    Fx(fxVentStompPrefab, Position());
    Shake(1);
    co_await Over(stompAfterDelay, move);
    figure.SetAnimation("Disappear");
    co_await Over(disappearTime, move);
  }

  const Template *fxVentInhalePrefab = nullptr, *fxVentStompPrefab = nullptr;
  // Nothing ties these times to the other skill's. Started together, the blow is seen after
  // appearTime, the pull duration and stompTime, and it hits after appearWaitTime, durationField
  // and stompWaitTime, so the data has to keep the two sums in step.
  float appearTime = 1;
  SkillStatField pullDurationField;
  float stompTime = 1, stompAfterDelay = 1, disappearTime = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_002_auto_001_vent);

// It does nothing, and lasts as long as its template says.
SAME_SKILL(fight_actorcomp_control_skill_monster_weapon_002_auto_001_end, fight_actorcomp_control_skill);
