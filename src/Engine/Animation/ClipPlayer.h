#pragma once

#include <memory>
#include <string>

#include "Engine/Tree/Component.h"

namespace engine {

struct Clip;
class ClipGraph;

// Plays one clip on frame time: for what needs no states, such as a pulse or a panel that pops up.
class ClipPlayer : public Component {
 public:
  static void Describe(Class<ClipPlayer>& c);
  ClipPlayer();
  ~ClipPlayer() override;

  // From the start; the first pose is there at once.
  void Play();
  // The pose stays as it is.
  void Stop() { playing = false; }
  bool IsPlaying() const { return playing; }

  void Enabled() override;
  void Animate() override;
  void Disabled() override { Stop(); }

  const Clip* clip = nullptr;
  bool playsWhenEnabled = true;
  float speed = 1;

 private:
  std::string Problem() const;

  std::unique_ptr<ClipGraph> graph;
  bool playing = false;
};

}  // namespace engine
