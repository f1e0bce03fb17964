// How Caramella and her gravity balls behave.

#include <cmath>
#include <iterator>

#include "Engine/Assets/Template.h"
#include "Engine/Core/Curve.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundClip.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/s3/Caramella.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

// Three rounds of balls, puddles and a pull; whoever is still there then gets balls without end.
class fight_actorcomp_control_animate_s3_caramel : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);

 private:
  static constexpr std::string_view kBall = "monster_s3_caramel_auto_000", kPull = "monster_s3_caramel_auto_001",
                                    kPuddle = "monster_s3_caramel_auto_002";

  Timeline SetupTimeline() const override {
    // The last cast falls at 159, which leaves 8 seconds of the schedule after it.
    Timeline schedule{.length = 167};
    const auto Cast = [&](float time, std::string_view skill) {
      schedule.elements.push_back({TimelineActionType::CastSkill, std::string(skill), time});
    };
    // The times inside count from the start of the round, so the pulls come at 25, 57 and 89.
    for (const float round : {0, 32, 64}) {
      Cast(round + 4, kBall);
      Cast(round + 6, kPuddle);
      Cast(round + 12, kPuddle);
      Cast(round + 13, kBall);
      Cast(round + 18, kPuddle);
      Cast(round + 25, kPull);
    }
    // Ten passes, from 99 to 153; the last one casts at 153, 155 and 156, and the single ball at
    // 159 keeps the beat of six seconds.
    for (float time = 99; time <= 153; time += 6) {
      Cast(time, kBall);
      Cast(time + 2, kPuddle);
      Cast(time + 3, kBall);
    }
    Cast(159, kBall);
    return schedule;
  }

  // The clock waits under a stun, and while there is nobody to walk to.
  void Fight(float step) override {
    // The steps are tried in this order until one takes the frame. SufferStun counts as such a
    // step, so the stun has to be asked for once more before the clock moves.
    if (!PerformDueActions() && !SufferStun() && !FinishTurn() && !Attack() && !Approach()) return;
    if (!IsStunned()) timelineTime += step;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_caramel);

// It hovers while it wakes, then falls. Each hero below sends it on in a bow, and the ends of the field turn it round.
class fight_actorcomp_control_inanimate_object_s3_gravityBall : public ObjectControl {
 public:
  // Where a bounce left the ball and where it was aimed, both along x. The aim may lie beyond the
  // field, and the turn at the edge needs just that excess.
  struct BounceInfo {
    float bounceFrom = 0, bounceTo = 0;
  };

  FIELDS(ObjectControl, gravityBallWarnPrefab, bounceAnimationCurve, OPTIONAL(bounceSfx), bounceAmount);

