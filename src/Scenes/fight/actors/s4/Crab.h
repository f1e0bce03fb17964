#pragma once

#include <array>

#include "Presentation/Animation/AnimationHelperBase.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/actors/s4/AimedBone.h"

class FxElement;
class fight_actor_animate_character_monster_s4_bossCrab;
class fight_actor_animate_character_monster_s4_bossCrabArm;

// One part of Captain Pincer, on a track of his skeleton. It may begin anew what it plays already.
class fight_actor_inanimate_monster_s4_bossCrab_blend {
 public:
  void Initialize(fight_actor* root, int trackId);

  void SetAnimation(std::string_view anim_name, AnimationPlay how);
  void AddAnimation(std::string_view anim_name, AnimationQueue how);
  void ClearAnimation();
  void SetTimeScale(float speed);
  float GetTimeScale() const;

 private:
  fight_actor* root = nullptr;
  int trackId = 0;
};

// Captain Pincer. He spits while his mouth is open and fires while his cannon is up. Between two rounds he goes
// berserk: nothing hurts him then, until his two big arms are broken.
class fight_actor_animate_character_monster_s4_bossCrab : public fight_actor_animate_character_monster_boss {
 public:
  using Arm = fight_actor_animate_character_monster_s4_bossCrabArm;

  enum BlendTrackId { Blend_Main = 0, Blend_Mouth = 2, Blend_Cannon, Blend_Left, Blend_Right };
  static constexpr int PHASE_01 = 1, PHASE_02 = 2;
  static constexpr Status Exhausted{"Exhausted"};
  // One spell of spitting at a time.
  static inline const ActorVar<bool> DEFAULT_ATTACK_WORKING{"monster_s4_bossCrab_defaultattack_working"};

  static void Describe(Class<fight_actor_animate_character_monster_s4_bossCrab>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  void OnStunFinished() override;
  // Heroes had better turn to his arms.
  int targetWeight() const override;

  void SetAnimation(std::string_view anim_name, const AnimationPlay& how);
  void AddAnimation(std::string_view anim_name, const AnimationQueue& how);
  void ClearAnimation(BlendTrackId trackId);
  bool IsTrackPlaying(std::string_view anim_name, BlendTrackId trackId) const;

  void EnableDefaultAttack();
  void DisableDefaultAttack();
  void EnableCannonAttack();
  void DisableCannonAttack();
  // Open and up, which takes them a moment.
  bool canCastDefaultAttack() const { return _mouthState == MouthState::Enabled && mouthOpenDelayTimer.Finished(); }
  bool canCastCannon() const { return _cannonState == CannonState::Enabled && cannonReadyDelayTimer.Finished(); }
  // Shuts both, unless they are about it.
  void PlayingDyingAnimationBlend();

  void PrepareBerserkMode();
  void FinishBerserkMode();

  void BeginFollowIKTarget(fight_actor_animate* target) { ikFollowTarget = target; }
  void StopFollowIKTarget(bool resetImmediate);

  float exhaustTime() const { return exhaustTimeField.GetValue(this); }

  bool isInBerserkMode = false;
  int currentPhase = PHASE_01;
  Use<Arm> armTargetLeft, armTargetRight;
  Use<fight_actor_animate> ikFollowTarget;

 private:
  enum class MouthState { Enabled, Disabled };
  enum class CannonState { Enabled, Disabled };

  void OnEnabled(bool initialized) override;
  void Update_Playing() override;
  void Update_FightDone() override;
  void LerpSkinZPos();
  void PlaceSkin(float z) const;
  void ShakeOffParty();
  Arm* SpawnArm(float x);
  float LengthOf(std::string_view animation) const;

  RankInfoField exhaustTimeField;
  std::string IkBoneName = "Target_Attack01";
  float awakeZOffset = 2, lerpZTime = 2;

  std::array<fight_actor_inanimate_monster_s4_bossCrab_blend, Blend_Right + 1> blendObjects;
  AimedBone ikTarget;
  MouthState _mouthState = MouthState::Disabled;
  CannonState _cannonState = CannonState::Disabled;
  KervoTimer mouthOpenDelayTimer{0}, cannonReadyDelayTimer{0};
  float awakeZTo = 0, lerpZTimeCounter = 0;
  int berserkInvincibleId = -1;
};

// One of his arms, which charges up beside him. It breaks at no health, and is mended for the next charge; only its own
// captain ends it.
class fight_actor_animate_character_monster_s4_bossCrabArm : public fight_actor_animate_character_monster {
 public:
  static constexpr Status Broken{"Broken"};

  static void Describe(Class<fight_actor_animate_character_monster_s4_bossCrabArm>& c);

  void Initialize(const Value& value) override;
  bool IsInvalid() const override;
  HealthDecrementInfo DecrementHealthAndCheckDead(fight_actor* damage_instigator, float amount,
                                                  const HitOption& hit) override;
  void Suicide() override;

  // Its glow comes a moment later.
  void PrepareChargeFx();
  void StopChargeFx();
  void Resurrect();
  void OnBossCastExplosionSuccess() { StopChargeFx(); }

  bool isBroken = false;

 private:
  void OnDisabled(bool initialized) override;
  void Update_Playing() override;
  void DoPlayChargeFx();

  const Template* fxArmChargePrefab = nullptr;
  float fxPlayDelay = 0.8666667f;

  bool prepareChargeFx = false;
  float chargeFxDelayCounter = 0;
  Use<FxElement> chargeFxObj;
};

// What his guns lob. The ground is warned all the way.
class fight_actor_inanimate_s4_bossCrabCannonball : public fight_actor_inanimate_character_object {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, Vec3 targetPos, const IPrefabSkinDataElement* skin = nullptr, bool isRespawn = false)
        : InitializeData(spawner, skin, isRespawn), targetPos(targetPos) {}

    Vec3 targetPos;
  };

  static void Describe(Class<fight_actor_inanimate_s4_bossCrabCannonball>& c);

  void Initialize(const Value& value) override;
  float explodeArea() const;

  const engine::SoundClip* sfxExplode = nullptr;
  const Template* fxExplodePrefab = nullptr;

 private:
  SkillStatField explodeAreaField;
  float reachTargetTime = 3;
};
