#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Data/Skills/SkillRecords.h"
#include "Utilities/Vocabulary.h"

// What a skin template says about itself, part by part. A name that a part does not know gives none or false.

class FxElement;
namespace engine {
class BoneFollower;
struct SoundClip;
}  // namespace engine

// An effect that is taken from the pool when its id is played.
struct FxSpawnData {
  enum class SpawnMode { Self, At_Slot, None };

  static void Describe(Class<FxSpawnData>& c);
  const Template* fxPrefab() const;

  std::string fxPrefabPath, FxID;
  bool followActorDirection = false;
  bool stopIfActorDead = true;  // and when the skin's manager is disabled
  bool stopIfActorStunned = true;
  bool snapGround = false;
  SpawnMode spawnMode = SpawnMode::Self;
  std::string targetSlotName;
  bool followSlot = false, followSlotRotZ = false;
  bool spawnAtPlayAreaZ = false;  // outside fights the depth stays
  std::string givenSlot;          // of the skeleton; the effect shows its picture as the part "given"

 private:
  std::string Problem() const;
};

// An effect that stands inside the skin object.
struct FxIDPair {
  static void Describe(Class<FxIDPair>& c);

  Ref<FxElement> fxElement;
  std::string FxID;
};

class skin_prefab_effect : public Component {
 public:
  static void Describe(Class<skin_prefab_effect>& c);

  const FxSpawnData* GetFxSpawnData(std::string_view fx_id) const;
  const FxIDPair* GetPredefinedFx(std::string_view fx_id) const;
  void PreloadResources() const;

  std::vector<FxSpawnData> effectSpawnDatas;
  std::vector<FxIDPair> predefined_effects;
};

class skin_prefab_slots : public Component {
 public:
  static void Describe(Class<skin_prefab_slots>& c);

  Node* GetSlotObject(SlotType attatchTo) const;
  // The follower of the bone of that name, else the slot object of that name.
  Node* GetSlotObject(std::string_view slotName) const;

  Ref<Node> Pivot_Body, Pivot_Head, Pivot_Feet;
  std::vector<Ref<engine::BoneFollower>> boneObjects;
  std::vector<Ref<Node>> slotGameObjects;
};

struct SFXSpawnData {
  enum class PlayType { Single, Random };

  static void Describe(Class<SFXSpawnData>& c);
  const engine::SoundClip* sfxClip() const;
  const std::vector<const engine::SoundClip*>& sfxClips() const;

  PlayType playType = PlayType::Single;
  std::string sfxClipPath;
  std::vector<std::string> sfxClipPaths;
  std::string sfxID;

 private:
  std::string Problem() const;

  mutable std::vector<const engine::SoundClip*> loadedClips;
};

class skin_prefab_sfx : public Component {
 public:
  static void Describe(Class<skin_prefab_sfx>& c);

  bool PlaySFX(std::string_view sfx_id) const;
  const engine::SoundClip* GetSFX(std::string_view sfx_id) const;
  // Empty for none.
  std::string_view GetSFXPath(std::string_view sfx_id) const;
  void PreloadResources() const;

  std::vector<SFXSpawnData> sfxSpawnDatas;
};

// A point of a skin that is pulled towards a target by a weight, which its clips usually key.
class KervoIKElement : public Component {
 public:
  static void Describe(Class<KervoIKElement>& c);

  void SetIKTarget(Node* target) { ikTarget = target; }
  void ResetIKTarget(bool resetPosition);

  void Created() override;
  void LateFrame() override;

  Ref<Node> ikTarget;
  std::string ikID;
  float ikAmount = 0;
  bool isTransformKeyed = false;  // the clips key its position, too

 private:
  void ReturnIfMoved();

  Ref<Node> initialTarget;
  Vec3 initialLocalPos{};
};

class skin_prefab_ik : public Component {
 public:
  static void Describe(Class<skin_prefab_ik>& c);
  KervoIKElement* GetIKElement(std::string_view ikID) const;

  std::vector<Ref<KervoIKElement>> ikElements;
};

// How a skin eats and poses in the town.
class skin_prefab_animationmeta : public Component {
 public:
  enum class FoodType { Small, Big, Pet };

  struct Eat {
    static void Describe(Class<Eat>& c);

    FoodType foodType = FoodType::Small;
    std::string eatAnimationName, foodAttatchBone;
    float foodAppearDelay = 0, foodDisappearDelay = 0;  // seconds from the animation's start
  };

  struct Pose {
    static void Describe(Class<Pose>& c);

    std::string poseName;
  };

  static void Describe(Class<skin_prefab_animationmeta>& c);

  const Eat* SelectEatAnimation(FoodType foodType) const;
  const Pose* SelectRandomPoseAnimation() const;
  const Pose* SelectPose(std::string_view poseName) const;

  std::vector<Eat> eatAnimationMetas;
  std::vector<Pose> poseAnimationMetas;
};

// Loops an animation beside whatever the facade plays, on a track that is kept free for it.
class skin_prefab_emissionloop : public Component {
 public:
  static constexpr int kTrack = 3;

  static void Describe(Class<skin_prefab_emissionloop>& c);
  bool PlayEmissionAnimation();
  void Started() override { PlayEmissionAnimation(); }

  std::string emissionLoopAnim;
};
