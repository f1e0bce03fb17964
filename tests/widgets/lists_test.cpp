#include "Engine/Describe/Describe.h"
#include "Utilities/Widgets/ui_listscrollview.h"
#include "Utilities/Widgets/ui_scrollSelector.h"
#include "support/Interface.h"
#include "support/LogCapture.h"

using testing::ElementsAre;

namespace {

// Takes the name "#7" for the value 7, so that a test finds it by what it shows.
struct NumberedCell : Component, IPrefabInitializable {
  FIELDS(Component);
  void Initialize(const Value& value) override { GetNode().SetName(Concat("#", *value.As<int>())); }
};
REGISTER_CLASS(NumberedCell);

struct NumberList : ui_listscrollview_vertical {
  FIELDS(ui_listscrollview_vertical);
  void InitializePrefab(IPrefabInitializable& row, int index) override { row.Initialize(index); }
  int GetMaxIndex() override { return count - 1; }
  int GetTotalDatasCount() override { return count; }
  int count = 0;
};
REGISTER_CLASS(NumberList);

class Lists : public InterfaceTest {
 protected:
  // Rows of 50 in a view from y 0 to 300.
  NumberList& ShowList(int count) {
    Show(
        R"("/list": {"at": [0, 0, 200, 300], "ClipArea": {}, "/content": {"height": "fit", "Column": {}}, "/line": {"height": 0},
                      "NumberList": {"viewport": ".", "content": "content", "selectLine": "line"}})");
    auto& list = The<NumberList>("list");
    list.listElementPrefab = cell.get();
    list.count = count;
    list.OnItemSelected.Add([this](int index) { selected.push_back(index); });
    list.Initialize();
    StepSeconds(1);
    return list;
  }

  // Items of 100 in a strip from x 0 to 500.
  ui_scrollSelector& ShowSelector(int count, int first, int last) {
    quiet.Allow("Scrollview parent");  // the cells are those of the list
    Show(R"("/strip": {"at": [0, 0, 500, 50], "TouchArea": {}, "/content": {"size": [0, 50], "Row": {}},
                       "ui_scrollSelector": {"content": "content", "pooler": {"parent": "content"}, "camera_fanSpeed": 32}})");
    auto& selector = The<ui_scrollSelector>("strip");
    selector.pooler.prefab = cell.get();
    for (int i = 0; i < count; ++i) selector.dataList.emplace_back(i);
    selector.startIndex = first;
    selector.endIndex = last;
    selector.onChangeValue.Add([&] { selected.push_back(selector.selectIndex); });
    return selector;
  }

  LogCapture quiet;
  static inline std::unique_ptr<Template> cell;
  static void SetUpTestSuite() {
    cell = Template::FromText(
        "cell", R"({"size": [100, 50], "TouchArea": {}, "NumberedCell": {}, "ui_listscrollview_element": {}})");
  }
  std::vector<int> selected;
};

}  // namespace

TEST_F(Lists, RowsStayUnderTheFingerWhileFifteenOfThemShowTenThousand) {
  NumberList& list = ShowList(10'000);
  EXPECT_EQ(PlaceOf("#0")[1], 0);
  for (int pull = 1; pull <= 12; ++pull) {
    Drag({100, 280}, {100, 30});
    StepSeconds(1);
    EXPECT_NEAR(PlaceOf(Concat("#", pull * 5))[1], 0, 0.5) << pull;
  }
  EXPECT_EQ(At("content").ChildCount(), 15);

  Tap({100, 75});
  StepSeconds(1);
  EXPECT_EQ(PlaceOf("#61")[1], 125);
  EXPECT_EQ(list.GetIndexOfSelectLine(), 61);
  Tap({100, 150});
  EXPECT_THAT(selected, ElementsAre(0, 61));
}

TEST_F(Lists, AFarJumpArrivesWithItsRowsInView) {
  NumberList& list = ShowList(10'000);
  for (const int index : {9000, 20}) {
    list.SelectIndex(index);
    StepSeconds(2);
    EXPECT_NEAR(PlaceOf(Concat("#", index))[1], 125, 0.5);
  }
}

TEST_F(Lists, AShortListStopsAtBothEndsAndAnEmptyOneStillTells) {
  ShowList(8);
  Drag({100, 280}, {100, 0});
  StepSeconds(1);
  EXPECT_EQ(PlaceOf("#7")[1], 250);
  Drag({100, 20}, {100, 700});
  StepSeconds(1);
  EXPECT_EQ(PlaceOf("#0")[1], 0);

  EXPECT_EQ(ShowList(0).GetIndexOfSelectLine(), 0);
  EXPECT_THAT(selected, ElementsAre(0, 0));
}

TEST_F(Lists, TheSelectorTellsEachItemPassedAndCentresTheLastWithinItsRange) {
  ui_scrollSelector& selector = ShowSelector(20, 2, 5);
  selector.SetSelect(2);
  selector.SetSelect(2);
  Press({450, 25});
  for (int x = 400; x >= -200; x -= 50) MoveTo({x, 25});
  Release();
  StepSeconds(2);
  EXPECT_THAT(selected, ElementsAre(2, 3, 4, 5));
  EXPECT_NEAR(PlaceOf("#5")[0], 190, 0.5);
}

TEST_F(Lists, OnlyTheSelectorsActiveItemStaysLarge) {
  ui_scrollSelector& selector = ShowSelector(20, 0, 19);
  for (const int index : {0, 9, 10, 19, 3}) {
    selector.SetSelect(index);
    StepSeconds(2);
    for (const auto& item : At("content").Children()) {
      if (item->IsActive())
        EXPECT_EQ(item->LocalScale().x, item->Name() == Concat("#", index) ? 1.2f : 1) << item->Name();
    }
  }
  selector.dataList.clear();
  StepFrames();
  EXPECT_FALSE(At("content").GetBelow<NumberedCell>());
}
