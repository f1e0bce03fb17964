#pragma once

#include "Data/Rows.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class outgame_ui_view_food_add;
class outgame_ui_view_food_autoAdd;
class outgame_ui_view_food_list;
namespace engine {
struct SoundClip;
}

// The kitchen: the stall on the left, the open dish on the right. It remembers that dish while the scene lasts, and
// keeps the bar of ingredients up while it is shown.
class outgame_ui_view_food : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_food>& c);

  // A dish to open, or nothing to stay with the last one. Anything else opens the first.
  void Initialize(const Value& value) override;
  // None is the first dish.
  void Open_FoodElement(const data_food_element* element, bool playSfx);
  void On_Esc() override;

  void Disabled() override;

  Ref<outgame_ui_view_food_list> food_list;
  Ref<outgame_ui_view_food_add> food_add;
  Ref<outgame_ui_view_food_autoAdd> autoAdd;
  const engine::SoundClip* clip_sfx = nullptr;
  const data_food_element* selected = nullptr;
};

// How full a shelf is; one without any room is empty.
inline float StockShare(int stock, int limit) {
  return limit > 0 ? static_cast<float>(stock) / static_cast<float>(limit) : 0;
}
