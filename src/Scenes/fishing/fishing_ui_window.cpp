/*
 * Opens and closes the pier's windows by name and fills the fish list, the exit, the options, the
 * offer and the windows of the trap. Whether a window is open is recorded nowhere but in the
 * active state of its node. Data for a window goes through IPrefabInitializable before the node is
 * activated, so the content is there when it appears. The fish pages and two of the trap windows
 * watch the user's data and redraw or close when it changes. Answers that lead back to the scene
 * go through the pier, which may be gone by then.
 */
#include "Scenes/fishing/fishing_ui_window.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "Data/Economy/Currency.h"
#include "Data/Economy/Shop.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/Drawing.h"
#include "Engine/Draw/RenderTarget.h"
#include "Scenes/fishing/fishing_ui.h"
#include "User/Account/User.h"
#include "User/Economy/Fishing.h"
#include "User/Progress/Task.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_delayedESC.h"

namespace {

// None, and a log line, when the scene is gone.
fishing* LivePier() {
  if (!fishing::ins) LogError("Fishing instance is null!!");
  return fishing::ins;
}

// The windows close before the caller talks to the pier, so a window that the pier opens in answer
// is not closed again. The result is null when the scene is gone, and callers must check it.
fishing* PierWithWindowsClosed() {
  fishing* pier = LivePier();
  if (pier) pier->ui->window->CloseAll();
  return pier;
}

void PassBackKeyToPier() {
  if (fishing* pier = LivePier()) pier->On_Esc();
}

}  // namespace

DESCRIBE(fishing_ui_window, Component, CloseTop, CloseAll);

const engine::NameMap<Ref<Node>>& fishing_ui_window::windows() {
  // The map is built at the first use and kept, so a child added or renamed later is not found by
  // its name. Of two children with the same name the later one wins.
  if (_windows.empty()) {
    for (const auto& child : GetNode().Children()) _windows[child->Name()] = child.get();
  }
  return _windows;
}

Node* fishing_ui_window::Named(std::string_view name) {
  if (const auto found = windows().find(name); found != windows().end()) return found->second;
  // A wrong name costs a log line and no more: Open and Close take the null as nothing to do.
  LogError("Wrong Window Name: ", name);
  return nullptr;
}

void fishing_ui_window::Open(std::string_view name) {
  if (Node* window = Named(name)) window->SetActive(true);
}

void fishing_ui_window::Open(std::string_view name, const Value& initData) {
  Node* window = Named(name);
  // An open window does not get the new data. Whoever wants to show something else in it has to
  // close it first.
  if (!window || window->IsActiveSelf()) return;
  // The data goes in before the activation, so whatever the window does on being enabled already
  // finds it. A window without this interface opens all the same and the data is dropped.
  if (auto* hook = window->Get<IPrefabInitializable>()) hook->Initialize(initData);
  window->SetActive(true);
}

void fishing_ui_window::Close(std::string_view name) {
  if (Node* window = Named(name)) window->SetActive(false);
}

Node* fishing_ui_window::TopWindow() const {
  // The search runs from the last child back, as that one is drawn on top: with the first and
  // second of three windows open, the second is the answer. It asks for the window's own state, so
  // a hidden parent changes nothing.
  for (const auto& window : GetNode().Children() | std::views::reverse) {
    if (window->IsActiveSelf()) return window.get();
  }
  return nullptr;
}

void fishing_ui_window::CloseTop() {
  if (Node* top = TopWindow()) top->SetActive(false);
}

void fishing_ui_window::CloseAll() {
  for (const auto& window : GetNode().Children()) window->SetActive(false);
}

// The pier out of focus, behind a large window.
class fishing_ui_backdrop : public engine::Image {
 public:
  FIELDS(engine::Image);

  void Enabled() override {
    Image::Enabled();
    // The picture is asked for anew at each opening, and from bgCam alone, so what other cameras
    // draw does not show up in it.
    if (fishing::ins) SetTarget(engine::BlurredStill(std::array{fishing::ins->bgCam.Get()}));
  }
};
REGISTER_CLASS(fishing_ui_backdrop);

// ---- The fish list

DESCRIBE(fishing_ui_fishPage, Observer_MultiRefresher_NeedInitialize, img_lockIcon, img_unlockIcon, img_rank,
         img_progress, text_progress);

void fishing_ui_fishPage::Initialize(const Value& value) {
  // A pooled cell can be handed another fish, and the listeners of the old one would go on
  // redrawing it. They go first, while the old userData is still known.
  RemoveListenerToRefreshers();
  myData = value.As<data_fish_element>();
  userData = User::userData->fishDictionary->Get_element(myData);
  // A fish without user data gets neither listeners nor a redraw.
  if (!userData) return;
  // Set_refreshers reads both myData and userData, so they have to be set before the base class is
  // initialized.
  Observer_MultiRefresher_NeedInitialize::Initialize();
  OnChanged();
}

