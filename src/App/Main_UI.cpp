/*
 * Fades a cover image in and out around a change of scene. IE_FadeOut raises its alpha from
 * wherever it stands, and IE_FadeIn starts at full, waits for pictures and lowers it again. The
 * image's enabled flag and alpha are all the state they share.
 */
#include "App/Main_UI.h"

#include "App/Main_SaveWatch.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Play/Application.h"
#include "Engine/Ui/Image.h"

DESCRIBE(Main_UI, Component, fader, saveWatch);

DESCRIBE(Main_UI_Fader, Component, img_fader);

void Main_UI_Fader::Created() { img_fader->SetEnabled(false); }

Routine Main_UI_Fader::IE_FadeOut() {
  // The alpha of a disabled image is ignored. A cover still up at 0.4 needs only 0.6 seconds more.
  float elapsed = img_fader->IsEnabled() ? img_fader->GetColor().a : 0;
  img_fader->SetEnabled(true);
  do {
    img_fader->SetAlpha(elapsed);
    elapsed += Time::Delta();
    co_await NextFrame();
  } while (elapsed < 1);
}

bool Main_UI_Fader::IsHiding() const { return img_fader->IsEnabled() && img_fader->GetColor().a > 0.5f; }

void Main_UI_Fader::LoadScenePictures() const { engine::LoadPicturesBehind(img_fader->GetColor()); }

Routine Main_UI_Fader::IE_FadeIn() {
  img_fader->SetEnabled(true);
  img_fader->SetAlpha(1);
  // A play or a benchmark draws only the frames that it looks at.
  if (engine::Application::IsInRealTime()) {
    LoadScenePictures();
    while (engine::IsLoadingPictures()) co_await NextFrame();
  }

  for (float left = 1; left > 0;) {
    img_fader->SetAlpha(left);
    left -= Time::Delta();
    co_await NextFrame();
  }
  img_fader->SetEnabled(false);
}
