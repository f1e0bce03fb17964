// Patty's one great blow.
#include "Scenes/fight/skills/heroes/HeroSkills.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {
// The haste amount and the epilogue's damage amount are switches too: at zero or below, the haste
// or the refund is left out entirely.
const GlobalStat collectionDamageBonusAmount{"collection_s1_01_001.hero_004.damageBonusAmount"};
const GlobalStat collectionMovespeedBuffAmount{"collection_s1_01_001.hero_004.movespeedBuff"};
const GlobalStat collectionMovespeedBuffDuration{"collection_s1_01_001.hero_004.movespeedBuffDuration"};
const GlobalStat epilogueCollectionDamageBonusAmount{"collection_epilogue_02_004.hero_004.moreDamageRate"};
const GlobalStat epilogueCollectionMaxDecrementCooltime{"collection_epilogue_02_004.hero_004.maxDecrCooltime"};
}  // namespace

// Heirlooms make it heavier, quicken the party after it, and turn force to spare into a shorter wait.
class fight_actorcomp_control_skill_hero_004_active_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  static constexpr std::string_view skillName = "hero_004_active_000";

  static bool epilogueCollectionEnabled() { return epilogueCollectionDamageBonusAmount.Get() > 0; }

  // Without a target the whole cast is dropped, the party's haste included. With one, the haste
  // follows whether or not the blow kills.
  Routine Play() override {
    auto* target = target_actor_first();
    if (!target) co_return;
    TryAttackTarget(target);
    TryMovespeedBuff();
  }

  void TryAttackTarget(fight_actor_animate* target) {
    const float raw =
        RawDamage() * BonusFactor(collectionDamageBonusAmount) * BonusFactor(epilogueCollectionDamageBonusAmount);
    // Health is read before the blow, since afterwards the damage that was needed to kill could no
    // longer be told from the rest.
    const float before = target->hpNow();
    const float damage =
        target->OnHit(subaction_from.get(), caster(), {.raw_damage = raw, .playHitFx = true}).finalDamage;
    // Refund divides by the damage, so a blow of zero must not get there.
    if (epilogueCollectionEnabled() && damage > 0 && !fight_actor::IsAlive(target)) Refund(damage - before, damage);
  }

  // Say 150 damage meets 100 health: 50 is over, a rate of one third, so a cooltime of 12 gives
  // back 4 seconds, or 3 if the heirloom allows no more than 3. An exact kill leaves nothing over
  // and returns early.
  void Refund(float over, float damage) {
    if (over <= 0) return;
    const float rate = over / damage;
    const float refund =
        std::min(std::max(rate * skill_snapshot()->data.cooltime, 0.0f), epilogueCollectionMaxDecrementCooltime.Get());
    LogInfo("Damage: ", over, "/", damage, ", OverDamageRate: ", rate, ", Cooltime To Decr: ", refund);
    caster()->skill->cooltimeHandler.Decrement_Cooltime(skillName, refund);
  }

  void TryMovespeedBuff() {
    if (collectionMovespeedBuffAmount.Get() <= 0) return;
    const auto haste = StatusEffectDataFactory::CreateHero004CollectionMovespeedBuffRuntime(
        StatusEffectAccumulateType::Duplicate, collectionMovespeedBuffDuration.Get(),
        collectionMovespeedBuffAmount.Get());
    for (auto* hero : MainHeroesAlive()) Give(hero, haste);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_004_active_000);

// Goes with each of her taps, does nothing, and ends in its first update.
class fight_actorcomp_control_skill_hero_004_default_decrementCooltime : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override { co_return; }
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_004_default_decrementCooltime);