void fishing_ui_fishPage::Set_refreshers() {
  // The page hangs on two sources, the task of this fish and its entry in the dictionary; a change
  // in either redraws it.
  refreshers = {&User::userData->task->Get_element(UserData::Task::Type::fish, myData->name)->OnChanged,
                &userData->OnChanged};
}

bool fishing_ui_fishPage::HasReward() const { return userData->Get_Status() == user_element::StepStatus::done; }

void fishing_ui_fishPage::OnChanged() {
  const bool isKnown = userData->Get_isUnlock();
  img_unlockIcon->GetNode().SetActive(isKnown);
  img_lockIcon->GetNode().SetActive(!isKnown);
  (isKnown ? img_unlockIcon : img_lockIcon)->SetSprite(myData->icon());
  img_rank->SetSprite(myData->rankIcon());

  const int made = userData->Get_currentProgress(), needed = userData->Get_currentNeedProgress();
  // 3 of 12 fills a quarter of the bar. When nothing more is needed the bar is full, which also
  // avoids a division by zero.
  img_progress->SetFillAmount(needed > 0 ? static_cast<float>(made) / static_cast<float>(needed) : 1);
  text_progress->SetText(Concat(made, "/", needed));
}

DESCRIBE(fishing_ui_window_dictionaryDetail, fishing_ui_fishPage, text_name, text_total, text_level, text_rewardNum,
         text_species, text_info, img_rewardIcon, btn_reward, OnClick_Reward, On_Esc);

void fishing_ui_window_dictionaryDetail::OnChanged() {
  fishing_ui_fishPage::OnChanged();
  text_name->SetText(myData->ToString_Name());
  text_total->SetText(Concat(userData->Get_currentTotalNum()));
  // Levels count from 0 in the data and from 1 on the screen, so a currentLv of 0 is shown as 1.
  text_level->SetText(Concat(userData->currentLv + 1));
  img_rewardIcon->SetSprite(data::currency().Get_element(myData->rankInfo().rewardCurrency)->icon());
  text_rewardNum->SetText(Format("{0:N0}", userData->Get_rewardCurrencyNum()));
  text_species->SetText(AppServices::Text("fish_species", myData->name));
  text_info->SetText(AppServices::Text("fish_info", myData->name));
  btn_reward->interactable = HasReward();
}

void fishing_ui_window_dictionaryDetail::OnClick_Reward() {
  // The button is already off without a reward, but this method can also be reached by name, so it
  // asks again. An empty result from Set_Reward shows nothing.
  if (!HasReward()) return;
  if (auto result = userData->Set_Reward()) fishing::ins->ui->ShowResult(std::move(*result), {});
}

class fishing_ui_window_dictionary : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, pooler, btn_rewardAll, OPTIONAL(detail), OnClick_RewardAll);

  void OnClick_RewardAll() { fishing::ins->ui->ShowResult(Pages().Set_RewardAll(), {}); }
  // The fish on the open card, or null when the card is closed or the scene has none, as detail is
  // optional. The cells ask this to find out which of them is selected.
  const data_fish_element* Chosen() const { return detail && detail->IsActiveAndEnabled() ? detail->myData : nullptr; }

  PrefabPooler pooler;
  Ref<ui_button> btn_rewardAll;
  Ref<fishing_ui_window_dictionaryDetail> detail;

 protected:
  void Set_refreshers() override { refreshers = {&Pages().OnAnyElementChanged}; }
  void OnChanged() override {
    btn_rewardAll->interactable = Pages().Get_AnyElement_IsDone();
    // A change in one fish rebuilds the whole list, so a cell must not keep anything that its
    // Initialize does not set again.
    pooler.ClearAndPool(data::fish().list());
  }

 private:
  static UserData::FishDictionary& Pages() { return *User::userData->fishDictionary; }
};
REGISTER_CLASS(fishing_ui_window_dictionary);

class fishing_ui_window_dictionary_element : public fishing_ui_fishPage {
 public:
  FIELDS(fishing_ui_fishPage, obj_lock, obj_unlock, obj_notice, obj_selected, frame, OnClick);

  fishing_ui_window& window() const { return *GetNode().GetAbove<fishing_ui_window>(); }
  // The card stands beside the list, so it may still be open on another fish.
  void OnClick() {
    // Open ignores the data for a window that is open already, so without this the card would stay
    // on the old fish.
    window().Close("dictionaryDetail");
    window().Open("dictionaryDetail", myData);
  }
  void Frame() override {
    if (!list) list = GetNode().GetAbove<fishing_ui_window_dictionary>();
    // This is asked in each frame, because the card can close by itself without telling the list.
    // Chosen is then null and the mark goes out.
    obj_selected->SetActive(list->Chosen() == myData);
  }

