/*
 * Drives the actors of a fight in which one ship is defended against another. The defended ship
 * counts blasts and dies when the total is reached. Pirates and cannonballs each own a
 * FromPirateShip, which holds the figure at the enemy ship through a skeleton constraint and then
 * eases it over to its own animation. They make it in OnEnabled and step it at the start of
 * OnUpdate, before the base can end their use of the frame.
 */
#include "Scenes/fight/actors/epilogue/ShipDefence.h"

#include <algorithm>

#include "Data/Skills/SkillRecords.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/stages/epilogue/ShipDefence.h"

using PartysShip = fight_actor_animate_character_object_ship;
using OverfullPirate = fight_actor_animate_character_monster_epilogue_pirateSelfDestruct;
using PiratesCannonball = fight_actor_inanimate_epiloguesub_cannonball;

namespace {

const FightVar<Use<PartysShip>> Epilogue_Ship{"Epilogue_Sub_Ship"};

}  // namespace

FromPirateShip::FromPirateShip(const fight_actor& actor, const Template* trailFxPrefab) : actor(&actor) {
  const auto* stage = dynamic_cast<const fight_stage_epiloguesub_shipdefence*>(fight_manager::ins->stage.Get());
  // Looked up only on the ship defence stage. Place casts the stage without asking again and
  // relies on this: a set shipBone means that the stage is the right one.
  if (stage) shipBone = actor.animation_helper()->GetTransformConstraintObject("Pivot_Ship");
  // Placed at once, so the figure does not show at its landing place before the first Step.
  Place();
  Node* body = actor.GetSlot(SlotType::Slot_Body);
  if (body) trail = Fx(trailFxPrefab, body->WorldPosition(), {.follow = body});
}

void FromPirateShip::Step() {
  constexpr float kLands = 1.8f;
  // The qualifier is needed: a plain Step() would name this method and not the frame's time step.
  seconds += ::Step();
  Place();
  if (seconds >= kLands) trail.Stop();
}

void FromPirateShip::Place() {
  constexpr float kLeaves = 0.25f, kIsClear = 1.5f;
  if (!shipBone) return;
  const auto& stage = static_cast<const fight_stage_epiloguesub_shipdefence&>(*fight_manager::ins->stage);
  const Vec3 ship = OnPlayPlane(stage.pirateShipAnimator->GetNode().WorldPosition());
  // Worked out anew in each step, because the target lies in the space of the figure's skin and
  // both the ship and the figure may move.
  shipBone->target->SetPosition(actor->WorldPosToBonePos(ship));
  const float way = engine::Clamp01((seconds - kLeaves) / (kIsClear - kLeaves));
  // Smoothstep from 1 to 0. Up to 0.25 seconds the constraint holds fully; at 0.875 way is 0.5 and
  // so is the mix; from 1.5 on it is 0.
  shipBone->mix = 1 - way * way * (3 - 2 * way);
  if (way < 1) return;
  // Let go once the mix is 0. Clearing the pointer makes later steps return early, so that they
  // only time the trail.
  shipBone->target->Release();
  shipBone = nullptr;
}

DESCRIBE(fight_actor_animate_character_object_ship, DefendedObject, hitCountTotalField);

PartysShip* PartysShip::Get_Instance() { return fight_manager::ins->globalVar->Get(Epilogue_Ship).Get(); }

void PartysShip::Initialize(const Value& value) {
  DefendedObject::Initialize(value);
  hitCountCurrent = 0;
  fight_manager::ins->globalVar->Set(Epilogue_Ship, this);
}

