#pragma once

#include "Engine/Input/Pointer.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class data_character_element_worldeffect;
namespace engine {
class Image;
class Text;
}  // namespace engine

// A world effect's picture and words (prefabs/widgets/trouble_info).
class ui_worldeffectInfo : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<ui_worldeffectInfo>& c);

  void Initialize(const Value& value) override;

  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_info;
};

// The same on a panel that the buttons below it show and hide (prefabs/widgets/trouble_row).
class ui_worldeffectButton_viewer : public Component {
 public:
  static void Describe(Class<ui_worldeffectButton_viewer>& c);

  void Show(const data_character_element_worldeffect& worldEffect);
  void Hide() { panel->SetActive(false); }

  void Enabled() override;

  Ref<Node> panel;
  Ref<engine::Image> img_icon;
  Ref<engine::Text> text_info;
};

// A world effect's picture, which explains itself for as long as it is held (prefabs/widgets/trouble_button).
class ui_worldeffectButton : public Component,
                             public IPrefabInitializable,
                             public engine::PressListener,
                             public engine::HoverListener {
 public:
  static void Describe(Class<ui_worldeffectButton>& c);

  void Initialize(const Value& value) override;
  void PointerDown(const engine::PointerEvent&) override { Explain(true); }
  void PointerUp(const engine::PointerEvent&) override { Explain(false); }
  void PointerExit(const engine::PointerEvent&) override { Explain(false); }

  Ref<engine::Image> img_icon;

 private:
  void Explain(bool shown);

  const data_character_element_worldeffect* initData = nullptr;
};
