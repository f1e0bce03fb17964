#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Data/Characters/Character.h"
#include "Presentation/Skins/ISkinnedActor.h"
#include "Scenes/fight/core/Stats.h"
#include "Scenes/fight/core/Variables.h"
#include "Utilities/Prefabs/KervoPrefabElement.h"

namespace engine {
class Bone;
}
class IPrefabSkinDataElement;
class KervoAnimationHelper;
class KervoSkinManager_Effect_Fight;
class KervoSkinManager_Fight;
class SortingLayerComponent;
class fight_actorComp_physics;
class fight_actor_animate_character_hero;
class fight_actor_animate_character_monster;
class fight_actorcomp_colliderholder;
class fight_actorcomp_control;
class fight_actorcomp_optional;
class fight_actorcomp_skill;
enum class ControlType;
enum class SlotType;

// Anything that takes part in a fight, from a hero to a warning on the ground. It sits on the root of a pooled copy
// and drives the components beside it: skin, control, skills and the optional ones. Whoever takes it from the pool
// calls Initialize and then activates it; deactivating it ends its use.
class fight_actor : public KervoPrefabElement, public IFightTemplateActor, public ISkinnedActor {
 public:
  enum class Team { Hero, Monster };
  using ControlType = ::ControlType;

  // What Initialize takes. A kind that needs more derives its own record from it.
  struct InitializeData : engine::Described {
    explicit InitializeData(fight_actor* spawner = nullptr, const IPrefabSkinDataElement* skin = nullptr,
                            bool isRespawn = false);

    Use<fight_actor> spawner;
    const IPrefabSkinDataElement* skin;
    bool isRespawn;
  };

  static void Describe(Class<fight_actor>& c);

  // Missing, dead, asleep or otherwise not to be targeted.
  static bool IsInvalid(const fight_actor* actor) { return !actor || actor->IsDestroyed() || actor->IsInvalid(); }
  // A sleeper is alive.
  static bool IsAlive(const fight_actor* actor) { return actor && !actor->IsDestroyed() && !actor->isDead; }

  fight_actor();
  ~fight_actor() override;

  void Initialize(const Value& value) override;
  virtual bool IsInvalid() const;
  // Only the manager's MarkActorDying calls this.
  virtual void OnActorDying(fight_actor* death_instigator) { isDead = true; }
  virtual void OnFightFinished(bool playerWin);
  virtual void OnActorLvChanged() { stat->OnLevelChanged(); }

  // None for any other kind.
  virtual fight_actor_animate_character_hero* AsHero() { return nullptr; }
  virtual fight_actor_animate_character_monster* AsMonster() { return nullptr; }
  Team GetTeam() const { return team; }
  Team GetOpponentTeam() const { return team == Team::Hero ? Team::Monster : Team::Hero; }
  fight_actor* spawner() const { return init_data ? init_data->spawner.Get() : nullptr; }
  ControlType controlType() const;
  Vec3 Position() const { return GetNode().WorldPosition(); }

  // Only for kinds that have a stat set.
  int rank() const;
  int hpLv() const;
  int damageLv() const;
  int weaponLv() const;
  const fight_statinfo_lv* statinfo_lv() const { return stat ? stat->statinfo_lv.get() : nullptr; }
  virtual float moveSpeedBase() const { return stat->MoveSpeed(); }
  virtual float moveSpeed() const { return moveSpeedBase(); }
  virtual float CalculateRawDamage(float damageEffectiveness, bool isDefaultAttack) const;

