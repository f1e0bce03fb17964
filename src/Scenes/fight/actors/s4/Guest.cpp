/*
 * Takes a boss through phases by way of a queue. ReserveNextPhase and the Enter methods only add a
 * change and prepare for it; currentPhase moves on when FinishPhaseSwap takes the front entry.
 * Until then its default skills are barred and its small eyes drop their targets. Maximum health
 * depends on the phase, so the order of steps matters wherever both are set. The soup area is a
 * shared actor reached through Get_Instance, and is cleared when the first phase or a finale is
 * reserved.
 */
#include "Scenes/fight/actors/s4/Guest.h"

#include "Data/Characters/Character.h"
#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/SkinParts.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"

DESCRIBE(fight_actor_animate_character_monster_s4_boss006, fight_actor_animate_character_monster_boss,
         finalPhaseHpEffectivenessField, animationController);

CAST_CONDITION(OfFirstBoss<GreatGuest>([](auto& guest) {
                 return !guest.phaseSwapReserved() && guest.currentPhase == GreatGuest::PHASE_01;
               }),
               "monster_s4_boss006_default_000");
CAST_CONDITION(OfFirstBoss<GreatGuest>([](auto& guest) {
                 // This attack also ends once the charge is ready, before any change of phase is
                 // reserved.
                 return !guest.phaseSwapReserved() && !guest.phase02ChargeReady &&
                        guest.currentPhase == GreatGuest::PHASE_02;
               }),
               "monster_s4_boss006_default_001");

// Its last stand has a health of its own, which no later level changes.
class fight_stat_monster_s4_boss006 : public fight_stat_monster {
 public:
  fight_stat_monster_s4_boss006(GreatGuest& boss, const data_character_element_monster& row)
      : fight_stat_monster(boss, row), boss(boss) {}

  float HPMax() const override {
    // Only the third phase has its own value; in the fourth the base class answers again.
    if (boss.currentPhase != GreatGuest::PHASE_03) return fight_stat_monster::HPMax();
    if (!phase3Hp) {
      phase3Hp = data_character_element::Get_hp_hardcoded(statinfo_lv->HPLv(), statinfo_lv->Rank(), AttackPowerMult(),
                                                          boss.finalPhaseHpEffectiveness());
    }
    return *phase3Hp;
  }

 private:
  GreatGuest& boss;
  mutable std::optional<float> phase3Hp;
};

std::unique_ptr<fight_stat> GreatGuest::InitializeStat() {
  return std::make_unique<fight_stat_monster_s4_boss006>(*this, *data_monster());
}

void GreatGuest::Initialize(const Value& value) {
  // First, since its health is that of its phase.
  phaseSwapInfos.clear();
  currentPhase = PHASE_01;
  phaseLoopCount = 0;
  phase02ChargeReady = phase02ChargeExploded = noMorePhaseSwap = false;
  canTap = true;
  fight_actor_animate_character_monster_boss::Initialize(value);
}

void GreatGuest::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster_boss::OnEnabled(initialized);
  if (!initialized) return;
  // In the order of the Eye values, which index this array.
  ikHandlers = {EyeIkHandler{{*this, "Target_05_A"}}, EyeIkHandler{{*this, "Target_05_B"}},
                EyeIkHandler{{*this, "Target_05_C"}}};
}

bool GreatGuest::IsInvalid() const {
  // A reserved fourth phase does not count here, since EnterPhase04 relies on an invincibility
  // effect instead.
  const bool isBetweenLives = nextReservedPhase() == PHASE_03 && currentPhase != PHASE_03;
  return isBetweenLives || fight_actor_animate_character_monster_boss::IsInvalid();
}

bool GreatGuest::IsInFinale() const {
  return nextReservedPhase() == PHASE_03 || nextReservedPhase() == PHASE_04 || currentPhase == PHASE_03 ||
         currentPhase == PHASE_04;
}

HPHandler::HealthDecrementInfo GreatGuest::DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                                       const HitOption& hit) {
  const HealthDecrementInfo info = DecrementHealth(amount, hit);
  if (hpNow() > 0) return info;
  // The blow that empties it only reserves the third phase. currentPhase stays as it is, so the
  // next line does not kill it for the same blow, and further blows before the swap are turned
  // away by noMorePhaseSwap.
  if (currentPhase == PHASE_01 || currentPhase == PHASE_02) EnterPhase03();
  if (currentPhase == PHASE_03) fight_manager::ins->MarkActorDying(this, damage_instigator);
  return info;
}

void GreatGuest::ReserveNextPhase(int nextPhase) {
  if (noMorePhaseSwap) return;
  phaseSwapInfos.push_back({nextPhase});
  // Each second phase must let off its own charge; with the old mark left standing, CanExitPhase02
  // would be true at once.
  if (nextPhase == PHASE_02) phase02ChargeExploded = false;
  if (nextPhase == PHASE_01) fight_actor_inanimate_s4_boss006DamageArea::Get_Instance()->Clear();
}

