#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Scenes/fight/core/FightClock.h"
#include "Scenes/fight/tutorial/fight_tutorial_ui.h"

// A floor's lesson: a list of steps, which the referee takes one at a time and runs on its own object. The fight makes
// it, and stops it when it is won or lost. The protected part holds the verbs in which steps are written.
class fight_tutorial : public Component {
 public:
  using StepFactory = std::function<Routine()>;

  static void Describe(Class<fight_tutorial>& c);
  static bool IsStageEmpty();
  static Routine WaitOutTheStage();

  virtual void Initialize();
  virtual void StopTutorialAndUnblockInput();
  // An empty one when all have been handed out.
  StepFactory ObtainTutorialCoroutine();
  const std::vector<StepFactory>& tutorialCoroutines() const { return steps; }

 protected:
  fight_tutorial() = default;

  template <class Interface>
  Interface* MakeInterface(const Template* prefab) {
    return static_cast<Interface*>(AddInterface(*prefab));
  }
  template <class Lesson, class... Steps>
  void AddSteps(Lesson* lesson, Steps... step) {
    (steps.emplace_back([lesson, step] { return (lesson->*step)(); }), ...);
  }

  void LockSkillButtons(std::vector<std::string_view> casterNames);
  void UnlockSkillButtons();
  // Gives back all that a lesson may hold: time, input, the back key and the buttons.
  void RestoreOnTutorialError();

  static WaitForSeconds_Unscaled_Fight Wait(float seconds) { return {seconds, false}; }
  static Routine UntilPlaying();
  static Routine UntilNoMonsterLives();
  static void HoldTime();
  static void ReleaseTime();
  static void Narrate(std::string_view code);
  static void BlankNarrator();

  // Shows the interface's mask, and waits until it has faded in.
  Routine Dim(fight_tutorial_ui* ui);
  // The decoy pops up; then the balloon and the finger.
  static Routine Offer(Prompt prompt);

  // Whether it is in the party, on its feet, and its skill is ready.
  static bool CanCast(std::string_view casterName);
  static void ClickSkillButton(std::string_view casterName);
  // Clicks an aimed skill's button and holds the fight again. False when its caster cannot cast now.
  static bool BeginAiming(std::string_view casterName);
  // Casts on the ground line, and lets the fight run whatever came of it.
  static void CastAt(std::string_view casterName, float x);

 private:
  fight_tutorial_ui* AddInterface(const Template& prefab);

  std::vector<StepFactory> steps;
  int current_tutorial_index = 0;
  std::vector<Ref<fight_tutorial_ui>> interfaces;
  std::vector<std::string_view> lockedCasters;
};
