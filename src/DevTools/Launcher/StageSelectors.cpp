/*
 * Turns what is picked in the launcher into a Choice of floor style, world effects and monster
 * level, read from the stage tables. fightdebug_ui_stagetypeselect initialises the selectors, then
 * activates the one whose class stands for the chosen type and keeps it as current_ui. Selectors
 * with a list build their choices in step with the dropdown's options, so a selection is an index
 * lookup; those with a text field look the name up again at each call. Saved states hold dropdown
 * positions or typed text, not table rows.
 */
#include "DevTools/Launcher/StageSelectors.h"

#include <algorithm>
#include <typeindex>

#include "Data/Lookups.h"
#include "Data/Stages/Daily.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/Stages/OneTimeStage.h"
#include "Data/Stages/Seasons.h"
#include "Data/Stages/Stage.h"
#include "Data/Stages/WeaponStage.h"
#include "Data/data.h"
#include "DevTools/Launcher/fightdebug_manager.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Engine/Ui/TextField.h"
#include "User/Account/User.h"
#include "Utilities/Text/Format.h"

namespace {

using Selector = fightdebug_ui_stageselect_base;

// None for no state, and with an error for that of another selector.
template <class State>
const State* StateAs(const Selector::InstanceState* state) {
  // The dynamic type must match exactly, so a state of a derived class is refused too: the food
  // selector does not take the state of dailyBossS1, though that one derives from its own.
  if (state && typeid(*state) == typeid(State)) return static_cast<const State*>(state);
  if (state) LogError("Wrong State Type!");
  return nullptr;
}

// fill is handed a State&, but may take it as a reference to a base of State. That lets one lambda
// fill the states of a selector and of those derived from it.
template <class State>
std::shared_ptr<State> StateOf(auto fill) {
  auto state = std::make_shared<State>();
  fill(*state);
  return state;
}

std::vector<std::string> NamesOfRows(const auto& rows) {
  std::vector<std::string> names;
  for (const auto* row : rows) names.push_back(row->name);
  return names;
}

// Number 3 with a style named abc and no tagged effects gives "3 | Styl:abc". Codes with neither
// word in them get no tag, and without tags there is no padding and no WE part.
std::string EntryText(int number, const data_floorstyle_element& style, const Codes& worldEffects) {
  std::string tags;
  for (const std::string& code : worldEffects) {
    // The first match wins, so a code that holds both words is tagged "[c_".
    const char* kind = code.find("countable") != code.npos  ? "[c_"
                       : code.find("evadable") != code.npos ? "[e_"
                                                            : nullptr;
    if (kind) tags += Concat(kind, data::lookups::NamePart(code, -1), "]");
  }
  std::string text = Format("{0} | Styl:{1}", number, style.name);
  if (tags.empty()) return text;
  // Pads to 42 characters so that the tags line up: a text of 12 gets 30 spaces. The max is needed
  // because resize would cut a longer text off at 42.
  text.resize(std::max<size_t>(text.size(), 42), ' ');
  return Concat(text, " WE:", tags);
}

}  // namespace

DESCRIBE(fightdebug_ui_stageselect_base, Component);

// A selector whose floors stand in a list, each entry with its answers.
class FloorListSelector : public Selector {
 public:
  FIELDS(Selector, floorDropdown);

 protected:
  using Entries = std::vector<std::pair<std::string, Choice>>;

  // Takes the entries by value so that their texts and choices can be moved out. Options and
  // choices are replaced together and in the same order; Selected relies on option i belonging to
  // choices[i].
  void List(Entries entries) {
    std::vector<std::string> texts;
    choices.clear();
    for (auto& [text, choice] : entries) {
      texts.push_back(std::move(text));
      choices.push_back(std::move(choice));
    }
    floorDropdown->SetOptions(std::move(texts));
    floorDropdown->SetValue(0);
  }
  // An empty list gives the default Choice: no style, no effects, monster level 1. Callers have to
  // expect the null style.
  Choice Selected() const override { return choices.empty() ? Choice{} : choices[floorDropdown->GetValue()]; }

  Ref<engine::Dropdown> floorDropdown;

 private:
  std::vector<Choice> choices;
};

// The list is that of the chosen stage.
class StageListSelector : public FloorListSelector {
 public:
  FIELDS(FloorListSelector, stageDropdown, OnStageDropdownValueChanged);

  // The stage options must be set first, because filling the floor list checks them and a subclass
  // may read the stage's name from them.
  void Initialize() override {
    stageDropdown->SetOptions(StageNames());
    ClearAndFillFloorDropdown(0);
  }
  void OnStageDropdownValueChanged(int index) { ClearAndFillFloorDropdown(index); }

