#pragma once

#include <vector>

#include "Engine/Core/Curve.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class RectTransform;
}  // namespace engine
class fight_ui_wave_marker;

// The bar at the top that shows how far the floor's waves have come. It watches the referee, and only moves forward.
class fight_ui_wave : public Component {
 public:
  enum class State { Wait, Move };

  static void Describe(Class<fight_ui_wave>& c);

  // Once the referee knows the number of waves.
  void Initialize();

  void Frame() override;

 private:
  // One move of the mark.
  struct WaveMarkerAnimator {
    // False once it has arrived.
    bool Step(float deltaTime);

    const engine::Curve* waveMoveAnimCurve = nullptr;
    Ref<engine::Image> waveImage;
    int waveIndexTo = 0;
    Vec2 from{}, to{};
    KervoTimer moveTimer;
  };

  Vec2 PlaceOfMark(int waveIndex) const;
  void BeginMove(int waveIndex);
  void OnWaveMarkerMoveFinished(int index);
  void FillUpToMark();

  Ref<engine::RectTransform> waveUIRoot;
  Ref<engine::Image> waveBG, currentWave;
  Ref<engine::Image> waveFill, leaderFace;
  const Template* waveMarkerPrefab = nullptr;
  float waveMarkerMoveTime = 0.75f;
  engine::Curve currentWaveMoveCurve;

  std::vector<Ref<fight_ui_wave_marker>> waveMarkers;
  State state = State::Wait;
  float currentWaveInitialPosY = 0;
  int waveIndexBefore = 0;
  WaveMarkerAnimator waveMarkerAnimator;
};
