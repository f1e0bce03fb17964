// Minty's leaf, and her tangled bed with the mandrakes that climb out of it.
#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/actors/hero_002/Mandrake.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/heroes/HeroSkills.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"
#include "Scenes/fight/skills/shared/Projectile.h"

namespace {
const GlobalStat collectionWeakenAmount{"collection_weapon_01_000.hero_002.weakenDebuffAmount"};  // negative
}

class fight_actorcomp_control_skill_hero_002_active_minionspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, mandrakePrefab, areaField, spawnCountField, damageField);

 private:
  Routine Play() override {
    SpawnMinions();
    co_return;
  }

  void SpawnMinions() {
    using InitData = fight_actor_animate_character_object_hero002_mandrake::InitData;
    const Rect bed = Column(target_point_first().x, Stat(areaField));
    for (int left = static_cast<int>(Stat(spawnCountField)); left > 0; --left) {
      const Vec3 at(engine::Random::Range(bed.x, bed.XMax()), bed.y, caster()->Position().z);
      fight_manager::ins->actors->SpawnObject(mandrakePrefab, InitData(caster(), nullptr, Stat(damageField)), at,
                                              HeroLayer::Minion);
    }
  }

  const Template* mandrakePrefab = nullptr;
  SkillStatField areaField, spawnCountField, damageField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_002_active_minionspawner);

// An heirloom weakens whom it holds, for as long as its own effect lasts.
class fight_actorcomp_control_skill_hero_002_active_swampAOE : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE);

 private:
  bool shouldApplyCollection() const { return collectionWeakenAmount.Get() < 0; }

  std::shared_ptr<fight_skill> CreateSkill() override {
    const StatusEffectRuntime hold = TickEffect();
    const StatusEffectRuntime weaken{StatusEffectType::Hero002_Entangle_Weaken,
                                     StatusEffectAccumulateType::OverwriteIfLonger,
                                     shouldApplyCollection() ? hold.duration : 0,
                                     {{"Hero002_Entangle_Weaken", collectionWeakenAmount.Get()}}};
    return Build(TickRecipe(), TickHitbox(), Afflict{hold}, Afflict{weaken});
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_002_active_swampAOE);

// Splashes the monsters around the one that it hits.
class fight_actorcomp_control_skill_hero_002_default_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, additional_damage_size, additional_damage_rate);

  bool PlayStatus(Status, StatusArgument) override { return false; }

 private:
  void OnAfterCollideActor(fight_actor_animate* collidedActor) override {
    const Rect splash =
        Rect::Around({Position().x, PlayArea().y + additional_damage_size.y / 2}, additional_damage_size);
    engine::DebugLines::Box(splash, Position().z, engine::DebugLines::kRed, 0.5f);
    for (auto* monster : TargetMonstersIn(splash, Skill())) {
      if (monster != collidedActor) Hit(monster, {.damage = RawDamage() * additional_damage_rate, .leech = false});
    }
  }

  Vec2 additional_damage_size{};
  float additional_damage_rate = 0.1f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_002_default_projectile);
