/*
 * Drives the window in which a stage's difficulty is chosen and its fight begun, and the cells of
 * its row. `Open` takes the stage, settles the first choice and pools a cell for each difficulty.
 * From then on a press on a cell calls the window's `Set_difficulty`, which fires
 * `OnChangeDifficulty`; the window and its cells both listen to that and redraw from
 * `currentDifficulty`. `OnClickFight` turns the choice into a fight, with the gaps filled by the
 * virtual methods of the season's window.
 */
#include "Scenes/outgame/window/seasons/DifficultyWindow.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Collection.h"
#include "Data/Economy/Currency.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Control.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/party/SettingOff.h"
#include "Scenes/outgame/party/ui_partySelector.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Belongings/Collection.h"
#include "User/Belongings/Party.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "Utilities/AppServices.h"

using engine::Tween;

namespace {

constexpr float kTintSeconds = 0.3f, kPopSeconds = 0.5f;

void Pop(Node& node, float scale, bool isTween) {
  // A scale tween that is still running would go on writing over the new size.
  Tween::StopAll(node);
  if (isTween) {
    Tween::Scale(node, scale, kPopSeconds).SetEase(engine::Ease::OutElastic);
  } else {
    node.SetLocalScale(Vec3(scale));
  }
}

// An index with no child of its own hides the whole set.
void ShowOnlyChild(Node& parent, int index) {
  const auto& children = parent.Children();
  for (int i = 0; i < std::ssize(children); ++i) children[i]->SetActive(i == index);
}

}  // namespace

DESCRIBE(DifficultyWindow, Observer_MultiRefresher_NeedInitialize, text_title, img_place, guests,
         text_monster_combatPower, img_monster_combatPower, slider_difficulty, pooler_difficulty, party, obj_isCleared,
         tutorial_difficulty, OnClickFight);

void DifficultyWindow::TurnAway() {
  LogError("The window ", GetNode().Name(), " needs a stage with difficulties");
  On_Esc();
}

void DifficultyWindow::Open(Stage target, std::optional<int> difficulty) {
  // Checked before `stage` is replaced, because the picture, `Chosen` and `Get_ProperDifficulty`
  // all need at least one difficulty.
  if (target.difficulties.empty()) return TurnAway();
  stage = std::move(target);
  AppServices::Play_SFX("outgame/sfx_wood_low");
  Observer_MultiRefresher_NeedInitialize::Initialize();
  text_title->SetText(stage.title);
  // The picture goes by the first difficulty's floor and stays, while the party panel follows the
  // floor of the chosen one.
  img_place->SetSprite(engine::Sprite::Find("illust/stage/" + stage.difficulties.front().floorStyleCode));
  for (const auto& guest : guests->Children()) guest->SetActive(guest->Name() == stage.name);
  InitializeDifficulty(difficulty);
  // `InitializeDifficulty` writes the choice without firing `OnChangeDifficulty`, so the first
  // drawing is asked for by hand.
  OnChanged();
}

void DifficultyWindow::Set_refreshers() {
  UserData& user = *User::userData;
  refreshers = {&user.party->OnChanged, &user.collection->OnAnyElementChanged, &user.task->OnAnyElementChanged,
                &OnChangeDifficulty};
}

void DifficultyWindow::InitializeDifficulty(std::optional<int> difficulty) {
  const int highest = static_cast<int>(stage.difficulties.size());
  // `Chosen` uses this less one as an index without a check, so it must stay between 1 and the
  // count. Of 5 difficulties, a wish for 9 becomes 5 and a wish for 0 becomes 1. It is set before
  // the cells are pooled, as they read it when they first draw themselves.
  currentDifficulty = std::clamp(difficulty.value_or(Get_FirstDifficulty()), 1, highest);
  slider_difficulty->SetBounds(1, static_cast<float>(highest));
  slider_difficulty->SetValueSilently(static_cast<float>(currentDifficulty));

  std::vector<DifficultyElement::InitData> cells;
  for (const StageDifficulty& each : stage.difficulties) cells.push_back({this, each});
  pooler_difficulty.ClearAndPool(cells);
}

// The harder of two proposals: the one nearest to the heroes' strength, and the first that is not
// cleared. With 3 cleared and the second nearest in strength, it is 4; with none cleared and the
// fifth nearest, it is 5.
int DifficultyWindow::Get_FirstDifficulty() const { return std::max(Get_ProperDifficulty(), Get_NextDifficulty()); }

