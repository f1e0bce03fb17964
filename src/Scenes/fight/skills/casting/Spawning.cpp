/*
 * Carries out the skill steps that put something into the fight or start and stop an effect. A
 * placing step finds its spot from the summon info, takes a pooled copy that is still inactive,
 * lets the subclass initialise it and activates it last. Effect steps ask the caster's effect
 * manager instead, and the minion step goes to the roster or the pool, depending on what its
 * template holds. Placing and pooling go through fight_manager::ins, so those steps need a fight
 * to be running.
 */
#include "Scenes/fight/skills/casting/Spawning.h"

#include "Presentation/Display/FollowObject.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/MinionSpawnPoints.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// Runs before activation, so the object knows its subaction and caster by the time it wakes. Both
// parts are optional: an object with neither component is left as it is. The subaction is set
// first, so that it is there for whatever Initialize sets off.
void HandOverToObject(fight_skill_subaction& from, Node& object) {
  if (auto* fromSkill = object.Get<IFromSkillActor>()) fromSkill->SetSubactionFrom(&from);
  if (auto* actor = object.Get<fight_actor>()) actor->Initialize(fight_actor::InitializeData(from.caster()));
}

// None when the object ends before it has had a frame.
Node* SpawnFromPool(const Template* prefab, Vec3 position, auto initialize) {
  Node& object = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, position, false);
  // A handle that notices the object's end. Both initialize and the activation may run code that
  // ends it, so the handle, and not the plain reference, is tested before SetActive and returned.
  const Use<Node> use = &object;
  initialize(object);
  if (use) object.SetActive(true);
  return use;
}

}  // namespace

fight_skill_subaction_spawntype::fight_skill_subaction_spawntype(fight_skill_action* parent_action,
                                                                 const data_skillsubaction_element* data,
                                                                 const SummonInfo& summonInfo, const Template* prefab)
    : fight_skill_subaction(parent_action, data), _summonInfo(summonInfo), _prefab(prefab) {}

void fight_skill_subaction_spawntype::PerformSubaction() {
  using enum SummonInfo::summon_at;
  const fight_manager& fight = *fight_manager::ins;
  // Places tied to an actor go through the character methods, which know its slots, bones and
  // facing. Absolute, At_Pivot and PlayAreaCenter need no actor and go straight to
  // instantiate_object.
  switch (_summonInfo.summon_at_type) {
    case Self: return Spawn_Object_At_Character(caster());
    case Self_Bone: return Spawn_Object_At_Character_Bone(caster());
    case Self_Slot: return Spawn_Object_At_Character_Slot(caster());
    case At_Targets: return spawn_object_at_targets();
    case Absolute: instantiate_object(_prefab, _summonInfo.pos); return;
    case At_Pivot: instantiate_object(_prefab, Vec2(fight.GetPlayAreaPosOfPivot(_summonInfo.pivot))); return;
    case PlayAreaCenter: instantiate_object(_prefab, fight.play_area_rect().Center()); return;
  }
}

void fight_skill_subaction_spawntype::Spawn_Object_At_Character(fight_actor* target) {
  // A slot wins over the offset: once an attach point is set, the offset is not applied.
  if (_summonInfo.attatchpoint_type != SlotType::None)
    return SpawnAtAnchor(target->GetSlot(_summonInfo.attatchpoint_type), *target);
  // The offset is written for a direction_x() of 1 and mirrored by the facing: (2, 1) becomes (-2,
  // 1) for an actor whose direction is -1. Height is never mirrored.
  const Vec2 offset(_summonInfo.offset.x * target->direction_x(), _summonInfo.offset.y);
  instantiate_object(_prefab, Vec2(target->Position()) + offset);
}

void fight_skill_subaction_spawntype::Spawn_Object_At_Character_Bone(fight_actor* target) {
  SpawnAtAnchor(target->GetBoneObject(_summonInfo.boneName), *target);
}

void fight_skill_subaction_spawntype::Spawn_Object_At_Character_Slot(fight_actor* target) {
  SpawnAtAnchor(target->GetSlot(_summonInfo.summon_slot), *target);
}

void fight_skill_subaction_spawntype::SpawnAtAnchor(Node* anchor, const fight_actor& target) {
  // Without the bone or slot the actor's own node serves as the anchor, so the spawn still takes
  // place.
  Node& at = anchor ? *anchor : target.GetNode();
  if (followAttatchPoint()) {
    // Passing the node picks the overload that also ties the object to it. The other branch passes
    // just a position, so the object stays behind when the actor moves on.
    instantiate_object(_prefab, at);
  } else {
    instantiate_object(_prefab, Vec2(at.WorldPosition()));
  }
}

void fight_skill_subaction_spawntype::spawn_object_at_targets() {
  if (skill()->skill_data->skill_cast_target_type == TargetType::Point) return Spawn_Object_At_Points();
  Spawn_Object_At_Target_Characters();
}

void fight_skill_subaction_spawntype::Spawn_Object_At_Target_Characters() {
  // Who is hit comes from the skill's last snapshot, but where each one stands is read now, so the
  // object appears at the target's present position.
  for (fight_actor_animate* target : skill()->GetLastTakenSnapshot()->runtime.targetInfo.targets())
    Spawn_Object_At_Character(target);
}

void fight_skill_subaction_spawntype::Spawn_Object_At_Points() {
  // A copy: what is spawned may cast this skill again.
  const std::vector<Vec3> points = skill()->GetLastTakenSnapshot()->runtime.targetInfo.target_positions();
  for (const Vec3 point : points) instantiate_object(_prefab, Vec2(point));
}

