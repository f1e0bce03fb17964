// Crumb's crust over the whole party, and the rind that Brie shares with two.
#include "Scenes/fight/skills/kit/Kit.h"

namespace {
const GlobalStat crustDefenseIncreaseAmount{"collection_s3_01_001.hero_003.defenseIncreaseAmount"};
const GlobalStat collectionAttackIncreaseAmount{"collection_s3_01_001.hero_003.attackIncreaseAmount"};
const GlobalStat rindDamageBuffAmount{"collection_s1_01_003.hero_007.shieldAttackBuff"};
const GlobalStat collectionAdditionalShieldEffectiveness{"collection_s1_01_003.hero_007.additionalShieldEffectiveness"};

const ActorVar<int> buffedCrusts{"hero_003_active_000_buffedCrusts"};
}  // namespace

// Shields some heroes and lives until the last of those shields has ended. A damage buff may go with each.
class ShieldGiver : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField, hpEffectivenessField, moreShieldField, shieldDamageReductionFactorField,
         OPTIONAL(shieldFxPrefab));

 protected:
  static constexpr float kAsLongAsTheShield = 999999;

  struct ShieldElement {
    Use<fight_actor_animate> actor;
    int shieldId;
    int damageBuffId = StatusEffectHandler::kRefused;
    Held look;
  };
  using ShieldInfoList = std::vector<ShieldElement>;

  virtual void ApplyShields(ShieldInfoList& shieldInfos) = 0;
  // None without the heirloom.
  virtual std::optional<StatusEffectRuntime> DamageBuff() const = 0;
  virtual float shieldDamageReductionFactor() const { return Stat(shieldDamageReductionFactorField); }
  virtual void AfterShield(fight_actor_animate* hero) {}
  // Called once for each of those shields.
  virtual bool BuffGoesWithIt(fight_actor_animate& hero) const { return true; }

  float hpEffectiveness() const { return Stat(hpEffectivenessField); }

  ShieldElement ApplyShield(fight_actor_animate* hero, float share, float absorbRate = 0) {
    const float effectiveness =
        caster()->GetStatCoeff(CoeffName::SkillEffectivenessBuff) * share * (1 + Stat(moreShieldField));
    ShieldElement shield{hero, hero->IncrementShield(effectiveness, Stat(durationField), absorbRate > 0,
                                                     std::max(absorbRate, 0.0f), shieldDamageReductionFactor(), true)};
    AddDamageBuff(shield);
    Node* body = hero->GetSlot(SlotType::Slot_Body);
    if (effectiveness > 0 && body) shield.look = Fx(shieldFxPrefab, body->WorldPosition(), {.follow = body});
    return shield;
  }

 private:
  Routine Play() final {
    StepAlways();
    ShieldInfoList shieldInfoList;
    ApplyShields(shieldInfoList);

    const auto OnShieldFinish = [&](fight_actor_animate* hero, int shieldId, bool) {
      const auto ended = std::ranges::find_if(shieldInfoList, [&](const ShieldElement& shield) {
        return shield.actor.Get() == hero && shield.shieldId == shieldId;
      });
      if (ended == shieldInfoList.end()) return;
      RemoveDamageBuff(*ended);
      shieldInfoList.erase(ended);
      AfterShield(hero);
      if (shieldInfoList.empty()) End();
    };
    for (const auto& shield : shieldInfoList) Listen(shield.actor->hpHandler->action_OnShieldFinished, OnShieldFinish);
    // The shield of a hero who falls never reports its end.
    co_await Until([&] {
      std::erase_if(shieldInfoList, [](const ShieldElement& shield) { return !fight_actor::IsAlive(shield.actor); });
      return shieldInfoList.empty();
    });
  }

  void AddDamageBuff(ShieldElement& shield) const {
    if (const auto buff = DamageBuff())
      shield.damageBuffId = shield.actor->AddStatusEffect(caster(), caster(), buff->effType, *buff, false);
  }

  void RemoveDamageBuff(const ShieldElement& shield) const {
    if (shield.damageBuffId != StatusEffectHandler::kRefused && BuffGoesWithIt(*shield.actor))
      shield.actor->RemoveStatusEffect(shield.damageBuffId, false);
  }

  SkillStatField durationField, hpEffectivenessField, moreShieldField, shieldDamageReductionFactorField;
  const Template* shieldFxPrefab = nullptr;  // over the dome that every shield has
};
REGISTER_CLASS(ShieldGiver);

