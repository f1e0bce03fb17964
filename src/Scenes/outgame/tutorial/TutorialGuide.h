#pragma once

#include <optional>
#include <string_view>

#include "Engine/Ui/RectTransform.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

class TutorialMask;
class TutorialStep;
class outgame_ui_tutorial_base;
namespace engine {
class Text;
}

// How a tutorial looks: the dimming closes in on the open scene's mask centre, a hand points at what is to be tapped,
// and the speaker walks to where he hides the least of it. It outlasts the scenes, so that nothing flickers between
// them.
class TutorialGuide : public engine::Widget {
 public:
  static constexpr int kLateOrder = LateStep::kTutorialMask - 1;

  static void Describe(Class<TutorialGuide>& c);

  void Say(std::string_view line);
  // After a tap beside the lit control.
  void Insist() { insistence = 1; }

  void Enabled() override;
  void LateFrame() override;

  Ref<outgame_ui_tutorial_base> tutorial;
  Ref<TutorialMask> mask;
  Ref<engine::RectTransform> ring, speaker, speech;
  Ref<Node> hand, obj_goOn;
  Ref<engine::Text> text_line;

 protected:
  struct Cue {
    TutorialStep* step = nullptr;  // none while no scene is open
    bool dims = true, points = false, waitsForTap = false;
  };
  // That of `tutorial`, unless a subclass follows another kind.
  virtual Cue CurrentCue() const;

 private:
  void Follow(const Cue& cue);
  void MoveHole(const std::optional<Rect>& lit, bool dims, float ease);
  // Answers the room that it takes.
  Rect Point(const Rect& lit);
  void MoveSpeaker(const Rect& subject, const Rect& pointing, float ease);

  Rect hole, placedFor, placedIn;
  std::optional<Vec2> place;
  Vec2 speakerAt{};
  float dimming = 0, insistence = 0;
};
