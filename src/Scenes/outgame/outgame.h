#pragma once

#include <optional>
#include <string>

#include "App/SceneTransfer.h"
#include "App/Server/MainController_serverAPI.h"
#include "Scenes/outgame/outgame_ui.h"
#include "User/Economy/OfflineProgress.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

class outgame_gacha;
class outgame_skinPreview;
class outgame_skinPreviewCream;
class town;
namespace engine {
class Camera;
}

// The scene outside of fights (prefabs/scenes/outgame): the town, and the layers of the interface over it. It greets
// the player with whatever is new, lets time pass for the player data, hands the back key to the topmost screen and
// switches the main views. Its screens reach it, and each other, through `ins` and `Ui()`.
class outgame : public Component, public IPrefabInitializable, public IOn_Esc, public IServerAnswerDisplay {
 public:
  static constexpr int kFrameOrder = FrameStep::kTimePassing;

  // Also the names of the views' templates.
  enum class ViewType {
    home,
    food,
    hero,
    mission,
    townSkin,
    townEditor,
    gacha,
    globalStats,
    townActorEditor,
    screenshot,
    dungeonList,
    mainStory,
  };

  using InitState = outgame_InitState;

  // For coming back to the screens that the player left. Empty names open nothing.
  struct InitUIState {
    std::optional<ViewType> view;
    Value viewInitData;
    std::string window;
    Value windowInitData;
    std::string overlayWindow;
    Value overlayWindowInitData;
  };

  static void Describe(Class<outgame>& c);

  static inline Ref<outgame> ins;
  // Throws outside this scene: ask `ins` first where that can be.
  static outgame_ui& Ui() { return *ins->ui; }

  // An InitState, an InitUIState or nothing.
  void Initialize(const Value& value) override;
  void Swap_View(ViewType view, const Value& value = {});
  // Home, with everything over it hidden. Popups that were held come back with the next one.
  void ResetView();
  // Nothing of home can be seen yet, nor should it be heard.
  bool IsArriving() const;
  // The till rings for a sale, if it isn't resting: as its coin lands, where the sale can be seen.
  void ShowSale(std::optional<Vec3> from);
  void On_Esc() override;

  void ShowToast(std::string_view code, std::string_view argument) override;
  void ShowAdsLevel(int levelBefore, int experienceBefore, int experienceGained) override;
  void ShowReward(const RewardResult& result) override;

  void Created() override;
  void Frame() override;

  const Template* prefab_town = nullptr;
  Ref<outgame_ui> ui;
  Ref<engine::Camera> ui_cam;
  Ref<outgame_skinPreview> skinPreview;
  Ref<outgame_skinPreviewCream> skinPreviewCream;
  Ref<outgame_gacha> gacha;
  Ref<::town> town;
  ViewType currentView = ViewType::home;
  Extension_UserData_CalculateTime::ErrorType calcError{};

 private:
  Routine IE_Initialize(Value value);
  Routine EarningsAreIn();
  void AnnounceNews();
  void Reopen(const InitUIState& state);
  void Update_UserData();
  void Update_DateIndex();
  void PlaySfxOnGoldAdd();
  bool IsAtHome() const { return currentView == ViewType::home && !ui->window->Shown(); }

  RoutineHandle cor_init;
  int checkedDateIndex = 0;
};
