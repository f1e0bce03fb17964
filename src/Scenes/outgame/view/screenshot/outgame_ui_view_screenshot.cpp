#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"
#include "Utilities/AppServices.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Screenshot/KervoShareScreenshot.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Widgets/ui_button.h"

// A viewfinder over the live town. The picture is taken at the tap, and shared when the flash has faded.
class outgame_ui_view_screenshot : public Observer, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Observer, panel, button_takeScreenshot, button_back, flashImage, OnClick_TakeScreenshot, OnClick_Back);

  Refresher* refresher() override { return &outgame::ins->town->OnModeChanged; }

  void Initialize(const Value&) override {
    panel->SetActive(true);
    state = State::Idle;
    flashTimeCounter = KervoTimer(0.5f);
    flashImage->GetNode().SetActive(false);
  }

  void OnClick_TakeScreenshot() {
    if (!IsTownPosing()) return;
    if (!outgame::ins->town->Mode_TakeScreenshot()) return AppServices::Play_SFX("outgame/sfx_pop_neg");

    AppServices::Play_SFX("outgame/sfx_screenshot");
    state = State::ShowingFlash;
    flashTimeCounter.Restart();
    Extentions_UI::SetAlpha(*flashImage, 1);
    flashImage->GetNode().SetActive(true);
  }

  void OnClick_Back() {
    AppServices::Play_SFX("outgame/sfx_pop_neg");
    outgame::ins->town->Set_Mode(town::ModeSetting_idle());
    outgame::ins->Swap_View(outgame::ViewType::home);
  }

  void On_Esc() override {
    if (IsTownPosing()) OnClick_Back();
  }

  void LateFrame() override {
    Observer::LateFrame();
    if (state != State::ShowingFlash) return;

    Extentions_UI::SetAlpha(*flashImage, flashTimeCounter.count_left_percentage());
    if (!flashTimeCounter.Finished()) return flashTimeCounter.Count(Time::Delta());
    flashImage->GetNode().SetActive(false);
    state = State::Idle;
    KervoShareScreenshot::ShareTmpFilePathScreenshot();
    outgame::Ui().toast->Print_LanguageCode("screenshot_kept");
  }

  Ref<Node> panel;
  Ref<ui_button> button_takeScreenshot, button_back;
  Ref<engine::Graphic> flashImage;

 protected:
  void OnChanged() override { panel->SetActive(IsTownPosing()); }

 private:
  enum class State { Idle, ShowingFlash };

  static bool IsTownPosing() { return outgame::ins->town->mode() == town::Mode::takescreenshot; }

  State state = State::Idle;
  KervoTimer flashTimeCounter;
};
REGISTER_CLASS(outgame_ui_view_screenshot);
