/*
 * Shows one child of a parent node at a time, chosen by a row of buttons or by stepping forwards
 * and back. Both kinds of switcher pass the wanted index through BeginOpening, which may answer -1
 * instead, and then activate the page whose index matches and deactivate the others. The open
 * index is not stored: the pages' own active flags are the state, so whoever needs the previous
 * page must read it before switching.
 */
#include "Utilities/Widgets/ui_global_tab.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Utilities/AppServices.h"
#include "Utilities/Widgets/Dressing.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

// In C++ the remainder keeps the sign of the dividend: -1 with a count of 4 gives -1, then 3 once
// the count is added. The count must not be 0.
int Wrapped(int index, int count) { return (index % count + count) % count; }

// A page that takes another's place comes up a little, unless what is on it has an entrance of its own.
void Rise(Node& page) {
  constexpr float kUnits = 16, kSeconds = 0.2f;
  auto* rectangle = page.Get<engine::RectTransform>();
  if (!rectangle || page.GetBelow<ui_entrance>()) return;
  // An earlier rise may still be running. Completing it first makes the position read next the
  // true resting place; otherwise quick switching would leave the page lower each time.
  engine::Tween::CompleteAll(*rectangle);
  const Vec2 rest = rectangle->AnchoredPosition();
  const auto move = [rectangle, rest](float progress) {
    rectangle->SetAnchoredPosition(rest - Vec2(0, kUnits * (1 - progress)));
  };
  move(0);
  engine::Tween::Run(*rectangle, kSeconds, move).SetEase(engine::Ease::OutQuart).IgnoreTimeScale();
}

}  // namespace

void PageSwitcher::Describe(Class<PageSwitcher>& c) {
  c.Base<Component>();
  MEMBERS(parent_page, allowSwitchOff, defaultPage);
}

const std::vector<Ref<Node>>& PageSwitcher::tab_pages() {
  if (!_tab_pages.empty() || !parent_page) return _tab_pages;
  for (const auto& child : parent_page->Children()) _tab_pages.emplace_back(child.get());
  return _tab_pages;
}

int PageSwitcher::page_opened() {
  const auto& pages = tab_pages();
  const auto open = std::find_if(pages.begin(), pages.end(), [](auto& page) { return page && page->IsActiveSelf(); });
  return open == pages.end() ? -1 : static_cast<int>(open - pages.begin());
}

std::string_view PageSwitcher::page_name_opened() {
  const int open = page_opened();
  return open < 0 ? std::string_view() : _tab_pages[open]->Name();
}

int PageSwitcher::BeginOpening(int no, bool playSfx) {
  if (playSfx) {
    AppServices::Play_SFX("outgame/sfx_paper_pos");
    AppServices::Hush();
  }
  // A negative index turns into a huge size_t and fails the bounds test, like one past the end. It
  // is then handed back unchanged and matches no page, so the callers close them all.
  const bool isOpen = static_cast<size_t>(no) < tab_pages().size() && _tab_pages[no]->IsActiveSelf();
  return allowSwitchOff && isOpen ? -1 : no;
}

REGISTER_CLASS(ui_global_tab);
void ui_global_tab::Describe(Class<ui_global_tab>& c) {
  c.Base<PageSwitcher>();
  MEMBERS(parent_button, onChange);
  c.Method("Open_Page", static_cast<void (ui_global_tab::*)(int, bool)>(&ui_global_tab::Open_Page));
  MEMBERS(Close_All);
}

const std::vector<Ref<ui_button_selectable>>& ui_global_tab::tab_buttons() {
  if (!_tab_buttons.empty() || !parent_button) return _tab_buttons;
  for (ui_button_selectable* button : parent_button->GetAllBelow<ui_button_selectable>(Inactive::Include)) {
    // The size of the list before the button joins it is the button's index, and so the page it
    // opens.
    button->OnClick.Add(this, [this, no = static_cast<int>(_tab_buttons.size())] { Open_Page(no, true); });
    _tab_buttons.emplace_back(button);
  }
  return _tab_buttons;
}

// Asking for the count also fills both lists, which is why the loops bounded by it can index
// _tab_buttons directly.
int ui_global_tab::element_num() { return static_cast<int>(std::min(tab_pages().size(), tab_buttons().size())); }

