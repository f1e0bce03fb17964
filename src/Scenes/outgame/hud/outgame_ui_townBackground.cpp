/*
 * Puts the newest blurred still of the town on an image, and picks the title to show. Enabled,
 * FollowCamera and ShowStill form a chain: the first two subscribe to an event and then run the
 * next step at once, so a still that exists already is shown without waiting.
 */
#include "Scenes/outgame/hud/outgame_ui_townBackground.h"

#include "App/BuildHelper_Asset.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"
#include "Utilities/AppServices.h"

DESCRIBE(outgame_ui_townBackground, Component, img);

void outgame_ui_townBackground::Enabled() {
  outgame::ins->town->background->OnBackgroundChanged.action.AddOnce(this, &outgame_ui_townBackground::FollowCamera);
  FollowCamera();
}

void outgame_ui_townBackground::FollowCamera() {
  outgame::ins->town->cam()->OnStillChanged.action.AddOnce(this, &outgame_ui_townBackground::ShowStill);
  ShowStill();
}

void outgame_ui_townBackground::ShowStill() {
  // Before the first blur there is no texture, and the image keeps its present one.
  if (const auto& newest = outgame::ins->town->cam()->blur_texture2d) img->SetTarget(newest);
}

DESCRIBE(outgame_ui_title, Component, title_ko, title_en, title_cn);

void outgame_ui_title::Created() {
  for (auto* text : GetNode().GetAllBelow<engine::Text>())
    text->SetText(BuildHelper_Asset::Current().versionFullString());

  const std::string_view language = AppServices::Language();
  title_ko->SetActive(language == "ko");
  title_en->SetActive(language == "en");
  // Takes every remaining language, so exactly one title is active.
  title_cn->SetActive(language != "ko" && language != "en");
}
