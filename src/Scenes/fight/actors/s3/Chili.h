#pragma once

#include "Scenes/fight/core/FightTypes.h"

// The chandeliers of her room, by the code of their row.
inline const FightVar<Use<fight_actor>> object_s3_chandelierLeft{"object_s3_chandelierLeft"},
    object_s3_chandelierRight{"object_s3_chandelierRight"};
