/*
 * Runs the timed status effects and immunities of one actor. addStatusEffect settles whether an
 * effect is refused, replaces the running one or joins it, stores it in effects_applied and lets
 * onStatusEffectInit put its consequences on the actor: blocked movement, coefficients, picture
 * and the hook of its type. Update counts the time down, and every ending goes through
 * finishStatusEffect, which takes the entry off the list before onStatusEffectFinished undoes
 * those consequences. The id given at the start ties the list entry, the movement block and the
 * coefficients together.
 */
#include <ranges>

#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Vitals.h"

namespace {

using AppliedEffect = StatusEffectHandler::EffectInfoInternal;

// What a type does beyond its row of the table, after each start or refresh and after its end.
struct StatusEffectApplier {
  // The defaults do nothing, so both pointers can be called without a null check and a type fills
  // in only what it needs.
  void (*started)(fight_actor_animate& actor, fight_actor_animate* causer) = [](auto&, auto*) {};
  void (*finished)(fight_actor_animate& actor) = [](auto&) {};
  bool needsCauser = false;  // one with health; otherwise the effect runs, but does nothing
};

const StatusEffectApplier StatusEffectApplier_Base;
const StatusEffectApplier StatusEffectApplier_Stun{[](auto& actor, auto*) { actor.OnStunned(); },
                                                   [](auto& actor) { actor.OnStunFinished(); }};
const StatusEffectApplier StatusEffectApplier_Freeze{[](auto& actor, auto*) { actor.OnFreezed(); },
                                                     [](auto& actor) { actor.OnFreezeFinished(); }};
const StatusEffectApplier StatusEffectApplier_Entangle{[](auto& actor, auto*) { actor.OnEntangled(); },
                                                       [](auto& actor) { actor.OnEntangleFinished(); }};
const StatusEffectApplier StatusEffectApplier_Rage{[](auto& actor, auto*) { actor.OnRaged(); },
                                                   [](auto& actor) { actor.OnRageFinished(); }};
const StatusEffectApplier StatusEffectApplier_Taunt{[](auto& actor, auto* causer) { actor.OnTaunted(causer); },
                                                    [](auto& actor) { actor.OnTauntFinished(); }, true};
const StatusEffectApplier StatusEffectApplier_CreamProtect{
    [](auto& actor, auto*) { actor.status_effect_handler->immuneToAllDebuffs = true; },
    [](auto& actor) {
      // Asks again instead of writing false, because another effect of this type may still run.
      // The ended one has left the list by now and does not count.
      actor.status_effect_handler->immuneToAllDebuffs = actor.Has(StatusEffectType::Cream_Protect_Buff);
    }};

// Types without a case still get all that their row asks for; they just have no hook.
const StatusEffectApplier& GetStatusEffectApplier(StatusEffectType type) {
  switch (type) {
    case StatusEffectType::Stun: return StatusEffectApplier_Stun;
    case StatusEffectType::Freeze: return StatusEffectApplier_Freeze;
    case StatusEffectType::Entangle: return StatusEffectApplier_Entangle;
    case StatusEffectType::Rage: return StatusEffectApplier_Rage;
    case StatusEffectType::Taunt: return StatusEffectApplier_Taunt;
    case StatusEffectType::Cream_Protect_Buff: return StatusEffectApplier_CreamProtect;
    default: return StatusEffectApplier_Base;
  }
}

// Ending an effect calls out, and the list may change meanwhile: so who ends several goes by their ids.
engine::InlineList<int, 16> EffectIdsWhere(const std::vector<AppliedEffect>& effects, auto test) {
  engine::InlineList<int, 16> ids;
  for (const AppliedEffect& effect : effects) {
    if (test(effect)) ids.push_back(effect.effectInfoID);
  }
  return ids;
}

}  // namespace

