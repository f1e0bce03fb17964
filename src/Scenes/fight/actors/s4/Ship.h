#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/actors/s4/AimedBone.h"
#include "Scenes/fight/actors/s4/ShipTracks.h"

namespace engine {
struct SoundClip;
}
class skin_prefab_glow;

// The Dine-and-Dash loses one deck after the other: first its sail, then its four cannons, last its big gun. Each of
// them has a track, and so has the water that it ploughs.
class fight_actorcomp_optional_s4_boss005AnimationController : public ShipTracks {
 public:
  static void Describe(Class<fight_actorcomp_optional_s4_boss005AnimationController>& c);

  void PlaySleep() override;
  void PlayAwake() override;
  void PlayIdle();
  void OnPhase01Cleared();
  void OnPhase02Cleared();
  // 0 to 3.
  void PlayCannonAttack(int cannon);
  void PlayMainCannonShotPrepare();
  void PlayMainCannonShotPrepareShort();
  void PlayMainCannonShotEnd();
  float GetMainCannonShotEndAnimLength() const;
  void PlayDying() override;

  // How hard it paddles: 0 while its hunters keep pace with it, 1 when they stand still.
  void SetSwimmingStrength(float rate);
  void SetAnimationTrackSpeed(BlendTrackId trackId, float anim_speed);

 private:
  const engine::SoundClip *awakeGrowlSfx = nullptr, *phaseSwapSfx = nullptr, *dyingSfx = nullptr;
  float swimStrengthMax = 1.75f, swimStrengthMin = 1;
};

// The ship itself, which nobody can hit: the party strikes the phase's monster, which has no figure (Chase.h).
class fight_actor_inanimate_monster_s4_boss005 : public fight_actor_inanimate_character_object {
 public:
  static constexpr int kCannons = 4;

  static void Describe(Class<fight_actor_inanimate_monster_s4_boss005>& c);

  void Initialize(const Value& value) override;

  // The muzzles.
  Vec3 GetCannonBonePos(int cannon) const { return BonePosition(cannonBones[cannon]); }
  Vec3 GetMainCannonBonePos() const { return BonePosition(mainCannonBone); }
  // Turns the big gun after somebody, until that one is gone.
  void BeginFollowIKTarget(fight_actor_animate* target) { mainCannonIkFollowTarget = target; }
  void StopFollowIKTarget(bool resetImmediate);

  void PlayOnHitGlow();
  // Whether the player has set the party upon it.
  void ShowAsTarget(bool isTarget);

  Ref<fight_actorcomp_optional_s4_boss005AnimationController> animationController;

 private:
  void OnEnabled(bool initialized) override;
  void Update_Playing() override;
  void Update_FightDone() override;
  Vec3 BonePosition(const engine::Bone* bone) const;
  skin_prefab_glow* Glow() const;

  const engine::Bone *cannonBones[kCannons] = {}, *mainCannonBone = nullptr;
  AimedBone mainCannonIkTarget;
  Use<fight_actor_animate> mainCannonIkFollowTarget;
};
