#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Data/Economy/Skin.h"
#include "Data/Economy/TownBackground.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_townSkin_info;
class ui_button_selectable;
class ui_button_selectable_tab;
namespace engine {
class CanvasGroup;
class Image;
class Text;
struct SoundClip;
}  // namespace engine

// The catalogue of the town: carts, front and back furniture and backgrounds, a page each. It is opened with a skin,
// or else on what it showed last.
class outgame_ui_view_townSkin : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static constexpr int kBackgroundPage = 3;

  static void Describe(Class<outgame_ui_view_townSkin>& c);

  // What a page of skins lists under the player's style filter.
  static data_skin_container::List SkinsOf(int page);

  void Initialize(const Value& value) override;
  void Open_Page(const data_skin_element* element, bool playSfx);
  void Open_Page(const data_townBackground_element* element, bool playSfx);
  // On what the town has of that kind, or else the first. A filter may leave it empty.
  void Open_Page(int page, bool playSfx);
  const std::vector<Ref<ui_button_selectable_tab>>& buttons();

  void OnClick_Gacha();
  void OnClick_Edit();
  void On_Esc() override;

  const engine::SoundClip* clip_onOpenPage = nullptr;
  Ref<Node> parent_buttons, parent_pages, styleFilter, tutorial_edit, tutorial_pageBound;
  Ref<outgame_ui_view_townSkin_info> info;
  int currentPage = 0;
  const DataElement_Json* currentObject = nullptr;
  Refresher OnChangedPage;

 private:
  void Show(int page, const DataElement_Json* element, bool playSfx);

  std::vector<Ref<ui_button_selectable_tab>> _buttons;
};

// A page of skins. When the filter takes the chosen one away, it chooses another.
class outgame_ui_view_townSkin_list : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_list>& c);

  int page = 0;
  PrefabPooler pooler;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_townSkin_element : public Observer_MultiRefresher_PrefabElement<data_skin_element_playable> {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_element>& c);

  void OnClick();

  Ref<engine::CanvasGroup> canvasGroup;
  Ref<ui_button_selectable> button;
  PrefabInstantiator skinElement;
  Ref<Node> obj_notice, obj_equiped;

 protected:
  void Set_refreshers() override;
  void Initialize() override { OnChanged(); }
  void OnChanged() override;
};

class outgame_ui_view_townSkin_background : public Component {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_background>& c);

  void Enabled() override;

  PrefabPooler pooler;
};

class outgame_ui_view_townSkin_background_element
    : public Observer_MultiRefresher_PrefabElement<data_townBackground_element> {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_background_element>& c);

  void OnClick();

  Ref<engine::CanvasGroup> canvasGroup;
  Ref<ui_button_selectable> button;
  Ref<Node> obj_notice, obj_equiped, obj_locked;
  Ref<engine::Image> img_icon, img_styleIcon;

 protected:
  void Set_refreshers() override;
  void Initialize() override { OnChanged(); }
  void OnChanged() override;
};

// The dot on a tab whose page has something new, or something that can be paid.
class outgame_ui_view_townSkin_button : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_button>& c);

  int page = 0;
  Ref<Node> obj_new;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_townSkin_styleFilter : public Observer {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_styleFilter>& c);

  Refresher* refresher() override;
  void OnClick_Change();

  Ref<engine::Image> img_styleIcon;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_townSkin_totalStat : public Observer {
 public:
  static void Describe(Class<outgame_ui_view_townSkin_totalStat>& c);

  Refresher* refresher() override;

  Ref<engine::Text> text_totalStat;

 protected:
  void OnChanged() override;
};
