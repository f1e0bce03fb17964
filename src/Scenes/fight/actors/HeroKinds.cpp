#include "Scenes/fight/actors/HeroKinds.h"

#include "Engine/Describe/Describe.h"

DESCRIBE(fight_actor_animate_character_hero_002, fight_actor_animate_character_hero);
DESCRIBE(fight_actor_animate_character_hero_008, fight_actor_animate_character_hero);
