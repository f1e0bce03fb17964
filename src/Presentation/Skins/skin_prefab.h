#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class skin_prefab_animationmeta;
class skin_prefab_effect;
class skin_prefab_emissionloop;
class skin_prefab_ik;
class skin_prefab_sfx;
class skin_prefab_slots;
namespace engine {
class Renderer;
}

// The light that is added to a skin in fights: a tint while it is somebody's target, and a white flash when it is hit.
class skin_prefab_glow {
 public:
  enum class State { none, red, blue };

  static constexpr Color COLOR_RED_MIN{0.2f, 0, 0, 1}, COLOR_RED_MAX{0.4f, 0, 0, 1};
  static constexpr Color COLOR_BLUE_MIN{0, 0.1f, 0.1f, 1}, COLOR_BLUE_MAX{0, 0.3f, 0.3f, 1};

  static void Describe(Class<skin_prefab_glow>& c);

  // A hit during a strong flash does not restart it.
  void Fight_OnHit(float strength = 1);
  void Fight_SkillTarget(bool isTarget) { isSkillTarget = isTarget; }
  void Fight_AttackTarget(bool isTarget) { isAttackTarget = isTarget; }
  State currentState() const;
  static bool isFightScene();

  void LateUpdate();
  void Set_GlowColor(const Color& color);

  std::vector<Ref<engine::Renderer>> renderers;
  Color targetColor = engine::kBlack;
  float animationSpeed = 5;
  float fight_whiteVelocity = 0, flashStrength = 1;
  bool isSkillTarget = false, isAttackTarget = false;
};

// On the root of a skin object: says where its parts are (SkinParts.h). Each but the glow may be missing.
class skin_prefab : public Component {
 public:
  static void Describe(Class<skin_prefab>& c);
  void LateFrame() override { glow.LateUpdate(); }

  skin_prefab_glow glow;
  Ref<skin_prefab_effect> skin_effects;
  Ref<skin_prefab_slots> slots;
  Ref<skin_prefab_sfx> sfxs;
  Ref<skin_prefab_ik> iks;
  Ref<skin_prefab_animationmeta> animationmeta;
  Ref<skin_prefab_emissionloop> emissionLoop;
};
