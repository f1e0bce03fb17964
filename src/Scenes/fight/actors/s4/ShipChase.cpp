/*
 * Runs the chase as three phases, each with its own monster to strike, while one ship shows what
 * happens. The controller puts itself into a fight variable, spawns the ship and starts phase 1;
 * the monsters come through SpawnPhaseTargetMonster. A dying monster looks the controller up and
 * starts the next phase or, in the third, reports the win. Outside the last phase time runs while
 * a monster is there, and when it is up the monster turns invalid and invincible and the escape is
 * played once.
 */
#include "Scenes/fight/actors/s4/ShipChase.h"

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/s4/Ship.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/kit/Field.h"

using SeaChase = fight_actor_inanimate_s4_005stagecontrol;
using PhaseMonster = fight_actor_animate_character_monster_s4_boss005PhaseMonster;

namespace {

const FightVar<Use<SeaChase>> S4_005StageControlKey{"S4_005StageControl"};

}  // namespace

DESCRIBE(fight_actor_inanimate_s4_005stagecontrol, fight_actor_inanimate_character_object, phase1TimeField,
         phase2TimeField, phase3TimeField);

SeaChase* SeaChase::Get_Instance() { return OncePerFight(S4_005StageControlKey, "object_s4_005stagecontrol"); }

// Only reads the variable and creates nothing, so it can return null; the monsters below check for
// that.
SeaChase* SeaChase::IfThere() { return fight_manager::ins->globalVar->Get(S4_005StageControlKey).Get(); }

void SeaChase::Initialize(const Value& value) {
  fight_manager& fight = *fight_manager::ins;
  timeoutAnimPlayed = phaseMonsterCame = false;
  currentPhaseMonster = {};
  // Set before the ship is spawned, so that code run by the spawning can already find the
  // controller through IfThere.
  fight.globalVar->Set(S4_005StageControlKey, this);
  boss005 = dynamic_cast<fight_actor_inanimate_monster_s4_boss005*>(fight.actors->SpawnObject(
      "object_s4_boss005", InitializeData(this), fight.GetPlayAreaPosOfPivot(KervoPivot::Center)));
  fight_actor_inanimate_character_object::Initialize(value);
  EnterPhase(1);
}

void SeaChase::EnterPhase(int phase) {
  currentPhase = phase;
  // Each phase starts its clock at zero. currentPhaseMonster is left alone, so until the next
  // spawn it still refers to the monster of the phase before.
  currentPhaseTimeCounter = 0;
  currentPhaseTime = GetPhaseTime(phase);
  if (phase == 2) {
    if (boss005) boss005->animationController->OnPhase01Cleared();
    control->PlayStatus(status::Phase01Cleared);
  } else if (phase == 3) {
    if (boss005) boss005->animationController->OnPhase02Cleared();
    control->PlayStatus(status::Phase02Cleared);
  }
  const fight_stage* stage = fight_manager::ins->stage;
  if (stage->bgAnimator) stage->bgAnimator->SetNumber("Phase", static_cast<float>(phase));
}

void SeaChase::SpawnPhaseTargetMonster(int phase) {
  const std::string id = Concat("monster_s4_boss005Phase", phase);
  const auto* row = dynamic_cast<const data_character_element_monster*>(data::character().Find(id));
  if (!row) return LogError("Phase monster with data key ", id, " NOT exists!!!");
  fight_manager& fight = *fight_manager::ins;
  fight_actor_animate* spawned = fight.actors->SpawnMonster(
      row->prefab_character_fight(), this, fight.GetPlayAreaPosOfPivot(KervoPivot::Bottom), MonsterLayer::Stage, false);
  currentPhaseMonster = spawned ? spawned->AsMonster() : nullptr;
  // Without a spawned monster this is false, and GetCurrentPhaseMonsterHpRate reports full health
  // rather than a defeated monster.
  phaseMonsterCame = spawned != nullptr;
}

void SeaChase::NotifyFightWin() {
  if (boss005) boss005->control->PlayStatus(status::Dying);
  fight_manager::ins->referee->NotifyPatternClearedManual();
}

void SeaChase::BossRanAway() { fight_manager::ins->referee->NotifyBossRanAway(); }

float SeaChase::GetPhaseTime(int phase) const {
  const RankInfoField& field = phase == 1 ? phase1TimeField : phase == 2 ? phase2TimeField : phase3TimeField;
  return field.GetValue(this);
}

float SeaChase::currentPhaseTimeRate() const {
  // 15 of 60 gives 0.25. The last phase and a phase without a time limit give 0, so neither can
  // time out. The rate may pass 1, so ask for >= 1, not for equality.
  return currentPhaseTime > 0 && currentPhase != kLastPhase ? currentPhaseTimeCounter / currentPhaseTime : 0;
}

