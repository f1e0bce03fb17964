#include "Engine/Ui/ScrollView.h"
#include "Engine/Ui/Text.h"
#include "Utilities/Layout/Extensions_Rect.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "support/Interface.h"

using namespace engine;
using namespace Extensions_Rect;
using testing::ElementsAre;
using UiExtensions = InterfaceTest;

TEST(Pivots, MoveACentredBoxOntoItsPointAndMirrorWithTheCaster) {
  using enum KervoPivot;
  struct Case {
    KervoPivot pivot;
    float facing;
    Vec2 corner;
  };
  const Case cases[] = {{Left_Bottom, 1, {0, 0}}, {Left_Bottom, -1, {-2, 0}},       {Right_Top, 1, {-2, -1}},
                        {Right_Top, 0, {0, -1}},  {Left, -1, {-2, -0.5f}},          {Bottom, -1, {-1, 0}},
                        {Top, 1, {-1, -0.5f}},    {KervoPivot{40}, -1, {-1, -0.5f}}};
  for (const auto& [pivot, facing, corner] : cases) {
    EXPECT_EQ(ApplyPivotToCenteredRect({-1, -0.5f, 2, 1}, pivot, facing), (Rect{corner.x, corner.y, 2, 1}))
        << static_cast<int>(pivot);
  }
  EXPECT_EQ(PivotPosInsideRect({0, 0, 4, 2}, Top), Vec2(2, 2));
}

TEST(Rects, JoinAndIntersectWithoutClamping) {
  const Rect apart[] = {{0, 0, 1, 1}, {2, 3, 1, 1}};
  Rect result{-9, -9, 1, 1};
  Combine(result, apart);
  EXPECT_EQ(result, (Rect{0, 0, 3, 4}));
  EXPECT_EQ(MergeRect(apart[1], apart[0]), result);
  Intersect(result, apart);
  EXPECT_EQ(result, (Rect{2, 3, -1, -2}));
  EXPECT_ANY_THROW(Combine(result, {}));
}

TEST_F(UiExtensions, AContainerShrinksRoundItsChildrenAndCentresThem) {
  Show(R"("/box": {"size": 10, "/a": {"size": 20, "shift": [100, 0]}, "/b": {"size": 20, "shift": [200, 0]}})");
  Extensions_RectTransform::CalculateDynamicContentLayout(The<RectTransform>("box"), {-500, -12, 1000, 24}, {5, 5});
  EXPECT_EQ(The<RectTransform>("box").Size(), Vec2(130, 24));
  EXPECT_EQ(The<RectTransform>("a").AnchoredPosition(), Vec2(-50, 0));
}

TEST_F(UiExtensions, ScrollingCentresARowAsFarAsTheListGoes) {
  Show(R"("/view": {"at": [0, 0, 200, 300], "ScrollView": {"content": "content"},
            "/content": {"top": 0, "height": 1000, "/middle": {"at": [0, 500, 50, 50]}, "/last": {"at": [0, 950, 50, 50]}}})");
  auto& view = The<ScrollView>("view");
  Extention_ScrollRect::ScrollToCenter(view, The<RectTransform>("middle"));
  EXPECT_THAT(PlaceOf("middle"), ElementsAre(0, 125, 50, 50));
  Extention_ScrollRect::DOScrollToCenter(view, The<RectTransform>("last"), 0.3f, Ease::OutQuart);
  StepSeconds(0.4f);
  EXPECT_EQ(PlaceOf("last")[1], 250);

  // It was at the end, and has just become shorter.
  view.content->SetSize({200, 900});
  Extention_ScrollRect::ScrollToCenter(view, The<RectTransform>("middle"), 1);
  EXPECT_THAT(PlaceOf("middle"), ElementsAre(0, 125, 50, 50));

  // Content exactly as large as its view has no way to go.
  view.content->SetSize({200, 300});
  Extention_ScrollRect::ScrollToCenter(view, *view.content, 1);
  EXPECT_THAT(PlaceOf("content"), ElementsAre(0, 0, 200, 300));
}

TEST_F(UiExtensions, OnlyATextThatDoesNotFitEndsInDots) {
  const std::pair<int, std::string_view> cases[] = {
      {500, "今天的湯真好喝呀"}, {125, "今天的..."}, {45, "今天的湯真好喝呀"}};
  for (const auto& [width, shown] : cases) {
    Show(Concat(R"("/label": {"Text": {"size": 20, "smallest": 1, "text": "今天的湯真好喝呀"}, "size": [)", width,
                ", 24]}"));
    Extensions_Text::SetTextWithEllipsis(The<Text>("label"));
    EXPECT_EQ(The<Text>("label").GetText(), shown);
  }
}
