#pragma once

#include <vector>

#include "Engine/Input/Pointer.h"
#include "Engine/Ui/RectTransform.h"
#include "Utilities/Vocabulary.h"

class IPrefabInitializable;
class ui_listscrollview_element;

namespace engine {
class CanvasScaler;
class LayoutGroup;
}  // namespace engine

// A vertical list of any length that keeps only `numToPool` rows, and fills them with other data when the content nears
// one of its ends. A subclass supplies the data. The content is a Column of rows of one height, with its pivot in the
// middle and no spacing; its y grows as later rows come into view.
class ui_listscrollview_vertical : public engine::Widget, public engine::PressListener, public engine::DragListener {
 public:
  static void Describe(Class<ui_listscrollview_vertical>& c);

  // Starts over with new rows and the first one selected.
  virtual void Initialize();
  void RefreshElements();
  void SelectIndex(int index) { OnPointerClickElement(index); }
  int GetIndexOfSelectLine();

  virtual void OnPointerDownElement(int index) {}
  // Selects it, and lets it glide to the middle.
  virtual void OnPointerClickElement(int index);

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerUp(const engine::PointerEvent& event) override;
  void PointerDrag(const engine::PointerEvent& event) override;

  void Frame() override;

  Ref<engine::RectTransform> viewport, content, selectLine;
  const Template* listElementPrefab = nullptr;
  int numToPool = 15;
  int scrollThreasholdElementCount = 1;
  float camera_fanSpeed = 18;  // 18 follows the finger on a screen that is 720 units high
  float camera_lerpSpeed = 14;
  Event<int> OnItemSelected;

  int selectedIndex = 0;
  int scrolledIndexOffset = 0;  // the data that the first row shows
  std::vector<Ref<ui_listscrollview_element>> listElementPool;

 protected:
  virtual void PrepareListElementPool();
  virtual void InitializePrefab(IPrefabInitializable& row, int realElementIndex) = 0;
  virtual int GetMaxIndex() = 0;
  virtual int GetTotalDatasCount() = 0;

  float elementHeight();
  int elementsPerViewport() { return WholeRows(viewport->Size().y); }
  int GetMaskedElementCountsTop() { return WholeRows(std::max(MaskedTop(), 0.f)); }
  int GetMaskedElementCountsBottom() { return WholeRows(std::max(MaskedBottom(), 0.f)); }
  bool IsFirstLoopReached() const { return scrolledIndexOffset == 0; }
  bool IsFinalLoopReached() { return GetMaxIndex() < scrolledIndexOffset + pooledNum; }

  Ref<engine::CanvasScaler> canvasScaler;
  int pooledNum = 0;

 private:
  int WholeRows(float height);
  engine::Insets Padding() const;
  float MiddleFor(const engine::RectTransform& rectangle) const;
  float HalfHidden() const { return (content->Size().y - viewport->Size().y) / 2; }
  float ContentY() const { return content->AnchoredPosition().y; }
  void SetContentY(float y) { content->SetAnchoredPosition({content->AnchoredPosition().x, y}); }
  float MaskedTop() const { return HalfHidden() - (MiddleFor(*content) - ContentY()); }
  float MaskedBottom() const { return HalfHidden() - (ContentY() - MiddleFor(*content)); }
  float Snap(int index);
  int ContentPosToIndex(float pos);
  void SetTarget(float y);
  void ScrollUp(float move);
  void ScrollDown(float move);
  int ShiftFor(float masked, int rowsBeyondPool);
  void Recycle(int shift);

  Ref<engine::LayoutGroup> contentLayoutGroup;
  float _elementHeight = -1;
  float _contentpos_y_target = 0;
};

// On each row: reports its taps to the list above it.
class ui_listscrollview_element : public engine::Widget, public engine::PressListener {
 public:
  static void Describe(Class<ui_listscrollview_element>& c);

  void PointerDown(const engine::PointerEvent& event) override;
  void PointerClick(const engine::PointerEvent& event) override;

  void Started() override;

  bool interactible = true;
  int elementIndexInContent = 0;

 private:
  Ref<ui_listscrollview_vertical> scroll;
};
