/*
 * Draws the floors' time and health gauges. A panel's ManualUpdate reads the stage or the fight
 * manager, sets the fill images, and then places what rides on the end of the fill. The glows run
 * apart from that, in their own Frame, and panels only switch them between swinging and gliding.
 * Initialize must come before the first update, as it creates the intro's animator and finds the
 * timed stage.
 */
#include "Scenes/fight/stages/Gauges.h"

#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/ui/statistics/HPRates.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"

namespace gauge {

void Ease(engine::Image& fill, float target, float deltaTime, float speed) {
  // Covers a share of the gap that is left: at speed 5 and 0.02 seconds, a tenth, so 1 moves to
  // 0.95 on its way to 0.5. The clamp makes a very long frame land on the target and not beyond
  // it.
  fill.SetFillAmount(fill.FillAmount() + engine::Clamp01(deltaTime * speed) * (target - fill.FillAmount()));
}

void SetX(engine::RectTransform& rect, float x) { rect.SetAnchoredPosition({x, rect.AnchoredPosition().y}); }

void PlaceLightTip(engine::RectTransform& lightTip, float from, float to, const engine::Image& fill) {
  // With `from` 100, `to` 0 and a quarter left, the tip stands at 100 - 0.75 * 100 = 25.
  SetX(lightTip, from + (1 - fill.FillAmount()) * (to - from));
}

float DefenceHealthLeft() { return fight_manager::ins->statistics->GetDefenceObjectHPLeftRate(); }

bool IsPatienceOver() {
  // A stage without a floor panel, or with a panel of another kind, simply counts as not over.
  const auto* floor = dynamic_cast<const fight_stage_floor*>(fight_manager::ins->stage.Get());
  const auto* panel = floor ? dynamic_cast<const BossAndTimePanel*>(floor->ui.Get()) : nullptr;
  return panel && panel->IsTimeUp();
}

}  // namespace gauge

DESCRIBE(fight_stage_ui_glow, Component, pingpongAlphaCenter, pingpongAmount, pingpongTime);

void fight_stage_ui_glow::Created() {
  image = GetNode().Get<engine::Image>();
  // Frame reads the swing's handler without asking whether there is one, so a swing must be
  // started here.
  StartPingpong(pingpongAlphaCenter, pingpongAmount, pingpongTime);
}

float fight_stage_ui_glow::GetCurrentImageAlpha() const { return image->GetColor().a; }

void fight_stage_ui_glow::StartPingpong(float center, float amount, float seconds) {
  mode = Mode::Pingpong;
  // A centre of 0.8 and an amount of 0.2 swing between 0.7 and 0.9. The target starts as the lower
  // end, which makes the upper end the starting point.
  pingpongHandler = PingpongHandler{center - amount / 2, center + amount / 2, center - amount / 2, KervoTimer(seconds)};
}

void fight_stage_ui_glow::StartLerp(const engine::Curve& curve, float from, float to, float lerpTime,
                                    std::function<void()> onFinished) {
  mode = Mode::Lerping;
  lerpHandler.emplace(curve, lerpTime, from, to);
  onLerpFinished = std::move(onFinished);
}

float fight_stage_ui_glow::PingpongHandler::Step(float deltaTime) {
  // The end that the present swing comes from. Comparing floats exactly works because the target
  // is always a copy of one of the two ends.
  const auto otherEnd = [this] { return targetAlpha == pingpongMin ? pingpongMax : pingpongMin; };
  if (pingpongTimer.Finished()) {
    targetAlpha = otherEnd();
    pingpongTimer.Restart();
  }
  const float alpha = engine::Lerp(otherEnd(), targetAlpha, pingpongTimer.count_percentage());
  pingpongTimer.Count(deltaTime);
  return alpha;
}

