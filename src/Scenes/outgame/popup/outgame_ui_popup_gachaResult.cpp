/*
 * Presents drawn results as a row of cards from a single pooler, together with the stat gained and
 * a note on skins for locked heroes. Draw hands each card its record and delay; the card holds it
 * until it is active, then creates an effect by rank and plays its reveal as a routine. The effect
 * object only moves lights and starts particles when the card's routine tells it to, and must be
 * initialized before that.
 */
#include "Scenes/outgame/popup/outgame_ui_popup_gachaResult.h"

#include "Data/Economy/Currency.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Presentation/Effects/FxElement.h"
#include "User/Account/User.h"
#include "User/Growth/GlobalStat.h"
#include "Utilities/Text/Format.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_delayedESC.h"

using Popup = outgame_ui_popup_gachaResult;
using Card = outgame_ui_popup_gachaResult_element;
using CardFx = outgame_ui_popup_gachaResult_element_fx;

namespace {

constexpr float kSecondsApart = 0.2f;

// Both casts yield null for a null pointer or another kind of object, so a missing skin, or one
// that belongs to no hero, ends as false without reaching the user data.
bool IsForHeroNotMet(const GachaTable::ResultElement& result) {
  const auto* outfit = dynamic_cast<const data_skin_element_hero*>(result.skin);
  const auto* hero = outfit ? dynamic_cast<const data_character_element_hero*>(outfit->character()) : nullptr;
  return hero && !User::userData->hero->Get_element(hero)->Get_isUnlocked();
}

}  // namespace

REGISTER_CLASS(outgame_ui_popup_gachaResult);
void Popup::Describe(Class<Popup>& c) {
  c.Base<outgame_ui_popup_show>();
  c.Field("pooler", &Popup::pooler);
  c.Field("img_fader", &Popup::img_fader);
  c.Field("obj_hasLockedHeroSkin", &Popup::obj_hasLockedHeroSkin);
  c.Field("text_statIncreased_attackPower_total", &Popup::text_statIncreased_attackPower_total);
  c.Field("text_statIncreased_attackPower_diff", &Popup::text_statIncreased_attackPower_diff);
  c.Field("button_ok", &Popup::button_ok);
}

// Black covers the popup fully again each time it is enabled, and clearing isEnabled makes Frame
// skip one frame before it fades.
void Popup::Enabled() {
  Set_fadeAlpha(1);
  isEnabled = false;
}

void Popup::Frame() {
  // Asked anew every frame, so the button follows the same guard that MayClose consults for a tap
  // or the back key.
  button_ok->interactable = delayedESC->Get_isDelayTimeEnded();
  if (std::exchange(isEnabled, true) && fadeAlpha > 0) Set_fadeAlpha(fadeAlpha - 2 * Time::Delta());
}

void Popup::Set_fadeAlpha(float alpha) {
  // Clamped at zero, because the last step of the fade usually overshoots: from 0.02, a frame of
  // 0.016 seconds would lead to -0.012.
  fadeAlpha = std::max(alpha, 0.f);
  img_fader->SetColor(engine::kBlack.WithAlpha(fadeAlpha));
}

void Popup::Draw(const InitData& initData) {
  std::vector<Value> cards;
  float gain = 0;
  for (const GachaTable::ResultElement& result : initData.gachaResultList) {
    cards.emplace_back(Card::InitData{result, kSecondsApart * static_cast<float>(cards.size())});
    // Only skins that are new add to the gain. When all results are duplicates or currency it
    // stays 0 and the difference text is left empty.
    if (result.skin && !result.duplicated()) gain += result.skin->stat();
  }
  pooler.ClearAndPool(cards);
  obj_hasLockedHeroSkin->SetActive(std::ranges::any_of(initData.gachaResultList, IsForHeroNotMet));
  text_statIncreased_attackPower_total->SetText(User::userData->globalStat->Get_skinStat_total_toString());
  text_statIncreased_attackPower_diff->SetText(gain > 0 ? Format("(+{0:0.##%})", gain) : "");

  // One step more than the delay of the last card: five cards start at 0 to 0.8 seconds and
  // allOpen is 1, by which time the last has finished its turn of 0.2.
  const float allOpen = kSecondsApart * static_cast<float>(cards.size());
  delayedESC->Set_Delay(allOpen + 1, allOpen);
}