 protected:
  virtual std::vector<std::string> StageNames() const = 0;
  virtual Entries FloorsOf(int stageIndex) const = 0;

  // The floor index has to come last, since filling the list puts its dropdown back to 0:
  // restoring stage 2, floor 5 in the other order would end on floor 0. The fill uses the stage
  // index that the dropdown reports after the silent set.
  void Choose(int stageIndex, int floorIndex) {
    stageDropdown->SetValueSilently(stageIndex);
    ClearAndFillFloorDropdown(stageDropdown->GetValue());
    floorDropdown->SetValue(floorIndex);
  }

  Ref<engine::Dropdown> stageDropdown;

 private:
  void ClearAndFillFloorDropdown(int stageIndex) {
    // Without stages there is no row 0 to look up, so FloorsOf, which indexes the table directly,
    // is not called.
    List(stageDropdown->Options().empty() ? Entries() : FloorsOf(stageIndex));
  }
};

class fightdebug_ui_stageselect_food : public StageListSelector {
 public:
  struct InstanceState_Food : InstanceState {
    FIELDS(InstanceState, stageDropdownIndex, floorDropdownIndex, useCustomMonster);
    // These are positions in the dropdowns, so a saved state points to another floor once rows are
    // added or moved ahead of it in the table.
    int stageDropdownIndex = 0, floorDropdownIndex = 0;
    bool useCustomMonster = false;
  };
  FIELDS(StageListSelector, toggle_useCustomMonster, OnToggleCustomMonster);

  void Initialize() override {
    StageListSelector::Initialize();
    OnToggleCustomMonster();
  }
  bool useCustomMonster() const override { return toggle_useCustomMonster->IsOn(); }
  // Needs fightdebug_manager::ins to be set already, also during Initialize, which ends with this
  // call.
  void OnToggleCustomMonster() { fightdebug_manager::ins->ShowMonsterPicker(useCustomMonster()); }
  std::shared_ptr<InstanceState> DumpState() const override { return Dump<InstanceState_Food>(); }
  void RestoreState(const InstanceState* state) override { Restore(StateAs<InstanceState_Food>(state)); }

 protected:
  // State is this class's InstanceState_Food or one derived from it. The lambda writes through the
  // base, so a derived selector gets a state of its own type with the same three fields filled.
  template <class State>
  std::shared_ptr<State> Dump() const {
    return StateOf<State>([this](InstanceState_Food& state) {
      state.stageDropdownIndex = stageDropdown->GetValue();
      state.floorDropdownIndex = floorDropdown->GetValue();
      state.useCustomMonster = useCustomMonster();
    });
  }
  void Restore(const InstanceState_Food* state) {
    // StateAs gives null for a missing or foreign state, and the selector then stays as it is.
    if (!state) return;
    Choose(state->stageDropdownIndex, state->floorDropdownIndex);
    toggle_useCustomMonster->SetOnSilently(state->useCustomMonster);
    // The toggle was set silently, so the monster picker is brought in line by hand.
    OnToggleCustomMonster();
  }

 private:
  std::vector<std::string> StageNames() const override { return NamesOfRows(data::stage().list()); }
  Entries FloorsOf(int stageIndex) const override {
    const data_stage_element& stage = *data::stage().list()[stageIndex];
    Entries entries;
    for (int i = 0; i < stage.totalFloorsCount(); ++i) {
      // Get_FloorInfo is dereferenced at once and so must give a floor for each i below
      // totalFloorsCount. A floor without a style is logged and left out, which shifts the ones
      // behind it: if floor 2 is skipped, position 2 holds floor 3. The number in the entry's text
      // is still the real one.
      const FloorInfo& floor = *stage.Get_FloorInfo(i);
      if (const data_floorstyle_element* style = floor.floorStyle()) {
        entries.push_back(
            {EntryText(i, *style, floor.countableWorldEffects), {style, floor.worldEffectList(), floor.monsterLv}});
      } else {
        LogWarning("StageFloorInfo ", stage.name, " - ", i, " null!");
      }
    }
    return entries;
  }

  Ref<engine::Toggle> toggle_useCustomMonster;
};
REGISTER_CLASS(fightdebug_ui_stageselect_food);
REGISTER_CLASS(fightdebug_ui_stageselect_food::InstanceState_Food);

