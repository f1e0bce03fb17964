/*
 * Fades a coloured sheet over the story frame by frame, passes a confirmed skip on to the story's
 * manager, and sways the arrow that asks for a tap.
 */
#include "Scenes/story/story_ui.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_manager.h"

DESCRIBE(story_ui_fader, Component, img_fader);

void story_ui_fader::Created() { img_fader->SetEnabled(false); }

Routine story_ui_fader::Cover(Color color, float time) {
  img_fader->SetEnabled(true);
  // With a time of 0 the loop is passed over, so nothing is divided by it and the full colour
  // appears at once.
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

DESCRIBE(story_ui_warning, Component, OnClick_OK, OnClick_Cancel);

void story_ui_warning::OnClick_OK() {
  // There may be no manager; the question closes all the same.
  if (story_manager* manager = GetNode().GetAbove<story>()->manager()) manager->OnSkipClicked();
  GetNode().SetActive(false);
}

DESCRIBE(story_ui, Component, fader, OPTIONAL(ui_debug), button_skip, warning, OnClick_Skip);

void story_ui::Initialize(story& scene) {
  root = &scene;
  warning->GetNode().SetActive(false);
}

DESCRIBE(story_ui_next, Component, icon);

void story_ui_next::Frame() {
  animTime += Time::Delta() * 0.5f;
  // A triangle wave from 0 to 1 and back, which moves the arrow between -2.5 and 2.5 units. The
  // phase grows by 2.5 a second and repeats at 2, so one sway takes 0.8 s.
  const float pingpong = 1 - std::abs(std::fmod(animTime * SPEED, 2.f) - 1);
  icon->SetLocalPosition(startPos + Vec3((pingpong - 0.5f) * AMOUNT, 0, 0));
}