void Card::FXRankPair::Describe(Class<FXRankPair>& c) {
  c.Field("fxPrefab", &FXRankPair::fxPrefab);
  c.Field("fxRank", &FXRankPair::fxRank);
}

REGISTER_CLASS(outgame_ui_popup_gachaResult_element);
void Card::Describe(Class<Card>& c) {
  c.Base<Component>();
  c.Field("fxRankPairs", &Card::fxRankPairs);
  c.Field("card", &Card::card);
  c.Field("obj_lid", &Card::obj_lid);
  c.Field("obj_lidFlying", &Card::obj_lidFlying);
  c.Field("obj_skin", &Card::obj_skin);
  c.Field("obj_skin_duplicated", &Card::obj_skin_duplicated);
  c.Field("obj_currency", &Card::obj_currency);
  c.Field("gacha_fx_pivot", &Card::gacha_fx_pivot);
  c.Field("img_skin_icon", &Card::img_skin_icon);
  c.Field("img_rank", &Card::img_rank);
  c.Field("img_rank_bg", &Card::img_rank_bg);
  c.Field("img_currecny_icon", &Card::img_currecny_icon);
  c.Field("text_currency", &Card::text_currency);
  c.Validate(&Card::Problem);
}

// An empty text means that there is no problem. The check protects GetFXPrefabByRank, which needs
// a first pair to fall back on.
std::string Card::Problem() const { return fxRankPairs.empty() ? "fxRankPairs needs at least one effect" : ""; }

const Template* Card::GetFXPrefabByRank(int rank) const {
  const auto found = std::ranges::find(fxRankPairs, rank, &FXRankPair::fxRank);
  return (found == fxRankPairs.end() ? fxRankPairs.at(0) : *found).fxPrefab;
}

void Card::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  // A value of another type leaves the card untouched, with no reveal pending.
  if (!given) return;

  const auto& [skin, currency, rankInfo] = given->gachaResult;
  img_rank->SetSprite(rankInfo->icon());
  img_rank_bg->SetColor(rankInfo->color().WithAlpha(0.8f));
  if (skin) img_skin_icon->SetSprite(skin->icon());
  if (currency) {
    img_currecny_icon->SetSprite(currency->first->icon());
    text_currency->SetText(Concat(currency->second));
  }
  waiting = *given;
  if (IsActiveAndEnabled()) Reveal();
}

// Does nothing unless Initialize left a record while the card was inactive; an active card has
// already used it up.
void Card::Enabled() {
  if (waiting) Reveal();
}

void Card::Disabled() { DestroyFx(); }

void Card::DestroyFx() {
  if (fx) fx->GetNode().Destroy();
}

void Card::Reveal() {
  const InitData value = *std::exchange(waiting, std::nullopt);
  // The order matters: the running routine would otherwise go on using fx while it is replaced.
  // The new effect is initialized before the routine starts, so its lights and particles stay
  // hidden during the delay.
  cor.Stop();
  DestroyFx();
  fx = GetFXPrefabByRank(value.gachaResult.rankInfo->rank)->Instantiate(*gacha_fx_pivot).Get<CardFx>();
  fx->Initialize();
  cor = StartRoutine(IE_Play(value));
}

