#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Graphic;
struct Sprite;
}  // namespace engine

// Decorations that move by the clock alone, so that all of a kind move together.

// Lets the graphic on its node breathe between two opacities.
class ui_alphaGlow : public Component {
 public:
  static void Describe(Class<ui_alphaGlow>& c);

  void Created() override;
  void Frame() override;

  float min = 0.3f, max = 0.5f, speed = 2;

 protected:
  Ref<engine::Graphic> img;
  Color color;
};

// The same, always between 0.3 and 0.5, for the image that `img` names.
class ui_alphaGlow_image : public ui_alphaGlow {
 public:
  static void Describe(Class<ui_alphaGlow_image>& c);
};

// A white sheen over a notice that comes and goes.
class ui_noticeIcon : public ui_alphaGlow {
 public:
  static void Describe(Class<ui_noticeIcon>& c);

  void Created() override;
};

// Lets `icon` bob up and down, also while the game stands still.
class ui_arrowIcon : public Component {
 public:
  static void Describe(Class<ui_arrowIcon>& c);

  void Frame() override;

  Ref<Node> icon;

 private:
  float raised = 0;
};

// Lets its node hop every few seconds.
class ui_hop : public Component {
 public:
  static void Describe(Class<ui_hop>& c);

  void Frame() override;

 protected:
  bool isResting = false;

 private:
  float raised = 0;
};

// The dot on a door. It is red and hops while a present or something new waits behind it. Where the player could merely
// afford something, or go on, it is a small pearl: there would be one on every door, and none would mean anything.
class ui_dot : public ui_hop {
 public:
  static void Describe(Class<ui_dot>& c);

  static void Show(Node& dot, bool isShown, bool calls);

  const engine::Sprite* quiet = nullptr;

 private:
  void SetCalling(bool calls);

  const engine::Sprite* red = nullptr;
};
