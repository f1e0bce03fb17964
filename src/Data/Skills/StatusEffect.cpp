/*
 * Binds the status effect rows and records to their data keys, and finds the row shared by all
 * effects of a type by searching the loaded list for the first match.
 */
#include "Data/Skills/StatusEffect.h"

#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Data/data.h"

ROW_KEYS(data_statuseffect, effectType, isBuffType, cancelSkill, loseVelocityOnHit, blockSelfMove, blockExternalMove,
         isStackable, maxStack, relatedCoeffNames)
RECORD_KEYS(StatusEffectData, effType, durationField, accumulateType, statsDict)

const data_statuseffect* data_statuseffect::DataFromType(StatusEffectType effectType) {
  return data::lookups::FirstRow(data::statusEffect().list(),
                                 [&](const auto* row) { return row->effectType == effectType; });
}
