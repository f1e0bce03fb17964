#pragma once

#include <functional>
#include <optional>

#include "Data/DataNumPairDic.h"
#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/view/Countdown.h"
#include "User/Economy/OfflineProgress.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Vocabulary.h"

class fishing;
class fishing_animator;
class fishing_fishTrap;
class fishing_tutorial;
class fishing_ui;
namespace engine {
class Camera;
}

// The pier's own clock, which a tutorial can stop. Its sums are doubles: the scene may be left running for weeks.
class fishing_time : public Component {
 public:
  static void Describe(Class<fishing_time>& c);

  void Initialize() { time = fishingTimeSinceStart = 0; }
  void ManualUpdate();
  float deltaTime() const { return _deltaTime * timeScale; }
  Routine LerpTimescaleCoroutine(float timescaleTo, float lerpDuration);
  bool TimescalsReachedTarget(float target) const;

  float timeScale = 1;
  double time = 0, fishingTimeSinceStart = 0;

 private:
  float _deltaTime = 0;
};

// The whole screen behind the controls. It answers to the finger's coming down, not to its going up.
class fishing_ui_button : public Component, public engine::PressListener {
 public:
  static void Describe(Class<fishing_ui_button>& c);
  void PointerDown(const engine::PointerEvent&) override;

  std::function<void()> onPressDown;
};

class fishing_input : public Component {
 public:
  static void Describe(Class<fishing_input>& c);
  void Initialize(fishing& scene);
  void OnPressDown_Touch();

  Ref<fishing> root;
  Ref<fishing_ui_button> button_touch;
};

// Lets time pass for the player data, which is how a new day brings new bait.
class fishing_updater_userdata {
 public:
  void Update_UserData();

  Extension_UserData_CalculateTime::ErrorType calcError{};
};

// The pier (prefabs/scenes/fishing): a wait, a bite and a landing, over and over while there is bait. A catch is paid
// in the frame in which it lands; all that flies and counts afterwards only shows it.
class fishing : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static constexpr int kFrameOrder = FrameStep::kTimePassing;
  static constexpr float touchIntervalTime = 0.1f, touchDecreaseTime = 1;

  enum class State {
    WaitGameBegin,
    FishWait,
    FishCaught,
    FishSuccess,
    FishFail,
    BaitZero,
    GameCancelled,
    GameDone,
    GameExiting,
  };

  // For the developers' status line.
  struct FishingInfo {
    static void Describe(Class<FishingInfo>& c);
    int lv = 0;
    float auto_success_rate = 0;
  };

  // What this visit has granted so far.
  class TotalReward {
   public:
    enum class RewardType { Stamina, Skin_Town, Skin_Hero, Unknown };
    enum class RewardReason { Fising, Trap };
    struct ChangeInfo {
      RewardType rewardType = RewardType::Unknown;
      int amount = 0;
    };

    static RewardType TypeOf(const data_currency_element& kind);
    void AddRewardCurrency(const data_currency_element* kind, int amount, RewardReason reason);
    void AddRewardStamina(int amount, RewardReason reason);
    bool IsEmpty() const { return currency.empty() && stamina == 0; }

    std::function<void(ChangeInfo, RewardReason)> onTotalRewardChanged;
    int stamina = 0;
    DataNumPairDic<data_currency_element> currency = {};
  };

  static void Describe(Class<fishing>& c);
  static inline Ref<fishing> ins;

  int baitOwn() const;
  int baitMaxValue() const;
  DateTime baitResetAfter() const;
  float autoWaitTime() const;
  float minWaitTime() const;
  float maxWaitTime() const;

  void Initialize(const Value& value) override;
  void ManualUpdate(float deltaTime);
  void On_Esc() override;
  void OnPressDown_Touch();

  // The summary of the visit, if there is anything to tell; then away.
  void OnGameDone(std::function<void()> onClose);
  void OnGameDone();
  void OnGameDownToPackage();
  void OnGameExit(const Value& initData = {});
  void OnGameExitToPackage();

  void OnSleepModeEnter();
  void PrepareNormalModeEnter();
  void OnNormalModeEnter();

  void OnTrapOn(int bait);
  void OnTrapOff();
  void OnTrapReward();

  void Created() override;
  void Started() override;
  void Frame() override;

  State state = State::WaitGameBegin;
  bool isDebugging = false;  // it starts by itself, shows its status lines, and neither pays nor saves
  Ref<fishing_time> time;
  Ref<::fishing_animator> fishing_animator;
  Ref<fishing_input> input;
  Ref<fishing_ui> ui;
  Ref<fishing_tutorial> tutorial;
  Ref<fishing_fishTrap> fishTrap;
  Ref<engine::Camera> uiCam, bgCam;
  TotalReward totalReward;
  FishingInfo fishingInfo;
  KervoTimer appearTimer, nextFishTimer, autoWaitTimer, touchIntervalTimer, refishAfterResultTimer;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  bool IsOver() const { return state >= State::GameCancelled; }
  void FitCamera();
  void WriteCountdowns();
  void KeepInTouch();
  void DrawNextWait();

  void UpdateWaitGameBegin(float deltaTime);
  void UpdateFishWait(float deltaTime);
  void UpdateFishCaught(float deltaTime);
  void UpdateAfterResult(float deltaTime);
  void BeginGame();
  void OnFishWait();
  void OnFishCaught();
  void SetTouch();
  void OnFishResult(bool successed, bool isAuto);
  const data_fish_element* OnFishSuccess();
  void OnFishFail();
  void OnBaitZero();
  void OnCancelGame();
  void PutRodAway();

  void ShowStaminaCharge(int staminaAdded);
  void OnTotalRewardChanged(TotalReward::ChangeInfo changeInfo, TotalReward::RewardReason reason);
  void OnChangedTrap();

  bool nextTouchInput = false;
  std::optional<fishing_updater_userdata> updater_userdata;  // none before Initialize
  Countdown baitCountdown;
};
