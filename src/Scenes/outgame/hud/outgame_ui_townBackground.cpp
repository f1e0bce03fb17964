#include "Scenes/outgame/hud/outgame_ui_townBackground.h"

#include "App/BuildHelper_Asset.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/RenderTarget.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"
#include "Utilities/AppServices.h"

REGISTER_CLASS(outgame_ui_townBackground);
void outgame_ui_townBackground::Describe(Class<outgame_ui_townBackground>& c) {
  c.Base<Component>();
  c.Field("img", &outgame_ui_townBackground::img);
}

void outgame_ui_townBackground::Enabled() {
  outgame::ins->town->cam()->OnStillChanged.action.AddOnce(this, &outgame_ui_townBackground::ShowStill);
  ShowStill();
}

void outgame_ui_townBackground::ShowStill() {
  const auto& newest = outgame::ins->town->cam()->blur_texture2d;
  img->SetSprite(newest ? &newest->AsSprite() : nullptr);
  still = newest;
}

REGISTER_CLASS(outgame_ui_title);
void outgame_ui_title::Describe(Class<outgame_ui_title>& c) {
  c.Base<Component>();
  c.Field("title_ko", &outgame_ui_title::title_ko);
  c.Field("title_en", &outgame_ui_title::title_en);
  c.Field("title_cn", &outgame_ui_title::title_cn);
}

void outgame_ui_title::Created() {
  for (auto* text : GetNode().GetAllBelow<engine::Text>())
    text->SetText(BuildHelper_Asset::Current().versionFullString());

  const std::string_view language = AppServices::Language();
  title_ko->SetActive(language == "ko");
  title_en->SetActive(language == "en");
  title_cn->SetActive(language != "ko" && language != "en");
}
