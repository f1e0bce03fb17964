/*
 * Writes colours into renderers and particle tints once a frame. One component copies a single
 * colour to a list of renderers. The other keeps a current and a wanted colour for each target and
 * eases the first towards the second on the fight's clock. Enabling builds that state anew from
 * the described targets, so choosing the calm or the warning colour has an effect only after that.
 */
#include "Presentation/Effects/FxChargeColors.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/FightContext.h"

DESCRIBE(fx_s4_boss006_charge_triarea_colorController, Component, color, colorRenderers);

void fx_s4_boss006_charge_triarea_colorController::Frame() {
  for (const Ref<engine::Renderer>& renderer : colorRenderers) renderer->color = color;
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::TargetInfo::Describe(Class<TargetInfo>& c) {
  MEMBERS(target, normalColor, warnColor);
}

DESCRIBE(fx_s4_boss005Phase3_mainCannon_charge_colorlerp, Component, lerpSpeed, targetInfos);

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::TargetFxUpdater::Update(float lerpSpeed) {
  // Each frame closes a share of the gap that is left: at speed 8 and a step of 0.02 it is 16
  // percent, so the change slows down as it nears its end. Outside a fight there is no easing, and
  // the calm colour shows at once.
  currentColor = FightContext::Current() ? engine::Lerp(currentColor, targetColor, FightContext::Step() * lerpSpeed)
                                         : info.normalColor;
  info.target->color = currentColor;
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::TargetFxUpdater::ResetColorToNormalImmediate(float lerpSpeed) {
  // With both colours equal there is no gap to ease over, so the update writes the calm colour
  // within this call.
  Set_CurrentAndTarget(info.normalColor);
  Update(lerpSpeed);
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::Enabled() {
  _fxUpdaters.clear();
  // Starts from the tint the target has now and heads for clear until one of the setters picks a
  // colour.
  for (const TargetInfo& info : targetInfos) _fxUpdaters.push_back({info, engine::kClear, info.target->color});
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::Frame() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Update(lerpSpeed);
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::Set_TargetColor_Normal() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Set_TargetColor_Normal();
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::Set_TargetColor_Warn() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Set_TargetColor_Warn();
}

void fx_s4_boss005Phase3_mainCannon_charge_colorlerp::ResetColorToNormal() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.ResetColorToNormalImmediate(lerpSpeed);
}
