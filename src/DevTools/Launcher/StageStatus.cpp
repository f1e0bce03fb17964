/*
 * Keeps the stats of a test fight as text in input fields and shows the ranks and combat powers
 * that follow from them. The accessors parse the fields at each call and fall back to defaults,
 * while DumpState insists on readable numbers. An accepted edit in the mining or collection list
 * calls OnHeroStatChanged, which works out the hero's power again. Both powers are kept in
 * members, because a change to either side recolours the monster's power by comparing the two.
 * Initialize must run first, as it builds the lists and computes both powers.
 */
#include "DevTools/Launcher/StageStatus.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>
#include <stdexcept>

#include "Data/Characters/Character.h"
#include "Data/Economy/Collection.h"
#include "Data/Economy/Global.h"
#include "Data/Economy/GoldLv.h"
#include "Data/Economy/MiningLv.h"
#include "Data/data.h"
#include "DevTools/Launcher/fightdebug_manager.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/ColorText.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "User/Growth/CombatPower.h"
#include "Utilities/Text/Format.h"

namespace {

using StatusPanel = fightdebug_ui_stageStatus;

// The whole text has to be one finite number. "12" gives 12, while an empty text, " 12", "12a"
// and, for an int, "2.5" or a value out of range give none.
template <class Number>
std::optional<Number> NumberIn(const engine::TextField& field) {
  const std::string& text = field.GetText();
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The end check refuses trailing characters, where from_chars alone would take "12a" as 12.
  // isfinite is there for floats, since from_chars also reads "inf" and "nan".
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number)) return {};
  return number;
}

// For callers that must not go on with a default. The exception names the field's path and its
// text, so the bad field can be found.
template <class Number>
Number RequiredNumberIn(const engine::TextField& field) {
  if (const auto number = NumberIn<Number>(field)) return *number;
  throw std::invalid_argument(Concat(field.GetNode().Path(), ": \"", field.GetText(), "\" is not a number"));
}

void WriteNumber(engine::TextField& field, auto number) { field.SetText(Format("{0}", number)); }

}  // namespace

// One row of a table, and a field for its level.
class LevelElement : public Component {
 public:
  FIELDS(Component, text, lvInput, OnLvInputChanged);

  int GetLv() const { return lv; }
  // Text that is no number leaves the last level in force and stays in the field. Otherwise the
  // level is limited to 0 up to maxLv and written back: with a maximum of 18, 25 becomes 18 and -3
  // becomes 0.
  void OnLvInputChanged() {
    const std::optional<int> typed = NumberIn<int>(*lvInput);
    if (!typed) return LogWarning(rowName, ": \"", lvInput->GetText(), "\" is not a level");
    lv = std::max(0, std::min(*typed, maxLv));
    // Written silently, so that the corrected text does not set off this handler again.
    lvInput->SetTextSilently(Concat(lv));
    ShowLv();
    // Comes after lv is stored, so that a callback which collects the levels gets the new one.
    onElementChanged();
  }

  std::string rowName;
  Ref<engine::TextField> lvInput;

 protected:
  // Meant for a fresh element: the field is set to "0", but lv is not reset and counts on its
  // initial 0. The callback must not be empty, because an accepted edit calls it unchecked.
  void StandFor(const std::string& row, const std::string& label, int highest, std::function<void()> onChange) {
    rowName = row;
    maxLv = highest;
    onElementChanged = std::move(onChange);
    text->SetText(label);
    lvInput->SetTextSilently("0");
    // Shows the starting level too; without it a subclass's display would wait for the first edit.
    ShowLv();
  }
  virtual void ShowLv() {}

 private:
  Ref<engine::Text> text;
  std::function<void()> onElementChanged;
  int lv = 0, maxLv = 0;
};

class fightdebug_ui_mininglv_element : public LevelElement {
 public:
  FIELDS(LevelElement);

  void Initialize(const data_miningLv_element& row, std::function<void()> onChange) {
    StandFor(row.name, row.name, row.Get_MaxLv(), std::move(onChange));
  }
};
REGISTER_CLASS(fightdebug_ui_mininglv_element);

