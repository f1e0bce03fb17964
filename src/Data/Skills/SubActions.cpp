/*
 * Lists the stored fields of each kind of subaction and decoration, and turns their prefab paths
 * into templates. Paths stay as text until somebody asks for the prefab, and each request looks
 * the path up again. An object to spawn can come from three sources, which are tried in a fixed
 * order.
 */
#include "Data/Skills/SubActions.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Engine/Assets/Template.h"

using data::lookups::FindPrefab;

// The base lists no key, because its one field is the link back to the owner, which is not row
// data.
RECORD_KEYS(data_skillsubaction_decoration_element)
KIND_KEYS(data_skillsubaction_decoration_element_knuckbackeffect, data_skillsubaction_decoration_element, directionType,
          moveType, moveX, xAmount, xMoveTime, moveY, yAmount, yMoveTime)
KIND_KEYS(data_skillsubaction_decoration_element_shield, data_skillsubaction_decoration_element, shield_duration,
          hp_effectiveness, moreShield, absorb_damage, absorb_damage_rate, damage_reduction_factor)
KIND_KEYS(data_skillsubaction_decoration_element_statuseffect, data_skillsubaction_decoration_element, statusEffectData)

RECORD_KEYS(data_skillsubaction_element, ignore_damage, applyDamageBonus, damageBonusData, decorations)
KIND_KEYS(data_skillsubaction_element_targeting, data_skillsubaction_element, overwriteExistingTargetCondition,
          target_condition, applyDOT, dotData, physicsForceField)
KIND_KEYS(data_skillsubaction_element_hitbox, data_skillsubaction_element, limit_targets, max_targets, widthField,
          physicsForceField, physicsForcePivot, summonInfo, applyDOT, dotData, spawnFX, fxPivotInsideHitbox,
          fxFollowHitboxWidth, fx_prefab_path)
KIND_KEYS(data_skillsubaction_element_objectspawn, data_skillsubaction_element, objectprefab_to_spawn_path, objectInRow,
          summonInfo)
KIND_KEYS(data_skillsubaction_element_playfx, data_skillsubaction_element, fx_prefab_path, follow_caster_direction,
          predefined_fx_id, isPredefinedFx, summonInfo)
KIND_KEYS(data_skillsubaction_element_stopfx, data_skillsubaction_element, predefined_fx_id)
KIND_KEYS(data_skillsubaction_element_minionspawn, data_skillsubaction_element, minionSpawnInfo)

const engine::Template* data_skillsubaction_element_hitbox::fx_prefab() const {
  // The switch decides first: with spawnFX off the answer is null even if a path is filled in, and
  // nothing is looked up.
  return spawnFX ? FindPrefab(fx_prefab_path) : nullptr;
}

void SkillObjectInRow::ReadJson(const engine::Json& json, engine::JsonReader& reader) {
  // The template is built once, while the row is read, and kept in made; later requests only hand
  // out its pointer.
  made = engine::Template::FromJson(json["name"].Text(), reader.source, json["template"]);
}

const engine::Template* data_skillsubaction_element_objectspawn::objectprefab_to_spawn() const {
  // A row with both an inline template and a path never looks the path up, and a runtime template
  // skips both. The caller gets a bare pointer and owns nothing.
  if (objectprefab_ref_runtime) return objectprefab_ref_runtime;
  return objectInRow.made ? objectInRow.made.get() : FindPrefab(objectprefab_to_spawn_path);
}

// Unlike the hitbox, no switch guards this lookup: isPredefinedFx and the id play no part in it.
const engine::Template* data_skillsubaction_element_playfx::fx_prefab() const { return FindPrefab(fx_prefab_path); }