  fight_actorcomp_control_inanimate_object_s3_gravityBall() : ObjectControl({.guard = true}) {}

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    ball = dynamic_cast<GravityBall*>(actor);
    physics = dynamic_cast<fight_actorComp_physics_newton*>(actor->physics.Get());
    bounceTimer = KervoTimer(ball->bounceTime());
    lastBounceInfo = {X(actor), X(actor)};
    Listen(actor->skill->A_OnSkillCancelled, &Self::OnSkillCastFinishOrCancelled);
    Listen(actor->skill->A_OnSkillFinished, &Self::OnSkillCastFinishOrCancelled);
  }

  void OnEnabled() override {
    WarnOfLanding(X(actor), 1);
    // PlayAwake returns false if there is no such animation; the ball then skips the hover, and
    // its gravity is left as it was.
    if (!PlayStatus(status::Awake)) PlayStatus(status::Idle_Fight);
  }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (fight_manager::ins->isTestMode()) return;
    const bool isBusy = Is(status::CastSkill) || Is(status::Awake) || Is(status::Dying);
    if (Playing() && !isBusy && !actor->skill->isSkillAnimationPlaying()) {
      PlayStatus(status::Idle_Fight);
      if (!ball->HasExploded()) {
        // Landing comes before bouncing: a ball that has reached the ground explodes even if it
        // touches a hero in that frame. The bounce comes before the turn, which reads the aim that
        // the bounce sets.
        if (physics->Grounded()) return Explode();
        TryBounce();
        TryTurnAtEdge();
      }
    }
    UpdateBounceScaleAnim(deltaTime);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == status::Awake) return PlayAwake();
    if (action == status::Idle_Fight) return PlayIdle();
    if (action == status::Dying) return PlayDying();
    return ObjectControl::PlayStatus(action, actionParams);
  }

  bool PlayAwake() override {
    if (!HasAnimation(status::Awake.name)) return false;
    // The hover ends in OnAnimationComplete, which sets the modifier to 0.5.
    physics->SetGravityModifier(0);
    return Enter({status::Awake, kOnce});
  }

  bool PlayIdle() override {
    return Is(status::Idle_Fight) ||
           Enter({status::Idle_Fight, kLoop, {}, ball->HasExploded() ? "Idle_Core" : "Idle_Fight"});
  }

  // One whose cast is refused tries again.
  bool PlayCastSkill(SkillType skillType) override {
    const bool cast = ObjectControl::PlayCastSkill(skillType);
    // Back in Idle_Fight, the next OnUpdate finds the ball on the ground and not yet exploded, and
    // calls Explode again.
    if (!cast) PlayIdle();
    return cast;
  }

  bool PlayDying() override {
    if (Is(status::Dying)) return true;
    // The status is set first, so a second request returns above and the ball isn't marked as
    // dying twice. With an animation, OnAnimationComplete switches the ball off; without one it
    // goes at once.
    CurrentStatus = status::Dying;
    fight_manager::ins->MarkActorDying(actor, actor);
    if (HasAnimation(status::Dying.name)) return Enter({status::Dying, kOnce});
    Deactivate();
    return true;
  }

 private:
  using Self = fight_actorcomp_control_inanimate_object_s3_gravityBall;
  using GravityBall = fight_actor_inanimate_s3_gravityBall;

  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::Awake}, {status::Idle_Fight}, {status::CastSkill}, {status::Dying}};
    return rows;
  }

  void OnAnimationComplete(const std::string& anim_name) override {
    if (Is(status::Awake) && anim_name == status::Awake.name) {
      physics->SetGravityModifier(0.5f);
      if (!actor->IsInvalid()) PlayStatus(status::Idle_Fight);
    } else if (Is(status::Dying) && anim_name == status::Dying.name) {
      actor->animation_helper()->ClearAllTracks();
      Deactivate();
    }
  }

  // The ticks of its pull are skills, too.
  void OnSkillCastFinishOrCancelled(fight_skill* skill) {
    // A tick that ends while the pull goes on is not the current timeline skill, and must not end
    // the pull.
    if (skill != actor->skill->currentTimelineSkill()) return;
    PlayStatus(skill->skillName() == "object_s3_gravityBall_auto_001" ? status::Dying : status::Idle_Fight);
  }

  void Explode() {
    // A finished timer makes the stretch 0, so the ball explodes in its plain shape even in the
    // middle of a bounce.
    bounceTimer = KervoTimer(0);
    UpdateBounceScaleAnim(0);
    ball->GetNode().SetWorldPosition(Ground(X(ball)));
    physics->SetVelocityX(0, false);
    physics->SetVelocityY(0, false);
    PlayStatus(status::CastSkill, SkillType::Auto);
  }

  float Direction() const { return ball->actor_variables.Get(GravityBall::KEY_FLOAT_MOVEDIR); }
  static float EdgeAhead(float direction) { return direction > 0 ? PlayArea().XMax() : PlayArea().x; }

  void TryBounce() {
    // A rising ball may still touch the hero it has just left, and would start a new bounce in
    // each such frame.
    if (physics->currentVelocityY() > 0 || !IsOnAHero()) return;
    const float direction = Direction(), time = ball->bounceTime(), x = X(ball);
    bounceTimer.Restart();
    lastBounceInfo = {x, x + direction * ball->bounceDistance()};
    physics->MoveParabolas(Position(), {lastBounceInfo.bounceTo, Position().y}, time, false);
    Sfx(bounceSfx);

    // An aim beyond the edge is mirrored back into the field, as the turn will do it. Flying right
    // from 6 by 4 with the edge at 8, the aim is 10, so beyond is 2 and the warning appears at 6.
    const float edge = EdgeAhead(direction), beyond = (lastBounceInfo.bounceTo - edge) * direction;
    WarnOfLanding(beyond >= 0 ? edge - beyond * direction : lastBounceInfo.bounceTo, time);
  }

  bool IsOnAHero() const {
    for (const auto* hero : MainHeroesAlive()) {
      if (HurtShape(hero).CheckCollision(&HurtShape(ball), true)) return true;
    }
    return false;
  }

  // It comes back by as much as its aim lay beyond the edge, as fast as it was.
  void TryTurnAtEdge() {
    constexpr float kAtEdge = 0.01f;
    const float direction = Direction(), edge = EdgeAhead(direction), distance = ball->bounceDistance();
    if (std::abs(X(ball) - edge) > kAtEdge) return;
    // With the edge at 8 and the aim at 10, back is -2. For a distance of 4 that takes half the
    // bounce time, so the speed stays the same. A distance of 0 gives a time of 0 in place of a
    // division by zero.
    const float back = edge - lastBounceInfo.bounceTo;
    const float time = distance > 0 ? ball->bounceTime() * std::abs(back / distance) : 0;
    physics->SetVelocityXByDistanceConstant(back, time, false, true);
    // The turned direction makes the other edge the one ahead, so the ball doesn't turn here again
    // in the next frame.
    ball->actor_variables.Set(GravityBall::KEY_FLOAT_MOVEDIR, -direction);
  }

  void WarnOfLanding(float x, float seconds) {
    Fight_WarnSpawnerHelper::ObtainWarnMinionPrefab(gravityBallWarnPrefab, actor, Ground(x), seconds, true, true);
  }

  void UpdateBounceScaleAnim(float deltaTime) {
    Node& skin = *actor->skinManager()->skin_parent;
    // A curve value of 1 with the default amount of 0.2 widens the skin to 1.2. The timer counts
    // last, so a bounce just begun is drawn from the start of the curve.
    const float stretch =
        bounceTimer.Finished() ? 0 : bounceAnimationCurve.Evaluate(bounceTimer.count_percentage()) * bounceAmount;
    if (skin.LocalScale().x != 1 + stretch) skin.SetLocalScale({1 + stretch, 1, 1});
    bounceTimer.Count(deltaTime);
  }

  const Template* gravityBallWarnPrefab = nullptr;
  engine::Curve bounceAnimationCurve;
  const engine::SoundClip* bounceSfx = nullptr;
  float bounceAmount = 0.2f;

  Ref<GravityBall> ball;
  Ref<fight_actorComp_physics_newton> physics;
  KervoTimer bounceTimer;
  BounceInfo lastBounceInfo;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_gravityBall);