class fightdebug_ui_collection_toggle : public LevelElement {
 public:
  FIELDS(LevelElement, img, bgImg);

  void Initialize(const data_collection_element& row, std::function<void()> onChange) {
    img->SetSprite(row.icon());
    StandFor(row.name, row.ToString_name(), row.Get_MaxLv(), std::move(onChange));
  }

 private:
  // The two colours are parsed once and shared by all elements. Any level above 0 counts as
  // activated.
  void ShowLv() override {
    static const Color BG_COLOR_DEACTIVATED = *engine::ParseColor("#32323280"),
                       BG_COLOR_ACTIVATED = *engine::ParseColor("#5FEE7180");
    bgImg->SetColor(GetLv() > 0 ? BG_COLOR_ACTIVATED : BG_COLOR_DEACTIVATED);
  }

  Ref<engine::Image> img;
  Ref<engine::ColorArea> bgImg;
};
REGISTER_CLASS(fightdebug_ui_collection_toggle);

// A level for each row of a table.
class LevelList : public Component {
 public:
  FIELDS(Component, listParent, elementPrefab);

  virtual void Initialize(const std::function<void()>& onChange) = 0;

  // Rows at level 0 are left out, so in the result a missing row and a row at 0 are the same.
  StatusPanel::Levels GetDic() const {
    StatusPanel::Levels levels;
    for (const auto& element : elements) {
      if (element->GetLv() > 0) levels[element->rowName] = element->GetLv();
    }
    return levels;
  }
  // Rows that are not named keep their levels.
  void Refresh(const StatusPanel::Levels& levels) {
    for (const auto& [row, lv] : levels) SetLvText(row, lv);
  }
  // Writes the field and not lv, which changes only in OnLvInputChanged; the limit and the
  // callback there thus apply to restored levels too. Names without an element are ignored.
  void SetLvText(std::string_view row, int lv) {
    if (LevelElement* element = Find(row)) WriteNumber(*element->lvInput, lv);
  }
  // Gives -1 for a row that is not in the list, which tells it from a row at level 0.
  int GetLv(std::string_view row) const { return Find(row) ? Find(row)->GetLv() : -1; }

 protected:
  // Replaces the whole list, so pointers to earlier elements must not be kept. The prefab has to
  // carry an Element component, as the result of Get is used unchecked. Each element gets its own
  // copy of the callback.
  template <class Element>
  void Build(const auto& rows, const std::function<void()>& onChange) {
    listParent->DestroyChildren();
    elements.clear();
    for (const auto* row : rows) {
      Element* element = elementPrefab->Instantiate(*listParent).Get<Element>();
      element->GetNode().SetName(row->name);
      element->Initialize(*row, onChange);
      elements.emplace_back(element);
    }
  }

 private:
  LevelElement* Find(std::string_view row) const {
    const auto found = std::ranges::find_if(elements, [row](const auto& element) { return element->rowName == row; });
    return found == elements.end() ? nullptr : found->Get();
  }

  Ref<Node> listParent;
  const Template* elementPrefab = nullptr;
  std::vector<Ref<LevelElement>> elements;
};

class fightdebug_ui_stageStatus_mining : public LevelList {
 public:
  FIELDS(LevelList);

  void Initialize(const std::function<void()>& onChange) override {
    Build<fightdebug_ui_mininglv_element>(data::miningLv().list(), onChange);
  }
};
REGISTER_CLASS(fightdebug_ui_stageStatus_mining);

class fightdebug_ui_stageStatus_collection : public LevelList {
 public:
  FIELDS(LevelList);

  void Initialize(const std::function<void()>& onChange) override {
    Build<fightdebug_ui_collection_toggle>(data::collection().list(), onChange);
  }
};
REGISTER_CLASS(fightdebug_ui_stageStatus_collection);

void StatusPanel::InstanceState::Describe(Class<InstanceState>& c) {
  MEMBERS(monsterLv, heroHPLv, heroDamageLv, heroRank, heroSkinMult, creamSkinMult, heroWeaponLv, miningLvElemDic,
          collectionElemDic, heroSpiritSelectedIndex);
}

