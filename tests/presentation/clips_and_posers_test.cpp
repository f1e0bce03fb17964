/*
 * Steps clips by hand and checks poses, positions, completions and log lines. The layered tests
 * share an animator that is filled while its node is inactive, so its row is complete when the
 * node is switched on; others call Play and Update on a player directly. The clips act as rulers:
 * slide moves x by 1 in a second and rise moves y by 1 in half a second, so a position tells which
 * clip ran and how far.
 */
#include <gmock/gmock.h>

#include "Data/Skills/SkillTable.h"
#include "Engine/Animation/Clip.h"
#include "Presentation/Animation/KervoPlayableAnimator.h"
#include "Presentation/Animation/KervoSkillAnimationExtension.h"
#include "Presentation/Animation/PlayableAnimation.h"
#include "Presentation/Animation/Posers.h"
#include "doubles/FakeFight.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/StickFigure.h"

using engine::Clip;
using engine::World;
using KervoPlayables::KervoPlayableAnimator;

namespace {

struct LayeredClips : testing::Test {
  LayeredClips() {
    node.SetActive(false);
    animator.layerInfos = {{0, {slide, rise}}, {1, {}}};
    animator.RefreshDatas();
    animator.AddOnAnimationComplete(0, this, &LayeredClips::OnComplete);
    // The same listener is added twice, yet done must name each completion once.
    animator.AddOnAnimationComplete(0, this, &LayeredClips::OnComplete);
    node.SetActive(true);
  }
  void OnComplete(int layer, const Clip* clip) {
    done += clip->name + " ";
    // Emptied before the call, so a completion raised by what it plays can't enter it again.
    if (afterwards) std::exchange(afterwards, {})();
  }

