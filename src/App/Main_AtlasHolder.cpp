/*
 * Finds icons by passing their code straight to the engine's sprite lookup.
 */
#include "App/Main_AtlasHolder.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"

DESCRIBE(Main_AtlasHolder, Component);

const engine::Sprite* Main_AtlasHolder::Get_Icon(std::string_view code) const { return engine::Sprite::Find(code); }
