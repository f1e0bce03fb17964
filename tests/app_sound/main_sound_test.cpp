#include <gtest/gtest.h>

#include "App/Main_AssetBundle.h"
#include "App/Main_AtlasHolder.h"
#include "App/Main_sound.h"
#include "Engine/Sound/SoundSource.h"
#include "support/Frames.h"

namespace {

class MainSound : public testing::Test {
 protected:
  MainSound() { bundles.LoadAssetBundles(); }

  static std::string Playing(const engine::SoundSource* source) {
    return source->IsPlaying() ? source->clip->name : "";
  }

  Main_AssetBundle& bundles = Spawn<Main_AssetBundle>();
  Main_sound& sound = bundles.GetNode().Add<Main_sound>();
};

TEST_F(MainSound, MusicPlaysItsIntroOnceAndThenItsLoop) {
  sound.Play_BGM("title", 3);
  EXPECT_EQ(sound.bgm_volume(), 1);
  StepSeconds(sound.LoadBGMIntro("title")->Length() + 1);
  EXPECT_EQ(Playing(sound.bgm_intro), "");
  EXPECT_EQ(Playing(sound.bgm_loop), "title_loop");
  EXPECT_NEAR(sound.bgm_loop->Time(), 1, 0.02f);

  sound.Play_BGM("victory", 0.4f);  // has no loop
  EXPECT_EQ(Playing(sound.bgm_intro), "victory_intro");
  EXPECT_EQ(Playing(sound.bgm_loop), "");

  sound.Play_BGM("no such tune");
  EXPECT_EQ(Playing(sound.bgm_intro), "");
  EXPECT_EQ(sound.bgm_volume(), 0.4f);
}

TEST_F(MainSound, ASecondFadeGoesOnFromTheVolumeReached) {
  sound.FadeOut_BGM_AndPlay("title", 2);
  EXPECT_EQ(Playing(sound.bgm_intro), "title_intro") << "nothing was playing, so nothing fades";

  sound.FadeOut_BGM_AndPlay("story", 2);
  StepSeconds(0.25f);
  EXPECT_NEAR(sound.bgm_loop->volume, 0.5f, 0.04f);
  sound.FadeOut_BGM_AndPlay("fight", 1);
  StepSeconds(0.45f);
  EXPECT_EQ(Playing(sound.bgm_intro), "title_intro");
  StepSeconds(0.1f);
  EXPECT_EQ(Playing(sound.bgm_intro), "fight_intro");
  EXPECT_EQ(sound.bgm_volume(), 1);

  sound.FadeOut_BGM(4);
  StepSeconds(0.3f);
  EXPECT_FALSE(sound.bgm_intro->IsPlaying() || sound.bgm_loop->IsPlaying());
  EXPECT_EQ(sound.bgm_volume(), 0);
}

TEST_F(MainSound, ResumedMusicGoesOnWhereItWasLeft) {
  const auto intro = static_cast<float>(sound.LoadBGMIntro("story")->Length());
  sound.Resume_BGM("story");
  EXPECT_EQ(sound.bgm_volume(), 1) << "it was never left, and begins as always";
  for (const float left : {intro - 2, intro + 3}) {
    StepSeconds(left - (left > intro ? intro - 2 : 0));
    sound.Play_BGM("victory");
    StepSeconds(1);
    sound.Resume_BGM("story");
    EXPECT_EQ(sound.bgm_volume(), 0) << "a tune that begins in its middle rises";
    EXPECT_EQ(Playing(sound.bgm_intro), left < intro ? "story_intro" : "");
    EXPECT_NEAR(left < intro ? sound.bgm_intro->Time() : intro + sound.bgm_loop->Time(), left, 0.05f);
  }
  StepSeconds(1.1f);
  EXPECT_EQ(sound.bgm_volume(), 1);
}

TEST_F(MainSound, PlayingMusicEndsItsFadeButPlayingAnAmbientDoesNot) {
  sound.Play_BGM("title");
  sound.Play_Ambient("sea");
  sound.FadeOut_BGM_AndPlay("story", 1);
  sound.FadeOut_Ambient_AndPlay("cave");
  StepSeconds(0.5f);
  sound.Play_BGM("fight");
  sound.Play_Ambient("wind");
  StepSeconds(0.9f);
  EXPECT_EQ(Playing(sound.ambient), "wind");
  StepSeconds(0.2f);
  EXPECT_EQ(Playing(sound.ambient), "cave");
  EXPECT_EQ(Playing(sound.bgm_intro), "fight_intro");

  sound.FadeOut_Ambient_AndPlay("sea");
  sound.Stop_Ambient();
  StepSeconds(1.1f);
  EXPECT_EQ(Playing(sound.ambient), "");
}

TEST_F(MainSound, OneEffectSoundsAtMostEveryTenthOfASecond) {
  const auto plays = [&](std::string_view name) {
    sound.sfx->Stop();
    sound.Play_SFX(name);
    return sound.sfx->IsPlaying();
  };
  EXPECT_TRUE(plays("outgame/sfx_coin"));
  EXPECT_TRUE(plays("outgame/sfx_pop_pos"));
  EXPECT_FALSE(plays("outgame/no such effect"));
  StepSeconds(0.07f);
  EXPECT_FALSE(plays("outgame/sfx_coin"));
  StepSeconds(0.07f);
  EXPECT_TRUE(plays("outgame/sfx_coin"));
}

TEST_F(MainSound, SlowMotionLowersEffectsAndMufflesTheRest) {
  for (const auto& [scale, cutoff] : {std::pair{1.f, 22000.f}, {0.5f, 10333.f}, {0.f, 1000.f}, {2.f, 22000.f}}) {
    sound.Set_deltaTime(scale);
    EXPECT_EQ(sound.audioMixer.GetFloat("Sfx_Pitch"), scale);
    EXPECT_NEAR(*sound.audioMixer.GetFloat("Bgm_Cutoff"), cutoff, 1);
    EXPECT_NEAR(*sound.audioMixer.GetFloat("Ambient_Cutoff"), cutoff, 1);
  }
}

TEST_F(MainSound, TheInterfaceAnswersAtOnceWhileAFightStandsStill) {
  sound.Set_deltaTime(0);
  sound.Play_SFX("outgame/tick");
  sound.Play_SFX("fight/common/hit_heavy");
  StepFrames();
  const auto sounds = engine::Mixer::Sounding();
  ASSERT_EQ(sounds.size(), 2);
  EXPECT_FALSE(sounds[0].paused);
  EXPECT_NEAR(sounds[0].pitch, 1, 0.02f);
  EXPECT_TRUE(sounds[1].paused);
}

TEST(AssetBundles, AMissingOneIsReportedAndTheOthersStillLoad) {
  Main_AssetBundle& bundles = Spawn<Main_AssetBundle>();
  Main_sound& sound = bundles.GetNode().Add<Main_sound>();
  EXPECT_EQ(bundles.GetAssetBundle("pet"), nullptr);

  std::string told;
  const auto load = [&] {
    bundles.LoadAssetBundles([&] { told += "complete"; }, [&](const std::string& text) { told += text; });
  };
  const auto all = std::exchange(bundles.defaultAssetBundles, {"pet", "sound/lost", "sound/ambient"});
  load();
  EXPECT_EQ(told, "Failed to load AssetBundle(sound/lost)!\n");
  EXPECT_EQ(bundles.AssetBundleLoadFailMessage(), told);
  EXPECT_TRUE(bundles.AssetBundleLoadFailed());
  EXPECT_NE(bundles.GetAssetBundle("pet")->LoadSprite("icon/pet_000"), nullptr);
  EXPECT_NE(sound.LoadAmbient("sea"), nullptr);
  EXPECT_EQ(sound.LoadBGMLoop("title"), nullptr) << "its bundle is not loaded";

  told.clear();
  bundles.defaultAssetBundles = all;
  load();
  EXPECT_EQ(told, "complete");
  EXPECT_FALSE(bundles.AssetBundleLoadFailed());
}

TEST(AtlasHolder, KnowsThePlaceholdersAndAnswersNoneForTheUnknown) {
  const auto& atlas = Spawn<Main_AtlasHolder>();
  EXPECT_NE(atlas.Get_Icon("skin.null"), nullptr);
  EXPECT_NE(atlas.Get_Icon("heroSD.null"), nullptr);
  EXPECT_EQ(atlas.Get_Icon("food.nothing"), nullptr);
}

}  // namespace
