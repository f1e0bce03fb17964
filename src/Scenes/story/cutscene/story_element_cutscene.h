#pragma once

#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Scenes/story/story_element.h"

class story_cutscene_actor;
class story_manager_cutscene;

// The stage of a cutscene: its actors by id, and all that the director's events and the script can ask of them.
// A `raw_param` is a cue (see ActorCue), such as "pottle/Walk/1.5".
class story_element_cutscene : public story_element {
 public:
  static void Describe(Class<story_element_cutscene>& c);

  void Initialize(story& scene) override;
  // None, and a log line, for an unknown id.
  story_cutscene_actor* GetAnimObjectByName(std::string_view actor_id) const;

  void PlayNextCut();
  void OnCutBegin(int cut_index);
  void OnCutEnd(int cut_index);

  void FadeIn(float time);
  void FadeOut(float time);
  void WhiteIn(float time);
  void WhiteOut(float time);

  void ActorPlayEmoticon(std::string_view raw_param);
  void ActorStopEmoticon(std::string_view raw_param);
  void ActorLookRight(std::string_view raw_param) { Turn(raw_param, 1); }
  void ActorLookLeft(std::string_view raw_param) { Turn(raw_param, -1); }
  void PlayAnimationOnce(std::string_view raw_param) { Act("PlayAnimationOnce", raw_param); }
  void PlayAnimationLoop(std::string_view raw_param) { Act("PlayAnimationLoop", raw_param); }
  void AddAnimationOnce(std::string_view raw_param) { Act("AddAnimationOnce", raw_param); }
  void AddAnimationLoop(std::string_view raw_param) { Act("AddAnimationLoop", raw_param); }
  void PlayEffect(std::string_view raw_param) { Act("PlayEffect", raw_param); }
  void StopEffect(std::string_view raw_param) { Act("StopEffect", raw_param); }
  void PlayStatus(std::string_view raw_param);

  Ref<Node> ActorsHolder;

 private:
  story_manager_cutscene& manager() const;
  void Act(std::string_view status, std::string_view raw_param);
  void Turn(std::string_view raw_param, float direction);

  engine::NameMap<Ref<story_cutscene_actor>> storyActorsDict;
};
