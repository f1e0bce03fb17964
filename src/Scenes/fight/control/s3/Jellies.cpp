#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

// A jelly that lies on the floor, and faces as whoever has left it there.
class JellyObject : public fight_actor_inanimate_character_object {
 public:
  static void Describe(Class<JellyObject>& c);

  void Initialize(const Value& value) override;
};

class fight_actor_inanimate_s3_jellyBear : public JellyObject {
 public:
  static void Describe(Class<fight_actor_inanimate_s3_jellyBear>& c);

  float recoveryDelay() const { return recoveryDelayField.GetValue(this); }

 private:
  RankInfoField recoveryDelayField;
};

class fight_actor_inanimate_s3_jellyBomb : public JellyObject {
 public:
  static void Describe(Class<fight_actor_inanimate_s3_jellyBomb>& c);

  float chargeTime() const { return chargeTimeField.GetValue(this); }
  float detectArea() const { return detectAreaField.GetValue(this); }

 private:
  RankInfoField chargeTimeField, detectAreaField;
};

DESCRIBE(JellyObject, fight_actor_inanimate_character_object);
DESCRIBE(fight_actor_inanimate_s3_jellyBear, JellyObject, recoveryDelayField);
DESCRIBE(fight_actor_inanimate_s3_jellyBomb, JellyObject, chargeTimeField, detectAreaField);

void JellyObject::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  if (spawner()) SetDirection(spawner()->direction_x());
}

namespace jelly_status {
constexpr Status Idle_Boom{"Idle_Boom"}, Recovery{"Recovery"}, Charging{"Charging"};
}

// Bursts whenever somebody is near enough, and then pulls itself together.
class fight_actorcomp_control_inanimate_object_s3_jellyBear : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  fight_actorcomp_control_inanimate_object_s3_jellyBear() : ObjectControl({.guard = true, .commit = true}) {}

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    exploded = countRecoveryDelay = false;
    recoveryTimer = KervoTimer(dynamic_cast<fight_actor_inanimate_s3_jellyBear&>(*actor).recoveryDelay());
    Listen(actor->skill->A_OnSkillFinished, [this](const fight_skill* finished) {
      if (!finished->isDefaultAttack()) return;
      countRecoveryDelay = true;
      recoveryTimer.Restart();
    });
    Listen(actor->skill->A_OnSkillCancelled, [this] {
      exploded = false;
      PlayStatus(status::Idle_Fight);
    });
  }

  void OnEnabled() override { PlayStatus(status::Idle_Fight); }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (!Playing()) return;
    if (countRecoveryDelay) {
      countRecoveryDelay = !recoveryTimer.Finished();
      PlayStatus(countRecoveryDelay ? jelly_status::Idle_Boom : jelly_status::Recovery);
      return recoveryTimer.Count(deltaTime);
    }
    if (exploded || actor->skill->isSkillAnimationPlaying()) return;
    const bool canBurst = actor->skill->CanCastSkill(SkillType::Default, nullptr);
    if (!canBurst || !PlayStatus(status::CastSkill, SkillType::Default)) PlayStatus(status::Idle_Fight);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == status::Dead ? PlayDead() : ObjectControl::PlayStatus(action, actionParams);
  }

  bool PlayCastSkill(SkillType skillType) override {
    const bool isCasting = ObjectControl::PlayCastSkill(skillType);
    exploded |= isCasting;
    return isCasting;
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    using namespace jelly_status;
    static constexpr Row rows[] = {{CastSkill}, {Idle_Fight}, {Idle_Boom}, {Recovery, kOnce, Idle_Fight}, {Dead}};
    return rows;
  }

  void OnAnimationComplete(const std::string& anim_name) override {
    if (Is(jelly_status::Recovery) && anim_name == jelly_status::Recovery.name) exploded = false;
    ObjectControl::OnAnimationComplete(anim_name);
  }

  bool exploded = false;  // until it is whole again
  bool countRecoveryDelay = false;
  KervoTimer recoveryTimer;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_jellyBear);

// Swells for as long as somebody stands beside it.
class fight_actorcomp_control_inanimate_object_s3_jellyBomb : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  fight_actorcomp_control_inanimate_object_s3_jellyBomb() : ObjectControl({.guard = true, .commit = true}) {}

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    const auto& jelly = dynamic_cast<const fight_actor_inanimate_s3_jellyBomb&>(*actor);
    chargeTime = jelly.chargeTime();
    detectArea = jelly.detectArea();
    readySeconds = actor->animation_helper()->GetAnimationDuration(kReady);
    chargedTimeCounter = 0;
    const auto startOver = [this] { PlayStatus(jelly_status::Charging); };
    Listen(actor->skill->A_OnSkillFinished, startOver);
    Listen(actor->skill->A_OnSkillCancelled, startOver);
  }

  void OnEnabled() override { PlayStatus(jelly_status::Charging); }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (!Playing()) return;
    if (chargedTimeCounter >= chargeTime) {
      chargedTimeCounter = 0;
      PlayStatus(status::CastSkill, SkillType::Auto);
    } else if (!actor->skill->isSkillAnimationPlaying()) {
      PlayStatus(jelly_status::Charging);
    }
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == jelly_status::Charging ? PlayCharging() : ObjectControl::PlayStatus(action, actionParams);
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::CastSkill}};
    return rows;
  }

  // "ready" stands still: its pose is as far along as the charge.
  bool PlayCharging() {
    KervoAnimationHelper& figure = *actor->animation_helper();
    CurrentStatus = jelly_status::Charging;
    if (!figure.IsPlayingAnimation(kReady)) figure.SetAnimation(kReady, {.speed = 0});

    const bool isSomebodyNear =
        !fight_manager::ins->actorSearcher->Find_InsideRange_Heroes(GetNode(), detectArea, HeroLayer::Main).empty();
    chargedTimeCounter = std::clamp(chargedTimeCounter + (isSomebodyNear ? Step() : -Step()), 0.0f, chargeTime);
    const float charge = chargeTime > 0 ? chargedTimeCounter / chargeTime : 0;
    if (engine::TrackEntry* ready = figure.skeletonHelper()->skeletonAnimation->tracks.Current(0)) {
      ready->time = charge * readySeconds;
    }
    figure.OnUpdate(0);
    return true;
  }

  static constexpr std::string_view kReady = "ready";

  float chargeTime = 0, detectArea = 0, readySeconds = 0;
  float chargedTimeCounter = 0;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_jellyBomb);