  int AddStatCoeff(CoeffName coeffType, float coeff) { return statinfo_coeffs.AddCoeff(coeffType, coeff); }
  void AddStatCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID, float coeff) {
    statinfo_coeffs.AddCoeff(coeffType, effectType, statusEffectID, coeff);
  }
  void RemoveStatCoeff(CoeffName coeffType, int id) { statinfo_coeffs.RemoveCoeff(coeffType, id); }
  void RemoveStatCoeff(CoeffName coeffType, StatusEffectType effectType, int statusEffectID) {
    statinfo_coeffs.RemoveCoeff(coeffType, effectType, statusEffectID);
  }
  void ClearStatCoeff(CoeffName coeffType) { statinfo_coeffs.ClearCoeff(coeffType); }
  float GetStatCoeff(CoeffName coeffName) const { return statinfo_coeffs.GetStatCoeff(coeffName); }

  // 1 is right, -1 left.
  virtual void SetDirection(float next_direction);
  float direction_x() const;
  KervoSkinManager_Fight* skinManager() const;
  KervoSkinManager_Effect_Fight* effectManager() const;
  KervoAnimationHelper* animation_helper() const;
  Node* skinObj() const;
  SortingLayerComponent* sortingLayerComponent() const;
  Node* GetSlot(SlotType slotType) const;
  Node* GetBoneObject(std::string_view BoneName) const;

  // Between the world and the skeleton's own space, for aiming bones. The targets of its constraints are let go when
  // the actor's timeline skill ends.
  Vec2 WorldPosToBonePos(Vec3 worldPos) const;
  Vec2 worldPosToIKTargetPos(Vec3 worldPos) const { return WorldPosToBonePos(worldPos); }
  Vec3 BonePosToWorldPos(const engine::Bone& bone) const;
  void SetBoneWorldPos(engine::Bone& bone, Vec3 worldPos) const;

  bool IsSpawnPointFixed() const final { return spawnPointFixed; }
  Vec2 SpawnPoint() const final { return SpawnAt; }
  float HurtWidth() const final;

  // The engine's hooks are taken: use OnAwake, OnStart and OnUpdate.
  void Created() final;
  void Started() final { OnStart(); }
  void Frame() final { OnUpdate(); }

  Team team = Team::Hero;
  bool spawnPointFixed = false;  // it appears at SpawnAt, wherever it is asked to
  Vec2 SpawnAt{};
  bool FixedType = false;  // it never turns, and nothing moves it

  // Beside it on its node. All but the control may be missing.
  Ref<fight_actorcomp_control> control;
  Ref<fight_actorComp_physics> physics;
  Ref<fight_actorcomp_skill> skill;
  Ref<fight_actorcomp_colliderholder> colliderholder;

  bool isDead = false, isRespawned = false;
  fight_statinfo_coeffs statinfo_coeffs;
  std::unique_ptr<fight_stat> stat;  // none for kinds without numbers
  fight_actor_variables actor_variables;
  std::shared_ptr<const InitializeData> init_data;  // the last that it was given

 protected:
  virtual std::unique_ptr<fight_stat> InitializeStat() = 0;
  virtual void UseInitializeData(const Value& init_value);

  // An override calls these first: they serve the optional components.
  virtual void OnAwake();
  virtual void OnStart();
  void OnEnabled(bool initialized) override;
  void OnDisabled(bool initialized) override;
  virtual void Update_Before_Start();
  virtual void Update_Playing();
  virtual void Update_FightDone();
  virtual void Update_Paused();

  // Skin, control and skills in every state of the fight, then that state's hook.
  virtual void OnUpdate();
  virtual void UpdateSkin();
  virtual void UpdateControl();
  virtual void UpdateSkill();
  // False once this use has ended, which any step of a frame may bring about.
  bool IsInUse() const { return IsActiveAndEnabled(); }

 private:
  void TellOptionalComponents(void (fight_actorcomp_optional::*hook)());
  void ReleaseAimedBones(const fight_skill* ended);
  int LevelOr(int (fight_statinfo_lv::*level)() const, std::string_view name, int fallback) const;

  mutable Ref<KervoSkinManager_Fight> _skinManager;
  std::vector<Ref<fight_actorcomp_optional>> optionalComponents;
};

// An actor that stands for a row of the character table. It is what a RankInfoField is read with.
class ICharacterActor : public IRankedCharacter {
 public:
  virtual fight_actor* self() const = 0;
  int CharacterRank() const final { return self()->rank(); }

 protected:
  ~ICharacterActor() = default;
};

// Somebody with a button on the skill bar. The input leaves its order here, and the caster's tree carries it out.
class IActiveSkillCaster {
 public:
  virtual fight_actor* self() const = 0;
  virtual const data_character_element* data_character() const = 0;
  virtual bool ActiveSkillLocked() const { return false; }
  virtual int ActiveSkillCasterRank() const { return 1; }
  const std::string& ActiveSkillCasterName() const;
  fight_skill* GetActiveSkill(std::string_view activeSkillName) const;
  bool IsCooltimeDone(std::string_view activeSkillName) const;
  float GetCooltimeLeft(std::string_view activeSkillName) const;

  bool CastActiveSkill = false;
  Vec3 ActiveSkillTargetPos{};

 protected:
  ~IActiveSkillCaster() = default;
};