class fight_actorcomp_control_skill_hero_003_active_shield : public ShieldGiver {
 public:
  FIELDS(ShieldGiver, absorbeRateField);

 private:
  void ApplyShields(ShieldInfoList& shieldInfos) override {
    const float absorbRate = Stat(absorbeRateField);
    for (auto* hero : target_actors()) {
      shieldInfos.push_back(ApplyShield(hero, hpEffectiveness(), absorbRate));
      hero->actor_variables.Set(buffedCrusts, hero->actor_variables.Get(buffedCrusts) + 1);
    }
  }

  // A second crust over the first only renews the buff, and needs it to its own end.
  bool BuffGoesWithIt(fight_actor_animate& hero) const override {
    const int left = hero.actor_variables.Get(buffedCrusts) - 1;
    hero.actor_variables.Set(buffedCrusts, left);
    return left <= 0;
  }

  float shieldDamageReductionFactor() const override {
    return crustDefenseIncreaseAmount.Get() + ShieldGiver::shieldDamageReductionFactor();
  }

  std::optional<StatusEffectRuntime> DamageBuff() const override {
    if (collectionAttackIncreaseAmount.Get() <= 0) return {};
    return StatusEffectDataFactory::CreateHero003ShieldDamageBuffRuntime(
        StatusEffectAccumulateType::Overwrite, kAsLongAsTheShield, collectionAttackIncreaseAmount.Get());
  }

  SkillStatField absorbeRateField;  // of what the crust takes, healed
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_003_active_shield);

// Whoever loses her shield is hardened. Without the heirloom the second one is empty, so that hero is hardened at once.
class fight_actorcomp_control_skill_hero_007_active_shield : public ShieldGiver {
 public:
  FIELDS(ShieldGiver, hardeningFactorField, hardeningDurationField);

 private:
  void ApplyShields(ShieldInfoList& shieldInfos) override {
    auto* target_actor = target_actor_first();
    if (target_actor) shieldInfos.push_back(ApplyShieldMain(target_actor));
    auto* additional_target_actor = FindAdditionalTargetActor(target_actor);
    if (!IsGone(additional_target_actor)) shieldInfos.push_back(ApplyShieldSub(additional_target_actor));
  }

  ShieldElement ApplyShieldMain(fight_actor_animate* hero) { return ApplyShield(hero, hpEffectiveness()); }
  ShieldElement ApplyShieldSub(fight_actor_animate* hero) {
    return ApplyShield(hero, collectionAdditionalShieldEffectiveness.Get());
  }

  static fight_actor_animate* FindAdditionalTargetActor(const fight_actor_animate* target_actor) {
    fight_actor_animate* weakest = nullptr;
    for (auto* hero : MainHeroesAlive()) {
      if (hero != target_actor && (!weakest || hero->hpNow() < weakest->hpNow())) weakest = hero;
    }
    return weakest;
  }

  std::optional<StatusEffectRuntime> DamageBuff() const override {
    if (rindDamageBuffAmount.Get() <= 0) return {};
    return StatusEffectDataFactory::CreateHero007ShieldDamageBuffRuntime(
        StatusEffectAccumulateType::Duplicate, kAsLongAsTheShield, rindDamageBuffAmount.Get());
  }

  void AfterShield(fight_actor_animate* hero) override {
    const float hardeningDuration = Stat(hardeningDurationField);
    if (hardeningDuration <= 0) return;
    const auto hardening = StatusEffectDataFactory::CreateWeakenRuntime(StatusEffectAccumulateType::Overwrite,
                                                                        hardeningDuration, Stat(hardeningFactorField));
    hero->AddStatusEffect(caster(), hero, StatusEffectType::IncreaseDefense_All, hardening, true);
  }

  SkillStatField hardeningFactorField, hardeningDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_007_active_shield);
