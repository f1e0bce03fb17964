/*
 * Runs the life of an effect, from its first use through its return to a pool. Creation gathers
 * the trails, particle systems and updaters below the node, and a player object does the playing.
 * Each update passes a time step to that player and brings the particle speeds up to date. When
 * the player completes, the node is deactivated, and disabling then stops what is left and undoes
 * the figure and the scale.
 */
#include "Presentation/Effects/FxElement.h"

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Animation/Clip.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxComponents.h"
#include "Presentation/Effects/FxPlayers.h"
#include "Presentation/FightContext.h"

using engine::ParticleSystem;
using engine::TrailRenderer;

REGISTER_CLASS(FxElement);

void FxElement::Describe(Class<FxElement>& c) {
  c.Base<Component>();
  MEMBERS(updateMode, playType, flipType, singleAnim, start, loop, end, Play_At);
  c.Method("Play", static_cast<void (FxElement::*)()>(&FxElement::Play));
  MEMBERS(Stop);
}

FxElement::FxElement() = default;
FxElement::~FxElement() = default;

void FxElement::Created() {
  Node& node = GetNode();
  initialLocalScale = node.LocalScale();
  // It would key the same things on frame time, through pauses.
  if (auto* rival = node.Get<engine::ClipPlayer>()) rival->Destroy();

  sorting = node.Get<SortingLayerComponent>();
  if (sorting) sorting->cacheRenderers = true;
  for (TrailRenderer* trail : node.GetAllBelow<TrailRenderer>()) trails.push_back(trail);
  for (ParticleSystem* system : node.GetAllBelow<ParticleSystem>()) {
    particleSystems.push_back(system);
    particleUpdaters.push_back(&ParticleUpdater::Of(*system));
  }

  Player();
  // A copy whose node is inactive waits for Enabled, since the plain Play would log a warning and
  // return.
  if (Play_At == PlayAt::Awake && node.IsActiveSelf()) Play();
}

FxElement::FxPlayerBase& FxElement::Player() {
  // Built on first need and kept for later uses. The completion handler is added along with it, so
  // playing again does not add it twice.
  if (!fxPlayer) {
    fxPlayer = FxPlayerBase::Make(*this);
    fxPlayer->OnComplete.Add(this, &FxElement::OnPlayerComplete);
  }
  return *fxPlayer;
}

void FxElement::Enabled() {
  // A pool makes its copies inactive, so their first use stands for their creation.
  if (Play_At == PlayAt::OnEnabled || (Play_At == PlayAt::Awake && Player().isReady())) Play();
}

void FxElement::Disabled() {
  Stop();
  figure.reset();
  // Who took this copy from its pool may have sized it for one figure.
  GetNode().SetLocalScale(initialLocalScale);
}

void FxElement::Frame() {
  // In this mode nothing advances by itself: the owner has to call OnUpdate.
  if (updateMode == UpdateMode::Manual) return;
  OnUpdate(updateMode == UpdateMode::AutoDetect ? FightContext::Step() : Time::Delta());
}

void FxElement::OnUpdate(float deltaTime) {
  // The optional tells "no figure was set" from "the figure is gone". Only the second, a reference
  // that is held but empty, ends the effect.
  if (figure && !*figure) {
    figure.reset();
    return Stop();
  }
  if (stopAfterTimer) {
    // Checked before counting, so a timer that runs out in this update stops the effect in the
    // next one.
    if (stopAfterTimer->Finished()) {
      stopAfterTimer.reset();
      return Stop();
    }
    stopAfterTimer->Count(deltaTime);
  }

  Player().Update(deltaTime);
  for (ParticleUpdater* updater : particleUpdaters) {
    // Inactive systems can be skipped, because their updater copies the speed again when it is
    // enabled.
    if (updater && updater->GetNode().IsActiveSelf()) updater->UpdateManually();
  }
}

void FxElement::Play() {
  // A timer left from an earlier use would cut this one short. For the same reason StopAfter has
  // to come after Play.
  stopAfterTimer.reset();
  if (!GetNode().IsActiveSelf()) return LogWarning("Fx play request on inactive object!");

  for (TrailRenderer* trail : trails) {
    if (trail) trail->Clear();
  }
  if (sorting) sorting->Refresh();
  Player().Play();
}

void FxElement::Play(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer) {
  stopAfterTimer.reset();
  FollowLayer(layerToFollow, overrideWhenSameLayer);
  Player().Play();
}

void FxElement::FollowLayer(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer) {
  if (!layerToFollow) return;
  SetFigure(&layerToFollow->GetNode());
  // The figure is taken even when the layers differ and the sorting is left alone.
  if (sorting && (!overrideWhenSameLayer || sorting->sortingLayer == layerToFollow->sortingLayer)) {
    sorting->Refresh(layerToFollow);
  }
}

void FxElement::SetFigure(Node* node, float flashStrength) {
  // Null has to empty the optional. An empty reference inside it would read as a destroyed figure
  // and stop the effect at the next update.
  figure = node ? std::optional<Ref<Node>>(node) : std::nullopt;
  const float glow = Main::ins() ? Main::ins()->options->effect_glow() : 1;
  for (ParticleSystem* system : particleSystems) {
    if (system) system->SetFigure(node, glow * flashStrength);
  }
}

void FxElement::Stop() {
  // This is false while there is no player, so the pointer is set here. The particles are told to
  // stop even if the player has already ended.
  if (isPlaying()) fxPlayer->Stop();
  StopParticles();
}

void FxElement::StopParticles() {
  for (ParticleSystem* system : particleSystems) {
    if (system) system->Stop();
  }
}

void FxElement::SetDirection(float direction) {
  if (direction == 0) return;
  if (flipType == FxFlipType::Scale || flipType == FxFlipType::Both) {
    Vec3 scale = GetNode().LocalScale();
    // Keeps the present size and takes only the sign from the initial scale. With an initial x of
    // -1 and a present one of -2, direction -1 gives 2 and direction 1 gives -2.
    scale.x = std::copysign(scale.x, direction == -1 ? -initialLocalScale.x : initialLocalScale.x);
    GetNode().SetLocalScale(scale);
  }
  if (flipType == FxFlipType::Rotation || flipType == FxFlipType::Both) {
    GetNode().SetLocalEuler({0, direction == 1 ? 0 : 180, 0});
  }
}

bool FxElement::isPlaying() const { return fxPlayer && fxPlayer->isPlaying(); }

bool FxElement::isAlive() const { return fxPlayer && fxPlayer->isAlive(); }
