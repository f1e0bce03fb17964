// Count Ketchup's toast, and his tomato bat.
#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

namespace {
const GlobalStat collectionDefaultAttackIncreaseAmount{"collection_s3_01_002.hero_010.defaultAttackIncreaseAmount"};
const GlobalStat collectionCooltimeDecreaseAmount{"collection_s3_01_002.hero_010.cooltimeDecreaseAmount"};
}  // namespace

// Its targets run and strike twice as fast and drink health. An heirloom adds force, and brings the others' skills
// nearer.
class fight_actorcomp_control_skill_hero_010_active_buff : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, bloodDurationField, leechDefaultRateField);

 private:
  // Every target gets the buffs, but only heroes other than the caster have their wait shortened,
  // so he cannot hasten his own skill with it.
  Routine Play() override {
    for (auto* target : target_actors()) {
      ApplyBuff(target);
      if (target != caster() && target->AsHero()) ShortenCooltime(*target->AsHero());
    }
    co_return;
  }

  void ApplyBuff(fight_actor_animate* target) {
    using namespace StatusEffectDataFactory;
    // The same duration serves all three effects, so they are given for equal time.
    const float bloodDuration = Stat(bloodDurationField), leechDefaultRate = Stat(leechDefaultRateField);
    const float increase = collectionDefaultAttackIncreaseAmount.Get();
    Give(target, CreateBloodRuntime(Accumulate::Duplicate, bloodDuration, 1, 1));
    if (leechDefaultRate > 0)
      Give(target, CreateLeechDefaultRuntime(Accumulate::Duplicate, bloodDuration, leechDefaultRate));
    if (increase > 0)
      Give(target, CreateHero010CollectionDefaultAttackBuff(Accumulate::Duplicate, bloodDuration, increase));
  }

  static void ShortenCooltime(fight_actor_animate_character_hero& hero) {
    // The sign does not matter: -2 and 2 both take 2 seconds off. A hero with no active skill is
    // left alone.
    const float seconds = std::abs(collectionCooltimeDecreaseAmount.Get());
    const data_skilltable_element* active = hero.data_character()->active_skill_table();
    if (seconds != 0 && active) hero.skill->cooltimeHandler.Decrement_Cooltime(active->name, seconds);
  }

  SkillStatField bloodDurationField, leechDefaultRateField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_010_active_buff);

// Flutters about the height at which it set out, and stays for a nibble where it hits.
class fight_actorcomp_control_skill_hero_010_default_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, noiseTerm, noiseAmount, delayBeforeDeactivate);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    // Assigning the whole struct also sets the count and the noise back to zero, so the bat starts
    // out level and flies so for its first noiseTerm.
    wobble = {.initialY = Position().y};
  }
  bool PlayStatus(Status, StatusArgument) override { return false; }

 private:
  static constexpr float kFurthestStray = 0.3f;

  struct Wobble {
    float initialY = 0, noiseTermCount = 0, moveYNoise = 0;
  };

  void ProjectileUpdate(float deltaTime) override {
    if (actor->isDead) return;
    if (wobble.noiseTermCount >= noiseTerm) ChangeWobble();
    wobble.noiseTermCount += deltaTime;
    // With the default noise of 0.1 the climb is at most 60 x 0.1 = 6 units a second, or about 0.3
    // in a term of 0.05, which is as much as kFurthestStray.
    MoveProjectile(Vec2(projectileSpeed * actor->direction_x(), 60 * wobble.moveYNoise) * deltaTime);
  }

  // Within the stray limit it turns the other way at a random strength; at 0.3 or more it heads
  // back at full strength. At 0.35 above the start the new noise is -0.1, whatever it was before.
  void ChangeWobble() {
    const float stray = Position().y - wobble.initialY;
    wobble.moveYNoise = std::abs(stray) >= kFurthestStray
                            ? -Side(stray) * noiseAmount
                            : -Side(wobble.moveYNoise) * engine::Random::Range(0.0f, noiseAmount);
    wobble.noiseTermCount = 0;
  }

  // The projectile bursts and dies even if what it met is already gone; only the hit is left out.
  void OnCollideActor(fight_actor_animate* collidedActor) override {
    if (!IsGone(collidedActor)) Hit(collidedActor);
    Burst(collidedActor);
    actor->OnActorDying(actor);
    Run(Linger(collidedActor));
  }

  // The actor is held by a handle over the wait, since it may be gone when the delay ends. Only
  // then does the after-collision step run.
  Routine Linger(Use<fight_actor_animate> collidedActor) {
    co_await WaitForSeconds_Fight(delayBeforeDeactivate);
    OnAfterCollideActor(collidedActor);
  }

  float noiseTerm = 0.05f, noiseAmount = 0.1f, delayBeforeDeactivate = 0.5f;

  Wobble wobble;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_010_default_projectile);
