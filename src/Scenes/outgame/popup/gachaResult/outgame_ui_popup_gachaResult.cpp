/*
 * Shows the results of a draw as cards that turn open one after another, and on closing sends the
 * currencies they brought to the earnings display. Draw makes a card record with its own delay
 * from each result, fills one of two poolers and notes which pictures stand for currency. A card
 * keeps its record until it is active, then Reveal instantiates the effect for its rank and
 * IE_Play runs lid, turn and lights in order. Close works from the payouts gathered by the latest
 * Draw.
 */
#include "Scenes/outgame/popup/gachaResult/outgame_ui_popup_gachaResult.h"

#include "Data/Economy/Currency.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/outgame/hud/outgame_ui_earnings.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Economy/Currency.h"
#include "User/Growth/GlobalStat.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_delayedESC.h"

namespace {

constexpr float kSecondsApart = 0.2f;

// A result without a skin, such as plain currency, gives false before the pointer is dereferenced.
bool IsForHeroNotMet(const GachaTable::ResultElement& result) {
  return result.skin && Outfit::IsOfStranger(*result.skin);
}

}  // namespace

DESCRIBE(outgame_ui_popup_gachaResult, outgame_ui_popup_show, pooler, pooler_one, img_fader, obj_hasLockedHeroSkin,
         text_statIncreased_attackPower_total, text_statIncreased_attackPower_diff, button_ok);

void outgame_ui_popup_gachaResult::Enabled() {
  Set_fadeAlpha(1);
  isEnabled = false;
}

void outgame_ui_popup_gachaResult::Frame() {
  button_ok->interactable = delayedESC->Get_isDelayTimeEnded();
  // The exchange yields false on the first frame after Enabled, so fading starts with the second.
  // Alpha then falls by 2 per second and reaches zero after half a second.
  if (std::exchange(isEnabled, true) && fadeAlpha > 0) Set_fadeAlpha(fadeAlpha - 2 * Time::Delta());
}

void outgame_ui_popup_gachaResult::Set_fadeAlpha(float alpha) {
  fadeAlpha = std::max(alpha, 0.f);
  img_fader->SetColor(engine::kBlack.WithAlpha(fadeAlpha));
}

void outgame_ui_popup_gachaResult::Draw(const InitData& initData) {
  std::vector<Value> cards;
  float gain = 0;
  for (const GachaTable::ResultElement& result : initData.gachaResultList) {
    // The size is read before the card is added, so the first card waits 0 seconds, the second 0.2
    // and the third 0.4.
    cards.emplace_back(
        outgame_ui_popup_gachaResult_element::InitData{result, kSecondsApart * static_cast<float>(cards.size())});
    if (result.skin && !result.duplicated()) gain += result.skin->stat();
  }
  // A single result goes to pooler_one, any other number to pooler. The one not chosen is given an
  // empty list, so that cards of an earlier draw do not remain beside the new ones.
  const bool isOne = cards.size() == 1;
  (isOne ? pooler : pooler_one).ClearAndPool(std::vector<Value>());
  const std::vector<Node*>& shown = (isOne ? pooler_one : pooler).ClearAndPool(cards);
  payouts.clear();
  // The same index is used for nodes and results, which holds only while each result makes exactly
  // one card and the order is kept.
  for (size_t i = 0; i < shown.size(); ++i) {
    if (const auto& paid = initData.gachaResultList[i].currency)
      payouts.push_back({paid->first, shown[i]->Get<outgame_ui_popup_gachaResult_element>()->img_currecny_icon});
  }
  obj_hasLockedHeroSkin->SetActive(std::ranges::any_of(initData.gachaResultList, IsForHeroNotMet));
  text_statIncreased_attackPower_total->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_statIncreased_attackPower_diff->SetText(gain > 0 ? Format("(+{0:0.##%})", gain) : "");

  // With ten cards the last begins at 1.8 seconds and allOpen is 2, so the guard is set with 3 and
  // 2.
  const float allOpen = kSecondsApart * static_cast<float>(cards.size());
  delayedESC->Set_Delay(allOpen + 1, allOpen);
}

