#include "Scenes/story/story.h"

#include "App/Main.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/story/story_manager.h"
#include "Scenes/story/story_ui.h"
#include "User/Account/User.h"
#include "User/Progress/Story.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(story, Component, isTestMode, storyID, ui, prefab_cutsceneManager, prefab_dialogueManager,
         prefabVarietyPooler);

void story::Created() {
  if (!isTestMode) return;
  for (story_manager* old : GetNode().GetAllBelow<story_manager>(Inactive::Include)) old->GetNode().Destroy();
  Initialize(InitializeData::BuildStoryData(data::story().Get_element(storyID), {}, true));
}

void story::Initialize(const Value& value) {
  if (currentManager) return;  // In test mode it has begun before the swapper asks it to.
  if (const auto* given = value.As<InitializeData>()) initData = *given;
  const data_story_element* row = initData.storyData;
  if (!row) {
    LogError("The story scene was opened without a story");
    StartRoutine(FinishInNextFrame());
    return;
  }
  if (!initData.isTest && User::userData) User::userData->story->Set_Viewed(row);
  ui->Initialize(*this);

  const bool isDialogue = row->storyDirectionType == data_story_element::StoryDirectionType::Dialogue;
  currentManager =
      (isDialogue ? prefab_dialogueManager : prefab_cutsceneManager)->Instantiate(GetNode()).Get<story_manager>();
  try {
    currentManager->Initialize(*this, *row);
  } catch (...) {
    // A story that cannot begin must not stand between the player and the game.
    engine::LogException(Concat("Story ", row->name));
    StartRoutine(FinishInNextFrame());
  }
}

// Not at once: the scene change that is calling Initialize has to complete its swap first.
Routine story::FinishInNextFrame() {
  co_await NextFrame();
  On_Finished();
}

void story::On_Finished() {
  if (std::exchange(hasFinished, true)) return;
  if (initData.OnStoryFinished) return initData.OnStoryFinished();
  // A preview has no player, and so no home to go to.
  User::userData ? Main::ins()->ChangeScene("outgame") : Main::ins()->ForceAppQuit();
}

void story::On_Esc() { ui->ToggleWarning(); }

story_manager* story::manager() const { return currentManager; }

std::string_view story::storySheetName() const { return initData.storyData->storySheetName(); }
