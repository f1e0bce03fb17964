// The panels of a build with the switch Godmode. They open and close, and tell the time and the tutorials. The cheats
// themselves are empty, so that no build that leaves the house can change a player's data through them.

#include <functional>

#include "App/Server/Main_serverStatus.h"
#include "Data/Progress/Unlock.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Dropdown.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"
#include "User/Account/User.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"
#include "Utilities/Widgets/ui_button.h"

using engine::Dropdown;
using engine::Text;
using engine::TextField;

// Asks before something drastic. Whoever asked hides it.
class godmode_outgame_panel_warning : public Component {
 public:
  // Methods stand in this list beside the fields. The spelling OnClickCancle is part of the name,
  // so a rename has to cover each place that uses it.
  FIELDS(Component, messageText, Hide, OnClickOk, OnClickCancle);

  // Each call replaces the message and both actions, so a second question takes the place of one
  // still open. Either action may be empty, and its button then does nothing.
  void Show(std::string_view message, std::function<void()> ok, std::function<void()> cancel) {
    messageText->SetText(message);
    onClickOk = std::move(ok);
    onClickCancel = std::move(cancel);
    GetNode().SetActive(true);
  }
  void Hide() { GetNode().SetActive(false); }
  void OnClickOk() {
    // The action is copied before it runs, because it may call Show again, which would replace
    // onClickOk while it is still being executed. The panel stays open unless the action hides it.
    if (const auto action = onClickOk) action();
  }
  void OnClickCancle() {
    // Copied for the same reason as in OnClickOk.
    if (const auto action = onClickCancel) action();
  }

 private:
  Ref<Text> messageText;
  // Hide does not clear these. Whatever they capture is held until the next Show replaces them, or
  // until the panel itself goes.
  std::function<void()> onClickOk, onClickCancel;
};
REGISTER_CLASS(godmode_outgame_panel_warning);

// The root of the panels outside a fight. GodmodeUI is switched as a whole by OnClick_Root, while
// the panels below it take turns through TogglePanel. The state that changes here at run time is
// which panel is open.
class Godmode_outgame : public Component {
 public:
  // The first one created takes this place, and a later one leaves it alone as long as it is set.
  static inline Ref<Godmode_outgame> ins;
  template <class Self>
  static void Describe(Class<Self>& c) {
    // Describe is a template here, so c depends on Self and the call needs the word template to
    // compile. The base comes first, then the class's own members in groups.
    c.template Base<Component>();
    MEMBERS(invisible, godmodeText, godmodeButton, GodmodeUI, userAuthLogPanel, input_userAuthLog, warningPanel,
            OnClick_Root, OnClick_Panel);
    MEMBERS(staminaPanel, currencyPanel, stagePanel, heroPanel, goldLvPanel, miningLvPanel, weaponStagePanel,
            playerPanel, userDataLogPanel, timeSkipPanel, mazePanel, tutorialPanel, dailyBoss, collection,
            inform_timeViewer, exportUserDataPanel, importUserDataPanel, importUserDataFromServerPanel);
    MEMBERS(OnClick_Fishing, OnClick_FishingBaitPlusTen, OnClick_FishingBaitOne, OnClick_Stamina, OnClick_FuelFull,
            OnClick_Currency, OnClick_SellAllFoods, OnClick_Stage, OnClick_Hero, OnClick_GoldLv, OnClick_MiningLv,
            OnClick_WeaponStage, OnClick_Player, OnClick_UserDataLog, OnClick_GoFightDebug, OnClick_SkinGacha,
            OnClick_AllSkin, OnClick_AllSkinLvMax, OnClick_AllSkinLvZero, OnClick_SkipTime, OnClick_UserDataExport);
    MEMBERS(OnClick_UserDataImport, OnClick_UserDataImport_FromStorage, OnClick_RefreshServer, OnClick_ForceServerSave,
            OnClick_ShareScreenshot, OnClick_Maze, OnClick_GotoStoryDebug, OnClick_DungeonView,
            OnClick_AllCollectionLvZero, OnClick_AllCollectionAmountZero, OnClick_AllCollectionFull,
            OnClick_RandomCollection, OnClick_AlchemyPotZero, OnClick_WeeklyWeaponReset, OnClick_WeeklyBossS2Reset,
            OnClick_Tutorial, OnClick_DailyBoss, OnClick_Collection, OnClick_SaveUserDataFromClipBoard,
            OnClick_TestWithdrawal, ToggleGodmode);
  }

