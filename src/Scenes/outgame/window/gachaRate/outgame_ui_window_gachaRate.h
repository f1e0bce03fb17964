#pragma once

#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class GachaTable;
class ui_global_tab;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The odds of the draw for gems, rank by rank. It only shows the table that the draw itself uses.
class outgame_ui_window_gachaRate : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_gachaRate>& c);

  // An event's skin style, or none.
  void Initialize(const Value& value) override;
  void On_Esc() override;
  void OnChange_Tap();

  void Disabled() override { gachaTable = nullptr; }

  PrefabPooler pooler;
  Ref<ui_global_tab> tab;  // its pages are named by rank

 private:
  const GachaTable* gachaTable = nullptr;
};

// A tab, whose node is named by its rank.
class outgame_ui_window_gachaRate_rank_element : public Component {
 public:
  static void Describe(Class<outgame_ui_window_gachaRate_rank_element>& c);

  void Enabled() override;

  Ref<engine::Image> img_rank_normal, img_rank_selected;
  Ref<engine::Text> text_rate_normal, text_rate_selected;
};

class outgame_ui_window_gachaRate_skinElement : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_window_gachaRate_skinElement>& c);

  void Initialize(const Value& value) override;

  PrefabInstantiator skinElement;
};
