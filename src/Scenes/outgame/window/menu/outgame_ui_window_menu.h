#pragma once

#include <string>

#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class ui_global_tab;

// The window of the options. Its pages do all the work.
class outgame_ui_window_menu : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_menu>& c);

  // The index or the name of a page; anything else keeps the one that is open.
  void Initialize(const Value& value) override;
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_global_tab> tab;
};

// Offers every language but the present one. The children of `parent` are the buttons, named by their language codes.
class outgame_ui_window_menu_language : public Component {
 public:
  static void Describe(Class<outgame_ui_window_menu_language>& c);

  void OnClick(const std::string& languageCode);

  void Enabled() override;

  Ref<Node> parent;
};
