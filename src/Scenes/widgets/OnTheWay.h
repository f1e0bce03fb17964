#pragma once

#include "Utilities/Notification/Refresher.h"

namespace engine {
class Node;
}

// What the player holds already, but has not seen arrive: its pictures are still on their way to the counter. The
// counters leave it out, so that spending shows at once and earning when it lands.
namespace OnTheWay {

// `counted` fires when the amount changes, and so names what is counted.
// Never more than the player still holds: what was earned may be spent before it lands.
double Of(const Refresher& counted, double held);
void Add(Refresher& counted, double amount);
// The counters draw themselves anew.
void Land(const Refresher& counted);
void LandAll();

// A counter that pictures can fly to.
class Goal {
 public:
  virtual Refresher* Counted() = 0;
  virtual engine::Node* Picture() = 0;

 protected:
  ~Goal() = default;
};

}  // namespace OnTheWay
