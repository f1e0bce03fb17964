// Three Scoops throws a cone, a mint scoop that freezes, and a strawberry scoop for everybody.

#include <glm/gtc/quaternion.hpp>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/FanLauncher.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

// Holds one hero frozen until it melts or is broken.
class fight_actor_animate_character_monster_weapon_iceberg : public fight_actor_animate_character_monster {
 public:
  // What the mint scoop tells each iceberg: which hero to hold, and how long the ice lasts if
  // nobody breaks it.
  struct IcebergInitData : InitializeData {
    IcebergInitData(fight_actor* spawner, fight_actor_animate_character_hero* target_hero, float aliveTime)
        : InitializeData(spawner), target_hero(target_hero), aliveTime(aliveTime) {}

    Use<fight_actor_animate_character_hero> target_hero;
    float aliveTime;
  };

  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    // Long enough that the freeze does not run out by itself; the iceberg's own death takes it
    // off.
    constexpr float kUntilItMelts = 10000000;
    fight_actor_animate_character_monster::Initialize(value);
    // Sharing ownership keeps the record alive as long as the iceberg needs it. The result is null
    // when the init data is of another type.
    initData = std::dynamic_pointer_cast<const IcebergInitData>(init_data);
    aliveTimeCount = 0;
    // -1 stands for "no freeze was put on", and OnActorDying then has nothing to take off.
    statusEffectID = -1;
    if (auto* hero = target_hero(); !IsGone(hero)) {
      const auto freeze = StatusEffectDataFactory::CreateRuntime(StatusEffectType::Freeze,
                                                                 StatusEffectAccumulateType::Duplicate, kUntilItMelts);
      statusEffectID = hero->AddStatusEffect(this, spawner(), StatusEffectType::Freeze, freeze, true);
    }
    MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
  }

  void OnActorDying(fight_actor* death_instigator) override {
    fight_actor_animate_character_monster::OnActorDying(death_instigator);
    control->PlayStatus(status::Dying);
    // Removed by its id, so that just the freeze of this iceberg goes. The hero may have gone
    // before the ice did, hence the second test.
    if (statusEffectID != -1 && !IsGone(target_hero())) target_hero()->RemoveStatusEffect(statusEffectID, false);
  }

  void OnTaunted(fight_actor_animate*) override {}

 private:
  // Null without a record or when the hero no longer exists, so callers pass the result through
  // IsGone before they use it.
  fight_actor_animate_character_hero* target_hero() const {
    if (!initData) LogError("Iceberg InitData NULL!");
    return initData ? initData->target_hero.Get() : nullptr;
  }

  void Update_Playing() override {
    fight_actor_animate_character_monster::Update_Playing();
    // The base update above may already have led to death, and Suicide must not be called again on
    // a dying iceberg.
    if (control->Is(status::Dying) || control->Is(status::Dead)) return;
    // A cure or a protection may have freed the hero, and nobody should hack at empty ice.
    if (!IsGone(target_hero()) && target_hero()->isFreezed()) {
      // Time counts only while the hero is there and frozen. With an aliveTime of 4 the method
      // returns here until the count reaches 4, then falls through to Suicide, as it does at once
      // when the hero is gone or free. A hero can only come from initData, so initData is not null
      // here.
      aliveTimeCount += Step();
      if (aliveTimeCount < initData->aliveTime) return;
    }
    Suicide();
  }

  std::shared_ptr<const IcebergInitData> initData;
  float aliveTimeCount = 0;
  int statusEffectID = -1;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_iceberg);

// The cone points where it flies.
class fight_actorcomp_control_skill_monster_weapon_003_default_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile_launchandwait {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile_launchandwait);

 private:
  void Move(Vec2 amount) override {
    fight_actorcomp_control_skill_shared_projectile_launchandwait::Move(amount);
    // The skin hangs below the node that mirrors it.
    const float angle = std::atan2(amount.y, amount.x * actor->direction_x());
    // The angle is taken as if the actor faced 1, since the mirroring turns it over afterwards.
    // Facing -1 and moving by (-1, 1), x becomes 1 and the angle 45 degrees, which the mirror
    // shows as up and to the left.
    actor->skinManager()->skin_parent->SetLocalRotation(glm::angleAxis(angle, Vec3(0, 0, 1)));
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_003_default_000_projectile);

// The mint scoop swells as it flies, and freezes all who stand near whom it strikes.
class fight_actorcomp_control_skill_monster_weapon_003_auto_000_projectile
    : public fight_actorcomp_control_skill_shared_projectile_launchandwait {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile_launchandwait, areaField, durationField, icebergPrefab,
         scaleUpTime);

  void OnEnabled() override { StartRoutine(Swell(*actor->skinObj())); }
  // The projectile may be disabled while it still swells, so full size is put back here for its
  // next use.
  void OnDisabled() override {
    if (Node* skin = actor->skinObj()) skin->SetLocalScale(Vec3(1));
  }

 private:
  Routine Swell(Node& skin) {
    // Fast at first and slow at the end: at way 0.5 the scale is already 0.75, and at 1 it is 1.
    co_await Over(scaleUpTime, [&](float way) { skin.SetLocalScale(Vec3(way * (2 - way))); });
    skin.SetLocalScale(Vec3(1));
  }

  void OnAfterCollideActor(fight_actor_animate* collidedActor) override {
    using Record = fight_actor_animate_character_monster_weapon_iceberg::IcebergInitData;
    // If the struck hero is gone by now or the fight is over, nobody nearby is hit or frozen
    // either.
    if (IsGone(collidedActor) || FightIsDone()) return;
    // The column is centred on the scoop itself, not on the hero it struck.
    for (auto* hero : HeroesIn(Column(HurtCenter(actor).x, Stat(areaField)), HeroLayer::All)) {
      // The struck hero is left out of this extra hit, but still gets an iceberg like the others.
      if (hero != collidedActor) Hit(hero, {.effect = playHitPublicFX});
      const auto record = std::make_shared<Record>(caster(), hero->AsHero(), Stat(durationField));
      // One iceberg for each hero, placed where that hero stands. The caster is named as spawner,
      // and the iceberg passes it on when it adds the freeze.
      fight_manager::ins->actors->SpawnMonster(icebergPrefab, caster(), hero->Position(), MonsterLayer::Minion_Small,
                                               record, false);
    }
  }

  SkillStatField areaField, durationField;
  const Template* icebergPrefab = nullptr;
  float scaleUpTime = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_003_auto_000_projectile);

