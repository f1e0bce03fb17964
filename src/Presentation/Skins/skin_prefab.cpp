#include "Presentation/Skins/skin_prefab.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/SkinParts.h"

void skin_prefab_glow::Describe(Class<skin_prefab_glow>& c) {
  c.Field("renderers", &skin_prefab_glow::renderers);
  c.Field("animationSpeed", &skin_prefab_glow::animationSpeed);
}

bool skin_prefab_glow::isFightScene() { return FightContext::Current(); }

void skin_prefab_glow::Fight_OnHit() {
  if (isFightScene() && fight_whiteVelocity < 0.1f) fight_whiteVelocity = 0.8f;
}

skin_prefab_glow::State skin_prefab_glow::currentState() const {
  if (!isFightScene()) return State::none;
  return isSkillTarget ? State::blue : isAttackTarget ? State::red : State::none;
}

void skin_prefab_glow::LateUpdate() {
  const State state = currentState();
  targetColor = state == State::blue ? COLOR_BLUE_MAX : state == State::red ? COLOR_RED_MIN : engine::kBlack;
  if (isFightScene() && fight_whiteVelocity > 0) {
    fight_whiteVelocity = std::max(0.0f, fight_whiteVelocity - FightContext::Step() * animationSpeed);
    const float strength = Main::ins() ? Main::ins()->options->effect_glow() : 1;
    targetColor = targetColor + engine::kWhite * (fight_whiteVelocity * strength);
  }
  Set_GlowColor(targetColor);
}

void skin_prefab_glow::Set_GlowColor(const Color& color) {
  for (engine::Renderer* renderer : renderers) {
    if (renderer) renderer->light = color;
  }
}

REGISTER_CLASS(skin_prefab);
void skin_prefab::Describe(Class<skin_prefab>& c) {
  c.Base<Component>();
  c.Field("glow", &skin_prefab::glow);
  c.Field("skin_effects", &skin_prefab::skin_effects);
  c.Field("slots", &skin_prefab::slots);
  c.Field("sfxs", &skin_prefab::sfxs);
  c.Field("iks", &skin_prefab::iks);
  c.Field("animationmeta", &skin_prefab::animationmeta);
  c.Field("emissionLoop", &skin_prefab::emissionLoop);
}
