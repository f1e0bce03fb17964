/*
 * Fills a stage marker with its guest, name and progress.
 */
#include "Scenes/outgame/view/mainStory/StageGauge.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"

void StageGauge::Describe(Class<StageGauge>& c) { MEMBERS(img_progress, img_guest, text_name, obj_done); }

float StageGauge::FillOf(int progress, int max) {
  constexpr float kEmpty = 0.12f, kRange = 0.76f;
  // Maps progress onto 0.12 to 0.88 of the picture: 2 of 4 gives 0.12 + 0.76 * 0.5 = 0.5. Progress
  // beyond max stays at 0.88, and a max of 0 gives 0.12 without dividing.
  return kEmpty + kRange * (max > 0 ? std::clamp(static_cast<float>(progress) / static_cast<float>(max), 0.f, 1.f) : 0);
}

void StageGauge::Draw(int progress, int max) {
  img_progress->SetFillAmount(FillOf(progress, max));
  obj_done->SetActive(progress >= max);
}

void StageGauge::Introduce(std::string_view guestCard, const std::string& name) {
  img_guest->SetSprite(engine::Sprite::Load(guestCard));
  text_name->SetText(name);
}

void StageGauge::Set_Stranger(bool isStranger) {
  img_guest->SetColor(isStranger ? Color(0, 0, 0, 0.25f) : engine::kWhite);
}
