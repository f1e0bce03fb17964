/*
 * Moves what is seen on the pier: the fisher with rod, line and fish, the trap, and the light of
 * the hour. The fisher's animator and the trap both hold gains back until PopRewardInfoIcons
 * throws them as icons from the place of the death effect. Both advance only through ManualUpdate,
 * with the time they are given, while the daylight reads the hour in each frame. The trap is shown
 * first, then ended by Reward or Uninstall; the trigger Hide in its clip takes it away and opens
 * the window with the haul, if there is one.
 */
#include "Scenes/fishing/fishing_world.h"

#include <cmath>
#include <ranges>

#include "Data/Economy/Skin.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Scenery/Daylight.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Engine/Sound/SoundSource.h"
#include "Presentation/Animation/EngineAnimationHelper.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Presentation/Display/AmbientManager.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/fishing/fishing_ui.h"
#include "Scenes/fishing/fishing_ui_rewards.h"
#include "Scenes/fishing/fishing_ui_window.h"
#include "Scenes/town/town_background.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"

namespace {

constexpr int kTouchTrack = 1, kLinePoints = 16;
constexpr float kReelSpeed = 10, kMusicFadeSeconds = 0.3f;

void Replay(FxElement& effect) {
  // Turning the node off and on makes an effect that is still running begin again.
  effect.GetNode().SetActive(false);
  effect.GetNode().SetActive(true);
  effect.Play();
}

void AdvanceIfShown(FxElement& effect, float deltaTime) {
  if (effect.GetNode().IsActive()) effect.OnUpdate(deltaTime);
}

}  // namespace

DESCRIBE(fishing_actor, Component);

KervoSkinManager& fishing_actor::skinManager() {
  if (!_skinManager) _skinManager = GetNode().Get<KervoSkinManager>();
  return *_skinManager;
}

KervoSkinManager_Effect& fishing_actor::effectManager() { return skinManager().effectManager(); }
KervoAnimationHelper& fishing_actor::animation_helper() { return *skinManager().animation_helper(); }
void fishing_actor::SetDirection(float next_direction) { skinManager().SetDirection(next_direction); }

void fishing_actor::Initialize(const InitializeData& value) {
  // Without a skin the actor keeps what it wears.
  if (value.skin) skinManager().Initialize(KervoSkinManager::SkinInitData(value.skin), nullptr);
}

DESCRIBE(fishing_rodline, Component, lineRenderer, fisher, fish, slack);

Node& fishing_rodline::rodTipBone() {
  if (!_rodTipBone) _rodTipBone = fisher->skinManager().GetSlotObject("RodTip");
  return *_rodTipBone;
}

void fishing_rodline::ShowRodLine() {
  // The points are set before the line is shown, or it would appear for a moment where it last
  // hung.
  SetLinePositions();
  GetNode().SetActive(true);
}

void fishing_rodline::SetLinePositions() {
  const Vec3 tip = rodTipBone().WorldPosition(), hook = fish->WorldPosition();
  auto& points = lineRenderer->points;
  // A taut line is straight and needs just its ends; a slack one gets 16 points for the curve.
  points.resize(slack == 0 ? 2 : kLinePoints);
  for (size_t i = 0; i < points.size(); ++i) {
    const float along = static_cast<float>(i) / static_cast<float>(points.size() - 1);
    // A parabola that is 0 at both ends, so the line stays fixed to tip and hook, and equals slack
    // in the middle. With a slack of 2 it gives 1.5 at a quarter of the way and 2 at half.
    const float bow = 4 * slack * along * (1 - along);
    points[i] = engine::Lerp(tip, hook, along) + Vec3(bow / 2, bow, 0);
  }
}

DESCRIBE(fishing_rewardSource, Component, root, fishDeathEffect, PopRewardInfoIcons, PlayFishDeathEffect);

Vec3 fishing_rewardSource::GetIconPopupStartPosWorld() const { return fishDeathEffect->GetNode().WorldPosition(); }
void fishing_rewardSource::PlayFishDeathEffect() { Replay(*fishDeathEffect); }

void fishing_rewardSource::PopRewardInfoIcons() {
  for (const auto& change : rewardAdditionInfos)
    root->ui->currencyPop->PopRewardIcon(change, GetIconPopupStartPosWorld());
  // Emptied after the throw, so a second call, such as the one in TellHaul after the clip's own
  // trigger, does not pay out the icons twice.
  rewardAdditionInfos.clear();
}

DESCRIBE(fishing_animator, fishing_rewardSource, fisher, rod_line, fishPivot, reel, reelWay, touchEffect, fightBGM,
         fightAmbient, animator, PlayFisherAnimationOnce, PlayFisherAnimationLoop, PlayFisherMultiAnimationLoop,
         ShowRodLine, HideRodLine, ResetReel, PlaySFX, PlayFightBGM, StopFightBGM, PlayFightAmbient, StopFightAmbient);

