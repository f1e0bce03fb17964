// The size setters that scale objects or single particles. Only templates name them.
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Presentation/FightContext.h"

using engine::ParticleSystem;

// Its "width" is a share, from 0 to 1.
class fx_hero_000_reflect_sizesetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, particleToSetSize, minSize, maxSize);

  // With the default sizes, a share of 0.25 gives 1 + 0.25 * 2 = 1.5.
  void SetWidth(float share) override { particleToSetSize->SetStartSize(engine::Lerp(minSize, maxSize, share)); }

 private:
  Ref<ParticleSystem> particleToSetSize;
  float minSize = 1, maxSize = 3;
};
REGISTER_CLASS(fx_hero_000_reflect_sizesetter);

class fx_hero_001_arrowshower_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, arrows, ground, OPTIONAL(hit));

  // The arrows widen along y, the ground and the hit along x. A part that is absent is skipped,
  // and the other axes are set to 1.
  void SetWidth(float width) override {
    if (arrows) arrows->SetLocalScale({1, width, 1});
    if (ground) ground->SetLocalScale({width, 1, 1});
    if (hit) hit->SetLocalScale({width, 1, 1});
  }

 private:
  Ref<Node> arrows, ground, hit;
};
REGISTER_CLASS(fx_hero_001_arrowshower_widthsetter);

// A longer reach lets the flames keep more of their speed.
class fx_hero_008_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, limitVelocityOverLifetimes);

  void SetWidth(float width) override {
    // A width of 7.25 lies 0.75 of the way from 5 to 8, so the limit is 1 + 0.75 * 11 = 9.25.
    const float limit =
        engine::Lerp(MinWidthVelocity, MaxWidthVelocity, engine::InverseLerp(MinWidth, MaxWidth, width));
    for (const Ref<ParticleSystem>& system : limitVelocityOverLifetimes) system->SetSpeedLimit(limit);
  }

 private:
  static constexpr float MinWidth = 5, MaxWidth = 8, MinWidthVelocity = 1, MaxWidthVelocity = 12;

  std::vector<Ref<ParticleSystem>> limitVelocityOverLifetimes;
};
REGISTER_CLASS(fx_hero_008_widthsetter);

// The lances come in three lengths, by the share of the play area that is swept.
class fx_s1_boss_auto_003_sweep_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, lancePSs);

  void Created() override {
    // Read once, before SetWidth changes the sizes, so that later factors apply to the original
    // widths and do not pile up.
    for (const Ref<ParticleSystem>& lance : lancePSs) lanceBaseXWidths.push_back(lance->SizeX());
  }

  void SetWidth(float width) override {
    const FightContext* fight = FightContext::Current();
    const float share = fight ? width / fight->play_area_rect().width : 1;
    // On a play area 10 wide, a sweep of 4 gives 0.5, one of 6 gives 0.75, and one of 7.5 already
    // gives 1. Without a fight the share is 1, so the lances keep their full width.
    const float factor = share < 0.5f ? 0.5f : share < 0.75f ? 0.75f : 1;
    for (size_t i = 0; i < lanceBaseXWidths.size(); ++i) lancePSs[i]->SetSizeX(lanceBaseXWidths[i] * factor);
  }

 private:
  std::vector<Ref<ParticleSystem>> lancePSs;
  std::vector<float> lanceBaseXWidths;
};
REGISTER_CLASS(fx_s1_boss_auto_003_sweep_widthsetter);

class fx_monster_weapon_003_auto_001_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter);

  void SetWidth(float width) override {
    // x is replaced, not multiplied, so repeated calls do not add up; y and z stay as they are.
    const Vec3 scale = GetNode().LocalScale();
    GetNode().SetLocalScale({width, scale.y, scale.z});
  }
};
REGISTER_CLASS(fx_monster_weapon_003_auto_001_widthsetter);
