/*
 * Adds a selected look to the button, refreshed from `selected` in each LateFrame. Nothing here
 * sets that flag on a click.
 */
#include "Utilities/Widgets/ui_button_selectable.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"

DESCRIBE(ui_button_selectable, ui_button, selected);

void ui_button_selectable::Created() {
  ui_button::Created();
  obj_Selected = GetNode().FindChild(NAME_SELECTED);
}

void ui_button_selectable::LateFrame() {
  ui_button::LateFrame();
  // Normal stays shown as well, since the base goes by IsLit alone.
  Show(obj_Selected, interactable && selected);
}

DESCRIBE(ui_button_selectable_tab, ui_button_selectable);

void ui_button_selectable_tab::Created() {
  ui_button_selectable::Created();
  canvasGroup = GetNode().GetBelow<engine::CanvasGroup>();
}

void ui_button_selectable_tab::LateFrame() {
  ui_button_selectable::LateFrame();
  if (canvasGroup) canvasGroup->alpha = interactable && selected ? 1 : 0.3f;
}

DESCRIBE(ui_button_selectable_tab_gachaRate, ui_button_selectable);

void ui_button_selectable_tab_gachaRate::LateFrame() {
  // The base LateFrame is not called, so this one neither grows when pressed nor heeds `isPale`,
  // and Normal gives way to Selected.
  if (!interactable) isPressing = false;
  Show(obj_Disabled, !interactable);
  Show(obj_Normal, interactable && !selected);
  Show(obj_Selected, interactable && selected);
}
