#pragma once

#include <memory>

#include "Scenes/fight/core/FightTypes.h"

class FxElement;
class RectCollisionInfo;
class fight_healthbar;
namespace engine {
class SpriteRenderer;
}

// The outline of a bar: it pulses while the actor is aimed at, and otherwise flashes white at a hit.
class fight_healthbar_util_glow {
 public:
  enum class State { WarnTarget, ActiveSkillTarget, None };

  void Initialize(fight_healthbar* bar);
  void ManualUpdate();
  void OnActiveSkillTargeted(bool isTarget) { isSkillTarget = isTarget; }
  void OnWarnTargeted(bool isTarget) { isWarnTarget = isTarget; }
  void Fight_OnHit();
  void OnDisabled();
  void Set_GlowColor(const Color& color);

  State currentState() const;
  Color targetColor() const;
  bool IsWarnTarget() const { return isWarnTarget; }

 private:
  fight_healthbar* parent = nullptr;
  bool isSkillTarget = false, isWarnTarget = false;
  float timeCount = 0, animationSpeed = 7, fight_whiteVelocity = 0;
};

// The bar above an actor, who makes it from a template and updates it: health, then shields, and over their right end
// what burns and poisons will still take. The scale of a strip or of the frame is its size, from the left edge on.
// A special bar lies beside its monster and overrides what is measured.
class fight_healthbar : public Component {
 public:
  static void Describe(Class<fight_healthbar>& c);

  virtual void Initialize(fight_actor_animate* parent);
  virtual void ManualUpdate();
  void HideHealthbar() { GetNode().SetActive(false); }
  void ShowHealthbar() { GetNode().SetActive(true); }
  void OnActiveSkillTargeted(bool isTarget);
  void OnWarnTargeted(bool isTarget);
  void OnHit();
  // Hangs a sign above it. Other bars leave that room for as long as it shows.
  void Carry(const Use<FxElement>& sign) { carried = sign; }
  bool IsCarrying() const;

  // The height in the world that it moves to; one below `initialY` is ignored.
  float targetY() const { return _targetY; }
  void SetTargetY(float y);
  Rect healthbarTargetYRect() const;

  virtual float health_percentage() const;
  virtual float dot_percentage() const;
  virtual float shield_percentage() const;

  fight_actor_animate* actor = nullptr;
  bool ignoreSort = false;  // it is not lifted, and lifts no other
  Ref<Node> background, healthbar, healthbarLazy, shieldbar, dotDamageBar, invincibleBar;
  Ref<Node> lid;  // with invincibleBar: nothing gets through
  Ref<engine::SpriteRenderer> glowBar;
  float padding = 0.04f;
  fight_healthbar_util_glow glow;
  Ref<RectCollisionInfo> healthbarCollisionBox;
  int healthbarWeight = 0;  // the heavier keeps its place
  float initialY = 0;

 protected:
  virtual float max_hpbar_scale() const;
  virtual float healthbar_height() const;
  virtual float shielded_max_hp_now() const;
  virtual void setHealthbarScale(float health_percentage);
  virtual void setShieldbarScale(float health_percentage, float shield_percentage);
  virtual void setDOTbarScale(float health_percentage, float dot_percentage, float shield_percentage);
  virtual void setLazyHealthbarScale(float health_percentage);
  // Both as shares of the full length.
  void LayStrip(Node& strip, float from, float length) const;

 private:
  float ShareOf(float amount) const;
  void KeepSize();
  void MoveToTargetY();

  float _targetY = 0;
  Use<FxElement> carried;
};

// Lifts bars that would cover each other, once a frame. The heroes' keep their height.
class fight_manager_util_healthbarupdater {
 public:
  struct HealthbarSortAlgorithm {
    virtual ~HealthbarSortAlgorithm() = default;
    virtual void Sort(const Actors& animates) = 0;
  };
  struct SlowHealthbarSortAlgorithm : HealthbarSortAlgorithm {
    void Sort(const Actors& animates) override;
  };
  struct TestHealthbarSortAlgorithm : HealthbarSortAlgorithm {
    void Sort(const Actors& animates) override;
  };

  void ManualUpdate();

  Rect seen{};  // of the field, in this frame
  std::unique_ptr<HealthbarSortAlgorithm> healthbarSortAlgorithm = std::make_unique<SlowHealthbarSortAlgorithm>();
};
