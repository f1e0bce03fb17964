/*
 * Builds 1,000 groups of 19 leaves, 20,000 nodes with a Grower each, below an inactive node, so
 * that waking them can be timed apart from making them.
 */
#include "Engine/Core/Time.h"
#include "Engine/Tree/Node.h"
#include "Scenes.h"

using namespace engine;

namespace {

class Grower : public Component {
 public:
  void Frame() override {
    age += Time::Delta();
    GetNode().SetLocalPosition({age, 0, 0});
  }

 private:
  float age = 0;
};

}  // namespace

Node& BuildTreeAsleep(Node& root) {
  Node& tree = root.AddChild("tree", false);
  for (int i = 0; i < 1000; ++i) {
    Node& group = tree.AddChild("group");
    group.Add<Grower>();
    for (int k = 0; k < 19; ++k) group.AddChild("leaf").Add<Grower>();
  }
  return tree;
}