class fight_actorcomp_control_skill_monster_weapon_003_auto_001_projectilelauncher : public FanLauncher {
 public:
  FIELDS(FanLauncher);

 private:
  std::string_view uniqueSkillName() const override { return "monster_weapon_003_auto_001_spawnprojectile"; }
  Vec2 FanCenter() const override {
    // The cones start from the tip of the ice cream; a figure without that bone throws from its
    // hurt centre instead.
    const Node* tip = caster()->GetBoneObject("IcecreamTip");
    return tip ? Vec2(tip->WorldPosition()) : HurtCenter(caster());
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_003_auto_001_projectilelauncher);

// The strawberry scoop jumps to where its hero stood, bursts there and melts into a puddle.
class fight_actorcomp_control_skill_monster_weapon_003_auto_001_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, groundedAfter, eodSkillName, echoOfDeathPrefab,
         eodDamageEffectivenessField, eodAreaField, eodDurationField, explodeArea, warnEODAreaDuration);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    // Only x is taken from the target. The height comes from the play area, so a target in the air
    // still gives a spot on the ground.
    const Vec2 spot{flight.target_point.x, PlayArea().y};
    // The puddle is a skill of its own, so its area, damage and duration are read from the numbers
    // under its own name, at the caster's rank.
    const SkillStat echo = SkillStat::Get_SkillStat("monster_weapon_003", eodSkillName, caster()->rank(), 0);
    eodDurationTimer = KervoTimer(eodDurationField.GetValue(echo));
    // Back to the flying state, since OnUpdate and OnCollidePoint both go by this flag.
    isCollidedPoint = false;
    // Built at launch but cast only on landing, so the puddle's damage is settled by the caster's
    // rank at the throw. Its place is absolute and does not depend on where the projectile ends
    // up.
    eodSkill = Build({.name = eodSkillName,
                      .damage = eodDamageEffectivenessField.GetValue(echo),
                      .point = spot,
                      .credit = SkillRecipe::ForSelf},
                     SpawnObject{echoOfDeathPrefab, {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = spot}});
    // The warning is as wide as the puddle, not as the burst, whose width is explodeArea.
    Warn(Column(spot.x, eodAreaField.GetValue(echo)), warnEODAreaDuration, Tie::Self);
    actor->animation_helper()->SetAnimation("Fly", {.then = "Idle"});
    // The listener hears of other animations too, such as the end of "Fly", and only the end of
    // "Dying" may finish the projectile.
    OnAnimationEnd(*actor, [this](const std::string& name) {
      if (name == "Dying") End();
    });
    LobIn(spot, groundedAfter);
  }

  // Until the landing the base class drives the flight. Afterwards it is bypassed, and only the
  // puddle's clock and figure go on.
  void OnUpdate(float deltaTime) override {
    if (!isCollidedPoint) return fight_actorcomp_control_skill_shared_projectile::OnUpdate(deltaTime);
    KervoAnimationHelper& figure = *actor->animation_helper();
    // Without the second test "Dying" would be started anew on each update, would not reach its
    // end, and End would not be called.
    if (eodDurationTimer.Finished() && !figure.IsPlayingAnimation("Dying")) figure.SetAnimation("Dying");
    eodDurationTimer.Count(deltaTime);
  }

 private:
  void ProjectileUpdate(float) override { MoveProjectile(Fly(false)); }

  // The ground is all that is tested here, so the scoop passes over heroes on its way.
  bool CollisionCheck() override {
    if (!IsOnTheGround()) return false;
    OnCollidePoint({HurtCenter(actor).x, PlayArea().y, Position().z});
    return true;
  }

  void OnCollidePoint(Vec3 collidedPoint) override {
    // Lets the landing through once; a second call changes nothing, so the burst and the puddle do
    // not come twice.
    if (std::exchange(isCollidedPoint, true)) return;
    Burst(nullptr);
    ApplyPhysicsOnCollidePoint(collidedPoint);
    OnAfterCollidePoint(collidedPoint);
  }

  void OnAfterCollidePoint(Vec3 collidedPoint) override {
    // The burst hits everyone near the landing point at once, while the puddle cast below does its
    // harm through its own skill.
    for (auto* hero : HeroesIn(Column(collidedPoint.x, explodeArea), HeroLayer::All)) Hit(hero, {.byCaster = true});
    actor->skill->CastRuntimeSkill(eodSkill, nullptr);
  }

  float groundedAfter = 1;
  std::string eodSkillName = "monster_weapon_003_auto_001_eod";
  const Template* echoOfDeathPrefab = nullptr;
  SkillStatField eodDamageEffectivenessField, eodAreaField, eodDurationField;
  float explodeArea = 1, warnEODAreaDuration = 2;

  std::shared_ptr<fight_skill> eodSkill;
  bool isCollidedPoint = false;
  KervoTimer eodDurationTimer;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_003_auto_001_projectile);
