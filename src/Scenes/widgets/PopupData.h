#pragma once

#include <string_view>

#include "Engine/Core/Object.h"

// The base of what a popup is opened with.
struct outgame_ui_popup_IInitData : engine::Described {
  outgame_ui_popup_IInitData(std::string_view prefabName, bool stackable)
      : prefabName(prefabName), stackable(stackable) {}

  using IInitData = outgame_ui_popup_IInitData;

  std::string_view prefabName;
  bool stackable;  // false: it takes the place of any other of its class
};