void fishing_animator::Initialize(const std::optional<InitializeData>& initData) {
  if (initData) {
    fisher->Initialize({initData->fisher_skin});
    // ManualUpdate uses this pointer unchecked, so the first Initialize has to bring data. A later
    // one without it keeps the fisher as it is.
    fisherSkinManager = &fisher->skinManager();
  }
  nameFishprefabDict.clear();
}

void fishing_animator::ManualUpdate(float deltaTime) {
  animator->Advance(deltaTime);
  fisherSkinManager->OnUpdate(deltaTime);
  // A full weight fades to 0 in animationDecreaseTime seconds; AddTouchAnimation pushes it up
  // again, so quick touches keep the touch track visible.
  animationAlpha = std::max(animationAlpha - deltaTime / animationDecreaseTime, 0.0f);
  SetTrackWeight(kTouchTrack, animationAlpha);

  // The reel covers a share of the way that is left, 0.2 at a step of 0.02 seconds, so it glides
  // to its goal and slows down near it.
  reeled = engine::Lerp(reeled, reeledGoal, kReelSpeed * deltaTime);
  reel->SetLocalPosition({-reelWay * reeled, 0, 0});
  AdvanceIfShown(*fishDeathEffect, deltaTime);
  AdvanceIfShown(*touchEffect, deltaTime);
}

// Both values go to 0, so the reel jumps back at the next update and does not glide.
void fishing_animator::ResetReel() { reeled = reeledGoal = 0; }

void fishing_animator::SetTrackWeight(int track, float weight) {
  if (auto* skeleton = fisher->animation_helper().skeletonHelper()) skeleton->SetAnimationAlpha(track, weight);
}

void fishing_animator::AddTouchAnimation() {
  animationAlpha = std::min(animationAlpha + touchAnimationIncreaseTime, 1.0f);
  Replay(*touchEffect);
  AppServices::Play_SFX("fishing/reel");
}

void fishing_animator::SetFishPrefab(const data_fish_element& fish_data) {
  // Each kind of fish is instantiated once and then reused. One without a prefab leaves its entry
  // empty, and the loop below then hides all the fish.
  Ref<Node>& hooked = nameFishprefabDict[fish_data.name];
  if (!hooked && fish_data.prefab()) {
    hooked = &fish_data.prefab()->Instantiate(*fishPivot);
    hooked->SetLocalPosition(Vec3(0));
  }
  for (const auto& fish : fishPivot->Children()) fish->SetActive(fish.get() == hooked.Get());
}

void fishing_animator::SetAnimatorTrigger(std::string_view trigger) { animator->SetTrigger(trigger); }
void fishing_animator::ResetAnimatorTrigger(std::string_view trigger) { animator->ResetTrigger(trigger); }

void fishing_animator::PlayFisherAnimationOnce(const std::string& anim_name) {
  fisher->animation_helper().ClearAllTracks();
  fisher->animation_helper().SetAnimation(anim_name);
}

void fishing_animator::PlayFisherAnimationLoop(const std::string& anim_name) {
  fisher->animation_helper().ClearAllTracks();
  fisher->animation_helper().SetAnimation(anim_name, {.loop = true});
}

void fishing_animator::PlayFisherMultiAnimationLoop(const std::string& anim_name) {
  KervoAnimationHelper& helper = fisher->animation_helper();
  int track = 0;
  // The names are split at commas and each takes the next track: "a,b" puts a on track 0 with full
  // weight and b on track 1 with none, until a touch raises it. Spaces are not trimmed.
  for (const auto piece : std::views::split(anim_name, ',')) {
    const std::string_view name(piece.begin(), piece.end());
    // A piece that is already playing on its track goes on, so calling this again does not throw
    // the loop back to its start.
    if (!helper.IsPlayingAnimation(name, track)) {
      helper.SetAnimation(name, {.track = track, .loop = true});
      SetTrackWeight(track, track == 0 ? 1 : 0);
    }
    ++track;
  }
}

void fishing_animator::PlaySFX(const std::string& sfx_id) { AppServices::Play_SFX(sfx_id); }
void fishing_animator::PlayFightBGM() { fightBGM->Play(); }
void fishing_animator::StopFightBGM() { fightBGM->Stop(); }
void fishing_animator::PlayFightAmbient() { fightAmbient->Play(); }
void fishing_animator::StopFightAmbient() { fightAmbient->Stop(); }

void fishing_animator::FadeOutBGM() {
  // The volume at the start is captured once and scaled down: from 0.8 it is 0.4 at half time. The
  // source itself is not stopped here.
  engine::Tween::Run(*this, kMusicFadeSeconds,
                     [this, from = fightBGM->volume](float done) { fightBGM->volume = from * (1 - done); });
}