  void Created() override {
    if (!ins) ins = this;
  }
  // At most one is open.
  void TogglePanel(Node& targetPanel) {
    // Read before anything is closed, because the target may itself be the current panel. With A
    // open, a click on B closes A and opens B. A second click on B finds it active, closes it and
    // leaves no current panel. Were the state read after the closing, B would seem shut and would
    // open again.
    const bool shown = !targetPanel.IsActiveSelf();
    // Only a panel opened through this method is known here. One switched on in another way stays
    // open beside the new one.
    if (currentActivePanel) currentActivePanel->SetActive(false);
    targetPanel.SetActive(shown);
    currentActivePanel = shown ? &targetPanel : nullptr;
  }
  // Leaves currentActivePanel as it is, so the panel that was open is still the chosen one when
  // the whole is shown again.
  void OnClick_Root() { GodmodeUI->SetActive(!GodmodeUI->IsActiveSelf()); }
  // The path is searched from GodmodeUI and must name a node there, since the result is
  // dereferenced at once.
  void OnClick_Panel(const std::string& path) { TogglePanel(*GodmodeUI->Find(path)); }
  void DispatchMultithreadMessage(const std::string& message) {}

  // From here to ToggleGodmode, each handler's name also stands in MEMBERS above. Removing or
  // renaming one means changing both places, or the class no longer compiles.
  void OnClick_Fishing() {}
  void OnClick_FishingBaitPlusTen() {}
  void OnClick_FishingBaitOne() {}
  void OnClick_Stamina() {}
  void OnClick_FuelFull() {}
  void OnClick_Currency() {}
  void OnClick_SellAllFoods() {}
  void OnClick_Stage() {}
  void OnClick_Hero() {}
  void OnClick_GoldLv() {}
  void OnClick_MiningLv() {}
  void OnClick_WeaponStage() {}
  void OnClick_Player() {}
  void OnClick_UserDataLog() {}
  void OnClick_GoFightDebug() {}
  void OnClick_SkinGacha() {}
  void OnClick_AllSkin() {}
  void OnClick_AllSkinLvMax() {}
  void OnClick_AllSkinLvZero() {}
  void OnClick_SkipTime() {}
  void OnClick_UserDataExport() {}
  void OnClick_UserDataImport() {}
  void OnClick_UserDataImport_FromStorage() {}
  void OnClick_RefreshServer() {}
  void OnClick_ForceServerSave() {}
  void OnClick_ShareScreenshot() {}
  void OnClick_Maze() {}
  void OnClick_GotoStoryDebug() {}
  void OnClick_DungeonView() {}
  void OnClick_AllCollectionLvZero() {}
  void OnClick_AllCollectionAmountZero() {}
  void OnClick_AllCollectionFull() {}
  void OnClick_RandomCollection() {}
  void OnClick_AlchemyPotZero() {}
  void OnClick_WeeklyWeaponReset() {}
  void OnClick_WeeklyBossS2Reset() {}
  void OnClick_Tutorial() {}
  void OnClick_DailyBoss() {}
  void OnClick_Collection() {}
  void OnClick_SaveUserDataFromClipBoard() {}
  void OnClick_TestWithdrawal() {}
  void ToggleGodmode() {}

 private:
  bool invisible = false;
  Ref<Text> godmodeText;
  Ref<ui_button> godmodeButton;
  // currentActivePanel is left out of MEMBERS because TogglePanel sets it while running. Null
  // means that no panel is open through it.
  Ref<Node> GodmodeUI, userAuthLogPanel, currentActivePanel;
  Ref<Node> staminaPanel, currencyPanel, stagePanel, heroPanel, goldLvPanel, miningLvPanel, weaponStagePanel,
      playerPanel, userDataLogPanel, timeSkipPanel, mazePanel, tutorialPanel, dailyBoss, collection, inform_timeViewer,
      exportUserDataPanel, importUserDataPanel, importUserDataFromServerPanel;
  Ref<godmode_outgame_panel_warning> warningPanel;
  Ref<TextField> input_userAuthLog;
};
REGISTER_CLASS(Godmode_outgame);

