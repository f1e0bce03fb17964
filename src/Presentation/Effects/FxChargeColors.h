#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

namespace engine {
class Renderer;
}

class FxSetColorOverLifetime;

// One colour, which a clip or a skill may change, for several renderers.
class fx_s4_boss006_charge_triarea_colorController : public Component {
 public:
  static void Describe(Class<fx_s4_boss006_charge_triarea_colorController>& c);

  void Enabled() override { Frame(); }
  void Frame() override;

  Color color;
  std::vector<Ref<engine::Renderer>> colorRenderers;
};

// Eases the particles of the charging cannon from their calm colours to their warning ones.
class fx_s4_boss005Phase3_mainCannon_charge_colorlerp : public Component {
 public:
  struct TargetInfo {
    static void Describe(Class<TargetInfo>& c);

    Ref<FxSetColorOverLifetime> target;
    Color normalColor, warnColor;
  };

  static void Describe(Class<fx_s4_boss005Phase3_mainCannon_charge_colorlerp>& c);

  void Set_TargetColor_Normal();
  void Set_TargetColor_Warn();
  void ResetColorToNormal();

  void Enabled() override;
  void Frame() override;

  float lerpSpeed = 8;
  std::vector<TargetInfo> targetInfos;

 private:
  struct TargetFxUpdater {
    void Set_TargetColor_Normal() { targetColor = info.normalColor; }
    void Set_TargetColor_Warn() { targetColor = info.warnColor; }
    void Set_CurrentAndTarget(Color color) { currentColor = targetColor = color; }
    void ResetColorToNormalImmediate(float lerpSpeed);
    void Update(float lerpSpeed);

    TargetInfo info;
    Color targetColor, currentColor;
  };

  std::vector<TargetFxUpdater> _fxUpdaters;
};
