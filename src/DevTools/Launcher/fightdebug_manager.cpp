/*
 * Fills the fight launcher's pickers from the character table and turns what is picked into a
 * fight. Initialize makes the toggles first and restores settings last, since restoring can only
 * switch toggles that exist. BuildFightData joins the toggles with the numbers of the status panel
 * and the floor of the current stage selector. It also packs the same settings as the data for the
 * way back, which Initialize then gets as its value. The clipboard takes the same settings through
 * JSON and ends in the same UseInitData.
 */
#include "DevTools/Launcher/fightdebug_manager.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

#include "App/Main.h"
#include "Data/Characters/Character.h"
#include "Data/Economy/Collection.h"
#include "Data/Economy/MiningLv.h"
#include "Data/Lookups.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/SubOptions.h"
#include "User/Growth/CombatPower.h"

// A row of the character table that can be switched on. Its picture is dimmed while it is off.
class CharacterToggle : public Component {
 public:
  // The picture and the label may be missing from a prefab, so StandFor and Show test them. The
  // toggle itself is required and used untested.
  FIELDS(Component, toggle, OPTIONAL(img), OPTIONAL(text), isOn_Color, isOff_Color, OnValueChanged);

  // Keeps only the address of the row, so the table must outlive the toggle. Show comes last and
  // is virtual, so a monster toggle also writes its count here.
  void StandFor(const data_character_element& character, const std::string& label) {
    row = &character;
    GetNode().SetName(row->name);
    if (img) img->SetSprite(row->icon());
    if (text) text->SetText(label);
    Show();
  }
  bool IsOn() const { return toggle->IsOn(); }
  void SetIsOn(bool isOn) { toggle->SetOn(isOn); }
  virtual void OnValueChanged(bool isOn) { Show(); }

  const data_character_element* row = nullptr;

 protected:
  virtual void Show() {
    if (img) img->SetColor(IsOn() ? isOn_Color : isOff_Color);
  }

 private:
  Ref<engine::Toggle> toggle;
  Ref<engine::Image> img;
  Ref<engine::Text> text;
  Color isOn_Color{1, 1, 1, 1}, isOff_Color{0.5f, 0.5f, 0.5f, 1};
};

class fightdebug_ui_hero_toggle : public CharacterToggle {
 public:
  FIELDS(CharacterToggle);

  // MakeToggles hands in a call to the status panel, because the average hero power depends on
  // which heroes are on.
  void SetOnValueChanged(std::function<void()> action) { onValueChanged = std::move(action); }
  void OnValueChanged(bool isOn) override {
    // This override replaces the base handler, so it has to repaint by itself. The action is empty
    // until SetOnValueChanged is called, hence the test.
    Show();
    if (onValueChanged) onValueChanged();
  }

 private:
  std::function<void()> onValueChanged;
};
REGISTER_CLASS(fightdebug_ui_hero_toggle);

class fightdebug_ui_worldeffect_toggle : public CharacterToggle {
 public:
  FIELDS(CharacterToggle);
};
REGISTER_CLASS(fightdebug_ui_worldeffect_toggle);

class fightdebug_ui_monster_toggle : public CharacterToggle {
 public:
  FIELDS(CharacterToggle, spawn_count_text, OnClickEdit);

  int spawn_count() const { return count; }
  // Changes the count without switching the toggle on. With 5 set, the label reads x5 while on and
  // x0 while off, and the 5 is back as soon as the monster is switched on again.
  void Set_spawn_count(int value) {
    count = value;
    Show();
  }
  void OnClickEdit() {
    // Editing a monster also picks it, so a count is never typed for one that stays out of the
    // fight unnoticed.
    fightdebug_manager::ins->OnClick_Monster_Edit(this);
    SetIsOn(true);
  }
  void OnValueChanged(bool isOn) override {
    Show();
    fightdebug_manager& launcher = *fightdebug_manager::ins;
    // Switching on moves the edit field to this monster. Switching off closes the field only if it
    // was editing this one: with A being edited, turning B off leaves A in the field.
    if (isOn || launcher.edit_target == this) launcher.OnClick_Monster_Edit(isOn ? this : nullptr);
  }