void GreatGuest::EnterPhase03() {
  if (noMorePhaseSwap) return;
  // Stays off until FinishPhaseSwap has refilled its health.
  canTap = false;
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
  BeginFinale(PHASE_03);
}

void GreatGuest::EnterPhase04() {
  if (noMorePhaseSwap) return;
  constexpr StatusEffectType kSafe = StatusEffectType::Invincible;
  // Put on when the phase is reserved, so that it already protects the boss while the change
  // waits.
  AddStatusEffect(this, this, kSafe, {kSafe, StatusEffectAccumulateType::Overwrite, 1000000}, true);
  BeginFinale(PHASE_04);
}

void GreatGuest::BeginFinale(int phase) {
  noMorePhaseSwap = true;
  fight_actor_inanimate_s4_boss006DamageArea::Get_Instance()->Clear();
  status_effect_handler->SetImmunity(StatusEffectType::Stun, StatusEffectHandler::INFINITE_IMMUNITY, true, false);
  // Added directly, since ReserveNextPhase refuses everything once noMorePhaseSwap is set.
  phaseSwapInfos.push_back({phase});
}

void GreatGuest::FinishPhaseSwap() {
  // A call with nothing reserved leaves phase and health as they are.
  if (phaseSwapInfos.empty()) return LogError("Phase Swap Info empty!!");
  currentPhase = phaseSwapInfos.front().nextPhase;
  if (currentPhase == PHASE_01) ++phaseLoopCount;
  // currentPhase is already the new one here, so the maximum that is read below belongs to it.
  if (currentPhase == PHASE_03 || currentPhase == PHASE_04) {
    // Set, not added: after a huge blow the difference would round away.
    hpHandler->hp_now = hpHandler->hp_max();
    canTap = true;
  }
  // Removed last, so phaseSwapReserved holds until phase and health are in place.
  phaseSwapInfos.erase(phaseSwapInfos.begin());
}

void GreatGuest::FinishPhase02Charge() {
  phase02ChargeReady = false;
  phase02ChargeExploded = true;
}

void GreatGuest::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  for (EyeIkHandler& eye : ikHandlers) eye.UpdateIK(*this);
}

void GreatGuest::SetEyeSeeTarget(Eye eye, Vec3 targetPos) {
  ikHandlers[eye].targetActor = {};
  ikHandlers[eye].targetSeePos = targetPos;
}

void GreatGuest::SetEyeTarget(Eye eye, fight_actor_animate* targetActor) {
  ikHandlers[eye].targetActor = targetActor;
  // UpdateIK prefers a place to an actor, so a place left here would hide the new target.
  ikHandlers[eye].targetSeePos.reset();
}

Vec3 GreatGuest::EyePosition(std::string_view slot) const {
  const Node* eye = skinManager()->GetSlotObject(slot);
  // A skin without that slot gives the boss's own position.
  return eye ? eye->WorldPosition() : Position();
}

void GreatGuest::EyeIkHandler::UpdateIK(const GreatGuest& root) {
  // Runs in each update, so a target set while a change is waiting is dropped again.
  if (root.phaseSwapReserved()) {
    targetActor = {};
    targetSeePos.reset();
  }
  // From here on the bone is left alone, not even eased home.
  if (root.IsInFinale() || root.IsInvalid()) return;
  // With neither kind of target the empty actor counts as gone, and the eye eases home.
  targetSeePos ? ikBone.Follow(*targetSeePos) : ikBone.Follow(targetActor);
}

REGISTER_CLASS(fight_actor_inanimate_s4_boss006DamageArea);
void fight_actor_inanimate_s4_boss006DamageArea::Describe(Class<fight_actor_inanimate_s4_boss006DamageArea>& c) {
  c.Base<CoveredGround>();
  c.Field("damageAreaFxPrefab", &fight_actor_inanimate_s4_boss006DamageArea::areaFxPrefab);
}

fight_actor_inanimate_s4_boss006DamageArea* fight_actor_inanimate_s4_boss006DamageArea::Get_Instance() {
  return OncePerFight(S4Boss006DamageAreaActorKey, "object_s4_boss006DamageArea");
}

void fight_actor_inanimate_s4_boss006DamageArea::Initialize(const Value& value) {
  CoveredGround::Initialize(value);
  // Stored under the key that Get_Instance uses, before the area's skill is cast.
  fight_manager::ins->globalVar->Set(S4Boss006DamageAreaActorKey, this);
  skill->CastSkill(skill->GetSkill("object_s4_boss006DamageArea_default_000"), nullptr, true);
}
