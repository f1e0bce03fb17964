// What the Full Dishwasher lets loose: bubbles, the wash, and the fire with its burning floor.

#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/fight/actors/s3/Washer.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Drifts, lies on the floor, and goes off under the first hero that it touches.
class fight_actorcomp_control_inanimate_object_s3_004bubble : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    // Set directly, because PlayStatus() below turns down everything but Dying.
    CurrentStatus = status::Idle_Fight;
  }

  void OnEnabled() override { Loop("Loop"); }

  bool PlayStatus(Status action, StatusArgument = {}) override {
    if (action != status::Dying) return false;
    // A repeated request while it is dying returns true without starting the animation again.
    // Otherwise the ground decides: Dying if it lies there, Impact2 if it is still in the air.
    // OnAnimationComplete() waits for either name.
    return Is(action) || Enter({action, kOnce, {}, actor->physics->Grounded() ? "Dying" : "Impact2"});
  }

  void OnUpdate(float deltaTime) override {
    ObjectControl::OnUpdate(deltaTime);
    if (!Playing() || Is(status::Dying)) return;
    KervoAnimationHelper& figure = *actor->animation_helper();
    // Loop is the animation of the flight, so this holds when it has just landed. Impact then
    // takes its place, which keeps the branch from running again in the next frame, and Idle is
    // queued behind it.
    if (actor->physics->Grounded() && figure.IsPlayingAnimation("Loop")) {
      PlayOnce("Impact");
      figure.AddAnimation("Idle", {.loop = true});
    }
    // Tested in the air as well as on the floor, so a hero can set it off before it has landed.
    if (TouchesHero()) Burst();
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::Dying, kOnce}};
    return rows;
  }

  void OnAnimationComplete(const std::string& anim_name) override {
    if (Is(status::Dying) && (anim_name == "Dying" || anim_name == "Impact2")) Deactivate();
  }

  bool TouchesHero() const {
    const Actors heroes = fight_manager::ins->actors->GetAllHeroesAlive();
    return std::ranges::any_of(
        heroes, [this](const auto* hero) { return HurtShape(hero).CheckCollision(&HurtShape(actor), true); });
  }

  // It is stopped and held in place first, so that the skill goes off where the hero was touched.
  // Dying comes last; from then on OnUpdate() returns early, and one bubble casts only once.
  void Burst() {
    actor->physics->SetVelocityX(0, false);
    actor->physics->SetVelocityY(0, false);
    actor->physics->BlockMove(true, true);
    actor->skill->CastSkill(SkillType::Default, nullptr);
    PlayStatus(status::Dying);
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_004bubble);

// Rolls from the left edge to the right one, and takes along whoever stands in front of it.
class fight_actorcomp_control_inanimate_object_s3_004wash : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  // Entered directly, since PlayStatus() refuses every status here.
  void OnEnabled() override { Enter({status::Awake, kOnce}); }

  bool PlayStatus(Status action, StatusArgument = {}) override {
    LogError(GetNode().Name(), " rolls by itself and cannot play the status ", action.name);
    return false;
  }

  void OnFightFinished(bool) override { Ebb(); }

  void LateFrame() override {
    // Frames in which no time passes are left out, because PushHeroes() hands Step() on as the
    // time in which a distance is to be covered.
    if (Playing() && Step() > 0 && Is(Roll)) RollOn();
  }

 private:
  static constexpr Status Roll{"Roll"};

  Rows Statuses() const override { return {}; }

  void OnAnimationComplete(const std::string& anim_name) override {
    if (Is(status::Awake) && anim_name == "Awake") {
      moveDir = actor->direction_x();  // it was turned only after it had appeared
      Enter({Roll});
    } else if (Is(status::Dying) && anim_name == "Dying") {
      Deactivate();
    }
  }

  void RollOn() {
    actor->physics->SetVelocityX(actor->moveSpeed() * moveDir, false);
    PushHeroes();
    // Only the right edge is tested, and it counts as reached from 0.1 before it.
    if (Position().x >= PlayArea().XMax() - 0.1f) Ebb();
  }

  void Ebb() {
    // The end of the fight and the right edge can both ask for this; the second request does
    // nothing. Once it is Dying, LateFrame() no longer rolls or pushes.
    if (!Is(status::Dying)) Enter({status::Dying, kOnce});
  }

  // Pushes by distance, not by a fixed speed. With the position and the body's centre at x = 10
  // and a width of 4, pin is 12 and the front half reaches from 10 to 12. A hero whose left side
  // is at 11.5 gets a way of 0.5, enough to bring that side to 12 within this step. One whose left
  // side is at 12 or beyond has no way to go and is left alone.
  void PushHeroes() const {
    const CollisionInfo& body = HurtShape(actor);
    const float pin = Position().x + body.Width() / 2;
    const Rect frontHalf{body.Center().x, fight_manager::ins->ground_y(), body.Width() / 2, PlayArea().height};
    for (auto* hero : MainHeroes()) {
      const CollisionInfo& pushed = HurtShape(hero);
      const float way = pin - pushed.Left();
      if (way > 0 && pushed.CheckCollision(frontHalf)) hero->physics->SetVelocityXByDistance(way, Step(), true);
    }
  }

  float moveDir = 1;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_004wash);