// The hour over the pier is the town's, so the sun may set between two fish.
class fishing_daylight : public Component {
 public:
  FIELDS(Component, back, front, ambientManager, gulls);

  // Sets the light at once, so the pier does not wait for its first frame to get the right hour.
  void Created() override { Frame(); }
  void Frame() override {
    if (!User::userData) return;
    // Hours past a day wrap around, so 30.5 becomes 6.5.
    const auto hour = static_cast<float>(std::fmod(town_background_element_ambient::HoursOf(*User::userData), 24));
    const auto daylight = engine::Daylight::At(hour);
    const engine::Paint& figures = daylight.ToneOf(engine::Grade::actors);
    back->hour = front->hour = hour;
    ambientManager->Light = daylight.ToneOf(engine::Grade::near).tint;
    ambientManager->cLight = figures.tint;
    ambientManager->RimColor = figures.light;
    for (const auto& gull : gulls) gull->color.a = 1 - daylight.nightSound;  // they sleep
  }

  Ref<engine::SceneryRenderer> back, front;
  Ref<AmbientManager> ambientManager;
  std::vector<Ref<engine::SpriteRenderer>> gulls;
};
REGISTER_CLASS(fishing_daylight);

// Beside the trap's animator: passes the events of its clips on to whoever listens at the facade.
class fishing_fishTrap_events : public Component, public IAnimationEventReceiver {
 public:
  FIELDS(Component, Raise);

  // The facade has to be handed over before a clip raises its first event, since Raise uses it
  // without asking.
  void Initialize(KervoAnimationHelper* animHelper) override { facade = animHelper; }
  void OnDisabled() override {}
  void Raise(const std::string& triggerName) { facade->animationHelper()->InvokeTrigger(triggerName, triggerName); }

 private:
  Ref<KervoAnimationHelper> facade;
};
REGISTER_CLASS(fishing_fishTrap_events);

DESCRIBE(fishing_fishTrap, fishing_rewardSource, skinManager);

void fishing_fishTrap::ManualUpdate(float deltaTime) {
  if (skinManager->GetNode().IsActive()) skinManager->OnUpdate(deltaTime);
  // Advanced apart from the trap, because HideTrap starts this effect just after it has turned the
  // trap off.
  AdvanceIfShown(*fishDeathEffect, deltaTime);
}

void fishing_fishTrap::Play(ClipType clip, bool loop) {
  // The clip is found by the name of the enum value, so renaming a ClipType value means renaming
  // the clip too.
  skinManager->animation_helper()->SetAnimation(engine::EnumName(clip), {.loop = loop});
}

void fishing_fishTrap::ShowTrap() {
  skinManager->GetNode().SetActive(true);
  skinManager->Initialize({}, nullptr);
  KervoAnimationHelper& helper = *skinManager->animation_helper();
  // These two triggers are the way back from the clips: the first throws the icons, the second
  // ends the showing.
  helper.AddTriggerEvent("PopRewardInfoIcons", this, &fishing_fishTrap::OnPopRewardInfoIcons);
  helper.AddTriggerEvent("Hide", this, &fishing_fishTrap::OnHide);
  helper.ClearAllTracks();
}

void fishing_fishTrap::SetInstall() {
  // Goes straight to the loop, without the Start clip that Install plays.
  ShowTrap();
  Play(ClipType::Loop_Empty, true);
}

void fishing_fishTrap::SetCaught() {
  ShowTrap();
  Play(ClipType::Loop_Full, true);
}

// Its animator goes on to Loop_Empty by itself.
void fishing_fishTrap::Install() {
  TellHaul();  // Whoever lets it down again at once cuts the last haul short.
  ShowTrap();
  Play(ClipType::Start, false);
}

void fishing_fishTrap::Reward(UserData::Fishing::FishTrapRewardResult result) {
  // The haul is just kept here. It is told when End_Full raises Hide, or by Install if the trap
  // goes down again before that.
  rewardResult = std::move(result);
  Play(ClipType::End_Full, false);
}

void fishing_fishTrap::Uninstall() {
  Play(ClipType::End_Empty, false);
  // Without a result, the Hide at the end of this clip opens no window.
  rewardResult.reset();
}

void fishing_fishTrap::HideTrap() {
  skinManager->GetNode().SetActive(false);
  PlayFishDeathEffect();
}

void fishing_fishTrap::OnHide() {
  HideTrap();
  TellHaul();
}

void fishing_fishTrap::TellHaul() {
  PopRewardInfoIcons();
  // The exchange empties rewardResult before the window opens, so the haul is told once, whether
  // OnHide or Install comes first.
  if (const auto result = std::exchange(rewardResult, {})) root->ui->window->Open("fishTrapResult", result->fishs);
}
