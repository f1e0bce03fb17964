#pragma once

#include <cstdint>
#include <map>
#include <random>
#include <string>

namespace engine {

class Node;

// Chooses what a restless player presses next: anything in reach that answers, and rather what it has pressed less. So
// it gets out of every corner, and long lists of the same thing don't hold it.
class Curiosity {
 public:
  // With dice of its own: those of the game are rolled by its rules.
  explicit Curiosity(uint32_t seed) : dice(seed) {}

  // From 0 up to but not including `sides`.
  int Roll(int sides) { return static_cast<int>(dice() % sides); }
  // None while nothing on the screen answers a press.
  Node* Next();

 private:
  std::mt19937 dice;
  std::map<std::string, int> presses;  // by path
};

}  // namespace engine
