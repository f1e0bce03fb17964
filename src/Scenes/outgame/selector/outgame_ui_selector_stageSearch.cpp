/*
 * Lets the player choose a number of searches on a floor, shows what they would bring and cost,
 * and carries them out. OnChanged bounds the slider by stamina and by the searches still allowed,
 * and UpdateRewardUI redraws cells, costs and button for the chosen number. The switch for
 * additional stamina lives in the user's stage data, so it outlasts the dialog. A confirmed search
 * runs as the finish action of the waiting dialog, not in the click itself.
 */
#include "App/Server/MainController_autoSave.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/advertise/outgame_ui_advertise.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Economy/Stamina.h"
#include "User/Stages/Stage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button_selectable.h"

// How often to walk a won floor again without a fight, for one point of stamina each. It is opened with that floor.
class outgame_ui_selector_stageSearch : public Observer_MultiRefresher_NeedInitialize,
                                        public IPrefabInitializable,
                                        public IOn_Esc {
 public:
  FIELDS(Observer_MultiRefresher_NeedInitialize, pooler_reward, text_inFull, obj_addStamina, text_useStaminaAmount,
         text_useAddStaminaAmount, slider_stamina, button_useStaminaAdd, button_stageSearch, OnSlider,
         OnClick_UseAddStamina, OnClick_Search, On_Esc);

  void Initialize(const Value& value) override;
  void OnSlider() { UpdateRewardUI(); }
  void OnClick_UseAddStamina();
  void OnClick_Search();
  void On_Esc() override { GetNode().SetActive(false); }

  PrefabPooler pooler_reward;
  Ref<Node> obj_addStamina;
  Ref<engine::Text> text_inFull, text_useStaminaAmount, text_useAddStaminaAmount;
  Ref<engine::Slider> slider_stamina;
  Ref<ui_button_selectable> button_useStaminaAdd;
  Ref<ui_button> button_stageSearch;

 private:
  void Set_refreshers() override;
  void OnChanged() override;
  void UpdateRewardUI();
  int Searches() const { return static_cast<int>(slider_stamina->GetValue()); }

  StageFloorPair myData;
};
REGISTER_CLASS(outgame_ui_selector_stageSearch);

void outgame_ui_selector_stageSearch::Initialize(const Value& value) {
  // Set before the base is initialized, because Set_refreshers picks the currency to watch from
  // this floor's stage.
  myData = *value.As<StageFloorPair>();
  Observer_MultiRefresher_NeedInitialize::Initialize();
  AppServices::Play_SFX("outgame/sfx_wood_low");
  // Set silently so that OnSlider does not redraw with bounds that may belong to the last floor;
  // OnChanged below sets the bounds and redraws.
  slider_stamina->SetValueSilently(0);
  OnChanged();
}

void outgame_ui_selector_stageSearch::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.stamina->OnChanged, &user.currency->Get_element(myData.stage->rewardCurrency())->OnChanged};
}

void outgame_ui_selector_stageSearch::OnChanged() {
  UserData& user = *User::userData;
  button_useStaminaAdd->selected = user.stage->searchUseAddStamina;
  const int usable = user.stage->searchUseAddStamina ? user.stamina->Get_totalStamina() : user.stamina->number;
  // With 50 points usable but 12 searches allowed the slider ends at 12; with 8 points usable it
  // ends at 8.
  slider_stamina->SetBounds(0, static_cast<float>(std::min(usable, user.stage->Get_canSearchCount(myData))));
  UpdateRewardUI();
}

void outgame_ui_selector_stageSearch::UpdateRewardUI() {
  const int total = Searches(), held = User::userData->stamina->number;
  const auto reward = User::userData->stage->Get_StageSearchReward(myData, total);
  // Without a reward, as may happen at 0 searches, an empty list still clears the cells drawn
  // before.
  pooler_reward.ClearAndPool(reward ? ui_rewardElement::Get_uiInitDataList(*reward) : std::vector<Value>());
  // Here a new player first meets an amount like "4.22a", so it is spelt out beside its cell.
  const auto perRun = User::userData->stage->Get_element(myData.stage)->Get_rewardPerRun();
  // 40 searches at 30 each make 1200, which is spelt out as "1,200" after its short form; below
  // 1000 the line stays empty.
  const int found = perRun ? total * perRun->second : 0;
  text_inFull->SetText(found >= 1000 ? Format("{0} = {1:N0}", BigNumToString::ToString_BigNum(found), found) : "");
  // Ordinary stamina is counted first. For 35 searches with 30 held, this shows 30, the next line
  // shows 5, and the additional part becomes visible.
  text_useStaminaAmount->SetText(Concat(std::min(total, held)));
  text_useAddStaminaAmount->SetText(Concat(std::max(0, total - held)));
  obj_addStamina->SetActive(total > held);
  button_stageSearch->interactable = total > 0;
}

void outgame_ui_selector_stageSearch::OnClick_UseAddStamina() {
  // A reference, so flipping it below changes the user's setting itself. The sound is chosen
  // before the flip: the negative one goes with switching off.
  bool& usesSpare = User::userData->stage->searchUseAddStamina;
  AppServices::Play_SFX(usesSpare ? "outgame/sfx_pop_neg" : "outgame/sfx_pop_pos");
  usesSpare = !usesSpare;
  // The setting is a plain bool that notifies nobody, so the new bounds have to be asked for by
  // hand.
  OnChanged();
}

void outgame_ui_selector_stageSearch::OnClick_Search() {
  // Stops a search that cannot be paid for before the waiting dialog opens.
  if (!User::userData->stamina->Can_Use(Searches())) return;
  // Floor and number are copied, because the action may run later, when this dialog has been
  // replaced or opened for another floor.
  const auto search = [floor = myData, total = Searches()] {
    // Asked again because stamina may have changed during the wait; if it no longer suffices,
    // nothing is spent or granted.
    if (!User::userData->stamina->Can_Use(total)) return;
    User::userData->stamina->Use(total);
    if (const auto reward = User::userData->stage->Set_StageSearchReward(floor, total))
      outgame::ins->ShowReward(*reward);
    outgame_ui_advertise::TryShow_iap_package_stamina();
    // Last, so that the save holds both the spent stamina and the reward.
    MainController_autoSave::TrySave_LocalAndSever();
  };
  // With ui_skip on, the whole search has run by the time this returns; otherwise the waiting
  // dialog takes this one's place and runs it at the end.
  outgame::Ui().selector->Try_Show_Working({outgame_ui_selector_working_Type::stage, search});
}
