// The four tutorials of the kitchen.

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/hud/outgame_ui_mission.h"
#include "Scenes/outgame/tutorial/outgame_ui_tutorial_base.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_add.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_autoAdd.h"
#include "Scenes/outgame/view/food/outgame_ui_view_food_list.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/outgame/view/mission/outgame_ui_view_mission.h"
#include "Utilities/Widgets/ui_button.h"

// Holds what the kitchen tutorials share: the way in from home through `Door` and `OnClick_food`,
// and short names for the two screens whose members they light.
class CookingTutorial : public outgame_ui_tutorial_base {
 protected:
  using Dish = outgame_ui_view_food_add;
  using Auto = outgame_ui_view_food_autoAdd;

  static TutorialTarget Door() { return Lit(&outgame_ui_view_home::button_food); }
  static Then OnClick_food() { return OpenView(outgame::ViewType::food); }
  static Then OnClick_autoAdd() {
    // Goes through the kitchen that is on screen; if none is shown, `On` answers close and the
    // tutorial ends.
    return On<outgame_ui_view_food>([](outgame_ui_view_food& kitchen) { kitchen.autoAdd->Show(); });
  }
};

// Cooks for real, and stands back while the player watches the pot and takes the result.
class outgame_ui_tutorial_firstCook : public CookingTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  static Then OnClick_Mission() { return OpenView(outgame::ViewType::mission, "mainQuest"); }

  // The box can be seen only at home, so looking for it goes there.
  static TutorialTarget MissionBox() {
    return {[] {
      // This runs on each search, so home is brought back until the box turns up.
      // `TutorialStep::targetRect` then keeps the result and stops calling, which lets
      // `OnClick_Mission` leave home without being pulled back.
      outgame::ins->Swap_View(outgame::ViewType::home);
      return Lit<outgame_ui_mission>().find();
    }};
  }

  Then OnClick_CreateAll() {
    // No dish screen means nothing was cooked, and waiting for a result would be pointless.
    if (On<Dish>(&Dish::OnClick_Add_Max) == Then::close) return Then::close;
    // Opens "cooking" here, before the wait starts, because the wait moves on from whatever scene
    // is open. Answering next as well would skip a scene, hence stay.
    OpenNext();
    StartRoutine(IE_WaitForSelector());
    return Then::stay;
  }

  // Lasts as long as the selector is shown; if it is not up when first looked at, "cooking" gives
  // way to "result" at once. The wait for the popup starts only after that, so the two waits
  // cannot both advance the tutorial.
  Routine IE_WaitForSelector() {
    while (outgame::Ui().selector->Shown()) co_await NextFrame();
    OpenNextAtOnce();
    StartRoutine(IE_WaitForPopup());
  }

  Routine IE_WaitForPopup() {
    co_await NextFrame();  // a popup appears only late in the frame that adds it
    while (outgame::Ui().popup->Shown()) co_await NextFrame();
    OpenNextAtOnce();
  }

  void OpenNextAtOnce() {
    // The selector or popup may be gone within the half second after a scene opens. `OpenNext`
    // would then drop the call, and as these scenes let taps through, nothing would ask again.
    currentDelay = 0;
    OpenNext();
  }

  std::vector<Scene> Script() override {
    const auto stall = Lit(&outgame_ui_view_food_list::scroll);
    const auto tab = &outgame_ui_view_mission::tab;
    // The order carries the logic: the scene with `OnClick_CreateAll` has index 5, its handler
    // opens 6, the end of the selector opens 7 and the end of the popup opens 8. Anything put
    // between them would be skipped or closed by the wrong wait. "cooking" and "result" have no
    // target either, so the guide neither dims nor points while they are open.
    return {
        {"outgame_ui_tutorial_firstCook_00", Door(), OnClick_food},
        {"outgame_ui_tutorial_firstCook_01", stall},
        {"outgame_ui_tutorial_firstCook_02", Lit(&Dish::slider_add)},
        {"outgame_ui_tutorial_firstCook_03", Lit(&Dish::button_add)},
        {"outgame_ui_tutorial_firstCook_04", Lit(&Dish::button_add_max)},
        {"outgame_ui_tutorial_firstCook_05", Lit(&Dish::button_add_max), [this] { return OnClick_CreateAll(); }},
        {.name = "cooking", .letsTapsThrough = true},
        {.name = "result", .letsTapsThrough = true},
        {"outgame_ui_tutorial_firstCook_08", stall},
        {"outgame_ui_tutorial_firstCook_09", Lit(&outgame_ui_bottom::food)},
        {"outgame_ui_tutorial_firstCook_10", MissionBox(), OnClick_Mission},
        {"outgame_ui_tutorial_firstCook_11", LitTab(tab, 0)},
        {"outgame_ui_tutorial_firstCook_12", LitTab(tab, 1)},
        {"outgame_ui_tutorial_firstCook_13", LitPages(tab)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_firstCook);

// The second scene has to show the auto-add panel, since the four after it light members of that
// panel. They have no handler, so a tap anywhere goes on.
class outgame_ui_tutorial_cookAutoAdd : public CookingTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_cookAutoAdd_00", Door(), OnClick_food},
        {"outgame_ui_tutorial_cookAutoAdd_01", Lit(&Dish::button_autoAdd), OnClick_autoAdd},
        {"outgame_ui_tutorial_cookAutoAdd_02", Lit(&Auto::tutorial_panel)},
        {"outgame_ui_tutorial_cookAutoAdd_03", Lit(&Auto::tutorial_currency)},
        {"outgame_ui_tutorial_cookAutoAdd_04", Lit(&Auto::tutorial_sellSpeed)},
        {"outgame_ui_tutorial_cookAutoAdd_05", Lit(&Auto::tutorial_autoAddButton)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_cookAutoAdd);

class outgame_ui_tutorial_cookAutoAddSearch : public CookingTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  std::vector<Scene> Script() override {
    // Scenes 2 and 3 light the same part, as do 4 and 5: the light stays where it is and only the
    // spoken line changes, for each index has its own label.
    return {
        {"outgame_ui_tutorial_cookAutoAddSearch_00", Door(), OnClick_food},
        {"outgame_ui_tutorial_cookAutoAddSearch_01", Lit(&Dish::button_autoAdd), OnClick_autoAdd},
        {"outgame_ui_tutorial_cookAutoAddSearch_02", Lit(&Auto::obj_stamina_unlocked)},
        {"outgame_ui_tutorial_cookAutoAddSearch_03", Lit(&Auto::obj_stamina_unlocked)},
        {"outgame_ui_tutorial_cookAutoAddSearch_04", Lit(&Auto::tutorial_autoAddButton)},
        {"outgame_ui_tutorial_cookAutoAddSearch_05", Lit(&Auto::tutorial_autoAddButton)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_cookAutoAddSearch);

// The time skip button is lit but not pressed: its two scenes have no handler, and the tap lands
// on the tutorial instead of the button. So the tutorial spends nothing and ends with the tap on
// its third scene.
class outgame_ui_tutorial_cookTimeSkip : public CookingTutorial {
 public:
  FIELDS(outgame_ui_tutorial_base);

 private:
  std::vector<Scene> Script() override {
    return {
        {"outgame_ui_tutorial_cookTimeSkip_00", Door(), OnClick_food},
        {"outgame_ui_tutorial_cookTimeSkip_01", Lit(&Dish::button_timeSkip)},
        {"outgame_ui_tutorial_cookTimeSkip_02", Lit(&Dish::button_timeSkip)},
    };
  }
};
REGISTER_CLASS(outgame_ui_tutorial_cookTimeSkip);
