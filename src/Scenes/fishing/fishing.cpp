/*
 * Runs the fishing scene as a state machine: the rod appears, a fish is waited for, caught, landed
 * or lost, and the round repeats while bait lasts. Frame drives it, advancing the scene's clock,
 * counting the current state's timer and, outside debugging, updating user data and watching for
 * server errors. Presses, trap actions and bait changes arrive through separate handlers. Rewards
 * gather in totalReward, whose callback passes them to the UI and on to the animator or the trap.
 * Until Initialize has filled updater_userdata, Frame and OnChanged do nothing.
 */
#include "Scenes/fishing/fishing.h"

#include <cmath>

#include "App/Main.h"
#include "App/Main_sound.h"
#include "App/Server/MainController_autoSave.h"
#include "App/Server/Main_serverStatus.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Skin.h"
#include "Data/data.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Platform/Device.h"
#include "Scenes/fishing/fishing_tutorial.h"
#include "Scenes/fishing/fishing_ui.h"
#include "Scenes/fishing/fishing_ui_modehandle.h"
#include "Scenes/fishing/fishing_ui_rewards.h"
#include "Scenes/fishing/fishing_ui_window.h"
#include "Scenes/fishing/fishing_world.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Belongings/Hero.h"
#include "User/Belongings/Skin.h"
#include "User/Economy/Fishing.h"
#include "User/Progress/FishDictionary.h"
#include "User/Shop/Ads.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Time/TimeText.h"

namespace {

using CriticalError = MainController_serverAPI::CriticalErrorStatus;

constexpr float kAppearSeconds = 2, kSecondsAfterSuccess = 3.3333333f, kSecondsAfterFailure = 2.5f;

bool HasCriticalError() { return MainController_serverAPI::criticalErrorStatus() != CriticalError::idle; }
// Looked up through the user data on every call, so that must be loaded first; when debugging,
// Created sees to it.
UserData::Fishing& Tackle() { return *User::userData->fishing; }

}  // namespace

DESCRIBE(fishing_time, Component, timeScale);

// Must run before anything reads deltaTime() in a frame. One counter gathers the raw frame delta,
// the other what deltaTime() returns.
void fishing_time::ManualUpdate() {
  _deltaTime = Time::Delta();
  time += _deltaTime;
  fishingTimeSinceStart += deltaTime();
}

// Allows 0.01 either way, so 0.995 counts as having reached 1.
bool fishing_time::TimescalsReachedTarget(float target) const { return std::abs(timeScale - target) <= 0.01f; }

// Elapsed time comes from Time::Delta() and not from deltaTime(), so the fade does not hang on the
// very timeScale it is changing. A target already reached, or a duration of zero or less, skips
// the loop and sets the value at once.
Routine fishing_time::LerpTimescaleCoroutine(float timescaleTo, float lerpDuration) {
  if (!TimescalsReachedTarget(timescaleTo) && lerpDuration > 0) {
    const float from = timeScale;
    for (float elapsed = 0; elapsed <= lerpDuration; elapsed += Time::Delta()) {
      timeScale = engine::Lerp(from, timescaleTo, elapsed / lerpDuration);
      co_await NextFrame();
    }
  }
  // The loop's last step usually falls short, at 0.49 of 0.5 seconds for instance, so the exact
  // target is written here.
  timeScale = timescaleTo;
}

DESCRIBE(fishing_ui_button, Component);

void fishing_ui_button::PointerDown(const engine::PointerEvent&) {
  if (onPressDown) onPressDown();
}

DESCRIBE(fishing_input, Component, button_touch);

void fishing_input::Initialize(fishing& scene) {
  root = &scene;
  button_touch->onPressDown = [this] { OnPressDown_Touch(); };
}

void fishing_input::OnPressDown_Touch() { root->OnPressDown_Touch(); }

