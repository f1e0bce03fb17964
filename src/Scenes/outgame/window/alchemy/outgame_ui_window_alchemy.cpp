/*
 * Draws the alchemy window: a page for melting with its gauge, a page for making, and the rows of
 * both. A click on a row opens a selector with the row's source, and the melt selector comes back
 * through ThrowIn to show what was added. Changes arrive through refreshers: OnChanged sets the
 * texts and the gauge's target, and LateFrame moves the gauge toward it. A row's source is bound
 * in Set_refreshers, which therefore has to run before the row's Initialize and OnChanged.
 */
#include "Scenes/outgame/window/alchemy/outgame_ui_window_alchemy.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Collection.h"
#include "Data/Economy/Currency.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/Skin.h"
#include "Data/Language/Language.h"
#include "Data/data.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "Utilities/AppServices.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Palette/ColorPalette.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_global_tab.h"

namespace {

using FillLerper = outgame_ui_window_alchemy_melt::ImageFillLerper;

UserData::Alchemy& Pot() { return *User::userData->alchemy; }

void WriteCost(engine::Text& label, int amount, bool canPay) {
  label.SetText(Format("{0:n0}", amount));
  label.SetColor(Offers::PriceColor(canPay));
}

// 0 stands for no price, both in a row and in the result. Prices of 0, 30 and 20 give 20; rows
// without any price give 0.
template <class Rows, class Price>
int Cheapest(const Rows& rows, Price price) {
  int cheapest = 0;
  for (const auto* row : rows) {
    if (const int each = price(*row); each > 0 && (cheapest == 0 || each < cheapest)) cheapest = each;
  }
  return cheapest;
}

// The least that the currency buys anything for: a draw, a trip down the mine, an heirloom, an outfit, furniture.
int CheapestBuy(const std::string& currency) {
  if (currency == "normal_gem") return data::global().gacha_normal_price;
  if (currency == "normal_timeSkip") return data::global().miningStage_fuel_refill_needTimeSkip;
  if (currency == "normal_collection")
    return Cheapest(data::collection().list(), [](const auto& heirloom) { return heirloom.needCurrencyAmount; });
  // Any other currency is looked up among the outfits. Those that aren't playable or are sold for
  // something else answer 0, which Cheapest skips.
  return Cheapest(data::skin().list(), [&](const data_skin_element& row) {
    const auto* skin = dynamic_cast<const data_skin_element_playable*>(&row);
    return skin && skin->currency()->name == currency ? skin->currencyNum() : 0;
  });
}

}  // namespace

DESCRIBE(outgame_ui_window_alchemy, Observer_MultiRefresher, tab, obj_notice, tutorial_panel, tutorial_tab_making);

void outgame_ui_window_alchemy::Initialize(const Value& value) { tab->Open_Given(value, false); }
void outgame_ui_window_alchemy::Set_refreshers() { refreshers = {&Pot().OnChanged}; }
void outgame_ui_window_alchemy::OnChanged() { ui_dot::Show(*obj_notice, !Pot().Get_IsMelting(), false); }

FillLerper::ImageFillLerper(engine::Image* image_fill, engine::Image* image_fillLine, engine::Image* image_fillLineGrad)
    : image_fill(image_fill), image_fillLine(image_fillLine), image_fillLineGrad(image_fillLineGrad) {}

void FillLerper::Init(float fillAmount) {
  state = State::Normal;
  image_fill->SetFillAmount(fillAmount);
  FillLineFollowFill();
}

void FillLerper::Lerp(float to) {
  lerpTo = to;
  state = State::Lerping;
}

void FillLerper::Update(float deltaTime) {
  if (state == State::Lerping) LerpFillImageAndLine(deltaTime);
  UpdateGradation();
}