int DifficultyWindow::Get_NextDifficulty() const {
  // With all 10 of 10 cleared, 11 is cut back to 10, so the last is offered again.
  return std::min(Get_ClearedDifficulty() + 1, static_cast<int>(stage.difficulties.size()));
}

int DifficultyWindow::Get_ProperDifficulty() const {
  const float heroes = User::userData->combatPower->Get_HeroAverageCombatPower();
  const auto distance = [heroes](const StageDifficulty& each) {
    return std::abs(UserData::CombatPower::Get_MonsterCombatPower_Raw(each.monsterLv) - heroes);
  };
  // Takes the smallest gap in either direction: for heroes at 100 and monsters at 80, 95 and 130
  // the gaps are 20, 5 and 30, so the second wins. Of equal gaps the first in the list is taken.
  return std::ranges::min_element(stage.difficulties, {}, distance)->difficulty;
}

float DifficultyWindow::PartyPower() const { return ui_partySelector::PowerOf(partyCode); }

// Choosing the same difficulty again does nothing, which keeps a finger resting on a cell from
// repeating the sound and the tweens. The value is not clamped here, so callers must pass a
// difficulty that the stage has.
void DifficultyWindow::Set_difficulty(int value, bool isPlayFx) {
  if (value == currentDifficulty) return;
  if (isPlayFx) AppServices::Play_SFX("outgame/sfx_pop_pos");
  slider_difficulty->SetValue(static_cast<float>(value));
  currentDifficulty = value;
  // Fired after `currentDifficulty` is written, since the listeners read the choice from there.
  OnChangeDifficulty.Invoke();
}

void DifficultyWindow::OnChanged() {
  ui_monsterCombatPower::Draw(Get_TargetMonsterLv(), PartyPower(), *text_monster_combatPower, *img_monster_combatPower);
  party->Refresh(partyCode, Chosen().worldEffects, Chosen().floorStyleCode);
  obj_isCleared->SetActive(Get_IsCleared(currentDifficulty));
}

void DifficultyWindow::OnClickFight() {
  if (SettingOff::NobodyGoes(partyCode)) return;
  FightData::Given fight = SettingOff::WithParty(partyCode, ReturnState(), AfterWin());
  fight.floorStyle = data::floorstyle().Get_element(Chosen().floorStyleCode);
  fight.monsterLv = Get_TargetMonsterLv();
  fight.worldEffects = Chosen().worldEffects;
  fight.afterStories = stage.stories_afterFight;
  fight.subOptions = SubOptions();
  // `Complete` may still change the fight, so it has to run before the fight is moved away. Within
  // the call below, the order of the arguments would not be certain.
  auto asItBegins = Complete(fight);
  SettingOff::AskIfNotFull(
      partyCode, SettingOff::StoriesThenFight(std::move(fight), stage.stories_beforeFight, std::move(asItBegins)));
}

DESCRIBE(DifficultyElement, Observer_MultiRefresher_NeedInitialize, selectColor, unselectColor, selectDifficultyColor,
         unselectDifficultyColor, normalColor, disabledColor, normalDisabledColor, disabledDisabledColor,
         normalAmountOutlineColor, disabledAmountOutlineColor, selectScale, unselectIconAlpha, unselectAmountScale,
         objNormal, obj_glow, obj_isDone, img_panel, img_panelUnselected, img_panelDisabled, img_difficulty, img_icon,
         text_difficulty, text_rewardAmount, objCollection, obj_collection_outline, obj_collection_glow,
         obj_collection_isDone, img_collection_icon, img_collection_iconMask, img_collection_panelUnselected,
         img_collection_difficulty, img_collection_panelDisabled, text_collection_difficulty);

