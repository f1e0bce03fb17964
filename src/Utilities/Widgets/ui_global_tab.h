#pragma once

#include <string_view>
#include <vector>

#include "Utilities/Vocabulary.h"

class ui_button_selectable;

// For a page that draws itself anew whenever its tab is opened.
class ITabPageInitializable {
 public:
  virtual void Initialize() = 0;

 protected:
  ~ITabPageInitializable() = default;
};

// What tab bar and pager share: the children of `parent_page` are pages, of which one at most is shown.
class PageSwitcher : public Component {
 public:
  static void Describe(Class<PageSwitcher>& c);

  // Collected on first use, and never again.
  const std::vector<Ref<Node>>& tab_pages();
  // -1, and the empty text, while none is open.
  int page_opened();
  std::string_view page_name_opened();

  Ref<Node> parent_page;
  bool allowSwitchOff = false;  // opening the open page closes it
  int defaultPage = 0;

 protected:
  // Plays the sound, and answers which page is to be shown.
  int BeginOpening(int no, bool playSfx);

 private:
  std::vector<Ref<Node>> _tab_pages;
};

// A row of selectable buttons, one for each page.
class ui_global_tab : public PageSwitcher {
 public:
  static void Describe(Class<ui_global_tab>& c);

  const std::vector<Ref<ui_button_selectable>>& tab_buttons();
  // The pairs of page and button that take part.
  int element_num();

  void Open_Page(int no, bool playSfx);
  // By the name of its button.
  void Open_Page(std::string_view pageName, bool playSfx);
  // What a window was opened with: a page's index or name. Anything else changes nothing.
  void Open_Given(const Value& page, bool playSfx);
  void Close_All();

  void Created() override;

  Ref<Node> parent_button;
  Event<> onChange;

 private:
  std::vector<Ref<ui_button_selectable>> _tab_buttons;
};

// Pages that two arrows walk through; some may be left out of the walk.
class ui_global_page : public PageSwitcher {
 public:
  static void Describe(Class<ui_global_page>& c);

  int element_num() { return static_cast<int>(tab_pages().size()); }
  int enabled_element_num() { return element_num() - static_cast<int>(_ignore_pages.size()); }
  bool IsIgnore(int index);
  int GetPageIndex(const Node* page);

  void Open_Page(int no, bool playSfx);
  void Close_All() { ShowOnly(-1); }
  void Next() { Walk(1); }
  void Prev() { Walk(-1); }
  void OnClick_Next() { Next(); }
  void OnClick_Prev() { Prev(); }
  void Ignore_Page(std::string_view name, bool value, bool focusWhenUnIgnore);

  void Created() override;

  bool scrolling = true;  // the walk goes round the ends

 private:
  void ShowOnly(int no);
  void Walk(int direction);

  std::vector<const Node*> _ignore_pages;  // only ever compared
};
