/*
 * Lets the player pick an amount with a slider, then melts that much of a source or makes that
 * much of it. The base class holds the slider, its limits and the two pairs of icon and number;
 * isMaking decides which side is which. A derived class checks the amount on its click and gives
 * the real work to Work, to be run when the working selector finishes. The limits follow the pot
 * and its currency, so the range can change, or the selector close, while it is open.
 */
#include <algorithm>

#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/alchemy/outgame_ui_window_alchemy.h"
#include "User/Account/User.h"
#include "User/Economy/Alchemy.h"
#include "User/Economy/Food.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Text/BigNumToString.h"

// Asks how many units of a source to melt or make, and closes when not even one is possible. The work that it starts
// takes its place, so what the work does in the end holds no reference to it.
class outgame_ui_selector_alchemy : public Observer_MultiRefresher_NeedInitialize,
                                    public IPrefabInitializable,
                                    public IOn_Esc {
 public:
  FIELDS(Observer_MultiRefresher_NeedInitialize, iconSource, textSourceNumber, iconResult, textResultNumber, slider,
         OnChangeSlider, On_Esc);

  void Initialize(const Value& value) final {
    source = value.As<Alchemy::Source>();
    // Closes before the base is initialized, because OnChanged dereferences source.
    if (!source) return On_Esc();

    Observer_MultiRefresher_NeedInitialize::Initialize();
    (isMaking ? iconResult : iconSource)->SetSprite(source->icon());
    (isMaking ? iconSource : iconResult)->SetSprite(Pot().Get_CurrencyData()->icon());
    slider->SetValue(1);
    OnChanged();
  }

  void OnChangeSlider() {
    if (Units() < 1) return slider->SetValue(1);  // which comes back here
    // Widened before multiplying, so that a large amount doesn't overflow an int. With 3 units and
    // a number of 50, worth is 150: the cost when making, the yield when melting.
    const int64_t worth = int64_t{Units()} * source->alchemyData->number;
    (isMaking ? textResultNumber : textSourceNumber)->SetText(Format("{0:n0}", Units()));
    (isMaking ? textSourceNumber : textResultNumber)->SetText(Format("{0:n0}", worth));
    ShowOtherUse();
  }

  void On_Esc() final { GetNode().SetActive(false); }

  Ref<engine::Image> iconSource, iconResult;
  Ref<engine::Text> textSourceNumber, textResultNumber;
  Ref<engine::Slider> slider;

 protected:
  using Alchemy = UserData::Alchemy;

  explicit outgame_ui_selector_alchemy(bool isMaking) : isMaking(isMaking) {}

  static Alchemy& Pot() { return *User::userData->alchemy; }
  // What else the chosen amount would be good for.
  virtual void ShowOtherUse() {}
  int Units() const { return static_cast<int>(slider->GetValue()); }

  static void Report(Alchemy::ErrorType error) {
    if (error != Alchemy::ErrorType::None) outgame::Ui().toast->Print_LanguageCode(Alchemy::Get_ErrorText(error));
  }

  void Work(outgame_ui_selector_working_Type type, std::function<void()> onFinished) {
    outgame::Ui().selector->Try_Show_Working({.type = type, .action_onFinished = std::move(onFinished)});
    On_Esc();
  }

  const Alchemy::Source* source = nullptr;

 private:
  void Set_refreshers() final { refreshers = {&Pot().OnChanged, &Pot().Get_UserCurrency()->OnChanged}; }

  void OnChanged() final {
    const int most = isMaking ? Pot().Get_CanMakingAmount(*source) : Pot().Get_CanMeltAmount(*source);
    if (most < 1) return On_Esc();
    // Starting at 0 leaves a range to slide in even when most is 1; OnChangeSlider turns a 0 back
    // to 1.
    slider->SetBounds(0, static_cast<float>(most));
    OnChangeSlider();
  }

  bool isMaking;
};

class outgame_ui_selector_alchemyMaking : public outgame_ui_selector_alchemy {
 public:
  FIELDS(outgame_ui_selector_alchemy, OnClick_Making);
  outgame_ui_selector_alchemyMaking() : outgame_ui_selector_alchemy(true) {}

  void OnClick_Making() {
    if (!source->Can_Add(Units())) return;
    // Source and amount are copied at the click, but the pot is changed only when the work has
    // finished. Making can still refuse at that point, and a reward is shown only if it filled
    // result.
    Work(outgame_ui_selector_working_Type::alchemy_making, [made = source, units = Units()] {
      std::optional<RewardResult> result;
      Report(Pot().Making(*made, units, result));
      if (result) Show_Reward(*result);
    });
  }

  static void Show_Reward(const RewardResult& result) { outgame::ins->ShowReward(result); }
};
REGISTER_CLASS(outgame_ui_selector_alchemyMaking);

class outgame_ui_selector_alchemyMelt : public outgame_ui_selector_alchemy {
 public:
  FIELDS(outgame_ui_selector_alchemy, text_cooked, OnClick_Melt);
  outgame_ui_selector_alchemyMelt() : outgame_ui_selector_alchemy(false) {}

  void OnClick_Melt() {
    if (!source->Can_Use(Units())) return;
    Work(outgame_ui_selector_working_Type::alchemy_melting, [melted = source, units = Units()] {
      const Alchemy::ErrorType error = Pot().Melt(*melted, units);
      if (error != Alchemy::ErrorType::None) return Report(error);
      // The melting is already done here; if the melt page can't be found, only the falling pieces
      // are left out.
      Node* window = outgame::Ui().window->Shown();
      if (auto* pot = window ? window->GetBelow<outgame_ui_window_alchemy_melt>() : nullptr)
        pot->ThrowIn(melted->icon(), units);
    });
  }

  Ref<engine::Text> text_cooked;

 private:
  // An ingredient could be cooked instead, by itself.
  void ShowOtherUse() override {
    // Takes the first dish that needs this ingredient alone and sells for something. With 6 units,
    // a need of 3 and a price of 10, gold is 20. Without such a dish it ends at 0, which hides the
    // text.
    double gold = 0;
    for (const auto* dish : data::food().list()) {
      const auto& needs = dish->need_currencyCode;
      if (needs.size() != 1 || needs.begin()->first != source->name()) continue;
      gold = Units() / needs.begin()->second * User::userData->food->Get_element(dish)->Get_sellPrice();
      if (gold > 0) break;
    }
    text_cooked->GetNode().SetActive(gold > 0);
    text_cooked->SetText(
        Format(data_language::Get_element("label", "alchemy.cooked"), BigNumToString::ToString_BigNum(gold)));
  }
};
REGISTER_CLASS(outgame_ui_selector_alchemyMelt);