 private:
  void Show() override {
    CharacterToggle::Show();
    spawn_count_text->SetText(Concat("x", IsOn() ? count : 0));
  }

  Ref<engine::Text> spawn_count_text;
  // A monster that is picked but never edited comes once.
  int count = 1;
};
REGISTER_CLASS(fightdebug_ui_monster_toggle);

// The monsters of one stage.
class fightdebug_ui_monster_group : public Component {
 public:
  FIELDS(Component, contents, text);

  Ref<Node> contents;
  Ref<engine::Text> text;
};
REGISTER_CLASS(fightdebug_ui_monster_group);

namespace {

using Launcher = fightdebug_manager;

// The names come out in the order of the toggles, which is that of the table rows they were made
// from, not the order of clicks.
Codes NamesOn(const std::vector<Ref<CharacterToggle>>& toggles) {
  Codes names;
  for (const auto& toggle : toggles) {
    if (toggle->IsOn()) names.push_back(toggle->row->name);
  }
  return names;
}

// No names leave them as they are.
void SwitchOnOnly(const std::vector<Ref<CharacterToggle>>& toggles, const Codes& names) {
  if (names.empty()) return;
  // Each toggle is set one way or the other, so whatever is not named goes off. A name without a
  // toggle has no effect, and a repeated name counts once.
  for (const auto& toggle : toggles) toggle->SetIsOn(std::ranges::count(names, toggle->row->name) > 0);
}

// The panel keys its levels by row name, while the stat and power calculations take rows. One
// template serves mining levels and collections, as both tables offer Row and Get_element.
template <class Table>
DataNumPairDic<typename Table::Row> LevelsByRow(const Table& table, const fightdebug_ui_stageStatus::Levels& levels) {
  DataNumPairDic<typename Table::Row> byRow;
  for (const auto& [name, lv] : levels) byRow.Add(table.Get_element(name), lv);
  return byRow;
}

}  // namespace

void Launcher::MonsterCount::Describe(Class<MonsterCount>& c) {
  c.Field("monsterId", &MonsterCount::monsterId);
  // Sets the same bounds for a described count as OnSummonCountChanged does for a typed one.
  c.Field("count", &MonsterCount::count).Range(0, kMost);
}

void Launcher::InitializeData::Describe(Class<InitializeData>& c) {
  MEMBERS(stageType, stageSelectState, heroesSelected, stageStatusState, useCustomWorldeffect, customWorldeffects,
          useCustomMonster, customMonsters);
}

DESCRIBE(fightdebug_manager, Component, hero_selector_parent, monster_selector_parent, worldeffect_selector_parent,
         monster_selector_root, hero_selector_toggle_prefab, monster_seletor_group_prefab,
         monster_seletor_toggle_prefab, worldeffect_toggle_prefab, toggle_customWorldeffect, ui_stagetypeselect,
         _ui_stageStatus, CurrentEditText, SummonCountInputField, OnClick_Fight, OnClick_Exit, SaveToClipboard,
         RestoreFromClipboard, OnUseCustomWorldeffectToggle, Toggle_LoadMinions, OnSummonCountChanged);

void Launcher::Created() {
  // The first launcher created keeps the place. Monster toggles find their launcher through it, so
  // it must be set before one of them changes.
  if (!ins) ins = this;
}