Routine Card::IE_Play(InitData value) {
  const GachaTable::ResultElement& result = value.gachaResult;
  const bool duplicated = result.duplicated();
  ShowSides(result.skin != nullptr, duplicated, result.currency && !duplicated);
  ShowLid(true);
  // Zero width hides the card edge-on while its lid is still on; the first Turn widens it from
  // there.
  card->SetLocalScale({0, 1, 1});
  co_await Seconds(value.delay);

  ShowLid(false);
  fx->PlayParticleFx();
  co_await Turn(0, 1);
  fx->PlayLightAnim();
  if (!duplicated) {
    // The lights run in routines of their own, so this wait only keeps the card's routine alive
    // until the longest has ended.
    co_await Seconds(fx->LightAnimWaitTime());
    co_return;
  }

  co_await Seconds(0.5f);
  // The sides are exchanged at zero width, between closing and opening, so the change itself is
  // not seen.
  co_await Turn(1, 0);
  ShowSides(false, false, true);
  co_await Turn(0, 1);
}

Routine Card::Turn(float from, float to) {
  constexpr float kSpeed = 5;
  for (float width = from; width != to;) {
    // The sign of to - from gives the direction. A full turn takes 1 / kSpeed, or 0.2 seconds,
    // whatever the frame rate, apart from rounding up to whole frames.
    width = engine::Clamp01(width + (to - from) * kSpeed * Time::Delta());
    card->SetLocalScale({width, 1, 1});
    if (width != to) co_await NextFrame();
  }
}

void Card::ShowSides(bool skin, bool duplicated, bool currency) {
  obj_skin->SetActive(skin);
  obj_skin_duplicated->SetActive(duplicated);
  obj_currency->SetActive(currency);
}

void Card::ShowLid(bool isOn) {
  obj_lid->SetActive(isOn);
  obj_lidFlying->SetActive(!isOn);
}

void CardFx::ImgAnimInfo::Describe(Class<ImgAnimInfo>& c) {
  c.Field("image", &ImgAnimInfo::image);
  c.Field("delay", &ImgAnimInfo::delay);
  c.Field("anim_time", &ImgAnimInfo::anim_time);
  c.Field("animCurve", &ImgAnimInfo::animCurve);
}

REGISTER_CLASS(outgame_ui_popup_gachaResult_element_fx);
void CardFx::Describe(Class<CardFx>& c) {
  c.Base<Component>();
  c.Field("gachaFX", &CardFx::gachaFX);
  c.Field("lightAnimInfos", &CardFx::lightAnimInfos);
  c.Field("light_anim_height", &CardFx::light_anim_height);
}

void CardFx::Initialize() {
  for (const ImgAnimInfo& light : lightAnimInfos) {
    // Lights start disabled and at the lower end, so none shows before its own delay has passed.
    light.image->SetEnabled(false);
    PlaceLight(*light.image, 0);
  }
  gachaFX->GetNode().SetActive(false);
}

void CardFx::PlayParticleFx() {
  gachaFX->GetNode().SetActive(true);
  gachaFX->Play();
}

void CardFx::PlayLightAnim() {
  for (const ImgAnimInfo& light : lightAnimInfos) StartRoutine(LightAnimPerImageCoroutine(light));
}

float CardFx::LightAnimWaitTime() const {
  // The start value remains when there are no lights, and the caller passes it to Seconds as it
  // is.
  float longest = -1;
  for (const ImgAnimInfo& light : lightAnimInfos) longest = std::max(longest, light.delay + light.anim_time);
  return longest;
}

// Takes its light by value, so the routine has its own copy across the waits.
Routine CardFx::LightAnimPerImageCoroutine(ImgAnimInfo light) {
  co_await Seconds(light.delay);
  light.image->SetEnabled(true);
  for (float time = 0; time < light.anim_time; time += Time::Delta()) {
    // The curve may overshoot, but clamping keeps the light between its two ends. After the loop
    // it is put at exactly 1, since the last frame rarely falls on the end time.
    PlaceLight(*light.image, engine::Clamp01(light.animCurve.Evaluate(time / light.anim_time)));
    co_await NextFrame();
  }
  PlaceLight(*light.image, 1);
}

void CardFx::PlaceLight(engine::Image& image, float share) const {
  image.GetRectTransform().SetAnchoredPosition({0, (share - 0.5f) * light_anim_height});
}
