#pragma once

#include <vector>

#include "Engine/Tree/Node.h"

// Shows the nodes that are meant for one platform and hides those of the others. The desktop stands in for an Android
// phone.
class ObjectEnabler_ByPlatform : public engine::Component {
 public:
  using Nodes = std::vector<engine::Ref<engine::Node>>;

  static void Describe(engine::Class<ObjectEnabler_ByPlatform>& c);
  void Created() override { OnAndroid(); }

  void OnAndroid() { ShowOnly(android); }
  void OnIOS() { ShowOnly(ios); }
  void OnFallback() { ShowOnly(fallback); }

  Nodes ios, android, fallback;

 private:
  void ShowOnly(const Nodes& chosen);
};
