// Captain Pincer keeps his gold in his guns and in his mouth. He spits coins at one cook, lobs cannonballs at the party
// and strikes with his claws; in his rage, two big arms charge up for a blow that nobody escapes.

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "Data/Skills/SkillRecords.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/s4/Crab.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

using CaptainPincer = fight_actor_animate_character_monster_s4_bossCrab;

}  // namespace

// The arms charge. Break both in time, or everybody is struck. The rage is over only once both are broken: until then
// the captain's skill begins this anew.
class fight_actorcomp_control_skill_monster_s4_bossCrab_auto_002_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(sfxLoop), OPTIONAL(sfxExplode), OPTIONAL(explodeFxPrefab), castDurationField,
         tickDamageEffectivenessField, tickDamageTermField, braceBefore, initialInvincibleDuration,
         explodeInvincibleDuration);

 private:
  using Arm = CaptainPincer::Arm;
  using Arms = std::array<Use<Arm>, 2>;

  Routine Play() override {
    const Use<CaptainPincer> captain = Caster<CaptainPincer>();
    if (!captain) co_return;
    EndWhen([this] { return CasterIs(Dead); });
    FreezeWithCaster();
    const Arms arms{captain->armTargetLeft, captain->armTargetRight};
    RaiseArms(*captain, arms);

    const float castDuration = Stat(castDurationField);
    const float tickDamage = captain->CalculateRawDamage(Stat(tickDamageEffectivenessField), false);
    Beat hum(sfxLoop ? static_cast<float>(sfxLoop->Length()) : 0), tick(Stat(tickDamageTermField));
    std::array breakArms{Asks(*actor), Asks(*actor)};
    Asks brace(*actor);
    for (size_t i = 0; i < arms.size(); ++i) breakArms[i].Break(arms[i]);
    bool braces = false;
    for (float charged = 0; charged < castDuration; charged += Step()) {
      co_await NextFrame();
      if (std::ranges::all_of(arms, [](const auto& arm) { return fight_actor::IsInvalid(arm); })) {
        co_return GiveUp(*captain);
      }
      for (size_t i = 0; i < arms.size(); ++i) {
        if (fight_actor::IsInvalid(arms[i])) breakArms[i].Drop();
      }
      for (hum.Count(); hum.Due();) Sfx(sfxLoop);
      if (charged >= initialInvincibleDuration) ShowHealth(arms);
      for (tick.Count(); tick.Due();) HitAll({.damage = tickDamage, .byCaster = true});
      if (charged >= castDuration - braceBefore && !std::exchange(braces, true)) {
        brace.Brace();
      }
    }
    Strike(arms);
  }

  void RaiseArms(CaptainPincer& captain, const Arms& arms) {
    for (const auto& arm : arms) {
      if (!arm) continue;
      if (arm->isBroken) arm->Resurrect();
      arm->PrepareChargeFx();
      Protect(*arm, initialInvincibleDuration);
    }
    // He faces left, so his right arm is the one on the left.
    captain.SetAnimation("Blend_Skill_03_Right", {.track = CaptainPincer::Blend_Left, .loop = true});
    captain.SetAnimation("Blend_Skill_03_Left", {.track = CaptainPincer::Blend_Right, .loop = true});
  }

  static void ShowHealth(const Arms& arms) {
    for (const auto& arm : arms) {
      if (arm && arm->healthbar) arm->healthbar->ShowHealthbar();
    }
  }

  void GiveUp(CaptainPincer& captain) {
    FinishSkill();
    captain.FinishBerserkMode();
    captain.control->PlayStatus(CaptainPincer::Exhausted);
    Shake(0.5f);
  }

  void Strike(const Arms& arms) {
    Sfx(sfxExplode);
    Fx(explodeFxPrefab, fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom), {.width = PlayArea().width});
    for (const auto& arm : arms) {
      if (!arm) continue;
      Protect(*arm, explodeInvincibleDuration);
      arm->OnBossCastExplosionSuccess();
    }
    HitAll({.byCaster = true});
    Shake(1);
  }

  void HitAll(HitOptions options) {
    for (auto* hero : MainHeroesAlive()) Hit(hero, options);
  }

  void Protect(Arm& arm, float seconds) {
    Give(&arm, {StatusEffectType::Invincible, StatusEffectAccumulateType::Overwrite, seconds}, false);
  }

  const SoundClip *sfxLoop = nullptr, *sfxExplode = nullptr;
  const Template* explodeFxPrefab = nullptr;
  SkillStatField castDurationField, tickDamageEffectivenessField, tickDamageTermField;
  float braceBefore = 2, initialInvincibleDuration = 1, explodeInvincibleDuration = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_bossCrab_auto_002_control);

