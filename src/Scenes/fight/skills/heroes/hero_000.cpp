// Pottle's lid: nothing hurts the party, and part of every blow bounces back.
#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {
const GlobalStat collectionBloodbuffTime{"collection_s3_01_000.hero_000.additionalBuffTime"};
const GlobalStat collectionBloodbuffAmount{"collection_s3_01_000.hero_000.bloodBuffAmount"};
const GlobalStat collectionIncreaseDefenseTime{"collection_s3_01_000.hero_000.damageReductionTime"};
const GlobalStat collectionIncreaseDefenseAmount{"collection_s3_01_000.hero_000.damageReductionAmount"};
}  // namespace

// Makes its targets invincible. Heirlooms add haste meanwhile, and a stronger defence for a while after it.
class fight_actorcomp_control_skill_hero_000_active_invincibleAndBuff : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField);

 private:
  using Accumulate = StatusEffectAccumulateType;
  using EffectIds = std::vector<std::pair<Use<fight_actor_animate>, int>>;

  Routine Play() override {
    // Keeps the id of each invincibility that was accepted, because the end of exactly that effect
    // is what later brings the defence.
    EffectIds actorEffIdDict = ApplyInvincible();
    ApplyRageBuff();

    // True for an empty list as well, so if every target refused the effect the wait below has
    // nothing to wait for.
    const auto nobodyLeft = [&] {
      return std::ranges::all_of(actorEffIdDict, [](const auto& entry) { return IsGone(entry.first); });
    };
    // Holds references to the locals of Play, which stay alive because the coroutine is still
    // suspended in the wait below.
    const auto OnInvincibleFinished = [&](fight_actor_animate* hero, int effId) {
      if (collectionIncreaseDefenseTime.Get() == 0) return End();
      const auto isIt = [&](const auto& entry) { return entry.first.Get() == hero && entry.second == effId; };
      // A hero also reports the end of its other effects, such as the haste; these match no pair
      // and are ignored. Removing the pair before the defence is given means that one
      // invincibility brings it once at most.
      if (std::erase_if(actorEffIdDict, isIt) == 0) return;
      // The effect may also finish because its hero is gone, and then the pair is dropped without
      // a defence.
      if (!IsGone(hero)) ApplyDefense(hero);
      if (nobodyLeft()) End();
    };
    for (const auto& [hero, id] : actorEffIdDict) Listen(hero->onStatusEffectFinished, OnInvincibleFinished);
    // Covers heroes who vanish without reporting the end of their effect: their pairs remain in
    // the list but count as gone.
    co_await Until(nobodyLeft);
  }

  EffectIds ApplyInvincible() {
    const auto invincibleRuntime = StatusEffectDataFactory::CreateRuntime(StatusEffectType::Invincible,
                                                                          Accumulate::Overwrite, Stat(durationField));
    EffectIds ids;
    for (auto* hero : target_actors()) {
      // A refused effect has no id to wait for, so that hero gets no defence afterwards, though
      // the haste is still offered to it.
      if (const int id = Give(hero, invincibleRuntime); id != StatusEffectHandler::kRefused) ids.emplace_back(hero, id);
    }
    return ids;
  }

  void ApplyRageBuff() {
    const float amount = collectionBloodbuffAmount.Get();
    // Without the heirloom the amount is 0 and no effect is made, rather than an empty one.
    if (amount == 0) return;
    const auto bloodRuntime = StatusEffectDataFactory::CreateBloodRuntime(
        Accumulate::Duplicate, collectionBloodbuffTime.Get(), amount, amount);
    for (auto* hero : target_actors()) Give(hero, bloodRuntime, false);
  }

  void ApplyDefense(fight_actor_animate* hero) {
    // The numbers are read when the invincibility ends, not when the skill starts.
    // OverwriteIfLonger keeps a shorter new defence from cutting down one that has longer to run.
    const auto hero000IncreaseDefenseRuntime = StatusEffectDataFactory::CreateHero000S3IncreaseDefenseRuntime(
        Accumulate::OverwriteIfLonger, collectionIncreaseDefenseTime.Get(), collectionIncreaseDefenseAmount.Get());
    hero->AddStatusEffect(caster(), hero, hero000IncreaseDefenseRuntime.effType, hero000IncreaseDefenseRuntime, false);
  }

  SkillStatField durationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_000_active_invincibleAndBuff);

