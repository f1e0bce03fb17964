/*
 * Small parts that effects are built from: one copies the fight's time scale into a particle
 * system's speed, one tints a gradient, and one plays a sound when it is enabled within earshot.
 * The speed is copied on enabling and whenever other code asks for it, as the updater has no frame
 * step of its own.
 */
#include "Presentation/Effects/FxComponents.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Display/Earshot.h"
#include "Presentation/FightContext.h"
#include "Utilities/AppServices.h"

using engine::ParticleSystem;

DESCRIBE(ParticleUpdater, Component);

ParticleUpdater::ParticleUpdater(ParticleSystem& system) : system(&system) {}

ParticleUpdater& ParticleUpdater::Of(ParticleSystem& system) {
  for (ParticleUpdater* updater : system.GetNode().GetAll<ParticleUpdater>()) {
    // An updater that has no system yet takes this one, so no second updater is added to the node.
    if (!updater->system) updater->system = &system;
    if (updater->system == &system) return *updater;
  }
  return system.GetNode().Add<ParticleUpdater>(system);
}

void ParticleUpdater::Created() {
  if (!system) system = GetNode().Get<ParticleSystem>();
}

void ParticleUpdater::Enabled() {
  if (system) system->Rewind();
  UpdateManually();
}

void ParticleUpdater::UpdateManually() {
  if (system) system->simulationSpeed = FightContext::TimeScale();
}

DESCRIBE(FxSetColorOverLifetime, Component, ps, targetGradient, color, alphaMultiplier);

void FxSetColorOverLifetime::SetColor() {
  if (!ps) return;
  // Starts from the template's keys each time. Tinting the keys already in the system would
  // multiply the colour in again every frame.
  auto& keys = ps->colorOverLifetime.keys = targetGradient.keys;
  for (auto& key : keys) key.color = key.color * color.WithAlpha(alphaMultiplier);
}

REGISTER_CLASS(PlaySFX_OnEnable);

void PlaySFX_OnEnable::Describe(Class<PlaySFX_OnEnable>& c) {
  c.Base<Component>();
  MEMBERS(clip);
  c.Validate(&PlaySFX_OnEnable::Problem);
}

std::string PlaySFX_OnEnable::Problem() const { return engine::SoundClip::ProblemOfEffect(clip); }

void PlaySFX_OnEnable::Enabled() {
  if (!clip.empty() && IsInEarshot(GetNode())) AppServices::Play_SFX(clip);
}
