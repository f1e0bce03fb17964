// The three spirits. Each has a passive, cast once as the fight begins, and a button; its heirloom adds to both.
#include <cmath>
#include <limits>

#include "Data/Skills/SkillTable.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

const GlobalStat collectionAdditionalHPEffectiveness{"collection_s2_01_000.spirit_earth.additionalHPEffectiveness"};
const GlobalStat collectionResetCooltime{"collection_s2_01_000.spirit_earth.resetCooltime"};
const GlobalStat collectionIncreaseCriticalBuffDuration{"collection_s2_01_001.spirit_fire.increaseCriticalDuration"};
const GlobalStat collectionSkillEffectivenessAdditionalAmount{
    "collection_s2_01_001.spirit_fire.additionalSkillDamageEffectiveness"};
const GlobalStat collectionAdditionalDefaultDamageEffectivenessBuffAmount{
    "collection_s2_01_002.spirit_ice.additionalDefaultDamageEffectiveness"};
const GlobalStat collectionFitHP{"collection_s2_01_002.spirit_ice.fitHP"};

constexpr float collectionIncreaseCriticalBuffAmount = 1;

// Resets the one cooltime kept under the name of the hero's active skill table and leaves others
// alone. A hero without such a table is passed over.
void ResetActiveCooltimes() {
  for (auto* hero : MainHeroesAlive()) {
    const data_skilltable_element* table = hero->AsHero()->data_hero()->active_skill_table();
    if (table) hero->skill->cooltimeHandler.Reset_Cooltime(table->name);
  }
}

bool IsSameShare(float a, float b) {
  return std::abs(a - b) <
         std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

}  // namespace

class fight_actorcomp_control_skill_spirit_earth_active_000_heal : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, castSFX, hpEffectivenessField);

 private:
  Routine Play() override {
    const float hpEffectiveness = Stat(hpEffectivenessField) + collectionAdditionalHPEffectiveness.Get();
    for (auto* hero : MainHeroesAlive())
      hero->RestoreHealth(hero->hpHandler->hp_max() * hpEffectiveness, true, true, true);
    Sfx(castSFX);
    // Nothing here waits, so this is what makes the body a coroutine and lets it return a Routine.
    co_return;
  }

  const SoundClip* castSFX = nullptr;
  SkillStatField hpEffectivenessField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_earth_active_000_heal);

class fight_actorcomp_control_skill_spirit_earth_active_000_resetcooltime : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, castSFX);

 private:
  Routine Play() override {
    // This skill lives off the heirloom alone: with a stat of zero or less there is neither reset
    // nor sound.
    if (collectionResetCooltime.Get() <= 0) co_return;
    ResetActiveCooltimes();
    Sfx(castSFX);
  }

  const SoundClip* castSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_earth_active_000_resetcooltime);

class fight_actorcomp_control_skill_spirit_fire_active_resetcooltime : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, castSFX);

 private:
  Routine Play() override {
    ResetActiveCooltimes();
    Sfx(castSFX);
    const float duration = collectionIncreaseCriticalBuffDuration.Get();
    // The reset above needs no heirloom. Just the critical buff does, and a duration of zero or
    // less means there is none to give.
    if (duration <= 0) co_return;
    const auto critical = StatusEffectDataFactory::CreateIncreaseCriticalRuntime(
        StatusEffectAccumulateType::Duplicate, duration, collectionIncreaseCriticalBuffAmount);
    for (auto* hero : MainHeroesAlive()) Give(hero, critical);
  }

  const SoundClip* castSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_fire_active_resetcooltime);

class fight_actorcomp_control_skill_spirit_fire_default_000_buff : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField, skillEffectivenessBuffField);

 private:
  Routine Play() override {
    const float skillEffectivenessBuffRate =
        Stat(skillEffectivenessBuffField) + collectionSkillEffectivenessAdditionalAmount.Get();
    const auto buff = StatusEffectDataFactory::CreateSpiritFireBuffRuntime(
        StatusEffectAccumulateType::Overwrite, Stat(durationField), skillEffectivenessBuffRate);
    // Goes to the targets the skill was cast at, whereas the ice spirit's buff below goes to every
    // living main hero.
    for (auto* target : target_actors()) Give(target, buff);
    co_return;
  }

  SkillStatField durationField, skillEffectivenessBuffField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_fire_default_000_buff);

class fight_actorcomp_control_skill_spirit_ice_default_000_buff : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField, skillEffectivenessBuffField);

 private:
  Routine Play() override {
    // The heirloom's amount is added to the skill's rate and does not multiply it, so it counts in
    // full even when the rate is small.
    const float defaultAttackDamageBuffRate =
        Stat(skillEffectivenessBuffField) + collectionAdditionalDefaultDamageEffectivenessBuffAmount.Get();
    const auto buff = StatusEffectDataFactory::CreateSpiritIceBuffRuntime(
        StatusEffectAccumulateType::Overwrite, Stat(durationField), defaultAttackDamageBuffRate);
    for (auto* hero : MainHeroesAlive()) Give(hero, buff);
    co_return;
  }

  SkillStatField durationField, skillEffectivenessBuffField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_ice_default_000_buff);

