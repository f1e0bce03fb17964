/*
 * Keeps the stack of popup records and shows the one on top. Added records wait in addList until
 * LateFrame moves them to initDataList; closing a popup runs from On_Esc through Close to Next,
 * which drops the top record and shows the one below.
 */
#include "Scenes/outgame/popup/outgame_ui_popup.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/outgame.h"
#include "Utilities/Widgets/ui_delayedESC.h"

DESCRIBE(outgame_ui_popup, outgame_ui_layer);

void outgame_ui_popup::LateFrame() {
  if (addList.empty()) return;

  for (auto& entry : addList) {
    // A record that is not stackable replaces held ones of the same dynamic type, including one
    // added earlier in the same frame, as that has already moved to initDataList.
    if (!entry->stackable) {
      const IInitData& newer = *entry;
      std::erase_if(initDataList, [&](const auto& held) {
        const IInitData& older = *held;
        return typeid(older) == typeid(newer);
      });
    }
    initDataList.push_back(std::move(entry));
  }
  addList.clear();
  ShowLastData();
}

void outgame_ui_popup::Next() {
  if (!initDataList.empty()) initDataList.pop_back();
  ShowLastData();
}

void outgame_ui_popup::ShowLastData() {
  while (!initDataList.empty()) {
    // A copy of the pointer, so the record outlives its removal from the list below.
    const auto entry = initDataList.back();
    if (prefabSwapper().SwapTo(entry->prefabName, entry)) return;
    std::erase(initDataList, entry);  // What cannot be shown could never be closed.
  }
  prefabSwapper().CloseAll();
}

void outgame_ui_popup_element::Describe(Class<outgame_ui_popup_element>& c) {
  c.Base<Component>();
  MEMBERS(delayedESC, On_Esc);
}

bool outgame_ui_popup_element::MayClose() const { return !delayedESC || delayedESC->Get_isDelayTimeEnded(); }

void outgame_ui_popup_element::On_Esc() {
  if (MayClose()) Close();
}

void outgame_ui_popup_element::Close() { outgame::Ui().popup->Next(); }
