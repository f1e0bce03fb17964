/*
 * Draws the markers of the epilogue's map and opens what they stand for. Initialize looks up what
 * targetCode names, decides through Set_Visible whether the marker shows, and fills in the
 * progress where there is any. From then on LateFrame holds a visible marker to its mark as the
 * paper moves. Clicks on stages pass MyInitData to the window, so that the map can find the same
 * marker again.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue_stageElement.h"

#include "Data/Stages/Epilogue.h"
#include "Data/data.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue.h"
#include "Scenes/outgame/window/window_data.h"
#include "Scenes/widgets/ui_counters.h"
#include "User/Account/User.h"
#include "User/Growth/CombatPower.h"
#include "User/Progress/Task.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/Seasons.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

float HeroPower() { return User::userData->combatPower->Get_HeroAverageCombatPower(); }

}  // namespace

// The two optional fields are covered in code: Created makes a missing targetPosition, and
// OnFocused does nothing without a focusObject.
DESCRIBE(outgame_ui_view_mainStory_epilogue_stageElement, Observer_MultiRefresher, targetCode, button,
         OPTIONAL(targetPosition), related_BG_objects, OPTIONAL(focusObject), OnClick);

void outgame_ui_view_mainStory_epilogue_stageElement::Created() {
  // Set before the early return, so that markers with a mark of their own have it too.
  root = GetNode().GetAbove<outgame_ui_view_mainStory_epilogue>();
  if (targetPosition) return;
  // The paper lies still, so both parents have the same middle.
  targetPosition = &root->stagePositionHolder->AddChild(GetNode().Name());
  targetPosition->SetLocalPosition(GetNode().LocalPosition());
}

void outgame_ui_view_mainStory_epilogue_stageElement::OnFocused() {
  if (focusObject) focusObject->Play();
}

void outgame_ui_view_mainStory_epilogue_stageElement::Set_Visible(bool visible) {
  // Set first, because KeepToMark ignores hidden markers. The call at the end puts a marker that
  // has just appeared in place at once instead of at the next LateFrame.
  isVisible = visible;
  button->GetNode().SetActive(visible);
  for (const auto& object : related_BG_objects) object->SetActive(visible);
  KeepToMark();
}

void outgame_ui_view_mainStory_epilogue_stageElement::LateFrame() {
  // This override replaces the base's late step, so it has to be called by hand.
  Observer_MultiRefresher::LateFrame();
  KeepToMark();
}

void outgame_ui_view_mainStory_epilogue_stageElement::KeepToMark() {
  if (!isVisible) return;
  if (!targetPosition) {
    // This is reached on every frame, so each marker warns once only.
    if (!std::exchange(targetPosNullWarned, true)) LogWarning("TargetPos 값이 null입니다! ", GetNode().Name());
    return;
  }
  const Vec3 place = targetPosition->WorldPosition();
  // The marker is not moved by its mark, so the place is copied again whenever the two differ.
  if (GetNode().WorldPosition() != place) GetNode().SetWorldPosition(place);
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_stageElement_main, outgame_ui_view_mainStory_epilogue_stageElement,
         obj_progress_zero, obj_progress_fill, img_progress_fill, monsterCP);

// Runs again on each opening of the map; this class sets no refreshers, so its progress isn't
// redrawn in between.
void outgame_ui_view_mainStory_epilogue_stageElement_main::Initialize() {
  stageElement = data::epilogueMain().Get_element(targetCode);
  if (!stageElement) return Set_Visible(false);
  const auto& stage = *User::userData->epilogueMain->Get_element(stageElement);
  Set_Visible(stage.Get_isUnlocked());
  if (!isVisible) return;

  const int cleared = stage.Get_ClearedDifficulty(), count = stageElement->maxDifficulty();
  obj_progress_zero->SetActive(cleared < 1);
  obj_progress_fill->SetActive(cleared >= 1);
  // With 2 of 3 cleared the bar is two thirds full and monsterCP shows difficulty 3. With 3 of 3
  // it is full and there is no next difficulty to look up, so monsterCP is hidden. Difficulties
  // count from 1, and the row must have at least one.
  img_progress_fill->SetFillAmount(static_cast<float>(cleared) / static_cast<float>(count));
  monsterCP->GetNode().SetActive(cleared < count);
  if (cleared < count) monsterCP->Draw(stageElement->difficultyInfos.Find(cleared + 1)->monsterLv, HeroPower());
}

void outgame_ui_view_mainStory_epilogue_stageElement_main::OnClick() {
  // A visible marker has a row, since Initialize hides one without; stageElement can be used below
  // without a test.
  if (!isVisible) return;
  LogInfo(stageElement->name);
  outgame::Ui().window->Open("stageEpilogueMain",
                             outgame_ui_window_stageEpilogueMain_InitData{MyInitData(), stageElement});
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_stageElement_sub, outgame_ui_view_mainStory_epilogue_stageElement, normal,
         clear, notice, monsterCP);

const data_epilogueSub_element* outgame_ui_view_mainStory_epilogue_stageElement_sub::stageElement() {
  // Looked up on first use, so Initialize, Set_refreshers and OnChanged may come in any order. A
  // code that isn't found is tried again on each call.
  if (!_stageElement) _stageElement = data::epilogueSub().Find(targetCode);
  return _stageElement;
}

void outgame_ui_view_mainStory_epilogue_stageElement_sub::Initialize() {
  if (!stageElement()) {
    LogError("Stage element data with targetCode ", targetCode, " not exists!");
    // Switches off the whole node, which also keeps the marker out of the map's drag bound.
    return GetNode().SetActive(false);
  }
  const auto& street = *User::userData->epilogueSub->Get_element(_stageElement);
  Set_Visible(street.Get_isUnlocked());
  if (!isVisible) return;

  const bool isCleared = street.Get_IsCleared();
  clear->SetActive(isCleared);
  normal->SetActive(!isCleared);
  monsterCP->GetNode().SetActive(!isCleared);
  if (!isCleared) monsterCP->Draw(_stageElement->monsterLv, HeroPower());
}

void outgame_ui_view_mainStory_epilogue_stageElement_sub::Set_refreshers() {
  refreshers.clear();
  // Watches its own stage only. The notice is drawn in OnChanged and not in Initialize.
  if (stageElement()) refreshers = {&User::userData->epilogueSub->Get_element(_stageElement)->OnChanged};
}

void outgame_ui_view_mainStory_epilogue_stageElement_sub::OnChanged() {
  if (stageElement()) notice->SetActive(User::userData->epilogueSub->Get_element(_stageElement)->isNew());
}

void outgame_ui_view_mainStory_epilogue_stageElement_sub::OnClick() {
  // As with the main stages, being visible means that _stageElement has been found.
  if (!isVisible) return;
  LogInfo(_stageElement->name);
  const outgame_ui_window_stageEpilogueSub_InitData initData{MyInitData(), _stageElement};
  User::userData->epilogueSub->Get_element(_stageElement)->Set_Confirmed();
  // Each street has a window of its own: stageId stage_002 opens stageEpilogueSub.stage_002. The
  // difficulty travels in initData.
  outgame::Ui().window->Open(Concat("stageEpilogueSub.", _stageElement->stageId), initData);
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_stageElement_next, outgame_ui_view_mainStory_epilogue_stageElement);

void outgame_ui_view_mainStory_epilogue_stageElement_next::Initialize() {
  // Here targetCode names a task and not a row of stages, so the marker appears once that task is
  // cleared.
  Set_Visible(User::userData->task->Get_isCleared(targetCode, 1));
}

void outgame_ui_view_mainStory_epilogue_stageElement_next::OnClick() {
  LogInfo("!!epilogueWillUpdate!!");
  outgame::Ui().selector->Open("epilogueWillUpdate");
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_stageElement_focusobject, Component, focusAnim);

void outgame_ui_view_mainStory_epilogue_stageElement_focusobject::Play() {
  // Has to come before the clip, because LateFrame leaves the node off after the last one ended.
  GetNode().SetActive(true);
  focusAnim->Play();
}

void outgame_ui_view_mainStory_epilogue_stageElement_focusobject::LateFrame() {
  if (!focusAnim->IsPlaying()) GetNode().SetActive(false);
}
