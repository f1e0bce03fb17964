#pragma once

#include "Utilities/Widgets/ui_button.h"

namespace engine {
class CanvasGroup;
}

// Shows its child "Selected" as well while its owner, a tab bar for instance, says so.
class ui_button_selectable : public ui_button {
 public:
  static constexpr std::string_view NAME_SELECTED = "Selected";

  static void Describe(Class<ui_button_selectable>& c);

  void Created() override;
  void LateFrame() override;

  bool selected = false;

 protected:
  Ref<Node> obj_Selected;
};

// Fades while it is not the selected one.
class ui_button_selectable_tab : public ui_button_selectable {
 public:
  static void Describe(Class<ui_button_selectable_tab>& c);

  void Created() override;
  void LateFrame() override;

 private:
  Ref<engine::CanvasGroup> canvasGroup;
};

// Shows exactly one of its three looks, and never changes its size.
class ui_button_selectable_tab_gachaRate : public ui_button_selectable {
 public:
  static void Describe(Class<ui_button_selectable_tab_gachaRate>& c);

  void LateFrame() override;
};
