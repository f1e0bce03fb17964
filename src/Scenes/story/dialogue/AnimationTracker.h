#pragma once

#include <functional>
#include <string_view>

#include "Presentation/Animation/KervoPlayableAnimator.h"

namespace KervoStory {

inline constexpr int kNoKey = -1;

struct IntKeyAllocator {
  int NextIndex() { return current_index++; }

  int current_index = 0;
};

namespace DialogueResourceLoader {

// A portrait's clip by its code, such as "default/hop".
const engine::Clip* LoadAnimation(std::string_view code);

}  // namespace DialogueResourceLoader

// Ties an animation key to one clip on one layer of a portrait, and reports that clip's end once. The callback may
// destroy the tracker.
class AnimationTracker : public engine::Object {
 public:
  using Animator = KervoPlayables::KervoPlayableAnimator;
  using Callback = std::function<void(AnimationTracker& tracker, int anim_key)>;

  AnimationTracker(int anim_key, Animator& animator, int layer_index, const engine::Clip* tracking_clip,
                   Callback OnAnimationComplete);
  ~AnimationTracker() override { DeleteCallback(); }

  void DeleteCallback();
  // Its layer has stopped, or its portrait is hidden: the clip will never end.
  bool IsCutOff() const { return !animator->IsActiveAndEnabled() || !animator->isLayerPlaying(layer_index); }

  const int anim_key, layer_index;
  const Ref<Animator> animator;

 private:
  void OnComplete(int layer, const engine::Clip* clip);

  const engine::Clip* tracking_clip;
  Callback OnAnimationComplete;
};

}  // namespace KervoStory
