/*
 * Shows the chosen option as a caption and offers the others in a menu that exists only while it
 * is open. Open copies the menu onto the outermost canvas, fills it with a row per option, lays it
 * out and hangs it beside the dropdown. A tap on a row or on the cover closes it again.
 */
#include "Engine/Ui/Dropdown.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Input/PointerRelay.h"
#include "Engine/Ui/Canvas.h"
#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"

namespace engine {
namespace {

constexpr float kGap = 6;
constexpr float kScreenMargin = 12;

}  // namespace

DESCRIBE(Dropdown, Control, options, value, caption, menu, item, onValueChanged);

void Dropdown::SetOptions(std::vector<std::string> list) {
  // The open rows carry indices into the old list.
  Close();
  options = std::move(list);
  SetValueSilently(value);
}

void Dropdown::SetValue(int index) {
  const int before = value;
  SetValueSilently(index);
  if (value != before) onValueChanged.Invoke(value);
}

void Dropdown::SetValueSilently(int index) {
  // An empty list gives an upper limit of -1, which the outer max turns into 0; ShowValue then
  // shows no text.
  value = std::max(std::min(index, static_cast<int>(options.size()) - 1), 0);
  ShowValue();
}

void Dropdown::ShowValue() {
  if (caption) caption->SetText(static_cast<size_t>(value) < options.size() ? options[value] : "");
}

void Dropdown::Open() {
  Canvas* canvas = Canvas::Around(GetNode());
  if (IsOpen() || !IsInteractable() || options.empty() || !canvas || !menu || !item) return;
  openMenu = &menu->Instantiate(canvas->GetNode());
  openMenu->Add<PressRelay>().OnClick.Add(this, &Dropdown::Close);
  ScrollView* list = openMenu->GetBelow<ScrollView>();
  if (!list || !list->content) return LogError(menu->Path(), ": a dropdown's menu needs a ScrollView with content");

  const int count = static_cast<int>(options.size());
  for (int i = 0; i < count; ++i) AddItem(list->content->GetNode(), i);
  // The sizes read below are not known before the new rows are laid out.
  RectTransform::LayOutNow();
  RectTransform& panel = list->GetRectTransform();
  // Content plus the panel's own edges, at most the panel's designed height: 250 of content in a
  // panel of 400 with a viewport of 380 makes 270.
  Hang(panel, std::min(list->content->Size().y + panel.Size().y - list->Viewport().Size().y, panel.Size().y));
  list->SetNormalizedPosition(1, 1 - InverseLerp(0, count - 1.f, value));
}

void Dropdown::AddItem(Node& list, int index) {
  Node& row = item->Instantiate(list);
  row.SetName(Concat("item", index));
  if (Text* words = row.GetBelow<Text>()) words->SetText(options[index]);
  Toggle* mark = row.GetBelow<Toggle>();
  if (!mark) return;
  // Silent, so that marking the current row is not taken for a choice. Tapping that row switches
  // it off, which also closes the menu but leaves the value as it is.
  mark->SetOnSilently(index == value);
  mark->onValueChanged.Add(this, [this, index] {
    Close();
    SetValue(index);
  });
}

// Below the dropdown, or above it where there is more room.
void Dropdown::Hang(RectTransform& panel, float height) const {
  const Rect own = GetRectTransform().BoundsIn(*openMenu), screen = RectTransform::Of(*openMenu).LocalRect();
  const float below = own.y - screen.y - kGap - kScreenMargin,
              above = screen.YMax() - own.YMax() - kGap - kScreenMargin;
  // With 282 free below and 622 above, a height of 270 hangs below, 400 goes above, and 700 goes
  // above and is cut to 622.
  const bool hangsBelow = below >= height || below >= above;
  height = std::min(height, hangsBelow ? below : above);
  panel.PlaceOver({own.x, hangsBelow ? own.y - kGap - height : own.YMax() + kGap, own.width, height});
}

void Dropdown::Close() {
  // Nothing resets openMenu, so IsOpen relies on the Ref turning empty once its node is destroyed.
  if (openMenu) openMenu->Destroy();
}

}  // namespace engine
