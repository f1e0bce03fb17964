/*
 * Shows an image as a progress ring: Show switches it on and fades it in over a second,
 * SetProgress fills it, UpdatePos moves it, and Hide resets it.
 */
#include "Scenes/outgame/hud/outgame_ui_longclick.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"

DESCRIBE(outgame_ui_longclick, Component, img);

void outgame_ui_longclick::Show() {
  // Makes repeated calls harmless: the fade does not start over while the ring is shown.
  if (img->IsEnabled()) return;
  img->SetEnabled(true);
  fade = StartRoutine(FadeIn());
}

void outgame_ui_longclick::Hide() {
  fade.Stop();
  img->SetFillAmount(0);
  img->SetEnabled(false);
}

void outgame_ui_longclick::SetProgress(float percentage) { img->SetFillAmount(percentage); }

void outgame_ui_longclick::UpdatePos(Vec3 screenPos) {
  const auto point = img->GetRectTransform().Parent()->ScreenToLocal(Vec2(screenPos));
  // Without a local point the ring stays where it was.
  if (point) img->GetNode().SetLocalPosition({*point, 0});
}

Routine outgame_ui_longclick::FadeIn() {
  for (float seconds = 0; seconds < 1; seconds += Time::UnscaledDelta()) {
    img->SetAlpha(seconds);
    co_await NextFrame();
  }
  img->SetAlpha(1);
}
