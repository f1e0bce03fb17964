#pragma once

#include <string>

#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Utilities/Time/KervoTimer.h"

class skin_prefab;

// Set for the whole party once a hero was saved from death.
inline const FightVar<float> LifeSaverActivated{"LifeSaverActivated"};

// An actor with health that stands for the row `characterCode` of the character table.
class fight_actor_animate_character : public fight_actor_animate, public ICharacterActor {
 public:
  static void Describe(Class<fight_actor_animate_character>& c);

  void Initialize(const Value& value) override;
  float baseRunAnimMeter() const override { return data_character()->baseRunAnimMeter; }
  int targetWeight() const override { return data_character()->targetWeight; }
  void PreloadResources() override { data_character()->PreloadResources(); }

  const data_character_element* data_character() const override;
  fight_actor* self() const override { return const_cast<fight_actor_animate_character*>(this); }

  std::string characterCode;

 protected:
  static void PreloadEffectsOf(const skin_prefab* skin);

  void OnStart() override;

 private:
  std::string CheckTemplate() const;

  mutable const data_character_element* _data_character = nullptr;
};

// A cook of the party. Most of what it adds are the bonuses of the player's heirlooms and mining levels.
class fight_actor_animate_character_hero : public fight_actor_animate_character, public IActiveSkillCaster {
 public:
  static void Describe(Class<fight_actor_animate_character_hero>& c);
  static bool IsBossDefaultAttack(fight_skill_subaction* subaction);
  // Whether the life save was used in this fight.
  static bool collectionActivated();

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  void PreloadResources() override;
  float CalculateRawDamage(float damageEffectiveness, bool isDefaultAttack) const override;

  HitResult OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                  const HitOption& hitOption) override;
  void OnHitDOT(fight_skill_subaction* subaction_from, fight_actor* damageCauser,
                const SkillDOTRuntime& dotInfo) override;
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                  const HitOption& hit) override;
  HealthRestoreInfo RestoreHealth(float amount, bool showDamageText, bool playFx, bool assignStatistics) override;
  // Adds to its health without bonus, number, effect or statistics.
  void FitHealth(float fitAmount);
  void OnStunned() override;
  void OnFreezed() override { DropSkillOrder(); }

  bool ActiveSkillLocked() const override { return isStunned || isFreezed(); }
  int ActiveSkillCasterRank() const override { return rank(); }
  void CancelInputSkillMode();

  const data_character_element_hero* data_hero() const;
  // The costume that the player has put on it.
  const IPrefabSkinDataElement* EquippedSkin() const;
  fight_actor_animate_character_hero* AsHero() final { return this; }
  const data_character_element* data_character() const final { return Character::data_character(); }
  fight_actor* self() const final { return Character::self(); }

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
  std::unique_ptr<HitProcessor> LoadHitProcessor() override;
  const Template* LoadHealthbarPrefab() const override;
  void Update_Playing() override;

 private:
  using Character = fight_actor_animate_character;
  class HeroHitProcessor;

  // What the player's mining levels grant: a shield to begin with, and a little health every few seconds.
  class MiningEffects {
   public:
    MiningEffects() = default;
    explicit MiningEffects(fight_actor_animate& parent);

    void ApplyInitialShield();
    void ManualUpdate(float deltaTime);

   private:
    fight_actor_animate* parent = nullptr;
    float restoreAmount = 0;
    KervoTimer timer;
  };

  bool TrySaveLife(const fight_actor* killer);
  void ApplyS2GlobalCollectionBuff();
  void DropSkillOrder();

  MiningEffects miningEffects;
};

class fight_actor_animate_character_monster : public fight_actor_animate_character {
 public:
  static void Describe(Class<fight_actor_animate_character_monster>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                  const HitOption& hit) override;
  void PreloadResources() override;
  InfoType GetDamageInfoType() const override;
  bool IsPreloadedInStage() const final { return preloadInStage; }

  fight_actor_animate_character_monster* AsMonster() final { return this; }
  const data_character_element_monster* data_monster() const;
  MonsterType monsterType() const { return data_monster()->monsterType; }

  bool preloadInStage = false;  // it lies asleep on the floor from the start, and its wave wakes it
  bool canTap = true;
  bool remainCorpse = false;  // once beaten, it stays in its group

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
  std::unique_ptr<HitProcessor> LoadHitProcessor() override;
  const Template* LoadHealthbarPrefab() const override;

 private:
  class MonsterHitProcessor;

  mutable const data_character_element_monster* _data_monster = nullptr;
};

// It cannot be taunted.
class fight_actor_animate_character_monster_boss : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_boss>& c);

  void Initialize(const Value& value) override;
  void OnTaunted(fight_actor_animate* taunter) override {}
  // Of one that never loses health: whether it has taken all that counts.
  virtual std::optional<bool> IsMaxDamageReached() const { return std::nullopt; }
};

// A thing that can be hit. Only its health comes from its row.
class fight_actor_animate_character_object : public fight_actor_animate_character {
 public:
  static void Describe(Class<fight_actor_animate_character_object>& c);

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
};
