/*
 * Runs an object that the party guards, from the start of the fight to its fall. It plays its
 * awake status when the fight begins, and when it dies it draws the camera to itself and moves in
 * front of the other figures. Its health grows out of the monsters' figures rather than the
 * party's.
 */
#include "Scenes/fight/actors/DefendedObject.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"

namespace {

constexpr float kSeenHeight = 1.5f;  // the middle of a drill
constexpr int kBeforeAll = 5000;

}  // namespace

DESCRIBE(DefendedObject, fight_actor_animate_character_object);

void DefendedObject::Initialize(const Value& value) {
  fight_actor_animate_character_object::Initialize(value);
  // Removed first, so that a repeated setup leaves one subscription and not two.
  fight_manager::ins->onFightBegin.Remove(this, &DefendedObject::OnFightBegin);
  fight_manager::ins->onFightBegin.Add(this, &DefendedObject::OnFightBegin);
}

void DefendedObject::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character_object::OnActorDying(death_instigator);
  // Aims above its position: at a height of 2, the camera goes to 3.5.
  fight_manager::ins->stage->stage_camera->GoTo(Position() + Vec3(0, kSeenHeight, 0));
  StepForward();
}

// Whoever it fell to stands round it, and the party, too.
void DefendedObject::StepForward() {
  SortingLayerComponent* sorting = sortingLayerComponent();
  if (!sorting) return;
  sorting->sortingLayer = "Party";
  sorting->sortingLayerAllocMode = SortingLayerComponent::SortingLayerAllocMode::Fixed;
  sorting->sortingOrder = kBeforeAll;
  // Comes last, so that it finds the layer, the mode and the order already set.
  sorting->Refresh();
}

void DefendedObject::OnFightBegin() { control->PlayStatus(status::Awake); }

std::unique_ptr<fight_stat> DefendedObject::InitializeStat() {
  const FightData& fight = *fight_manager::ins->fightData;
  // Level, rank and multiplier are those of the monsters; both speeds below are zero, as it
  // neither walks nor strikes.
  const float health = data_character()->Get_hp(fight.monsterLv, fight.monsterRank(), fight.monsterAttackPowerMult());
  return std::make_unique<fight_stat_object>(
      *this, fight_stat_object::Levels(fight.monsterLv, fight.monsterLv, fight.monsterRank()),
      fight_stat_object::Numbers{.HP = health, .MoveSpeed = 0, .AttackSpeed = 0});
}

const Template* DefendedObject::LoadHealthbarPrefab() const {
  return Template::Load("prefabs/scenes/fight/healthbar/HeroHealthbar");
}