void Launcher::Initialize(const Value& value) {
  // The value may be a text, which is only logged, or settings, which are used at the end. With
  // anything else the launcher starts on its defaults.
  if (const auto text = value.As<std::string>()) LogInfo(*text);
  _ui_stageStatus->Initialize();
  ui_stagetypeselect->Initialize();
  MakeToggles();
  Toggle_LoadMinions(true);
  OnClick_Monster_Edit(nullptr);
  // Set silently, with the handler called by hand on the next line, so the list of world effects
  // is hidden whatever state the prefab had.
  toggle_customWorldeffect->SetOnSilently(false);
  OnUseCustomWorldeffectToggle(false);
  if (const auto _initData = value.AsShared<const InitializeData>()) UseInitData(*_initData);
}

void Launcher::MakeToggles() {
  const data_character_container& characters = data::character();
  for (const auto* hero : characters.Get_listOfType<data_character_element_hero>()) {
    auto* toggle = hero_selector_toggle_prefab->Instantiate(*hero_selector_parent).Get<fightdebug_ui_hero_toggle>();
    toggle->StandFor(*hero, hero->name);
    toggle->SetOnValueChanged([this] { _ui_stageStatus->OnHeroStatChanged(); });
    hero_toggles.emplace_back(toggle);
  }

  // Monsters are gathered by stage before anything is instantiated, so a stage gets one group even
  // if its rows are scattered through the table.
  OrderedMap<std::string, std::vector<const data_character_element_monster*>> byStage;
  for (const auto* monster : characters.Get_listOfType<data_character_element_monster>())
    byStage[monster->stage()].push_back(monster);
  for (const auto& [stage, monsters] : byStage) {
    auto* group =
        monster_seletor_group_prefab->Instantiate(*monster_selector_parent).Get<fightdebug_ui_monster_group>();
    group->text->SetText(stage);
    for (const auto* monster : monsters) {
      auto* toggle = monster_seletor_toggle_prefab->Instantiate(*group->contents).Get<fightdebug_ui_monster_toggle>();
      // The label shows only a part of the name. The node, the edit line and the saved settings
      // use the whole one.
      toggle->StandFor(*monster, data::lookups::NamePart(monster->name, -1));
      monster_toggles.emplace_back(toggle);
    }
  }

  for (const auto* effect : characters.Get_listOfType<data_character_element_worldeffect>()) {
    auto* toggle = worldeffect_toggle_prefab->Instantiate(*worldeffect_selector_parent).Get<CharacterToggle>();
    toggle->StandFor(*effect, effect->name);
    worldeffect_toggles.emplace_back(toggle);
  }
}

std::shared_ptr<FightData> Launcher::BuildFightData() const {
  const fightdebug_ui_stageselect_base& selector = CurrentSelector();
  // A type without a selector must not start the floor of the type before it.
  const auto* floorStyle = selector.GetNode().IsActiveSelf() ? selector.selected_floorStyle() : nullptr;
  if (!floorStyle) {
    LogError("존재하지 않는 Floorstyle data입니다!!");
    return nullptr;
  }
  const fightdebug_ui_stageStatus& status = *_ui_stageStatus;
  // Built once, so the hero power and the fight rest on the same stats. The fight is given a
  // pointer to this local, which is valid only until this method returns.
  const UserData::GlobalStat::StatDictionary statDic = CustomStatDic();
  FightData::Given given{
      .floorStyle = floorStyle,
      .heroCombatPower = CalculateHeroAvgCp(statDic),
      .monsterLv = status.monsterLv(),
      .worldEffects = useCustomWorldeffect() ? GetCustomWorldeffects() : selector.selected_worldeffects(),
      .spirits = status.spirits(),
      .heroDamageLv = status.heroDamageLv(),
      .heroHPLv = status.heroHPLv(),
      .heroWeaponLv = status.heroWeaponLv(),
      .statDic = &statDic,
      .returnSceneInfo = {"fightdebug", std::make_shared<const InitializeData>(DumpCurrentSettings())},
      .subOptions = std::make_shared<FightData::SubOptions_Debug>()};
  // All chosen heroes share the one rank and the one skin multiplier of the status panel.
  for (const auto* hero : data::character().Get_Heroes(GetSelectedHeroNames()))
    given.heroes.push_back({hero, status.heroRank(), status.heroSkinMult()});

  auto fight = std::make_shared<FightData>(std::move(given));
  // The picked monsters replace the floor's own only if the selector asks for custom ones. Then
  // the list is handed over even when it is empty.
  if (const auto monsters = ChosenMonsters(); selector.useCustomMonster())
    fight->Set_DebugMonster({monsters.begin(), monsters.end()});
  return fight;
}

