#pragma once

#include "Utilities/Vocabulary.h"

namespace engine {
class Graphic;
}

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

// Lets its node hop every few seconds: the red dot.
class ui_hop : public Component {
 public:
  static void Describe(Class<ui_hop>& c);

  void Frame() override;

 private:
  float raised = 0;
};