  LogCapture log;
  const Clip *slide = Clip::Load("animation/slide"), *rise = Clip::Load("animation/rise"),
             *spin = Clip::Load("animation/spin");
  KervoPlayableAnimator& animator = Spawn<KervoPlayableAnimator>();
  Node& node = animator.GetNode();
  std::string done;
  std::function<void()> afterwards;
};

TEST_F(LayeredClips, ARowPlaysOnceAndThenHasForgottenItsQueue) {
  World::Step(0.5f);
  EXPECT_EQ(node.LocalPosition().x, 0.5f);
  // Together 1.25, a quarter past slide's end; rise starts at 0 rather than 0.25, so it needs a
  // full 0.5 more.
  World::Step(0.75f);
  EXPECT_TRUE(animator.isLayerPlayingClip(0, 1));
  EXPECT_EQ(node.LocalPosition().y, 0) << "the overshoot is dropped";
  World::Step(0.5f);
  EXPECT_EQ(done, "slide rise ");
  animator.PlayLayer(0, true);
  EXPECT_FALSE(animator.isLayerPlaying(0));
  EXPECT_TRUE(log.Has("Failed To Play Layer 0"));
}

TEST_F(LayeredClips, ALoopingClipRestartsAtZeroAndKeepsItsQueueWaiting) {
  animator.PlayLayer(0, spin, true);
  animator.AddAnimation(0, rise);
  World::Step(1.3f);
  EXPECT_EQ(node.LocalPosition().z, 0);
  World::Step(1);
  EXPECT_EQ(done, "spin spin ");
  // The index counts in the layer's own row, where a clip handed to PlayLayer has no place.
  EXPECT_EQ(animator.LayerPlayingClipIndex(0), -1);
}

TEST_F(LayeredClips, ARefusedPlayLeavesTheQueueAlone) {
  // False refuses to replace what plays; true does not help where there is no such layer.
  animator.PlayLayer(0, spin, false);
  animator.PlayLayer(7, spin, true);
  World::Step(1);
  EXPECT_TRUE(animator.isLayerPlaying(0, "rise"));
  EXPECT_TRUE(log.Has("Layer 0 Already playing animations!"));
  EXPECT_TRUE(log.Has("Failed To Play Layer 7 / clip : spin"));
}

TEST_F(LayeredClips, ACompletionListenerMayPlayOnAnyLayer) {
  // Runs while layer 0 is still finishing slide with rise next in its row; the forced spin must
  // win.
  afterwards = [&] {
    animator.PlayLayer(1, rise, true);
    animator.PlayLayer(0, spin, true);
  };
  World::Step(1);
  EXPECT_EQ(done, "slide ");
  EXPECT_EQ(animator.GetAnimationClip(0), spin);
}

TEST_F(LayeredClips, NothingPlaysAfterItWasDisabled) {
  node.SetActive(false);
  node.SetActive(true);
  EXPECT_FALSE(animator.isLayerPlaying(0));
}

TEST_F(LayeredClips, NewLayerDataRestartsTheClipOrStopsARowThatIsPastIt) {
  KervoPlayableAnimator::AnimationPlayHelper player(World::Root().AddChild("other"), {{0, {slide, rise}}});
  player.Play(true);
  player.Update(1);
  player.Update(0.25f);
  EXPECT_EQ(player.currentClipPlayable(0)->time, 0.25f);
  // Both rows have a clip at index 1, so the place is kept and its time rewound; the one-clip row
  // below ends before that index.
  player.RefreshLayerData({0, {slide, rise}, true});
  EXPECT_EQ(player.currentClipPlayable(0)->clip, rise);
  EXPECT_EQ(player.currentClipPlayable(0)->time, 0);
  player.RefreshLayerData({0, {slide}});
  EXPECT_FALSE(player.currentClipPlayable(0));
}

TEST(ClipRow, SkipsMissingClipsAndHoldsItsLastPose) {
  Node& node = World::Root().AddChild("row");
  const Clip* clips[] = {Clip::Load("animation/slide"), nullptr, Clip::Load("animation/rise")};
  PlayableAnimation::AnimationPlayHelper row(node, clips);
  row.Play();
  // The surplus does not carry over: 2 seconds finish slide, pass the null and leave rise at its
  // start.
  row.Update(2);
  EXPECT_TRUE(row.isPlaying());
  row.Update(2);
  EXPECT_FALSE(row.isPlaying());
  EXPECT_EQ(node.LocalPosition().y, 1);
}

TEST(SkillTiming, AddsUpARowAndCountsEvents) {
  using namespace KervoSkillAnimationExtension;
  LogCapture log;
  for (const char* expected : {"NULL parent", "needs skeletonData"}) log.Allow(expected);
  const SkillAnimationInfo slide{.animation_name = "Slide"}, strike{BrimvaleAnimationType::Engine, "animation/strike"};
  data_skill_element skill;
  skill.animationInfos = {{BrimvaleAnimationType::Engine, "animation/rise"}, slide};
  EXPECT_EQ(timeline_length(skill, &StickRig()), -1);
  const data_skilltable_element table;
  skill.parent = &table;
  EXPECT_EQ(timeline_length(skill, &StickRig()), 1.5f);
  // The length of slide comes from the rig, so without one only rise's 0.5 is left of the 1.5.
  EXPECT_EQ(timeline_length(skill, nullptr), 0.5f);
  skill.animationInfoPlayType = SkillAnimationInfoPlayType::PickOneRandom;
  EXPECT_EQ(timeline_length(skill, &StickRig()), 0.5f);

  EXPECT_EQ(event_counts(strike, "PerformNextSkillAction", nullptr), 2);
  EXPECT_EQ(get_events(slide, &StickRig()), (Events{{"Step", 0}, {"Step", 0.5f}}));
}

TEST(Poser, HoldsAMomentAndStartsFromRestForAnotherAnimation) {
  engine::Skeleton& stick = SpawnStick();
  stick.byHand = false;
  auto& poser = stick.GetNode().Add<KervoSkelanimPoser>();
  poser.animationName = "Slide";
  poser.animationRate = 0.5f;
  // The rate picks a fixed moment, not a speed, so three frames leave the hand where it is.
  StepFrames(3);
  EXPECT_NEAR(stick.FindBone("hand")->Position().x, 2.5f, 1e-4f);
  poser.animationName = "Raise";
  StepFrames();
  EXPECT_NEAR(stick.FindBone("hand")->Position().x, 1, 1e-4f);
}

TEST(LookChain, SharesTheTurnAndDoesNotEaseInAPause) {
  Spawn<FakeFight>().timeScale = 0;
  auto& chain = Spawn<ExIK>();
  Node& neck = chain.GetNode().AddChild("neck");
  Node& head = neck.AddChild("head");
  chain.bones = {{&neck, 0.5f}, {&head, 1}};
  // On the far side from the new target, so any easing left at a time scale of 0 would show.
  chain.ikTargetFrom = {-5, 3, 0};
  chain.SetIKTarget({5, 0, 0});
  StepFrames();
  // The turn is 90 degrees: neck takes half and head all that remains, which points its back at
  // -x.
  EXPECT_NEAR(neck.LocalEuler().y, 45, 0.01f);
  EXPECT_NEAR(head.DirectionToWorld({0, 0, -1}).x, -1, 1e-4f);
}

}  // namespace
