#pragma once

#include <string>

#include "Data/Language/Language.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"

// What the rows of gold and of mining levels have in common.
namespace UpgradeLine {

inline std::string NextText(const std::string& statInfo) {
  return Concat(data_language::Get_element("global", "next"), " : ", statInfo);
}

inline void ShowText(engine::Text& label, bool shown, std::string_view text) {
  label.GetNode().SetActive(shown);
  label.SetText(text);
}

// Buys the line's next level at the end of the work, and tells of it only if it could still be paid then. The action
// holds the player's line, not the cell, which may show another one by that time.
template <class PopupData, class Line>
void Buy(outgame_ui_selector_working_Type work, Line* line) {
  const auto finish = [line] {
    const int before = line->lv;
    line->Upgrade();
    if (line->lv > before) outgame::Ui().popup->Add(PopupData(line->myData));
  };
  outgame::Ui().selector->Try_Show_Working({.type = work, .action_onFinished = finish});
}

}  // namespace UpgradeLine
