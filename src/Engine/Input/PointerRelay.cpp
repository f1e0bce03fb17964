/*
 * Lists the events of both relays by name, for templates to bind.
 */
#include "Engine/Input/PointerRelay.h"

#include "Engine/Describe/Describe.h"

namespace engine {

DESCRIBE(PressRelay, Component, OnDown, OnUp, OnClick, OnEnter, OnExit);

DESCRIBE(DragRelay, Component, OnBegin, OnDrag, OnEnd);

}  // namespace engine