void outgame_ui_popup_gachaResult::Close() {
  // Each pass handles one currency: it gathers the places of all its pictures, so that three cards
  // paying the same currency make one Send with three starting points. The entries are erased
  // before the check for an empty list, otherwise a currency whose pictures are gone would keep
  // the loop running forever.
  while (!payouts.empty()) {
    const auto* currency = payouts.front().currency;
    std::vector<Vec3> from;
    for (const Payout& paid : payouts) {
      if (paid.currency == currency && paid.picture) from.push_back(paid.picture->GetNode().WorldPosition());
    }
    std::erase_if(payouts, [&](const Payout& paid) { return paid.currency == currency; });
    if (from.empty()) continue;
    outgame::Ui().earnings->Send(User::userData->currency->Get_element(currency)->OnChanged, currency->icon(),
                                 std::move(from));
  }
  outgame_ui_popup_show::Close();
}

void outgame_ui_popup_gachaResult_element::FXRankPair::Describe(Class<FXRankPair>& c) { MEMBERS(fxPrefab, fxRank); }

REGISTER_CLASS(outgame_ui_popup_gachaResult_element);
void outgame_ui_popup_gachaResult_element::Describe(Class<outgame_ui_popup_gachaResult_element>& c) {
  c.Base<Component>();
  MEMBERS(fxRankPairs, card, OPTIONAL(obj_lid), OPTIONAL(obj_lidFlying), obj_skin, obj_skin_duplicated, obj_currency,
          gacha_fx_pivot, img_skin_icon, img_rank, img_rank_bg, img_currecny_icon, text_currency, text_name);
  c.Validate(&outgame_ui_popup_gachaResult_element::Problem);
}

std::string outgame_ui_popup_gachaResult_element::Problem() const {
  return fxRankPairs.empty() ? "fxRankPairs needs at least one effect" : "";
}

const Template* outgame_ui_popup_gachaResult_element::GetFXPrefabByRank(int rank) const {
  // Falling back to the first pair relies on Problem, which reports an empty list; at(0) would
  // throw on one.
  const auto found = std::ranges::find(fxRankPairs, rank, &FXRankPair::fxRank);
  return (found == fxRankPairs.end() ? fxRankPairs.at(0) : *found).fxPrefab;
}

void outgame_ui_popup_gachaResult_element::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return;

  const auto& [skin, currency, rankInfo] = given->gachaResult;
  img_rank->SetSprite(rankInfo->icon());
  img_rank_bg->SetColor(rankInfo->color().WithAlpha(0.8f));
  if (skin) img_skin_icon->SetSprite(skin->icon());
  Outfit::Shade(*img_skin_icon, IsForHeroNotMet(given->gachaResult));
  text_name->SetText(skin ? skin->ToString_name() : "");
  if (currency) {
    img_currecny_icon->SetSprite(currency->first->icon());
    text_currency->SetText(Concat(currency->second));
  }
  // The record must be stored before Reveal, which takes it from here. On an inactive card it
  // stays until Enabled finds it.
  waiting = *given;
  if (IsActiveAndEnabled()) Reveal();
}

void outgame_ui_popup_gachaResult_element::Enabled() {
  if (waiting) Reveal();
}

void outgame_ui_popup_gachaResult_element::Disabled() { DestroyFx(); }

void outgame_ui_popup_gachaResult_element::DestroyFx() {
  if (fx) fx->GetNode().Destroy();
}

void outgame_ui_popup_gachaResult_element::Reveal() {
  // Taking the record out leaves waiting empty, so enabling the card again does not replay the
  // reveal. The old routine is stopped before its effect is destroyed, because IE_Play reaches the
  // effect through the member fx.
  const InitData value = *std::exchange(waiting, std::nullopt);
  cor.Stop();
  DestroyFx();
  fx = GetFXPrefabByRank(value.gachaResult.rankInfo->rank)
           ->Instantiate(*gacha_fx_pivot)
           .Get<outgame_ui_popup_gachaResult_element_fx>();
  fx->Initialize();
  cor = StartRoutine(IE_Play(value));
}

