// The three sweets that guard the clinic's gates. Toffee Bow keeps away, Lady Lolli carries her shower of candy to the
// party, Sir Gobstopper plants a lollipop that spurs them on, and the doctor has reinforcements sent in for all three.

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "Data/Skills/StatusEffectRuntime.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/Spawning.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"

// Toffee Bow's retreat is three objects: one marks a hero's place, one moves her off, and the arrow finds the mark.
static const ActorVar<Vec3> target_variable_key{"withdrawal_target"};

class fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_targeting : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField);

 private:
  Routine Play() override {
    const fight_actor_animate* target = target_actor_first();
    if (!target) target = RandomHero();
    if (!target) co_return;
    caster()->actor_variables.Set(target_variable_key, target->Position());
    co_await Announce(Column(X(target), Stat(attackAreaField)), 2);
  }

  SkillStatField attackAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_targeting);

// To the edge that is farther from the party, walking backwards.
class fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_backmove : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, moveDurationField);

 private:
  Routine Play() override {
    auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(caster()->physics.Get());
    const Actors heroes = MainHeroes();
    if (!legs || heroes.empty()) co_return;
    float party = 0;
    for (const auto* hero : heroes) party += X(hero) / static_cast<float>(heroes.size());

    const Rect area = PlayArea();
    const float way = (party < area.Center().x ? area.XMax() : area.x) - X(caster());
    caster()->SetDirection(-Side(way));
    legs->SetVelocityXByDistance(way, Stat(moveDurationField), true);
  }

  SkillStatField moveDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_backmove);

class fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_projectile : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField, moveSpeedField, OPTIONAL(explodeSFX), OPTIONAL(explodeFxPrefab));

 private:
  Routine Play() override {
    const Vec3 mark = Ground(caster()->actor_variables.Get(target_variable_key).x);
    const Vec2 direction = Direction(Vec2(mark - Position()));
    const Vec3 velocity(direction * Stat(moveSpeedField), 0);
    AimPicture(direction);
    for (co_await NextFrame(); Position().y > PlayArea().y; co_await NextFrame())
      MoveTo(Position() + velocity * Step());

    Blast(Column(mark.x, Stat(attackAreaField)), explodeFxPrefab, explodeSFX);
  }

  // It is drawn pointing down, below a node that mirrors it when it flies to the left.
  void AimPicture(Vec2 direction) const {
    const float ahead = direction.x * actor->direction_x();
    actor->skinManager()->skin_parent->SetLocalAngle(glm::degrees(std::atan2(ahead, -direction.y)));
  }

  SkillStatField attackAreaField, moveSpeedField;
  const SoundClip* explodeSFX = nullptr;
  const Template* explodeFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss000archer_withdrawal_projectile);

// Lady Lolli brings the weather with her: the warning and the shower go wherever she goes.
class fight_actorcomp_control_skill_monster_s3_boss000mage_candyFall : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, OPTIONAL(sfx), attackAreaField, effectTermField, durationField,
         OPTIONAL(AOEEffectPrefab));

  void OnEnabled() override {
    StartRoutine(Sound());
    Run(Rain());
  }

 private:
  Routine Rain() {
    constexpr float kWarning = 2;
    const float attackArea = Stat(attackAreaField), duration = Stat(durationField), effectTerm = Stat(effectTermField);
    // Until the last drops reach the ground.
    const float lastDrops = std::max(effectTerm, duration - effectTerm);
    const Use<Node> warning = Warn(Column(X(caster()), attackArea), kWarning + lastDrops, Tie::Self);
    if (warning) FollowObject::AttatchAndFollow(*warning, &caster()->GetNode(), false, false);
    for (float waited = 0; waited < kWarning; waited += Step()) {
      co_await NextFrame();
      if (CasterIs(Dead)) co_return;
    }
    if (IsOver()) co_return;

    const Held AOEEffectGO = Fx(AOEEffectPrefab, Ground(X(caster())), {.width = attackArea});
    for (AreaTicks ticks(duration, effectTerm); !ticks.IsOver() && !IsOver(); co_await NextFrame()) {
      AOEEffectGO.MoveTo(Ground(X(caster())));
      const int due = ticks.Count(Step());
      for (int i = 0; i < (effectTerm > 0 ? due : 1); ++i) Strike(attackArea);
    }
  }

  void Strike(float attackArea) {
    const Rect area = Column(X(caster()), attackArea);
    for (auto* hero : MainHeroes()) {
      if (HurtShape(hero).CheckCollision(area)) Hit(hero);
    }
  }

  bool IsOver() const { return CasterIs(Dead | Stunned | Frozen); }

  // Again and again, the first time after one length of the clip.
  Routine Sound() {
    if (!sfx || sfx->Length() <= 0) co_return;
    for (Beat plays(sfx->Length()); !IsOver(); co_await NextFrame()) {
      bool isDue = false;
      for (plays.Count(); plays.Due();) isDue = true;
      if (isDue) Sfx(sfx);
    }
  }

  const SoundClip* sfx = nullptr;
  SkillStatField attackAreaField, effectTermField, durationField;
  const Template* AOEEffectPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss000mage_candyFall);

