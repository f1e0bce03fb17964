// Minty's leaf, and her tangled bed with the mandrakes that climb out of it.
#include <stdexcept>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/DebugLines.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/GlobalStat.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/heroes/HeroSkills.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"
#include "Scenes/fight/skills/shared/Projectile.h"

// A root that Minty pulls from her bed. Nothing hurts it; it is as strong as she was when she called it.
class fight_actor_animate_character_object_hero002_mandrake : public fight_actor_animate_character_object {
 public:
  // Carries the caller and her factor from the spawning skill to the mandrake, which needs both to
  // work out its numbers.
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, const IPrefabSkinDataElement* skin, float damageFactor)
        : InitializeData(spawner, skin), damageFactor(damageFactor) {}

    float damageFactor;  // of her attack power
  };

  static void Describe(Class<fight_actor_animate_character_object_hero002_mandrake>& c);

  void Initialize(const Value& value) override;
  // Its health means nothing, so neither a number nor a bar shows it.
  void DrawDamageText(float, InfoType, bool, bool) override {}

 protected:
  const Template* LoadHealthbarPrefab() const override { return nullptr; }
  // Throws without its own kind of data.
  std::unique_ptr<fight_stat> InitializeStat() override;

 private:
  // Empty until Initialize, and also if the value given there holds another kind of data.
  std::shared_ptr<const InitData> initData;
};

namespace {
const GlobalStat collectionAttackPowerBuff{"collection_weapon_01_000.hero_002.mandrakeAttackPowerBuffAmount"};
}

DESCRIBE(fight_actor_animate_character_object_hero002_mandrake, fight_actor_animate_character_object);

void fight_actor_animate_character_object_hero002_mandrake::Initialize(const Value& value) {
  // Must come before the base class is initialized: InitializeStat takes the caller from here and
  // throws while it is empty.
  initData = value.AsShared<const InitData>();
  fight_actor_animate_character_object::Initialize(value);
}

std::unique_ptr<fight_stat> fight_actor_animate_character_object_hero002_mandrake::InitializeStat() {
  if (!initData) throw std::logic_error("A mandrake was not told who called it");
  const fight_actor& caller = *initData->spawner;
  // A product of four factors: with 100 attack power, a damage factor of 0.5, a coefficient of 1.2
  // and a bonus of 0.1 it is 100 * 0.5 * 1.2 * 1.1 = 66. It is a plain number, so what changes the
  // caller's power later does not reach this mandrake.
  const float attackPower = caller.stat->AttackPower() * initData->damageFactor *
                            caller.GetStatCoeff(CoeffName::SkillEffectivenessBuff) *
                            (1 + collectionAttackPowerBuff.Get());
  // Levels and rank are the caller's, while the speed comes from the mandrake's own character
  // data, looked up at her rank.
  return std::make_unique<fight_stat_object>(
      *this, fight_stat_object::Levels(caller.damageLv(), caller.hpLv(), caller.rank()),
      fight_stat_object::Numbers{.AttackPower = attackPower,
                                 .Defense = 0,
                                 .Hardening = 0,
                                 .MoveSpeed = data_character()->Get_moveSpeed_rank(caller.rank())});
}

namespace {
const GlobalStat collectionWeakenAmount{"collection_weapon_01_000.hero_002.weakenDebuffAmount"};  // negative
}

class fight_actorcomp_control_skill_hero_002_active_minionspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, mandrakePrefab, areaField, spawnCountField, damageField);

 private:
  Routine Play() override {
    SpawnMinions();
    // Makes this a coroutine, although it waits for nothing: all mandrakes appear in one go and
    // the skill's play is over.
    co_return;
  }

  void SpawnMinions() {
    using InitData = fight_actor_animate_character_object_hero002_mandrake::InitData;
    // Lies at the first target point, not at the caster, who lends the mandrakes only her depth.
    const Rect bed = Column(target_point_first().x, Stat(areaField));
    // The cast drops the fraction, so 3.9 calls three. A count below 1 calls none.
    for (int left = static_cast<int>(Stat(spawnCountField)); left > 0; --left) {
      // Each one draws its own place along the width of the bed, so two may come up close
      // together. All stand at the height where the bed begins.
      const Vec3 at(engine::Random::Range(bed.x, bed.XMax()), bed.y, caster()->Position().z);
      // The skin is left null, and damageField becomes the damageFactor by which InitializeStat
      // multiplies her attack power.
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
  // The amount is a reduction, so only a negative one counts; 0 means that the heirloom is not
  // there.
  bool shouldApplyCollection() const { return collectionWeakenAmount.Get() < 0; }

  std::shared_ptr<fight_skill> CreateSkill() override {
    // Taken once and used twice, so that the weakening gets the very duration of the hold.
    const StatusEffectRuntime hold = TickEffect();
    // Made even without the heirloom, but then with a duration of 0, so the recipe below has the
    // same shape in both cases. With a hold of 3 seconds and an amount of -0.2, the weakening
    // takes 0.2 off for 3 seconds.
    const StatusEffectRuntime weaken{StatusEffectType::Hero002_Entangle_Weaken,
                                     StatusEffectAccumulateType::OverwriteIfLonger,
                                     shouldApplyCollection() ? hold.duration : 0,
                                     {{"Hero002_Entangle_Weaken", collectionWeakenAmount.Get()}}};
    // Both effects travel in one skill with one hitbox, so they are aimed at the same monsters.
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
    // The box is centred on the projectile sideways but stands on the lower edge of the play area,
    // however high the hit was: with that edge at 0 and a height of 4, the centre is at 2 and the
    // box reaches from 0 to 4.
    const Rect splash =
        Rect::Around({Position().x, PlayArea().y + additional_damage_size.y / 2}, additional_damage_size);
    engine::DebugLines::Box(splash, Position().z, engine::DebugLines::kRed, 0.5f);
    for (auto* monster : TargetMonstersIn(splash, Skill())) {
      // Leaves out the monster that was struck directly, so the splash does not add to its damage.
      // The others take a share of the raw damage: at 50 and a rate of 0.1 that is 5.
      if (monster != collidedActor) Hit(monster, {.damage = RawDamage() * additional_damage_rate, .leech = false});
    }
  }

  Vec2 additional_damage_size{};
  float additional_damage_rate = 0.1f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_002_default_projectile);
