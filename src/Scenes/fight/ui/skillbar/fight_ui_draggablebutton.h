#pragma once

#include <array>
#include <memory>

#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"
#include "Utilities/Widgets/ui_button_draggable.h"

class IActiveSkillCaster;
class data_skill_element;
class fight_skill;
class fight_skills_dragobj_base;
class fight_ui_draggablebutton_state;

// One caster's skill button. It shows whether the skill can be cast; a tap hands the caster to the input, and a long
// press asks for the description. Its value is a fight_ui_activeskills::CasterSkillPair.
class fight_ui_draggablebutton : public ui_button_draggable {
 public:
  enum class State { Active, Cooltime, LockedManually, Locked, Disabled };

  static constexpr int kLateOrder = LateStep::kButtons;

  static void Describe(Class<fight_ui_draggablebutton>& c);

  void Initialize(const Value& value) override;
  State state() const { return stateHandler.state; }
  void LockButtonManually() { stateHandler.SetState(State::LockedManually); }
  void UnLockButtonManually() { stateHandler.SetState(JudgeState()); }
  // A tap that began while the skill was ready, for the tutorials.
  void FakeClick(Vec3 rawPos);

  void PointerUp(const engine::PointerEvent& event) override;
  void LateFrame() override;

  Ref<IActiveSkillCaster> caster;
  std::shared_ptr<fight_skill> skill;
  const data_skill_element* skill_data = nullptr;
  Ref<fight_skills_dragobj_base> dragObj;

 protected:
  void OnUpdate() override { UpdateState(); }
  void UpdateSize() override;
  void OnPointerDown(Vec3 rawPos) override;
  void OnPointerUp(Vec3 rawPos) override { StopCountingLongClick(); }
  void OnClicked(Vec3 rawPos) override;
  void OnDragEnd(Vec3 rawPos) override;
  void OnDragCancelled(Vec3 rawPos) override;

  virtual void OnStateChanged(State changedState) {}
  virtual State JudgeState() const;
  virtual void UpdateState();
  virtual void SwitchToNormal();
  virtual void SwitchToSkill();
  virtual void SwitchToSkillDescription();

 private:
  // Shows the one child that stands for the state.
  struct StateHandler {
    void SetState(State next);

    fight_ui_draggablebutton* parent = nullptr;
    State state = State::Active;
    Ref<fight_ui_draggablebutton_state> activeState;
  };

  std::array<fight_ui_draggablebutton_state*, 5> StateChildren() const;
  void StopCountingLongClick();

  Ref<fight_ui_draggablebutton_state> buttonstate_active, buttonstate_cooltime, buttonstate_lockedmanual,
      buttonstate_locked, buttonstate_dead;
  Ref<engine::Image> face;  // of the hero whose skill it is
  StateHandler stateHandler{this};
  bool isValidSkillCastInput = false, countLongClick = false;
  float longClickCounter = 0;
};