// At Toffee Bow's feet, who never comes near enough to the others to share theirs.
class fight_actorcomp_control_skill_monster_s3_boss000warrior_totem_spawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, totemPrefab, archerCharacterCode);

 private:
  Routine Play() override {
    fight_manager_actor& actors = *fight_manager::ins->actors;
    Use<fight_actor> target = actors.FindMonsterActor(archerCharacterCode);
    if (!target) target = caster();
    co_await NextFrame();
    if (!IsGone(target)) actors.SpawnObject(totemPrefab, fight_actor::InitializeData(caster()), target->Position());
  }

  const Template* totemPrefab = nullptr;
  std::string archerCharacterCode = "monster_s3_boss000archer";
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss000warrior_totem_spawner);

// Sends a helper in from the right, from the left, and so on, more often once only one of the three sweets is left.
// Whenever one of them falls, all others on the floor grow fiercer.
class fight_actorcomp_control_skill_object_s3_boss000doctor_stagecontrol : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, minionPref, spawnDelayTimeField, spawnDefaultTimeField, spawnDecrementTimePerBossField,
         damageBuffFactorField, attackSpeedBuffFactorField);

 private:
  static constexpr std::array<std::string_view, 3> boss_actors{"monster_s3_boss000warrior", "monster_s3_boss000mage",
                                                               "monster_s3_boss000archer"};

  Routine Play() override {
    EndWhen([doctor = Use<fight_actor>(caster())] { return !doctor; });
    int deadBossCount = 0;
    const auto doctorBuffRuntime = StatusEffectDataFactory::CreateS3Boss000DoctorBuffRuntime(
        StatusEffectAccumulateType::Duplicate, 999999, Stat(damageBuffFactorField), Stat(attackSpeedBuffFactorField));
    Listen(fight_manager::ins->OnActorDying, [&](fight_actor* dying) {
      const auto* character = dynamic_cast<const ICharacterActor*>(dying);
      if (!character) return;
      const std::string& name = character->data_character()->name;
      LogInfo("Actor ", name, " dying!");
      if (std::ranges::find(boss_actors, name) == boss_actors.end()) return;
      LogInfo("세 보스 중 ", name, " 사망!");
      ++deadBossCount;
      for (auto* monster : fight_manager::ins->actors->GetMonstersAliveOfLayer(MonsterLayer::Stage)) {
        monster->AddStatusEffect(dying, dying, doctorBuffRuntime.effType, doctorBuffRuntime, true);
      }
    });

    const auto minionSpawnSkill = BuildMinionSkill();
    bool spawnPointDirection = false;
    const float spawnDefaultTime = Stat(spawnDefaultTimeField), decrement = Stat(spawnDecrementTimePerBossField);
    KervoTimer spawnDelayTimer(Stat(spawnDelayTimeField)), spawnTermTimer(spawnDefaultTime);
    for (;;) {
      co_await NextFrame();
      if (deadBossCount == 0 && !spawnDelayTimer.Finished()) {
        spawnDelayTimer.Count(Step());
      } else if (!spawnTermTimer.Finished()) {
        spawnTermTimer.Count(Step());
      } else {
        SendMinion(*minionSpawnSkill, spawnPointDirection ? PlayArea().x : PlayArea().XMax());
        spawnPointDirection = !spawnPointDirection;
        const float faster = std::min(std::max(spawnDefaultTime - decrement, 1.0f), spawnDefaultTime);
        spawnTermTimer.Initialize(deadBossCount == 2 ? faster : spawnDefaultTime);
      }
    }
  }

  std::shared_ptr<fight_skill> BuildMinionSkill() {
    using Info = MinionSpawnInfo;
    return Build({.name = "SpawnMinion",
                  .credit = SkillRecipe::BySelf,
                  .property = AttackPropertyType::None,
                  .needsRoomIn = MonsterLayer::Minion_Small},
                 SpawnMinion{{.minion_prefab = minionPref, .spawnShapeAt = Info::SpawnShapeAt::Absolute}});
  }

  void SendMinion(fight_skill& minionSpawnSkill, float x) {
    fight_skill_subaction& subaction = *minionSpawnSkill.skillactions.front()->subactions.front();
    dynamic_cast<fight_skill_subaction_spawnminion&>(subaction).spawnInfo.SetSpawnAtPos(Vec2(Ground(x)));
    fight_actorcomp_skill& doctor = *caster()->skill;
    if (doctor.CanCastSkill(&minionSpawnSkill, nullptr)) doctor.CastRuntimeSkill(&minionSpawnSkill, nullptr);
  }

  const Template* minionPref = nullptr;
  SkillStatField spawnDelayTimeField, spawnDefaultTimeField, spawnDecrementTimePerBossField;
  SkillStatField damageBuffFactorField, attackSpeedBuffFactorField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_boss000doctor_stagecontrol);
