// The size setters that widen emitters and let them emit more. Only templates name them.
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxSizeSetter.h"

using engine::ParticleSystem;
using engine::Spread;

namespace {

using Systems = std::vector<Ref<ParticleSystem>>;

// Sets the emitter's extent along x and writes the other two back as they were read.
void SetShapeX(ParticleSystem& system, float x) {
  const Vec3 shape = system.ShapeScale();
  system.SetShapeScale({x, shape.y, shape.z});
}

// Gives the rates in the order of the systems, so that an index pairs a rate with its system
// later. The callers read them on creation, as scaling a rate that was already scaled would
// compound.
std::vector<float> RatesOf(const Systems& systems) {
  std::vector<float> rates;
  for (const Ref<ParticleSystem>& system : systems) rates.push_back(system->Rate());
  return rates;
}

}  // namespace

void FxSizeSetter::Describe(Class<FxSizeSetter>& c) { c.Base<Component>(); }

// For every effect that needs no kind of its own: the layers marked `wide` follow.
class FxEffectWidthSetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter);

  void Created() override {
    system = GetNode().Get<ParticleSystem>();
    // Noted before a width is asked for, as this is what disabling puts back.
    drawnWidth = system->Width();
  }
  void SetWidth(float width) override { system->SetWidth(width); }
  // The next to take this copy from its pool may not ask for a width.
  void Disabled() override { SetWidth(drawnWidth); }

 private:
  Ref<ParticleSystem> system;
  float drawnWidth = 0;
};
REGISTER_CLASS(FxEffectWidthSetter);

// The shapes take the width, and the rates grow with it: the template's own are those of `DefaultWidth`.
class FxShapeAndRateSetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, adjustShapeScale, adjustEmissionRates);

  // `margin` is taken off the width first.
  explicit FxShapeAndRateSetter(float defaultWidth = 1, std::optional<float> margin = {}, float leastRate = 0)
      : DefaultWidth(defaultWidth), margin(margin), leastRate(leastRate) {}

  // The template's rates are kept here, so setting a width twice gives the same result as setting
  // it once.
  void Created() override { baseEmissionRates = RatesOf(adjustEmissionRates); }

  void SetWidth(float width) override {
    // The reduced width goes into the shapes and the rates alike. Stopping at zero keeps a width
    // below the margin from turning negative.
    if (margin) width = std::max(width - *margin, 0.0f);
    for (const Ref<ParticleSystem>& system : adjustShapeScale) SetShapeX(*system, width);
    for (size_t i = 0; i < baseEmissionRates.size(); ++i) {
      // The least rate applies last, so it also holds at a width of zero. With its default of 0 it
      // just keeps a negative width from giving a negative rate.
      adjustEmissionRates[i]->SetRate(std::max(baseEmissionRates[i] * width / DefaultWidth, leastRate));
    }
  }

 private:
  const float DefaultWidth;
  const std::optional<float> margin;
  const float leastRate;
  Systems adjustShapeScale, adjustEmissionRates;
  std::vector<float> baseEmissionRates;
};

// Makes a registered class for each name, so that a template can ask for it by that name. The
// arguments go to the constructor in order: default width, margin, least rate.
#define SHAPE_AND_RATE_SETTER(name, ...)          \
  struct name : FxShapeAndRateSetter {            \
    name() : FxShapeAndRateSetter(__VA_ARGS__) {} \
    FIELDS(FxShapeAndRateSetter);                 \
  };                                              \
  REGISTER_CLASS(name)

