/*
 * Fills two scrolling widgets with made-up content, so that they can be tried without a player's
 * data. The list hands a row its index, and the dish on that row turns the index into a picture
 * and a number.
 */
#include "Data/Economy/Food.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Widgets/ui_listscrollview.h"
#include "Utilities/Widgets/ui_scrollSelector.h"

// The recycled list and the scroll selector get their items from code. These give them numbered dishes for the gallery.

class GalleryDish : public Component, public IPrefabInitializable {
 public:
  FIELDS(Component, picture, number);

  void Initialize(const Value& value) override {
    const int index = value.As<int>().value_or(0);
    // A row that is given the index it already shows keeps its picture and text.
    if (std::exchange(shown, index) == index) return;
    const auto& dishes = data::food().list();
    // Wraps around the food table, which must not be empty: with 40 dishes, index 85 shows dish 5.
    picture->SetSprite(dishes[index % dishes.size()]->icon());
    number->SetText(Concat("#", index));
  }

 private:
  Ref<engine::Image> picture;
  Ref<engine::Text> number;
  // Starts at -1, so that index 0 counts as new.
  int shown = -1;
};
REGISTER_CLASS(GalleryDish);

class GalleryList : public ui_listscrollview_vertical {
 public:
  FIELDS(ui_listscrollview_vertical);

  void Started() override { Initialize(); }

 protected:
  void InitializePrefab(IPrefabInitializable& row, int index) override { row.Initialize(index); }
  int GetMaxIndex() override { return GetTotalDatasCount() - 1; }
  int GetTotalDatasCount() override { return 10'000; }
};
REGISTER_CLASS(GalleryList);

class GallerySelector : public ui_scrollSelector {
 public:
  FIELDS(ui_scrollSelector);

  void Started() override {
    // endIndex is included, so an endIndex of 9 gives ten items. They must be in place before one
    // is selected.
    for (int index = 0; index <= endIndex; ++index) dataList.emplace_back(index);
    SetSelect(startIndex);
  }
};
REGISTER_CLASS(GallerySelector);
