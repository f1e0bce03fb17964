#include "Scenes/story/cutscene/story_manager_cutscene.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/Overloads.h"
#include "Scenes/story/cutscene/story_element_cutscene.h"
#include "Scenes/story/cutscene/story_manager_cutscene_portrait_controller.h"
#include "Scenes/story/story.h"

using Cutscene = story_manager_cutscene;

REGISTER_CLASS(story_manager_cutscene);
void Cutscene::Describe(Class<Cutscene>& c) {
  using C = Cutscene;
  c.Base<story_manager>();
  c.Field("portrait_controller", &C::portrait_controller);

  c.Method("play_next_cut", &C::PlayNextCut);
  c.Method("wait_cut_begin", &C::wait_cut_begin);
  c.Method("wait_cut_end", &C::wait_cut_end);
  c.Method("show_portrait", &C::show_portrait);
  c.Method("hide_portrait", &C::hide_portrait);
  c.Method("print", Taking<Id, Id, KervoPivot>(&C::print));
  c.Method("print", Taking<Id, Id, float, KervoPivot>(&C::print));
  c.Method("print_and_wait_user_input", Taking<Id, Id, KervoPivot>(&C::print_and_wait_user_input));
  c.Method("print_and_wait_user_input", Taking<Id, Id, float, KervoPivot>(&C::print_and_wait_user_input));
  c.Method("play_actor_fx", &C::play_actor_fx);
  c.Method("play_actor_anim", Taking<Id, Id, bool>(&C::play_actor_anim));
  c.Method("play_actor_anim", Taking<Id, Id, float, bool>(&C::play_actor_anim));
  c.Method("add_actor_anim", &C::add_actor_anim);
  c.Method("actor_look", &C::actor_look);
  c.Method("play_emoticon", Taking<Id, Id>(&C::play_emoticon));
  c.Method("play_emoticon", Taking<Id, Id, float>(&C::play_emoticon));
  c.Method("stop_emoticon", &C::stop_emoticon);
}

void Cutscene::Initialize(story& scene, const data_story_element& row) {
  story_manager::Initialize(scene, row);
  cutscene_status = StoryStatus::BeforeStart;
  BeginCutscene();
}

void Cutscene::OnSkipClicked() { root->On_Finished(); }

story_element_cutscene& Cutscene::cutscene_elem() const { return dynamic_cast<story_element_cutscene&>(*myElement); }

void Cutscene::PlayNextCut() { myElement->animator->SetTrigger("PlayNextCut"); }

Routine Cutscene::wait_cut_begin(int cut_index) {
  co_await Until([&] { return last_cut_begin == cut_index; });
}

Routine Cutscene::wait_cut_end(int cut_index) {
  co_await Until([&] { return last_cut_ended == cut_index; });
}

Routine Cutscene::show_portrait(Id characterCode, KervoPivot pivot) {
  return portrait_controller->ShowPortrait(characterCode, pivot);
}

Routine Cutscene::hide_portrait(KervoPivot pivot) { return portrait_controller->HidePortrait(pivot); }

void Cutscene::print(Id talker, Id line, float print_speed, KervoPivot talker_pivot) {
  print(talker, line, print_speed);
  portrait_controller->MarkTalker(talker_pivot);
}

Routine Cutscene::print_and_wait_user_input(Id talker, Id line, KervoPivot talker_pivot) {
  return print_and_wait_user_input(talker, line, 1, talker_pivot);
}

Routine Cutscene::print_and_wait_user_input(Id talker, Id line, float print_speed, KervoPivot talker_pivot) {
  print(talker, line, print_speed, talker_pivot);
  co_await wait_user_input();
}

void Cutscene::print_empty() {
  story_manager::print_empty();
  portrait_controller->UnMarkAllTalkers();
}

void Cutscene::play_actor_fx(Id actor_id, Id fx_id) { cutscene_elem().PlayEffect(Concat(actor_id, "/", fx_id)); }

void Cutscene::play_actor_anim(Id actor_id, Id anim, bool loop) {
  const std::string cue = Concat(actor_id, "/", anim);
  loop ? cutscene_elem().PlayAnimationLoop(cue) : cutscene_elem().PlayAnimationOnce(cue);
}

void Cutscene::play_actor_anim(Id actor_id, Id anim, float speed, bool loop) {
  play_actor_anim(actor_id, Concat(anim, "/", speed), loop);
}

void Cutscene::add_actor_anim(Id actor_id, Id anim, bool loop) {
  const std::string cue = Concat(actor_id, "/", anim);
  loop ? cutscene_elem().AddAnimationLoop(cue) : cutscene_elem().AddAnimationOnce(cue);
}

void Cutscene::actor_look(Id actor_id, KervoPivot dir) {
  if (dir == KervoPivot::Right) cutscene_elem().ActorLookRight(actor_id);
  if (dir == KervoPivot::Left) cutscene_elem().ActorLookLeft(actor_id);
}

void Cutscene::play_emoticon(Id actor_id, Id emoticon_id) {
  cutscene_elem().ActorPlayEmoticon(Concat(actor_id, "/", emoticon_id));
}

Routine Cutscene::play_emoticon(Id actor_id, Id emoticon_id, float time) {
  play_emoticon(actor_id, emoticon_id);
  co_await Seconds(time);
  stop_emoticon(actor_id);
}

void Cutscene::stop_emoticon(Id actor_id) { cutscene_elem().ActorStopEmoticon(actor_id); }