Node* fight_skill_subaction_spawntype::instantiate_object(const Template* object, Vec2 target_pos) {
  if (!object) {
    LogWarning("Obj to spawn null!");
    return nullptr;
  }
  const fight_manager& fight = *fight_manager::ins;
  // The order matters: the ground sets the height first, and the play area then has the last word
  // on the whole position. With both flags off the position is taken as given.
  if (snap_ground()) target_pos.y = fight.ground_y();
  if (snap_playarea()) target_pos = Vec2(fight.SnapPosInsidePlayarea(Vec3(target_pos, 0)));
  return SpawnFromPool(object, Vec3(target_pos, fight.play_area_z()),
                       [this](Node& spawned) { Initialize_Instantiated_Object(spawned); });
}

Node* fight_skill_subaction_spawntype::instantiate_object(const Template* object, Node& attatchTo) {
  Node* spawned = instantiate_object(object, Vec2(attatchTo.WorldPosition()));
  // The object is already initialised and active here, and may even have ended, in which case
  // there is nothing left to tie.
  if (spawned) FollowObject::AttatchAndFollow(*spawned, &attatchTo, false, false);
  return spawned;
}

fight_skill_subaction_spawnobject::fight_skill_subaction_spawnobject(
    fight_skill_action* parent_action, const data_skillsubaction_element_objectspawn* data)
    : fight_skill_subaction_spawntype(parent_action, data, data->summonInfo, data->objectprefab_to_spawn()) {}

void fight_skill_subaction_spawnobject::Initialize_Instantiated_Object(Node& object) {
  HandOverToObject(*this, object);
}

fight_skill_subaction_playfx::fight_skill_subaction_playfx(fight_skill_action* parent_action,
                                                           const data_skillsubaction_element_playfx* data)
    : fight_skill_subaction_spawntype(parent_action, data, data->summonInfo, data->fx_prefab()),
      isPredefinedFx(data->isPredefinedFx),
      follow_caster_direction(data->follow_caster_direction),
      predefined_fx_id(data->predefined_fx_id) {}

// Replaces the placing of the base class altogether. The effect is found by its id in the caster's
// effect manager, so neither the summon info nor the prefab plays a part in this call.
void fight_skill_subaction_playfx::PerformSubaction() {
  KervoSkinManager_Effect* effects = caster()->effectManager();
  if (!effects) return;
  if (isPredefinedFx) {
    effects->PlayPredefinedEffect(predefined_fx_id);
  } else {
    effects->PlayEffect(predefined_fx_id);
  }
}

void fight_skill_subaction_playfx::Initialize_Instantiated_Object(Node& object) {
  if (auto* effect = object.Get<FxElement>()) effect->SetDirection(caster()->direction_x());
}

fight_skill_subaction_stopfx::fight_skill_subaction_stopfx(fight_skill_action* parent_action,
                                                           const data_skillsubaction_element_stopfx* data)
    : fight_skill_subaction(parent_action, data), predefined_fx_id(data->predefined_fx_id) {}

void fight_skill_subaction_stopfx::PerformSubaction() {
  LogInfo("Stop Predefined Fx / ", predefined_fx_id);
  if (auto* effects = caster()->effectManager()) effects->StopEffect(predefined_fx_id);
}

fight_skill_subaction_spawnminion::fight_skill_subaction_spawnminion(
    fight_skill_action* parent_action, const data_skillsubaction_element_minionspawn* data)
    : fight_skill_subaction(parent_action, data), spawnInfo(data->minionSpawnInfo.value_or(MinionSpawnInfo{})) {}

void fight_skill_subaction_spawnminion::PerformSubaction() {
  const Template* minion = spawnInfo.minion_prefab;
  if (!minion) return LogWarning("Obj to spawn null!");
  // One point is asked for and just the first is used. An empty answer ends the step without a
  // spawn.
  const std::vector<Vec2> points = DecideSpawnPoints(spawnInfo, caster()->Position(), 1);
  if (points.empty()) return;
  const Vec3 point(points.front(), fight_manager::ins->play_area_z());
  // What lacks the monster component is a plain object: it comes from the pool and is told its
  // subaction. The others are handed to the roster.
  if (!minion->Get<fight_actor_animate_character_monster>()) return SpawnObject(point);

  fight_manager_actor& roster = *fight_manager::ins->actors;
  const data_skill_element& level = *skill()->skill_data;
  // Tested before the overflow rule, so a hero's minion is not turned away by a full monster
  // layer. Monsters are refused when the skill asks for the check and its layer overflows.
  if (spawnInfo.isHeroMinion) {
    roster.SpawnObject(minion, fight_actor::InitializeData(caster()), point, spawnInfo.spawn_layer_hero);
  } else if (level.blockIfLayerOverflow && roster.MonsterLayerOverflows(level.overflowCheckLayer)) {
    LogWarning("Cannot spawn monster, layer ", NameOrNumber(level.overflowCheckLayer), " overflows!");
  } else {
    roster.SpawnMonster(minion, caster(), point, spawnInfo.spawn_layer);
  }
}

void fight_skill_subaction_spawnminion::SpawnObject(Vec3 target_spawn_pos) {
  SpawnFromPool(spawnInfo.minion_prefab, target_spawn_pos, [this](Node& object) { HandOverToObject(*this, object); });
}
