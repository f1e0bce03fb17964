#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "engine.h"
