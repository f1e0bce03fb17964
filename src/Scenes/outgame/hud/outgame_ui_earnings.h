#pragma once

#include <vector>

#include "Utilities/FrameSteps.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Vocabulary.h"

namespace engine {
struct Sprite;
}

// What is earned flies home: pictures burst out of the place where the player saw it, and fly to the counter that keeps
// it. Nobody waits for them. They wait themselves, until the last popup has gone, and then all fly together; whatever
// opens meanwhile covers them.
class outgame_ui_earnings : public Component {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;  // before the counters draw what has just been earned

  static void Describe(Class<outgame_ui_earnings>& c);

  // The counters leave it out until it has flown. Called before its popup is added.
  void HoldBack(const RewardResult& reward);
  // `counted` fires when the amount changes. Without a counter in sight nothing flies.
  void Send(Refresher& counted, const engine::Sprite* picture, Vec3 from);
  // A single coin for a dish that has been sold. There are never many in the air.
  void SendCoin(Vec3 from);
  // What a counter's picture does as more arrives.
  static void Swell(Node& picture);

  void LateFrame() override;
  void Disabled() override;

  const Template* prefab = nullptr;  // one picture

 private:
  struct Bunch {
    Ref<Refresher> counted;
    const engine::Sprite* picture;
    Vec3 from;
  };
  struct Picture {
    Ref<Node> node, goal;
    Ref<Refresher> counted;
    Vec3 from, burst;
    float bend, time;  // below 0 while it waits for those before it
  };

  void Depart(const Bunch& bunch, int count);
  bool Move(Picture& picture);
  void Land(Picture& picture);
  Node& Obtain();

  std::vector<Bunch> waiting;
  std::vector<Picture> flying;
  std::vector<Ref<Node>> pool;
  double lastCoin = Time::Now();  // none while the scene is still being made
};