// Shows three clocks side by side, so that a gap between them can be seen: the server status's
// time, the time up to which the player's data has been calculated, and the device's own UTC time.
class godmode_outgame_inform_timeViewer : public Component {
 public:
  FIELDS(Component, text_estTime, text_calcTime, text_devTime);

  // All three texts are built anew each frame. User::userData is dereferenced without a check, so
  // the viewer may be active only while a player's data is loaded.
  void Frame() override {
    text_estTime->SetText("EST:" + Main_serverStatus::Now().ToString());
    text_calcTime->SetText("Calc:" + User::userData->Get_time_calculated().ToString());
    text_devTime->SetText("Dev:" + DateTime::UtcNow().ToString());
  }

 private:
  Ref<Text> text_estTime, text_calcTime, text_devTime;
};
REGISTER_CLASS(godmode_outgame_inform_timeViewer);

// One entry of the tutorial panel, which creates it and hands it its row.
class godmode_outgame_panel_tutorial_button : public Component {
 public:
  FIELDS(Component, text, OnClick, PlayTutorial);

  // The row must not be null, since its title is read at once. Only the pointer is kept, so the
  // row has to outlive the button.
  void Initialize(const data_tutorial_element* row) {
    data_tutorial = row;
    text->SetText(data_tutorial->ToString_title());
  }
  void OnClick() {}
  void PlayTutorial() {}

 private:
  Ref<Text> text;
  const data_tutorial_element* data_tutorial = nullptr;
};
REGISTER_CLASS(godmode_outgame_panel_tutorial_button);

class godmode_outgame_panel_tutorial : public Component {
 public:
  FIELDS(Component, tutorialButtonPrefab, tutorialButtonParent);

  // Makes one button for each row, in the table's order. This happens once, at the start, so rows
  // added later would not appear. The prefab must carry the button component, because what Get
  // returns is used without a check.
  void Started() override {
    for (const data_tutorial_element* row : data::tutorial().list())
      tutorialButtonPrefab->Instantiate(*tutorialButtonParent)
          .Get<godmode_outgame_panel_tutorial_button>()
          ->Initialize(row);
  }

 private:
  // A template rather than a node in the scene: it is copied for each row and is not shown itself.
  const Template* tutorialButtonPrefab = nullptr;
  Ref<Node> tutorialButtonParent;
};
REGISTER_CLASS(godmode_outgame_panel_tutorial);

class godmode_outgame_panel_importuserdata_button : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, buttonText, OnClick);

  // Takes the path of a file as a string. A value of another type counts as an empty path and
  // gives an empty label.
  void Initialize(const Value& value) override {
    filePath = value.As<std::string>().value_or("");
    // Shows only what follows the last slash: "saves/a.json" reads "a.json". Without a slash,
    // find_last_of returns npos, and adding 1 wraps it to 0, so the whole path is shown.
    buttonText->SetText(filePath.substr(filePath.find_last_of('/') + 1));
  }
  void OnClick() {}

 private:
  Ref<Text> buttonText;
  // The full path, kept because the label has only its last part.
  std::string filePath;
};
REGISTER_CLASS(godmode_outgame_panel_importuserdata_button);

class godmode_outgame_panel_collection : public Component {
 public:
  FIELDS(Component, dropdown_collection, input_collectionLv, input_collectionAmount, SetCollectionLv, OnCollectionLvSet,
         SetCollectionAmount, OnCollectionAmountSet);

  void SetCollectionLv() {}
  void OnCollectionLvSet() {}
  void SetCollectionAmount() {}
  void OnCollectionAmountSet() {}

 private:
  Ref<Dropdown> dropdown_collection;
  Ref<TextField> input_collectionLv, input_collectionAmount;
};
REGISTER_CLASS(godmode_outgame_panel_collection);

class godmode_outgame_panel_currency : public Component {
 public:
  FIELDS(Component, currencies, input_amount, SetCurrencyAmount, SetAllCurrencyMax, SetAllCurrencyZero);

  void SetCurrencyAmount() {}
  void SetAllCurrencyMax() {}
  void SetAllCurrencyZero() {}
  // Gives 0 whatever the field holds, and does not look at maxVal. The same goes for the double
  // version below.
  int ParseInputIntAmount(int maxVal) const { return 0; }
  double ParseInputDoubleAmount(double maxVal) const { return 0; }