DESCRIBE(fightdebug_ui_stageStatus, Component, input_monsterLv, text_monsterRank, text_monsterAttackPowerMult,
         text_monsterCombatPower, input_heroHPLv, input_heroDamageLv, input_heroRank, input_heroSkinMult,
         input_heroWeaponLv, dropdown_heroSpirit, text_heroCombatPower, ui_collection, ui_mining, OnMonsterLvChanged,
         OnHeroStatChanged, Set_StageFloorMonsetStatus, Set_DefaultSetup);

void StatusPanel::Initialize() {
  // The lists are built before the handlers run at the end, as the hero's levels are read from
  // them.
  for (LevelList* list : {ui_collection.Get(), ui_mining.Get()}) list->Initialize([this] { OnHeroStatChanged(); });
  for (const auto& field : {input_monsterLv, input_heroHPLv, input_heroDamageLv, input_heroRank, input_heroSkinMult})
    field->SetText("1");
  input_heroWeaponLv->SetText("0");
  // "None" takes position 0, which spirits() reads as no spirit; the first real one is at 1.
  std::vector<std::string> names{"None"};
  for (const auto* spirit : data::character().Get_listOfType<data_character_element_spirit>())
    names.push_back(spirit->name);
  dropdown_heroSpirit->SetOptions(std::move(names));
  OnMonsterLvChanged();
  // The monster's power was coloured before the hero's was known, so this second handler colours
  // it again with both in place.
  OnHeroStatChanged();
}

int StatusPanel::monsterLv() const { return NumberIn<int>(*input_monsterLv).value_or(1); }
int StatusPanel::monsterRank() const { return FightData::monster_RankFromLv(monsterLv()); }
float StatusPanel::monsterAtkPwrMult() const { return FightData::monster_AttackPowerMultFromLv(monsterLv()); }
// Unreadable text counts as 1, and numbers are limited to 1 up to the table's maximum: "0" gives
// 1. The maximum must be at least 1, as std::clamp needs ordered bounds.
int StatusPanel::heroHPLv() const { return std::clamp(NumberIn<int>(*input_heroHPLv).value_or(1), 1, GoldLvMax("hp")); }
int StatusPanel::heroDamageLv() const {
  return std::clamp(NumberIn<int>(*input_heroDamageLv).value_or(1), 1, GoldLvMax("damage"));
}
int StatusPanel::heroRank() const { return NumberIn<int>(*input_heroRank).value_or(1); }
float StatusPanel::heroSkinMult() const { return NumberIn<float>(*input_heroSkinMult).value_or(1); }
int StatusPanel::heroWeaponLv() const { return NumberIn<int>(*input_heroWeaponLv).value_or(0); }
int StatusPanel::GoldLvMax(std::string_view id) { return data_goldLv_element::GetGoldLvMax(id); }
StatusPanel::Levels StatusPanel::GetMiningDic() const { return ui_mining->GetDic(); }
StatusPanel::Levels StatusPanel::GetCollectionDic() const { return ui_collection->GetDic(); }

std::vector<const data_character_element_spirit*> StatusPanel::spirits() const {
  // The option's text is the spirit's name and serves as the key for the lookup. The result holds
  // one spirit at most.
  const int index = dropdown_heroSpirit->GetValue();
  if (index == 0) return {};
  return {data::character().Get_element<data_character_element_spirit>(dropdown_heroSpirit->Options()[index])};
}

// Unlike most hero fields, the monster's level is not written back, so the text stays as typed
// even while level 1 stands in for it.
void StatusPanel::OnMonsterLvChanged() {
  text_monsterRank->SetText(Concat("Rank: ", monsterRank()));
  text_monsterAttackPowerMult->SetText(Format("Atk Mult: {0}", data::global().Get_monster_statMult(monsterLv())));
  monsterCombatPower = UserData::CombatPower::Get_MonsterCombatPower_Raw(monsterLv());
  text_monsterCombatPower->SetText(UserData::CombatPower::Get_CombatPower_ToString(monsterCombatPower));
  ColorMonsterPower();
}

