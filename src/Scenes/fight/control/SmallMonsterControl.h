#pragma once

#include "Scenes/fight/control/StatusControl.h"

class fight_actorcomp_optional_timer;

// For what a boss throws, summons or carries: it wakes as it appears, stands there and dies. It has no tree, so its
// actor must tell it "Dying".
class SmallMonsterControl : public StatusControl {
 public:
  static void Describe(Class<SmallMonsterControl>& c);

  void OnEnabled() override;
  bool PlayDying() override;
  // It goes back to its pool upright, however it has tumbled.
  bool PlayDead() override;

 protected:
  Rows Statuses() const override;
  // The fight plays, it is idle, and its auto skill can be cast.
  bool IsReadyToCast() const;
};

// Goes up with its one attack once its fuse has burnt down. While that would strike one of the party, its child "sign"
// asks to see to it first. Each bomb names its own:
//   SAME_CONTROL(fight_actorcomp_control_animate_s9_bomb, FuseControl);
class FuseControl : public SmallMonsterControl {
 public:
  static void Describe(Class<FuseControl>& c);

  void OnAwake() override;
  void OnUpdate(float deltaTime) override;
  bool PlayDying() override;

 private:
  bool IsBesideTheParty() const;

  Ref<fight_actorcomp_optional_timer> timer;
  Ref<Node> sign;
};

#define SAME_CONTROL(Name, BaseType) \
  class Name : public BaseType {     \
   public:                           \
    FIELDS(BaseType);                \
  };                                 \
  REGISTER_CLASS(Name)