 private:
  Ref<Dropdown> currencies;
  Ref<TextField> input_amount;
};
REGISTER_CLASS(godmode_outgame_panel_currency);

class godmode_outgame_panel_dailyBoss : public Component {
 public:
  FIELDS(Component, dailyBossFloorInputField, SetLevel, OnClick_Enter, OnClick_Reset, OnClick_MaxLv);

  void SetLevel() {}
  void OnClick_Enter() {}
  void OnClick_Reset() {}
  void OnClick_MaxLv() {}
  // Replaces any text that the field had before. The field must already be bound when Created
  // runs, since it is dereferenced here.
  void Created() override { dailyBossFloorInputField->SetText("-1"); }

 private:
  Ref<TextField> dailyBossFloorInputField;
};
REGISTER_CLASS(godmode_outgame_panel_dailyBoss);

class godmode_outgame_panel_exportuserdata : public Component {
 public:
  FIELDS(Component, exportUserDataNameInputField, OnClickExport);

  void OnClickExport() {}

 private:
  Ref<TextField> exportUserDataNameInputField;
};
REGISTER_CLASS(godmode_outgame_panel_exportuserdata);

class godmode_outgame_panel_goldLv : public Component {
 public:
  FIELDS(Component, dropdown_goldLv, input_goldLv, input_goldAmount, OnGoldLvSet, OnClick_SetGoldAmount);

  void OnGoldLvSet() {}
  void OnClick_SetGoldAmount() {}
  // Gives 1 for any row and does not read elem. That is also the lowest gold level a test case is
  // clamped to.
  int GoldLvMax(const data_goldLv_element* elem) const { return 1; }

 private:
  Ref<Dropdown> dropdown_goldLv;
  Ref<TextField> input_goldLv, input_goldAmount;
};
REGISTER_CLASS(godmode_outgame_panel_goldLv);

class godmode_outgame_panel_hero : public Component {
 public:
  FIELDS(Component, dropdown_hero, input_rank, OnHeroRankSet);

  void OnHeroRankSet() {}

 private:
  Ref<Dropdown> dropdown_hero;
  Ref<TextField> input_rank;
};
REGISTER_CLASS(godmode_outgame_panel_hero);

class godmode_outgame_panel_importuserdata : public Component {
 public:
  FIELDS(Component, pooler_importButtons, Initialize);

  // An ordinary method without a parameter, unlike the Initialize of the import button, which
  // overrides the one from IPrefabInitializable.
  void Initialize() {}

 private:
  PrefabPooler pooler_importButtons;
};
REGISTER_CLASS(godmode_outgame_panel_importuserdata);

class godmode_outgame_panel_importuserdata_fromserver : public Component {
 public:
  FIELDS(Component, storage_url, filenameInputField, OnClickImport);

  void OnClickImport() {}

 private:
  // Starts out empty and is listed in FIELDS, so no address has to stand in the code.
  std::string storage_url;
  Ref<TextField> filenameInputField;
};
REGISTER_CLASS(godmode_outgame_panel_importuserdata_fromserver);

class godmode_outgame_panel_maze : public Component {
 public:
  FIELDS(Component, mazeFloorInputField, OnClickUnlock);

  void OnClickUnlock() {}
  // Needs its field bound beforehand, just as the daily boss panel does.
  void Created() override { mazeFloorInputField->SetText("-1"); }

 private:
  Ref<TextField> mazeFloorInputField;
};
REGISTER_CLASS(godmode_outgame_panel_maze);

class godmode_outgame_panel_mining : public Component {
 public:
  FIELDS(Component, dropdown_miningLv, input_miningLv, input_miningStage, OnMiningStageSet, OnGoldLvSet);

  void OnMiningStageSet() {}
  // Has the same name as the handler in the gold panel, but is a member of its own. FIELDS above
  // must list it under this name.
  void OnGoldLvSet() {}
  // Gives 0 for any id, which is also the lowest mining level in a test case.
  int MiningLvMax(std::string_view miningLv_id) const { return 0; }

 private:
  Ref<Dropdown> dropdown_miningLv;
  Ref<TextField> input_miningLv, input_miningStage;
};
REGISTER_CLASS(godmode_outgame_panel_mining);

class godmode_outgame_panel_player : public Component {
 public:
  FIELDS(Component, lvTypes, input_playerLv, SetPlayerLV);

