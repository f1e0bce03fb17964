/*
 * Declares the manager that stands between a story's script and its stage. The cut callbacks are
 * public because the stage's element calls them, while the commands are private and reach the
 * script through Describe. The two sides meet in a pair of stored cut numbers: the callbacks write
 * them and the wait routines read them.
 */
#pragma once

#include "Scenes/story/story_manager.h"
#include "Utilities/Math/KervoPivot.h"

class story_element_cutscene;
class story_manager_cutscene_portrait_controller;

// Plays a story as a staged scene: the script moves the director from cut to cut, gives the actors their cues and
// slides portraits in from the sides.
class story_manager_cutscene : public story_manager {
 public:
  static void Describe(Class<story_manager_cutscene>& c);

  void Initialize(story& scene, const data_story_element& row) override;
  void BeginCutscene() { BeginStory(); }
  void OnSkipClicked() override;

  void PlayNextCut();
  // A plain store that needs nothing set up, since the first cut can begin before Initialize has
  // run.
  void OnCutBegin(int cut_index) { last_cut_begin = cut_index; }
  void OnCutEnd(int cut_index) { last_cut_ended = cut_index; }

  Ref<story_manager_cutscene_portrait_controller> portrait_controller;

 private:
  using story_manager::print;

  story_element_cutscene& cutscene_elem() const;

  Routine wait_cut_begin(int cut_index);
  Routine wait_cut_end(int cut_index);
  Routine show_portrait(Id characterCode, KervoPivot pivot);
  Routine hide_portrait(KervoPivot pivot);
  // Without a speed, the line prints at 1.
  void print(Id talker, Id line, KervoPivot talker_pivot) { print(talker, line, 1, talker_pivot); }
  void print(Id talker, Id line, float print_speed, KervoPivot talker_pivot);
  Routine print_and_wait_user_input(Id talker, Id line, KervoPivot talker_pivot);
  Routine print_and_wait_user_input(Id talker, Id line, float print_speed, KervoPivot talker_pivot);
  void print_empty() override;
  void play_actor_fx(Id actor_id, Id fx_id);
  void play_actor_anim(Id actor_id, Id anim, bool loop);
  void play_actor_anim(Id actor_id, Id anim, float speed, bool loop);
  void add_actor_anim(Id actor_id, Id anim, bool loop);
  void actor_look(Id actor_id, KervoPivot dir);
  void play_emoticon(Id actor_id, Id emoticon_id);
  Routine play_emoticon(Id actor_id, Id emoticon_id, float time);
  void stop_emoticon(Id actor_id);

  // No cut has begun or ended yet. Starting at -1 keeps a wait for cut 0 from passing too soon.
  // Initialize must not reset them, or it would lose a first cut already reported.
  int last_cut_begin = -1, last_cut_ended = -1;
};
