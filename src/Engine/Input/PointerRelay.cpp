#include "Engine/Input/PointerRelay.h"

#include "Engine/Describe/Describe.h"

namespace engine {

REGISTER_CLASS(PressRelay);
void PressRelay::Describe(Class<PressRelay>& c) {
  c.Base<Component>();
  c.Event("OnDown", &PressRelay::OnDown);
  c.Event("OnUp", &PressRelay::OnUp);
  c.Event("OnClick", &PressRelay::OnClick);
  c.Event("OnEnter", &PressRelay::OnEnter);
  c.Event("OnExit", &PressRelay::OnExit);
}

REGISTER_CLASS(DragRelay);
void DragRelay::Describe(Class<DragRelay>& c) {
  c.Base<Component>();
  c.Event("OnBegin", &DragRelay::OnBegin);
  c.Event("OnDrag", &DragRelay::OnDrag);
  c.Event("OnEnd", &DragRelay::OnEnd);
}

}  // namespace engine
