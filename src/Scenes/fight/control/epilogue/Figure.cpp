/*
 * Controls a monster that first walks onto the stage if it stands outside, then idles and fights
 * like others. If its corpse is to remain, the corpse gets up for a victory animation some time
 * after the party has won. Both behaviours are states put into the standard machine in place of
 * its own. The spawner's control at the end adds nothing to its base.
 */
#include <algorithm>
#include <utility>

#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/states/FightStates.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace {

// Whoever stands in the wings comes out first, before doing anything that the party could not see coming.
class OtakuIdleState : public fight_states::IdleState {
 public:
  using IdleState::IdleState;

  // Clamping returns x itself inside the play area, so the exact comparison is enough. If the area
  // ended at 10 and the actor stood at 13, the difference would be -3 and it would walk left,
  // without running the base's idle behaviour.
  void OnUpdateState(float deltaTime) override {
    const float x = X(actor), onStage = std::clamp(x, PlayArea().x, PlayArea().XMax());
    if (x == onStage || FightIsLost()) {
      // The flag is cleared as it is read, so the idle animation is set once on arrival and not
      // restarted in each frame.
      if (std::exchange(comesOut, false)) actor->animation_helper()->SetAnimation("Idle_Fight", {.loop = true});
      return IdleState::OnUpdateState(deltaTime);
    }
    if (RequestIfInterrupted()) return;
    comesOut = true;
    actor->animation_helper()->SetAnimation("Run_Fight", {.loop = true, .speed = conduct::GetRunAnimSpeed(*actor)});
    conduct::Walk(*actor, Side(onStage - x));
  }

 private:
  bool comesOut = false;
};

// Lies where it fell, until there is cake for everybody.
class OtakuCorpseState : public fight_states::CorpseState {
 public:
  using CorpseState::CorpseState;

  void OnEnterState(std::string_view stateBefore) override {
    CorpseState::OnEnterState(stateBefore);
    // The state may be entered again, and its clock must then start from zero.
    wonFor = 0;
  }

  void OnUpdateState(float deltaTime) override {
    constexpr float kCakeIsHere = 2.2f;  // seconds after the verdict
    if (fight_manager::ins->fightState != fight_manager::state::fight_success) return;
    // Comparing the clock before and after the step starts the animation in just one frame. With
    // 2.19 before and a step of 0.02, the clock passes 2.2 to 2.21; in the next frame the value
    // before is already past it.
    const float before = std::exchange(wonFor, wonFor + deltaTime);
    if (before >= kCakeIsHere || wonFor < kCakeIsHere) return;
    actor->animation_helper()->SetAnimation("Emotion_Victory_Start");
    actor->animation_helper()->AddAnimation("Emotion_Victory_Loop", {.loop = true});
  }

 private:
  float wonFor = 0;
};

}  // namespace

class fight_actorcomp_control_animate_epilogue_otaku : public fight_actorcomp_control_animate_statemachine {
 public:
  FIELDS(fight_actorcomp_control_animate_statemachine);

 private:
  std::shared_ptr<StateMachine> InitializeStatemachine() override {
    const auto idle = MakeState<OtakuIdleState>(status::Idle_Fight);
    // Without a remaining corpse only the idle state is replaced.
    if (!actor_animate->AsMonster()->remainCorpse) return StandardMachine({.idle = idle});
    return StandardMachine({.idle = idle, .corpse = MakeState<OtakuCorpseState>(status::Dying, "Corpse_Loop")});
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_epilogue_otaku);

class fight_actorcomp_control_inanimate_object_epilogue_figureOtakuSpawner : public CastingObjectControl {
 public:
  FIELDS(CastingObjectControl);
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_epilogue_figureOtakuSpawner);