// Does nothing once a critical error stands. Missing data quits the app, while a time error is
// raised as a critical error, which KeepInTouch looks for later in the same call.
void fishing_updater_userdata::Update_UserData() {
  using enum Extension_UserData_CalculateTime::ErrorType;
  if (HasCriticalError()) return;
  calcError = User::Data_Update(Main_serverStatus::Now());
  if (calcError == noData) Main::ins()->ForceAppQuit();
  if (calcError == timeError) MainController_serverAPI::Set_criticalErrorStatus(CriticalError::timeError);
}

auto fishing::TotalReward::TypeOf(const data_currency_element& kind) -> RewardType {
  if (kind.name == "skin_hero") return RewardType::Skin_Hero;
  return kind.name == "skin_town" ? RewardType::Skin_Town : RewardType::Unknown;
}

// The sum is updated before the callback runs, because the listener hands the whole total to the
// UI. The callback itself receives just this gain. kind must not be null when a listener is set.
void fishing::TotalReward::AddRewardCurrency(const data_currency_element* kind, int amount, RewardReason reason) {
  currency.Add(kind, amount);
  if (onTotalRewardChanged) onTotalRewardChanged({TypeOf(*kind), amount}, reason);
}

void fishing::TotalReward::AddRewardStamina(int amount, RewardReason reason) {
  stamina += amount;
  if (onTotalRewardChanged) onTotalRewardChanged({RewardType::Stamina, amount}, reason);
}

void fishing::FishingInfo::Describe(Class<FishingInfo>& c) { MEMBERS(lv, auto_success_rate); }

DESCRIBE(fishing, Observer_MultiRefresher, isDebugging, time, fishing_animator, input, ui, tutorial, fishTrap, uiCam,
         bgCam, fishingInfo);

int fishing::baitOwn() const { return Tackle().bait; }
int fishing::baitMaxValue() const { return Tackle().baitMaxValue(); }
DateTime fishing::baitResetAfter() const { return User::userData->Get_tomorrow(); }
float fishing::autoWaitTime() const { return data::global().fishing_autoWaitTime; }
float fishing::minWaitTime() const { return data::global().fishing_waitTime_min; }
float fishing::maxWaitTime() const { return data::global().fishing_waitTime_max; }

void fishing::Created() {
  if (!ins) ins = this;
  // A scene being debugged loads the user data itself, ahead of Started, which then calls
  // Initialize.
  if (isDebugging) User::Load_Data();
}

// Not in Created, where the parts below are not ready yet.
void fishing::Started() {
  if (isDebugging && !updater_userdata) Initialize({});
}

void fishing::Initialize(const Value&) {
  // Marks the scene as initialised: Started, Frame and OnChanged all test this optional.
  updater_userdata.emplace();
  const data_skin_element* skin = isDebugging
                                      ? data::skin().Get_element("hero.hero_003.default.000")
                                      : User::userData->hero->Get_element("hero_003")->Get_skin_equiped()->myData;
  fishing_animator->Initialize(::fishing_animator::InitializeData{skin});
  time->Initialize();
  ui->Initialize(*this);
  input->Initialize(*this);
  tutorial->Initialize(*this);
  // Replacing the whole object clears the sums of an earlier run and binds the listener in one
  // step.
  totalReward = {.onTotalRewardChanged = std::bind_front(&fishing::OnTotalRewardChanged, this)};
  ShowStaminaCharge(0);

  appearTimer.Initialize(kAppearSeconds);
  DrawNextWait();
  refishAfterResultTimer.Initialize(0);
  state = State::WaitGameBegin;
  ui->HideTimer();

  if (Main::ins()) Main::ins()->Sound->Play_Ambient("fishing");
  fishing_animator->SetAnimatorTrigger("Appear");
  fishing_animator->ManualUpdate(0);
  if (Tackle().Get_IsTrapInstalled()) fishTrap->SetInstall();
  FitCamera();
  // No change has been announced yet, so the bait count, the dictionary notice and the trap state
  // are written once by hand.
  OnChanged();
}