void FillLerper::LerpFillImage(float deltaTime) {
  // Each frame covers a share of what is left: at 0.02 s a tenth, so the way from 0 to 1 goes 0.1,
  // 0.19 and on. The clamp makes a frame of 0.2 s or more land on the target and not beyond it.
  float fill = std::lerp(image_fill->FillAmount(), lerpTo, std::clamp(5 * deltaTime, 0.f, 1.f));
  // Easing like this only creeps up to its target, so the last thousandth is skipped. Landing
  // exactly matters: LateFrame hides the liquid of an idle pot only at a fill of 0.
  if (std::abs(fill - lerpTo) < 0.001f) {
    fill = lerpTo;
    state = State::Normal;
  }
  image_fill->SetFillAmount(fill);
}

void FillLerper::FillLineFollowFill() {
  // Measured from the middle of the image: a fill of 0 puts the line at minus half the height, 0.5
  // at 0, and 1 at plus half.
  const float height = image_fill->GetRectTransform().Size().y;
  image_fillLine->GetRectTransform().SetAnchoredPosition({0, height * (image_fill->FillAmount() - 0.5f)});
}

void FillLerper::LerpFillImageAndLine(float deltaTime) {
  LerpFillImage(deltaTime);
  FillLineFollowFill();
}

float FillLerper::gradTarget() const { return gradMin + (gradMax - gradMin) * image_fill->FillAmount(); }

// Runs in both states, since the glow pulses even when the level rests. At half full the target is
// 0.4, and the sine swings the alpha between 0.3 and 0.5.
void FillLerper::UpdateGradation() {
  const auto pulse = static_cast<float>(std::sin(Time::Now()));
  Extentions_UI::SetAlpha(*image_fillLineGrad, gradTarget() + pulse * gradPingPongAmount);
}

DESCRIBE(outgame_ui_window_alchemy_melt, Observer_MultiRefresher, pooler, pooler_thrown, scroll, obj_melting,
         text_melting_number, text_melting_totalTime, obj_notMelting, obj_liquid, image_fill, image_fillLine,
         image_fillLineGrad, tutorial_right);

float outgame_ui_window_alchemy_melt::GetFillAmount() {
  if (!Pot().Get_IsMelting()) return 0;
  // Capped, so a pot filled beyond its maximum shows as full; 50 of 200 gives 0.25. The casts keep
  // the division from being done in whole numbers.
  return std::min(1.f, static_cast<float>(Pot().potAmount) / static_cast<float>(Pot().Get_MaxPotAmount()));
}

// Enabled, OnChanged and LateFrame all dereference lerper, so this has to come before them.
void outgame_ui_window_alchemy_melt::Created() { lerper.emplace(image_fill, image_fillLine, image_fillLineGrad); }

void outgame_ui_window_alchemy_melt::Enabled() {
  Observer_MultiRefresher::Enabled();
  // The gauge opens at its present level instead of easing there from the one last shown.
  lerper->Init(GetFillAmount());
  // Whoever has no wheat left sees first what they do have.
  for (Node* row : pooler.ClearAndPool(data::alchemy().Get_MeltList())) {
    const auto* what = row->Get<outgame_ui_window_alchemy_melt_element>()->myData();
    if (Pot().Get_MeltSource(what)->ownAmount() < 1) continue;
    // The rows were only just pooled; without a layout now, the scroll position would be worked
    // out from places they don't have yet.
    engine::RectTransform::LayOutNow();
    return Extention_ScrollRect::ScrollToCenter(*scroll, engine::RectTransform::Of(*row), 1);
  }
}

void outgame_ui_window_alchemy_melt::Set_refreshers() { refreshers = {&Pot().OnChanged}; }

void outgame_ui_window_alchemy_melt::OnChanged() {
  isMelting = Pot().Get_IsMelting();
  obj_melting->SetActive(isMelting);
  obj_notMelting->SetActive(!isMelting);
  if (isMelting) text_melting_number->SetText(Format("{0:n0} / {1:n0}", Pot().potAmount, Pot().Get_MaxPotAmount()));
  lerper->Lerp(GetFillAmount());
}

