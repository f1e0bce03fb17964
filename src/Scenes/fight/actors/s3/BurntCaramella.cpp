/*
 * Runs a boss whose choice of attack hangs on a count of small orbs, kept in her own variables and
 * set back to 0 whenever a big orb is initialized. Small orbs enter a list shared by the whole
 * fight when they are initialized and leave it when they are disabled. As the boss dies, she goes
 * through that list and sends the orbs to their own death. When her dying animation is over, a
 * separate figure appears, which she then advances herself.
 */
#include "Scenes/fight/actors/s3/BurntCaramella.h"

#include "Engine/Animation/Skeleton.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"

using BurntCaramella = fight_actor_animate_character_monster_s3_bossCaramelBerserker;
using SmallCaramelOrb = fight_actor_inanimate_s3_caramelOrbSmall;
using BigCaramelOrb = fight_actor_inanimate_s3_caramelOrbBig;

DESCRIBE(fight_actor_animate_character_monster_s3_bossCaramelBerserker, TiringBoss, normalCaramelSkeleton);
DESCRIBE(fight_actor_inanimate_s3_caramelOrbSmall, fight_actor_inanimate_character_object);
DESCRIBE(fight_actor_inanimate_s3_caramelOrbBig, fight_actor_inanimate_character_object);

// This condition and the next split the count without gap or overlap: 0 or 1 allows auto_000, 2 or
// more allows auto_001.
CAST_CONDITION(OfAnybody([](fight_actor& boss) {
                 return boss.actor_variables.Get(BurntCaramella::KEY_SMALL_ORB_COUNT) < 2;
               }),
               "monster_s3_bossCaramelBerserker_auto_000");
CAST_CONDITION(OfAnybody([](fight_actor& boss) {
                 return boss.actor_variables.Get(BurntCaramella::KEY_SMALL_ORB_COUNT) > 1;
               }),
               "monster_s3_bossCaramelBerserker_auto_001");
// The small orbs hold their fire while the boss is exhausted.
CAST_CONDITION(OfFirstBoss<BurntCaramella>([](auto& boss) { return !boss.isExhausted; }),
               "object_s3_caramelOrbSmall_auto_000");

void BurntCaramella::Initialize(const Value& value) {
  TiringBoss::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Entangle});
  // Hidden until OnCaramelDyingFinished shows it, and not advanced by OnUpdate before then.
  normalCaramelSkeleton->GetNode().SetActive(false);
  animation_helper()->AddAnimationCompleteEvent(this, &BurntCaramella::OnCaramelDyingFinished);
}

// That figure is outside the skin, and must stop with a pause like everybody else.
void BurntCaramella::OnUpdate() {
  TiringBoss::OnUpdate();
  if (normalCaramelSkeleton->GetNode().IsActive())
    normalCaramelSkeleton->Advance(fight_manager::ins->fight_deltaTime());
}

void BurntCaramella::OnCaramelDyingFinished(const std::string& anim_name) {
  if (anim_name == "Dying") normalCaramelSkeleton->GetNode().SetActive(true);
}

void BurntCaramella::OnActorDying(fight_actor* death_instigator) {
  // She may die before any small orb has made the list. Without this test DeactivateSmallOrbs
  // would log an error for a quite ordinary death.
  if (fight_manager::ins->globalVar->ContainsKey(SmallCaramelOrb::KEY_GLOBAL_ORBS_LIST)) DeactivateSmallOrbs();
  TiringBoss::OnActorDying(death_instigator);
}

void BurntCaramella::DeactivateSmallOrbs() {
  actor_variables.Set(KEY_SMALL_ORB_COUNT, 0);
  if (!fight_manager::ins->globalVar->ContainsKey(SmallCaramelOrb::KEY_GLOBAL_ORBS_LIST)) {
    return LogError("Something wrong, orb list null!!");
  }
  // A copy: each of them leaves the list.
  const auto orbs = fight_manager::ins->globalVar->Get(SmallCaramelOrb::KEY_GLOBAL_ORBS_LIST);
  for (const auto& orb : orbs) {
    // Entries can be empty, so each is tested first. Orbs in Merging are left to finish what they
    // have begun.
    if (orb && !orb->control->Is(status::Merging)) orb->control->PlayStatus(status::Dying);
  }
}

void SmallCaramelOrb::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  // Without InitData in the value, targetPos keeps what it held before.
  if (const auto data = value.AsShared<const InitData>()) targetPos = data->targetPos;
  RegisterToGlobalList();
}

void SmallCaramelOrb::RegisterToGlobalList() {
  fight_manager::ins->globalVar->Edit(KEY_GLOBAL_ORBS_LIST).emplace_back(this);
}

void SmallCaramelOrb::UnregisterFromGlobalList() {
  if (!fight_manager::ins->globalVar->ContainsKey(KEY_GLOBAL_ORBS_LIST)) return;
  // Sweeps out entries whose orb is gone along with this one.
  std::erase_if(fight_manager::ins->globalVar->Edit(KEY_GLOBAL_ORBS_LIST),
                [this](const Use<fight_actor>& orb) { return !orb || orb.Get() == this; });
}

// However it goes: the next one from the pool may be the same copy.
void SmallCaramelOrb::OnDisabled(bool initialized) {
  fight_actor_inanimate_character_object::OnDisabled(initialized);
  // An orb can be disabled when the fight manager no longer exists, and then there is no list to
  // leave.
  if (fight_manager::ins) UnregisterFromGlobalList();
}

void BigCaramelOrb::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  actor_variables.Set(KEY_BOOL_DEACTIVATE, false);
  // The count belongs to the first boss; without one the orb still comes up, and nothing is reset.
  if (fight_actor* boss = fight_manager::ins->actors->Get_firstBoss()) {
    boss->actor_variables.Set(BurntCaramella::KEY_SMALL_ORB_COUNT, 0);
  }
}