// Answers the id of the new or refreshed effect, or kRefused. All refusals come before the first
// change, so a refused call leaves the running effects as they were.
int StatusEffectHandler::addStatusEffect(fight_actor*, fight_actor* effectCauser, StatusEffectType type,
                                         const StatusEffectRuntime& runtimeData, bool playFX) {
  if (FindImmunity(type)) return kRefused;
  // Of several running effects the longest stands for the type in the rules below. It also
  // supplies the row, which saves a lookup.
  const EffectInfoInternal* running = GetLongestAppliedEffect(type);
  const data_statuseffect* row = running ? running->effect_data : data_statuseffect::DataFromType(type);
  if (!row) {
    LogError("The status effect ", engine::EnumName(type), " has no row");
    return kRefused;
  }
  // Only debuffs are stopped by this flag; a FindImmunity match above refuses buffs as well.
  if (immuneToAllDebuffs && !row->isBuffType) return kRefused;
  float duration = runtimeData.duration;
  // The negated comparison refuses NaN too, along with zero, negative and vanishingly small
  // durations.
  if (!(duration >= 8 * std::numeric_limits<float>::denorm_min())) {
    LogWarning("StatusEffect duration is <= 0! NOT applying...");
    return kRefused;
  }

  using enum StatusEffectAccumulateType;
  const StatusEffectAccumulateType rule = runtimeData.accumulateType;
  // Depends on the order of the enum: rules declared after OverwriteIfLonger refuse as long as the
  // type runs.
  if (running && rule > OverwriteIfLonger) return kRefused;
  // With 3 seconds left, a new duration of 3 is refused and one of 4 takes over.
  if (running && rule == OverwriteIfLonger && duration <= running->duration_left()) return kRefused;
  // With a maxStack of 3 the fourth is refused while three are on the list.
  if (running && rule == Duplicate && row->isStackable && GetCurrentStack(type) == row->maxStack) return kRefused;
  // The old entry is replaced below, so its remaining time has to be carried over: 5 new seconds
  // with 2 left make 7.
  if (running && rule == Extend) duration += running->duration_left();

  const bool isFirst = !running, replaces = running && rule != Duplicate;
  // A replacement keeps the old id, so whoever holds it can still end the effect. It must be read
  // here, because running points into the vector and is no longer valid after the erase.
  const int id = replaces ? running->effectInfoID : _id++;
  if (replaces) effects_applied.erase(effects_applied.begin() + (running - effects_applied.data()));
  // Goes to the end even as a refresh, so the list runs from the longest untouched to the latest.
  // The frame number keeps Update from counting the current frame against it.
  effects_applied.push_back({row, KervoTimer(duration), id, duration, Time::FrameNumber()});
  // A replaced effect is not finished first, so its finished hook does not run. The start is
  // simply repeated under the same id.
  onStatusEffectInit(*row, id, effectCauser, runtimeData, isFirst && playFX);
  return id;
}

// A refresh is the same without the picture.
void StatusEffectHandler::onStatusEffectInit(const data_statuseffect& effect, int statusEffectID,
                                             fight_actor* effectCauser, const StatusEffectRuntime& statusEffRuntime,
                                             bool playEffect) {
  const StatusEffectApplier& applier = GetStatusEffectApplier(effect.effectType);
  auto* causer = applier.needsCauser ? dynamic_cast<fight_actor_animate*>(effectCauser) : nullptr;
  // The entry is on the list already, so it still runs out its time, and onStatusEffectFinished is
  // called for it like for any other.
  if (applier.needsCauser && !causer) return;

  if (effect.loseVelocityOnHit && parent->physics) {
    parent->physics->SetVelocityX(0, false);
    parent->physics->SetVelocityY(0, false);
  }
  // Blocks are filed under the effect's id, so that the end of one effect does not lift the block
  // of another.
  parent->BlockMoveFromStatusEffect(statusEffectID, effect.blockSelfMove, effect.blockExternalMove);
  if (auto* effects = parent->effectManager(); effects && playEffect) effects->Play_Effect(effect.effectType);
  // The row names the coefficients and the runtime data gives their values under the same texts.
  // With type and id as the key, stacked effects each have their own entry and leave one by one.
  for (const std::string& text : effect.relatedCoeffNames) {
    const std::optional<CoeffName> name = fight_statinfo_coeffs::Named(text);
    if (name) parent->AddStatCoeff(*name, effect.effectType, statusEffectID, statusEffRuntime.GetStat(text));
  }
  applier.started(*parent, causer);
}

// Expects the entry to be off the list already. The hooks come last, so they meet an actor whose
// movement, picture and coefficients no longer show this effect.
void StatusEffectHandler::onStatusEffectFinished(const data_statuseffect& effect, int statusEffectID) {
  parent->UnblockMoveFromStatusEffect(statusEffectID);
  auto* effects = parent->effectManager();
  // Effects of one type share a picture, which stays until the last of them is gone.
  if (effects && !IsApplied(effect.effectType)) effects->StopStatusEffectFx(effect.effectType);
  for (const std::string& text : effect.relatedCoeffNames) {
    const std::optional<CoeffName> name = fight_statinfo_coeffs::Named(text);
    if (name) parent->RemoveStatCoeff(*name, effect.effectType, statusEffectID);
  }
  parent->OnStatusEffectFinished(parent, statusEffectID);
  GetStatusEffectApplier(effect.effectType).finished(*parent);
}

// An id that is no longer listed answers false and changes nothing. The loops below rely on this,
// since the hooks of one ending may already have ended the next.
bool StatusEffectHandler::finishStatusEffect(int statusEffectID, bool) {
  if (statusEffectID == kRefused) LogWarning("Wrong statuseffect id!");
  const auto effect = std::ranges::find(effects_applied, statusEffectID, &EffectInfoInternal::effectInfoID);
  if (effect == effects_applied.end()) return false;
  // Refers to the row itself and not to the list entry, so it stays valid after the erase.
  const data_statuseffect& row = *effect->effect_data;
  effects_applied.erase(effect);
  onStatusEffectFinished(row, statusEffectID);
  return true;
}

