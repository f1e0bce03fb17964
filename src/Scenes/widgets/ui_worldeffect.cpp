#include "Scenes/widgets/ui_worldeffect.h"

#include "Data/Characters/Character.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"

REGISTER_CLASS(ui_worldeffectInfo);
void ui_worldeffectInfo::Describe(Class<ui_worldeffectInfo>& c) {
  c.Base<Component>();
  c.Field("img_icon", &ui_worldeffectInfo::img_icon);
  c.Field("text_info", &ui_worldeffectInfo::text_info);
}

void ui_worldeffectInfo::Initialize(const Value& value) {
  const auto* worldEffect = value.As<data_character_element_worldeffect>();
  if (!worldEffect) return;
  img_icon->SetSprite(worldEffect->icon());
  text_info->SetText(worldEffect->ToString_info());
}

REGISTER_CLASS(ui_worldeffectButton_viewer);
void ui_worldeffectButton_viewer::Describe(Class<ui_worldeffectButton_viewer>& c) {
  c.Base<Component>();
  c.Field("panel", &ui_worldeffectButton_viewer::panel);
  c.Field("img_icon", &ui_worldeffectButton_viewer::img_icon);
  c.Field("text_info", &ui_worldeffectButton_viewer::text_info);
}

void ui_worldeffectButton_viewer::Show(const data_character_element_worldeffect& worldEffect) {
  img_icon->SetSprite(worldEffect.icon());
  text_info->SetText(worldEffect.ToString_info());
  panel->SetActive(true);
}

REGISTER_CLASS(ui_worldeffectButton);
void ui_worldeffectButton::Describe(Class<ui_worldeffectButton>& c) {
  c.Base<Component>();
  c.Field("img_icon", &ui_worldeffectButton::img_icon);
}

void ui_worldeffectButton::Initialize(const Value& value) {
  initData = value.As<data_character_element_worldeffect>();
  img_icon->SetSprite(initData ? initData->icon() : nullptr);
}

void ui_worldeffectButton::Explain(bool shown) {
  auto* viewer = GetNode().GetAbove<ui_worldeffectButton_viewer>();
  if (!viewer) return;
  shown&& initData ? viewer->Show(*initData) : viewer->Hide();
}