// Sends a share of what its targets take, kept off or not, back to the monsters around them.
class fight_actorcomp_control_skill_hero_000_active_reflect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, reflectMaxField, reflectRateField, durationField, reflectHitboxWidth,
         OPTIONAL(reflectFXPrefab));

 private:
  // Sums what one hero takes, for as long as it lives itself.
  class HeroAccumulateIdPair {
   public:
    explicit HeroAccumulateIdPair(fight_actor_animate* hero) : hero(hero) { Open(); }
    // The vector moves its elements when it grows. The id goes over without a new Open, and the
    // source loses its hero so that its destructor closes nothing; otherwise it would end the
    // accumulation that the new object still reads.
    HeroAccumulateIdPair(HeroAccumulateIdPair&& other) noexcept
        : hero(std::exchange(other.hero, {})), accumulateId(other.accumulateId) {}
    ~HeroAccumulateIdPair() { Close(); }

    float GetMaxReflectableDamage(float max_reflect_rate) const { return hero->hpHandler->hp_max() * max_reflect_rate; }
    float GetReflectDamage() const { return hero->GetCurrentAccumulatedDamage(accumulateId); }
    // Replaces the stored id, so a running accumulation must be closed first or nobody could end
    // it any more.
    void Open() { accumulateId = hero->BeginAccumulateDamage(DamageAccumulator::AccumulateType::InvincibleIgnore); }
    void Close() {
      // The hero is empty in an object that was moved from.
      if (hero) hero->EndAccumulateDamage(accumulateId);
    }

    Use<fight_actor_animate> hero;

   private:
    int accumulateId = 0;
  };

  Routine Play() override {
    StepAlways();
    EndWhen(FightIsDone);
    const float reflectRate = Stat(reflectRateField), reflectMax = Stat(reflectMaxField);
    if (reflectRate == 0) co_return;
    // Lives in the coroutine's frame, so the destructors close every accumulation however the
    // skill ends, early returns included.
    std::vector<HeroAccumulateIdPair> accumulatingIDs;
    for (auto* hero : target_actors()) accumulatingIDs.emplace_back(hero);
    if (accumulatingIDs.empty()) co_return;

    co_await Over(Stat(durationField), [&](float) {
      for (auto& taken : accumulatingIDs) {
        if (IsGone(taken.hero)) continue;
        // With 200 taken, a rate of 0.5, 1000 full health and a maximum of 0.05, the share is
        // min(100, 50) = 50. The caster's coefficient comes after the cap: at 1.2 the monsters
        // take 60.
        const float share = std::min(taken.GetReflectDamage() * reflectRate, taken.GetMaxReflectableDamage(reflectMax));
        const float amount = caster()->GetStatCoeff(CoeffName::SkillEffectivenessBuff) * std::max(share, 0.0f);
        // Nothing to send back yet. The accumulation stays open and goes on summing.
        if (amount <= 0) continue;
        Fx(reflectFXPrefab, SlotPosition(taken.hero, SlotType::Slot_Body), {.direction = taken.hero->direction_x()});
        // Starting a new sum keeps the same damage from being reflected again at the next step.
        // Whatever exceeded the cap is dropped with the old sum, and what the hero takes during
        // the reflection itself is not counted.
        taken.Close();
        ReflectDamage(taken.hero, amount);
        taken.Open();
      }
    });
  }

  void ReflectDamage(const fight_actor_animate* hero, float reflectDamage) {
    // Each hero has a column of its own, so a monster that stands in two of them is hit once for
    // each hero. Every monster takes the full amount; it is not divided among them.
    const Rect area = Column(X(hero), Stat(reflectHitboxWidth));
    engine::DebugLines::Box(area, Position().z, engine::DebugLines::kRed, 0.5f);
    for (auto* monster : MonstersIn(area)) Hit(monster, {.damage = reflectDamage});
  }

  SkillStatField reflectMaxField;  // of the hero's full health, for one reflection
  SkillStatField reflectRateField, durationField, reflectHitboxWidth = 1;
  const Template* reflectFXPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_000_active_reflect);
