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
  // Turns it to the left, or back to the right.
  void Turn(bool left);
  // Where its balloon belongs, from its feet.
  virtual Vec2 HeadTop() const { return {0, 2.6f}; }
};

// A figure of the cast as a portrait: of a size with the others whatever it is in a fight, with a face for each mood.
class story_figure : public story_manager_dialogue_portrait_prefab_character {
 public:
  // Each is an animation "Face_<name>" of the body; one that has no such face keeps its own.
  static constexpr std::array<std::string_view, 6> kFaces = {"idle", "happy", "talk", "fight", "hurt", "blink"};

  static void Describe(Class<story_figure>& c);

  void Set_face(std::string_view code) override;
  void Set_Talking(bool isTalking) override;
  Vec2 HeadTop() const override { return headTop; }

  void Created() override;
  void Enabled() override;

  Ref<engine::Skeleton> skeleton;
  std::string pose = "Idle";  // the animation of the body
  std::string face = "idle";
  float largestScale = 1;
  Vec2 room{1, 1};  // it shrinks to fit

 private:
  enum Track { kBody, kFace, kMouth };

  void Overlay(Track track, std::string_view animation, bool loop);

  Vec2 headTop{};
};
