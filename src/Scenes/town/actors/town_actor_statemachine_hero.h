#pragma once

#include <optional>

#include "Scenes/town/actors/town_actor_statemachine.h"

class town_hero_prefab;

// The life of a hero, and of the guests who behave like one: it strolls, goes and stays where it is sent, poses, meets
// others for a scene, and when hungry waits until it is fed.
class town_actor_statemachine_hero : public town_actor_statemachine {
 public:
  static void Describe(Class<town_actor_statemachine_hero>& c);

  void Initialize(town_actor_prefab& actor) override;
  void OnLateUpdate() override;
  // A looping pose plays its end first.
  void PlayIdle() override;
  void ActorDoPose(const PoseMeta& poseMeta) override;
  void GotoUserClickPos(float target, bool stay) override;

  void OnPrepareInteraction(float target);
  void OnInteractionFinished();
  bool IsInteracting() const;

  // It stops as soon as it is neither posing nor on an errand.
  void OnBecameHungry() { isHungry = true; }
  void SetHungry();
  void Feed();
  // A new skin has neither the old one's animation nor its hand.
  void OnSkinChanged();

  void StandAt(float x);
  float RestingPos() const override;

  void ForceWalk(float from, float to);
  void ForceIdle();

  // It wanders this far to either side: the more heroes there were when it was first asked, the farther.
  float POS_CURRENT_MAX();

  float targetPos = 0;
  bool isHungry = false;

 protected:
  void UpdateIdle() override;
  void UpdateWalk() override;
  void UpdateGotoUserClickPos() override;
  void UpdateStayAtUserClickPos() override;
  void UpdatePosing() override;
  void UpdatePosingToIdle() override;

 private:
  void UpdateGotoInteractionPoint();
  bool HasArrived() const;
  void MoveToTargetPos();
  bool ShouldFinishPosing() const;
  void PlayOnceAndWait(const std::string& animation);

  bool stayAfterReachTargetPos = false;
  float timeToNextAction = 0;  // until the next stroll, or the end of a pose's animation
  Ref<town_hero_prefab> parent_hero;
  std::optional<PoseMeta> currentPose;
  std::optional<float> wanderBound;
};
