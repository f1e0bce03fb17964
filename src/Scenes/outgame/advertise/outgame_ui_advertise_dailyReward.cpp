#include "Data/Language/Language.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/advertise/outgame_ui_advertise.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Shop/Daily.h"
#include "Utilities/AppServices.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_delayedESC.h"

// One day of the calendar, made from its index.
class outgame_ui_advertise_dailyReward_element : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, text_dateIndex, text_gemAmount, obj_done, obj_selected, obj_feast);

  void Initialize(const Value& value) override {
    constexpr int kWeek = 7;
    const int day = *value.As<int>();
    const int today = data::dailyReward().GetRewardingDateIndex(User::userData->dailyReward->Dday);
    text_dateIndex->SetText(Format(data_language::Get_element("global", "dailyReward_day"), day + 1));
    text_gemAmount->SetText(Concat(data::dailyReward().gemReward[day]));
    obj_done->SetActive(day < today);
    obj_selected->SetActive(day == today);
    obj_feast->SetActive(day % kWeek == kWeek - 1);
  }

  Ref<engine::Text> text_dateIndex, text_gemAmount;
  Ref<Node> obj_done, obj_selected, obj_feast;
};
REGISTER_CLASS(outgame_ui_advertise_dailyReward_element);

// The calendar of gems. There is no way out of it but with today's.
class outgame_ui_advertise_dailyReward : public outgame_ui_advertise_base {
 public:
  FIELDS(outgame_ui_advertise_base, delayedESC, elements, OnClick_GetReward);

  void Enabled() override {
    delayedESC->Set_Delay(0.7f, 0.7f);  // until the panel can be seen
    std::vector<Value> days;
    for (int day = 0; day < std::ssize(data::dailyReward().gemReward); ++day) days.emplace_back(day);
    elements.ClearAndPool(days);
  }

  void On_Esc() override { OnClick_GetReward(); }

  void OnClick_GetReward() {
    if (!delayedESC->Get_isDelayTimeEnded()) return;
    if (const auto reward = User::userData->dailyReward->Set_Reward(User::userData->Get_current_dateIndex())) {
      AppServices::Play_SFX("outgame/sfx_pop_pos");
      outgame::ins->ShowReward(*reward);
    }
    Close();
  }

  Ref<ui_delayedESC> delayedESC;
  PrefabPooler elements;
};
REGISTER_CLASS(outgame_ui_advertise_dailyReward);
