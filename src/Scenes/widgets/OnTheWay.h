#pragma once

#include <vector>

#include "Utilities/Notification/Refresher.h"

namespace engine {
class Node;
struct Sprite;
}  // namespace engine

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

// What was earned in another scene, and shown there. Home takes it over as it is made, and lets it fly in.
struct Luggage {
  engine::Ref<Refresher> counted;
  const engine::Sprite* picture = nullptr;
  double amount = 0;
};
void TakeHome(const Luggage& thing);
std::vector<Luggage> Unpack();

// A counter that pictures can fly to.
class Goal {
 public:
  virtual Refresher* Counted() = 0;
  virtual engine::Node* Picture() = 0;
  // What it has drawn last, or is rolling to.
  virtual double Counts() const = 0;

 protected:
  ~Goal() = default;
};

}  // namespace OnTheWay
