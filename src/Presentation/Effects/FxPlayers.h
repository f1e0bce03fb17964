#pragma once

#include "Presentation/Effects/FxElement.h"

// The state of one element: it plays, it is told to stop, it waits for the end clip and the particles, it completes.
class FxElement::FxPlayerBase {
 public:
  enum class FxPlayState { Ready, Playing, Stopping, Stopped };

  // The kind that the element's `playType` asks for.
  static std::unique_ptr<FxPlayerBase> Make(FxElement& parent);
  explicit FxPlayerBase(FxElement& parent) : parent(parent) {}
  virtual ~FxPlayerBase() = default;

  virtual void Play();
  virtual void Update(float deltaTime) = 0;
  virtual void Stop() { playState = FxPlayState::Stopping; }

  bool isReady() const { return playState == FxPlayState::Ready; }
  bool isPlaying() const { return playState == FxPlayState::Playing; }
  bool isAlive() const { return isPlaying() || playState == FxPlayState::Stopping; }

  Event<> OnComplete;

 protected:
  bool AllParticlesAreDead() const;
  void WaitForComplete();

  FxElement& parent;
  FxPlayState playState = FxPlayState::Ready;
};