// With 16 as the default width, a template rate of 8 becomes 4 at width 8 and 16 at width 32.
SHAPE_AND_RATE_SETTER(fx_hero_008_skill_widthsetter, 16);
SHAPE_AND_RATE_SETTER(fx_epilogue_paella_spotlightexplosion_widthsetter, 4);
SHAPE_AND_RATE_SETTER(fx_monster_maze_earthboss_stonefall_widthsetter, 1);
SHAPE_AND_RATE_SETTER(fx_monster_maze_fireboss_aoe_widthsetter, 16);
SHAPE_AND_RATE_SETTER(fx_s4_boss006_explosion_widthsetter, 4);
SHAPE_AND_RATE_SETTER(fx_monster_s4_boss006MinionBig_attack_widthsetter, 3);
SHAPE_AND_RATE_SETTER(fx_monster_s4_boss006MinionTentacle_attack_widthsetter, 3);
SHAPE_AND_RATE_SETTER(fx_object_s3_004firefloor_widthsetter, 16);
SHAPE_AND_RATE_SETTER(fx_object_s3_chandelier_widthsetter, 16);
// At width 11 the margin leaves 10, which is half of 20, so the rates are halved. At width 1 or
// less nothing is left and each rate falls to the least one, 1.
SHAPE_AND_RATE_SETTER(fx_object_chocoarea_widthsetter, 20, /*margin=*/1, /*leastRate=*/1);

class fx_object_s4_boss006DamageArea_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, adjustShapeScale);

  // One list serves for both shapes and rates, so each system is widened and sped up in the same
  // pass.
  void Created() override { baseEmissionRates = RatesOf(adjustShapeScale); }

  void SetWidth(float width) override {
    const float inner = std::max(width - 1, 0.0f);
    for (size_t i = 0; i < baseEmissionRates.size(); ++i) {
      const float base = baseEmissionRates[i];
      SetShapeX(*adjustShapeScale[i], inner);
      // The floor is the rate that an inner width of 1 would give, so it differs from system to
      // system. For a base of 40, width 11 leaves 10 and gives 20, while width 1 leaves 0 and
      // gives 2 instead of none.
      adjustShapeScale[i]->SetRate(std::max(base * inner / DefaultWidth, base / DefaultWidth));
    }
  }

 private:
  static constexpr float DefaultWidth = 20;

  Systems adjustShapeScale;
  std::vector<float> baseEmissionRates;
};
REGISTER_CLASS(fx_object_s4_boss006DamageArea_widthsetter);

class fx_object_s3_boss000warriorTotem_widthsetter : public FxSizeSetter {
 public:
  using Self = fx_object_s3_boss000warriorTotem_widthsetter;
  FIELDS(FxSizeSetter, spreadParticle, floorAuraParticle, upperAuraParticle);

  // Counts as the rate for one unit of width, since SetWidth multiplies by the width without
  // dividing by a default.
  void Created() override { baseRate = upperAuraParticle->Rate(); }

  void SetWidth(float width) override {
    // Raised to zero first, because the sizes and the shape below take the width as it is.
    width = std::max(width, 0.0f);
    spreadParticle->SetSizeX(width);
    floorAuraParticle->SetSizeX(width);
    SetShapeX(*upperAuraParticle, width);
    // A narrow totem still emits: a base of 0.5 at width 1 would give 0.5 and is raised to 1.
    upperAuraParticle->SetRate(std::max(baseRate * width, MIN_EMISSIOIN_RATE));
  }

 private:
  static constexpr float MIN_EMISSIOIN_RATE = 1;

  Ref<ParticleSystem> spreadParticle, floorAuraParticle, upperAuraParticle;
  float baseRate = 0;
};
REGISTER_CLASS(fx_object_s3_boss000warriorTotem_widthsetter);

class fx_hero_006_taunt_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, circle_floor, lightening_floor);

  void SetWidth(float width) override {
    const Vec3 own = GetNode().LocalScale();
    circle_floor->SetLocalScale({width / DefaultWidth, own.y, own.z});
    lightening_floor->SetShapeScale({width, 1, 1});
    // Worked out from the constants, so the rate in the template is overwritten. The fraction is
    // dropped: width 4 gives 13.3 and so 13, and widths below 0.3 give none.
    lightening_floor->SetRate(std::trunc(width / DefaultWidth * LighteningFloorEmissionDefault));
  }

 private:
  static constexpr float DefaultWidth = 3, LighteningFloorEmissionDefault = 10;

  Ref<Node> circle_floor;
  Ref<ParticleSystem> lightening_floor;
};
REGISTER_CLASS(fx_hero_006_taunt_widthsetter);