  Ref<Node> obj_lock, obj_unlock, obj_notice, obj_selected;
  Ref<fishing_ui_rankFrame> frame;

 protected:
  void OnChanged() override {
    fishing_ui_fishPage::OnChanged();
    frame->Show(*myData);
    obj_lock->SetActive(!userData->Get_isUnlock());
    obj_unlock->SetActive(userData->Get_isUnlock());
    obj_notice->SetActive(HasReward());
  }

 private:
  Ref<fishing_ui_window_dictionary> list;
};
REGISTER_CLASS(fishing_ui_window_dictionary_element);

// ---- Leaving, options, the offer

class fishing_ui_window_exit : public Component {
 public:
  FIELDS(Component, On_Ok, On_Cancel, On_Esc);

  void On_Ok() {
    if (fishing* pier = PierWithWindowsClosed()) pier->OnGameDone();
  }
  void On_Cancel() { PierWithWindowsClosed(); }
  // The back key is not answered here: the pier decides what it does, while On_Cancel closes the
  // windows directly.
  void On_Esc() { PassBackKeyToPier(); }
};
REGISTER_CLASS(fishing_ui_window_exit);

class fishing_ui_window_option : public Component {
 public:
  FIELDS(Component, toggle_normal_vibrate, toggle_sleep_forceMute, toggle_sleep_appQuit, OnToggle_normal_vibrate,
         OnToggle_sleep_forceMute, OnToggle_sleep_appQuit);

  void Created() override {
    toggle_normal_vibrate->SetOn(Options().vibrate);
    toggle_sleep_forceMute->SetOn(Options().sleep_forceMute);
    toggle_sleep_appQuit->SetOn(Options().sleep_appQuit);
    // The flag goes up last, so a handler called while the toggles are being set to the stored
    // options neither saves nor plays a sound.
    initialized = true;
  }
  void OnToggle_normal_vibrate() { Store(*toggle_normal_vibrate, Options().vibrate); }
  void OnToggle_sleep_forceMute() { Store(*toggle_sleep_forceMute, Options().sleep_forceMute); }
  void OnToggle_sleep_appQuit() { Store(*toggle_sleep_appQuit, Options().sleep_appQuit); }

  Ref<engine::Toggle> toggle_normal_vibrate, toggle_sleep_forceMute, toggle_sleep_appQuit;

 private:
  static UserData::Fishing& Options() { return *User::userData->fishing; }
  void Store(const engine::Toggle& toggle, bool& option) const {
    if (!initialized || toggle.IsOn() == option) return;
    // The option still holds its old value here, so the sound has to be chosen before the
    // assignment. Switching vibrate off finds true, plays sfx_pop_neg and then stores false.
    AppServices::Play_SFX(option ? "outgame/sfx_pop_neg" : "outgame/sfx_pop_pos");
    option = toggle.IsOn();
  }

  bool initialized = false;
};
REGISTER_CLASS(fishing_ui_window_option);

class fishing_ui_window_iap_package_fishing : public Component {
 public:
  FIELDS(Component, text_gemAmount, text_staminaAmount, obj_stamina, OnClick_OK, On_Esc);

  void Enabled() override {
    const RewardItem& reward = data::iap().Get_element("package_fishing")->rewards;
    text_gemAmount->SetText(Concat(reward.Get_CurruncyValue("normal_gem").value_or(0)));
    text_staminaAmount->SetText(Concat(reward.stamina.value_or(0)));
    // An empty optional is not greater than 0, so an offer without stamina hides this part, just
    // like one with 0.
    obj_stamina->SetActive(reward.stamina > 0);
  }
  void OnClick_OK() {
    if (fishing* pier = PierWithWindowsClosed()) pier->OnGameDownToPackage();
  }
  // Unlike the exit window, the offer closes only itself and leaves the other windows open.
  void On_Esc() { GetNode().SetActive(false); }

  Ref<engine::Text> text_gemAmount, text_staminaAmount;
  Ref<Node> obj_stamina;
};
REGISTER_CLASS(fishing_ui_window_iap_package_fishing);

// ---- The trap

