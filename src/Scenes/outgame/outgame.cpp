/*
 * Runs the scene around the town: Created makes it reachable, Initialize builds the town, catches
 * up with the time passed and starts the arrival routine, and Frame keeps the user data moving
 * from then on. Swap_View decides together which view, bars and town picture are seen. Sales pass
 * from the gold's OnAdded through ShowSale, where Till limits how often they are heard. Server
 * answers come in through the Show methods and end up as toasts or popups.
 */
#include "Scenes/outgame/outgame.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "App/Main_sound.h"
#include "App/Server/MainController_autoSave.h"
#include "App/Server/Main_serverStatus.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Scenes/outgame/hud/outgame_ui_townBackground.h"
#include "Scenes/outgame/overlay/outgame_gacha.h"
#include "Scenes/outgame/overlay/outgame_skinPreview.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/view/home/outgame_ui_view_home.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/OnTheWay.h"
#include "User/Account/User.h"
#include "User/Economy/BigCurrency.h"
#include "User/Meta.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/CloseScreen.h"

namespace {

using ViewType = outgame::ViewType;
using CriticalError = MainController_serverAPI::CriticalErrorStatus;

bool HasCriticalError() { return MainController_serverAPI::criticalErrorStatus() != CriticalError::idle; }

bool ShowsOnlyTheTown(ViewType view) {
  return view == ViewType::townEditor || view == ViewType::townActorEditor || view == ViewType::screenshot;
}

// A busy kitchen sells several dishes a second, day and night. The till rings for whoever is there: ten seconds after
// the last touch it only reminds of itself now and then.
class Till : public Component {
 public:
  void Frame() override {
    if (engine::Input::PointerWentDown()) lastTouch = Time::Now();
  }
  // A true answer also counts as the ring and restarts the wait, so it is asked once per sale and
  // after all other conditions. With the last touch 3 seconds ago, a sale 2 seconds after the last
  // ring sounds; with the last touch 30 seconds ago, it has to be 8 seconds after it. The very low
  // first lastRing lets the first sale ring at once.
  bool RingsForASale() {
    constexpr double kAttention = 10, kApart = 1, kApartAlone = 8;
    const bool isAlone = Time::Now() - lastTouch > kAttention;
    if (Time::Now() - lastRing < (isAlone ? kApartAlone : kApart)) return false;
    lastRing = Time::Now();
    return true;
  }

 private:
  double lastTouch = Time::Now(), lastRing = -1e9;
};

// What the kitchen sold while nobody was here flies to its counter, which leaves it out until then.
Routine BringInTakings(outgame_ui& ui, double gold) {
  auto& counted = *User::userData->bigCurrency->gold();
  // Registered before the frame is given up, so that the counter doesn't show the takings ahead of
  // their flight.
  OnTheWay::Add(counted.OnChanged, gold);
  co_await NextFrame();  // The door to the kitchen is in its place then.
  const Node* view = ui.view->Shown();
  const auto* home = view ? view->Get<outgame_ui_view_home>() : nullptr;
  if (home) ui.earnings->Send(counted.OnChanged, counted.myData->icon(), {home->button_food->WorldPosition()});
}

}  // namespace

DESCRIBE(outgame, Component, prefab_town, ui, ui_cam, skinPreview, skinPreviewCream, gacha);

void outgame::Created() {
  // A second instance stops here, so `ins`, the till and the server display stay with the first.
  if (ins) return;
  ins = this;
  GetNode().Add<Till>();
  MainController_serverAPI::display = static_cast<IServerAnswerDisplay*>(this);
}

void outgame::Initialize(const Value& value) {
  UserData& userData = *User::userData;
  // The town outlives a repeated Initialize; only the first call builds it.
  if (!town) {
    town = prefab_town->Instantiate(GetNode()).Get<::town>();
    town->Initialize(userData, Main::ins()->options->graphic_hideNpc());
  }
  Main::ins()->Sound->FadeOut_Ambient_AndPlay("silence");
  userData.bigCurrency->gold()->OnAdded.action.AddOnce(this, &outgame::PlaySfxOnGoldAdd);
  skinPreview->Hide();
  skinPreviewCream->Hide();
  Swap_View(ViewType::home);
  ui->bottom->GetNode().SetActive(false);
  const auto& gold = *userData.bigCurrency->gold();
  // Has to be read before Update_UserData, which books what was earned in the meantime. `gold` is
  // a reference, so the later reading sees the new amount: 1000 before and 1450 after make takings
  // of 450.
  const double goldBefore = gold.number;
  Update_UserData();
  userData.meta->Update_ArgCpLv();
  cor_init = StartRoutine(IE_Initialize(value));
  const double takings = gold.number - goldBefore;
  // Only the first show sends the takings flying; on other arrivals the counter holds them from
  // the start.
  if (value.As<InitState>() == InitState::isFirstShow && takings > 0) StartRoutine(BringInTakings(*ui, takings));
}

void outgame::Frame() {
  Update_UserData();
  if (!User::userData) return;
  Update_DateIndex();
  MainController_serverAPI::UpdateAuto();
  MainController_autoSave::UpdateAuto();
}

