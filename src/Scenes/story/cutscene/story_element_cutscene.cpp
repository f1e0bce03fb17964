/*
 * Hands requests from the director's events and the script to whoever can meet them: cuts to the
 * manager above, fades to the scene's fader, cues to the actors below. Initialize collects the
 * actors by id, so a cue sent before it finds nobody. A cue is read here just far enough to choose
 * the actor, then passed on whole for the actor to parse itself.
 */
#include "Scenes/story/cutscene/story_element_cutscene.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/story/cutscene/story_cutscene_actor.h"
#include "Scenes/story/cutscene/story_manager_cutscene.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_ui.h"

DESCRIBE(story_element_cutscene, story_element, ActorsHolder, PlayNextCut, OnCutBegin, OnCutEnd, FadeIn, FadeOut,
         WhiteIn, WhiteOut, ActorPlayEmoticon, ActorStopEmoticon, ActorLookRight, ActorLookLeft, PlayAnimationOnce,
         PlayAnimationLoop, AddAnimationOnce, AddAnimationLoop, PlayEffect, StopEffect, PlayStatus);

void story_element_cutscene::Initialize(story& scene) {
  story_element::Initialize(scene);
  // Inactive actors are included, so that one hidden at first can still take cues once a later cut
  // shows it.
  for (story_cutscene_actor* actor : ActorsHolder->GetAllBelow<story_cutscene_actor>(Inactive::Include)) {
    actor->Initialize(scene);
    // For a repeated id, emplace keeps the actor found first. The second is initialised all the
    // same, but no cue reaches it.
    if (!storyActorsDict.emplace(actor->actor_id, actor).second) LogError("Two actors are called ", actor->actor_id);
  }
}

story_cutscene_actor* story_element_cutscene::GetAnimObjectByName(std::string_view actor_id) const {
  const auto found = storyActorsDict.find(actor_id);
  if (found != storyActorsDict.end()) return found->second;
  LogError(actor_id, " Actor not found!");
  return nullptr;
}

// Not through `root`: the first cut begins as the template is copied, before Initialize.
story_manager_cutscene& story_element_cutscene::manager() const {
  // The element must sit below the manager's node, since the result is used without a test.
  return *GetNode().GetAbove<story_manager_cutscene>();
}

void story_element_cutscene::PlayNextCut() { manager().PlayNextCut(); }
void story_element_cutscene::OnCutBegin(int cut_index) { manager().OnCutBegin(cut_index); }
void story_element_cutscene::OnCutEnd(int cut_index) { manager().OnCutEnd(cut_index); }

// The fades run on as routines after the call returns. They go through `root`, so unlike the cut
// events they have to wait for Initialize.
void story_element_cutscene::FadeIn(float time) { StartRoutine(root->ui->fader->IE_FadeIn(time)); }
void story_element_cutscene::FadeOut(float time) { StartRoutine(root->ui->fader->IE_FadeOut(time)); }
void story_element_cutscene::WhiteIn(float time) { StartRoutine(root->ui->fader->IE_WhiteIn(time)); }
void story_element_cutscene::WhiteOut(float time) { StartRoutine(root->ui->fader->IE_WhiteOut(time)); }

void story_element_cutscene::ActorPlayEmoticon(std::string_view raw_param) {
  const ActorCue cue(raw_param);
  story_cutscene_actor* actor = GetAnimObjectByName(cue.actor);
  // The lookup comes first, so an unknown actor is logged even if the cue names no emoticon.
  if (actor && !cue.name.empty()) actor->Play_Emoticon(cue.name);
}

void story_element_cutscene::ActorStopEmoticon(std::string_view raw_param) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->Stop_Emoticon();
}

void story_element_cutscene::PlayStatus(std::string_view raw_param) {
  const ActorCue cue(raw_param);
  // The second part of the cue serves as the status: "pottle/Cook" becomes the status "Cook" with
  // the whole text as its parameter. This is how actors get actions that have no method here.
  if (!cue.name.empty()) Act(cue.name, raw_param);
}

void story_element_cutscene::Act(std::string_view status, std::string_view raw_param) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->PlayAction(status, raw_param);
}

void story_element_cutscene::Turn(std::string_view raw_param, float direction) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->SetDirection(direction);
}