void Launcher::OnClick_Fight() {
  // Without a floor there is no fight data, and the launcher simply stays open with the error
  // logged.
  if (auto fight = BuildFightData()) Main::ins()->ChangeScene("fight", std::move(fight));
}

void Launcher::OnClick_Exit() { Main::ins()->ChangeScene("outgame"); }

Codes Launcher::GetSelectedHeroNames() const { return NamesOn(hero_toggles); }

WorldEffectList Launcher::GetCustomWorldeffects() const {
  return data::character().Get_WorldEffects(NamesOn(worldeffect_toggles));
}

std::vector<Launcher::MonsterCount> Launcher::ChosenMonsters() const {
  std::vector<MonsterCount> monsters;
  for (const auto& toggle : monster_toggles) {
    // Being on decides whether a monster is listed, not its count, so an entry with a count of 0
    // is possible.
    if (toggle->IsOn()) monsters.push_back({{toggle->row->name, toggle->spawn_count()}});
  }
  return monsters;
}

UserData::GlobalStat::StatDictionary Launcher::CustomStatDic() const {
  return UserData::GlobalStat::Create_CustomStatDic(
      LevelsByRow(data::miningLv(), _ui_stageStatus->GetMiningDic()),
      LevelsByRow(data::collection(), _ui_stageStatus->GetCollectionDic()));
}

// Averages the power of the chosen heroes: 1000 and 2000 give 1500. No heroes give 0, which also
// avoids a division by zero.
float Launcher::CalculateHeroAvgCp(const UserData::GlobalStat::StatDictionary& statDic) const {
  const fightdebug_ui_stageStatus& status = *_ui_stageStatus;
  const Codes heroes = GetSelectedHeroNames();
  const auto collections = LevelsByRow(data::collection(), status.GetCollectionDic());
  float sum = 0;
  for (const std::string& hero : heroes) {
    float collectionMult = 1;
    // The bonuses of collections multiply and are worked out for each hero anew. Increases of 0.1
    // and 0.2 give 1.1 * 1.2 = 1.32.
    for (const auto& [row, lv] : collections) collectionMult *= 1 + row->Get_IncreaseCombatPower(lv, hero);
    // The panel holds the whole skin multiplier, while this calculation takes only the part above
    // 1, so 1.25 goes in as 0.25.
    sum += UserData::CombatPower::Get_HeroCombatPower_Raw(status.heroRank(), status.heroDamageLv(), status.heroHPLv(),
                                                          status.heroSkinMult() - 1, statDic, collectionMult);
  }
  return heroes.empty() ? 0 : sum / static_cast<float>(heroes.size());
}

// World effects are saved only while the custom ones are in use. Monsters are saved in any case,
// together with the flag that decides whether they are restored.
Launcher::InitializeData Launcher::DumpCurrentSettings() const {
  return {.stageType = ui_stagetypeselect->GetCurrentStageType(),
          .stageSelectState = CurrentSelector().DumpState(),
          .heroesSelected = GetSelectedHeroNames(),
          .stageStatusState = _ui_stageStatus->DumpState(),
          .useCustomWorldeffect = useCustomWorldeffect(),
          .customWorldeffects = useCustomWorldeffect() ? NamesOn(worldeffect_toggles) : Codes(),
          .useCustomMonster = CurrentSelector().useCustomMonster(),
          .customMonsters = ChosenMonsters()};
}

