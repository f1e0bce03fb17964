/*
 * Shows the fair's map by way of a pin: a drag or a jump to a marker only sets the pin's place,
 * and LateFrame then holds the pin inside dragBound and lets the paper glide after it. Initialize
 * readies the markers, chooses a first place for the pin and measures the bound, which depends on
 * the markers that are active and on the size of the mask. The shortcut buttons go through the
 * same SetDragPinPos, so no jump needs a limit of its own.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue.h"

#include <algorithm>
#include <array>
#include <utility>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Data/Stages/Epilogue.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/RectTransform.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_epilogue_stageElement.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Progress/UnlockInfo.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/Seasons.h"
#include "Utilities/Layout/Extensions_Rect.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button.h"

using engine::RectTransform;
using StageType = outgame_ui_view_mainStory_epilogue_stageElement_StageType;

namespace {

// Read as x, y, width, height in the paper's coordinates: x from -75 to 75 and y from -550 to 150
// count as worth seeing even when no marker is active.
constexpr Rect kLeastBound{-75, -550, 150, 700};
constexpr float kHiddenBelow = 750;  // the lower part of the paper is never brought to the middle
constexpr float kGlidePerSecond = 10, kArrived = 0.001f;
// Has to equal the targetCode of a marker of type next, or the map falls back to defaultDragPinPos
// once the main stages are cleared.
constexpr std::string_view kLastStage = "epilogueMainStatus.stage_004";
// The order matters: the signs in Initialize and the buttons sub_01 to sub_03 are matched to these
// by position.
constexpr std::array<std::string_view, 3> kStreets{"stage_001", "stage_002", "stage_003"};

// Where the two limits cross, the upper one holds.
float Limit(float value, float low, float high) { return std::min(std::max(value, low), high); }
Vec2 Limit(Vec2 value, Vec2 low, Vec2 high) { return {Limit(value.x, low.x, high.x), Limit(value.y, low.y, high.y)}; }

}  // namespace

DESCRIBE(outgame_ui_view_mainStory_epilogue, Component, parent_stage, defaultDragPinPos, stagePositionHolder,
         pivot_paper, dragBound, OPTIONAL(dragBoundDebug), mask, dragHandler, silverDragonContractButton, tutorial_map,
         tutorial_firstStage, tutorial_firstSubStage, tutorial_shortcut, tutorial_silverDragonContractButton,
         overlayBeforeSubstoryUnlock, overlayAfterSubstoryUnlock, OnClick_SilverDragonContract);

void outgame_ui_view_mainStory_epilogue::Initialize(const Value& value) {
  // The markers come first because this may switch some of them off, and RefreshDragBoundSize
  // leaves inactive ones out.
  for (StageElement* element : stageElements()) element->Initialize();
  if (!paperPosInitialized) pivot_paper->GetNode().SetLocalPosition({0, 0, 0});
  if (const auto* given = value.As<InitData>()) {
    SetDragPinPos(Get_StageElement(*given));
  } else if (!paperPosInitialized) {
    SetDragPinPos(Get_StageElement_Recommended());
  }
  // The pin may have been put outside the bound just above; the next LateFrame brings it in.
  RefreshDragBoundSize();
  paperPosInitialized = true;

  UserData::UnlockInfo& unlocks = *User::userData->unlockInfo;
  const bool hasSideStreets = unlocks.Get_IsUnlocked("epilogueSub");
  overlayBeforeSubstoryUnlock->SetActive(!hasSideStreets);
  overlayAfterSubstoryUnlock->SetActive(hasSideStreets);
  // A street may open later than they do as a whole.
  const auto signs = overlayBeforeSubstoryUnlock->GetAllBelow<ui_button>();
  // Signs pair with streets in the order they are found, and surplus signs are left alone. Each
  // street needs a row for difficulty 1, since it is dereferenced here. The street's own reason
  // comes before the one for the side streets as a whole.
  for (size_t i = 0; i < std::min(signs.size(), kStreets.size()); ++i) {
    const std::string own = Offers::NotYet(*data::epilogueSub().Get_element(kStreets[i], 1));
    signs[i]->Set_Lock(own.empty() ? Offers::NotYet("epilogueSub") : own);
  }
  const bool hasContract = unlocks.Get_IsUnlocked("silverDragonContract");
  silverDragonContractButton->GetNode().SetActive(hasContract);
  silverDragonContractButton->interactable = hasContract;
}

void outgame_ui_view_mainStory_epilogue::OnClick_SilverDragonContract() { outgame::Ui().window->Open("silverDragon"); }

auto outgame_ui_view_mainStory_epilogue::stageElements() -> const std::vector<StageElement*>& {
  // Inactive markers are included because the list is gathered once and must also hold those that
  // are shown later. The pointers are not owned, so the markers have to live as long as the map.
  if (_stageElements.empty()) _stageElements = parent_stage->GetAllBelow<StageElement>(Inactive::Include);
  return _stageElements;
}

auto outgame_ui_view_mainStory_epilogue::Get_StageElement(const InitData& initData) -> StageElement* {
  const auto found = std::ranges::find_if(stageElements(), [&](const StageElement* each) {
    // Type and code must both match, so markers of different types may share a code.
    return each->targetCode == initData.stageCode && each->stageType() == initData.stageType;
  });
  return found == stageElements().end() ? nullptr : *found;
}

auto outgame_ui_view_mainStory_epilogue::Get_StageElement_Recommended() -> StageElement* {
  // The first row in data order not yet cleared on difficulty 1 wins, whatever harder difficulties
  // remain on earlier rows. If that row has no marker the result is null; later rows are not
  // tried.
  for (const data_epilogueMain_element* row : data::epilogueMain().list()) {
    if (!User::userData->epilogueMain->Get_element(row)->Get_IsCleared(1))
      return Get_StageElement({StageType::main, row->name});
  }
  return Get_StageElement({StageType::next, std::string(kLastStage)});
}

void outgame_ui_view_mainStory_epilogue::SetDragPinPos(StageElement* element) {
  if (!element) {
    LogWarning("null pin element, setting to default pos...");
    return SetDragPinPos(*defaultDragPinPos);
  }
  SetDragPinPos(*element->targetPosition);
  // Only a jump to a real marker plays its pointer; the default place has none.
  element->OnFocused();
}

void outgame_ui_view_mainStory_epilogue::SetDragPinPos(const data_epilogueMain_element& row) {
  SetDragPinPos(Get_StageElement({StageType::main, row.name}));
}

void outgame_ui_view_mainStory_epilogue::SetDragPinPos(const data_epilogueSub_element& row) {
  SetDragPinPos(Get_StageElement({StageType::sub, row.name}));
}

void outgame_ui_view_mainStory_epilogue::SetDragPinPos(const Node& mark) {
  Node& pin = *dragHandler->dragPin;
  const Vec3 place = mark.LocalPosition();
  // A mark at (300, -200) puts the pin at (-300, 200): moving the paper by that much brings the
  // mark to the middle. The pin keeps its depth.
  pin.SetLocalPosition({-place.x, -place.y, pin.LocalPosition().z});
}

void outgame_ui_view_mainStory_epilogue::RefreshDragBoundSize() {
  boundedFor = mask->Size();
  // Grown in the paper's coordinates and mirrored only at the end. With one marker at (400, 100)
  // it spans x -75 to 400 and y -550 to 150; if the limits leave that as it is, the bound is 475
  // by 700 around (-162.5, 200).
  Rect shown = kLeastBound;
  for (const StageElement* element : stageElements()) {
    if (!element->GetNode().IsActiveSelf()) continue;
    const Vec2 place = element->targetPosition->LocalPosition();
    shown = Extensions_Rect::MergeRect(shown, {place.x, place.y, 0, 0});
  }
  const Rect paper = pivot_paper->LocalRect();
  // Half a mask in from each edge, so that the frame doesn't look past the paper: a paper from
  // -1000 to 1000 under a mask 800 wide may be centred on -600 to 600.
  Vec2 low = paper.Min() + boundedFor / 2.0f;
  const Vec2 high = paper.Max() - boundedFor / 2.0f;
  // This can lift low above high. A paper from -500 to 500 under a mask 800 high gives low 650 and
  // high 100, and Limit then answers 100 for every value.
  low.y += kHiddenBelow;
  shown = Rect::FromCorners(Limit(shown.Min(), low, high), Limit(shown.Max(), low, high));

  for (RectTransform* bound : {dragBound.Get(), dragBoundDebug.Get()}) {
    if (!bound) continue;
    bound->SetAnchoredPosition(-shown.Center());
    bound->SetSizeDelta(shown.Size());
  }
}

void outgame_ui_view_mainStory_epilogue::SnapDragPinPosInsideBound() {
  Node& pin = *dragHandler->dragPin;
  const Rect bound = dragBound->LocalRect();
  // LocalRect is relative to the bound's own pivot; adding its position brings it into the space
  // the pin's position is measured in.
  const Vec2 moved = dragBound->GetNode().LocalPosition();
  const Vec3 at = pin.LocalPosition();
  const Vec3 snapped(Limit(Vec2(at), bound.Min() + moved, bound.Max() + moved), at.z);
  if (snapped != at) pin.SetLocalPosition(snapped);
}

void outgame_ui_view_mainStory_epilogue::PaperFollowDragPinPos() {
  Node& paper = pivot_paper->GetNode();
  const Vec3 from = paper.WorldPosition(), to = dragHandler->dragPin->WorldPosition();
  if (from == to) return;
  // Each step covers only a share of what is left, so without this the paper would come ever
  // closer and not arrive.
  if (glm::distance(from, to) < kArrived) return paper.SetWorldPosition(to);
  const float longestFrame = 1.0f / static_cast<float>(Main::ins()->options->graphic_frameRate());
  // A long frame counts as one regular frame, so a hitch doesn't make the paper leap. At 60 frames
  // a second the share is 10/60, so a paper 600 away moves 100.
  const float step = std::clamp(Time::Delta(), 0.0f, longestFrame) * kGlidePerSecond;
  paper.SetWorldPosition(from + (to - from) * std::min(step, 1.0f));
}

void outgame_ui_view_mainStory_epilogue::LateFrame() {
  // The order matters: a new mask size changes the bound, the bound moves the pin, and the paper
  // must follow the pin as corrected.
  if (mask->Size() != boundedFor) RefreshDragBoundSize();
  SnapDragPinPosInsideBound();
  PaperFollowDragPinPos();
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_dragHandler, Component, dragPin);

void outgame_ui_view_mainStory_epilogue_dragHandler::PointerDrag(const engine::PointerEvent& event) {
  const RectTransform& plane = RectTransform::Of(*dragPin->Parent());
  // Both points are converted to the plane of the pin's parent, so the pin keeps pace with the
  // finger at any scale. posBefore advances even if a conversion fails; that step is lost rather
  // than made up by a jump.
  const auto before = plane.ScreenToLocal(std::exchange(posBefore, event.position));
  const auto now = plane.ScreenToLocal(event.position);
  if (before && now) dragPin->SetLocalPosition(dragPin->LocalPosition() + Vec3(*now - *before, 0));
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_dragBoundDebug, Component, dragBound, dragBoundDebug);

void outgame_ui_view_mainStory_epilogue_dragBoundDebug::LateFrame() {
  if (!dragBound || !dragBoundDebug) return;
  const Rect bound = dragBound->LocalRect();
  dragBoundDebug->SetSize(bound.Size());
  dragBoundDebug->GetNode().SetLocalPosition(Vec3(bound.Center(), 0) + dragBound->GetNode().LocalPosition());
}

DESCRIBE(outgame_ui_view_mainStory_epilogue_overlayShortcut, Observer_MultiRefresher, root, mainButton, sub_01, sub_02,
         sub_03, sub_01_notice, sub_02_notice, sub_03_notice, OnShortcutMainClicked, OnShortcutSubClicked);

void outgame_ui_view_mainStory_epilogue_overlayShortcut::Set_refreshers() {
  refreshers = {&User::userData->epilogueSub->OnAnyElementChanged, &User::userData->task->OnAnyElementChanged};
}

void outgame_ui_view_mainStory_epilogue_overlayShortcut::OnChanged() {
  UserData::EpilogueSub& streets = *User::userData->epilogueSub;
  mainButton->GetNode().SetActive(true);
  const auto draw = [&](ui_button& button, Node& notice, std::string_view stageId) {
    const auto* row = data::epilogueSub().Get_element(stageId, 1);
    if (row) button.Set_Lock(Offers::NotYet(*row));
    // Read after the lock is set. A button that can't be pressed keeps its dot as it was.
    if (button.interactable) ui_dot::Show(notice, !streets.Get_Is_AllDifficulty_Cleared(stageId), false);
  };
  draw(*sub_01, *sub_01_notice, kStreets[0]);
  draw(*sub_02, *sub_02_notice, kStreets[1]);
  draw(*sub_03, *sub_03_notice, kStreets[2]);
}

void outgame_ui_view_mainStory_epilogue_overlayShortcut::OnShortcutMainClicked() {
  root->SetDragPinPos(root->Get_StageElement_Recommended());
}

void outgame_ui_view_mainStory_epilogue_overlayShortcut::OnShortcutSubClicked(std::string_view stageId) {
  const int cleared = User::userData->epilogueSub->Get_ClearedDifficulty(stageId);
  const int last = data::epilogueSub().GetMaxDifficultyOfStageId(stageId);
  // With 2 of 5 cleared this shows difficulty 3; with all 5 cleared it stays at 5. Without a row
  // the pin doesn't move.
  if (const auto* row = data::epilogueSub().Get_element(stageId, std::min(cleared + 1, last)))
    root->SetDragPinPos(*row);
}
