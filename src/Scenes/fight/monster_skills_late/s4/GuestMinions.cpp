// What the Great Guest's minions leave on the table: columns that burst, and soup that goes on burning.

#include "Scenes/fight/actors/s4/Guest.h"
#include "Scenes/fight/skills/kit/Kit.h"

// A warned column that strikes once, unless its minion is gone by then.
class GuestMinionStrike : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX), areaField, delayField);

 protected:
  virtual void OnStruck(fight_actor_animate& hero, float centerX) {}

 private:
  Routine Play() override {
    EndWhen([this] { return CasterIs(Invalid); });
    FreezeWithCaster();
    const float attackDelay = Stat(delayField);
    const Rect column = Column(Position().x, Stat(areaField));
    Warn(column, attackDelay, Tie::Self);
    co_await Delay(attackDelay);
    for (auto* hero : Blast(column, explodeFxPrefab, explodeSFX)) OnStruck(*hero, column.Center().x);
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
  SkillStatField areaField, delayField;
};

SAME_SKILL(fight_actorcomp_control_skill_monster_s4_boss006MinionBig_auto_000_explode, GuestMinionStrike);

// Throws whom it strikes out of the column.
class fight_actorcomp_control_skill_monster_s4_boss006MinionTentacle_auto_000_attackarea : public GuestMinionStrike {
 public:
  FIELDS(GuestMinionStrike, knuckbackDistanceField);

 private:
  void OnStruck(fight_actor_animate& hero, float centerX) override {
    KnockBack(&hero, Side(X(&hero) - centerX) * Stat(knuckbackDistanceField));
  }

  SkillStatField knuckbackDistanceField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006MinionTentacle_auto_000_attackarea);

class fight_actorcomp_control_skill_monster_s4_boss006MinionBig_auto_001_addDamageArea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField);

 private:
  Rect GetRectToAdd() const { return Column(X(caster()), Stat(areaField)); }

  Routine Play() override {
    fight_actor_inanimate_s4_boss006DamageArea::Get_Instance()->AddRect(GetRectToAdd());
    co_return;
  }

  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006MinionBig_auto_001_addDamageArea);

// Scalds everybody who stands in the spilt soup, for as long as there is a fight.
class fight_actorcomp_control_skill_object_s4_boss006DamageArea_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, dotDamageEffectivenessField, dotDamageDurationField, damageTickField);

 private:
  Routine Play() override {
    constexpr float kLeastTick = 0.1f;
    float validDamageTick = Stat(damageTickField);
    if (validDamageTick <= 0) {
      validDamageTick = kLeastTick;
      LogWarning("데미지 틱의 값이 너무 작습니다. ", validDamageTick, " 으로 강제로 수정합니다.");
    }
    const SkillDOTRuntime burn(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    const auto area = Caster<fight_actor_inanimate_s4_boss006DamageArea>();
    EndWhen([area] { return !area; });
    for (Beat tick(validDamageTick);; tick.Count()) {
      co_await NextFrame();
      while (tick.Due()) Scald(*area, burn);
    }
  }

  void Scald(const fight_actor_inanimate_s4_boss006DamageArea& area, const SkillDOTRuntime& burn) {
    for (const Rect& rect : area.GetRects()) {
      for (auto* hero : HeroesIn(rect, HeroLayer::Main | HeroLayer::Minion)) Burn(hero, burn, caster());
    }
  }

  SkillStatField dotDamageEffectivenessField, dotDamageDurationField, damageTickField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s4_boss006DamageArea_default_000);