// Sets the wait for the next fish and the reel-in timer together. The touch interval starts at
// zero, so the first press of a catch counts at once, and a press queued in the last catch is
// dropped.
void fishing::DrawNextWait() {
  nextFishTimer.Initialize(engine::Random::Range(minWaitTime(), maxWaitTime()));
  autoWaitTimer.Initialize(autoWaitTime());
  touchIntervalTimer.Initialize(0);
  nextTouchInput = false;
}

void fishing::Frame() {
  if (!updater_userdata) return;
  FitCamera();
  time->ManualUpdate();
  if (!isDebugging) WriteCountdowns();
  ManualUpdate(time->deltaTime());
  ui->ManualUpdate(time->deltaTime());
  // A debugging scene shows its state and stops here, without updating user data or contacting the
  // server.
  if (isDebugging) return ui->SetStateText(Concat("State: ", engine::EnumName(state)));
  KeepInTouch();
}

// A narrow screen sees more sky and sea, never less pier.
void fishing::FitCamera() {
  const Vec2 design = engine::kDesignSize / 100.f;
  bgCam->orthographicSize = std::max(design.y, design.x / bgCam->Aspect()) / 2;
}

void fishing::WriteCountdowns() {
  const TimeSpan left = baitResetAfter() - User::userData->Get_time_calculated();
  // Skips the lookup and formatting in frames where the countdown reports no tick.
  if (!baitCountdown.Ticked(left)) return;
  ui->SetBaitResetAfterText(
      Format(AppServices::Text("global", "fishing_ui_baitReset"), Extension_TimeSpan::ToString_ShortLanguage(left)));
}

void fishing::KeepInTouch() {
  updater_userdata->Update_UserData();
  MainController_autoSave::UpdateAuto();
  MainController_serverAPI::UpdateAuto();
  // Comes after the updates, so an error they raise is handled in the same frame. The state test
  // keeps the cancelling from repeating while the error stands.
  if (HasCriticalError() && state != State::GameCancelled) OnCancelGame();
}

// The animator and the trap move in every state. States without a case, such as BaitZero, GameDone
// or GameCancelled, have no step of their own; BaitZero is left through OnChanged when bait
// returns.
void fishing::ManualUpdate(float deltaTime) {
  fishing_animator->ManualUpdate(deltaTime);
  fishTrap->ManualUpdate(deltaTime);
  switch (state) {
    case State::WaitGameBegin: return UpdateWaitGameBegin(deltaTime);
    case State::FishWait: return UpdateFishWait(deltaTime);
    case State::FishCaught: return UpdateFishCaught(deltaTime);
    case State::FishSuccess:
    case State::FishFail: return UpdateAfterResult(deltaTime);
    default: return;
  }
}

void fishing::UpdateWaitGameBegin(float deltaTime) {
  appearTimer.Count(deltaTime);
  if (appearTimer.Finished()) BeginGame();
}

void fishing::BeginGame() {
  ui->SetInformText("");
  OnFishWait();
}

void fishing::OnFishWait() {
  auto& taught = Tackle().tutorial;
  // The trap lesson waits until both basic lessons are done and the fishing ad stat is not zero.
  const bool isTrapNews = taught.tutorial_new_000_done && taught.tutorial_new_001_done &&
                          !taught.tutorial_trap_000_done && User::userData->ads->stat_fishing;
  // Unseen behind the sleep panel, it would stop the clock for good.
  if (isTrapNews && !ui->modehandle->isSleepMode()) {
    tutorial->BeginTutorialTrap000();
    taught.tutorial_trap_000_done = true;
    // OnChangedTrap keeps the trap locked until the flag above is set, so the refresh has to
    // follow it.
    OnChanged();
  }
  state = State::FishWait;
  fishing_animator->SetAnimatorTrigger("FishWait");
}

