#include <gmock/gmock.h>

#include "App/Main_sound.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Sound/SoundClip.h"
#include "Engine/Sound/SoundSource.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "app/Root.h"
#include "support/Frames.h"
#include "support/StickFigure.h"

namespace {

struct AnimationSounds : Root {
  static Node& Make(std::string_view text) {
    static std::vector<std::unique_ptr<Template>> templates;
    return templates.emplace_back(Template::FromText("noisy", text))->Instantiate(engine::World::Root());
  }
  static bool IsHeard() { return root().Sound->sfx->IsPlaying(); }

  engine::Camera& camera = Spawn<engine::Camera>();
};

TEST_F(AnimationSounds, AClipPlaysTheSoundsOfItsListAndNothingBeyondIt) {
  Make(R"({"Animation_SFXPlayer": {"clipList": ["sound/sfx/work/bubble", "sound/sfx/work/chop"]},
           "ClipPlayer": {"clip": "animation/chime"}})");
  engine::World::Step(0.1f);
  EXPECT_FALSE(IsHeard());
  while (!IsHeard() && Time::Now() < 2) StepFrames();
  EXPECT_TRUE(IsHeard());
}

TEST_F(AnimationSounds, AnEventPlaysTheSkinsOwnSound) {
  Node& actor =
      Make(R"({"KervoAnimationHelper": {}, "KervoSkinManager": {"skinType": "SkinPredefined", "skinObj": "skin"},
    "/skin": {"Skeleton": {}, "skin_prefab": {"sfxs": "."},
              "skin_prefab_sfx": {"sfxSpawnDatas": [{"sfxID": "grunt", "sfxClipPath": "sound/sfx/work/chop"}]}}})");
  actor.GetBelow<engine::Skeleton>()->SetRig(&StickRig());
  actor.Get<KervoSkinManager>()->Initialize({}, nullptr);
  EXPECT_FALSE(IsHeard());
  actor.Get<KervoAnimationHelper>()->SetAnimation("Grunt");
  EXPECT_TRUE(IsHeard());
}

TEST_F(AnimationSounds, AStepSoundsLikeTheFloorAndIsSilentWhereNoCameraLooks) {
  Node& actor = Make(R"({"KervoAnimationHelper": {}, "/skin": {"Skeleton": {}}})");
  actor.GetBelow<engine::Skeleton>()->SetRig(&StickRig());
  actor.Get<KervoAnimationHelper>()->FindAndInitialize();
  const auto heard = [&] {
    StepSeconds(0.5f);
    actor.Get<KervoAnimationHelper>()->SetAnimation("Tread", {.canTransitSelf = true});
    StepFrames();
    const auto sounds = engine::Mixer::Sounding();
    return sounds.empty() ? "" : sounds[0].clip->name;
  };
  EXPECT_THAT(heard(), testing::MatchesRegex("step(_[0-9])?"));
  Make(R"({"SceneryRenderer_Fight": {"scenery": "stage_002"}})");
  EXPECT_THAT(heard(), testing::StartsWith("step_wood"));
  camera.SetEnabled(false);
  EXPECT_EQ(heard(), "");
}

}  // namespace
