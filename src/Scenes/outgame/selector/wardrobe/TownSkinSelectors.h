#pragma once

#include <string>

#include "Data/Rows.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Which style the lists of skins show. It stays open, so that the list behind it can be seen to change.
class outgame_ui_selector_styleFilter : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_selector_styleFilter>& c);

  void On_Esc() override;
  void Enabled() override;

  PrefabPooler pooler;
};

class outgame_ui_selector_styleFilter_element : public Observer_MultiRefresher, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_selector_styleFilter_element>& c);

  // A style's code; the empty one stands for all.
  void Initialize(const Value& value) override;
  void OnClick();

  Ref<engine::Image> icon;
  Ref<engine::Text> text_name;
  Ref<Node> selected;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  std::string myData;
};

// How many levels of a town skin to make at once. It closes by itself when not even one can be made.
class outgame_ui_selector_townSkinMultiCraft : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_selector_townSkinMultiCraft>& c);

  void Initialize(const Value& value) override;
  void OnSliderValueChanged();
  void OnClick_Ok();
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Text> text_amount, text_needCurrency;
  Ref<engine::Slider> slider_amount;
  Ref<engine::Image> img_skin, img_needCurrency;

 private:
  int Amount() const;

  const data_skin_element_playable* skin = nullptr;
  CurrencyAmount basePrice{};
  int canCraftAmount = 0;
};