void fishing::UpdateFishWait(float deltaTime) {
  if (baitOwn() == 0) return OnBaitZero();
  nextFishTimer.Count(deltaTime);
  if (isDebugging) ui->SetInformText(Concat("Next Fish: ", nextFishTimer.count_left()));
  if (nextFishTimer.Finished()) OnFishCaught();
}

void fishing::OnFishCaught() {
  if (Tackle().vibrate && !ui->modehandle->isSleepMode()) engine::Device::Vibrate();
  ui->Show_FishCaughtUI();
  state = State::FishCaught;
  // Called on the catch, not on the wait: it starts the reel-in timer for this fish and already
  // draws the wait before the next one.
  DrawNextWait();
  ui->ShowTimer();
  fishing_animator->SetAnimatorTrigger("FishCaught");
  // exchange sets the flag and returns its old value, so the lesson starts on the first catch and
  // not again.
  if (!std::exchange(Tackle().tutorial.tutorial_new_000_done, true)) tutorial->BeginTutorial000();
}

void fishing::UpdateFishCaught(float deltaTime) {
  // Bait can run out while a fish is on the line; the catch then fails, with the toast, since
  // isAuto is false.
  if (baitOwn() < 1) return OnFishResult(false, false);

  autoWaitTimer.Count(deltaTime);
  // A press queued during the interval is applied in the frame after the interval has run out.
  if (!touchIntervalTimer.Finished()) {
    touchIntervalTimer.Count(deltaTime);
  } else if (nextTouchInput) {
    SetTouch();
  }
  if (isDebugging) {
    ui->SetInformText(Concat(fishingInfo.lv, "Lv 물고기 탭하여 낚시!\n(방치시 ",
                             static_cast<int>(fishingInfo.auto_success_rate * 100), "% 확률로 성공)"));
  }
  // Falls from 1 to 0 while ReelIn gets the opposite, so 0.25 left means reeled in by 0.75.
  // Reaching zero lands the fish, touched or not; touches just bring that moment nearer.
  const float left = autoWaitTimer.count_left_percentage();
  ui->SetTimerPercentage(left);
  fishing_animator->ReelIn(1 - left);
  if (left <= 0) OnFishResult(true, true);
}

// Presses outside a catch are ignored. Those within the interval set a flag, so several of them
// count as one.
void fishing::OnPressDown_Touch() {
  if (state != State::FishCaught) return;
  if (touchIntervalTimer.Finished()) return SetTouch();
  nextTouchInput = true;
}

void fishing::SetTouch() {
  nextTouchInput = false;
  touchIntervalTimer.Initialize(touchIntervalTime);
  // Counts the touch as time that has passed. If this uses up the timer, UpdateFishCaught is what
  // notices and ends the catch.
  autoWaitTimer.Count(touchDecreaseTime);
  ui->Play_TouchGlow();
  fishing_animator->AddTouchAnimation();
}

void fishing::OnFishResult(bool successed, bool isAuto) {
  ui->ShowDynamicButton();
  ui->Hide_FishCaughtUI();
  ui->HideTimer();
  refishAfterResultTimer.Initialize(successed ? kSecondsAfterSuccess : kSecondsAfterFailure);
  if (successed) {
    OnFishSuccess();
    return;
  }
  // Cancelling and leaving the game pass isAuto as true, so they fail the catch without this
  // toast.
  if (!isAuto) ui->toast->Print_LanguageCode("fishing_fail");
  OnFishFail();
}

