#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Scenes/town/actors/town_actor_statemachine.h"
#include "Scenes/town/town_residents.h"
#include "Utilities/Time/KervoTimer.h"
#include "Utilities/Widgets/ui_button.h"

class town_pet_prefab;
namespace user_element {
class Pet;
}
namespace engine {
class Image;
class ParticleSystem;
class Text;
struct SoundClip;
}  // namespace engine

// A pet's day: a stroll, one of its skin's little motions, another stroll; and joy when it is tapped.
class town_actor_statemachine_pet : public town_actor_statemachine_free {
 public:
  // How long a motion goes on, where 8 to 16 seconds would not suit it.
  struct IdleMotionMeta {
    static void Describe(Class<IdleMotionMeta>& c);

    std::string animNameBase;
    float minTime = 0, maxTime = 0;
  };

  struct IdleMotionInfo {
    std::string loopAnimNameBegin() const { return animNameBase + "_Begin"; }
    std::string loopAnimNameLoop() const { return animNameBase + "_Loop"; }
    std::string loopAnimNameEnd() const { return animNameBase + "_End"; }
    bool operator==(const IdleMotionInfo&) const = default;

    bool isLoop = false;
    std::string animNameBase;
  };

  // Plays one motion so that it is over in time, and then "Idle".
  class IdleRandomMotionPlayer {
   public:
    void Play(town_actor_prefab& actor, const IdleMotionInfo& motionToPlay, float motionTime);
    void Update(town_actor_prefab& actor, float deltaTime);
    void Stop() { isDone = true; }

   private:
    std::string ending;  // of a loop, until it has been started
    bool isDone = true;
    float loopFinishTime = 0;
    KervoTimer motionTimer;
  };

  static void Describe(Class<town_actor_statemachine_pet>& c);
  town_actor_statemachine_pet() : town_actor_statemachine_free("Pet") {}

  // "Idle_A" is a motion, and so are "Idle_B_Begin", "…_Loop" and "…_End" together.
  static std::vector<IdleMotionInfo> FindIdleMotions(std::span<const std::string> animations);

  void Initialize(town_actor_prefab& actor) override;
  void InitializeIdleAnimations();
  void OnLateUpdate() override;
  void PlayIdle() override;
  float RestingPos() const override { return state() == town_actor_state::Walk ? targetPos : parent->currentPos(); }
  void OnTap();
  // It keeps this near to the kitchen: the more pets there are, the farther they go.
  float POS_MAX() const;

  float WalkSpeed = 1, WalkAnimSpeed = 1;
  std::vector<IdleMotionMeta> idleMotionMetas;

 protected:
  void UpdateIdle() override;
  void UpdateWalk() override;

 private:
  void PickIdleRandomAction();
  float Get_RandomPos(float from, float to) const;
  float Get_RandomTimeToNextAction(std::string_view idleMotionBaseName) const;
  void UpdateHappy();

  std::vector<IdleMotionInfo> idleMotionInfos;
  IdleRandomMotionPlayer idleRandomMotionPlayer;
  KervoTimer idleRandMotionDelayTimer{5}, happyTimer;
  float targetPos = 0, timeToNextAction = 0;
};

// What a pet has gathered.
class town_pet_prefab_balloon : public Component {
 public:
  static void Describe(Class<town_pet_prefab_balloon>& c);

  void Initialize(const data_pet_element& pet);
  void SetExp(float exp, int max);
  void ShowBalloon() { GetNode().SetActive(true); }
  void HideBalloon() { GetNode().SetActive(false); }

  Ref<engine::Image> imageCurrencyIcon, imageStamina, imageFill;
  Ref<engine::Text> expText;

 private:
  std::optional<int> written;
};

class town_pet_prefab_input : public ui_button {
 public:
  static void Describe(Class<town_pet_prefab_input>& c);

  void OnClickPet();

  Ref<town_pet_prefab> parent;
};

// A pet in the street. It can be tapped while it has something to give and the town is not being edited.
class town_pet_prefab : public town_actor_prefab {
 public:
  struct InitData {
    const data_pet_element* petData = nullptr;
    const data_pet_element::SkinInfo* petSkin = nullptr;
  };

  static void Describe(Class<town_pet_prefab>& c);

  void Initialize(town& townRoot, const Value& value) override;
  bool LoadActorState() override { return false; }
  std::string_view actorID() const override { return initData.petData->name; }
  town_actor_statemachine_pet* statemachine_pet() const;
  void ChangeSkin(const data_pet_element::SkinInfo* skin);

  void Tap();
  void BlockTap();
  void UnblockTap();
  void ShowCollider() { petCollider->SetActive(true); }
  void HideCollider() { petCollider->SetActive(false); }

  // For staged films.
  void Video_HideBalloons();
  void Video_ShowBalloons();

  void Frame() override;

  Ref<town_pet_prefab_balloon> balloon;
  Ref<Node> petCollider;
  const engine::SoundClip* sfx_pet_love = nullptr;
  Ref<engine::ParticleSystem> particle_love;

 protected:
  void InitializeSkin() override { ChangeSkin(initData.petSkin); }

 private:
  InitData initData;
  user_element::Pet* userPet = nullptr;
  bool _videoBallonHidden = false;
};

// The line of the pets that the player has found.
class town_pet : public Component, public ITownPets {
 public:
  static void Describe(Class<town_pet>& c);

  void Initialize(town& townRoot) override;
  // For a pet that is there already, the skin is also stored.
  void AddOrChangePet(const data_pet_element* pet, const data_pet_element::SkinInfo* skin) override;
  void ClearPets();
  void SpawnUnlockedPets();
  void SpawnPet(const data_pet_element* petData);
  void OnTownStateChanged();

  Ref<Node> parent_pet;
  OrderedMap<const data_pet_element*, Ref<town_pet_prefab>> pets;

 private:
  Ref<town> root;
};
