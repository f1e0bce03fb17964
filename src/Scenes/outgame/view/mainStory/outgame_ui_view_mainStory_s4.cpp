/*
 * Shows the fourth season's map as one of two groups, story or challenge, and opens a stage's
 * window from its marker. Initialize and the mode buttons set currentState, and Set_MapState shows
 * the group that belongs to it. A group that is shown hands the rows to its markers by position,
 * and each marker keeps its row for the click.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s4.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Unlock.h"
#include "Data/Stages/Seasons.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Stages/Seasons.h"
#include "Utilities/AppServices.h"

namespace {

// One key decides whether the challenge is open and which condition is shown while it is not.
constexpr std::string_view kChallenge = "season4Challenge";

bool IsChallengeOpen() { return User::userData->unlockInfo->Get_IsUnlocked(kChallenge); }

// Takes the rows of either table; SeasonStageOf is chosen by the row's type.
auto& PlayersStage(const auto* row) { return SeasonStageOf(*User::userData, row); }

// Story and challenge markers share this prefix and this language table, so only the stage's name
// tells their cards apart.
void Introduce(StageGauge& gauge, const std::string& stage) {
  gauge.Introduce("stageCard.s4." + stage, data_language::Get_element("s4", stage));
}

}  // namespace

DESCRIBE(outgame_ui_view_mainStory_s4, Component, group_story, group_challenge, obj_mode_story, obj_mode_challenge,
         tutorial_map, tutorial_firstStage, tutorial_mode, OnClick_Try_Goto_Story, OnClick_Try_Goto_Challenge);

void outgame_ui_view_mainStory_s4::Initialize(const Value& value) {
  if (const auto given = value.As<MapState>()) {
    currentState = *given;
  } else if (const auto number = value.As<int>()) {
    // A number is taken as well: 0 is the story, and 1 or any other is the challenge.
    currentState = *number == 0 ? MapState::story : MapState::challenge;
  } else if (!value.IsNone()) {
    // Forgetting the state lets Set_MapState choose afresh from the player's progress.
    currentState.reset();
  }
  Set_MapState();
}

void outgame_ui_view_mainStory_s4::Set_MapState() {
  // The choice is stored, so a challenge that opens later does not switch the map by itself until
  // the state is forgotten.
  if (!currentState) currentState = IsChallengeOpen() ? MapState::challenge : MapState::story;
  const bool isStory = currentState == MapState::story;
  group_story->GetNode().SetActive(isStory);
  obj_mode_story->SetActive(isStory);
  group_challenge->GetNode().SetActive(!isStory);
  obj_mode_challenge->SetActive(!isStory);
}

// Does not ask whether the challenge is open. Its map may be visited early, and the group then
// shows what opens it.
void outgame_ui_view_mainStory_s4::Goto(MapState state) {
  AppServices::Play_SFX("outgame/sfx_paper_pos");
  currentState = state;
  Set_MapState();
}

DESCRIBE(outgame_ui_view_mainStory_s4_group_story, Component, stageList, objectList);

void outgame_ui_view_mainStory_s4_group_story::Enabled() {
  const auto& rows = data::s4().list();
  for (size_t i = 0; i < rows.size(); ++i) {
    const bool unlocked = PlayersStage(rows[i]).Get_isUnlocked();
    // The lists may be shorter than the table, so each is checked for itself. With 10 rows, 8
    // markers and 6 objects, rows 6 and 7 set only a marker, and rows 8 and 9 set nothing.
    if (i < stageList.size()) {
      stageList[i]->GetNode().SetActive(unlocked);
      // Locked stages get their row too, though their marker is hidden.
      stageList[i]->Initialize(rows[i]);
    }
    if (i < objectList.size()) objectList[i]->SetActive(unlocked);
  }
}

DESCRIBE(outgame_ui_view_mainStory_s4_group_challenge, Component, stageList, objectList, obj_Locked, text_unlockInfo);

void outgame_ui_view_mainStory_s4_group_challenge::Enabled() {
  const bool isOpen = IsChallengeOpen();
  obj_Locked->SetActive(!isOpen);
  // Goes by the markers and not by the rows: the whole group opens at once.
  for (const auto& stage : stageList) stage->GetNode().SetActive(isOpen);
  for (const auto& object : objectList) object->SetActive(isOpen);
  if (!isOpen) {
    // Leaves before any row is handed out, so markers that were never drawn keep a null row while
    // the challenge is closed.
    return text_unlockInfo->SetText(UserData::Task::WhatOpens(data::unlockInfo().ConditionOf(kChallenge)));
  }

  const auto& rows = data::s4Challenge().list();
  for (size_t i = 0; i < std::min(rows.size(), stageList.size()); ++i) stageList[i]->Initialize(rows[i]);
}

DESCRIBE(outgame_ui_view_mainStory_s4_group_story_stage, Component, fx_open, gauge, OnClick);

// The row must not be null, as its name and progress are read at once. The pointer is kept for
// OnClick, so the row has to outlive the marker's use of it.
void outgame_ui_view_mainStory_s4_group_story_stage::Initialize(const data_s4_element* targetData) {
  myData = targetData;
  const auto& stage = PlayersStage(myData);
  Introduce(gauge, myData->name);
  gauge.Draw(stage);
  fx_open->SetActive(!stage.Get_IsCleared(1));
}

void outgame_ui_view_mainStory_s4_group_story_stage::OnClick() {
  // A click before Initialize finds no row, and one on a locked stage is ignored without a
  // message.
  if (!myData || !PlayersStage(myData).Get_isUnlocked()) return;
  outgame::Ui().window->Open("stageS4",
                             outgame_ui_window_stageS4_InitData{outgame_ui_view_mainStory_s4_MapState::story, myData});
}

DESCRIBE(outgame_ui_view_mainStory_s4_group_challenge_stage, Component, img_glow, gauge, OnClick);

void outgame_ui_view_mainStory_s4_group_challenge_stage::Initialize(const data_s4Challenge_element* targetData) {
  myData = targetData;
  const auto& stage = PlayersStage(myData);
  Introduce(gauge, myData->name);
  gauge.Draw(stage);
  img_glow->SetActive(!stage.Get_IsAllCleared());
}

void outgame_ui_view_mainStory_s4_group_challenge_stage::OnClick() {
  // Asks for the challenge as a whole, not for this stage's own unlocking as the story marker
  // does.
  if (!myData || !IsChallengeOpen()) return;
  outgame::Ui().window->Open("stageS4Challenge", outgame_ui_window_stageS4Challenge_InitData{
                                                     outgame_ui_view_mainStory_s4_MapState::challenge, myData});
}
