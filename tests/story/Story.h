/*
 * The fixture brings up the application's prefab and runs the real story prefab below the same
 * root, with script files taken from a temporary folder that is added as a resource root. Data and
 * that root come first in the constructor, because the prefabs instantiated afterwards rely on
 * them. Play replaces a script, opens its story and steps one frame; tests then move time on with
 * Wait and send input with Tap. The accessors reach through the scene that Open made last, so they
 * need one to be open.
 */
#pragma once

#include <gtest/gtest.h>

#include <deque>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Assets/Template.h"
#include "Engine/Platform/Files.h"
#include "Engine/Play/Playthrough.h"
#include "Engine/Tree/World.h"
#include "Engine/Ui/Text.h"
#include "Scenes/story/story.h"
#include "Scenes/story/story_element.h"
#include "Scenes/story/story_manager.h"
#include "Scenes/story/story_manager_talkbox.h"
#include "Scenes/story/story_manager_talkbox_Printer.h"
#include "doubles/GameTest.h"

// The real story scene below the application's root. A test may give a story another script, whose lines are then
// their own codes: print("", "Hello") says "Hello".
class Story : public GameTest {
 protected:
  using State = KervoStory::TalkboxPrintState;
  static constexpr const char *kDialogue = "main_001", *kCutscene = "main_049";

  Story() {
    if (!data::IsLoaded()) data::Load();
    engine::Resources::AddRoot(scripts.Path());
    Template::Load("prefabs/app/main_debug")->Instantiate(engine::World::Root());
    Main::ins()->options->Set_language("en");
    engine::SetLogFilter(engine::LogLevel::Warning);
    player.StepFrames(1);
  }
  ~Story() override { engine::Resources::RemoveRoot(scripts.Path()); }

  static const data_story_element* Row(std::string_view name) { return data::story().Get_element(name); }

  void Rewrite(std::string_view name, std::string_view script) {
    engine::files::Replace(Concat(scripts.Path(), "/text/story/", name, ".txt"), script);
  }

  void Open(std::string_view name) {
    // The count is reset after the old scene is destroyed, so a completion call made during the
    // destruction is not taken for the new story's.
    if (scene) scene->GetNode().Destroy();
    finished = 0;
    scene = Template::Load("prefabs/scenes/story")->Instantiate(engine::World::Root()).Get<story>();
    scene->Initialize(story::InitializeData::BuildStoryData(
        Row(name), [this] { ++finished; }, true));
  }

  // Returns after the script's first frame.
  void Play(std::string_view name, std::string_view script) {
    // The adapter has to be set before Open, because the script prints its first line within the
    // one frame stepped below.
    data_language::Set_adapter(std::make_shared<LinesAreTheirCodes>());
    Rewrite(name, script);
    Open(name);
    player.StepFrames(1);
  }

  // Time passes in whole frames of 1/60 s, rounded to the nearest: 0.1 s is 6 frames and 0.19 s is
  // 11.
  void Wait(float seconds) { player.StepFrames(static_cast<int>(std::lround(seconds * 60))); }
  void Tap() { scene->manager()->OnClickScreen(); }
  KervoStory::story_manager_talkbox& box() { return *scene->manager()->talkbox; }
  State state() { return box().printer->printState(); }
  std::string Line() { return box().talkText->GetText(); }
  template <class T>
  T& The() {
    return *scene->GetNode().GetBelow<T>(Inactive::Include);
  }

  engine::files::TemporaryFolder scripts;
  engine::Playthrough player;
  Ref<story> scene;
  int finished = 0;

 private:
  struct LinesAreTheirCodes : data_language::ReaderAdapter {
    const std::string& Get_element(std::string_view sheet, std::string_view code, std::string_view) const override {
      return Get_element(sheet, code);
    }
    const std::string& Get_element(std::string_view sheet, std::string_view code) const override {
      return texts.emplace_back(sheet == "character" ? Concat("Name of ", code) : Concat(code));
    }
    // Lookups return references, and a deque leaves those valid when it grows at the end. A vector
    // would move its strings and break the earlier ones.
    mutable std::deque<std::string> texts;
  };
};
