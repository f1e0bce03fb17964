#pragma once

#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fishing/fishing.h"
#include "User/Progress/FishDictionary.h"
#include "Utilities/Widgets/ui_button.h"

// The pier's windows are its children, by name; later ones lie on top. A window closes by deactivating its node.
class fishing_ui_window : public Component {
 public:
  static void Describe(Class<fishing_ui_window>& c);

  // One that is open stays as it is.
  void Open(std::string_view name);
  void Open(std::string_view name, const Value& initData);
  void Close(std::string_view name);
  void CloseTop();
  void CloseAll();
  Node* TopWindow() const;
  bool AnyWindowOpened() const { return TopWindow() != nullptr; }
  const engine::NameMap<Ref<Node>>& windows();

  void Created() override { CloseAll(); }

 private:
  Node* Named(std::string_view name);

  engine::NameMap<Ref<Node>> _windows;
};

// What a cell of the fish list and the card beside it both show of a fish: its picture or its shadow, its rank, and
// the way to its next present.
class fishing_ui_fishPage : public Observer_MultiRefresher_NeedInitialize, public IPrefabInitializable {
 public:
  static void Describe(Class<fishing_ui_fishPage>& c);
  void Initialize(const Value& value) override;

  Ref<engine::Image> img_lockIcon, img_unlockIcon, img_rank, img_progress;
  Ref<engine::Text> text_progress;
  const data_fish_element* myData = nullptr;
  UserData::FishDictionary::Element* userData = nullptr;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
  bool HasReward() const;
};

class fishing_ui_window_dictionaryDetail : public fishing_ui_fishPage, public IOn_Esc {
 public:
  static void Describe(Class<fishing_ui_window_dictionaryDetail>& c);

  void OnClick_Reward();
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Text> text_name, text_total, text_level, text_rewardNum, text_species, text_info;
  Ref<engine::Image> img_rewardIcon;
  Ref<ui_button> btn_reward;

 protected:
  void OnChanged() override;
};
