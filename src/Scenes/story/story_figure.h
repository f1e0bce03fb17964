#pragma once

#include <array>
#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

namespace engine {
class Skeleton;
}

// The picture of one character in a dialogue. A plain picture has nothing to show for these hooks.
class story_manager_dialogue_portrait_prefab_character : public Component {
 public:
  static void Describe(Class<story_manager_dialogue_portrait_prefab_character>& c);

  virtual void Set_face(std::string_view code) {}
  virtual void Set_Talking(bool isTalking) {}
  // Its line stands there whole: it is still the talker, but says no more.
  virtual void Fall_Silent() {}
  // The emoticon of its balloon, or none.
  virtual void Set_Feeling(std::string_view emoticon) {}
  // With both hands full it looks towards the middle, where its thing has room.
  virtual bool HoldsSomething() const { return false; }
  virtual bool HasEyesShut() const { return false; }
  // Turns it to the left or to the right, in a moment; at once when it has just come. Nobody turns with shut eyes.
  void Turn(bool left);
  // Where its balloon belongs, from its feet.
  virtual Vec2 HeadTop() const { return {0, 2.6f}; }
  // How far its back is from there.
  virtual float Back() const { return 0; }

 private:
  float facing = 0;  // 1: right, -1: left
  float width = 1;
};

// A figure of the cast as a portrait: of a size with the others whatever it is in a fight, with a face for each mood.
// It acts by itself with what its body has of "Mood_<face>", "Say_<face>", "Talk_<face>" (the mouth) and
// "Feel_<emoticon>".
class story_figure : public story_manager_dialogue_portrait_prefab_character {
 public:
  // Each is an animation "Face_<name>" of the body; one that has no such face keeps its own. The last three are whose
  // turn it is to speak, for a body with three heads.
  static constexpr std::array<std::string_view, 12> kFaces = {"idle",  "happy",    "talk", "fight", "hurt",  "blink",
                                                              "plain", "startled", "away", "red",   "green", "blue"};

  static void Describe(Class<story_figure>& c);

  void Set_face(std::string_view code) override;
  void Set_Talking(bool isTalking) override;
  void Fall_Silent() override;
  void Set_Feeling(std::string_view emoticon) override;
  bool HoldsSomething() const override;
  bool HasEyesShut() const override { return face == "blink"; }
  Vec2 HeadTop() const override { return headTop; }
  float Back() const override { return back; }

  void Created() override;
  void Enabled() override;

  Ref<engine::Skeleton> skeleton;
  std::string pose = "Idle";  // the animation of the body
  std::string face = "idle";
  float largestScale = 1;
  Vec2 room{1, 1};  // it shrinks to fit

 private:
  friend class story_held_thing;
  enum Track { kBody, kActing, kFace, kMouth, kHands };

  // None, and the track is free, for an animation that the body lacks.
  bool Overlay(Track track, std::string_view animation);
  void Speak();
  void Rest();

  Vec2 headTop{};
  float back = 0;
  std::string feeling;
  bool speaks = false;
};
