#include "Scenes/story/story_ui.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_manager.h"

REGISTER_CLASS(story_ui_fader);
void story_ui_fader::Describe(Class<story_ui_fader>& c) {
  c.Base<Component>();
  c.Field("img_fader", &story_ui_fader::img_fader);
}

void story_ui_fader::Created() { img_fader->SetEnabled(false); }

Routine story_ui_fader::Cover(Color color, float time) {
  img_fader->SetEnabled(true);
  for (float elapsed = 0; elapsed < time; elapsed += Time::Delta()) {
    img_fader->SetColor(color.WithAlpha(elapsed / time));
    co_await NextFrame();
  }
  img_fader->SetColor(color);
}

Routine story_ui_fader::Uncover(Color color, float time) {
  img_fader->SetEnabled(true);
  for (float left = time; left > 0; left -= Time::Delta()) {
    img_fader->SetColor(color.WithAlpha(left / time));
    co_await NextFrame();
  }
  img_fader->SetColor(color.WithAlpha(0));
  img_fader->SetEnabled(false);
}

REGISTER_CLASS(story_ui_warning);
void story_ui_warning::Describe(Class<story_ui_warning>& c) {
  c.Base<Component>();
  c.Method("OnClick_OK", &story_ui_warning::OnClick_OK);
  c.Method("OnClick_Cancel", &story_ui_warning::OnClick_Cancel);
}

void story_ui_warning::OnClick_OK() {
  if (story_manager* manager = GetNode().GetAbove<story>()->manager()) manager->OnSkipClicked();
  GetNode().SetActive(false);
}

REGISTER_CLASS(story_ui);
void story_ui::Describe(Class<story_ui>& c) {
  c.Base<Component>();
  c.Field("fader", &story_ui::fader);
  c.Field("ui_debug", &story_ui::ui_debug);
  c.Field("button_skip", &story_ui::button_skip);
  c.Field("warning", &story_ui::warning);
  c.Method("OnClick_Skip", &story_ui::OnClick_Skip);
}

void story_ui::Initialize(story& scene) {
  root = &scene;
  warning->GetNode().SetActive(false);
}

REGISTER_CLASS(story_ui_next);
void story_ui_next::Describe(Class<story_ui_next>& c) {
  c.Base<Component>();
  c.Field("icon", &story_ui_next::icon);
}

void story_ui_next::Frame() {
  animTime += Time::Delta() * 0.5f;
  const float pingpong = 1 - std::abs(std::fmod(animTime * SPEED, 2.f) - 1);
  icon->SetLocalPosition(startPos + Vec3((pingpong - 0.5f) * AMOUNT, 0, 0));
}
