#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "Scenes/outgame/outgame_ui_layer.h"
#include "Scenes/widgets/PopupData.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

class ui_delayedESC;

// What the game has to tell the player, one popup at a time and the newest first: closing one shows the one below.
class outgame_ui_popup : public outgame_ui_layer {
 public:
  static constexpr int kLateOrder = LateStep::kPopups;

  // What a popup is opened with, and gets in Initialize. The kinds are in popup_data.h.
  using IInitData = outgame_ui_popup_IInitData;

  static void Describe(Class<outgame_ui_popup>& c);

  // It is shown late in this frame.
  template <std::derived_from<IInitData> Record>
  void Add(Record initData) {
    addList.push_back(std::make_shared<Record>(std::move(initData)));
  }
  // Also while what is held has been hidden from outside.
  bool HasAnyData() const { return !addList.empty() || !initDataList.empty(); }
  // Something was added in this frame.
  bool HasNewData() const { return !addList.empty(); }
  // Closes the popup that is shown.
  void Next();
  void ShowLastData();

  void LateFrame() override;

 private:
  using outgame_ui_layer::Open;

  std::vector<std::shared_ptr<const IInitData>> addList, initDataList;
};

// The base of popups that a tap or the back key closes, once the guard against haste allows it.
class outgame_ui_popup_element : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_popup_element>& c);

  void On_Esc() override;

  Ref<ui_delayedESC> delayedESC;

 protected:
  bool MayClose() const;
  // Goes on to the next popup.
  virtual void Close();
};
