#pragma once

#include "Engine/Core/Curve.h"
#include "Presentation/Skins/SkinParts.h"
#include "Utilities/Vocabulary.h"

class SortingLayerComponent;
class town_actor_prefab;

namespace engine {
class Animator;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

// The balloon in which an actor shows what it feels. An emoticon is a trigger of its animator.
class town_actor_emoticon : public Component {
 public:
  static void Describe(Class<town_actor_emoticon>& c);

  void Play_Emoticon(std::string_view emoticon_id);
  // Unless immediate, the balloon closes by its own animation, and only if it is open.
  void Stop_Emoticon(bool immediate);
  void OnDisabled() { Stop_Emoticon(true); }

  Ref<engine::Animator> emoticon_animator;
};

// A bobbing face over a dashed line: where an actor is to go.
class town_actor_movemarker : public Component {
 public:
  static void Describe(Class<town_actor_movemarker>& c);
  static const engine::Sprite* NULL_ICON();

  void SetPosition(float x) { GetNode().SetWorldPosition({x, 0, 0}); }
  void SetIcon(const engine::Sprite* icon);

  void LateFrame() override;

  Ref<engine::SpriteRenderer> sprite_icon, sprite_dash;
  float height = 4;

 private:
  double animTime = 0;
};

// The pooled dish in the hand of an actor who eats.
class town_actor_object_food : public Component {
 public:
  using FoodType = skin_prefab_animationmeta::FoodType;

  static void Describe(Class<town_actor_object_food>& c);

  // Drawn with the eater.
  void Appear(const town_actor_prefab& parent);
  // Shrinks, and goes back to its pool.
  void Disappear();

  void Created() override { initialScale = GetNode().LocalScale(); }

  FoodType foodType = FoodType::Small;
  float scaleAnimDuration = 0.5f;
  engine::Curve appearCurve, disappearCurve;
  Ref<SortingLayerComponent> sortingLayerComponent;

 private:
  Routine ScaleAnim(const engine::Curve* curve, Vec3 from, Vec3 to);
  Routine ShrinkAway();

  Vec3 initialScale{1};
};