// The boss decides; the second list only shows the styles of them all.
class fightdebug_ui_stageselect_dailyBossS1 : public fightdebug_ui_stageselect_food {
 public:
  // Adds no fields. As a type of its own it keeps boss states and food states apart in StateAs,
  // since the same indices mean different rows in the two selectors.
  struct InstanceState_Food : fightdebug_ui_stageselect_food::InstanceState_Food {
    FIELDS(fightdebug_ui_stageselect_food::InstanceState_Food);
  };
  FIELDS(fightdebug_ui_stageselect_food);

  std::shared_ptr<InstanceState> DumpState() const override { return Dump<InstanceState_Food>(); }
  void RestoreState(const InstanceState* state) override { Restore(StateAs<InstanceState_Food>(state)); }

 private:
  std::vector<std::string> StageNames() const override {
    std::vector<std::string> bosses;
    for (const auto& [boss, info] : data::dailyBossS1().stageInfoElementDic) bosses.push_back(boss);
    return bosses;
  }
  Entries FloorsOf(int stageIndex) const override {
    const auto& infos = data::dailyBossS1().stageInfoElementDic;
    // The stage names are the keys of this same dictionary, so the lookup of the boss finds its
    // entry. Only the style is filled in; effects stay empty and the monster level stays 1.
    const Choice choice{data::floorstyle().Find(infos.Find(stageDropdown->Options()[stageIndex])->floorStyle)};
    Entries entries;
    // With three bosses and the second chosen, the list shows three styles, yet each entry carries
    // the style of the second.
    for (const auto& [boss, info] : infos) entries.push_back({info.floorStyle, choice});
    return entries;
  }
};
REGISTER_CLASS(fightdebug_ui_stageselect_dailyBossS1);
REGISTER_CLASS(fightdebug_ui_stageselect_dailyBossS1::InstanceState_Food);

class fightdebug_ui_stageselect_s3 : public StageListSelector {
 public:
  struct InstanceState_S3 : InstanceState {
    FIELDS(InstanceState, stageDropdownIndex, difficultyDropdownIndex);
    // Difficulties count from 1 but positions from 0: with none skipped, position 0 is difficulty
    // 1.
    int stageDropdownIndex = 0, difficultyDropdownIndex = 0;
  };
  FIELDS(StageListSelector);

  std::shared_ptr<InstanceState> DumpState() const override {
    return StateOf<InstanceState_S3>([this](auto& state) {
      state.stageDropdownIndex = stageDropdown->GetValue();
      state.difficultyDropdownIndex = floorDropdown->GetValue();
    });
  }
  void RestoreState(const InstanceState* state) override {
    if (const auto* own = StateAs<InstanceState_S3>(state))
      Choose(own->stageDropdownIndex, own->difficultyDropdownIndex);
  }

 private:
  std::vector<std::string> StageNames() const override { return NamesOfRows(data::s3().list()); }
  Entries FloorsOf(int stageIndex) const override {
    const data_s3_element& stage = *data::s3().list()[stageIndex];
    Entries entries;
    for (int difficulty = 1; difficulty <= stage.maxDifficulty(); ++difficulty) {
      const auto* info = stage.difficultyInfos.Find(difficulty);
      // A difficulty missing from the dictionary and one without a style are treated alike: logged
      // and left out.
      if (const data_floorstyle_element* style = info ? info->floorStyle() : nullptr) {
        entries.push_back(
            {EntryText(difficulty, *style, info->worldEffectCodes), {style, info->worldEffects(), info->monsterLv}});
      } else {
        LogWarning("DifficultyFloorInfo ", stage.name, " - ", difficulty, " null!");
      }
    }
    return entries;
  }
};
REGISTER_CLASS(fightdebug_ui_stageselect_s3);
REGISTER_CLASS(fightdebug_ui_stageselect_s3::InstanceState_S3);

class fightdebug_ui_stageselect_weapon : public FloorListSelector {
 public:
  struct InstanceState_Weapon : InstanceState {
    FIELDS(InstanceState, weaponFloorIndex);
    int weaponFloorIndex = 0;
  };
  FIELDS(FloorListSelector);

  void Initialize() override {
    const auto& floors = data::weaponStage().floorInfoDic;
    Entries entries;
    // Stops at the first number that is missing: with keys 0, 1, 2 and 4, three floors are listed.
    // Since nothing is skipped before that, a position in the dropdown is also the floor's number.
    for (int i = 0; const auto* floor = floors.Find(i); ++i) {
      // A style name that is not in the table still gets its entry, with a null style in the
      // Choice.
      entries.push_back({Concat(i, " | Style: ", floor->floorStyle),
                         {data::floorstyle().Find(floor->floorStyle), floor->Get_worldEffect(), floor->monsterLv}});
    }
    List(std::move(entries));
  }
  std::shared_ptr<InstanceState> DumpState() const override {
    return StateOf<InstanceState_Weapon>([this](auto& state) { state.weaponFloorIndex = floorDropdown->GetValue(); });
  }
  void RestoreState(const InstanceState* state) override {
    if (const auto* own = StateAs<InstanceState_Weapon>(state)) floorDropdown->SetValue(own->weaponFloorIndex);
  }
};
REGISTER_CLASS(fightdebug_ui_stageselect_weapon);
REGISTER_CLASS(fightdebug_ui_stageselect_weapon::InstanceState_Weapon);

