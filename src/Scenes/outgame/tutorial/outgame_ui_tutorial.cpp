/*
 * Finds the first tutorial in table order that is under way, may prompt and has a prefab to swap
 * to, and plays it. `isPlaying` goes up before the search and comes down if nothing is found or
 * the swap fails.
 */
#include "Scenes/outgame/tutorial/outgame_ui_tutorial.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "User/Account/User.h"
#include "User/Progress/Tutorial.h"

DESCRIBE(outgame_ui_tutorial, outgame_ui_dueLayer);

void outgame_ui_tutorial::SearchAndPlay() {
  isPlaying = true;
  for (const auto* row : data::tutorial().list()) {
    if (User::userData->tutorial->Get_element(row)->Get_Status() != UserData::Tutorial::Element::Status::doing)
      continue;
    if (MayPrompt(row->name) && prefabSwapper().CanSwapTo(row->name)) return Play(row);
  }
  isPlaying = false;
}

void outgame_ui_tutorial::Play(const data_tutorial_element* tutorial) {
  if (tutorial && !prefabSwapper().SwapTo(tutorial->name, tutorial)) isPlaying = false;
}

void outgame_ui_tutorial::CloseTutorialAndFindNextTutorial() {
  prefabSwapper().CloseAll();
  SearchAndPlay();
}