  void SetPlayerLV() {}
  // Gives 0 without reading input_playerLv.
  int ParseInputLV() const { return 0; }

 private:
  Ref<Dropdown> lvTypes;
  Ref<TextField> input_playerLv;
};
REGISTER_CLASS(godmode_outgame_panel_player);

class godmode_outgame_panel_stage : public Component {
 public:
  FIELDS(Component, stages, input_floor, ClearStageTo, ClearEveryStageTo, ClearSingleStageTo);

  void ClearStageTo() {}
  void ClearEveryStageTo() {}
  void ClearSingleStageTo() {}

 private:
  Ref<Dropdown> stages;
  Ref<TextField> input_floor;
};
REGISTER_CLASS(godmode_outgame_panel_stage);

class godmode_outgame_panel_stamina : public Component {
 public:
  FIELDS(Component, AddStamina);

  void AddStamina() {}
};
REGISTER_CLASS(godmode_outgame_panel_stamina);

// Holds no state. The nine handlers exist under the names that FIELDS lists, so the two lists have
// to stay in step.
class godmode_outgame_panel_timeskip : public Component {
 public:
  FIELDS(Component, SkipTimeFiveSec, SkipTimeOneMinute, SkipTimeFiveMinute, SkipTimeOneHour, SkipTimeOneDay, ResetTime,
         SkipTimeSeconds, SkipTimeMinute, SkipTimeHour);

  void SkipTimeFiveSec() {}
  void SkipTimeOneMinute() {}
  void SkipTimeFiveMinute() {}
  void SkipTimeOneHour() {}
  void SkipTimeOneDay() {}
  void ResetTime() {}
  void SkipTimeSeconds() {}
  void SkipTimeMinute() {}
  void SkipTimeHour() {}
};
REGISTER_CLASS(godmode_outgame_panel_timeskip);

class godmode_outgame_panel_userdatalog : public Component {
 public:
  FIELDS(Component, input_userAuthJson, input_userData);

 private:
  Ref<TextField> input_userAuthJson, input_userData;
};
REGISTER_CLASS(godmode_outgame_panel_userdatalog);

class godmode_outgame_panel_weapon : public Component {
 public:
  FIELDS(Component, input_weaponStage, OnWeaponStageSet);

  void OnWeaponStageSet() {}

 private:
  Ref<TextField> input_weaponStage;
};
REGISTER_CLASS(godmode_outgame_panel_weapon);

// An observer with nothing to observe: it names no refresher and does nothing on a change.
class godmode_outgame_ui_quest : public Observer {
 public:
  FIELDS(Observer, text_quest);

  Refresher* refresher() override { return nullptr; }
  // The empty override keeps the base class's LateFrame from running for this object.
  void LateFrame() override {}

 private:
  void OnChanged() override {}

  Ref<Text> text_quest;
};
REGISTER_CLASS(godmode_outgame_ui_quest);

// The panel inside a fight, separate from Godmode_outgame and without a shared instance. Its
// handlers carry the names listed in FIELDS, and the flag godmode_on is the state it sets itself.
class GodMode_Fight : public Component {
 public:
  FIELDS(Component, GodMode_List, OPTIONAL(ui_logStageInfo), GlobalCooltimeText, CooltimeText, godmode_on,
         TimeScaleSlider, ToggleGodmode, GodMode_ToggleStatistics, Debug_UpdateCooltime, SetFPS, Win, Lose,
         ToggleDebugLines);

  // godmode_on is also a listed field, so it could arrive with another value. Setting it here
  // makes the panel start switched off in any case.
  void Created() override { godmode_on = false; }
  void ToggleGodmode() {}
  void GodMode_ToggleStatistics() {}
  void Debug_UpdateCooltime() {}
  void SetFPS(int value) {}
  void Win() {}
  void Lose() {}
  void ToggleDebugLines() {}

 private:
  // ui_logStageInfo is marked OPTIONAL above, so it may be unset and has to be checked before use.
  Ref<Node> GodMode_List, ui_logStageInfo;
  Ref<Text> GlobalCooltimeText, CooltimeText;
  Ref<engine::Slider> TimeScaleSlider;
  bool godmode_on = false;
};
REGISTER_CLASS(GodMode_Fight);
