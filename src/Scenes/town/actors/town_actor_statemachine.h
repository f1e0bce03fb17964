#pragma once

#include <initializer_list>
#include <string_view>

#include "Presentation/Skins/SkinParts.h"
#include "Scenes/town/actors/town_actor_prefab.h"

class town_actor_object_food;

// The states that an actor of the town can be in.
namespace town_actor_state {
inline constexpr std::string_view Idle = "Idle", Walk = "Walk", GotoUserClickPos = "GotoUserClickPos",
                                  StayAtUserClickPos = "StayAtUserClickPos", Posing = "Posing",
                                  PosingToIdle = "PosingToIdle", GotoInteractionPoint = "GotoInteractionPoint",
                                  WaitInteractionFinish = "WaitInteractionFinish", Hungry = "Hungry", Eat = "Eat",
                                  Rest = "Rest", Happy = "Happy";
}

// Decides, late in each frame, what its actor does. A state is only a name: there is no table of transitions, and any
// may follow any other. A kind of machine adds its own states after the common ones in OnLateUpdate.
class town_actor_statemachine : public Component {
 public:
  using PoseMeta = town_actor_prefab::PoseMeta;

  static void Describe(Class<town_actor_statemachine>& c);

  std::string_view state() const { return current; }
  bool IsIn(std::initializer_list<std::string_view> states) const;

  // Places the actor and enters its first state.
  virtual void Initialize(town_actor_prefab& actor) = 0;
  virtual void OnLateUpdate();
  virtual void PlayIdle() = 0;
  virtual void ActorDoPose(const PoseMeta& poseMeta) = 0;
  virtual void GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) = 0;
  virtual void OnEnabled() { SetState(town_actor_state::Idle); }
  virtual void OnDisabled() { SetState(town_actor_state::Idle); }
  // Where it stands, or will when its walk is over.
  virtual float RestingPos() const = 0;

 protected:
  // One of `town_actor_state`.
  void SetState(std::string_view next);
  void PlaceAt(float x);
  // One frame of a walk, which covers `stride` units a second at an animation speed of 1.
  void StepTowards(float target, float animationSpeed, float stride);
  // From the hand, and then on to "Walk"; a skin that has no such meal walks at once.
  void Eat(skin_prefab_animationmeta::FoodType foodType);

  virtual void UpdateIdle() = 0;
  virtual void UpdateWalk() = 0;
  virtual void UpdateGotoUserClickPos() = 0;
  virtual void UpdateStayAtUserClickPos() = 0;
  virtual void UpdatePosing() = 0;
  virtual void UpdatePosingToIdle() = 0;

  Ref<town_actor_prefab> parent;

 private:
  void OnLeave(std::string_view left);
  Routine PlayEatAnim(skin_prefab_animationmeta::Eat eatAnimMeta);
  void TakeFood(const skin_prefab_animationmeta::Eat& eatAnimMeta);

  std::string_view current;
  RoutineHandle eating;
  Use<town_actor_object_food> food;
};

// For those who go their own way: the player can neither send them anywhere nor make them pose.
class town_actor_statemachine_free : public town_actor_statemachine {
 public:
  void PlayIdle() override;
  void ActorDoPose(const PoseMeta& poseMeta) override;
  void GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos) override;

 protected:
  explicit town_actor_statemachine_free(std::string_view kind) : kind(kind) {}

  void UpdateIdle() override;
  void UpdateGotoUserClickPos() override {}
  void UpdateStayAtUserClickPos() override {}
  void UpdatePosing() override {}
  void UpdatePosingToIdle() override {}

 private:
  [[noreturn]] void Refuse(std::string_view what) const;

  std::string_view kind;  // for the log
};
