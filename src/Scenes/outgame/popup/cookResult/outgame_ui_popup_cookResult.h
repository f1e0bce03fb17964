#pragma once

#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Utilities/Prefabs/PrefabPooler.h"

namespace engine {
class Grid;
}

// What has just come out of the kitchen, a plate for each dish; a few are served large.
class outgame_ui_popup_cookResult : public outgame_ui_popup_showOf<outgame_ui_popup_cookResult_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_cookResult>& c);

  PrefabPooler pooler_food;
  Ref<engine::Grid> grid;

 private:
  void Draw(const InitData& initData) override;
};

// One dish and how many were cooked. Its bar glides from the stock before to the stock now.
class outgame_ui_popup_cookResult_foodElement : public Component, public IPrefabInitializable {
 public:
  struct InitData {
    const data_food_element* food;
    int amount;
    bool steams = true;
  };

  static void Describe(Class<outgame_ui_popup_cookResult_foodElement>& c);

  void Initialize(const Value& value) override;
  void LateFrame() override;

  Ref<engine::Image> img_icon, img_fill;
  Ref<engine::Text> text_num, text_name;
  Ref<Node> obj_steam;

 private:
  float max = 0, now = 0, target = 0;
};
