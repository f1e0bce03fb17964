// Those whom the Three Sauces call: the golem, with its control and its bar, and the fire bomb.

#include "Scenes/fight/actors/s2/Sauces.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

using StoneGolem = fight_actor_animate_character_monster_s2_bossStoneGolem;

DESCRIBE(fight_actor_animate_character_monster_s2_bossStoneGolem, fight_actor_animate_character_monster,
         awakeStompDelay);

// Holds only while the golem is in Awake and has not stomped yet, so the skill cannot be chosen
// again once it stands and fights.
CAST_CONDITION(OfCaster<StoneGolem>([](auto& golem) {
                 return golem.control->Is(status::Awake) && !golem.awakeStompPlayed;
               }),
               "monster_s2_bossStoneGolem_auto_000");

void StoneGolem::Initialize(const Value& value) {
  // kWarnSeconds is fixed here, while awakeStompDelay is a described field that starts at the same
  // 2. Change one and the other has to follow, or the warning and the stomp no longer fit
  // together.
  constexpr float kStompWidth = 3, kWarnSeconds = 2;
  fight_actor_animate_character_monster::Initialize(value);
  awakeStompPlayed = false;
  currentProtectionAmount = PROTECTION_AMOUNT;
  // Both start equal, so Update_Playing leaves the material alone until DecreaseProtection moves
  // the target.
  dissolveAmount = lazyDissolveAmount = 0;
  // It is moved inside if it comes up too near a wall.
  Fight_WarnSpawnerHelper::ObtainWarnArea(this, conduct::ReachableX(*this, Position().x), Position().y, kStompWidth,
                                          kWarnSeconds, false, true);
}

bool StoneGolem::IsInvalid() const {
  // DecreaseProtection asks this too, so the crust does not melt while the golem rises. The test
  // of control lets the question be put before there is one.
  return (control && control->Is(status::Awake)) || fight_actor_animate_character_monster::IsInvalid();
}

HitResult StoneGolem::OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                            const HitOption& hitInfo) {
  // The base takes the hit only once the crust is down to 0. Until then a 0 is drawn, and the
  // result carries nothing but the raw damage, taken from the parent action or, without a
  // subaction, from hitInfo.
  if (currentProtectionAmount <= 0) {
    return fight_actor_animate_character_monster::OnHit(subaction_from, damageCauser, hitInfo);
  }
  DrawDamageText(0, InfoType::Damage_Monster_Big, false, false);
  return {.rawDamage = subaction_from ? subaction_from->parent_action->raw_damage() : hitInfo.raw_damage};
}

void StoneGolem::DecreaseProtection() {
  if (IsInvalid()) return;
  // Stops at 0, which keeps the percentage between 0 and 1. Three calls take the crust from 3 to
  // 2, 1 and 0, and the dissolve target goes to 1/3, 2/3 and 1.
  currentProtectionAmount = std::max(currentProtectionAmount - PROTECTION_DECREASE_PER_TICK, 0.0f);
  SetDissolveAmount(1 - currentProtectionPercentage());
}

void StoneGolem::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  // Easing alone would only creep nearer to the target. Within 0.0001 the value snaps to it, and
  // the material is no longer written in each update.
  if (std::abs(lazyDissolveAmount - dissolveAmount) < 1e-4f) {
    lazyDissolveAmount = dissolveAmount;
    return;
  }
  // Closes a share of the remaining gap: with a Step() of 0.02 the share is 0.04, so a gap of 0.5
  // shrinks to 0.48.
  lazyDissolveAmount = Lerp(lazyDissolveAmount, dissolveAmount, 2 * Step());
  animation_helper()->skeletonHelper()->SetMaterialProperty("_DissolveThreashold", lazyDissolveAmount);
}

// It stomps once as it rises, and shows its bar only when it stands.
class fight_actorcomp_control_animate_s2_stoneGolem : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT, awakeAnimation);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_animate_BT::Initialize(actor);
    actor_stoneGolem = dynamic_cast<StoneGolem*>(actor);
    awakeTimeCount = 0;
  }

  bool PlayAwake() override {
    conduct::HideHealthbar(*actor);
    return HasAnimation(awakeAnimation) && Enter({status::Awake, kOnce, {}, awakeAnimation});
  }

  void OnAwakeAnimationDone(std::string_view anim_name) override {
    // The end of any other animation must neither show the bar nor push the golem into Idle_Fight.
    if (anim_name != awakeAnimation) return;
    conduct::ShowHealthbar(*actor);
    if (fight_actor::IsAlive(actor)) PlayStatus(status::Idle_Fight);
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_animate_BT::OnUpdate(deltaTime);
    // Time counts only in Awake. If that state ends before awakeStompDelay is reached, the stomp
    // is not cast.
    if (!Playing() || !Is(status::Awake)) return;
    awakeTimeCount += Step();
    if (awakeTimeCount < actor_stoneGolem->awakeStompDelay || actor_stoneGolem->awakeStompPlayed) return;
    // Marked before the cast, so the next update already returns above and the skill is cast once,
    // whatever comes of it.
    actor_stoneGolem->OnAwakeStompPlayed();
    actor->skill->CastRuntimeSkill(actor->skill->GetSkill("monster_s2_bossStoneGolem_auto_000"), actor_stoneGolem);
  }

 private:
  std::string awakeAnimation = "Awake";  // has to outlast the stomp's delay
  Ref<StoneGolem> actor_stoneGolem;
  float awakeTimeCount = 0;
};
REGISTER_CLASS(fight_actorcomp_control_animate_s2_stoneGolem);

// What is left of the crust lies over the health.
class fight_healthbar_monster_s2_bossStoneGolem : public fight_healthbar {
 public:
  FIELDS(fight_healthbar, protectionbar);

  void Initialize(fight_actor_animate* parent) override {
    // Stays null if the parent is another kind of actor; ManualUpdate then lays the strip with a
    // length of 0.
    actor_golem = dynamic_cast<StoneGolem*>(parent);
    fight_healthbar::Initialize(parent);
  }

  void ManualUpdate() override {
    fight_healthbar::ManualUpdate();
    LayStrip(*protectionbar, 0, actor_golem ? actor_golem->currentProtectionPercentage() : 0);
  }

 private:
  Ref<Node> protectionbar;
  Ref<StoneGolem> actor_golem;
};
REGISTER_CLASS(fight_healthbar_monster_s2_bossStoneGolem);

// Behaves as a PhysicsBomb in everything; it adds only a registered type of its own.
class fight_actor_animate_character_monster_s2_firebomb : public PhysicsBomb {
 public:
  FIELDS(PhysicsBomb);
};
REGISTER_CLASS(fight_actor_animate_character_monster_s2_firebomb);