// The record is taken by value because the routine outlives the local in Reveal; result refers to
// the routine's own copy. After the delay a new skin needs 0.2 seconds to turn open, while a
// duplicate goes on with a pause of 0.5 and two more turns, about 1.1 seconds in all.
Routine outgame_ui_popup_gachaResult_element::IE_Play(InitData value) {
  const GachaTable::ResultElement& result = value.gachaResult;
  const bool duplicated = result.duplicated();
  // For a duplicate the currency side is held back here, since it is shown only after the second
  // turn.
  ShowSides(result.skin != nullptr, duplicated, result.currency && !duplicated);
  ShowLid(true);
  card->SetLocalScale({0, 1, 1});
  co_await Seconds(value.delay);

  ShowLid(false);
  fx->PlayParticleFx();
  co_await Turn(0, 1);
  fx->PlayLightAnim();
  if (!duplicated) {
    co_await Seconds(fx->LightAnimWaitTime());
    co_return;
  }

  co_await Seconds(0.5f);
  co_await Turn(1, 0);
  ShowSides(false, false, true);
  co_await Turn(0, 1);
}

Routine outgame_ui_popup_gachaResult_element::Turn(float from, float to) {
  constexpr float kSpeed = 5;
  // The exact comparison ends the loop only because Clamp01 lands precisely on 0 or 1, so both
  // arguments have to be one of these. At 0.05 seconds a frame the width changes by 0.25, which
  // makes about four steps. The last step does not wait for another frame.
  for (float width = from; width != to;) {
    width = engine::Clamp01(width + (to - from) * kSpeed * Time::Delta());
    card->SetLocalScale({width, 1, 1});
    if (width != to) co_await NextFrame();
  }
}

void outgame_ui_popup_gachaResult_element::ShowSides(bool skin, bool duplicated, bool currency) {
  obj_skin->SetActive(skin);
  obj_skin_duplicated->SetActive(duplicated);
  obj_currency->SetActive(currency);
}

void outgame_ui_popup_gachaResult_element::ShowLid(bool isOn) {
  // Both lids may be absent, but the name is still hidden until the card opens.
  if (obj_lid) obj_lid->SetActive(isOn);
  if (obj_lidFlying) obj_lidFlying->SetActive(!isOn);
  text_name->GetNode().SetActive(!isOn);
}

void outgame_ui_popup_gachaResult_element_fx::ImgAnimInfo::Describe(Class<ImgAnimInfo>& c) {
  MEMBERS(image, delay, anim_time, animCurve);
}

DESCRIBE(outgame_ui_popup_gachaResult_element_fx, Component, OPTIONAL(gachaFX), lightAnimInfos, light_anim_height);

void outgame_ui_popup_gachaResult_element_fx::Initialize() {
  for (const ImgAnimInfo& light : lightAnimInfos) {
    light.image->SetEnabled(false);
    PlaceLight(*light.image, 0);
  }
  gachaFX->GetNode().SetActive(false);
}

void outgame_ui_popup_gachaResult_element_fx::PlayParticleFx() {
  gachaFX->GetNode().SetActive(true);
  gachaFX->Play();
}

void outgame_ui_popup_gachaResult_element_fx::PlayLightAnim() {
  for (const ImgAnimInfo& light : lightAnimInfos) StartRoutine(LightAnimPerImageCoroutine(light));
}

float outgame_ui_popup_gachaResult_element_fx::LightAnimWaitTime() const {
  float longest = -1;
  // Lights of 0.1 + 0.5 and 0.3 + 0.4 seconds give 0.7, the end of the one that finishes last.
  for (const ImgAnimInfo& light : lightAnimInfos) longest = std::max(longest, light.delay + light.anim_time);
  return longest;
}

Routine outgame_ui_popup_gachaResult_element_fx::LightAnimPerImageCoroutine(ImgAnimInfo light) {
  co_await Seconds(light.delay);
  light.image->SetEnabled(true);
  // With an anim_time of 0 the loop is skipped, so nothing is divided by zero and the light goes
  // straight to its end position.
  for (float time = 0; time < light.anim_time; time += Time::Delta()) {
    PlaceLight(*light.image, engine::Clamp01(light.animCurve.Evaluate(time / light.anim_time)));
    co_await NextFrame();
  }
  PlaceLight(*light.image, 1);
}

void outgame_ui_popup_gachaResult_element_fx::PlaceLight(engine::Image& image, float share) const {
  // With a height of 160, share 0 lies at -80, 0.5 at the centre and 1 at 80.
  image.GetRectTransform().SetAnchoredPosition({0, (share - 0.5f) * light_anim_height});
}
