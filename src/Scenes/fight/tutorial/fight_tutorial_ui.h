#pragma once

#include <string_view>

#include "Engine/Ui/RectTransform.h"
#include "Utilities/Vocabulary.h"

class TutorialMask;
class ui_button;

// One thing to touch: the decoy that lies over it, what is said about it, and the finger that points at it.
struct Prompt {
  Node *decoy, *balloon, *finger;

  void Hide() const;
};

// What one step of a lesson shows. It is stored inactive, and lays itself out against the fight each time it is shown.
// A balloon is a point whose first child, the bubble, stands to that side of it which the step leaves free.
class fight_tutorial_ui : public engine::Widget {
 public:
  static void Describe(Class<fight_tutorial_ui>& c);

  void Show() { GetNode().SetActive(true); }
  void Hide() { GetNode().SetActive(false); }
  void ShowMask(bool shown);
  Routine IE_FadeTutoMaskColor(float lerpTime);

  void Enabled() final { InitializeUIs(); }
  // The window may change its shape while a step waits.
  void Frame() final;

  Ref<TutorialMask> tutorialMask;

 protected:
  enum class Side { Left, Right, Above };

  fight_tutorial_ui() = default;

  virtual void InitializeUIs() = 0;
  virtual void OnScreenReshaped() { InitializeUIs(); }

  void SetMaskOverField(const Rect& worldRect);
  void SetTutorialMaskPosToSkillBtn(std::string_view casterName);
  void PlaceOverField(const Prompt& prompt, const Rect& worldRect, Side balloonSide);
  void PlaceOverSkillButton(const Prompt& prompt, std::string_view casterName);
  void PlaceBalloon(Node& balloon, const engine::RectTransform& pivot, Side side);
  void KeepOnScreen(Node& balloon);

 private:
  Vec2 laidOutFor{};
};

// An aimed skill in two touches: its button, then the place.
class AimedSkillInterface : public fight_tutorial_ui {
 public:
  static void Describe(Class<AimedSkillInterface>& c);

  Prompt ClickPrompt() const;
  Prompt CastPrompt() const;
  void SetTutorialMaskPosToSkillCastArea();

  Ref<ui_button> skillClickBtn, skillCastBtn;
  Rect castTargetRect{4.5f, -2.5f, 3, 9};

 protected:
  AimedSkillInterface(std::string_view casterName, Side castBalloonSide)
      : casterName(casterName), castBalloonSide(castBalloonSide) {}

  void InitializeUIs() override;
  void OnScreenReshaped() override;

 private:
  void LayOut();

  const std::string_view casterName;
  const Side castBalloonSide;
  Ref<Node> skillClickTextBalloon, skillClickFinger, skillCastTextBalloon, skillCastFinger;
  bool isMaskOnCastArea = false;
};
