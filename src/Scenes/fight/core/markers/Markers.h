#pragma once

#include <functional>
#include <vector>

#include "Data/Kinds.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Vocabulary.h"

// Signs on the field. They hold no rules: their users place, show and hide them.
namespace engine {
class Animator;
class SpriteRenderer;
struct Sprite;
}  // namespace engine

struct fight_marker {
  static constexpr float HEIGHT_SMALL = 1, HEIGHT_HERO = 2, HEIGHT_BIG = 3, HEIGHT_BOSS = 4;

  // How far a pointing sign has dipped after so many seconds: down to 0.1 and back, every 0.4 s.
  static float Dip(float animTime);
};

// A stretch of ground, for warnings and for aiming: a centre piece of any width between two end pieces.
class fight_marker_area : public Component {
 public:
  enum class State { showing, hiding };

  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<fight_marker_area>& c);

  void Show(float targetWidth, bool lerpScale);
  // It narrows, and calls back once when nothing is left of it.
  void Hide(std::function<void()> onHideFinished, bool hideImmediate);
  bool IsHiding() const { return state == State::hiding; }
  void Set_width(float width);
  // Of a warning: which share of its time is over, and how far its stripes run on, in stripes.
  void Run(float share, float stripes);

  void Created() override { Set_width(0); }
  void LateFrame() override;

  Ref<engine::Animator> animator;
  Ref<Node> trans_center, trans_left, trans_right;
  // One of each for either half, from its end to the middle. The bright ones meet there when the time is over.
  std::vector<Ref<engine::SpriteRenderer>> stripes, brightStripes;
  float currentWidth = 0, targetWidth = 0;
  float timeShare = 0;
  bool lerpScale = false, hasRun = false;
  State state = State::hiding;
  std::function<void()> onHideFinished;
};

// Where a minion is about to appear.
class fight_marker_minion : public Component {
 public:
  enum class State { showing, hiding };

  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<fight_marker_minion>& c);

  void Show() { state = State::showing; }
  void Hide(std::function<void()> onHideFinished, bool hideImmediate);
  // The hiding animation calls this at its end.
  void OnHideFinished();

  void LateFrame() override;

  Ref<engine::Animator> animator;
  State state = State::hiding;
  std::function<void()> onHideFinished;
};

// Points at the monster that the party was set upon.
class fight_marker_monsterTarget_prefab : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<fight_marker_monsterTarget_prefab>& c);

  // Every size of monster gets the same sign.
  void Refresh(MonsterType type) {}

  void LateFrame() override;

  Ref<engine::SpriteRenderer> sprite_icon;
  float targetHeight = 0;
  float animTime = 0;
};

// A dashed post on the ground where somebody was sent, with that hero's face on it.
class fight_marker_moveTarget_prefab : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<fight_marker_moveTarget_prefab>& c);

  void SetIcon(const engine::Sprite* picture);
  void SetPosition(float x);
  // Without it only the spot on the ground is left.
  void ShowPin(bool isShown);

  void LateFrame() override;

  Ref<engine::SpriteRenderer> sprite_icon, sprite_dash;
  float animTime = 0;
};
