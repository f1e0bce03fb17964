/*
 * Ties the dish list, the open dish and the automatic cooking panel together. Choosing a dish
 * passes through Open_FoodElement, which keeps the selection, the mark in the list and the open
 * dish in step.
 */
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_add.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_autoAdd.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_list.h"

DESCRIBE(outgame_ui_view_food, Component, food_list, food_add, autoAdd, clip_sfx, On_Esc);

void outgame_ui_view_food::Initialize(const Value& value) {
  autoAdd->Hide();
  Open_FoodElement(value.IsNone() ? selected : value.As<data_food_element>(), false);
  food_list->ScrollTo(selected);
  outgame::Ui().bottom->GetNode().SetActive(true);
}

void outgame_ui_view_food::Open_FoodElement(const data_food_element* element, bool playSfx) {
  if (playSfx) Main::ins()->Sound->Play_SFX(clip_sfx);
  selected = element ? element : data::food().list().front();
  food_list->Mark(selected);
  // The cast is needed: the class's own protected Initialize() hides the interface's version that
  // takes a value.
  static_cast<IPrefabInitializable&>(*food_add).Initialize(selected);
}

void outgame_ui_view_food::On_Esc() {
  // The first Esc only closes the panel; the next one leaves for home.
  if (autoAdd->GetNode().IsActiveSelf()) return autoAdd->Hide();
  outgame::ins->Swap_View(outgame::ViewType::home);
}

void outgame_ui_view_food::Disabled() {
  // The scene may be going, too.
  if (outgame::ins && outgame::ins->ui && outgame::Ui().bottom) outgame::Ui().bottom->GetNode().SetActive(false);
}