// Pools the party's health while its spirit is there: whenever its share of the whole changes, everybody glides to
// that share of their own maximum. It works late in the frame, after all blows.
class fight_actorcomp_control_skill_spirit_earth_default_000_fitHP : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, lerpTime);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    targetHPDict.clear();
    hasReportedWipe = false;
    // Without the grant no fitters are made, and LateFrame ends the skill at its first call.
    if (!IsGranted()) return;
    const Actors party = MainHeroesAlive();
    if (party.empty()) return LogError("Trying Spirit initialization BEFORE heroes are spawned!!!");
    for (auto* hero : party) {
      if (!FitterOf(hero))
        targetHPDict.emplace_back(hero->AsHero()->characterCode, hero->hpHandler->hp_max(), lerpTime);
    }
    // The fitters above start at full health, and this matches them. A first measured share below
    // 1 therefore counts as a change and starts a glide.
    targetPercentageBefore = 1;
  }

  void LateFrame() override {
    // Asked again in every frame, so the pooling stops as soon as the grant or the caster is gone.
    if (!IsGranted() || !caster() || !caster()->IsActiveAndEnabled()) return End();
    if (!Playing()) return;
    const Actors party = MainHeroesAlive();
    // In floats the share would wobble, and every glide would begin anew in each frame.
    double total = 0, left = 0;
    for (const auto* hero : party) {
      total += hero->hpHandler->hp_max();
      left += hero->hpNow();
    }
    // Comes before the division, which needs a total above zero, and keeps a fallen party from
    // being fitted at all.
    if (left <= 0 || total <= 0) {
      if (!std::exchange(hasReportedWipe, true)) LogWarning("All Heroes Died!");
      return;
    }
    OnPooled(static_cast<float>(left));
    // With 400 of 1000 and 500 of 500 the party has 900 of 1500, a share of 0.6. The first hero
    // glides up to 600 and the second down to 300, which is 900 again.
    const auto ratio = static_cast<float>(left / total);
    for (auto* hero : party) Fit(*hero, ratio);
    // Stored after the loop, because each Fit compares the new share with the previous one. Set
    // earlier, no change would ever be seen.
    targetPercentageBefore = ratio;
  }

 protected:
  virtual bool IsGranted() const { return true; }
  virtual void OnPooled(float left) {}

 private:
  struct HeroHPFitter {
    HeroHPFitter(std::string heroID, float hpFrom, float lerpTime)
        : heroID(std::move(heroID)), hpFrom(hpFrom), hpTo(hpFrom), fitTimer(lerpTime) {}

    void Refresh(float from, float to) {
      hpFrom = from;
      hpTo = to;
      fitTimer.Restart();
    }
    // The value is read before the time is counted, so the frame of a Refresh still gives the
    // starting health and the movement begins in the next. Once the time is up it stays at hpTo.
    float Update(float deltaTime) {
      const float value = fitTimer.Finished() ? hpTo : Lerp(hpFrom, hpTo, fitTimer.count_percentage());
      fitTimer.Count(deltaTime);
      return value;
    }

    std::string heroID;
    float hpFrom, hpTo;
    KervoTimer fitTimer;
  };

  // Points into the vector, so the result must not be kept across an emplace_back, which may move
  // the fitters elsewhere.
  HeroHPFitter* FitterOf(fight_actor_animate* hero) {
    const auto found = std::ranges::find(targetHPDict, hero->AsHero()->characterCode, &HeroHPFitter::heroID);
    return found == targetHPDict.end() ? nullptr : &*found;
  }

  void Fit(fight_actor_animate& hero, float ratio) {
    const float now = hero.hpNow();
    HeroHPFitter* fitter = FitterOf(&hero);
    const bool hasJoinedLate = !fitter;
    if (hasJoinedLate) fitter = &targetHPDict.emplace_back(hero.AsHero()->characterCode, now, lerpTime);
    // During a glide some gain what others lose, at the same pace, so apart from rounding the
    // share holds and the glide does not restart itself. A blow or a cure from outside changes it,
    // and everyone sets out anew from their present health. A latecomer has no goal yet and gets
    // one even if the share is unchanged.
    if (hasJoinedLate || !IsSameShare(ratio, targetPercentageBefore)) {
      fitter->Refresh(now, ratio * hero.hpHandler->hp_max());
    }
    const float target = fitter->Update(Step());
    if (now < target) hero.AsHero()->FitHealth(target - now);
    // The way down goes past shield and defence, as otherwise less than the difference would be
    // taken and the hero would miss the common share.
    if (now > target) hero.hpHandler->DecrementHealth(now - target, {.ignoreShield = true, .ignoreDefense = true});
  }

  float lerpTime = 0.5f;
  std::vector<HeroHPFitter> targetHPDict;
  float targetPercentageBefore = 1;
  bool hasReportedWipe = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_earth_default_000_fitHP);

// The same, for those who have the ice spirit's heirloom.
class fight_actorcomp_control_skill_spirit_ice_default_000_fitHP
    : public fight_actorcomp_control_skill_spirit_earth_default_000_fitHP {
 public:
  FIELDS(fight_actorcomp_control_skill_spirit_earth_default_000_fitHP);

 private:
  bool IsGranted() const override { return collectionFitHP.Get() > 0; }
  void OnPooled(float left) override {
    // LateFrame calls this in every frame that pools, so the flag keeps the log to a single line.
    if (!std::exchange(hasReportedPool, true)) LogInfo("TotalLeftHPs: ", left);
  }

  bool hasReportedPool = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_spirit_ice_default_000_fitHP);