void fight_stage_ui_glow::Frame() {
  const float deltaTime = fight_manager::ins ? fight_manager::ins->fight_deltaTime() : Time::Delta();
  if (mode == Mode::Pingpong) return image->SetColor(image->GetColor().WithAlpha(pingpongHandler->Step(deltaTime)));

  lerpHandler->Update(deltaTime);
  image->SetColor(image->GetColor().WithAlpha(lerpHandler->currentValue()));
  // A copy, since it may start the next glide.
  if (lerpHandler->state() == FloatCurveAnimator::State::Done && onLerpFinished) std::function{onLerpFinished}();
}

DESCRIBE(IntroGaugePanel, fight_stage_panel, fillTime, initializeCurve, initializeTime);

void IntroGaugePanel::Initialize(fight_stage* parent) {
  initialTimeCurveAnim.emplace(initializeCurve, initializeTime, 0, 1);
  ShowTime(0);
}

void IntroGaugePanel::UpdateTimeUI(float deltaTime, float timePlayed, float timeAllowed) {
  if (!fight_manager::ins->IsPlaying()) return;
  // The intro follows the curve from 0 to 1, and the value is shown before the animator moves on.
  if (initialTimeCurveAnim->state() != FloatCurveAnimator::State::Done) {
    ShowTime(initialTimeCurveAnim->currentValue());
    return initialTimeCurveAnim->Update(deltaTime);
  }
  // The seconds of the intro count as played, so the way down is shorter. With 62 allowed and an
  // intro of 2, 32 seconds played show 1 - 30 / 60 = 0.5. If the intro takes up all the time
  // allowed, the gauge shows empty.
  const float span = timeAllowed - initializeTime;
  ShowTime(span > 0 ? 1 - (timePlayed - initializeTime) / span : 0);
}

void IntroGaugePanel::ShowTime(float fill) {
  fillTime->SetFillAmount(fill);
  OnTimeShown(fillTime->FillAmount());
}

DESCRIBE(TimeLeftPanel, IntroGaugePanel, image_holder, holder_from, holder_to, holder_glow, fillTime_glow);

void TimeLeftPanel::Initialize(fight_stage* parent) {
  // ManualUpdate uses this stage without a check, so the panel belongs only on a
  // fight_stage_timed.
  parentStage = dynamic_cast<fight_stage_timed*>(parent);
  for (const auto& glow : {holder_glow, fillTime_glow}) glow->StartPingpong(0.2f, 0.4f, initializeTime);
  IntroGaugePanel::Initialize(parent);
  fight_manager::ins->onFightBegin.Add(this, &TimeLeftPanel::OnFightBegin);
  fight_manager::ins->onFightFinished.Add(this, &TimeLeftPanel::OnFightFinished);
}

void TimeLeftPanel::ManualUpdate(float deltaTime) {
  UpdateTimeUI(deltaTime, parentStage->currentPlayTime, parentStage->TIMEOUT_AFTER);
}

void TimeLeftPanel::OnTimeShown(float fill) {
  fillTime_glow->image->SetFillAmount(fill);
  // A full gauge puts the holder at `holder_from` and an empty one at `holder_to`: with 500 and 0,
  // half a gauge gives 250.
  gauge::SetX(*image_holder, holder_to + fill * (holder_from - holder_to));
}

void TimeLeftPanel::LerpGlows(float to, std::function<void()> onFinished) {
  holder_glow->StartLerp(initializeCurve, holder_glow->GetCurrentImageAlpha(), to, 1);
  // Only this glow carries the callback, so that one pair of glides doesn't report twice. Both
  // start from their present alpha and so don't jump.
  fillTime_glow->StartLerp(initializeCurve, fillTime_glow->GetCurrentImageAlpha(), to, 1, std::move(onFinished));
}

void TimeLeftPanel::OnFightBegin() {
  LerpGlows(0.8f, [this] { OnFightBegin_LerpGlowFinished(); });
}

void TimeLeftPanel::OnFightFinished(bool isSuccess) {
  LerpGlows(0.2f, [this] { OnFightFinished_LerpGlowFinished(); });
}