// Every floor style with a word in its name.
class StyleListSelector : public FloorListSelector {
 public:
  struct FloorState : InstanceState {
    FIELDS(InstanceState, floorIndex);
    int floorIndex = 0;
  };
  FIELDS(FloorListSelector);

 protected:
  // The match is case-sensitive and may be anywhere in the name. The entries carry a style alone,
  // so effects stay empty and the monster level is 1.
  void ListStylesWith(std::string_view word) {
    Entries entries;
    for (const data_floorstyle_element* style : data::floorstyle().list()) {
      if (style->name.find(word) != std::string::npos) entries.push_back({style->name, {style}});
    }
    // Sorts by text, character by character, so a name ending in 10 comes before the same name
    // ending in 2. Saved indices refer to this order, not to that of the table.
    std::ranges::sort(entries, {}, &Entries::value_type::first);
    List(std::move(entries));
  }
  template <class State>
  std::shared_ptr<State> Dump() const {
    return StateOf<State>([this](FloorState& state) { state.floorIndex = floorDropdown->GetValue(); });
  }
  void Restore(const FloorState* state) {
    if (state) floorDropdown->SetValue(state->floorIndex);
  }
};

class fightdebug_ui_stageselect_mining : public StyleListSelector {
 public:
  // Shares the field of FloorState but is a separate type, so that a maze state is refused here
  // and a mining state there.
  struct InstanceState_Mining : FloorState {
    FIELDS(FloorState);
  };
  FIELDS(StyleListSelector);

  void Initialize() override { ListStylesWith("miningStage"); }
  std::shared_ptr<InstanceState> DumpState() const override { return Dump<InstanceState_Mining>(); }
  void RestoreState(const InstanceState* state) override { Restore(StateAs<InstanceState_Mining>(state)); }
};
REGISTER_CLASS(fightdebug_ui_stageselect_mining);
REGISTER_CLASS(fightdebug_ui_stageselect_mining::InstanceState_Mining);

class fightdebug_ui_stageselect_maze : public StyleListSelector {
 public:
  struct InstanceState_Maze : FloorState {
    FIELDS(FloorState);
  };
  FIELDS(StyleListSelector);

  void Initialize() override { ListStylesWith("maze"); }
  std::shared_ptr<InstanceState> DumpState() const override { return Dump<InstanceState_Maze>(); }
  void RestoreState(const InstanceState* state) override { Restore(StateAs<InstanceState_Maze>(state)); }
};
REGISTER_CLASS(fightdebug_ui_stageselect_maze);
REGISTER_CLASS(fightdebug_ui_stageselect_maze::InstanceState_Maze);

class fightdebug_ui_stageselect_onetime : public Selector {
 public:
  struct InstanceState_OneTime : InstanceState {
    FIELDS(InstanceState, stageName);
    std::string stageName;
  };
  FIELDS(Selector, input);

  void Initialize() override { input->SetText("s1"); }
  std::shared_ptr<InstanceState> DumpState() const override {
    return StateOf<InstanceState_OneTime>([this](auto& state) { state.stageName = input->GetText(); });
  }
  void RestoreState(const InstanceState* state) override {
    if (const auto* own = StateAs<InstanceState_OneTime>(state)) input->SetText(own->stageName);
  }

 private:
  // Reads the field at each call, so the text typed last counts. A name without a row gives the
  // default Choice, with no style.
  Choice Selected() const override {
    const data_oneTimeStage_element* stage = data::oneTimeStage().Find(input->GetText());
    return stage ? Choice{stage->Get_floorStyle(), {}, stage->monsterLv} : Choice{};
  }

  Ref<engine::TextField> input;
};
REGISTER_CLASS(fightdebug_ui_stageselect_onetime);
REGISTER_CLASS(fightdebug_ui_stageselect_onetime::InstanceState_OneTime);

class fightdebug_ui_stageselect_daily : public Selector {
 public:
  FIELDS(Selector);

