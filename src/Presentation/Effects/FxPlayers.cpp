/*
 * Runs the life of an effect by its kind: clips, particles or a bare mark. Make picks the player,
 * Play starts it and Update drives it. For clips and particles, Update calls Stop when they run
 * out, which moves the state to Stopping; later updates reach WaitForComplete, which sets Stopped
 * and fires OnComplete once the particles are dead.
 */
#include "Presentation/Effects/FxPlayers.h"

#include "Engine/Animation/Clip.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Animation/PlayableAnimation.h"
#include "Presentation/FightContext.h"

using engine::ParticleSystem;

void FxElement::FxPlayerBase::Play() {
  // Both are read before the state changes. From Stopping, the particles are played again and the
  // camera may shake; from Playing, neither happens; from Ready or Stopped, there is the shake
  // alone.
  const bool replays = playState == FxPlayState::Stopping, begins = !isPlaying();
  playState = FxPlayState::Playing;
  for (ParticleSystem* system : parent.particleSystems) {
    if (!system || !system->playOnAwake) continue;
    if (replays) system->Play();
    FightContext* fight = FightContext::Current();
    if (begins && fight && system->effect && system->effect->shake > 0) fight->ShakeCamera(system->effect->shake);
  }
}

bool FxElement::FxPlayerBase::AllParticlesAreDead() const {
  // Null entries count as dead, and so does an empty list.
  return std::ranges::none_of(parent.particleSystems, [](const ParticleSystem* s) { return s && s->IsAlive(); });
}

void FxElement::FxPlayerBase::WaitForComplete() {
  if (playState != FxPlayState::Stopping) return;
  for (ParticleSystem* system : parent.particleSystems) {
    // A looping system would stay alive and hold completion back.
    if (system && system->IsLooping()) system->Stop();
  }
  if (!AllParticlesAreDead()) return;
  // Set before the listeners run, so that they find the effect no longer alive and a Play from one
  // of them is not overwritten.
  playState = FxPlayState::Stopped;
  OnComplete.Invoke();
}

// Whether its one clip ends by itself is the clip's affair.
class FxElement::FxPlayerAnimSingle : public FxPlayerBase {
 public:
  FxPlayerAnimSingle(FxElement& parent, std::initializer_list<const engine::Clip*> clips)
      : FxPlayerBase(parent), animPlayer(parent.GetNode(), clips) {}

  void Play() override {
    FxPlayerBase::Play();
    animPlayer.Play();
  }

  void Update(float deltaTime) override {
    animPlayer.Update(deltaTime);
    if (animPlayer.isPlaying()) return;
    // Stop is virtual: with an end clip, the row kind starts that clip here and waits for it in
    // Stopping.
    isPlaying() ? Stop() : WaitForComplete();
  }

  void Stop() override {
    FxPlayerBase::Stop();
    animPlayer.Stop();
  }

 protected:
  PlayableAnimation::AnimationPlayHelper animPlayer;
};

class FxElement::FxPlayerAnimInARowLoop : public FxPlayerAnimSingle {
 public:
  explicit FxPlayerAnimInARowLoop(FxElement& parent)
      : FxPlayerAnimSingle(parent, {parent.start, parent.loop, parent.end}),
        endsByClip(parent.end && !parent.end->loops) {}

  void Stop() override {
    // Without a clip that ends there would be nothing to wait for, and no end of waiting.
    if (!endsByClip) return FxPlayerAnimSingle::Stop();
    FxPlayerBase::Stop();
    // endsByClip means that the end clip exists, so the last index is that clip.
    animPlayer.Play(animPlayer.clipCount() - 1);
  }

 private:
  const bool endsByClip;
};

class FxElement::FxPlayerParticleOnly : public FxPlayerBase {
 public:
  using FxPlayerBase::FxPlayerBase;

  void Update(float) override {
    if (!isPlaying()) return WaitForComplete();
    if (AllParticlesAreDead()) Stop();
  }

  void Stop() override {
    FxPlayerBase::Stop();
    parent.StopParticles();
  }
};

// Only marks an object as an effect; its owner deactivates it.
class FxElement::FxPlayerEmpty : public FxPlayerBase {
 public:
  using FxPlayerBase::FxPlayerBase;
  void Update(float) override {}
};

std::unique_ptr<FxElement::FxPlayerBase> FxElement::FxPlayerBase::Make(FxElement& parent) {
  switch (parent.playType) {
    case FxPlayType::AnimInARowLoop: return std::make_unique<FxPlayerAnimInARowLoop>(parent);
    case FxPlayType::ParticleOnly: return std::make_unique<FxPlayerParticleOnly>(parent);
    case FxPlayType::ForMarkOnly: return std::make_unique<FxPlayerEmpty>(parent);
    case FxPlayType::AnimOnce:
    case FxPlayType::AnimLoop: break;
  }
  // The list type is spelled out because make_unique cannot deduce one from bare braces.
  return std::make_unique<FxPlayerAnimSingle>(parent, std::initializer_list<const engine::Clip*>{parent.singleAnim});
}