void outgame::Update_UserData() {
  using enum Extension_UserData_CalculateTime::ErrorType;
  // While a critical error stands, no time passes for the user data. A timeError found below sets
  // one itself, so the next frame already stops here.
  if (HasCriticalError()) return;

  calcError = User::Data_Update(Main_serverStatus::Now());
  if (calcError == noData) Main::ins()->ForceAppQuit();
  if (calcError == timeError) MainController_serverAPI::Set_criticalErrorStatus(CriticalError::timeError);
}

void outgame::Update_DateIndex() {
  const int today = User::userData->Get_current_dateIndex();
  // The checked index starts at 0, so the first frame with any other index notifies the listeners
  // too, not just a later change of day.
  if (today == checkedDateIndex) return;
  GlobalRefresher::OnDateIndexChanged.Invoke();
  checkedDateIndex = today;
}

void outgame::PlaySfxOnGoldAdd() {
  if (currentView == ViewType::food) return;  // There the dish itself shows the sale.
  const Node* view = ui->view->Shown();
  const auto* home = view ? view->Get<outgame_ui_view_home>() : nullptr;
  ShowSale(home ? std::optional(home->button_food->WorldPosition()) : std::nullopt);
}

void outgame::ShowSale(std::optional<Vec3> from) {
  // The till is asked last because a true answer uses up its ring; a sale during the arrival must
  // not spend it.
  if (IsArriving() || !GetNode().Get<Till>()->RingsForASale()) return;
  // A coin needs a known starting place and no window covering it. If SendCoin declines, the plain
  // sound below takes over.
  if (from && !ui->window->Shown() && ui->earnings->SendCoin(*from)) return;  // It rings as it lands.
  if (Main::ins()->options->sound_cook()) AppServices::Play_SFX("outgame/sfx_coin");
}

bool outgame::IsArriving() const { return ui->isPlaying || Main::ins()->isSceneChanging(); }

void outgame::Swap_View(ViewType view, const Value& value) {
  const bool showsBars = !ShowsOnlyTheTown(view);
  const bool townIsLive = view == ViewType::home || ShowsOnlyTheTown(view);
  // The still has to be taken before the camera is switched off and before townBg is activated, as
  // that one shows the newest still when enabled. Going from home to food blurs the town and keeps
  // the bars; going to screenshot keeps the town live and hides them.
  if (!townIsLive) town->cam()->RenderTexture_blur();
  town->cam()->SetActive(townIsLive);
  ui->townBg->GetNode().SetActive(!townIsLive);

  ui->mission->SetActive(showsBars);
  ui->combatPower->GetNode().SetActive(showsBars);
  ui->shortcuts->GetNode().SetActive(showsBars);
  ui->view->prefabSwapper().SwapTo(engine::EnumName(view), value);
  ui->top->GetNode().SetActive(showsBars);
  // Set after the swap, so code that runs during SwapTo still finds the previous view here.
  currentView = view;
}

void outgame::ResetView() {
  Swap_View(ViewType::home);
  ui->window->prefabSwapper().CloseAll();
  ui->overlayWindow->prefabSwapper().CloseAll();
  ui->popup->prefabSwapper().CloseAll();
  ui->selector->prefabSwapper().CloseAll();
}

void outgame::On_Esc() {
  // The back key does nothing during the arrival, under a critical error or while manual server
  // work runs.
  if (ui->isPlaying || HasCriticalError() || MainController_serverAPI::isManualWorking()) return;
  if (skinPreview->isShowing) return skinPreview->On_Esc();
  if (skinPreviewCream->isShowing) return skinPreviewCream->On_Esc();
  if (gacha->isPlaying()) return gacha->Play_End();
  if (ui->tutorial->Shown()) return;

  const outgame_ui_layer* fromTheTop[] = {ui->popup,         ui->selector, ui->advertise,
                                          ui->overlayWindow, ui->window,   ui->view};
  // The list assumes the overlay window in front. When a window was opened from it and lies above,
  // entries 3 and 4 change places, so that the window closes first and the overlay window with the
  // next press.
  if (!ui->overlayWindow->LiesOver(*ui->window)) std::swap(fromTheTop[3], fromTheTop[4]);
  for (const outgame_ui_layer* layer : fromTheTop) {
    Node* screen = layer->Shown();
    if (!screen) continue;
    if (layer == ui->window || layer == ui->overlayWindow) return CloseScreen(*screen);
    // A screen that is no IOn_Esc still swallows the key: the return below keeps it from reaching
    // a layer underneath.
    if (auto* listener = screen->Get<IOn_Esc>()) listener->On_Esc();
    return;
  }
}

void outgame::ShowToast(std::string_view code, std::string_view argument) {
  ui->toast->Print_LanguageCode(code, {argument});
}

void outgame::ShowAdsLevel(int levelBefore, int experienceBefore, int experienceGained) {
  ui->popup->Add(outgame_ui_popup_adsLv_InitData(levelBefore, experienceBefore, experienceGained));
}

void outgame::ShowReward(const RewardResult& result) {
  ui->earnings->HoldBack(result);
  ui->popup->Add(outgame_ui_popup_reward_InitData(result));
}
