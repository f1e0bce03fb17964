/*
 * Opens the street's furnishing view from home on one given piece, then goes round the view
 * without running anything more. The light passes over three page buttons and the page area, then
 * moves between the details of the chosen piece and the view's own parts, and ends on the totals.
 */
#include "Scenes/outgame/view/town/outgame_ui_view_townSkin.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/town/outgame_ui_view_townSkin_info.h"
#include "Utilities/Widgets/ui_button_selectable.h"

// What there is to put into the street, and that it counts wherever it stands.
class outgame_ui_tutorial_townSkin : public outgame_ui_tutorial_base {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  using View = outgame_ui_view_townSkin;

  static Then OnClick_furniture() {
    return OpenView(outgame::ViewType::townSkin, data::skin().Get_element("facility.cook.wood.000"));
  }

  // The page is captured by value, so the lambda does not depend on a parameter that is gone after
  // the return. It is used as an index without a check; the script asks for 0, 1 and 2, so the
  // view needs at least three buttons.
  static TutorialTarget LitButton(int page) {
    return Lit<View>([page](View& view) { return view.buttons()[page].Get(); });
  }

  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_townSkin_00", Lit(&outgame_ui_view_home::button_furniture), OnClick_furniture},
        {"outgame_ui_tutorial_townSkin_01", LitButton(0)},
        {"outgame_ui_tutorial_townSkin_02", LitButton(1)},
        {"outgame_ui_tutorial_townSkin_03", LitButton(2)},
        {"outgame_ui_tutorial_townSkin_04", Lit(&View::tutorial_pageBound)},
        {"outgame_ui_tutorial_townSkin_05", Lit(&outgame_ui_view_townSkin_info_skin::tutorial_buttons)},
        {"outgame_ui_tutorial_townSkin_06", Lit(&View::tutorial_edit)},
        {"outgame_ui_tutorial_townSkin_07", Lit(&outgame_ui_view_townSkin_info_skin::tutorial_stats)},
        {"outgame_ui_tutorial_townSkin_08", Lit<outgame_ui_view_townSkin_totalStat>()},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_townSkin);
