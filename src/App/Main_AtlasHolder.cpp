#include "App/Main_AtlasHolder.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"

REGISTER_CLASS(Main_AtlasHolder);

void Main_AtlasHolder::Describe(engine::Class<Main_AtlasHolder>& c) { c.Base<Component>(); }

const engine::Sprite* Main_AtlasHolder::Get_Icon(std::string_view code) const { return engine::Sprite::Find(code); }