void TimeLeftPanel::OnFightFinished_LerpGlowFinished() {
  // Starting the swing also leaves the glide, which ends its repeated callback.
  for (const auto& glow : {holder_glow, fillTime_glow}) glow->StartPingpong(0.2f, 0.2f, 1);
}

DESCRIBE(BossBarPanel, fight_stage_panel, healthbarCanvasGroup, healthbarAlphaFadeSpeed, fillHP, fillHP_glow,
         fillHp_lightTip, fillHp_lightTip_from, fillHp_lightTip_to);

void BossBarPanel::Initialize(fight_stage* parent) {
  healthbarCanvasGroup->alpha = healthbarTargetAlpha = 0;
  // Removed before it is added, so that initializing again doesn't leave the handler subscribed
  // twice.
  fight_manager::ins->onFightBegin.Remove(this, &BossBarPanel::OnFightBegin);
  fight_manager::ins->onFightBegin.Add(this, &BossBarPanel::OnFightBegin);
}

void BossBarPanel::ManualUpdate(float deltaTime) {
  UpdateHPUIAlpha(deltaTime);
  UpdateHPUI_Normal(deltaTime);
}

void BossBarPanel::UpdateHPUIAlpha(float deltaTime) {
  if (fight_manager::ins->isFightDone()) healthbarTargetAlpha = 0;
  // The most that alpha may change in this frame: 0.06 at speed 3 and 0.02 seconds. Clamping the
  // difference to it fades both ways and stops exactly at the target.
  const float most = healthbarAlphaFadeSpeed * deltaTime;
  healthbarCanvasGroup->alpha += std::clamp(healthbarTargetAlpha - healthbarCanvasGroup->alpha, -most, most);
}

void BossBarPanel::UpdateHPUI_Normal(float deltaTime) {
  const auto* boss = fight_manager::ins->actors->Get_firstBoss();
  if (boss && fight_manager::ins->fightState != fight_manager::state::before_start) ShowHealthOf(boss, deltaTime);
}

void BossBarPanel::ShowHealthOf(const fight_actor_animate* boss, float deltaTime) {
  if (fight_actor::IsInvalid(boss)) {
    fillHP->SetFillAmount(0);
  } else {
    gauge::Ease(*fillHP, ShareOf(boss->hpNow(), boss->hpHandler->hp_max()), deltaTime);
  }
  ShowHealth(fillHP->FillAmount());
}

void BossBarPanel::ShowHealth(float share) {
  // Sets the main fill too, since a caller may pass a share that the bar doesn't show yet, and the
  // tip is placed from that fill.
  fillHP->SetFillAmount(share);
  fillHP_glow->SetFillAmount(share);
  gauge::PlaceLightTip(*fillHp_lightTip, fillHp_lightTip_from, fillHp_lightTip_to, *fillHP);
}

DESCRIBE(BossAndTimePanel, BossBarPanel, timerObject, timerFillGauge, timerFillGauge_glow, timer_lightTip,
         timer_lightTip_from, timer_lightTip_to);

void BossAndTimePanel::UpdateHPUI_Normal(float deltaTime) {
  BossBarPanel::UpdateHPUI_Normal(deltaTime);
  UpdateTimerUI_Normal(deltaTime);
}

void BossAndTimePanel::UpdateTimerUI_Normal(float deltaTime) {
  constexpr float kSpeed = 10;
  // Only the picture is eased. IsTimeUp asks GetTimerFillAmount directly, so it doesn't wait for
  // the bar to catch up.
  gauge::Ease(*timerFillGauge, GetTimerFillAmount(), deltaTime, kSpeed);
  timerFillGauge_glow->SetFillAmount(timerFillGauge->FillAmount());
  gauge::PlaceLightTip(*timer_lightTip, timer_lightTip_from, timer_lightTip_to, *timerFillGauge);
}