void Launcher::UseInitData(const InitializeData& data) {
  // The type has to be selected first, because CurrentSelector returns the panel of the selected
  // type and the next line restores into it.
  ui_stagetypeselect->Select(data.stageType);
  CurrentSelector().RestoreState(data.stageSelectState.get());
  SwitchOnOnly(hero_toggles, data.heroesSelected);
  _ui_stageStatus->RestoreState(data.stageStatusState);
  toggle_customWorldeffect->SetOn(data.useCustomWorldeffect);
  // Asks the toggle just set, so settings without custom effects leave the effect toggles alone.
  if (useCustomWorldeffect()) SwitchOnOnly(worldeffect_toggles, data.customWorldeffects);
  if (data.useCustomMonster) RestoreMonsters(data.customMonsters);
}

void Launcher::RestoreMonsters(const std::vector<MonsterCount>& monsters) {
  // Asks the selector as already restored, so this must follow its RestoreState. An empty list
  // keeps the present choice instead of clearing it.
  if (!CurrentSelector().useCustomMonster() || monsters.empty()) return;
  for (const auto& toggle : monster_toggles) {
    toggle->SetIsOn(false);
    for (const MonsterCount& entry : monsters) {
      if (entry.monsterId != toggle->row->name) continue;
      // The count goes in before OnClickEdit, which copies it into the input field. If a monster
      // is listed twice, the later count wins, and the last toggle matched stays the one being
      // edited.
      toggle->Set_spawn_count(entry.count);
      toggle->OnClickEdit();
    }
  }
}

std::string Launcher::DumpToJson(const InitializeData& data) { return engine::WriteJson(data).ToString(); }

Launcher::InitializeData Launcher::RestoreFromJson(std::string_view text) {
  InitializeData data;
  engine::JsonReader reader("clipboard");
  if (!engine::ReadJsonText(data, text, reader)) throw std::invalid_argument(reader.Problems().front());
  // Any JSON object might parse and leave all fields at their defaults. One of the two panel
  // states is enough to pass.
  if (!data.stageStatusState && !data.stageSelectState) throw std::invalid_argument("These are no launcher settings");
  return data;
}

void Launcher::SaveToClipboard() { engine::Device::SetClipboard(DumpToJson(DumpCurrentSettings())); }

// The try covers the whole body. The text is read completely before UseInitData starts, so one
// that cannot be read changes nothing on the screen.
void Launcher::RestoreFromClipboard() try {
  UseInitData(RestoreFromJson(engine::Device::Clipboard()));
} catch (const std::exception& failure) {
  LogError("클립보드 데이터에서 불러오는 데에 실패했습니다!");
  LogError(failure.what());
}

// Only shows or hides and switches nothing off. A monster counts as a minion if the word stands
// anywhere in its name.
void Launcher::Toggle_LoadMinions(bool load) {
  for (const auto& toggle : monster_toggles)
    toggle->GetNode().SetActive(load || toggle->row->name.find("minion") == std::string::npos);
}

// Null ends the editing and hides the count field. Filling the field silently keeps it from being
// taken for typed input.
void Launcher::OnClick_Monster_Edit(fightdebug_ui_monster_toggle* target) {
  edit_target = target;
  CurrentEditText->SetText(target ? target->row->name : "Press E to edit!");
  SummonCountInputField->GetNode().SetActive(target != nullptr);
  if (target) SummonCountInputField->SetTextSilently(Concat(target->spawn_count()));
}

void Launcher::OnSummonCountChanged(const std::string& text) {
  if (!edit_target) return;
  const std::optional<int> count = data::lookups::ParseInt(text);
  // A refused text, such as -1 or 1000, leaves the old count in place. Both 0 and 999 are
  // accepted.
  if (!count || *count < 0 || *count > MonsterCount::kMost) return LogWarning("\"", text, "\" is no count of monsters");
  edit_target->Set_spawn_count(*count);
}
