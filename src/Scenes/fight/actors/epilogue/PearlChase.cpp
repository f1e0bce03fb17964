/*
 * Runs a chase that is won by picking up enough pearls before the time is up. The spawner brings
 * in runaways at a set interval and keeps the two counts that decide the fight. A runaway notes
 * while dying whether somebody else beat it, and DropPearl leaves a pickup where it stands. A
 * pickup touched by a hero finds the spawner through Get_Instance, reports itself there and
 * switches itself off.
 */
#include "Scenes/fight/actors/epilogue/PearlChase.h"

#include <algorithm>

#include "Data/Skills/SkillRecords.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/kit/Locals.h"
#include "Scenes/fight/stages/epilogue/PearlChase.h"

using PearlHunt = fight_actor_inanimate_epilogue_pearlSpawner;
using RunawayPearl = fight_actor_animate_character_monster_epilogue_pearl;
using LostPearl = fight_actor_inanimate_epilogue_pearlpickup;

namespace {

const FightVar<Use<PearlHunt>> Epilogue_PearlSpawnerKey{"Epilogue_PearlSpawner"};

}  // namespace

DESCRIBE(fight_actor_inanimate_epilogue_pearlSpawner, fight_actor_inanimate_character_object, pearlSpawnRangeField,
         pearlSpawnTermField, pearlPickupCountObjectiveField, timeLimitField);

PearlHunt* PearlHunt::Get_Instance() { return OncePerFight(Epilogue_PearlSpawnerKey, "object_epilogue_pearlSpawner"); }

void PearlHunt::Initialize(const Value& value) {
  fight_manager::ins->globalVar->Set(Epilogue_PearlSpawnerKey, this);
  fight_actor_inanimate_character_object::Initialize(value);
  // Starts at a full term, not at zero, so the first pearl does not wait for a whole term. With a
  // term of 2 the first update finds 2 > 2 false and adds its step, and the second one spawns.
  spawnTermCount = pearlSpawnTerm();
  currentPearlPickupCount = 0;
  currentTimeCount = 0;
}

void PearlHunt::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  fight_manager_referee& referee = *fight_manager::ins->referee;
  // Asked before the clock, so the last pearl still wins in the frame in which the time runs out.
  if (pearlPickupCountObjective() <= static_cast<float>(currentPearlPickupCount)) {
    return referee.NotifyPatternClearedManual();
  }
  if (currentTimeCount >= timeLimit()) return referee.NotifyFightFailed();

  const float term = pearlSpawnTerm();
  // Catches up when a frame is longer than the term: a count of 1.2 with a term of 0.5 spawns at
  // 1.2 and at 0.7, and carries 0.2 over.
  while (spawnTermCount > term) {
    SpawnPearl();
    spawnTermCount -= term;
    // A term of zero or less would never bring the count down, so the loop must end after one
    // pearl in a frame.
    if (term <= 0) break;
  }
  spawnTermCount += Step();
  currentTimeCount += Step();
}

void PearlHunt::SpawnPearl() {
  // The range is the full width around the middle: 10 around a middle of 2 gives places from -3 to
  // 7.
  const float middle = PlayArea().Center().x, reach = pearlSpawnRange() / 2;
  fight_manager::ins->actors->SpawnMonster("monster_epilogue_pearl", this,
                                           Ground(engine::Random::Range(middle - reach, middle + reach)),
                                           MonsterLayer::Minion_Small);
}

DESCRIBE(fight_actor_animate_character_monster_epilogue_pearl, fight_actor_animate_character_monster, peralPickupPrefab,
         pickupAliveTimeField);

void RunawayPearl::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
  dropPearlOnDead = false;
}

void RunawayPearl::OnActorDying(fight_actor* death_instigator) {
  // Set before the base handles the death, so that whatever runs in there can already read it. A
  // null instigator counts as somebody else.
  dropPearlOnDead = death_instigator != this;
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
}

