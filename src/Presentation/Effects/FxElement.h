#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Utilities/FrameSteps.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
struct Clip;
class ParticleSystem;
class TrailRenderer;
}  // namespace engine

class ParticleUpdater;
class SortingLayerComponent;

// The root of every visual effect. It plays its clips and particles on the fight's clock, and when all of them are
// over it deactivates its object, which hands that back to its pool. A spawner places it, activates it and plays it.
class FxElement : public Component {
 public:
  enum class FxPlayType { AnimOnce, AnimLoop, AnimInARowLoop, ParticleOnly, ForMarkOnly };
  enum class FxFlipType { None, Rotation, Scale, Both };
  enum class UpdateMode { Manual, EngineUpdate, AutoDetect };
  enum class PlayAt { Awake, OnEnabled, ByScript };

  class FxPlayerBase;
  class FxPlayerAnimSingle;
  class FxPlayerAnimInARowLoop;
  class FxPlayerParticleOnly;
  class FxPlayerEmpty;

  static constexpr int kFrameOrder = FrameStep::kEffects;

  static void Describe(Class<FxElement>& c);
  FxElement();
  ~FxElement() override;

  virtual void Play();
  // Takes the other's sorting (with the flag: only from one on the same layer), and its object as the figure.
  virtual void Play(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer);
  // The end clip and the particles in the air still run out.
  virtual void Stop();
  void StopAfter(float stopAfterTime) { stopAfterTimer.emplace(stopAfterTime); }
  // The owner's facing, 1 or -1.
  void SetDirection(float direction);
  // Whom it flashes and stands around, for this use. It stops when that one is destroyed.
  void SetFigure(Node* node, float flashStrength = 1);
  virtual void OnUpdate(float deltaTime);

  bool isPlaying() const;
  // Playing, or running out.
  bool isAlive() const;
  SortingLayerComponent* sortingLayerComponent() const { return sorting; }
  const std::vector<Ref<engine::ParticleSystem>>& particles() const { return particleSystems; }

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void Disabled() override;

  UpdateMode updateMode = UpdateMode::AutoDetect;
  FxPlayType playType = FxPlayType::AnimOnce;
  FxFlipType flipType = FxFlipType::None;
  const engine::Clip* singleAnim = nullptr;
  const engine::Clip *start = nullptr, *loop = nullptr, *end = nullptr;
  PlayAt Play_At = PlayAt::OnEnabled;

 protected:
  void FollowLayer(const SortingLayerComponent* layerToFollow, bool overrideWhenSameLayer);

 private:
  FxPlayerBase& Player();
  void StopParticles();
  void OnPlayerComplete() { GetNode().SetActive(false); }

  Ref<SortingLayerComponent> sorting;
  std::vector<Ref<engine::ParticleSystem>> particleSystems;
  std::vector<Ref<ParticleUpdater>> particleUpdaters;
  std::vector<Ref<engine::TrailRenderer>> trails;
  std::unique_ptr<FxPlayerBase> fxPlayer;
  Vec3 initialLocalScale{1};
  std::optional<KervoTimer> stopAfterTimer;
  std::optional<Ref<Node>> figure;
};
