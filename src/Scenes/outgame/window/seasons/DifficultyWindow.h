#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Data/Characters/Character.h"
#include "Data/Rows.h"
#include "Engine/Input/Pointer.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_partySelector;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// One of the courses that a stage is served in, and what its first win pays.
struct StageDifficulty {
  int difficulty = 0;
  int monsterLv = 0;
  std::string label;  // on its badge
  const data_currency_element* currency = nullptr;
  const data_collection_element* collection = nullptr;  // in place of a currency
  int rewardAmount = 0;
  std::string floorStyleCode;
  WorldEffectList worldEffects = {};
};

// The way into a stage that is played at rising difficulties: a row of them, the monsters' strength at the chosen one,
// the party and the way in. Any may be tried; a win pays all that were still open up to there. A season's window says
// what its stage is (`Open`), how it is counted, and where its fight comes back to.
class DifficultyWindow : public Observer_MultiRefresher_NeedInitialize, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<DifficultyWindow>& c);

  void Set_difficulty(int value, bool isPlayFx);
  bool Get_IsCleared(int difficulty) const { return difficulty <= Get_ClearedDifficulty(); }
  void OnClickFight();
  void On_Esc() override { GetNode().SetActive(false); }

  int currentDifficulty = 1;
  Refresher OnChangeDifficulty;

  Ref<engine::Text> text_title, text_monster_combatPower;
  Ref<engine::Image> img_place, img_monster_combatPower;
  Ref<Node> guests;                       // a child for each stage, with its name
  Ref<engine::Slider> slider_difficulty;  // only shows the choice
  PrefabPooler pooler_difficulty;
  Ref<ui_partySelector> party;
  Ref<Node> obj_isCleared, tutorial_difficulty;

 protected:
  struct Stage {
    std::string_view name;
    std::string title;
    std::vector<StageDifficulty> difficulties;
    StoryList stories_beforeFight = {}, stories_afterFight = {};
  };

  explicit DifficultyWindow(const char* partyCode) : partyCode(partyCode) {}

  // A stage without difficulties closes the window, with an error. So does `TurnAway`.
  void Open(Stage target, std::optional<int> difficulty);
  void TurnAway();
  void OnChanged() override;
  void Set_refreshers() override;

  virtual int Get_ClearedDifficulty() const = 0;
  // What to choose for a player who has not said.
  virtual int Get_FirstDifficulty() const;
  virtual int Get_TargetMonsterLv() const { return Chosen().monsterLv; }
  virtual std::shared_ptr<FightData::SubOptions> SubOptions() const = 0;
  virtual outgame::InitUIState ReturnState() const = 0;
  virtual SettingOff::AfterWin AfterWin() const { return {}; }
  // What a single stage adds to its fight, and what is to be done as that begins.
  virtual std::function<void()> Complete(FightData::Given& fight) { return {}; }

  const StageDifficulty& Chosen() const { return stage.difficulties[currentDifficulty - 1]; }
  int Get_ProperDifficulty() const;
  int Get_NextDifficulty() const;
  float PartyPower() const;

  const char* const partyCode;

 private:
  void InitializeDifficulty(std::optional<int> difficulty);

  Stage stage;
};

// A cell of the row. Those up to the chosen one are served together, those above it are dim.
class DifficultyElement : public Observer_MultiRefresher_NeedInitialize,
                          public IPrefabInitializable,
                          public engine::PressListener,
                          public engine::HoverListener {
 public:
  enum class State { Normal, Disabled };

  struct InitData {
    Ref<DifficultyWindow> window;
    StageDifficulty data;
  };

  static void Describe(Class<DifficultyElement>& c);

  void Initialize(const Value& value) override;
  void UpdateState(bool isTween);

  void PointerDown(const engine::PointerEvent&) override;
  // A finger that is drawn along the row picks each that it passes.
  void PointerEnter(const engine::PointerEvent& event) override;

  Color selectColor, unselectColor, selectDifficultyColor = engine::kWhite, unselectDifficultyColor = engine::kBlack;
  Color normalColor, disabledColor, normalDisabledColor, disabledDisabledColor;
  Color normalAmountOutlineColor, disabledAmountOutlineColor;
  float selectScale = 1.1f, unselectIconAlpha = 0.5f, unselectAmountScale = 0.8f;

  Ref<Node> objNormal, obj_glow, obj_isDone;
  Ref<engine::Image> img_panel, img_panelUnselected, img_panelDisabled, img_difficulty, img_icon;
  Ref<engine::Text> text_difficulty, text_rewardAmount;

  // Each child of these two is for the collection rank of its index.
  Ref<Node> objCollection, obj_collection_outline, obj_collection_glow, obj_collection_isDone;
  Ref<engine::Image> img_collection_icon, img_collection_iconMask, img_collection_panelUnselected,
      img_collection_difficulty, img_collection_panelDisabled;
  Ref<engine::Text> text_collection_difficulty;

 private:
  void Set_refreshers() override;
  void OnChanged() override { UpdateState(true); }
  void SetState(State value, bool isSelect, bool isDone, bool isTween);
  void SetCollectionState(State value, bool isSelect, bool isDone, bool isTween);

  InitData myInfo;
};
