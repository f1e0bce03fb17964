// The scene "storydebug": every story at a tap. One that is played from here does not count as seen.

#include "App/Main.h"
#include "App/SceneTransfer.h"
#include "Data/Language/Language.h"
#include "Data/Tables.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"

class storydebug;

// A button for one story. It refers to the list and the list to it, so its methods are defined
// below, where both classes are complete.
class storydebug_ui_button : public Component {
 public:
  FIELDS(Component, text, OnClick);

  void Initialize(storydebug* owner, const std::string& id);
  void OnClick();

  std::string story_id;

 private:
  Ref<engine::Text> text;
  Ref<storydebug> story_ui;
};

class storydebug : public Component {
 public:
  FIELDS(Component, storyDebugButtonPrefab, storyDebugMainButtonsParent, storyDebugSubButtonsParent,
         ExitStoryDebugScene);

  void Started() override { Initialize(); }
  void Initialize() {
    List("main", *storyDebugMainButtonsParent);
    List("sub", *storyDebugSubButtonsParent);
  }

  void Show_Story_Dialogue(std::string_view story_index) {
    const auto* row = data::story().Get_element(story_index);
    // The callback is a static method, so it needs no list object that would have to outlive the
    // change of scene. When the story ends, it opens this scene afresh.
    Main::ins()->ChangeScene("story", story_InitializeData::BuildStoryData(row, OnCutsceneFinished, true));
  }
  static void OnCutsceneFinished() { Main::ins()->ChangeScene("storydebug"); }
  void ExitStoryDebugScene() { Main::ins()->ChangeScene("outgame"); }

 private:
  void List(std::string_view word, Node& parent) {
    for (const auto* row : data::story().list()) {
      // The word may stand anywhere in the name. A row with both words is listed twice, and a row
      // with neither does not appear.
      if (row->name.find(word) == std::string::npos) continue;
      storyDebugButtonPrefab->Instantiate(parent).Get<storydebug_ui_button>()->Initialize(this, row->name);
    }
  }

  const Template* storyDebugButtonPrefab = nullptr;
  Ref<Node> storyDebugMainButtonsParent, storyDebugSubButtonsParent;
};
REGISTER_CLASS(storydebug);
REGISTER_CLASS(storydebug_ui_button);

void storydebug_ui_button::Initialize(storydebug* owner, const std::string& id) {
  story_ui = owner;
  story_id = id;
  GetNode().SetName(id);
  // The id stands on the first line and the story's title in the current language below it, in
  // brackets.
  text->SetText(Concat(id, "\n(", data_language::Get_element("story_title", id), ")"));
}

void storydebug_ui_button::OnClick() { story_ui->Show_Story_Dialogue(story_id); }
