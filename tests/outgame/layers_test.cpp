/*
 * Checks how the layers of the outgame UI share the screen: which opens first on arrival, which
 * one the back key reaches, how popups queue and how a timed piece of work ends. The fixture
 * writes small templates into an asset folder of its own and registers it, so that layers can open
 * a Probe by name. Probes, due layers and callbacks append to the shared list heard, and the tests
 * compare its content and order.
 */
#include <filesystem>

#include "App/Main_Options.h"
#include "Data/Stages/OneTimeStage.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/hud/outgame_ui_top.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/outgame/selector/outgame_ui_selector_working.h"
#include "Utilities/Widgets/ui_button.h"
#include "outgame/Outgame.h"

using testing::ElementsAre;
using testing::IsEmpty;
using ViewType = outgame::ViewType;

namespace {

// Shared by the probes and callbacks of this file; the fixture's constructor empties it, so
// entries do not leak from one test into the next.
std::vector<std::string> heard;

// The flag chooses both the queueing rule and the default template, "probe" or "single". It also
// makes two distinct types, which Probe has to ask for separately.
template <bool kStackable>
struct Note : outgame_ui_popup::IInitData {
  explicit Note(std::string text, std::string_view prefab = kStackable ? "probe" : "single")
      : IInitData(prefab, kStackable), text(std::move(text)) {}
  std::string text;
};

// A screen of any layer that reports what it is told.
struct Probe : outgame_ui_popup_element {
  FIELDS(outgame_ui_popup_element);

  // Records the text when the popup is really shown, not when it is queued. Any other value, such
  // as that of a window, leaves no entry.
  void Initialize(const Value& value) override {
    if (const auto* note = value.As<Note<true>>()) heard.push_back(note->text);
    if (const auto* note = value.As<Note<false>>()) heard.push_back(note->text);
  }
  void Close() override {
    heard.push_back("closed " + GetNode().Parent()->Name());
    // The parent's name tells which layer this probe is in. A popup needs the base class's Close;
    // in the other layers hiding the node is enough.
    GetNode().Parent()->Name() == "popup" ? outgame_ui_popup_element::Close() : GetNode().SetActive(false);
  }
};
REGISTER_CLASS(Probe);

// Stands in for the tutorial and the advertise layer: it notes that it was asked and opens a probe
// if it is due.
struct DueLayer : outgame_ui_dueLayer {
  explicit DueLayer(bool isDue) : isDue(isDue) {}

  void SearchAndPlay() override {
    heard.push_back("searched " + GetNode().Name());
    if (isDue) Open("probe");
  }
  // Counts as playing for as long as a screen is shown, which holds back whatever waits for this
  // layer until CloseAll.
  bool isSearchAndPlaying() const override { return Shown(); }

  bool isDue;
};

class Layers : public Outgame {
 protected:
  Layers() {
    heard.clear();
    // The templates are written before the folder is registered. Those for popups also carry a
    // delayed back key, so a back press right after opening has no effect.
    for (const char* name : {"window/probe", "overlayWindow/probe", "selector/probe"}) Write(name, R"({"Probe": {}})");
    for (const char* name : {"popup/probe", "popup/single"})
      Write(name, R"({"ui_delayedESC": {"text_info": "."}, "Text": {}, "Probe": {"delayedESC": "."}})");
    engine::Resources::AddRoot(assets);
  }
  ~Layers() override { engine::Resources::RemoveRoot(assets); }

  void Write(std::string_view name, std::string_view text) {
    const std::filesystem::path file = Concat(assets, "/prefabs/scenes/outgame/ui/", name, ".json");
    std::filesystem::create_directories(file.parent_path());
    engine::files::Replace(file, text);
  }

  static DueLayer* AddDueLayer(const char* name, bool isDue) {
    Node& node = ui().GetNode().AddChild(name);
    // Pointing the swapper at the window folder makes "probe" resolve to window/probe, so no
    // template of its own is needed.
    node.Add<PrefabSwapper>().resourcesPath = "prefabs/scenes/outgame/ui/window";
    return &node.Add<DueLayer>(isDue);
  }