class fx_s4_boss006_auto_005_widthsetter : public FxSizeSetter {
 public:
  using Self = fx_s4_boss006_auto_005_widthsetter;
  FIELDS(FxSizeSetter, scaleFloor, scaleAura, scaleAuraDefaultEmissionRate, DefaultWidth);

  void SetWidth(float width) override {
    const Vec3 scale = scaleFloor->LocalScale();
    // The floor's x scale is half the width, so width 6 gives 3. Its y and z stay as they are.
    scaleFloor->SetLocalScale({width * 0.5f, scale.y, scale.z});
    SetShapeX(*scaleAura, width);
    // The base rate is a described field and is not read from the system, so this needs no step on
    // creation. With the defaults, width 3 gives 48.
    scaleAura->SetRate(width / DefaultWidth * scaleAuraDefaultEmissionRate);
  }

 private:
  Ref<Node> scaleFloor;
  Ref<ParticleSystem> scaleAura;
  // A template may set both. The second is a divisor and must not be zero.
  float scaleAuraDefaultEmissionRate = 16, DefaultWidth = 1;
};
REGISTER_CLASS(fx_s4_boss006_auto_005_widthsetter);

class fx_monster_009_stomp_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, ps);

  void SetWidth(float width) override {
    SetShapeX(*ps, width);
    // The casts drop the fraction: width 6 is 1.5 times the default and gives 22 to 45 particles,
    // from 22.5 and 45. At width 0.2 the range is 0 to 1.
    ps->SetBurstCount(static_cast<int>(width / DefaultWidth * BurstCountDefaultMin),
                      static_cast<int>(width / DefaultWidth * BurstCountDefaultMax));
  }

 private:
  static constexpr float DefaultWidth = 4, BurstCountDefaultMin = 15, BurstCountDefaultMax = 30;

  Ref<ParticleSystem> ps;
};
REGISTER_CLASS(fx_monster_009_stomp_widthsetter);

// A wider breath is a stronger one: more of it, faster and longer.
class fx_worldeffect_010_exhale_widthsetter : public FxSizeSetter {
 public:
  FIELDS(FxSizeSetter, adjustEmissionRates);

  void Created() override {
    for (const Ref<ParticleSystem>& system : adjustEmissionRates) {
      // Taken before a width is set and in list order, since SetWidth scales from these values and
      // finds each system by index.
      initial.push_back({system->Rate(), system->StartSpeed(), system->StartLifetime()});
    }
  }

  void SetWidth(float width) override {
    // At width 6 this is 2, which doubles the rate and the lifetime and makes the speed 1.4 times
    // the template's. At width 9 the rate triples and the speed is 2.1 times, but the lifetime
    // stays doubled, as its factor stops at 2. Even at the default width the speed is 0.7 of the
    // template's.
    const float scale = width / DefaultWidth;
    for (size_t i = 0; i < initial.size(); ++i) {
      ParticleSystem& system = *adjustEmissionRates[i];
      system.SetRate(scale * initial[i].emissionRate);
      system.SetStartLifetime(initial[i].startLifetime * std::min(scale, 2.0f));
      system.SetStartSpeed(initial[i].startSpeed * (scale * 0.7f));
    }
  }

 private:
  struct InitialSetups {
    float emissionRate;
    Spread startSpeed, startLifetime;
  };
  static constexpr float DefaultWidth = 3;

  Systems adjustEmissionRates;
  std::vector<InitialSetups> initial;
};
REGISTER_CLASS(fx_worldeffect_010_exhale_widthsetter);
