#pragma once

#include <optional>

#include "Scenes/outgame/view/view_data.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_mainStory_s1;
class ui_button_selectable;

// The story's five seasons: a button and a map for each. It decides which are open whenever it is shown; the maps watch
// the player's data themselves.
class outgame_ui_view_mainStory : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using Season = outgame_ui_view_mainStory_Season;
  using InitData = outgame_ui_view_mainStory_InitData;

  static void Describe(Class<outgame_ui_view_mainStory>& c);

  void Initialize(const Value& value) override;
  void Try_OpenSeason(Season season, const Value& innerInitData);
  void OnClick_S1() { Try_OpenSeason(Season::s1, {}); }
  void OnClick_S2() { Try_OpenSeason(Season::s2, {}); }
  void OnClick_S3() { Try_OpenSeason(Season::s3, {}); }
  void OnClick_S4() { Try_OpenSeason(Season::s4, {}); }
  void OnClick_Epilogue() { Try_OpenSeason(Season::epilogue, {}); }
  void On_Esc() override;

  void Disabled() override;

  // Outlives the scene, so that the map is the same after a fight.
  static inline std::optional<Season> _cache_seasonSelected;

  Ref<ui_button_selectable> button_s1, button_s2, button_s3, button_s4, button_epilogue;
  Ref<outgame_ui_view_mainStory_s1> s1;
  Ref<Node> s2, s3, s4, epilogue;  // each carries an IPrefabInitializable
  Ref<Node> obj_notice_s1, obj_notice_s2, obj_notice_s3, obj_notice_s4, obj_notice_epilogue;

 private:
  void EnableButtons();
  void ShowNotices();
  Season HighestSeason() const;
  ui_button_selectable& ButtonOf(Season season) const;
  Node& PanelOf(Season season) const;
};