  // Initialized before the constructor's body runs, which already writes files below it.
  const std::string assets = engine::Device::Home() + "/assets";
};

TEST_F(Layers, ArrivalReopensTheScreensUnlessAPopupOrATutorialCameFirst) {
  Play();
  for (int kind = 0; kind < 8; ++kind) {
    // The three bits run through the eight combinations: kind 5 is binary 101, a popup and a panel
    // without a tutorial.
    const bool popup = kind & 1, tutorial = kind & 2, panel = kind & 4;
    SCOPED_TRACE(Concat("popup ", popup, ", tutorial ", tutorial, ", panel ", panel));
    heard.clear();
    // The scene is replaced by a fresh one that is not yet initialized, so that the due layers and
    // the popup are in place before Initialize starts the arrival.
    outgame::ins->GetNode().Destroy();
    Template::Load("prefabs/scenes/outgame")->Instantiate(Main::ins()->sceneSwapper->GetNode());
    ui().tutorial = AddDueLayer("tutorial", tutorial);
    ui().advertise = AddDueLayer("advertise", panel);
    if (popup) ui().popup->Add(Note<true>("news"));
    outgame::ins->Initialize(
        outgame::InitUIState{.view = ViewType::dungeonList, .window = "probe", .overlayWindow = "probe"});

    player.StepFrames(5);
    if (popup) {
      // While the popup is open nothing else may be heard; the tutorial is searched only after
      // Next has closed it.
      EXPECT_THAT(heard, ElementsAre("news"));
      ui().popup->Next();
      player.StepFrames(5);
    }
    if (tutorial) {
      EXPECT_EQ(heard.back(), "searched tutorial");
      // Closing the tutorial lets the search go on to the advertise layer, which comes last in
      // each combination.
      ui().tutorial->prefabSwapper().CloseAll();
      player.StepFrames(5);
    }
    EXPECT_EQ(heard.back(), "searched advertise");
    // The panel is left out on purpose: a due panel does not keep the requested screens from
    // opening.
    const bool reopens = !popup && !tutorial;
    EXPECT_EQ(Shown(*ui().view), reopens ? "dungeonList" : "home");
    EXPECT_EQ(Shown(*ui().window), reopens ? "probe" : "");
    EXPECT_EQ(Shown(*ui().overlayWindow), reopens ? "probe" : "");
  }
}

TEST_F(Layers, AButtonOpensAWindowByItsTemplateAlone) {
  Play();
  // The raw string needs the longer delimiter, because the script inside contains a closing
  // parenthesis followed by a quote.
  const auto button = Template::FromText(
      "button", R"-({"extends": "prefabs/ui/pressable", "ui_button": {"OnClick": "outgame_ui.OpenWindow('probe')"}})-");
  button->Instantiate(ui().view->GetNode()).Get<ui_button>()->OnClick.Invoke();
  EXPECT_EQ(Shown(*ui().window), "probe");
}

TEST_F(Layers, AOneTimeStageThatWasWonIsNotOfferedAgain) {
  UserData& user = Play();
  const auto* stage = data::oneTimeStage().list().front();
  for (const bool cleared : {false, true}) {
    user.oneTimeStage->Get_element(stage)->cleared = cleared;
    Enter(outgame::InitUIState{.window = "oneTimeStage", .windowInitData = stage, .overlayWindow = "probe"});
    player.StepFrames(4);
    // Either the window or a toast counts as an offer. The tools window must open in both rounds,
    // whatever became of the stage.
    const bool wasAskedFor = ui().window->Shown() || !Toast().empty();
    EXPECT_EQ(wasAskedFor, !cleared);
    EXPECT_EQ(Shown(*ui().overlayWindow), "probe");
  }
}

TEST_F(Layers, NewsWaitForTheIntroEvenIfItsLastEventIsMissing) {
  UserData& user = Play();
  user.hero->Get_element("hero_000")->hiddenStatus = HiddenStatus::hidden;
  // This intro lasts one second and fires no event, so only the end of its state can release the
  // news.
  engine::files::Replace(assets + "/mute.animator",
                         R"({"states": {"idle": {}, "first": {"on": "first", "length": 1}}})");
  Enter(outgame::InitState::isFirstShow);
  // The controller is exchanged before the animation starts, otherwise the regular intro would
  // play.
  ui().anim->SetController(engine::AnimatorController::Load("mute"));
  ui().PlayAnimation(true);

  // In mid-intro the back key opens nothing and the hero is still locked; at 1.1 s the state has
  // run out and the unlock goes through.
  player.Do("wait 0.5\nback");
  EXPECT_EQ(Shown(*ui().window), "");
  EXPECT_FALSE(user.hero->Get_element("hero_000")->Get_isUnlocked());
  player.Do("wait 0.6");
  EXPECT_TRUE(user.hero->Get_element("hero_000")->Get_isUnlocked());
}

TEST_F(Layers, TheBackKeyGoesToTheTopmostScreenOnly) {
  Play();
  outgame::ins->Swap_View(ViewType::dungeonList);
  ui().tutorial = AddDueLayer("tutorial", true);
  ui().advertise = AddDueLayer("advertise", true);
  // Opened in an order that differs from the closing order expected below, where the selector goes
  // before the advertise layer.
  for (outgame_ui_layer* layer :
       std::array<outgame_ui_layer*, 5>{ui().window, ui().overlayWindow, ui().selector, ui().tutorial, ui().advertise})
    layer->Open("probe");
  ui().popup->Add(Note<true>("news"));
  // The wait lets the popup accept the back key, so it is the open tutorial that swallows this
  // press.
  player.Do("wait 0.5\nback");
  ui().tutorial->prefabSwapper().CloseAll();
  // Manual work blocks the key as well, so the second press also leaves nothing in the list.
  MainController_serverAPI::Set_isManualWorking(true);
  player.Do("back");
  EXPECT_THAT(heard, ElementsAre("news"));

  MainController_serverAPI::Set_isManualWorking(false);
  // One press closes one screen; the view itself changes only with the sixth, when nothing lies
  // over it.
  player.Do("back\nback\nback\nback\nback");
  EXPECT_THAT(heard, ElementsAre("news", "closed popup", "closed selector", "closed advertise", "closed overlayWindow",
                                 "closed window"));
  EXPECT_EQ(outgame::ins->currentView, ViewType::dungeonList);
  player.Do("back");
  EXPECT_EQ(outgame::ins->currentView, ViewType::home);
}

TEST_F(Layers, AWindowOpenedOverTheToolsIsInFrontAndLeadsBackToThem) {
  Play();
  // The reverse of the order used in the test before: the window is opened last, so it closes
  // first.
  ui().overlayWindow->Open("probe");
  ui().window->Open("probe");
  player.Do("wait 0.5\nback\nback");
  EXPECT_THAT(heard, ElementsAre("closed window", "closed overlayWindow"));
}

TEST_F(Layers, PopupsStackNewestFirstAndASingleKindReplacesOnlyItsOwn) {
  Play();
  outgame_ui_popup& popup = *ui().popup;
  popup.Add(Note<true>("a"));
  popup.Add(Note<false>("old"));
  EXPECT_TRUE(popup.HasAnyData());
  // Adding only queues; the topmost popup is built in the next frame.
  EXPECT_THAT(heard, IsEmpty());
  player.StepFrames(1);

  popup.Add(Note<true>("b"));
  popup.Add(Note<false>("newer"));
  popup.Add(Note<false>("newest"));
  popup.Add(Note<true>("c"));
  player.StepFrames(1);
  while (popup.HasAnyData()) popup.Next();
  // "newer" is never shown, as "newest" takes its place before a frame passes, and "old" does not
  // return because its kind was replaced. The stackable notes stay and come out from the top, c
  // before b before a.
  EXPECT_THAT(heard, ElementsAre("old", "c", "newest", "b", "a"));
  EXPECT_EQ(Shown(popup), "");
}

TEST_F(Layers, APopupIgnoresHasteAndOneThatWasHiddenComesBack) {
  Play();
  ui().popup->Add(Note<true>("a"));
  // 0.1 s after opening is too early for the back key; 0.4 s, as used further down, is enough.
  player.Do("wait 0.1\nback");
  EXPECT_EQ(Shown(*ui().popup), "probe");

  // Resetting hides the popup but keeps its data, so "a" is heard a second time once "b" is
  // closed.
  outgame::ins->ResetView();
  EXPECT_EQ(Shown(*ui().popup), "");
  ui().popup->Add(Note<false>("b"));
  player.Do("wait 0.4\nback");
  EXPECT_THAT(heard, ElementsAre("a", "b", "closed popup", "a"));
}

TEST_F(Layers, APopupWithoutATemplateIsDroppedAndTheNextIsShown) {
  Play();
  ui().popup->Add(Note<true>("a"));
  // Being the newest it is tried first; its missing template must neither block the queue nor
  // leave an entry in it.
  ui().popup->Add(Note<true>("lost", "nowhere"));
  player.StepFrames(1);
  EXPECT_THAT(heard, ElementsAre("a"));
  EXPECT_TRUE(log.Has("NoPrefab : prefabs/scenes/outgame/ui/popup/nowhere"));
  ui().popup->Next();
  EXPECT_FALSE(ui().popup->HasAnyData());
}

TEST_F(Layers, AQuestionClosesBeforeItsAnswerRunsSoThatTheAnswerMayAskAgain) {
  Play();
  // If the question closed after its action, it would take the second question down with it. The
  // second one cannot be cancelled, so the back key leaves it open and only its yes is heard.
  ui().selector->Show_Warning({.text_code = "skinGacha_withGem",
                               .action_ok =
                                   [] {
                                     ui().selector->Show_Warning({.text_code = "buyItem",
                                                                  .action_ok = [] { heard.push_back("ok"); },
                                                                  .action_cancel = [] { heard.push_back("cancelled"); },
                                                                  .canCancel = false});
                                   },
                               .param = {30}});
  player.Do(
      "until \"Lift ten lids for 30 Sugar Stars?\"\ntap warning/yes\nback\nabsent warning/no\ntap warning/yes\nabsent "
      "warning");
  EXPECT_THAT(heard, ElementsAre("ok"));
}

// Adds a helper for the working screen, whose work ends by time, by the skip button or by a
// cancellation.
class Working : public Layers {
 protected:
  using Type = outgame_ui_selector_working::Type;

