#pragma once

// All that a skill control's file includes; README.md shows how one is written.
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/FightClock.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/kit/Locals.h"
#include "Scenes/fight/skills/kit/ScriptedSkill.h"

using engine::Curve;
using engine::Lerp;
using engine::SoundClip;

// A control that is another under its own name.
#define SAME_SKILL(Name, BaseType) \
  class Name : public BaseType {   \
   public:                         \
    FIELDS(BaseType);              \
  };                               \
  REGISTER_CLASS(Name)
