#include "Presentation/Effects/FxChargeColors.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/FightContext.h"

using ColorController = fx_s4_boss006_charge_triarea_colorController;
using CannonColors = fx_s4_boss005Phase3_mainCannon_charge_colorlerp;

REGISTER_CLASS(fx_s4_boss006_charge_triarea_colorController);

void ColorController::Describe(Class<ColorController>& c) {
  c.Base<Component>();
  c.Field("color", &ColorController::color);
  c.Field("colorRenderers", &ColorController::colorRenderers);
}

void ColorController::Frame() {
  for (const Ref<engine::Renderer>& renderer : colorRenderers) renderer->color = color;
}

REGISTER_CLASS(fx_s4_boss005Phase3_mainCannon_charge_colorlerp);

void CannonColors::TargetInfo::Describe(Class<TargetInfo>& c) {
  c.Field("target", &TargetInfo::target);
  c.Field("normalColor", &TargetInfo::normalColor);
  c.Field("warnColor", &TargetInfo::warnColor);
}

void CannonColors::Describe(Class<CannonColors>& c) {
  c.Base<Component>();
  c.Field("lerpSpeed", &CannonColors::lerpSpeed);
  c.Field("targetInfos", &CannonColors::targetInfos);
}

void CannonColors::TargetFxUpdater::Update(float lerpSpeed) {
  currentColor = FightContext::Current() ? engine::Lerp(currentColor, targetColor, FightContext::Step() * lerpSpeed)
                                         : info.normalColor;
  info.target->color = currentColor;
}

void CannonColors::TargetFxUpdater::ResetColorToNormalImmediate(float lerpSpeed) {
  Set_CurrentAndTarget(info.normalColor);
  Update(lerpSpeed);
}

void CannonColors::Enabled() {
  _fxUpdaters.clear();
  for (const TargetInfo& info : targetInfos) _fxUpdaters.push_back({info, engine::kClear, info.target->color});
}

void CannonColors::Frame() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Update(lerpSpeed);
}

void CannonColors::Set_TargetColor_Normal() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Set_TargetColor_Normal();
}

void CannonColors::Set_TargetColor_Warn() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.Set_TargetColor_Warn();
}

void CannonColors::ResetColorToNormal() {
  for (TargetFxUpdater& updater : _fxUpdaters) updater.ResetColorToNormalImmediate(lerpSpeed);
}