void DifficultyElement::Initialize(const Value& value) {
  const auto* given = value.As<InitData>();
  if (!given) return;
  // Filled before the refreshers are set up, as `Set_refreshers` reaches the window through it.
  myInfo = *given;
  Observer_MultiRefresher_NeedInitialize::Initialize();

  const StageDifficulty& mine = myInfo.data;
  objNormal->SetActive(!mine.collection);
  objCollection->SetActive(mine.collection != nullptr);
  if (mine.collection) {
    img_collection_icon->SetSprite(mine.collection->icon());
    img_collection_iconMask->SetSprite(mine.collection->icon());
    text_collection_difficulty->SetText(mine.label);
    // The rank is the index of the child to show, so the outline and the glow need their children
    // in the order of the ranks.
    ShowOnlyChild(*obj_collection_outline, mine.collection->rank);
    ShowOnlyChild(*obj_collection_glow, mine.collection->rank);
  } else {
    img_icon->SetSprite(mine.currency ? mine.currency->icon() : nullptr);
    text_rewardAmount->SetText(Concat(mine.rewardAmount));
    text_difficulty->SetText(mine.label);
  }
  // A cell from the pool may still wear its last look, so it jumps to the new one; later changes
  // are tweened.
  UpdateState(false);
}

void DifficultyElement::Set_refreshers() { refreshers = {&myInfo.window->OnChangeDifficulty}; }

void DifficultyElement::UpdateState(bool isTween) {
  const int mine = myInfo.data.difficulty, chosen = myInfo.window->currentDifficulty;
  // With 3 chosen out of 5, the cells 1 to 3 are normal, 3 is also selected, and 4 and 5 are dim.
  // Being done is a separate matter: a dim cell can carry that mark too.
  const State state = mine > chosen ? State::Disabled : State::Normal;
  const bool isSelect = mine == chosen, isDone = myInfo.window->Get_IsCleared(mine);
  myInfo.data.collection ? SetCollectionState(state, isSelect, isDone, isTween)
                         : SetState(state, isSelect, isDone, isTween);
}

void DifficultyElement::SetState(State value, bool isSelect, bool isDone, bool isTween) {
  const bool isNormal = value == State::Normal;
  const Color panelColor = isNormal ? normalColor : disabledColor;
  Tween::StopAll(*img_panel);
  if (isTween) {
    Tween::Tint(*img_panel, panelColor, kTintSeconds);
  } else {
    img_panel->SetColor(panelColor);
  }
  Pop(img_panel->GetNode(), isSelect ? selectScale : 1, isTween);
  // Hidden on a normal cell that is not selected, so `unselectColor` is only seen on the dim ones.
  img_panelUnselected->GetNode().SetActive(!isNormal || isSelect);
  img_panelUnselected->SetColor(isSelect ? selectColor : unselectColor);
  img_panelDisabled->SetColor(isNormal ? normalDisabledColor : disabledDisabledColor);

  img_icon->SetColor(img_icon->GetColor().WithAlpha(isNormal ? 1 : unselectIconAlpha));
  text_rewardAmount->rimColor = isNormal ? normalAmountOutlineColor : disabledAmountOutlineColor;
  text_rewardAmount->GetNode().SetLocalScale(Vec3(isNormal ? 1 : unselectAmountScale));

  obj_glow->SetActive(isSelect);
  img_difficulty->GetNode().SetActive(isSelect);
  text_difficulty->SetColor(isSelect ? selectDifficultyColor : unselectDifficultyColor);
  obj_isDone->SetActive(isDone);
}

void DifficultyElement::SetCollectionState(State value, bool isSelect, bool isDone, bool isTween) {
  const bool isNormal = value == State::Normal;
  // The whole collection cell is scaled here, not just its panel, and the panel gets no tint.
  Pop(*objCollection, isSelect ? selectScale : 1, isTween);
  img_collection_panelUnselected->GetNode().SetActive(!isNormal || isSelect);
  img_collection_panelUnselected->SetColor(isSelect ? selectColor : unselectColor);
  img_collection_panelDisabled->SetColor(isNormal ? normalDisabledColor : disabledDisabledColor);

  obj_collection_glow->SetActive(isSelect);
  img_collection_difficulty->GetNode().SetActive(isSelect);
  text_collection_difficulty->SetColor(isSelect ? selectDifficultyColor : unselectDifficultyColor);
  obj_collection_isDone->SetActive(isDone);
}

void DifficultyElement::PointerDown(const engine::PointerEvent&) {
  myInfo.window->Set_difficulty(myInfo.data.difficulty, true);
}

void DifficultyElement::PointerEnter(const engine::PointerEvent& event) {
  // Passing over a cell without pressing must not choose it.
  if (event.held) myInfo.window->Set_difficulty(myInfo.data.difficulty, true);
}
