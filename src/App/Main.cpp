/*
 * Runs the root object: it hands the back key to the scene on show, ticks a shared counter about
 * once a second, and changes scenes in one routine that fades out, swaps and fades in. Pausing,
 * losing the focus and quitting lead to SaveAndScheduleReminders. The first two pass through
 * ProcessApplicationStateChanged, which spaces its saves, while a quit saves without that wait. No
 * path here saves before User::initialized is set.
 */
#include "App/Main.h"

#include "App/BuildHelper_Asset.h"
#include "App/Main_AssetBundle.h"
#include "App/Main_AtlasHolder.h"
#include "App/Main_Options.h"
#include "App/Main_SaveWatch.h"
#include "App/Main_UI.h"
#include "App/Main_sound.h"
#include "App/Notifications/KervoLocalNotification.h"
#include "App/Notifications/Main_LocalPush.h"
#include "App/Server/MainController_serverAPI.h"
#include "App/Server/Main_serverStatus.h"
#include "App/Services/Main_TouchEffect.h"
#include "App/Services/SmallServices.h"
#include "App/SignIn/MarketVendor.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Application.h"
#include "User/Account/User.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabSwapper.h"

namespace {

Ref<Main> current;

}  // namespace

DESCRIBE(Main, Component, sceneSwapper, ui, Sound, touchEffect, dragThresholdHelper, assetBundle, atlasHolder);

Main::Main()
    : serverStatus(std::make_unique<Main_serverStatus>()),
      options(std::make_unique<Main_Options>()),
      iap(std::make_unique<Main_IAP>()),
      localPush(std::make_unique<Main_LocalPush>()),
      ads(std::make_unique<Main_Ads>()),
      buildOptions(&BuildHelper_Asset::Current()),
      errorTracer(std::make_unique<Main_ErrorTracer>()) {}

Main::~Main() = default;

Main* Main::ins() { return current; }

void Main::Created() {
  current = this;
  engine::Application::OnCloseRequested().Add(this, &Main::ForceAppQuit);
  Begin();
}

void Main::Begin() {
  errorTracer->Initialize();
  sceneSwapper->SwapTo("startup");
  ui->fader->LoadScenePictures();
}

void Main::Frame() {
  Update_secound();
  // The back key is dropped while a scene change runs, since the scene on show may be about to be
  // destroyed.
  if (!engine::Input::BackWentDown() || isSceneChanging() || !sceneSwapper || !sceneSwapper->enabledObject()) return;
  if (IOn_Esc* scene = sceneSwapper->enabledObject()->Get<IOn_Esc>()) scene->On_Esc();
}

void Main::Update_secound() {
  updateTime += Time::Delta();
  if (updateTime < 1) return;
  // Takes one second off instead of starting from 0, so the rest counts on: 1.25 leaves 0.25.
  // After a frame of 3.5 seconds the counter fires once in each of three frames.
  updateTime -= 1;
  GlobalRefresher::DestroyCounter.Invoke();
}

void Main::ChangeScene(std::string scene, Value transferData) {
  cor_ChangeScene.Stop();
  cor_ChangeScene = StartRoutine(IE_ChangeScene(std::move(scene), std::move(transferData)));
}

Routine Main::IE_ChangeScene(std::string scene, Value transferData) {
  Sound->FadeOut_Ambient();
  Sound->FadeOut_BGM(1);
  co_await ui->fader->IE_FadeOut();
  // A fight that was left in slow motion must not take its deep, muffled sound along.
  Sound->Set_deltaTime(1);
  // A cover that was half up is there before the ambient has faded, whose end would silence the next scene's.
  Sound->Stop_Ambient();
  // Swapped only after the fade-out has ended, so the player does not see the old scene go.
  co_await sceneSwapper->DestroyAndUnloadAndSwapToAsync(std::move(scene), std::move(transferData));
  co_await ui->fader->IE_FadeIn();
}

std::string_view Main::Get_CurrentScene() const {
  return sceneSwapper && sceneSwapper->enabledObject() ? sceneSwapper->enabledObject()->Name() : std::string_view();
}

// Minimising also takes the focus away; the distance in frames makes one save of the two.
void Main::ProcessApplicationStateChanged(bool pause) {
  if (!pause) {
    if (KervoLocalNotification::initialized()) localPush->ClearNotification();
    return;
  }
  // After a save in frame 100 the next can come in frame 131, as 100 + 30 >= 130 still holds. The
  // starting value lies far enough below 0 to let the first save through.
  if (lastSavedFrame + saveFrameInterval >= Time::FrameNumber() || !User::initialized) return;
  LogInfo("ProcessApplicationStateChanged / Saving! [", lastSavedFrame, "]");
  lastSavedFrame = Time::FrameNumber();
  SaveAndScheduleReminders();
}

void Main::ForceAppQuit() {
  if (User::initialized) {
    LogInfo("ForceAppQuit / Saving!");
    SaveAndScheduleReminders();
    // Asked after the save, because LetsQuit flushes what has just been written and judges by the
    // result.
    if (!ui->saveWatch->LetsQuit()) return;
  }
  MarketVendorDelegator::PlatformStrategy().Exit();
}

void Main::SaveAndScheduleReminders() {
  User::SaveAll();
  options->SaveOptions();
  localPush->SetNotification(options->alarm_cook(), options->alarm_stamina());
}
