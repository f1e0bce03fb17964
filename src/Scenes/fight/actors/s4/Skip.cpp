/*
 * Drives a boss who rides in a boat, and the small monsters around him that die by a count of
 * hits. The animation controller plays the boat's parts on tracks of their own, and the rider on a
 * separate skeleton that it advances itself. The boss keeps a bone turned towards a target, which
 * others set and clear. A small monster adds up a number from each skill that strikes it and ends
 * itself once the total is reached; its healthbar reads that count instead of health.
 */
#include "Scenes/fight/actors/s4/Skip.h"

#include <algorithm>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

using BoatAnimations = fight_actorcomp_optional_s4_boss004AnimationController;
using CaptainSkip = fight_actor_animate_character_monster_s4_boss004;
using DishDodger = fight_actor_animate_character_monster_s4_boss004Minion;

DESCRIBE(fight_actorcomp_optional_s4_boss004AnimationController, ShipTracks);

// The rider is looked up anew each time, through the skin's "crew" slot. Where a link of that
// chain is absent he stays null, and the boat plays without him. This has to precede PlaySleep,
// which already gives him a pose.
void BoatAnimations::OnEnabled() {
  const Node* deck = actor->skinManager() ? actor->skinManager()->GetSlotObject("crew") : nullptr;
  const Node* rider = deck ? deck->FindChild("rider") : nullptr;
  cevicheAnimator = rider ? rider->Get<engine::Skeleton>() : nullptr;
  PlaySleep();
}

void BoatAnimations::PlaySleep() {
  Play({Lying(Blend_00, "Blend_00_Swimming_02"), Lying(Blend_01, "Blend_01_Sleep"),
        Lying(Blend_01_Turret, "Blend_01_Turret_Sleep")});
  PlayUpperDecksSleep();
  if (cevicheAnimator) cevicheAnimator->Play("Idle_Fight", true);
}

void BoatAnimations::PlayAwake() {
  Play(
      {{.track = Blend_01, .animation = "Blend_01_Awake", .loop = true, .then = "Blend_01_Normal"},
       {.track = Blend_01_Turret, .animation = "Blend_01_Turret_Awake", .loop = true, .then = "Blend_01_Turret_Idle"}});
  PlayRider("Awake", "Idle_Fight");
}

void BoatAnimations::PlayDefaultAttack() {
  Play({{.track = Blend_01_Turret,
         .animation = "Blend_01_Turret_Attack",
         .clear = true,
         .then = "Blend_01_Turret_Idle"}});
}

void BoatAnimations::PlayMissileShot() {
  Play({{.track = Blend_01_Missile, .animation = "Blend_01_Missile_Shot", .clear = true}});
  PlayRider("Skill_02", "Idle_Fight");
}

void BoatAnimations::PlayBombSpawn() { PlayRider("Skill_01", "Idle_Fight"); }

void BoatAnimations::PlayDying() {
  Play({{.track = Blend_Main, .animation = "Destroying", .then = "Dead"},
        {.track = Blend_00, .animation = "Blend_00_Dying", .then = "Blend_00_Dead"},
        {.track = Blend_01, .animation = "Blend_01_Destroying", .then = "Blend_01_Destroyed"},
        {.track = Blend_01_Turret, .animation = "Blend_01_Turret_Destroying", .then = "Blend_01_Turret_Destroyed"}});
  PlayRider("Dying", "Dead");
}

// The gesture runs once and the queued one loops after it, so he does not stop dead at its end.
void BoatAnimations::PlayRider(std::string_view animation, std::string_view then) {
  if (!cevicheAnimator) return;
  cevicheAnimator->Play(animation, false);
  cevicheAnimator->Queue(then, true);
}

// The update before the start, the one in play and the one after the fight all come here, so the
// rider moves in each of them.
void BoatAnimations::AdvanceRider() {
  if (cevicheAnimator) cevicheAnimator->Advance(Step());
}

DESCRIBE(fight_actor_animate_character_monster_s4_boss004, fight_actor_animate_character_monster_boss,
         animationController);

void CaptainSkip::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun});
  // Drops a target left from an earlier use, or the gun would turn after it at once.
  ikFollowTarget = {};
}

void CaptainSkip::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster_boss::OnEnabled(initialized);
  if (initialized) ikTarget = AimedBone(*this, "Target_01_A");
}

void CaptainSkip::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  // Update_FightDone does the same, so the aim does not freeze when the fight is over.
  ikTarget.Follow(ikFollowTarget);
}

void CaptainSkip::Update_FightDone() {
  fight_actor_animate_character_monster_boss::Update_FightDone();
  ikTarget.Follow(ikFollowTarget);
}

// Without `resetImmediate` only the target is dropped, and the bone is left to what the next
// Follow does with an empty one.
void CaptainSkip::StopFollowIKTarget(bool resetImmediate) {
  if (resetImmediate) ikTarget.Reset();
  ikFollowTarget = {};
}

DESCRIBE(fight_actor_animate_character_monster_s4_boss004Bomb, PhysicsBomb);

DESCRIBE(fight_actor_animate_character_monster_s4_boss004Minion, fight_actor_animate_character_monster,
         hitCountTotalField);

void DishDodger::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  hitCountCurrent = 0;
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Taunt});
  // Faces the middle of the field: at x = 3 with the centre at 0, Side gets -3.
  skinManager()->SetDirection(Side(PlayArea().Center().x - Position().x));
}

// Answers EMPTY in every case, since the blow is counted here and not dealt as damage. The worth
// of a hit comes from the skill's last snapshot; without one it is 0.
HitResult DishDodger::OnHit(fight_skill_subaction* subaction_from, fight_actor*, const HitOption&) {
  if (isDead || !Playing()) return HitResult::EMPTY;
  const fight_skill::snapshot* taken = subaction_from->skill()->GetLastTakenSnapshot();
  const int damage = taken ? static_cast<int>(taken->skillStat().Get("minionDamage")) : 0;
  if (skin_prefab* skin = skinManager()->skin_prefab()) skin->glow.Fight_OnHit();
  // Capped, so that the share left cannot fall below 0: with 4 of 5 counted, a hit worth 3 gives
  // 5, not 7.
  hitCountCurrent = std::min(hitCountCurrent + damage, hitCountTotal());
  // The test on `damage` keeps a worthless hit from killing where the total is 0.
  if (damage > 0 && hitCountCurrent >= hitCountTotal()) Die();
  return HitResult::EMPTY;
}

// The fight manager gets this actor in both places; whoever struck is not passed on.
void DishDodger::Die() {
  control->PlayStatus(status::Dying);
  fight_manager::ins->MarkActorDying(this, this);
}

float DishDodger::ShareOfHitsLeft() const {
  const int total = hitCountTotal();
  // With 2 of 5 counted this is 3 / 5 = 0.6. The casts are needed, as whole numbers would give 0
  // after the first hit.
  return total > 0 ? static_cast<float>(total - hitCountCurrent) / static_cast<float>(total) : 0;
}

// How many more hits a dish dodger takes.
class fight_healthbar_monster_s4_boss004Minion : public fight_healthbar {
 public:
  FIELDS(fight_healthbar);

  float health_percentage() const override {
    const auto* minion = dynamic_cast<const DishDodger*>(actor);
    return minion ? minion->ShareOfHitsLeft() : 0;
  }
};
REGISTER_CLASS(fight_healthbar_monster_s4_boss004Minion);
