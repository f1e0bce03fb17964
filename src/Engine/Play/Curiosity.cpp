#include "Engine/Play/Curiosity.h"

#include <algorithm>
#include <vector>

#include "Engine/Play/Sight.h"
#include "Engine/Tree/Node.h"
#include "Engine/Tree/World.h"

namespace engine {

Node* Curiosity::Next() {
  std::map<std::string, std::vector<Node*>> inReach;
  World::Root().Visit(
      [&](Node& node) {
        if (sight::Answers(node) && sight::IsVisible(node) && sight::IsInReach(node))
          inReach[node.Path()].push_back(&node);
      },
      Inactive::Skip);
  if (inReach.empty()) return nullptr;

  constexpr int kLooks = 8;
  auto chosen = inReach.end();
  for (int look = 0; look < kLooks; ++look) {
    const auto seen = std::next(inReach.begin(), Roll(static_cast<int>(inReach.size())));
    if (chosen == inReach.end() || presses[seen->first] < presses[chosen->first]) chosen = seen;
  }
  ++presses[chosen->first];
  return chosen->second[Roll(static_cast<int>(chosen->second.size()))];
}

}  // namespace engine