// A volley that comes down in a row, the first ball on a cook. What would miss the floor on the right goes to the left.
class fight_actorcomp_control_skill_monster_s4_bossCrab_auto_003_shotCannon : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(cannonballShotFxPrefab), cannonballPrefab, spawnBoneLeft, spawnBoneRight, shotDelay,
         spawnCount, positionGap);

 private:
  Routine Play() override {
    const Use<CaptainPincer> actor_boss = Caster<CaptainPincer>();
    if (!actor_boss) co_return;
    FreezeWithCaster();
    actor_boss->SetAnimation("Blend_Skill_01",
                             {.track = CaptainPincer::Blend_Cannon, .clearTrack = true, .then = "Blend_Skill_01_Loop"});
    co_await Delay(shotDelay);
    const fight_actor_animate* hero = RandomHero();
    if (!hero || !actor_boss) co_return;

    const std::vector<float> cannonballTargetPoses = LandingPoints(X(hero));
    const Vec3 muzzles[] = {MuzzlePosition(*actor_boss, spawnBoneLeft), MuzzlePosition(*actor_boss, spawnBoneRight)};
    for (const Vec3& muzzle : muzzles) Fx(cannonballShotFxPrefab, muzzle);
    for (size_t i = 0; i < cannonballTargetPoses.size(); ++i) {
      fight_manager::ins->actors->SpawnObject(cannonballPrefab,
                                              std::make_shared<fight_actor_inanimate_s4_bossCrabCannonball::InitData>(
                                                  actor, Ground(cannonballTargetPoses[i])),
                                              muzzles[i % 2]);
    }
  }

  std::vector<float> LandingPoints(float first) const {
    const Rect area = PlayArea();
    std::vector<float> points{first};
    int folded = 0;
    for (int i = 1; i < spawnCount; ++i) {
      float x = first + positionGap * static_cast<float>(i);
      if (x > area.XMax()) x = first - positionGap * static_cast<float>(++folded);
      if (x < area.x) break;
      points.push_back(x);
    }
    return points;
  }

  static Vec3 MuzzlePosition(const fight_actor& boss, std::string_view boneName) {
    const engine::Bone* bone = boss.animation_helper()->FindBone(boneName);
    return {Vec2(bone ? BoneToWorld(boss, *bone) : boss.Position()), Ground(0).z};
  }

  const Template *cannonballShotFxPrefab = nullptr, *cannonballPrefab = nullptr;
  std::string spawnBoneLeft = "Cannon_Left_Shot", spawnBoneRight = "Cannon_Right_Shot";
  float shotDelay = 0.5f, positionGap = 2;
  int spawnCount = 4;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_bossCrab_auto_003_shotCannon);

// While he strikes with a claw, he neither spits nor fires.
class fight_actorcomp_control_skill_monster_s4_bossCrab_closeMouth : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    const Use<CaptainPincer> caster_boss = Caster<CaptainPincer>();
    if (!caster_boss) co_return;
    caster_boss->DisableDefaultAttack();
    caster_boss->DisableCannonAttack();
    OnSkillEnd([this, caster_boss] {
      const bool isLost = fight_manager::ins->fightState == fight_manager::state::fight_fail;
      if (!CasterIs(Dead | Stunned) && !isLost) {
        caster_boss->EnableDefaultAttack();
        caster_boss->EnableCannonAttack();
      }
      End();
    });
    co_await Forever();
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_bossCrab_closeMouth);