// Returns the fish, or null when debugging or when the tackle grants no reward. The state is set
// first, so the round goes on even then.
const data_fish_element* fishing::OnFishSuccess() {
  state = State::FishSuccess;
  ui->SetInformText("낚시 성공!");
  fishing_animator->SetAnimatorTrigger("FishSuccess");
  if (!std::exchange(Tackle().tutorial.tutorial_new_001_done, true)) tutorial->BeginTutorial001();
  if (isDebugging) return nullptr;

  const auto result = Tackle().Set_FishReward();
  if (!result) return nullptr;
  fishing_animator->SetFishPrefab(*result->fish);
  ui->fishInfo->GetNode().SetActive(true);
  ui->fishInfo->Play(*result->fish);
  using enum TotalReward::RewardReason;
  if (const auto& gain = result->currencyAdded) totalReward.AddRewardCurrency(gain->first, gain->second, Fising);
  if (result->staminaAdded) totalReward.AddRewardStamina(*result->staminaAdded, Fising);
  // Passes zero when no stamina was gained, so the gauge still moves to the new charge.
  ShowStaminaCharge(result->staminaAdded.value_or(0));
  return result->fish;
}

void fishing::OnFishFail() {
  state = State::FishFail;
  ui->SetInformText("낚시 실패...");
  fishing_animator->SetAnimatorTrigger("FishFail");
}

void fishing::UpdateAfterResult(float deltaTime) {
  refishAfterResultTimer.Count(deltaTime);
  if (refishAfterResultTimer.Finished()) baitOwn() > 0 ? OnFishWait() : OnBaitZero();
}

// Fishing rests here until OnChanged finds bait again.
void fishing::OnBaitZero() {
  state = State::BaitZero;
  ui->SetInformText("낚시 미끼가 모두 떨어졌습니다!");
  PutRodAway();
}

void fishing::OnCancelGame() {
  // Ends an open catch first, which hides its prompt and timer. That leaves the state at FishFail,
  // so GameCancelled has to be written after it.
  if (state == State::FishCaught) OnFishResult(false, true);
  ui->SetInformText("게임이 취소되었습니다.");
  PutRodAway();
  state = State::GameCancelled;
}

void fishing::PutRodAway() {
  // Clears a recharge trigger that may still be pending, so it cannot take effect after the
  // BaitZero set next.
  fishing_animator->ResetAnimatorTrigger("BaitRecharged");
  fishing_animator->SetAnimatorTrigger("BaitZero");
}

// The gauge runs past full once for each point gained.
void fishing::ShowStaminaCharge(int staminaAdded) {
  // With a charge of 35 and 2 points gained the amount is 2.35: two full runs, then 35 percent.
  ui->SetStaminaFillAmount(static_cast<float>(Tackle().staminaCharge) / 100 + static_cast<float>(staminaAdded));
}

// The UI always gets the running total, while the single gain goes to whichever shows it, the trap
// or the animator, according to the reason.
void fishing::OnTotalRewardChanged(TotalReward::ChangeInfo changeInfo, TotalReward::RewardReason reason) {
  ui->totalReward->OnTotalRewardChanged(totalReward);
  if (reason == TotalReward::RewardReason::Trap) return fishTrap->RegisterRewardInfo(changeInfo);
  fishing_animator->RegisterRewardInfo(changeInfo);
}

void fishing::Set_refreshers() {
  if (!isDebugging) refreshers = {&Tackle().OnChanged, &User::userData->fishDictionary->OnAnyElementChanged};
}

void fishing::OnChanged() {
  if (!updater_userdata) return;
  ui->OnBaitCountChanged(baitOwn(), baitMaxValue());
  // Bait has come back, so the round restarts as it does on entering the scene, with the same
  // delay for the rod to appear. The other states need nothing here, since they read the bait
  // themselves.
  if (state == State::BaitZero && baitOwn() > 0) {
    LogInfo("Bait Recharged!");
    fishing_animator->SetAnimatorTrigger("BaitRecharged");
    state = State::WaitGameBegin;
    appearTimer.Initialize(kAppearSeconds);
  }
  ui->SetDictionaryNotice(User::userData->fishDictionary->Get_AnyElement_IsDone());
  OnChangedTrap();
}

