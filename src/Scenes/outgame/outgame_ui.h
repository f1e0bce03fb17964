#pragma once

#include "Scenes/outgame/hud/outgame_ui_toast.h"
#include "Scenes/outgame/outgame_ui_layer.h"
#include "Scenes/outgame/popup/outgame_ui_popup.h"
#include "Scenes/outgame/selector/outgame_ui_selector.h"

class outgame_ui_bottom;
class outgame_ui_combatPower;
class outgame_ui_earnings;
class outgame_ui_longclick;
class outgame_ui_top;
class outgame_ui_top_api;
class outgame_ui_townBackground;
namespace engine {
class Animator;
}

// Holds the layers of the interface over the town, and the parts that stay while the player moves between views.
class outgame_ui : public Component {
 public:
  static void Describe(Class<outgame_ui>& c);

  // The interface's arrival: the long one with the game's name, or the short one.
  void PlayAnimation(bool isFirstTime);
  void OnAnimationFinished() { isPlaying = false; }
  // For a button's template. One that has to say more than a name calls `window` itself.
  void OpenWindow(std::string_view name) { window->Open(name); }

  void Created() override;
  void LateFrame() override;

  Ref<outgame_ui_view> view;
  Ref<outgame_ui_window> window;
  Ref<outgame_ui_overlayWindow> overlayWindow;
  Ref<outgame_ui_selector> selector;
  Ref<outgame_ui_popup> popup;
  Ref<outgame_ui_dueLayer> tutorial, advertise;

  Ref<outgame_ui_top> top;
  Ref<outgame_ui_top_api> shortcuts;
  Ref<outgame_ui_bottom> bottom;
  Ref<outgame_ui_earnings> earnings;
  Ref<outgame_ui_combatPower> combatPower;
  Ref<Node> mission;
  Ref<outgame_ui_toast> toast;
  Ref<outgame_ui_longclick> longclick;
  Ref<outgame_ui_townBackground> townBg;

  Ref<engine::Animator> anim;
  Ref<Node> obj_touchBlocker;
  bool isPlaying = true;  // until the interface has arrived

 private:
  std::string_view playingTrigger;
};
