#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Scenes/fishing/fishing.h"
#include "User/Economy/Fishing.h"

class FxElement;
class KervoAnimationHelper;
class KervoSkinManager;
class KervoSkinManager_Effect;
namespace engine {
class Animator;
class LineRenderer;
class SoundSource;
}  // namespace engine

// The hero on the pier.
class fishing_actor : public Component {
 public:
  struct InitializeData {
    const data_skin_element* skin = nullptr;
  };

  static void Describe(Class<fishing_actor>& c);

  virtual void Initialize(const InitializeData& value);
  void SetDirection(float next_direction);
  KervoSkinManager& skinManager();
  KervoSkinManager_Effect& effectManager();
  KervoAnimationHelper& animation_helper();

 private:
  Ref<KervoSkinManager> _skinManager;
};

// The line from the rod's tip to the hook.
class fishing_rodline : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kObservers;
  static void Describe(Class<fishing_rodline>& c);

  void ShowRodLine();
  void SetLinePositions();
  Node& rodTipBone();
  void LateFrame() override { SetLinePositions(); }

  Ref<engine::LineRenderer> lineRenderer;
  Ref<fishing_actor> fisher;
  Ref<Node> fish;
  float slack = 0;  // how far its middle bows upwards; a taut line is straight

 private:
  Ref<Node> _rodTipBone;
};

// A splash in the water, and the rewards that wait to come out of it.
class fishing_rewardSource : public Component {
 public:
  static void Describe(Class<fishing_rewardSource>& c);

  void RegisterRewardInfo(fishing::TotalReward::ChangeInfo changeInfo) { rewardAdditionInfos.push_back(changeInfo); }
  void PopRewardInfoIcons();
  void PlayFishDeathEffect();
  Vec3 GetIconPopupStartPosWorld() const;

  Ref<fishing> root;
  Ref<FxElement> fishDeathEffect;
  std::vector<fishing::TotalReward::ChangeInfo> rewardAdditionInfos;
};

// Stages a catch. The root sets the triggers of the scene's animator and advances it by the scene's clock; the events
// of its clips call back here for the fisher's moves, the line, the splash and the sounds.
class fishing_animator : public fishing_rewardSource {
 public:
  static constexpr float animationDecreaseTime = 3, touchAnimationIncreaseTime = 0.15f;

  struct InitializeData {
    const data_skin_element* fisher_skin = nullptr;
  };

  static void Describe(Class<fishing_animator>& c);

  void Initialize(const std::optional<InitializeData>& initData);
  void ManualUpdate(float deltaTime);
  void SetFishPrefab(const data_fish_element& fish_data);
  void SetAnimatorTrigger(std::string_view trigger);
  void ResetAnimatorTrigger(std::string_view trigger);
  void AddTouchAnimation();
  // The hook follows: 0 is where it was cast, 1 beside the pier.
  void ReelIn(float share) { reeledGoal = share; }
  void FadeOutBGM();

  void PlayFisherAnimationOnce(const std::string& anim_name);
  void PlayFisherAnimationLoop(const std::string& anim_name);
  // "A,B": one for each track. All but the first begin without weight.
  void PlayFisherMultiAnimationLoop(const std::string& anim_name);
  void ShowRodLine() { rod_line->ShowRodLine(); }
  void HideRodLine() { rod_line->GetNode().SetActive(false); }
  void ResetReel();
  void PlaySFX(const std::string& sfx_id);
  void PlayFightBGM();
  void StopFightBGM();
  void PlayFightAmbient();
  void StopFightAmbient();

  Ref<fishing_actor> fisher;
  Ref<fishing_rodline> rod_line;
  Ref<Node> fishPivot, reel;
  float reelWay = 0;
  Ref<FxElement> touchEffect;
  Ref<engine::SoundSource> fightBGM, fightAmbient;
  Ref<engine::Animator> animator;
  Ref<KervoSkinManager> fisherSkinManager;
  float animationAlpha = 0;  // the weight of the fisher's tugging, which taps raise

 private:
  void SetTrackWeight(int track, float weight);

  engine::NameMap<Ref<Node>> nameFishprefabDict;
  float reeled = 0, reeledGoal = 0;
};

// The basket under the pier. The player data knows what is in it; this only lets it down and hauls it up.
class fishing_fishTrap : public fishing_rewardSource {
 public:
  enum class ClipType { Start, Loop_Empty, End_Empty, Loop_Full, End_Full };

  static void Describe(Class<fishing_fishTrap>& c);

  void ManualUpdate(float deltaTime);
  void SetInstall();
  void SetCaught();
  void Install();
  void Reward(UserData::Fishing::FishTrapRewardResult result);
  void Uninstall();
  void ShowTrap();
  void HideTrap();

  Ref<KervoSkinManager> skinManager;
  std::optional<UserData::Fishing::FishTrapRewardResult> rewardResult;  // told once the basket is gone

 private:
  void Play(ClipType clip, bool loop);
  void OnPopRewardInfoIcons() { PopRewardInfoIcons(); }
  void OnHide();
  void TellHaul();
};
