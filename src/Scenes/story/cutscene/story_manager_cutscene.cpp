/*
 * Turns the script's commands into cues, waits and portraits. PlayNextCut triggers the director's
 * animator, the director's events come back through the element to OnCutBegin and OnCutEnd, and
 * the waiting routines notice the stored number. Commands for actors are written as the same
 * slash-separated cues that the director sends, so both take one path through the element.
 * Printing a line also tells the portrait controller who is talking.
 */
#include "Scenes/story/cutscene/story_manager_cutscene.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/Overloads.h"
#include "Scenes/story/cutscene/story_cutscene_actor.h"
#include "Scenes/story/cutscene/story_element_cutscene.h"
#include "Scenes/story/cutscene/story_manager_cutscene_portrait_controller.h"
#include "Scenes/story/story.h"

REGISTER_CLASS(story_manager_cutscene);
void story_manager_cutscene::Describe(Class<story_manager_cutscene>& c) {
  using C = story_manager_cutscene;
  c.Base<story_manager>();
  MEMBERS(portrait_controller);
  c.Method("play_next_cut", &C::PlayNextCut);
  MEMBERS(wait_cut_begin, wait_cut_end, show_portrait, hide_portrait);
  // Overloads share one script name, and Taking picks each by its parameter types. A new overload
  // needs a line of its own here before a script can call it.
  c.Method("print", Taking<Id, Id, KervoPivot>(&C::print));
  c.Method("print", Taking<Id, Id, float, KervoPivot>(&C::print));
  c.Method("print_and_wait_user_input", Taking<Id, Id, KervoPivot>(&C::print_and_wait_user_input));
  c.Method("print_and_wait_user_input", Taking<Id, Id, float, KervoPivot>(&C::print_and_wait_user_input));
  MEMBERS(play_actor_fx);
  c.Method("play_actor_anim", Taking<Id, Id, bool>(&C::play_actor_anim));
  c.Method("play_actor_anim", Taking<Id, Id, float, bool>(&C::play_actor_anim));
  MEMBERS(add_actor_anim, actor_look);
  c.Method("play_emoticon", Taking<Id, Id>(&C::play_emoticon));
  c.Method("play_emoticon", Taking<Id, Id, float>(&C::play_emoticon));
  MEMBERS(stop_emoticon);
}

void story_manager_cutscene::Initialize(story& scene, const data_story_element& row) {
  story_manager::Initialize(scene, row);
  cutscene_status = StoryStatus::BeforeStart;
  BeginCutscene();
}

// Skipping finishes the whole story, not just the current cut.
void story_manager_cutscene::OnSkipClicked() { root->On_Finished(); }

story_element_cutscene& story_manager_cutscene::cutscene_elem() const {
  // The cast is to a reference, so an element of another type throws std::bad_cast instead of
  // giving null.
  return dynamic_cast<story_element_cutscene&>(*myElement);
}

void story_manager_cutscene::PlayNextCut() { myElement->animator->SetTrigger("PlayNextCut"); }

Routine story_manager_cutscene::wait_cut_begin(int cut_index) {
  // Compares with the latest cut to begin, so a cut already under way lets the script pass at
  // once. The match is exact: waiting for 2 when 3 has begun goes on until 2 begins again. The
  // parameter lives in the routine's frame, which lets the lambda refer to it across the wait.
  co_await Until([&] { return last_cut_begin == cut_index; });
}

Routine story_manager_cutscene::wait_cut_end(int cut_index) {
  co_await Until([&] { return last_cut_ended == cut_index; });
}

Routine story_manager_cutscene::show_portrait(Id characterCode, KervoPivot pivot) {
  return portrait_controller->ShowPortrait(characterCode, pivot);
}

Routine story_manager_cutscene::hide_portrait(KervoPivot pivot) { return portrait_controller->HidePortrait(pivot); }

void story_manager_cutscene::print(Id talker, Id line, float print_speed, KervoPivot talker_pivot) {
  // With three arguments this is the inherited print, which writes the line but knows nothing of
  // portraits.
  print(talker, line, print_speed);
  portrait_controller->MarkTalker(talker_pivot);
}

Routine story_manager_cutscene::print_and_wait_user_input(Id talker, Id line, KervoPivot talker_pivot) {
  return print_and_wait_user_input(talker, line, 1, talker_pivot);
}

Routine story_manager_cutscene::print_and_wait_user_input(Id talker, Id line, float print_speed,
                                                          KervoPivot talker_pivot) {
  print(talker, line, print_speed, talker_pivot);
  co_await wait_user_input();
}

void story_manager_cutscene::print_empty() {
  story_manager::print_empty();
  // With the text gone nobody is talking, so no portrait may stay marked.
  portrait_controller->UnMarkAllTalkers();
}

void story_manager_cutscene::play_actor_fx(Id actor_id, Id fx_id) {
  cutscene_elem().PlayEffect(Concat(actor_id, "/", fx_id));
}

void story_manager_cutscene::play_actor_anim(Id actor_id, Id anim, bool loop) {
  story_cutscene_actor* actor = cutscene_elem().GetAnimObjectByName(actor_id);
  if (!actor) return;
  const bool isFace = anim.starts_with("Face_");
  // A face goes over the body's animation and leaves it running, so `loop` has no say and the
  // method ends early. Any other animation takes the face off first: "Face_Smile" is worn, and a
  // following "Walk" removes it and sends "pottle/Walk".
  actor->WearFace(isFace ? anim : "");
  if (isFace) return;
  const std::string cue = Concat(actor_id, "/", anim);
  loop ? cutscene_elem().PlayAnimationLoop(cue) : cutscene_elem().PlayAnimationOnce(cue);
}

void story_manager_cutscene::play_actor_anim(Id actor_id, Id anim, float speed, bool loop) {
  // The speed travels inside the name: "Walk" at 1.5 becomes "Walk/1.5", and the call then puts
  // the actor in front to make the full cue "pottle/Walk/1.5".
  play_actor_anim(actor_id, Concat(anim, "/", speed), loop);
}

// Queues behind what is playing, and so leaves the face alone, unlike play_actor_anim.
void story_manager_cutscene::add_actor_anim(Id actor_id, Id anim, bool loop) {
  const std::string cue = Concat(actor_id, "/", anim);
  loop ? cutscene_elem().AddAnimationLoop(cue) : cutscene_elem().AddAnimationOnce(cue);
}

void story_manager_cutscene::actor_look(Id actor_id, KervoPivot dir) {
  if (dir == KervoPivot::Right) cutscene_elem().ActorLookRight(actor_id);
  if (dir == KervoPivot::Left) cutscene_elem().ActorLookLeft(actor_id);
}

void story_manager_cutscene::play_emoticon(Id actor_id, Id emoticon_id) {
  cutscene_elem().ActorPlayEmoticon(Concat(actor_id, "/", emoticon_id));
}

Routine story_manager_cutscene::play_emoticon(Id actor_id, Id emoticon_id, float time) {
  // The overload without a time opens the emoticon at once; only the closing waits. A script that
  // does not wait for this routine can go on meanwhile.
  play_emoticon(actor_id, emoticon_id);
  co_await Seconds(time);
  stop_emoticon(actor_id);
}

void story_manager_cutscene::stop_emoticon(Id actor_id) { cutscene_elem().ActorStopEmoticon(actor_id); }
