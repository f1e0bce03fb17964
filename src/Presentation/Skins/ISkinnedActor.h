#pragma once

// What a skin needs of the fight actor on its node, which derives from this.
class ISkinnedActor {
 public:
  virtual float HurtWidth() const = 0;

 protected:
  ~ISkinnedActor() = default;
};
