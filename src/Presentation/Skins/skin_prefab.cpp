/*
 * Turns what fights report about a skin into one light colour for its renderers. The event calls
 * store only flags and a flash level; skin_prefab::LateFrame then mixes tint and flash and writes
 * the result once per frame. Outside a fight both are left out, so black is written.
 */
#include "Presentation/Skins/skin_prefab.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/SkinParts.h"

void skin_prefab_glow::Describe(Class<skin_prefab_glow>& c) { MEMBERS(renderers, animationSpeed); }

bool skin_prefab_glow::isFightScene() { return FightContext::Current(); }

// The new strength counts even when the flash is still too bright to restart, so the rest of that
// flash takes it over.
void skin_prefab_glow::Fight_OnHit(float strength) {
  flashStrength = strength;
  if (isFightScene() && fight_whiteVelocity < 0.1f) fight_whiteVelocity = 0.8f;
}

skin_prefab_glow::State skin_prefab_glow::currentState() const {
  if (!isFightScene()) return State::none;
  // A skill target wins when both flags are set.
  return isSkillTarget ? State::blue : isAttackTarget ? State::red : State::none;
}

void skin_prefab_glow::LateUpdate() {
  const State state = currentState();
  targetColor = state == State::blue ? COLOR_BLUE_MAX : state == State::red ? COLOR_RED_MIN : engine::kBlack;
  if (isFightScene() && fight_whiteVelocity > 0) {
    // From 0.8 at the default speed of 5, the flash ends after steps that add up to 0.16.
    fight_whiteVelocity = std::max(0.0f, fight_whiteVelocity - FightContext::Step() * animationSpeed);
    const float strength = Main::ins() ? Main::ins()->options->effect_glow() : 1;
    targetColor = targetColor + engine::kWhite * (fight_whiteVelocity * flashStrength * strength);
  }
  Set_GlowColor(targetColor);
}

void skin_prefab_glow::Set_GlowColor(const Color& color) {
  for (engine::Renderer* renderer : renderers) {
    if (renderer) renderer->light = color;
  }
}

DESCRIBE(skin_prefab, Component, glow, skin_effects, slots, OPTIONAL(sfxs), OPTIONAL(iks), OPTIONAL(animationmeta),
         OPTIONAL(emissionLoop));
