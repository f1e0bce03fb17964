#pragma once

#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "arena/Arena.h"

// A fight, and a finger on its real screen. The party decides nothing, so that orders stay where they were left.
class Hands : public Arena {
 protected:
  using Mode = fight_manager_input::Mode;
  using State = fight_ui_draggablebutton::State;

  void Party(std::string_view heroes) {
    Start(Concat("heroes=", heroes));
    for (fight_actor_animate* hero : Fight().actors->GetMainHeroes()) Idle(hero);
    RunFrames(2);
  }

  fight_manager_input& Input() { return *Fight().input; }
  fight_input_heroActionInfoHolder& Orders() { return *Input().heroActionInfoHolder; }
  fight_ui_draggablebutton& Button(std::string_view caster) {
    return *Input().ui_activeskills->GetCasterSkillBtn(caster);
  }
  fight_actor_animate* ActorOf(std::string_view caster) {
    return static_cast<fight_actor_animate*>(Button(caster).caster->self());
  }
  bool Shows(std::string_view path) {
    const Node* node = Fight().GetNode().Find(path);
    return node && node->IsActive();
  }

  // Points of the screen.
  Vec2 Field(float x, float y = 1) { return Fight().stage->fight_camera->WorldToScreen({x, y, 0}); }
  Vec2 On(std::string_view caster) {
    return engine::RectTransform::Of(Button(caster).GetNode()).ScreenRect()->Center();
  }

  void Press(Vec2 point) {
    engine::Input::PressPointer(finger = point);
    RunFrames(1);
  }
  void MoveTo(Vec2 point) {
    engine::Input::MovePointer(finger = point);
    RunFrames(1);
  }
  void Lift() {
    engine::Input::ReleasePointer(finger);
    RunFrames(1);
  }
  void Tap(Vec2 point) { Press(point), Lift(); }
  void Drag(Vec2 from, Vec2 to) { Press(from), MoveTo(to), Lift(); }
  void LoseFocus() {
    engine::Input::Cancel();
    RunFrames(1);
  }

  Vec2 finger{};
};