// First writes back the values in use, so that the fields show what is counted: an empty rank
// becomes 1, and a damage level above the maximum becomes the maximum.
void StatusPanel::OnHeroStatChanged() {
  WriteNumber(*input_heroDamageLv, heroDamageLv());
  WriteNumber(*input_heroHPLv, heroHPLv());
  WriteNumber(*input_heroRank, heroRank());
  WriteNumber(*input_heroWeaponLv, heroWeaponLv());
  heroCombatPowerAvg = fightdebug_manager::ins->CalculateHeroAvgCp();
  text_heroCombatPower->SetText(UserData::CombatPower::Get_CombatPower_ToString(heroCombatPowerAvg));
  ColorMonsterPower();
}

// White would not show on paper.
void StatusPanel::ColorMonsterPower() {
  const Color color =
      UserData::CombatPower::Get_MonsterCombatPower_RelativeColor(heroCombatPowerAvg, monsterCombatPower);
  // Only exact, opaque white is swapped for black; other colours pass unchanged.
  text_monsterCombatPower->SetColor(color == Color{1, 1, 1, 1} ? Color{0, 0, 0, 1} : color);
}

void StatusPanel::Set_StageFloorMonsetStatus() {
  // A selector with nothing chosen reports level 1, so that is what the field gets then.
  WriteNumber(*input_monsterLv, fightdebug_manager::ins->CurrentSelector().selected_floorMonsterLv());
  OnMonsterLvChanged();
}

void StatusPanel::Set_DefaultSetup() {
  const Levels mining{{"miningLv.attackSpeed", 18},
                      {"miningLv.critical", 18},
                      {"miningLv.hpRegen", 18},
                      {"miningLv.shield", 18},
                      {"miningLv.moveSpeed", 10}};
  // Fields not named here keep their defaults. Index 2 is the second spirit, as 0 is "None", so
  // the table needs at least two. Levels above a row's maximum are cut to it as they are entered.
  RestoreState(InstanceState{.monsterLv = 230,
                             .heroHPLv = 200,
                             .heroDamageLv = 200,
                             .heroRank = 41,
                             .heroSkinMult = 2.29f,
                             .heroWeaponLv = 20,
                             .miningLvElemDic = mining,
                             .heroSpiritSelectedIndex = 2});
}

// One unreadable field stops the whole dump with an exception, so a default is not saved in place
// of a typing slip: an empty rank throws here, though heroRank() would give 1. The numbers are
// taken as typed, without the limits of the accessors.
StatusPanel::InstanceState StatusPanel::DumpState() const {
  return {.monsterLv = RequiredNumberIn<int>(*input_monsterLv),
          .heroHPLv = RequiredNumberIn<int>(*input_heroHPLv),
          .heroDamageLv = RequiredNumberIn<int>(*input_heroDamageLv),
          .heroRank = RequiredNumberIn<int>(*input_heroRank),
          .heroSkinMult = RequiredNumberIn<float>(*input_heroSkinMult),
          .heroWeaponLv = RequiredNumberIn<int>(*input_heroWeaponLv),
          .miningLvElemDic = GetMiningDic(),
          .collectionElemDic = GetCollectionDic(),
          .heroSpiritSelectedIndex = dropdown_heroSpirit->GetValue()};
}

void StatusPanel::RestoreState(const std::optional<InstanceState>& state) {
  if (!state) return;
  WriteNumber(*input_monsterLv, state->monsterLv);
  WriteNumber(*input_heroHPLv, state->heroHPLv);
  WriteNumber(*input_heroDamageLv, state->heroDamageLv);
  WriteNumber(*input_heroRank, state->heroRank);
  WriteNumber(*input_heroSkinMult, state->heroSkinMult);
  WriteNumber(*input_heroWeaponLv, state->heroWeaponLv);
  ui_mining->Refresh(state->miningLvElemDic);
  ui_collection->Refresh(state->collectionElemDic);
  dropdown_heroSpirit->SetValue(state->heroSpiritSelectedIndex);
  // The handlers come after all fields, lists and the spirit are set, so the powers are worked out
  // from the complete state. This one also brings restored levels within their limits.
  OnHeroStatChanged();
  OnMonsterLvChanged();
}
