#pragma once

#include "Engine/Core/Event.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Math.h"
#include "Engine/Core/OrderedMap.h"
#include "Engine/Core/Time.h"
#include "Engine/Core/Value.h"
#include "Engine/Tree/Node.h"

// The engine's everyday words, which the game's components say without "engine::".
using engine::Class;
using engine::Color;
using engine::Component;
using engine::Concat;
using engine::Event;
using engine::Inactive;
using engine::LogError;
using engine::LogInfo;
using engine::LogWarning;
using engine::NextFrame;
using engine::Node;
using engine::OrderedMap;
using engine::Rect;
using engine::Ref;
using engine::Routine;
using engine::RoutineHandle;
using engine::Seconds;
using engine::Subscriptions;
using engine::Template;
using engine::Time;
using engine::Until;
using engine::Use;
using engine::Value;
using engine::Vec2;
using engine::Vec3;