// Takes the topmost thing first: a visible reward summary handles the key itself, then an open
// window is closed, and with nothing in the way the exit window is asked for. A finished game or
// sleep mode never gets to the exit window.
void fishing::On_Esc() {
  if (auto* summary = ui->ui_reward->GetNode().GetBelow<IOn_Esc>(); summary && ui->ui_reward->GetNode().IsActive())
    return summary->On_Esc();
  if (IsOver() || ui->modehandle->isSleepMode() || ui->window->AnyWindowOpened()) return ui->window->CloseTop();
  ui->OnClick_window_exit();
}

// An open catch counts as lost. With nothing earned onClose runs at once; otherwise it is handed
// to the result popup along with the rewards.
void fishing::OnGameDone(std::function<void()> onClose) {
  if (state == State::FishCaught) OnFishResult(false, true);
  state = State::GameDone;
  if (totalReward.IsEmpty()) return onClose();

  RewardResult result;
  result.currency = totalReward.currency;
  // Left unset when no stamina was gained, so the result holds no entry of zero.
  if (totalReward.stamina > 0) result.stamina = totalReward.stamina;
  ui->ShowResult(std::move(result), std::move(onClose));
}

void fishing::OnGameDone() {
  OnGameDone([this] { OnGameExit(); });
}

void fishing::OnGameDownToPackage() {
  OnGameDone([this] { OnGameExitToPackage(); });
}

void fishing::OnGameExit(const Value& initData) {
  state = State::GameExiting;
  fishing_animator->FadeOutBGM();
  Main::ins()->ChangeScene("outgame", initData);
}

// Leaves for the home view with the currency window open at its packages.
void fishing::OnGameExitToPackage() {
  outgame::InitUIState shop;
  shop.view = outgame::ViewType::home;
  shop.window = "currency";
  shop.windowInitData = std::string("package");
  OnGameExit(shop);
}

void fishing::OnSleepModeEnter() {
  if (IsOver()) return;
  bgCam->SetEnabled(false);
  ui->modehandle->EnterSleepMode();
  // Written again after the mode change, so the count shown in the new mode is current.
  ui->OnBaitCountChanged(baitOwn(), baitMaxValue());
}

// OnNormalModeEnter does not turn the camera back on, so leaving sleep mode needs both calls.
void fishing::PrepareNormalModeEnter() { bgCam->SetEnabled(true); }

void fishing::OnNormalModeEnter() {
  ui->modehandle->EnterNormalMode();
  ui->OnBaitCountChanged(baitOwn(), baitMaxValue());
}

// The order of the tests matters, as each one assumes that those before it passed: unlocked, then
// installed, then due. SetCaught runs on every refresh while a catch is waiting, so it has to bear
// repeating.
void fishing::OnChangedTrap() {
  using enum fishing_ui::TrapState;
  if (!Tackle().tutorial.tutorial_trap_000_done || !User::userData->ads->stat_fishing) return ui->SetTrapState(Lock);
  if (!Tackle().Get_IsTrapInstalled()) return ui->SetTrapState(Off);
  if (!Tackle().Get_isTrapDateIndexPassed()) return ui->SetTrapState(On);
  ui->SetTrapState(OnCaught);
  fishTrap->SetCaught();
}

// The trap is shown going in just when the tackle accepts the installation; a refusal changes
// nothing on screen.
void fishing::OnTrapOn(int bait) {
  if (Tackle().Set_InstallTrap(bait)) fishTrap->Install();
}

void fishing::OnTrapOff() {
  if (Tackle().Set_UninstallTrap()) fishTrap->Uninstall();
}

void fishing::OnTrapReward() {
  const auto result = Tackle().Set_TrapReward();
  if (!result) return;
  using enum TotalReward::RewardReason;
  // Adding comes before Reward, since each gain is registered with fishTrap through
  // OnTotalRewardChanged.
  for (const auto& [currency, amount] : result->currencyAddedList)
    totalReward.AddRewardCurrency(currency, amount, Trap);
  if (result->staminaAdded > 0) totalReward.AddRewardStamina(result->staminaAdded, Trap);
  fishTrap->Reward(*result);
  ShowStaminaCharge(result->staminaAdded);
}
