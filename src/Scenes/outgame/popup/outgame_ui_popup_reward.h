#pragma once

#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/widgets/OnTheWay.h"
#include "Utilities/Prefabs/PrefabPooler.h"

// What the player has just received: a cell for each amount, and in words what has none. Other scenes show it, too,
// through ui_rewardResult_viewer; there it hides itself and runs the record's action.
class outgame_ui_popup_reward : public outgame_ui_popup_showOf<outgame_ui_popup_reward_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_reward>& c);

  Ref<engine::Text> text_effect;
  PrefabPooler prefabPooler;
  Ref<Node> obj_middleHR, rays, confetti;

 private:
  void Draw(const InitData& initData) override;
  void Close() override;
  void Celebrate(const InitData& initData, size_t kinds);

  std::function<void()> OnClose_IfNotOutgame;
  std::vector<std::pair<Ref<engine::Image>, OnTheWay::Luggage>> earned;  // what a counter keeps, and where it is seen
};
