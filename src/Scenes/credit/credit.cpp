/*
 * Rolls the credits as a single routine that fades each page in, holds it and fades it out, then
 * leaves for the outgame scene. Enabling the component starts the roll from the first page.
 */
#include "Scenes/credit/credit.h"

#include <algorithm>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "App/SceneTransfer.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Utilities/Script/ScriptLiterals.h"

DESCRIBE(credit, Component, parent, canvasGroup, startDelay, endDelay, fadeTime, totalSeconds, On_Exit);

void credit::Enabled() {
  // The pages are read once, since ReadPages appends to the list and adds to totalLength.
  if (list.empty()) ReadPages();
  cor.Stop();
  cor = StartRoutine(Roll());
}

void credit::ReadPages() {
  for (const auto& page : parent->Children()) {
    list.push_back({page.get(), ScriptLiterals::ParseToFloat(page->Name(), "credit")});
    totalLength += list.back().time + 2 * fadeTime;
  }
}

Routine credit::Roll() {
  // Two pages of 4 seconds with fadeTime 1 make 12; for 60 seconds the speed is 0.2, so each page
  // holds for 20 seconds and each fade takes 5. The delays come on top.
  const float speed = totalLength / totalSeconds;
  canvasGroup->alpha = 0;
  for (const Element& page : list) page.obj->SetActive(false);
  Main::ins()->Sound->Play_BGM("credit");
  co_await Seconds(startDelay);

  for (size_t i = 0; i < list.size(); ++i) {
    list[i].obj->SetActive(true);
    co_await Fade(1, speed);
    co_await Seconds(list[i].time / speed);
    co_await Fade(0, speed);
    list[i].obj->SetActive(false);
  }

  co_await Seconds(endDelay);
  On_Exit();
}

Routine credit::Fade(float to, float speed) {
  while (canvasGroup->alpha != to) {
    co_await NextFrame();
    const float step = Time::Delta() / fadeTime * speed;
    // The clamp lands exactly on the goal, which the loop's comparison needs to end.
    canvasGroup->alpha = to > 0 ? std::min(canvasGroup->alpha + step, to) : std::max(canvasGroup->alpha - step, to);
  }
}

void credit::On_Exit() { Main::ins()->ChangeScene("outgame", outgame_InitState::none); }
