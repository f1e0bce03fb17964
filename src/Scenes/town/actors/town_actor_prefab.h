#pragma once

#include <optional>
#include <string>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Utilities/Vocabulary.h"

class KervoSkinManager;
class skin_prefab_animationmeta;
class town;
class town_actor_emoticon;
class town_actor_prefab;
class town_actor_statemachine;
class town_actor_statemachine_hero;

namespace engine {
struct Sprite;
}

// Finds the animations of a pose in the skin that its actor wears.
class town_actor_prefab_poseresolver {
 public:
  // One animation of the pose's name, or three that start, loop and end it.
  struct PoseMeta {
    PoseMeta(bool isLoop, std::string_view poseName);

    const std::string& poseName() const { return animation; }

    bool isLoop;
    std::string animation, animationBegin, animationLoop, animationEnd;
  };

  explicit town_actor_prefab_poseresolver(const town_actor_prefab& parent) : parent(parent) {}

  // Throws when the skin has no such pose.
  PoseMeta SelectPose(std::string_view poseName) const;
  PoseMeta SelectPoseRandom() const;
  bool CanPlayPose() const;

 private:
  const town_actor_prefab& parent;
};

// What every figure of the town has: a skin, an emoticon balloon, and a machine of named states that it runs late in
// each frame. Its town position is its local x; every line stands at x 0, so that is its world x, too.
class town_actor_prefab : public Component {
 public:
  using PoseMeta = town_actor_prefab_poseresolver::PoseMeta;

  // What the scripted scenes drive. Only actors with the heroes' machine take part in them.
  class InteractionHelper {
   public:
    explicit InteractionHelper(town_actor_prefab& parent) : parent(parent) {}

    void SetPrepareInteraction(float targetPos);
    void OnInteractionFinished();
    bool IsInteracting() const;

   private:
    town_actor_prefab& parent;
  };

  static void Describe(Class<town_actor_prefab>& c);

  // An initialised copy of an actor's template, also while its line is hidden.
  template <class Kind = town_actor_prefab>
  static Kind& Make(const Template& prefab, Node& line, town& root, const Value& initData) {
    return dynamic_cast<Kind&>(MakeAny(prefab, line, root, initData));
  }

  // A kind takes its own init data first, and then calls this.
  virtual void Initialize(town& townRoot, const Value& initData);
  // Back to where the player left it; false when nothing is stored, or that cannot be shown.
  virtual bool LoadActorState();

  // Under which its state is stored, and by which it is found.
  virtual std::string_view actorID() const = 0;
  virtual const engine::Sprite* sdIcon() const { return nullptr; }
  virtual bool isInteracting() const { return interactionHelper.IsInteracting(); }
  virtual bool canInteract() const;

  virtual void GotoUserClickPos(float targetPos, bool stayAfterReachTargetPos);
  virtual void LookAt(float lookPos);
  float currentPos() const { return GetNode().LocalPosition().x; }
  // Whether another than these two stands within `room` of that place, or is on the way there.
  bool IsAnybodyAt(float x, float room, const town_actor_prefab* partner = nullptr) const;
  // -1 left, 1 right.
  int facing() const;

  // Without `canTransitSelf` one that plays already only takes the speed, so a state may ask for it every frame.
  void PlayAnimation(std::string_view anim_id, const AnimationPlay& how = {});
  void AddAnimation(std::string_view anim_id, const AnimationQueue& how) { animation().AddAnimation(anim_id, how); }
  float GetAnimationDuration(std::string_view anim_id) const { return animation().GetAnimationDuration(anim_id); }
  void AddOnAnimationComplete(auto* object, auto method) { animation().AddAnimationCompleteEvent(object, method); }
  void RemoveOnAnimationComplete(auto* object, auto method) {
    animation().RemoveAnimationCompleteEvent(object, method);
  }
  KervoAnimationHelper& animation() const;
  // None for a skin that neither eats nor poses.
  const skin_prefab_animationmeta* animationMeta() const;

  void PlayIdle();
  bool CanPlayPose() const { return poseResolver.CanPlayPose(); }
  // Throws unless it can.
  PoseMeta PlayPoseRandom();

  // None for the other kinds of machine.
  town_actor_statemachine_hero* heroMachine() const;

  void Enabled() override;
  void LateFrame() override;
  void Disabled() override;

  Ref<KervoSkinManager> skinManager;
  Ref<town_actor_emoticon> emoticon;
  Ref<town_actor_statemachine> statemachine;
  town_actor_prefab_poseresolver poseResolver{*this};
  InteractionHelper interactionHelper{*this};
  Ref<town> root;

 protected:
  virtual void InitializeSkin() = 0;

  bool initialized = false;

 private:
  static town_actor_prefab& MakeAny(const Template& prefab, Node& line, town& root, const Value& initData);
};
