/*
 * Loads dialogue clips by code, and reports the end of one tracked clip on one animator layer
 * before it unsubscribes for good.
 */
#include "Scenes/story/dialogue/AnimationTracker.h"

#include "Engine/Animation/Clip.h"

namespace KervoStory {

const engine::Clip* DialogueResourceLoader::LoadAnimation(std::string_view code) {
  return engine::Clip::Load(Concat("story/animation/dialogue/portrait_slot/", code));
}

AnimationTracker::AnimationTracker(int anim_key, Animator& animator, int layer_index, const engine::Clip* tracking_clip,
                                   Callback OnAnimationComplete)
    : anim_key(anim_key),
      layer_index(layer_index),
      animator(&animator),
      tracking_clip(tracking_clip),
      OnAnimationComplete(std::move(OnAnimationComplete)) {
  // Without a callback there is no subscription, and the end of the clip goes unreported.
  if (this->OnAnimationComplete) animator.AddOnAnimationComplete(layer_index, this, &AnimationTracker::OnComplete);
}

void AnimationTracker::DeleteCallback() {
  if (animator) animator->RemoveOnAnimationComplete(layer_index, this, &AnimationTracker::OnComplete);
}

void AnimationTracker::OnComplete(int layer, const engine::Clip* clip) {
  if (layer != layer_index || clip != tracking_clip) return;
  // Subscription and member are both given up before the call, since `this` may be gone after it;
  // the function itself lives on in a temporary until it returns.
  DeleteCallback();
  std::exchange(OnAnimationComplete, {})(*this, anim_key);
}

}  // namespace KervoStory
