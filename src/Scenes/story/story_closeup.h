#pragma once

#include <string>
#include <string_view>

#include "Engine/Animation/Skeleton.h"
#include "Utilities/Vocabulary.h"

// The talker's face in the talk box. It draws the very figure that stands on the stage, so the two never wear different
// faces. For a voice from elsewhere it is a figure of its own, at ease.
class story_closeup : public engine::Skeleton {
 public:
  static void Describe(Class<story_closeup>& c);
  // Whoever stands below `stage` under that code, in whichever pose or clothes: hero_000 may stand there as
  // hero_000_at_ease or hero.hero_000.default.000.
  static engine::Skeleton* FindOnStage(const Node& stage, std::string_view code);

  // False when there is no such figure: an empty talker.
  bool Show(std::string_view talker_id, const Node& whereToLook);
  const engine::Skeleton* OnStage() const { return onStage; }

  void Animate() override;
  void Submit(engine::Batch& batch) override;

 private:
  void Cut(const engine::Rig& rig);
  bool HasSteppedIn();

  std::string talker;
  Ref<const Node> stage;
  Ref<engine::Skeleton> onStage;
  float untilNextLook = 0;
  int head = 0;    // the bone that it follows …
  Vec2 middle{};   // … and the picture's middle, as seen from that bone
  float side = 1;  // in drawing units
};