// Without removeAll only the first match in the list ends, which is the one started or refreshed
// longest ago.
void StatusEffectHandler::finishStatusEffect(StatusEffectType type, bool removeAll, bool isCured) {
  auto ids =
      EffectIdsWhere(effects_applied, [type](const AppliedEffect& effect) { return effect.effectType() == type; });
  if (!removeAll) ids.truncate(1);
  for (const int id : ids) finishStatusEffect(id, isCured);
}

// Ends the latest first. The ids are gathered beforehand, so an effect that a hook adds meanwhile
// is not ended here.
void StatusEffectHandler::removeAllStatusEffects() {
  const auto ids = EffectIdsWhere(effects_applied, [](const AppliedEffect&) { return true; });
  for (const int id : ids | std::views::reverse) finishStatusEffect(id);
}

void StatusEffectHandler::cureAllDebuffStatusEffects() {
  const auto ids =
      EffectIdsWhere(effects_applied, [](const AppliedEffect& effect) { return !effect.effect_data->isBuffType; });
  for (const int id : ids | std::views::reverse) finishStatusEffect(id, true);
}

// Counts entries whose time is up but which Update has not yet removed; GetLongestAppliedEffect
// skips those.
int StatusEffectHandler::GetCurrentStack(StatusEffectType type) const {
  return static_cast<int>(std::ranges::count(effects_applied, type, &EffectInfoInternal::effectType));
}

// The pointer leads into the vector and holds only until the list changes. Null means that no
// unfinished effect of the type is there; of equal ones the earlier wins.
const AppliedEffect* StatusEffectHandler::GetLongestAppliedEffect(StatusEffectType type) const {
  const EffectInfoInternal* longest = nullptr;
  for (const EffectInfoInternal& effect : effects_applied) {
    if (effect.effectType() != type || effect.finished()) continue;
    if (!longest || effect.duration_left() > longest->duration_left()) longest = &effect;
  }
  return longest;
}

StatusEffectHandler::Immunity* StatusEffectHandler::FindImmunity(StatusEffectType type) {
  const auto immunity = std::ranges::find(immunityDict, type, &Immunity::type);
  return immunity == immunityDict.end() ? nullptr : &*immunity;
}

bool StatusEffectHandler::IsImmuneTo(StatusEffectType type) const {
  return std::ranges::count(immunityDict, type, &Immunity::type) > 0;
}

// Effects that already run are ended only on request; otherwise the immunity just keeps new ones
// away.
void StatusEffectHandler::SetImmunity(StatusEffectType type, float duration, bool willAccumulate,
                                      bool removeIfAlreadyExists, bool isCured) {
  if (removeIfAlreadyExists) finishStatusEffect(type, true, isCured);
  // An empty timer stands for an immunity without end.
  const std::optional<KervoTimer> timer =
      duration == INFINITE_IMMUNITY ? std::nullopt : std::optional(KervoTimer(duration));
  Immunity* immunity = FindImmunity(type);
  if (!immunity) return immunityDict.push_back({type, timer});
  // With 2 seconds left and 3 given, accumulating makes 5 and replacing makes 3. An endless
  // immunity stays endless when accumulating, but a timed one replaces it otherwise.
  if (!willAccumulate || !timer) {
    immunity->timer = timer;
  } else if (immunity->timer) {
    immunity->timer->AddTime(duration);
  }
}

void StatusEffectHandler::RemoveImmunity(StatusEffectType type) {
  std::erase_if(immunityDict, [type](const Immunity& immunity) { return immunity.type == type; });
}

// Counts first and ends afterwards, since an ending changes the list that the first loop walks.
// Immunities are counted after that, so one that runs out in this frame still holds while the
// hooks of ended effects run.
void StatusEffectHandler::Update(float deltaTime) {
  for (EffectInfoInternal& effect : effects_applied) {
    if (effect.addedFrame != Time::FrameNumber()) effect.timer.Count(deltaTime);
  }
  const auto over = EffectIdsWhere(effects_applied, [](const AppliedEffect& effect) { return effect.finished(); });
  for (const int id : over | std::views::reverse) finishStatusEffect(id);

  for (Immunity& immunity : immunityDict) {
    if (immunity.timer) immunity.timer->Count(deltaTime);
  }
  // Entries without a timer stay until RemoveImmunity or a later timed SetImmunity.
  std::erase_if(immunityDict, [](const Immunity& immunity) { return immunity.timer && immunity.timer->Finished(); });
}
