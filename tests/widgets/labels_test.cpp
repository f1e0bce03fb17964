#include "Engine/Draw/Batch.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/Font.h"
#include "Engine/Ui/Text.h"
#include "Utilities/AppServices.h"
#include "Utilities/Vocabulary.h"
#include "support/Interface.h"

using engine::Text;
using Labels = InterfaceTest;

TEST_F(Labels, FollowTheLanguageWithWordsAndFontInTheSameFrame) {
  const AppServices::HookSet before = AppServices::Hooks();
  std::string language = "en", words;
  AppServices::Hooks().language = [&]() -> std::string_view { return language; };
  AppServices::Hooks().text = [&](std::string_view sheet, std::string_view code) -> std::string_view {
    return words = Concat(sheet, ":", code, ":", language);
  };
  Show(R"("/said": {"Text": {}, "say": "label/soup"},
          "/named": {"Text": {"font": "fonts/ui"}, "ui_text_setFont": {}},
          "/kept": {"Text": {"font": "fonts/ui"}, "ui_text_setFont": {}, "ui_text_setFontPrevent": {}})");
  EXPECT_EQ(The<Text>("said").GetText(), "label:soup:en");

  language = "zh-CN";
  AppServices::OnLanguageChanged().Invoke();
  StepFrames();
  EXPECT_EQ(The<Text>("said").GetText(), "label:soup:zh-CN");
  EXPECT_EQ(The<Text>("said").GetFont().name, "fonts/ui.zh-CN");
  EXPECT_EQ(The<Text>("named").GetFont().name, "fonts/ui.zh-CN");
  EXPECT_EQ(The<Text>("kept").GetFont().name, "fonts/ui");

  AppServices::Hooks() = before;
  AppServices::OnLanguageChanged().Invoke();
}

TEST_F(Labels, DecorationsPulseByTheSharedClock) {
  Show(R"("/glow": {"ColorArea": {"color": "#f00"}, "ui_alphaGlow": {"min": 1, "max": 0}},
          "/image": {"ColorArea": {}, "ui_alphaGlow_image": {"img": "."}},
          "/notice": {"ColorArea": {"color": "#f00"}, "ui_noticeIcon": {}},
          "/arrow": {"ui_arrowIcon": {"icon": "icon"}, "/icon": {"position": [0, 10]}})");
  StepFrames(23);  // 0.4 s
  const auto color = [this](std::string_view name) { return The<engine::Graphic>(name).GetColor(); };
  EXPECT_NEAR(color("glow").a, 0.2f, 1e-3);
  EXPECT_EQ(color("glow").g, 0);
  EXPECT_NEAR(color("image").a, 0.46f, 1e-3);
  EXPECT_NEAR(color("notice").a, 0.32f, 1e-3);
  EXPECT_EQ(color("notice").g, 1);
  EXPECT_NEAR(At("icon").LocalPosition().y, 12.5f, 1e-3);
}

TEST_F(Labels, AnEntranceEndsWhereTheTemplateSaysEvenWhenCutShort) {
  Show(R"("/panel": {"at": [100, 0, 50, 50], "ui_entrance": {"motion": "Slide"}})");
  EXPECT_LT(PlaceOf("panel")[0], 80);
  At("panel").SetActive(false);
  EXPECT_EQ(PlaceOf("panel")[0], 100);
  At("panel").SetActive(true);
  StepSeconds(0.3f);
  EXPECT_EQ(PlaceOf("panel")[0], 100);
  EXPECT_EQ(The<engine::CanvasGroup>("panel").alpha, 1);
}

TEST_F(Labels, ACellSlidesToWhereItsRowPutsIt) {
  Show(R"("/row": {"at": [100, 0, 200, 50], "Row": {},
            "/first": {"size": 50}, "/cell": {"size": 50, "ui_entrance": {"motion": "Slide"}}})");
  StepFrames(2);
  At("first").SetActive(false);
  StepSeconds(0.3f);
  EXPECT_EQ(PlaceOf("cell")[0], 100);
}

TEST_F(Labels, OneDialogAfterAnotherLeavesTheScreenDark) {
  Show(R"("/first": {"ui_exit": {}, "/scrim": {"extends": "prefabs/ui/scrim"}},
          "/second": {"active": false, "ui_exit": {}, "/dark": {"extends": "prefabs/ui/scrim"}})");
  StepSeconds(0.3f);
  At("first").SetActive(false);
  At("second").SetActive(true);
  EXPECT_EQ(The<engine::CanvasGroup>("dark").alpha, 1);
  EXPECT_FALSE(The<engine::RectTransform>("first").lingers);

  At("second").SetActive(false);
  StepSeconds(0.1f);
  At("first").SetActive(true);
  EXPECT_EQ(The<engine::CanvasGroup>("scrim").alpha, 0);
}

TEST_F(Labels, AClosedWindowIsGoneAtOnceButItsPictureFades) {
  Show(R"("/screen": {"/dialog": {"ui_exit": {}, "/panel": {"ColorArea": {}, "ui_entrance": {}},
            "/guest": {"scale": 99, "SpriteRenderer": {"sprite": "emoji/trophy"}}}})");
  const auto quads = [this] {
    engine::Batch batch;
    batch.Begin(engine::Mat4(1));
    canvas->Get<engine::Canvas>()->Submit(batch);
    return batch.QuadCount();
  };
  const auto close = [this](std::string_view name) {
    At("screen").SetActive(true);
    At("dialog").SetActive(true);
    StepSeconds(0.3f);
    At(name).SetActive(false);
    StepFrames(3);
  };

  close("dialog");
  EXPECT_EQ(quads(), 2);
  EXPECT_EQ(engine::Input::NodeAt({640, 360}), nullptr);
  EXPECT_LT(At("panel").LocalScale().x, 1);
  StepSeconds(0.12f);
  EXPECT_EQ(quads(), 0);

  close("dialog");
  At("dialog").SetActive(true);
  for (int frame = 0; frame < 15; ++frame, StepFrames()) EXPECT_EQ(The<engine::CanvasGroup>("dialog").alpha, 1);

  close("screen");
  EXPECT_EQ(quads(), 0);
}
