#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Engine/Input/Pointer.h"
#include "Engine/Ui/RectTransform.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

// A strip of equally wide items that is dragged sideways; the one in the middle pops up and is selected. Only those in
// sight exist, and they are initialised every frame. `content` is a Row without spacing that starts at the middle.
class ui_scrollSelector : public engine::Widget, public engine::DragListener {
 public:
  static void Describe(Class<ui_scrollSelector>& c);

  // Glides to it.
  void SetSelect(int index);
  // Moves the strip as a drag of that many pixels would, without selecting.
  void PerformDrag(float deltaX);

  float GetPos(int index) { return ItemWidth() * static_cast<float>(index); }
  float GetPosCenter(int index) { return GetPos(index) + ItemWidth() / 2; }
  float startPos() { return GetPos(startIndex); }
  float endPos() { return GetPos(endIndex) + ItemWidth(); }
  int GetIndexFromPos(float pos);

  void PointerDrag(const engine::PointerEvent& event) override;
  void PointerDragEnd(const engine::PointerEvent&) override { camera_target_pos = GetPosCenter(selectIndex); }

  void Created() override { rect_size = GetRectTransform().Size().x; }
  void Frame() override;

  bool interactable = true;  // for the screen's own use
  Ref<engine::RectTransform> content;
  PrefabPooler pooler;
  std::vector<Value> dataList;
  int startIndex = 0, endIndex = 0;  // what can be selected
  int selectIndex = -1;
  int activeIndex = -1;  // the enlarged one
  float camera_fanSpeed = 25;
  float camera_lerpSpeed = 10;
  Event<> onChangeValue;

 private:
  float ItemWidth();
  int AllowedIndexAt(float pos) { return std::max(startIndex, std::min(GetIndexFromPos(pos), endIndex)); }
  void Select(int index);
  void ShowItems();
  void ScaleItem(int index, float scale) const;
  void HandScalesOn(int shift);

  float rect_size = 0;
  std::optional<float> _cache_prefab_size;
  int content_start_index = 0;  // the data that the first object shows
  float camera_target_pos = 0, camera_pos = 0;
};