float SeaChase::GetCurrentPhaseMonsterHpRate() const {
  if (!phaseMonsterCame) return 1;
  const fight_actor_animate* monster = currentPhaseMonster;
  // Running out of time also makes the monster invalid. Without this exception its health would
  // drop to 0 as if it were beaten; with it, 300 of 1200 still shows 0.25.
  const bool isOutOfReach = currentPhaseTimeRate() >= 1;
  if (!monster || (IsInvalid(monster) && !isOutOfReach)) return 0;
  return monster->hpNow() / monster->hpHandler->hp_max();
}

void SeaChase::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  // The limit is tested before the clock moves on, so the escape starts one update after the limit
  // is reached. The exchange runs only when time is up and lets this through once until the next
  // Initialize.
  if (currentPhaseTimeRate() >= 1 && !std::exchange(timeoutAnimPlayed, true)) LetTheShipEscape();
  if (currentPhaseMonsterExists() && currentPhase != kLastPhase) currentPhaseTimeCounter += Step();
}

void SeaChase::LetTheShipEscape() {
  if (currentPhaseMonster) {
    // Taps are shut off before the current one is wrapped up, so that the monster is not open to a
    // new tap afterwards.
    currentPhaseMonster->canTap = false;
    fight_manager::ins->input->heroActionInfoHolder->WrapupTappedCharacter(currentPhaseMonster);
  }
  control->PlayStatus(status::FightFail_Timeout);
}

DESCRIBE(fight_actor_animate_character_monster_s4_boss005PhaseMonster, fight_actor_animate_character_monster);

void PhaseMonster::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  canTap = true;
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Taunt});
}

bool PhaseMonster::IsInvalid() const {
  const SeaChase* chase = SeaChase::IfThere();
  return (chase && chase->currentPhaseTimeRate() >= 1) || fight_actor_animate_character_monster::IsInvalid();
}

// Not by a status effect, which one that is out of reach would refuse: what already burns it must not sink the ship.
bool PhaseMonster::isInvincible() const {
  const SeaChase* chase = SeaChase::IfThere();
  return (chase && chase->currentPhaseTimeRate() >= 1) || fight_actor_animate_character_monster::isInvincible();
}

void PhaseMonster::OnTapped() {
  fight_actor_animate_character_monster::OnTapped();
  const SeaChase* chase = SeaChase::IfThere();
  // The tap lands on the monster, but the mark is shown on the ship.
  if (chase && chase->boss005) chase->boss005->ShowAsTarget(true);
}

void PhaseMonster::OnReleaseTapped() {
  fight_actor_animate_character_monster::OnReleaseTapped();
  const SeaChase* chase = SeaChase::IfThere();
  if (chase && chase->boss005) chase->boss005->ShowAsTarget(false);
}

// The first course: every blow is seen on the ship.
class fight_actor_animate_character_monster_s4_boss005Phase1 : public PhaseMonster {
 public:
  FIELDS(PhaseMonster);

  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override {
    const SeaChase* chase = SeaChase::IfThere();
    // The glow comes before the hit is worked out, so it shows whatever result the base returns.
    if (chase && chase->boss005) chase->boss005->PlayOnHitGlow();
    return PhaseMonster::OnHit(subaction_from, damageCauser, hitOption);
  }

  void OnActorDying(fight_actor* death_instigator) override {
    PhaseMonster::OnActorDying(death_instigator);
    // The base deals with the death first; the phase then changes within the same call.
    if (SeaChase* chase = SeaChase::IfThere()) chase->EnterPhase(2);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s4_boss005Phase1);

class fight_actor_animate_character_monster_s4_boss005Phase2 : public PhaseMonster {
 public:
  FIELDS(PhaseMonster);

  void OnActorDying(fight_actor* death_instigator) override {
    PhaseMonster::OnActorDying(death_instigator);
    if (SeaChase* chase = SeaChase::IfThere()) chase->EnterPhase(3);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s4_boss005Phase2);

class fight_actor_animate_character_monster_s4_boss005Phase3 : public PhaseMonster {
 public:
  FIELDS(PhaseMonster);

  void OnActorDying(fight_actor* death_instigator) override {
    PhaseMonster::OnActorDying(death_instigator);
    // The third death starts no further phase: it gives the ship its dying status and tells the
    // referee that the pattern is cleared.
    if (SeaChase* chase = SeaChase::IfThere()) chase->NotifyFightWin();
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s4_boss005Phase3);
