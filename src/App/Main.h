#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <string>

#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

class BuildHelper_Asset;
class Main_Ads;
class Main_AssetBundle;
class Main_AtlasHolder;
class Main_DragThresholdHelper;
class Main_ErrorTracer;
class Main_IAP;
class Main_LocalPush;
class Main_Options;
class Main_TouchEffect;
class Main_UI;
class Main_serverStatus;
class Main_sound;
class PrefabSwapper;

// The application's root (prefabs/app/main): the one object that outlives every scene and owns the services they
// share. It changes scenes under a fade, passes the back key on, and saves whenever the player leaves.
class Main : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kApplication;

  Main();
  ~Main() override;
  static void Describe(Class<Main>& c);

  // None when there is no root.
  static Main* ins();

  // A change that is still running gives way: the last scene asked for wins, under one black-out.
  void ChangeScene(std::string scene, Value transferData = {});
  bool isSceneChanging() const { return cor_ChangeScene.IsRunning(); }
  // Empty when none is shown.
  std::string_view Get_CurrentScene() const;

  // With an account signed in and its data loaded: PreparePlay, then the first story or the town.
  void StartGame();
  // Readies the player's data. From here on it is saved and the server is polled.
  void PreparePlay();
  // Saves and ends the application; a save that fails holds it back once.
  void ForceAppQuit();

  void Created() override;
  void Frame() override;
  void Paused(bool paused) override { ProcessApplicationStateChanged(paused); }
  void Focused(bool focused) override { ProcessApplicationStateChanged(!focused); }

  Ref<PrefabSwapper> sceneSwapper;
  std::unique_ptr<Main_serverStatus> serverStatus;
  Ref<Main_UI> ui;
  std::unique_ptr<Main_Options> options;
  Ref<Main_sound> Sound;
  std::unique_ptr<Main_IAP> iap;
  std::unique_ptr<Main_LocalPush> localPush;
  Ref<Main_TouchEffect> touchEffect;
  Ref<Main_DragThresholdHelper> dragThresholdHelper;
  std::unique_ptr<Main_Ads> ads;
  Ref<Main_AssetBundle> assetBundle;
  Ref<Main_AtlasHolder> atlasHolder;
  const BuildHelper_Asset* buildOptions = nullptr;
  std::unique_ptr<Main_ErrorTracer> errorTracer;

 protected:
  // What the root does first, once the lower layers can reach its services.
  virtual void Begin();

 private:
  static constexpr int saveFrameInterval = 30;

  Routine IE_ChangeScene(std::string scene, Value transferData);
  void Update_secound();
  void ProcessApplicationStateChanged(bool pause);
  void SaveAndScheduleReminders();

  int64_t lastSavedFrame = std::numeric_limits<int32_t>::min();
  float updateTime = 0;
  RoutineHandle cor_ChangeScene;
};