class fising_ui_window_fishTrapSelector : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, text_bait, text_baitMaxInfo, slider, crumbs, OnChangeSlider, OnClick_Install);

  void Enabled() override {
    slider->SetBounds(0, 1);
    slider->SetValue(1);
    Observer_MultiRefresher::Enabled();
  }
  void OnChangeSlider() {
    // The bounds begin at 0, but a trap needs at least one bait, so a slider pulled below 1 is set
    // back. It is set silently, since this method is itself the answer to a change.
    if (slider->GetValue() < 1) slider->SetValueSilently(1);
    text_bait->SetText(Format("{0} / {1}", slider->GetValue(), slider->MaxValue()));
    // With a share of 0.3 and 5 children the heap is 1.5, and children 0 and 1 are shown. A share
    // above 0 thus shows at least one, and a full slider shows them all.
    const float heap = slider->Share() * static_cast<float>(crumbs->ChildCount());
    for (int i = 0; i < crumbs->ChildCount(); ++i) crumbs->Child(i).SetActive(static_cast<float>(i) < heap);
  }
  void OnClick_Install() {
    fishing::ins->OnTrapOn(static_cast<int>(slider->GetValue()));
    On_Esc();
  }
  void On_Esc() { GetNode().SetActive(false); }

  Ref<engine::Text> text_bait, text_baitMaxInfo;
  Ref<engine::Slider> slider;
  Ref<Node> crumbs;  // the more bait, the more of its children lie in the basket

 protected:
  void Set_refreshers() override { refreshers = {&User::userData->fishing->OnChanged}; }
  void OnChanged() override {
    const UserData::Fishing& tackle = *User::userData->fishing;
    text_baitMaxInfo->SetText(Format(AppServices::Text("fishing_ui", "fishTrapBaitMax"), tackle.trapBaitMaxValue()));
    // The smaller of what the user owns and what the trap holds: 7 baits and room for 10 give 7.
    const int most = std::min(tackle.bait, tackle.trapBaitMaxValue());
    slider->SetBounds(0, static_cast<float>(most));
    // Without bait there is nothing to choose, so the window says so and closes.
    if (most == 0) {
      fishing::ins->ui->toast->Print_LanguageCode("fishing_noBait");
      On_Esc();
    }
    // The maximum is part of the text, so the text is redrawn even if the value stayed the same.
    OnChangeSlider();
  }
};
REGISTER_CLASS(fising_ui_window_fishTrapSelector);

// Asks whether to take the trap back. At midnight the trap is full, and the question goes away.
class fishing_ui_window_trapCancel : public Observer_MultiRefresher {
 public:
  FIELDS(Observer_MultiRefresher, On_Ok, On_Cancel, On_Esc);

  void Enabled() override {
    // The index is noted before the base class begins to listen, because OnChanged compares with
    // it; one left from an earlier opening could close the question at once.
    currentDateIndex = User::userData->fishing->baitChargedDateIndex;
    Observer_MultiRefresher::Enabled();
  }
  void On_Ok() {
    if (fishing* pier = PierWithWindowsClosed()) pier->OnTrapOff();
  }
  void On_Cancel() { PierWithWindowsClosed(); }
  void On_Esc() { PassBackKeyToPier(); }

 protected:
  void Set_refreshers() override { refreshers = {&User::userData->fishing->OnChanged}; }
  void OnChanged() override {
    // Other changes of the same data leave the question standing.
    if (currentDateIndex != User::userData->fishing->baitChargedDateIndex) On_Esc();
  }

 private:
  int currentDateIndex = 0;
};
REGISTER_CLASS(fishing_ui_window_trapCancel);

class fishing_ui_window_fishTrapResult_element : public Component, public IPrefabInitializable {
 public:
  using Haul = std::pair<const data_fish_element*, int>;

  FIELDS(Component, icon, rank, count, text_name, frame);

  void Initialize(const Value& value) override {
    // The value has to be a Haul; the result window below fills its pooler with just these.
    const auto& [fish, number] = *value.As<Haul>();
    icon->SetSprite(fish->icon());
    rank->SetSprite(fish->rankIcon());
    frame->Show(*fish);
    count->SetText(Concat(number));
    text_name->SetText(fish->ToString_Name());
  }

  Ref<engine::Image> icon, rank;
  Ref<engine::Text> count, text_name;
  Ref<fishing_ui_rankFrame> frame;
};
REGISTER_CLASS(fishing_ui_window_fishTrapResult_element);

class fishing_ui_window_fishTrapResult : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  FIELDS(Component, delayedESC, pooler, On_Esc);

  void Initialize(const Value& value) override {
    const auto* fishs = value.As<DataNumPairDic<data_fish_element>>();
    if (!fishs) return;
    std::vector<fishing_ui_window_fishTrapResult_element::Haul> hauls(fishs->begin(), fishs->end());
    // The dictionary is copied into a vector to be put in order, highest rank first: 1, 3, 2, 3
    // becomes 3, 3, 2, 1. The stable sort keeps fish of equal rank in the order of the dictionary.
    std::ranges::stable_sort(hauls, std::greater(), [](const auto& haul) { return haul.first->rank; });
    pooler.ClearAndPool(hauls);
  }
  void On_Esc() override {
    // A back key pressed too early is ignored, so the result can't vanish before it has been seen.
    if (delayedESC->Get_isDelayTimeEnded()) GetNode().SetActive(false);
  }

  Ref<ui_delayedESC> delayedESC;
  PrefabPooler pooler;
};
REGISTER_CLASS(fishing_ui_window_fishTrapResult);
