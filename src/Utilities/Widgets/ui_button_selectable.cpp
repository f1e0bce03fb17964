#include "Utilities/Widgets/ui_button_selectable.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"

REGISTER_CLASS(ui_button_selectable);
void ui_button_selectable::Describe(Class<ui_button_selectable>& c) {
  c.Base<ui_button>();
  c.Field("selected", &ui_button_selectable::selected);
}

void ui_button_selectable::Created() {
  ui_button::Created();
  obj_Selected = GetNode().FindChild(NAME_SELECTED);
}

void ui_button_selectable::LateFrame() {
  ui_button::LateFrame();
  Show(obj_Selected, interactable && selected);
}

REGISTER_CLASS(ui_button_selectable_tab);
void ui_button_selectable_tab::Describe(Class<ui_button_selectable_tab>& c) { c.Base<ui_button_selectable>(); }

void ui_button_selectable_tab::Created() {
  ui_button_selectable::Created();
  canvasGroup = GetNode().GetBelow<engine::CanvasGroup>();
}

void ui_button_selectable_tab::LateFrame() {
  ui_button_selectable::LateFrame();
  if (canvasGroup) canvasGroup->alpha = interactable && selected ? 1 : 0.3f;
}

REGISTER_CLASS(ui_button_selectable_tab_gachaRate);
void ui_button_selectable_tab_gachaRate::Describe(Class<ui_button_selectable_tab_gachaRate>& c) {
  c.Base<ui_button_selectable>();
}

void ui_button_selectable_tab_gachaRate::LateFrame() {
  if (!interactable) isPressing = false;
  Show(obj_Disabled, !interactable);
  Show(obj_Normal, interactable && !selected);
  Show(obj_Selected, interactable && selected);
}
