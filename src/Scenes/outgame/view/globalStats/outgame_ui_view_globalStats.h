#pragma once

#include <optional>
#include <string>

#include "Scenes/outgame/GrowthObserver.h"
#include "Scenes/outgame/view/view_data.h"
#include "User/Growth/GlobalStat.h"
#include "User/Progress/ContentProgress.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class ui_global_tab;
namespace engine {
class Image;
class RectTransform;
struct Sprite;
class Text;
}  // namespace engine

// Where the player's bonuses come from, and how much of the game has been seen.
class outgame_ui_view_globalStats : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using Tab = outgame_ui_view_globalStats_Tab;

  static void Describe(Class<outgame_ui_view_globalStats>& c);

  // A Tab or a page's name; anything else keeps the page.
  void Initialize(const Value& value) override;
  void On_Esc() override;

  Ref<ui_global_tab> tab;
};

class outgame_ui_view_globalStats_detail : public GrowthObserver {
 public:
  static void Describe(Class<outgame_ui_view_globalStats_detail>& c);

  void Created() override;

  Ref<Node> parent;
  const Template *prefabElement = nullptr, *prefab_line = nullptr;
  Ref<engine::Text> text_combatPower;

 protected:
  void OnChanged() override;
};

// One bonus: its total, and its sources.
class outgame_ui_view_globalStats_detail_element : public Component {
 public:
  using StatType = UserData::GlobalStat::StatType;

  static void Describe(Class<outgame_ui_view_globalStats_detail_element>& c);

  void Initialize(StatType type);
  void Enabled() override;

  Ref<engine::Text> text_title, text_detail;
  Ref<engine::Image> img_icon;
  OrderedMap<std::string, const engine::Sprite*> icons;  // by the stat's name

 private:
  std::optional<StatType> statType;
};

// The page of the rings below. The fewer a player has, the larger they are.
class outgame_ui_view_globalStats_contentProgress : public Component {
 public:
  static void Describe(Class<outgame_ui_view_globalStats_contentProgress>& c);

  void LateFrame() override;

  Ref<engine::RectTransform> rings;
};

// A ring that closes as one kind of content is completed. It hides while that content is locked.
class outgame_ui_view_globalStats_contentProgress_element : public GrowthObserver {
 public:
  static void Describe(Class<outgame_ui_view_globalStats_contentProgress_element>& c);

  Ref<Node> completeObject, inProgressObject;
  Ref<engine::Text> completeText, progressText;
  Ref<engine::Image> progressImage;
  UserData::ContentProgress::Type contentType{};

 protected:
  void OnChanged() override;
};
