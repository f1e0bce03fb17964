// Peppo's peppercorn and his pepper shower.
#include "Scenes/fight/skills/families/PiercingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"

namespace {
const GlobalStat collectionDamageBuffRate{"collection_epilogue_02_003.hero_001.damageBuffRate"};
const GlobalStat collectionPenetrateRate{"collection_s1_01_000.hero_001.penetrateDamageRate"};
const GlobalStat collectionPenetrateCount{"collection_s1_01_000.hero_001.penetrateTargetMaxCounts"};
const GlobalStat arrowDebuffDuration{"collection_epilogue_02_003.hero_001.debuffDuration"};
const GlobalStat arrowDebuffAmount{"collection_epilogue_02_003.hero_001.debuffAmount"};
}  // namespace

class fight_actorcomp_control_skill_hero_001_active_arrowshower : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE);

 private:
  // The bonus is a fraction on top of the normal damage: 0.2 makes it 1.2 times ActionShare, and 0
  // leaves it unchanged.
  float totalDamageEff() const override { return ActionShare() * (1 + collectionDamageBuffRate.Get()); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_001_active_arrowshower);

// What lingers after the shower, for a share of its damage. Without a share there is none.
class fight_actorcomp_control_skill_hero_001_active_aftermath : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE, damageEffectivenessFactorField);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_AOE::Initialize(actor);
    // Decided once, after the base class is set up. A factor that changes later does not switch
    // the skill on or off until the next Initialize.
    doNotCast = damageEffectivenessFactor() <= 0;
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control_skill_shared_AOE::OnUpdate(deltaTime);
    // A skill without a share still starts, so it has to be ended here at its first update;
    // StartAOECoroutine has held back the area until then.
    if (doNotCast) End();
  }

 private:
  float damageEffectivenessFactor() const { return Stat(damageEffectivenessFactorField); }
  float totalDamageEff() const override {
    // The heirloom raises the aftermath as it does the shower: a factor of 0.5 and a bonus of 0.2
    // give 0.5 * 1.2 = 0.6 of ActionShare.
    return ActionShare() * damageEffectivenessFactor() * (1 + collectionDamageBuffRate.Get());
  }
  // Has to agree with OnUpdate: both go by doNotCast, so the area never begins in a skill that is
  // about to end.
  void StartAOECoroutine() override {
    if (!doNotCast) fight_actorcomp_control_skill_shared_AOE::StartAOECoroutine();
  }

  SkillStatField damageEffectivenessFactorField = 0.5f;
  bool doNotCast = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_001_active_aftermath);

// Heirlooms let it pierce, and leave whom it touches open to skills.
class fight_actorcomp_control_skill_hero_001_default_arrow : public PiercingShot {
 public:
  FIELDS(PiercingShot);

 private:
  // This and the count below are read from the heirloom at each call, so nothing is kept in the
  // arrow.
  float penetrateDamageRate() const override { return collectionPenetrateRate.Get(); }
  float penetrateTargetMaxCounts() const override { return collectionPenetrateCount.Get(); }

  void OnAfterCollideActor(fight_actor_animate* collidedActor) override {
    const float debuffDuration = arrowDebuffDuration.Get();
    // The duration is the switch: at 0 no debuff is made, whatever the amount says. The actor may
    // be null, and then there is nobody to give it to.
    if (debuffDuration == 0 || !collidedActor) return;
    // Overwrite lets a further arrow replace the debuff on the same target instead of adding a
    // second one.
    const auto debuff = StatusEffectDataFactory::CreateEpilogueCollection_02_003_Debuff(
        StatusEffectAccumulateType::Overwrite, debuffDuration, arrowDebuffAmount.Get());
    Give(collidedActor, debuff, false);
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_001_default_arrow);