float RunawayPearl::WayOffTheFloor() const {
  const Rect area = PlayArea();
  // One of the first two is positive only beyond its own edge. On a floor from -10 to 10, a pearl
  // at 13 gives -23 and 3, so the answer is 3.
  return std::max({area.x - Position().x, Position().x - area.XMax(), 0.0f});
}

bool RunawayPearl::IsInvalid() const {
  return WayOffTheFloor() > 0 || fight_actor_animate_character_monster::IsInvalid();
}

void RunawayPearl::Update_Playing() {
  constexpr float kGone = 8;
  fight_actor_animate_character_monster::Update_Playing();
  if (IsInvalid() && healthbar && healthbar->IsActiveAndEnabled()) healthbar->HideHealthbar();
  // Between the edge and this distance the pearl is still alive, but invalid and without its
  // healthbar.
  if (WayOffTheFloor() > kGone) Suicide();
}

void RunawayPearl::DropPearl() {
  fight_manager::ins->actors->SpawnObject(
      peralPickupPrefab,
      std::make_shared<LostPearl::InitData>(this, nullptr, false, pickupAliveTimeField.GetValue(this)), Position());
}

DESCRIBE(fight_actor_inanimate_epilogue_pearlpickup, fight_actor_inanimate_impl, OPTIONAL(pickupFxPrefab),
         dyingFxPrefab, OPTIONAL(pickupSfx));

void LostPearl::Initialize(const Value& value) {
  constexpr float kDefaultSeconds = 3;
  fight_actor_inanimate_impl::Initialize(value);
  blinked = false;
  pickupAliveTimeCounter = 0;
  // Data of another kind, or none, leaves this null. The default of 3 seconds equals the warning
  // time in TryBlink, so such a pickup raises its alarm in its first update.
  const auto given = value.AsShared<const InitData>();
  if (!given) LogWarning("PickupAliveTime not set, initializing to default value(3)");
  pickupAliveTime = given ? given->pickupAliveTime : kDefaultSeconds;
}

void LostPearl::OnEnabled(bool initialized) {
  fight_actor_inanimate_impl::OnEnabled(initialized);
  if (initialized) animation_helper()->SetAnimation("Dead", {.loop = true});
}

void LostPearl::Update_Playing() {
  fight_actor_inanimate_impl::Update_Playing();
  TryBlink();
  // Comes before the touch test: a hero who arrives in the frame of the expiry gets nothing.
  if (pickupAliveTimeCounter >= pickupAliveTime) {
    Fx(dyingFxPrefab, Position());
    return GetNode().SetActive(false);
  }
  for (const fight_actor_animate* hero : MainHeroesAlive()) {
    // Returns at the first hero, so a pearl touched by two in one frame counts once.
    if (colliderholder->moveCollision()->CheckCollision(&HurtShape(hero))) return PickUp(*hero);
  }
  pickupAliveTimeCounter += Step();
}

void LostPearl::TryBlink() {
  constexpr float kWarnsFor = 3;
  // A pickup that lasts 10 seconds starts its alarm at 7. The flag keeps the animation from being
  // set again in the frames after that.
  if (blinked || pickupAliveTime - pickupAliveTimeCounter > kWarnsFor) return;
  blinked = true;
  animation_helper()->SetAnimation("Alarm");
}

void LostPearl::PickUp(const fight_actor_animate& hero) {
  Fx(pickupFxPrefab, SlotPosition(&hero, SlotType::Slot_Body));
  Sfx(pickupSfx);
  if (PearlHunt* hunt = PearlHunt::Get_Instance()) hunt->OnPearlPickupObtained();
  // On another stage the cast gives null, and the pearl is counted without telling the stage.
  if (const auto* beach = dynamic_cast<const fight_stage_epilogue_sub_003*>(fight_manager::ins->stage.Get())) {
    beach->OnPearlPickedUp(Position());
  }
  GetNode().SetActive(false);
}
