#include "Scenes/outgame/view/town/SavedTowns.h"

#include <cmath>
#include <numbers>

#include "Data/Language/Language.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Device.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "Scenes/town/town.h"
#include "User/Account/User.h"
#include "User/Town/Town.h"
#include "User/Town/TownState.h"
#include "Utilities/Time/TimeText.h"
#include "Utilities/Time/UnixTime.h"

namespace {

using Layouts = UserData::TownState;

void Tell(std::string_view code) { outgame::Ui().toast->Print_LanguageCode(code); }

void LoadUnderCover(const std::string& layout) {
  outgame::Ui().popup->Add(outgame_ui_popup_loadTownState_InitData(layout, outgame_ui_window_saveTown::LoadTownState));
}

}  // namespace

DESCRIBE(outgame_ui_window_saveTown, Component, OnClick_Clipboard_Save, OnClick_Clipboard_Load);

void outgame_ui_window_saveTown::LoadTownState(const std::string& townStateToLoad) {
  if (!outgame::ins) return;
  const bool isWhole = User::userData->town->LoadFromTownStateString(townStateToLoad);
  outgame::ins->town->OnTownStateChange();
  // The window stands before a still of the town that was.
  outgame::ins->town->cam()->RenderTexture_blur();
  if (!isWhole) Tell("saveTown_fullLoadFailed");
}

std::string_view outgame_ui_window_saveTown::LookOfLosingTown() {
  return User::userData->townState->HoldsCurrentTown() ? "warning" : "parting";
}

void outgame_ui_window_saveTown::OnClick_Clipboard_Save() {
  const std::string layout = User::userData->townState->GetCurrentTownStateAsZippedString();
  if (layout.empty()) return;
  engine::Device::SetClipboard(layout);
  Tell("saveTown_clipboard_copied");
}

void outgame_ui_window_saveTown::OnClick_Clipboard_Load() {
  const std::string layout = Layouts::Unpack(engine::Device::Clipboard());
  if (!Layouts::IsValidTownStateString(layout)) return Tell("saveTown_clipboard_wrongData");
  outgame::Ui().selector->Show_Warning({.text_code = "savetown_loadFromClipboard",
                                        .action_ok = [layout] { LoadUnderCover(layout); },
                                        .look = LookOfLosingTown()});
}

DESCRIBE(outgame_ui_window_saveTown_slot, Observer, slot, obj_hasData, obj_noData, slotNameText, metaTimeText,
         OnClick_Save, OnClick_Load);

Refresher* outgame_ui_window_saveTown_slot::refresher() { return &User::userData->townState->onChanged; }

void outgame_ui_window_saveTown_slot::OnChanged() {
  const Layouts::Element* saved = User::userData->townState->GetTownStateElem(slot);
  const bool hasData = saved && !saved->townStateZipped.empty();
  obj_hasData->SetActive(hasData);
  obj_noData->SetActive(!hasData);
  if (!hasData) {
    slotNameText->SetText("");
    return metaTimeText->SetText("");
  }
  slotNameText->SetText(saved->meta.name.value_or(Format(data_language::Get_element("global", "slot"), slot + 1)));
  const DateTime savedAt = UnixTime::DateTimeFromUnixTimestampMillis(saved->meta.savedTime);
  metaTimeText->SetText(Extensions_DateTime::ToString_Language_Full(savedAt.ToLocalTime()));
}

void outgame_ui_window_saveTown_slot::OnClick_Save() {
  outgame::Ui().selector->Show_Warning({.text_code = "savetown_saveToSlot",
                                        .action_ok = [index = slot] { SaveToSlot(index); },
                                        .look = obj_hasData->IsActiveSelf() ? "parting" : "warning"});
}

void outgame_ui_window_saveTown_slot::OnClick_Load() {
  outgame::Ui().selector->Show_Warning({.text_code = "savetown_loadFromSlot",
                                        .action_ok = [index = slot] { LoadFromSlot(index); },
                                        .look = outgame_ui_window_saveTown::LookOfLosingTown()});
}

void outgame_ui_window_saveTown_slot::SaveToSlot(int index) {
  Tell(User::userData->townState->SaveCurrentTownState(index) ? "saveTown_saveSuccess" : "saveTown_saveFailed");
}

void outgame_ui_window_saveTown_slot::LoadFromSlot(int index) {
  const Layouts::Element* saved = User::userData->townState->GetTownStateElem(index);
  const std::string layout = saved ? Layouts::Unpack(saved->townStateZipped) : "";
  Layouts::IsValidTownStateString(layout) ? LoadUnderCover(layout) : Tell("saveTown_slot_wrongData");
}

DESCRIBE(outgame_ui_popup_loadTownState, Component, fillImg0, screenCanvas, expandTime, shirinkTime);

void outgame_ui_popup_loadTownState::Initialize(const Value& value) {
  StopAllRoutines();
  const auto* initData = value.As<outgame_ui_popup_loadTownState_InitData>();
  load = nullptr;
  if (initData && initData->onTownLoaded) load = std::bind(initData->onTownLoaded, initData->townStateString);

  const Vec2 screen = screenCanvas->Size();
  const float angle = std::atan2(screen.y, screen.x), diagonal = std::hypot(screen.x, screen.y);
  const float thickness = screen.y + screen.x * std::sin(angle) + 10;
  start = {screen * -0.5f, {0, thickness}};
  full = {{0, 0}, {screen.x + 18 * (diagonal - screen.x) + 10, thickness}};
  end = {screen * 0.5f, {0, thickness}};
  Put(start);
  fillImg0->GetNode().SetLocalAngle(angle * 180 / std::numbers::pi_v<float>);
}

void outgame_ui_popup_loadTownState::TryLoadTownState() {
  if (load) load();
}

void outgame_ui_popup_loadTownState::Frame() {
  if (!animCoroutine.IsRunning()) animCoroutine = StartRoutine(PlayAnim());
}

Routine outgame_ui_popup_loadTownState::PlayAnim() {
  StartRoutine(DoAnim(expandTime, start, full));
  co_await Seconds(0.1f + expandTime);
  TryLoadTownState();
  co_await NextFrame();
  StartRoutine(DoAnim(shirinkTime, full, end));
  co_await Seconds(0.1f + shirinkTime);
  outgame::Ui().popup->Next();
}

Routine outgame_ui_popup_loadTownState::DoAnim(float animTime, Pose from, Pose to) {
  for (float t = 0; t < animTime; t += Time::Delta()) {
    Put({engine::Lerp(from.position, to.position, t / animTime), engine::Lerp(from.size, to.size, t / animTime)});
    co_await NextFrame();
  }
  Put(to);
}

void outgame_ui_popup_loadTownState::Put(Pose pose) {
  fillImg0->SetSizeDelta(pose.size);
  fillImg0->SetAnchoredPosition(pose.position);
}
