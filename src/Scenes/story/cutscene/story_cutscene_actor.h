#pragma once

#include <string>
#include <string_view>

#include "Utilities/Vocabulary.h"

class KervoAnimationHelper;
class KervoSkinManager;
class story;
namespace engine {
class Animator;
}

// "actor/name/speed", of which the last two may be missing. It points into the text.
struct ActorCue {
  explicit ActorCue(std::string_view raw_param);

  std::string_view actor, name;
  float speed = 1;
};

// A character or prop of a cutscene that takes cues by its id. It can turn round, and has a balloon that stays
// readable when it does.
class story_cutscene_actor : public Component {
 public:
  static void Describe(Class<story_cutscene_actor>& c);

  void Initialize(story& scene);
  virtual void PlayAction(std::string_view status, std::string_view parameter) = 0;
  // A face over whatever the body does, until the next; none: that of the body's own animation.
  virtual void WearFace(std::string_view animation) {}

  // 1 faces right, -1 left.
  float direction_x() const;
  void SetDirection(float next_direction);
  void RefreshEmoticonPivot(float direction);
  void Play_Emoticon(std::string_view emoticon_id);
  void Stop_Emoticon();

  void Created() override;

  Ref<Node> emoticon_pivot;
  Ref<engine::Animator> emoticon_animator;
  std::string actor_id;
  Ref<story> root;

 private:
  Vec3 emoticon_pivot_initial_localpos{};
};

// An actor with the animation facade and a skin manager on its node.
class story_cutscene_actor_gameobj : public story_cutscene_actor {
 public:
  static void Describe(Class<story_cutscene_actor_gameobj>& c);

  void PlayAction(std::string_view status, std::string_view parameter) override;
  void WearFace(std::string_view animation) override;
  KervoAnimationHelper& animationHelper();
  KervoSkinManager& skinManager();

  // So that it breathes before its first cue.
  void Started() override { Prepare(); }

 private:
  void Prepare();
  void PullPunch() {}  // An attack animation expects somebody to land its blow.

  Ref<KervoAnimationHelper> _animHelper;
  Ref<KervoSkinManager> _skinManager;
};

// The same, and its effects can be stopped.
class story_cutscene_actor_skelanim : public story_cutscene_actor_gameobj {
 public:
  static void Describe(Class<story_cutscene_actor_skelanim>& c);
  void PlayAction(std::string_view status, std::string_view parameter) override;
};

// The cook with the wagon: both cook, or both rest.
class story_cutscene_actor_player : public story_cutscene_actor {
 public:
  static void Describe(Class<story_cutscene_actor_player>& c);
  void PlayAction(std::string_view action, std::string_view parameter) override;

  Ref<KervoAnimationHelper> playerSkelanim;
  Ref<engine::Animator> wagon;
};
