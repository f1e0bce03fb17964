#include "Scenes/story/cutscene/story_element_cutscene.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/cutscene/story_cutscene_actor.h"
#include "Scenes/story/cutscene/story_manager_cutscene.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_ui.h"

using Stage = story_element_cutscene;

REGISTER_CLASS(story_element_cutscene);
void Stage::Describe(Class<Stage>& c) {
  c.Base<story_element>();
  c.Field("ActorsHolder", &Stage::ActorsHolder);
  c.Method("PlayNextCut", &Stage::PlayNextCut);
  c.Method("OnCutBegin", &Stage::OnCutBegin);
  c.Method("OnCutEnd", &Stage::OnCutEnd);
  c.Method("FadeIn", &Stage::FadeIn);
  c.Method("FadeOut", &Stage::FadeOut);
  c.Method("WhiteIn", &Stage::WhiteIn);
  c.Method("WhiteOut", &Stage::WhiteOut);
  c.Method("PlaySFX", &Stage::PlaySFX);
  c.Method("ActorPlayEmoticon", &Stage::ActorPlayEmoticon);
  c.Method("ActorStopEmoticon", &Stage::ActorStopEmoticon);
  c.Method("ActorLookRight", &Stage::ActorLookRight);
  c.Method("ActorLookLeft", &Stage::ActorLookLeft);
  c.Method("PlayAnimationOnce", &Stage::PlayAnimationOnce);
  c.Method("PlayAnimationLoop", &Stage::PlayAnimationLoop);
  c.Method("AddAnimationOnce", &Stage::AddAnimationOnce);
  c.Method("AddAnimationLoop", &Stage::AddAnimationLoop);
  c.Method("PlayEffect", &Stage::PlayEffect);
  c.Method("StopEffect", &Stage::StopEffect);
  c.Method("PlayStatus", &Stage::PlayStatus);
}

void Stage::Initialize(story& scene) {
  story_element::Initialize(scene);
  for (story_cutscene_actor* actor : ActorsHolder->GetAllBelow<story_cutscene_actor>(Inactive::Include)) {
    actor->Initialize(scene);
    if (!storyActorsDict.emplace(actor->actor_id, actor).second) LogError("Two actors are called ", actor->actor_id);
  }
}

story_cutscene_actor* Stage::GetAnimObjectByName(std::string_view actor_id) const {
  const auto found = storyActorsDict.find(actor_id);
  if (found != storyActorsDict.end()) return found->second;
  LogError(actor_id, " Actor not found!");
  return nullptr;
}

// Not through `root`: the first cut begins as the template is copied, before Initialize.
story_manager_cutscene& Stage::manager() const { return *GetNode().GetAbove<story_manager_cutscene>(); }

void Stage::PlayNextCut() { manager().PlayNextCut(); }
void Stage::OnCutBegin(int cut_index) { manager().OnCutBegin(cut_index); }
void Stage::OnCutEnd(int cut_index) { manager().OnCutEnd(cut_index); }

void Stage::FadeIn(float time) { StartRoutine(root->ui->fader->IE_FadeIn(time)); }
void Stage::FadeOut(float time) { StartRoutine(root->ui->fader->IE_FadeOut(time)); }
void Stage::WhiteIn(float time) { StartRoutine(root->ui->fader->IE_WhiteIn(time)); }
void Stage::WhiteOut(float time) { StartRoutine(root->ui->fader->IE_WhiteOut(time)); }
void Stage::PlaySFX(std::string_view sfx_path) { Main::ins()->Sound->Play_SFX(sfx_path); }

void Stage::ActorPlayEmoticon(std::string_view raw_param) {
  const ActorCue cue(raw_param);
  story_cutscene_actor* actor = GetAnimObjectByName(cue.actor);
  if (actor && !cue.name.empty()) actor->Play_Emoticon(cue.name);
}

void Stage::ActorStopEmoticon(std::string_view raw_param) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->Stop_Emoticon();
}

void Stage::PlayStatus(std::string_view raw_param) {
  const ActorCue cue(raw_param);
  if (!cue.name.empty()) Act(cue.name, raw_param);
}

void Stage::Act(std::string_view status, std::string_view raw_param) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->PlayAction(status, raw_param);
}

void Stage::Turn(std::string_view raw_param, float direction) {
  if (auto* actor = GetAnimObjectByName(ActorCue(raw_param).actor)) actor->SetDirection(direction);
}
