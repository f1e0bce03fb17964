#include "Scenes/widgets/ui_worldeffect.h"

#include "Data/Characters/Character.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Widgets/Dressing.h"

DESCRIBE(ui_worldeffectInfo, Component, img_icon, text_info);

void ui_worldeffectInfo::Initialize(const Value& value) {
  const auto* worldEffect = value.As<data_character_element_worldeffect>();
  if (!worldEffect) return;
  img_icon->SetSprite(worldEffect->icon());
  text_info->SetText(worldEffect->ToString_info());
}

DESCRIBE(ui_worldeffectButton_viewer, Component, panel, img_icon, text_info);

void ui_worldeffectButton_viewer::Show(const data_character_element_worldeffect& worldEffect) {
  img_icon->SetSprite(worldEffect.icon());
  text_info->SetText(worldEffect.ToString_info());
  panel->SetActive(true);
}

// A window that opens again says nothing about what was touched before.
void ui_worldeffectButton_viewer::Enabled() {
  Hide();
  if (auto* exit = panel->Get<ui_exit>()) exit->Vanish();
}

DESCRIBE(ui_worldeffectButton, Component, img_icon);

void ui_worldeffectButton::Initialize(const Value& value) {
  initData = value.As<data_character_element_worldeffect>();
  img_icon->SetSprite(initData ? initData->icon() : nullptr);
}

void ui_worldeffectButton::Explain(bool shown) {
  auto* viewer = GetNode().GetAbove<ui_worldeffectButton_viewer>();
  if (!viewer) return;
  shown&& initData ? viewer->Show(*initData) : viewer->Hide();
}
