/*
 * Swells and shrinks a boss with its rage, and tells where the lemon crab's bomb is. Rage
 * beginning and ending both go through BeginScaling, which sets the two end scales, restarts the
 * clock and changes the looping mood animation. UpdateScale then moves the skin along the curve in
 * each update, during play and after the fight, until it has the final scale.
 */
#include "Scenes/fight/actors/s1/Seaside.h"

#include <glm/geometric.hpp>

#include "Engine/Animation/SkeletonPose.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/skills/kit/Kit.h"

using LemonCrab = fight_actor_animate_character_monster_002_bossCrab;

// The buffet, which swells while it is angry.
class fight_actor_animate_character_monster_002_boss : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, scaleCurve, scaleTime, scaleAmount);

  void Initialize(const Value& value) override {
    // Its last use may have ended in a rage.
    if (swollenSkin) swollenSkin->SetLocalScale(initialScale);
    fight_actor_animate_character_monster_boss::Initialize(value);
    swollenSkin = skinObj();
    // Must be read after the reset above: a skin left at 1.2 would otherwise count as normal, and
    // the next rage would take it to 1.44.
    initialScale = skinObj()->LocalScale();
    BeginScaling(1, 1, "Blend_Normal");
  }

  void OnRaged() override {
    BeginScaling(1, scaleAmount, "Blend_Angry");
    effectManager()->PlayEffect("fx_boss_rage_smoke");
  }

  void OnRageFinished() override {
    BeginScaling(scaleAmount, 1, "Blend_Normal");
    effectManager()->StopEffect("fx_boss_rage_smoke");
  }

 private:
  void Update_Playing() override {
    fight_actor_animate_character_monster_boss::Update_Playing();
    UpdateScale();
  }

  void Update_FightDone() override {
    fight_actor_animate_character_monster_boss::Update_FightDone();
    UpdateScale();
  }

  void BeginScaling(float from, float to, std::string_view mood) {
    scaleFrom = initialScale * from;
    scaleTo = initialScale * to;
    scaleTimeCount = 0;
    animation_helper()->SetAnimation(mood, {.track = 1, .loop = true});
  }

  void UpdateScale() {
    const Vec3 left = scaleTo - skinObj()->LocalScale();
    // Within about 0.00001 of the goal there is nothing left to do, and the clock stands still.
    if (glm::dot(left, left) < 1e-10f) return;
    // A scaleTime of zero counts as done and jumps to the goal. From 1 on, scaleTo is used itself,
    // so the end is exact whatever value the curve ends on.
    const float done = scaleTime > 0 ? scaleTimeCount / scaleTime : 1;
    skinObj()->SetLocalScale(done >= 1 ? scaleTo : scaleFrom + (scaleTo - scaleFrom) * scaleCurve.Evaluate(done));
    scaleTimeCount += Step();
  }

  Curve scaleCurve;
  float scaleTime = 0.5f, scaleAmount = 1.2f;

  Ref<Node> swollenSkin;
  float scaleTimeCount = 0;
  Vec3 initialScale{1}, scaleFrom{1}, scaleTo{1};
};
REGISTER_CLASS(fight_actor_animate_character_monster_002_boss);

DESCRIBE(fight_actor_animate_character_monster_002_bossCrab, fight_actor_animate_character_monster, BombIKTargetName);

void LemonCrab::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  bombIKTarget = animation_helper()->GetTransformConstraintObject(BombIKTargetName);
}

// Without the constraint the crab's own position stands in.
Vec3 LemonCrab::bombWorldPos() const { return bombIKTarget ? BonePosToWorldPos(*bombIKTarget->target) : Position(); }
