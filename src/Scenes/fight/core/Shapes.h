#pragma once

#include "Scenes/fight/core/Collision.h"
#include "Utilities/FrameSteps.h"

namespace engine {
class TouchBox;
}

// Where an actor, a shot or an area is, for hits and distances. Nothing is kept: every answer comes from the node's
// present place and scale. See CollisionChecker for `preciseCheck`.
class CollisionInfo : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kShapes;
  static void Describe(Class<CollisionInfo>& c);

  // The other one must be a rect or a circle: nothing collides with a box kind, or with none.
  bool CheckCollision(const CollisionInfo* other, bool preciseCheck = false) const;
  virtual bool CheckCollision(Vec2 pos, bool preciseCheck = false) const;
  virtual bool CheckCollision(const Rect& other_rect, bool preciseCheck = false) const;
  virtual bool CheckCollision(const KervoCircle& other_circle, bool preciseCheck = false) const;
  bool CheckCollision(const BoxCollider2D& other_box, bool preciseCheck = false) const;
  bool CheckCollision(const CircleCollider2D& other_circle, bool preciseCheck = false) const;

  // The upright box round it.
  virtual Rect Bounds() const = 0;
  virtual Vec2 Center() const { return Bounds().Center(); }
  float Top() const { return Bounds().YMax(); }
  float Bottom() const { return Bounds().y; }
  float Right() const { return Bounds().XMax(); }
  float Left() const { return Bounds().x; }
  float Width() const { return Bounds().width; }
  float Height() const { return Bounds().height; }

  virtual void DebugDraw(const Color& color) const = 0;
  void Frame() override;

  bool followObject = false;
  Ref<Node> objectToFollow;
  Vec2 offset{};

 protected:
  // What the tests take it for, unless it is round.
  virtual Rect TestedRect() const { return Bounds(); }
  virtual bool IsTouchedBy(const CollisionInfo& shape, bool preciseCheck) const { return false; }
};

class RectCollisionInfo final : public CollisionInfo {
 public:
  static void Describe(Class<RectCollisionInfo>& c);

  Rect Rectangle() const;
  Vec3 scaledSize() const;
  void SetSize(Vec2 value) { size = value; }

  Rect Bounds() const override { return Rectangle(); }
  void DebugDraw(const Color& color) const override;

  Vec2 size{1, 1};

 private:
  Rect TestedRect() const override { return Rectangle(); }
  bool IsTouchedBy(const CollisionInfo& shape, bool preciseCheck) const override;
};

class CircleCollisionInfo final : public CollisionInfo {
 public:
  static void Describe(Class<CircleCollisionInfo>& c);

  KervoCircle circle() const;
  float Radius() const { return circle().radius; }  // scaled
  void SetRadius(float value) { radius = value; }

  using CollisionInfo::CheckCollision;
  bool CheckCollision(Vec2 pos, bool preciseCheck = false) const override;
  bool CheckCollision(const Rect& other_rect, bool preciseCheck = false) const override;
  bool CheckCollision(const KervoCircle& other_circle, bool preciseCheck = false) const override;
  Rect Bounds() const override { return circle().Bounds(); }
  void DebugDraw(const Color& color) const override;

  float radius = 0;

 private:
  bool IsTouchedBy(const CollisionInfo& shape, bool preciseCheck) const override;
};

// Borrows the box of something that tumbles.
class Box2dCollisionInfo final : public CollisionInfo {
 public:
  static void Describe(Class<Box2dCollisionInfo>& c);

  Rect AABB() const { return boxCollider2d->Bounds(); }
  Rect Bounds() const override { return AABB(); }
  void DebugDraw(const Color& color) const override;

  Ref<BoxCollider2D> boxCollider2d;
};

// A box at another depth, which counts where the fight's camera sees it on the play area. Its edges are its own.
class BoxCollisionInfo final : public CollisionInfo {
 public:
  static void Describe(Class<BoxCollisionInfo>& c);

  Rect AABB() const;

  using CollisionInfo::CheckCollision;
  bool CheckCollision(Vec2 pos, bool preciseCheck = false) const override;
  Rect Bounds() const override;
  Vec2 Center() const override { return AABB().Center(); }
  void DebugDraw(const Color& color) const override;

  Ref<engine::TouchBox> boxCollider;

 private:
  Rect TestedRect() const override { return AABB(); }
};

// Names an actor's two shapes: the body that stands, walks and is measured from, and where it can be hurt. Templates
// place them for an actor that faces right; the holder mirrors them when it turns.
class fight_actorcomp_colliderholder : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kShapes;
  static void Describe(Class<fight_actorcomp_colliderholder>& c);

  virtual CollisionInfo* moveCollision() const = 0;
  virtual CollisionInfo* hurtCollision() const = 0;
  virtual void OnDirectionChanged(float next_direction) {}
  virtual void Initialize() {}
  virtual void DebugDraw() const;

  bool useCenterAsProjectileTarget = false;  // a shot must reach the middle of the hurt shape, not only its edge
};

class fight_actorcomp_animate_colliderholder_character : public fight_actorcomp_colliderholder {
 public:
  static void Describe(Class<fight_actorcomp_animate_colliderholder_character>& c);

  CollisionInfo* moveCollision() const override { return moveCol; }
  CollisionInfo* hurtCollision() const override { return hurtCol; }
  void OnDirectionChanged(float next_direction) override;
  void Created() override;
  void Frame() override { DebugDraw(); }

  Ref<CollisionInfo> moveCol, hurtCol;

 private:
  Vec2 hurtbox_right_offset{}, collisionbox_right_offset{}, hurtbox_left_offset{}, collisionbox_left_offset{};
};

class fight_actorcomp_animate_colliderholder_projectile : public fight_actorcomp_colliderholder {
 public:
  static void Describe(Class<fight_actorcomp_animate_colliderholder_projectile>& c);

  CollisionInfo* moveCollision() const override { return moveCol; }
  CollisionInfo* hurtCollision() const override { return moveCol; }
  void OnDirectionChanged(float next_direction) override;
  void Created() override;
  void Frame() override { DebugDraw(); }

  Ref<CollisionInfo> moveCol;

 private:
  Vec2 collisionbox_right_offset{}, collisionbox_left_offset{};
};

class fight_actorcomp_animate_colliderholder_AOE : public fight_actorcomp_colliderholder {
 public:
  static void Describe(Class<fight_actorcomp_animate_colliderholder_AOE>& c);

  CollisionInfo* moveCollision() const override { return RectCollision.Get(); }
  CollisionInfo* hurtCollision() const override { return RectCollision.Get(); }
  void OnDirectionChanged(float next_direction) override;
  void Created() override;

  Ref<RectCollisionInfo> RectCollision;

 private:
  Vec2 hurtbox_right_offset{}, hurtbox_left_offset{};
};
