#pragma once

#include <vector>

#include "Engine/Ui/RectTransform.h"

namespace engine {

// Places the active children of its node; hidden and "loose" ones take no room.
class LayoutGroup : public Widget {
 public:
  static void Describe(Class<LayoutGroup>& c);

  const Insets& Padding() const { return padding; }
  void SetPadding(const Insets& value);

  virtual float PreferredWidth() = 0;
  virtual float PreferredHeight(float width) = 0;
  virtual void Arrange() = 0;
  // The axis on which every shown child lies at or after the one before it; none when some are not arranged.
  std::optional<int> SortedAlong() const { return arrangesAll ? std::optional(MainAxis()) : std::nullopt; }

  void Created() override { GetRectTransform().group = this; }
  void Enabled() override { FieldsChanged(); }
  void FieldsChanged() override { GetRectTransform().ContentChanged(); }

 protected:
  struct Member {
    RectTransform* rectangle;
    Vec2 size;
  };

  void CollectMembers();
  virtual int MainAxis() const = 0;

  Insets padding;
  Alignment align;
  std::vector<Member> members;
  bool arrangesAll = false;
};

// Children one after the other. One without a size of its own takes what its content needs along the line and fills the
// line's breadth. Room that is left goes to those that "grow"; room that is lacking comes from those without a size,
// and only when there is none from those that "fit".
class LineGroup : public LayoutGroup {
 public:
  static void Describe(Class<LineGroup>& c);

  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  void Arrange() override;

 protected:
  LineGroup(int along, Vec2 alignment) : along(along) { align.share = alignment; }

 private:
  int MainAxis() const override { return along; }
  void Measure(int axis);
  void Share(int axis, float room);
  float Extent(int axis) const;

  int along;
  float spacing = 0;
};

class Row : public LineGroup {
 public:
  static void Describe(Class<Row>& c);
  Row() : LineGroup(0, {0, 0.5f}) {}
};

class Column : public LineGroup {
 public:
  static void Describe(Class<Column>& c);
  Column() : LineGroup(1, {0.5f, 1}) {}
};

// Cells of one size, row by row. With `rows` it is filled column by column instead, for strips that scroll sideways; a
// `shelf` takes as many rows as its height has room for before it scrolls.
class Grid : public LayoutGroup {
 public:
  static void Describe(Class<Grid>& c);
  Grid() { align.share = {0, 1}; }

  void SetCell(Vec2 size) {
    cell = size;
    GetRectTransform().ContentChanged();
  }

  float PreferredWidth() override;
  float PreferredHeight(float width) override;
  void Arrange() override;

 private:
  struct Shape {
    int columns, rows;
  };
  int MainAxis() const override { return rows > 0 || shelf ? 0 : 1; }
  Shape ShapeFor(float width);
  int RowsOf(int count) const;
  Vec2 SizeOf(Shape shape, Vec2 each) const;

  Vec2 cell{96}, spacing{0};
  int columns = 0;  // 0: as many as there is room for
  int rows = 0;
  bool shelf = false;
  bool fill = false;      // the cells grow down into the height that is left
  bool evenRows = false;  // no more columns than the rows need: 5 and 4, not 7 and 2
};

}  // namespace engine