 private:
  // Without user data the effects are those of day index 0. The date is read at each call, so the
  // result can change while this selector is shown. There is nothing to choose here, and so no
  // state to dump.
  Choice Selected() const override {
    const int today = User::userData ? User::userData->Get_current_dateIndex() : 0;
    return {data::floorstyle().Find("daily_000"), data::dailyStage().Get_WorldEffects(today)};
  }
};
REGISTER_CLASS(fightdebug_ui_stageselect_daily);

// Any floor style, by its name.
class fightdebug_ui_stageselect_custom : public Selector {
 public:
  struct InstanceState_Custom : InstanceState {
    FIELDS(InstanceState, floorStyleCode);
    std::string floorStyleCode;
  };
  FIELDS(Selector, input, warning, OnFloorstyleCodeChanged);

  // Checks the text the field starts with, so the warning is right before anything is typed.
  void Initialize() override { OnFloorstyleCodeChanged(); }
  void OnFloorstyleCodeChanged() {
    warning->SetText(selected_floorStyle() ? "" : "존재하지 않는 Floorstyle 코드입니다!!");
  }
  std::shared_ptr<InstanceState> DumpState() const override {
    return StateOf<InstanceState_Custom>([this](auto& state) { state.floorStyleCode = input->GetText(); });
  }
  void RestoreState(const InstanceState* state) override {
    if (const auto* own = StateAs<InstanceState_Custom>(state)) input->SetText(own->floorStyleCode);
  }

 private:
  Choice Selected() const override { return {data::floorstyle().Find(input->GetText())}; }

  Ref<engine::TextField> input;
  Ref<engine::Text> warning;
};
REGISTER_CLASS(fightdebug_ui_stageselect_custom);
REGISTER_CLASS(fightdebug_ui_stageselect_custom::InstanceState_Custom);

// No selector: the floors of season 4 are started by their names, with Custom.
class fightdebug_ui_stageselect_s4 : public Component {};

DESCRIBE(fightdebug_ui_stagetypeselect, Component, stageTypeDropdown, ui_stageselects, OnStageTypeDropdownValueChanged);

// The selectors come first because activating one asks it whether it uses a custom monster. The
// type options must be there before Select, which sets an index among them and reads it back. That
// index is cast to StageType, so the names have to stand in the order of the enum's values.
void fightdebug_ui_stagetypeselect::Initialize() {
  for (const auto& selector : ui_stageselects) selector->Initialize();
  std::vector<std::string> names;
  for (const StageType type : engine::EnumValues<StageType>()) names.emplace_back(engine::EnumName(type));
  stageTypeDropdown->SetOptions(std::move(names));
  Select(StageType::Food);
}

void fightdebug_ui_stagetypeselect::Select(StageType type) {
  stageTypeDropdown->SetValueSilently(static_cast<int>(type));
  // The silent set leaves the switching of selectors to this call, which follows the type the
  // dropdown now holds.
  ActivateUI(GetCurrentStageType());
}

void fightdebug_ui_stagetypeselect::ActivateUI(StageType type) {
  // Indexed by StageType, so the order must be that of the enum: Mining is 3 and classes[3] is the
  // mining selector. A new type needs its place in both.
  const std::type_index classes[] = {
      typeid(fightdebug_ui_stageselect_food),        typeid(fightdebug_ui_stageselect_onetime),
      typeid(fightdebug_ui_stageselect_daily),       typeid(fightdebug_ui_stageselect_mining),
      typeid(fightdebug_ui_stageselect_weapon),      typeid(fightdebug_ui_stageselect_maze),
      typeid(fightdebug_ui_stageselect_dailyBossS1), typeid(fightdebug_ui_stageselect_s3),
      typeid(fightdebug_ui_stageselect_s4),          typeid(fightdebug_ui_stageselect_custom)};
  bool found = false;
  for (Selector* selector : ui_stageselects) {
    // Compares exact classes, because dailyBossS1 derives from the food selector: a test that
    // accepts derived classes would activate both for Food.
    const bool isWanted = typeid(*selector) == classes[static_cast<size_t>(type)];
    selector->GetNode().SetActive(isWanted);
    if (isWanted) current_ui = selector;
    found |= isWanted;
  }
  // S4 ends here, as its class is no selector and cannot be in the list.
  if (!found) LogError("Wrong UI To Activate!! Selected Type: ", engine::EnumName(type));
  // found is tested first because current_ui may be unset, or still be the selector of an earlier
  // type, whose custom monster setting must not count now.
  fightdebug_manager::ins->ShowMonsterPicker(found && current_ui->useCustomMonster());
}