void outgame_ui_window_alchemy_melt::LateFrame() {
  Observer_MultiRefresher::LateFrame();
  if (isMelting && untilEmpty.Ticked(Pot().Get_TotalMeltLeftTime()))
    text_melting_totalTime->SetText(Extension_TimeSpan::ToString_shortFormat(Pot().Get_TotalMeltLeftTime()));
  lerper->Update(Time::Delta());
  // Comes after the update, so that this frame's fill counts. When melting ends, the liquid stays
  // until the gauge has drained.
  obj_liquid->SetActive(isMelting || image_fill->FillAmount() > 0);
}

// Drops at most 7 pieces, so 3 units show 3 and 100 show 7. They start 0.09 s apart, the first
// after 0.09 s. Each takes 1.1 s, touches the surface at 0.45 of that time, then sinks and fades.
void outgame_ui_window_alchemy_melt::ThrowIn(const engine::Sprite* picture, int units) {
  constexpr int kMost = 7;
  constexpr float kSeconds = 1.1f, kApart = 0.09f, kTouchesSoup = 0.45f, kAbove = 330, kSinks = 80, kFromTheBottom = -8;
  float delay = kApart;
  for (Node* piece : pooler_thrown.ClearAndPool(std::vector<Value>(std::min(units, kMost)))) {
    auto* image = piece->Get<engine::Image>();
    image->SetSprite(picture);
    // Keeps the piece unseen through its delay, until fall sets the colour.
    image->SetColor(engine::kClear);
    const float x = engine::Random::Range(-110.f, 110.f), turn = engine::Random::Range(-200.f, 200.f);
    const auto fall = [this, image, x, turn, isIn = false](float progress) mutable {
      // Read anew on each step, because the surface moves while the gauge eases to its new level.
      const float surface = image_fillLine->GetRectTransform().AnchoredPosition().y;
      const float bottom = -image_fill->GetRectTransform().Size().y / 2 + kFromTheBottom;
      const float fallen = std::min(progress / kTouchesSoup, 1.f),
                  sunk = (progress - kTouchesSoup) / (1 - kTouchesSoup);
      // The square makes the fall speed up: after half the time to the surface, a piece is still
      // 247.5 above it. At a progress of 0.725 sunk is 0.5, so the piece is 40 below and half
      // transparent.
      const float height = sunk < 0 ? kAbove * (1 - fallen * fallen) : -kSinks * sunk;
      image->GetRectTransform().SetAnchoredPosition({x, std::max(surface + height, bottom)});
      image->GetNode().SetLocalAngle(turn * progress);
      image->SetColor(engine::kWhite.WithAlpha(std::min(1.f, 1 - sunk)));
      // isIn belongs to one piece's own copy of fall, so each piece sounds once, on its first step
      // at or below the surface.
      if (sunk >= 0 && !std::exchange(isIn, true)) AppServices::Play_SFX("fishing/plop");
    };
    engine::Tween::Run(*image, kSeconds, fall).SetEase(engine::Ease::Linear).SetDelay(delay);
    delay += kApart;
  }
}

DESCRIBE(outgame_ui_window_alchemy_making, Component, pooler);

void outgame_ui_window_alchemy_making::Enabled() { pooler.ClearAndPool(data::alchemy().Get_MakingList()); }

void AlchemyRow::Describe(Class<AlchemyRow>& c) {
  c.Base<Observer_MultiRefresher>();
  MEMBERS(obj_unlocked, obj_locked, text_unlockInfo);
}

void AlchemyRow::Follow(const UserData::Alchemy::Source* rowSource) {
  source = rowSource;
  refreshers = {&Pot().Get_UserCurrency()->OnChanged, &source->OnChanged()};
}

