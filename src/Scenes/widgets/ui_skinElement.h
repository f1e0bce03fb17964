#pragma once

#include <optional>
#include <string>

#include "Data/Economy/Skin.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A skin in a list (prefabs/widgets/skin_cell): its picture, style and rank, and a line of text or a lock.
class ui_skinElement : public Component, public IPrefabInitializable {
 public:
  struct InitData {
    const engine::Sprite* icon = nullptr;
    const engine::Sprite* styleIcon = nullptr;
    std::string info;  // empty: locked
    const data_skin_container::SkinRankInfo* rankInfo = nullptr;
    std::optional<int> number;
    float iconScale = 1;
    bool isOfStranger = false;                         // nobody has met whoever wears it: only its shape is seen
    const data_skin_element_playable* skin = nullptr;  // for the list that owns the cell
  };

  static void Describe(Class<ui_skinElement>& c);

  void Initialize(const Value& value) override;

  Ref<engine::Image> img_icon, img_style, img_rank, img_rank_bg, img_locked;
  Ref<engine::Text> text_info, text_number;
};
