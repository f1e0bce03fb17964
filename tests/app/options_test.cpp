#include "App/Main_sound.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Platform/Preferences.h"
#include "Engine/Play/Application.h"
#include "Presentation/Effects/FxElement.h"
#include "Root.h"

using engine::Preferences;

namespace {

using Options = Root;

float Mixer(std::string_view parameter) { return Main::ins()->Sound->audioMixer.GetFloat(parameter).value(); }

TEST_F(Options, AreStoredInTheirFixedFormAndComeBack) {
  Main_Options& options = *root().options;
  options.Set_graphic_frameRate(30);
  options.Set_sound_bgm(0.5f);
  options.Set_forceMute(true);
  EXPECT_FALSE(Preferences::Has("options"));
  options.SaveOptions();
  EXPECT_EQ(Preferences::GetString("options"),
            R"({"graphic_frameRate":30,"graphic_highResolution":false,"graphic_hideNpc":false,"sound_mute":false,)"
            R"("sound_ambient":1,"sound_bgm":0.5,"sound_sfx":1,"effect_glow":1,"alarm_cook":true,)"
            R"("alarm_stamina":true,"ui_skip":false,"sound_cook":true,"fight_text":true,"sciencific_notation":false,)"
            R"("language":"en"})");

  options.Set_graphic_frameRate(60);
  options.Set_sound_bgm(1);
  Main_Options().LoadOptions();
  EXPECT_EQ(engine::Application::TargetFrameRate(), 30);
  EXPECT_NEAR(Mixer("Bgm_Volume"), -6.02f, 0.01f);
  EXPECT_EQ(Mixer("Master_Volume"), 0);
}

TEST_F(Options, WhatIsMissingOrWrongNeverMeansSilenceOrStandstill) {
  const struct {
    const char *stored, *language;
    int frameRate;
  } cases[] = {{"", "", 60},
               {R"({"language": ""})", "ko", 60},
               {R"({"graphic_frameRate": 0, "sound_sfx": 9, "language": "zh"})", "zh", 15},
               {R"({"graphic_frameRate": 30, "sound_sfx": []})", "", 60},
               {R"({"graphic_frameRate": 30)", "", 60},
               {"null", "", 60}};
  for (const auto& [stored, language, frameRate] : cases) {
    Preferences::SetString("options", stored);
    Main_Options options;
    options.LoadOptions();
    EXPECT_EQ(options.language(), language) << stored;
    EXPECT_EQ(engine::Application::TargetFrameRate(), frameRate) << stored;
    EXPECT_EQ(Mixer("Sfx_Volume"), 0) << stored;
    EXPECT_TRUE(options.alarm_cook()) << stored;
  }
}

TEST_F(Options, VolumesAndMutesActAtOnce) {
  Main_Options& options = *root().options;
  options.Set_sound_ambient(-0.2f);
  options.Set_sound_sfx(0.1f);
  options.Set_forceMute(true);
  EXPECT_EQ(Mixer("Ambient_Volume"), -80);
  EXPECT_FLOAT_EQ(Mixer("Sfx_Volume"), -20);
  EXPECT_EQ(Mixer("Master_Volume"), -80);

  options.Set_sound_mute(true);
  options.Set_forceMute(false);
  EXPECT_EQ(Mixer("Master_Volume"), -80);
  options.Set_sound_mute(false);
  EXPECT_EQ(Mixer("Master_Volume"), 0);
}

TEST_F(Options, OnlyANewLanguageIsAnnounced) {
  Main_Options options;
  std::string announced;
  options.onLanguageChanged.AddListener(&options, [&] { announced += Concat(options.language(), ";"); });
  options.Set_language("zh");
  options.LoadOptions();
  for (const char* code : {"ko", "ko", "en"}) options.Set_language(code);
  EXPECT_EQ(announced, "ko;en;");
}

TEST_F(Root, TheGlowOptionAlsoWeakensTheFlashOfAHitEffect) {
  const auto flashAt = [this](float glow) {
    root().options->Set_effect_glow(glow);
    auto& figure = engine::World::Root().AddChild("figure").Add<engine::SpriteRenderer>();
    Node& hit = Template::Load("prefabs/effect/public/hit_Melee")->Instantiate(engine::World::Root());
    hit.Get<FxElement>()->SetFigure(&figure.GetNode());
    player.StepFrames(1);
    return figure.flash.a;
  };
  EXPECT_GT(flashAt(1), 0.3f);
  EXPECT_EQ(flashAt(0), 0);
}

}  // namespace