// Coins, one mouthful after another, at one cook, who can't get away from them; when that one falls, at another. It
// goes on while the mouth is open.
class fight_actorcomp_control_skill_monster_s4_bossCrab_default_000_handler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damagePerTickEffectivenessField, damageTermField, areaField, attackDelay, duration,
         OPTIONAL(fx_shot), OPTIONAL(fx_hit), OPTIONAL(sfx_shot));

 private:
  // Says so for as long as it lives, however it ends.
  struct Working {
    explicit Working(Use<CaptainPincer> captain) : captain(captain) { Set(true); }
    Working(const Working&) = delete;
    ~Working() { Set(false); }
    void Set(bool works) const {
      if (captain) captain->actor_variables.Set(CaptainPincer::DEFAULT_ATTACK_WORKING, works);
    }

    Use<CaptainPincer> captain;
  };

  Routine Play() override {
    const Use<CaptainPincer> actor_boss = Caster<CaptainPincer>();
    Use<fight_actor_animate> currentTarget = target_actor_first();
    if (!actor_boss || IsGone(currentTarget)) co_return;
    const Working working(actor_boss);
    FreezeWithCaster();
    actor_boss->SetAnimation("Blend_Attack_01_Start",
                             {.track = CaptainPincer::Blend_Mouth, .clearTrack = true, .then = "Blend_Attack_01_Loop"});
    const float area = Stat(areaField), damageTerm = Stat(damageTermField);
    const float damagePerTick = actor_boss->CalculateRawDamage(Stat(damagePerTickEffectivenessField), true);
    HeldMark mark;
    const auto aim = [&] {
      mark = Mark(currentTarget, attackDelay + damageTerm, Tie::Caster);
      actor_boss->BeginFollowIKTarget(currentTarget);
    };
    aim();

    const auto maySpit = [&] { return actor_boss && actor_boss->canCastDefaultAttack() && !CasterIs(Dead | Stunned); };
    KervoTimer attackDelayTimer(attackDelay), durationTimer(duration);
    float hitTermCounter = 0;
    for (co_await NextFrame(); maySpit() && !durationTimer.Finished(); co_await NextFrame()) {
      if (!fight_actor::IsAlive(currentTarget)) {
        currentTarget = RandomHero();
        if (IsGone(currentTarget)) break;
        aim();
      }
      if (!attackDelayTimer.Finished()) {
        attackDelayTimer.Count(Step());
        continue;
      }
      if (hitTermCounter >= damageTerm) {
        Spit(*actor_boss, *currentTarget, area, damagePerTick);
        hitTermCounter -= damageTerm;
      }
      hitTermCounter += Step();
      durationTimer.Count(Step());
    }
    if (actor_boss && actor_boss->canCastDefaultAttack())
      actor_boss->SetAnimation("Blend_Attack_01_End", {.track = CaptainPincer::Blend_Mouth});
  }

  void Spit(const CaptainPincer& boss, const fight_actor_animate& target, float area, float damage) {
    constexpr float kAboveMouth = 0.5f;
    const Vec3 mouth = boss.GetBoneObject("Weapon_F")->WorldPosition() + Vec3(0, kAboveMouth, 0);
    const Vec2 way = Direction(Vec2(target.Position() - mouth));
    if (const Use<FxElement> shot = Fx(fx_shot, mouth))
      shot->GetNode().SetLocalAngle(glm::degrees(std::atan2(way.y, way.x)));
    Blast(Column(X(&target), area), fx_hit, sfx_shot, {.damage = damage});
  }

  SkillStatField damagePerTickEffectivenessField, damageTermField, areaField;
  float attackDelay = 1, duration = 99999;
  const Template *fx_shot = nullptr, *fx_hit = nullptr;
  const SoundClip* sfx_shot = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_bossCrab_default_000_handler);