void ui_global_tab::Created() { allowSwitchOff ? Close_All() : Open_Page(defaultPage, false); }

void ui_global_tab::Close_All() {
  for (int i = 0; i < element_num(); ++i) {
    tab_pages()[i]->SetActive(false);
    _tab_buttons[i]->selected = false;
  }
}

void ui_global_tab::Open_Page(int no, bool playSfx) {
  const int shown = BeginOpening(no, playSfx);
  for (int i = 0; i < element_num(); ++i) {
    Node& page = *tab_pages()[i];
    // Must be settled before SetActive, after which the page being opened looks as if it had been
    // open already.
    const bool rises = playSfx && i == shown && !page.IsActiveSelf();
    page.SetActive(i == shown);
    _tab_buttons[i]->selected = i == shown;
    // Runs once the page is active, and again when the page that is already open is reopened.
    if (auto* content = i == shown ? page.Get<ITabPageInitializable>() : nullptr) content->Initialize();
    if (rises) Rise(page);
  }
  onChange.Invoke();
}

void ui_global_tab::Open_Page(std::string_view pageName, bool playSfx) {
  for (const auto& button : tab_buttons()) {
    if (button->GetNode().Name() == pageName) return Open_Page(button->GetNode().SiblingIndex(), playSfx);
  }
}

void ui_global_tab::Open_Given(const Value& page, bool playSfx) {
  if (const auto no = page.As<int>()) Open_Page(*no, playSfx);
  if (const auto name = page.As<std::string>()) Open_Page(*name, playSfx);
}

DESCRIBE(ui_global_page, PageSwitcher, scrolling, Open_Page, OnClick_Next, OnClick_Prev);

bool ui_global_page::IsIgnore(int index) {
  return index >= 0 && index < element_num() &&
         std::count(_ignore_pages.begin(), _ignore_pages.end(), tab_pages()[index].Get());
}

int ui_global_page::GetPageIndex(const Node* page) {
  for (int i = 0; i < element_num(); ++i) {
    if (tab_pages()[i].Get() == page) return i;
  }
  return -1;
}

void ui_global_page::Created() {
  const int count = element_num();
  if (count < 2) return;
  for (int k = 0; k < count; ++k) {
    // With 4 pages, a default of 3 and page 3 ignored, this tries 3 and then 0.
    const int candidate = Wrapped(defaultPage + k, count);
    if (!IsIgnore(candidate)) return Open_Page(candidate, false);
  }
}

void ui_global_page::ShowOnly(int no) {
  for (int i = 0; i < element_num(); ++i) tab_pages()[i]->SetActive(i == no);
}

void ui_global_page::Open_Page(int no, bool playSfx) {
  const int from = page_opened();
  ShowOnly(BeginOpening(no, playSfx));
  if (const int open = page_opened(); playSfx && open >= 0 && open != from) Rise(*tab_pages()[open]);
}

void ui_global_page::Walk(int direction) {
  const int count = element_num(), from = page_opened();
  // Counting from 1 to count - 1 keeps an open page from being reached again. With 4 pages, page 3
  // open and page 0 ignored, a step forward tries 4, which wraps to 0, then 5, which wraps to 1
  // and opens.
  for (int k = 1; k < count; ++k) {
    const int candidate = from + k * direction;
    if (!scrolling && (candidate < 0 || candidate >= count)) return;
    // With no page open, "previous" starts at the last one.
    const int page = Wrapped(from < 0 && direction < 0 ? -k : candidate, count);
    if (!IsIgnore(page)) return Open_Page(page, true);
  }
}

void ui_global_page::Ignore_Page(std::string_view name, bool value, bool focusWhenUnIgnore) {
  const Node* page = parent_page->FindChild(name);
  if (!page) return;
  // Erasing first keeps a page from being listed twice, which enabled_element_num relies on when
  // it subtracts the size of the list.
  const bool wasIgnored = std::erase(_ignore_pages, page) > 0;
  if (value) {
    _ignore_pages.push_back(page);
    if (page->IsActiveSelf()) Next();
  } else if (wasIgnored && focusWhenUnIgnore) {
    Open_Page(GetPageIndex(page), true);
  }
}