bool AlchemyRow::DrawLock() {
  const bool isUnlocked = source->isUnlocked();
  obj_unlocked->SetActive(isUnlocked);
  obj_locked->SetActive(!isUnlocked);
  GetNode().Get<ui_button>()->Set_Lock(isUnlocked ? std::string() : Offers::NotYet("collection"));
  return isUnlocked;
}

// The source travels as the selector's opening value, and the selector's Initialize reads it back.
void AlchemyRow::OpenUnless(UserData::Alchemy::ErrorType error, std::string_view selector) const {
  if (error != UserData::Alchemy::ErrorType::None)
    return outgame::Ui().toast->Print_LanguageCode(UserData::Alchemy::Get_ErrorText(error));
  outgame::Ui().selector->Open(selector, source);
}

DESCRIBE(outgame_ui_window_alchemy_melt_element, AlchemyRow, img_icon_own, img_icon_need, text_ownAmount,
         text_needAmount, text_resultAmount, text_all, OnClick);

void outgame_ui_window_alchemy_melt_element::Set_refreshers() { Follow(Pot().Get_MeltSource(myData())); }

void outgame_ui_window_alchemy_melt_element::Initialize() {
  img_icon_own->SetSprite(source->icon());
  img_icon_need->SetSprite(source->icon());
  OnChanged();
}

void outgame_ui_window_alchemy_melt_element::OnChanged() {
  if (!DrawLock()) return;
  text_ownAmount->SetText(BigNumToString::ToString_BigNum(source->ownAmount()));
  WriteCost(*text_needAmount, 1, source->Can_Use(1));
  text_resultAmount->SetText(Format("{0:n0}", myData()->number));

  // What melting everything owned would yield; the text is hidden when that is nothing.
  const int all = Pot().Get_TotalMeltAmount(*source, source->ownAmount());
  text_all->GetNode().SetActive(all > 0);
  text_all->SetText(Format(data_language::Get_element("label", "alchemy.all"), Format("{0:n0}", all)));
}

void outgame_ui_window_alchemy_melt_element::OnClick() {
  // A locked row or a number of 0 is ignored here without a toast; an error from Can_Melt is told
  // by OpenUnless.
  if (IsUsable()) OpenUnless(Pot().Can_Melt(*source), "alchemyMelt");
}

DESCRIBE(outgame_ui_window_alchemy_making_element, AlchemyRow, img_own_icon, text_own_number, text_needNumber,
         text_within, text_buys, img_target_icon, OnClick);

void outgame_ui_window_alchemy_making_element::Set_refreshers() { Follow(Pot().Get_MakingSource(myData())); }

void outgame_ui_window_alchemy_making_element::Initialize() {
  img_own_icon->SetSprite(source->icon());
  img_target_icon->SetSprite(source->icon());
  cheapestBuy = CheapestBuy(source->name());
  text_buys->SetText(Format(data_language::Get_element("label", "alchemy.buys." + source->name()), cheapestBuy));
  OnChanged();
}

void outgame_ui_window_alchemy_making_element::OnChanged() {
  DrawLock();
  text_own_number->SetText(BigNumToString::ToString_BigNum(source->ownAmount()));
  WriteCost(*text_needNumber, myData()->number, Pot().Get_UserCurrency()->Can_Use(myData()->number));

  const int within = Pot().Get_CanMakingAmount(*source);
  text_within->GetNode().SetActive(within > 0);
  text_within->SetText(Format("+{0:n0}", within));
  // True only if making now is what brings the purchase within reach. With 3 owned, 4 possible and
  // a cheapest of 5 it is; with 6 owned, or with only 1 possible, it isn't.
  const bool makesTheDifference = source->ownAmount() < cheapestBuy && source->ownAmount() + within >= cheapestBuy;
  text_buys->SetColor(ColorPalette::GetColor(makesTheDifference ? "text_green" : "text_paper_120"));
}

void outgame_ui_window_alchemy_making_element::OnClick() {
  if (IsUsable()) OpenUnless(Pot().Can_Making(*source), "alchemyMaking");
}
