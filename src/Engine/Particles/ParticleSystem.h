#pragma once

#include <memory>
#include <span>

#include "Engine/Core/Curve.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Particles/Particles.h"
#include "Engine/Tree/EngineSteps.h"

namespace engine {

class OriginHistory;
struct Placement;

// Plays one effect at its node. All it keeps is the time since the start and that of the stop, so a pooled copy starts
// clean. It draws what the effect holds `behind` at a second place in the order.
class ParticleSystem : public Renderer {
 public:
  static constexpr int kLateOrder = LateStep::kTrails;

  static void Describe(Class<ParticleSystem>& c);
  ParticleSystem();
  ~ParticleSystem() override;

  // From the start; nothing happens while it still emits.
  void Play();
  // Ends what goes on and lets the closing layers play; what is in the air lives on.
  void Stop();
  void Clear();
  void Advance(float seconds);
  void SetTime(double seconds);
  // Back to the moment at which the effect appears.
  void Rewind() { SetTime(effect ? effect->warm : 0); }

  bool IsEmitting() const;
  // Something is shown, or is still to come.
  bool IsAlive() const;
  bool IsLooping() const;
  int LiveCount() const;

  // Whom it surrounds and flashes. Forgotten, like the target, when the system is disabled.
  void SetFigure(Node* node, float flashStrength = 1);
  // In place of `given`, and forgotten likewise.
  void Lend(const Sprite* picture) { lent = picture; }
  const Sprite* GivenPicture() const { return lent ? lent : given; }
  // Where beams end and what is sent home flies to; without one, 3 m to the right.
  void SetTarget(const Vec3& worldPoint) { target = worldPoint; }
  // In the node's units, for an effect that has a width: its `wide` layers follow.
  void SetWidth(float value) { width = value; }
  float Width() const;

  // The emitter, in the node's units and in seconds. These act on the layers marked `wide`, or on all if none is: they
  // read the first that has such a value, and change the others in proportion. Particles in the air follow at once.
  Vec3 ShapeScale() const;  // x: like the width, but without more particles; z: how far births reach along z
  void SetShapeScale(const Vec3& scale);
  float Rate() const;
  void SetRate(float perSecond);
  Spread BurstCount() const;
  void SetBurstCount(int fewest, int most);
  float StartSize() const;  // the largest that a particle gets
  void SetStartSize(float size);
  Spread StartSpeed() const;
  void SetStartSpeed(Spread speed);
  Spread StartLifetime() const;
  void SetStartLifetime(Spread seconds);
  float SpeedLimit() const;
  void SetSpeedLimit(float speed);
  float SizeX() const;  // a factor on each picture's width
  void SetSizeX(float factor);

  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;
  void Submit(Batch& batch) override { Draw(batch, false); }
  void SubmitBack(Batch& batch) override { Draw(batch, true); }
  std::optional<SortPlace> BackPlace() const override;

  const Effect* effect = nullptr;
  const Sprite* given = nullptr;  // the picture for the part "given"
  bool playOnAwake = true;
  float simulationSpeed = 1;
  float unitsPerMetre = 100;  // 1 inside the interface
  bool varies = true;         // each play throws its particles differently
  bool carried = false;       // what was thrown off moves with the node
  bool upright = false;       // drawn flat before the viewer, however the node is turned
  bool scaleIsWidth = false;  // the node's own scale, seen from its parent's x, sets the width and nothing else
  float dampen = 1;           // the share that is lost of any speed above the limit
  std::optional<SortingLayer> backLayer;  // for `behind` while there is no figure
  Gradient colorOverLifetime;             // multiplied into every particle's colours

 private:
  std::span<const EffectLayer> Layers() const;
  const EffectLayer* Tuned(bool (*has)(const EffectLayer&)) const;
  template <class Change>
  void Tune(bool (*has)(const EffectLayer&), Change change);

  void TakeWrittenRate();

  float Wider(float asked) const;
  Placement Space() const;
  EffectMoment Moment() const;
  void Draw(Batch& batch, bool behind) const;
  void FlashFigure();
  void SetFigureFlash(const Color& color);

  const Effect* tunedEffect = nullptr;
  std::vector<EffectLayer> tuned;  // a copy of its layers, made by the first change
  std::optional<Spread> burst;
  std::optional<float> width, shapeWidth, rate;
  float shapeDepth = 0;
  std::optional<Vec3> target;
  const Sprite* lent = nullptr;

  bool playing = false, flashes = false;
  double time = 0, stop = kForever;
  uint32_t seed = 0;
  std::unique_ptr<OriginHistory> history;
  Ref<Node> figure;
  float figureFlashStrength = 1;
  Ref<Renderer> figureRenderer;
};

}  // namespace engine