// Each way out returns EMPTY, so the caller gets no damage result even for a blast that counted.
HitResult PartysShip::OnHit(fight_skill_subaction* subaction_from, fight_actor*, const HitOption&) {
  if (isDead || fight_manager::ins->isFightDone()) return HitResult::EMPTY;
  // The number comes from the skill's last snapshot. Without a snapshot it is 0, and a hit of 0 is
  // dropped before it can show.
  const fight_skill::snapshot* taken = subaction_from->skill()->GetLastTakenSnapshot();
  const int hits = taken ? static_cast<int>(taken->skillStat().Get("hitCount")) : 0;
  if (hits <= 0) return HitResult::EMPTY;
  // Held at the total, so a reader of the count never sees more: 9 of 10 plus a blast of 3 gives
  // 10.
  hitCountCurrent = std::min(hitCountCurrent + hits, hitCountTotal());
  ShowHit();
  if (hitCountCurrent >= hitCountTotal()) Suicide();
  return HitResult::EMPTY;
}

void PartysShip::ShowHit() {
  if (skin_prefab* skin = skinManager() ? skinManager()->skin_prefab() : nullptr) skin->glow.Fight_OnHit();
  animation_helper()->SetAnimation("Hit", {.canTransitSelf = true, .then = "Idle_Fight"});
}

const Template* PartysShip::LoadHealthbarPrefab() const {
  // Names the class above DefendedObject on purpose: a choice made in DefendedObject is passed
  // over.
  return fight_actor_animate_character_object::LoadHealthbarPrefab();
}

DESCRIBE(fight_actor_animate_character_monster_epilogue_pirateSelfDestruct, fight_actor_animate_character_monster,
         OPTIONAL(trailFxPrefab));

void OverfullPirate::Initialize(const Value& value) {
  // Reset before the base sets up, or a pirate used again would go through that with the old time
  // and count as landed.
  awakeInvincibleTimer = 0;
  fight_actor_animate_character_monster::Initialize(value);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Stun, StatusEffectType::Taunt});
}

bool OverfullPirate::IsInvalid() const {
  return isAwakeInvincibleState() || fight_actor_animate_character_monster::IsInvalid();
}

void OverfullPirate::OnEnabled(bool initialized) {
  fight_actor_animate_character_monster::OnEnabled(initialized);
  if (initialized) leap = FromPirateShip(*this, trailFxPrefab);
}

void OverfullPirate::OnUpdate() {
  // Stepped here and not in Update_Playing, so the leap also goes on when the fight is decided in
  // mid-air.
  leap.Step();
  fight_actor_animate_character_monster::OnUpdate();
}

void OverfullPirate::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  // Counts only while the fight is playing, so the protection does not run out in a pause.
  awakeInvincibleTimer += Step();
}

DESCRIBE(fight_actor_inanimate_epiloguesub_cannonball, fight_actor_inanimate_impl, OPTIONAL(trailFxPrefab));

void PiratesCannonball::OnEnabled(bool initialized) {
  fight_actor_inanimate_impl::OnEnabled(initialized);
  if (!initialized) return;
  // The ball has no timer of its own: the end of "Awake" is what switches it off.
  animation_helper()->AddAnimationCompleteEvent(this, &PiratesCannonball::OnAwakeFinish);
  animation_helper()->SetAnimation("Awake", {.canTransitSelf = true});
  flight = FromPirateShip(*this, trailFxPrefab);
}

void PiratesCannonball::OnUpdate() {
  flight.Step();
  fight_actor_inanimate_impl::OnUpdate();
}

void PiratesCannonball::OnAwakeFinish(const std::string& anim_name) {
  if (anim_name == "Awake") GetNode().SetActive(false);
}

// They stand for the guns of the pirates' ship: nothing of them is seen.
class fight_actor_inanimate_epiloguesub_cannonhandler : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object);
};
REGISTER_CLASS(fight_actor_inanimate_epiloguesub_cannonhandler);

// Like the class above, it adds no fields and no behaviour to its base; it gives the registry a
// class under this name.
class fight_actor_inanimate_epiloguesub_missilehandler : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object);
};
REGISTER_CLASS(fight_actor_inanimate_epiloguesub_missilehandler);