// Its one skill carries it across the floor; when that is over, it goes out.
class fight_actorcomp_control_inanimate_object_s3_004fire : public ObjectControl {
 public:
  FIELDS(ObjectControl);

  fight_actorcomp_control_inanimate_object_s3_004fire() : ObjectControl({.guard = true, .commit = true}) {}

  void Initialize(fight_actor* actor) override {
    ObjectControl::Initialize(actor);
    // Bound to both the finish and the cancelling of the skill, so an interrupted fire goes out
    // too. Other skills of the actor are ignored by the name check.
    const auto dieWithIt = [this](const fight_skill* skill) {
      if (skill->skillName() == "object_s3_004fire_default_000") PlayDying();
    };
    Listen(actor->skill->A_OnSkillFinished, dieWithIt);
    Listen(actor->skill->A_OnSkillCancelled, dieWithIt);
  }

  void OnEnabled() override { PlayStatus(status::Awake); }
  void OnFightFinished(bool) override { PlayDying(); }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    // Dying is routed to the override below, so that a request by status also reports the death
    // through OnActorDying().
    return action == status::Dying ? PlayDying() : ObjectControl::PlayStatus(action, actionParams);
  }

  bool PlayDying() override {
    // The end of the skill, the end of the fight and a status request can all lead here. This
    // check lets OnActorDying() be called for the first of them only.
    if (Is(status::Dying)) return true;
    actor->OnActorDying(actor);
    return Enter({status::Dying, kOnce});
  }

 private:
  Rows Statuses() const override {
    static constexpr Row rows[] = {{status::Awake, kOnce}, {status::CastSkill}, {status::Idle_Fight}, {status::Dying}};
    return rows;
  }

  void OnAnimationComplete(const std::string& anim_name) override {
    if (Is(status::Awake) && anim_name == "Awake") {
      // If the cast is refused, no skill will end and bring on its death, so it starts dying at
      // once.
      if (!PlayStatus(status::CastSkill, SkillType::Default)) PlayDying();
    } else if (Is(status::Dying) && anim_name == "Dying") {
      actor->animation_helper()->ClearAllTracks();
      Deactivate();
    }
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_004fire);

// Burns from where the fire set out to where it is. After a while that end follows the fire, and when it has caught up
// the floor is out.
class fight_actorcomp_control_inanimate_object_s3_004firefloor : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, shirinkDelay, shirinkSpeed);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    shirinkDelayTimer = KervoTimer(shirinkDelay);
    fireStartedFrom = Position().x;
    skinSizeSetter = actor->skinObj()->Get<FxSizeSetter>();
    // It has no width until the first Cover() in OnUpdate().
    if (skinSizeSetter) skinSizeSetter->SetWidth(0);
  }

  // The last flames may burn down.
  void OnFightFinished(bool) override {
    if (auto* flames = actor->skinObj()->Get<FxElement>()) flames->Stop();
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_skill::OnUpdate(deltaTime);
    // Without the fire's position there is no left end to measure from, so the delay does not run
    // yet either.
    if (!Playing() || !actor->actor_variables.ContainsKey(SpawnerCurrentX)) return;
    // The right end rests for the delay and then moves left. With the defaults, a floor from 2 to
    // 11 whose fire has stopped at 2 lasts about 5 + 9 / 3 = 8 seconds.
    if (shirinkDelayTimer.Finished()) {
      fireStartedFrom -= shirinkSpeed * deltaTime;
    } else {
      shirinkDelayTimer.Count(deltaTime);
    }

    const float fireX = actor->actor_variables.Get(SpawnerCurrentX);
    // Meeting counts as caught up. Leaving here also means that Cover() gets a right end that lies
    // beyond the left one, and so a width above zero.
    if (fireStartedFrom <= fireX) {
      actor->OnActorDying(actor);
      return GetNode().SetActive(false);
    }
    Cover(fireX, fireStartedFrom);
    // Asked in each frame, so the skill is cast again as soon as it is allowed.
    if (actor->skill->CanCastSkill(SkillType::Default, nullptr)) actor->skill->CastSkill(SkillType::Default, nullptr);
  }

 private:
  // Keeps the node, the collision band and the effect in step. For 2 and 8 the node goes to the
  // ground at x = 5, and band and effect become 6 wide. The band keeps its height, and a collider
  // that is not a rectangle keeps its size.
  void Cover(float left, float right) const {
    GetNode().SetWorldPosition(Ground((left + right) / 2));
    if (auto* band = dynamic_cast<RectCollisionInfo*>(actor->colliderholder->hurtCollision())) {
      band->SetSize({right - left, band->size.y});
    }
    if (skinSizeSetter) skinSizeSetter->SetWidth(right - left);
  }

  float shirinkDelay = 5, shirinkSpeed = 3;

  KervoTimer shirinkDelayTimer;
  float fireStartedFrom = 0;
  Ref<FxSizeSetter> skinSizeSetter;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_004firefloor);
