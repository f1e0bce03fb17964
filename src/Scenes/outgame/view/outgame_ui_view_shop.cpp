#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"

// A view with nothing but the way home. No ViewType names it: the shop is a window.
class outgame_ui_view_shop : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, OnClick_world);

  void Initialize(const Value&) override {}
  void OnClick_world() { outgame::ins->Swap_View(outgame::ViewType::home); }
};
REGISTER_CLASS(outgame_ui_view_shop);