  static void Begin(std::string name, std::function<void()> then = {}, Type type = Type::cook) {
    const auto say = [name](const char* what) {
      // Notes whether the selector still shows something at the moment the action runs, which
      // tells an action called before closing from one called after it.
      heard.push_back(Concat(name, what, ui().selector->Shown() ? " while open" : ""));
    };
    ui().selector->Try_Show_Working({type,
                                     [=] {
                                       say(" finished");
                                       if (then) then();
                                     },
                                     [=] { say(" cancelled"); }});
  }
};

TEST_F(Working, EndsInExactlyOneOfItsActions) {
  Play();
  // Cooking takes about two seconds: the back key at 1.9 s still cancels, while at 2.1 s the work
  // is done and the same key can no longer undo it.
  const std::pair<const char*, const char*> ways[] = {
      {"wait 3", "a finished while open"},
      {"wait 1\ntap working/skip", "a finished while open"},
      {"wait 1.9\nback", "a cancelled"},
      {"wait 1\ntap working/close", "a cancelled"},
      {"wait 2.1\nback\nuntil \"Ready!\" 0.1", "a finished while open"},
  };
  for (const auto& [script, outcome] : ways) {
    heard.clear();
    Begin("dropped");
    player.Do("wait 1");
    // Starting again replaces the running work. Neither action of "dropped" may run, so the list
    // ends up with a single entry.
    Begin("a");
    player.Do(script);
    // The extra wait would reveal a second action that arrives late.
    player.Do("wait 3\nabsent working");
    EXPECT_THAT(heard, ElementsAre(outcome)) << script;
  }
}

TEST_F(Working, WhatTheFinishActionOpensStaysOpen) {
  Play();
  for (const bool skip : {true, false}) {
    Main::ins()->options->Set_ui_skip(skip);
    Begin("a", [] { ui().selector->Open("probe"); });
    // With skipping on the finish action has run before Begin returns, so its probe is already
    // open; otherwise the working screen is still there.
    EXPECT_EQ(Shown(*ui().selector), skip ? "probe" : "working");
    player.Do("wait 3");
    EXPECT_EQ(Shown(*ui().selector), "probe");
  }

  // The second work starts inside the finish action of the first, and closing the first must not
  // end it. Six seconds cover both runs.
  Begin("b", [] { Begin("c"); });
  player.Do("wait 6");
  EXPECT_EQ(heard.back(), "c finished while open");
}

TEST_F(Working, EveryKindOfWorkEndsAlsoWithoutItsLastEvent) {
  Play();
  for (const Type type : engine::EnumValues<Type>()) {
    Begin("a", {}, type);
    player.Do("wait 2.8\nabsent working");
  }
  // One entry per kind shows that each work ended once.
  EXPECT_EQ(heard.size(), engine::EnumValues<Type>().size());
  EXPECT_FALSE(log.Has("NoPrefab"));

  // The states have lengths but no events: 2 s of doing and 0.5 s of done. The screen is therefore
  // still open at 2.3 s and gone at 2.7 s.
  engine::files::Replace(
      assets + "/mute_work.animator",
      R"({"states": {"doing": {"on": "Doing", "length": 2}, "done": {"on": "Done", "length": 0.5}}})");
  Begin("mute");
  ui().selector->Shown()->GetBelow<engine::Animator>()->SetController(engine::AnimatorController::Load("mute_work"));
  player.Do("wait 2.3\nuntil working 0.1\nwait 0.4\nabsent working");
  EXPECT_EQ(heard.back(), "mute finished while open");
}

}  // namespace
