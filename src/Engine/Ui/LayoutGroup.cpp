/*
 * Sizes and places the children of a node, in a line or in a grid. Each pass refills `members`,
 * which the later steps read and change. A line measures and shares out the widths before the
 * heights; a grid has one cell size and derives its columns and rows from the count and the room.
 * The preferred sizes run the same steps without moving anything, and Arrange hands the results to
 * the children through PlaceOver.
 */
#include "Engine/Ui/LayoutGroup.h"

#include <glm/common.hpp>

#include "Engine/Describe/Describe.h"

namespace engine {

void LayoutGroup::Describe(Class<LayoutGroup>& c) {
  c.Base<Widget>();
  MEMBERS(padding, align);
}

void LayoutGroup::SetPadding(const Insets& value) {
  // Compares the old value with the new one, so an equal padding causes no new layout.
  if (std::exchange(padding, value) != value) FieldsChanged();
}

void LayoutGroup::CollectMembers() {
  members.clear();
  arrangesAll = true;
  for (const auto& child : GetNode().Children()) {
    if (!child->IsActiveSelf()) continue;
    RectTransform* rectangle = RectTransform::On(*child);
    if (rectangle && !rectangle->loose) {
      members.push_back({rectangle, {}});
    } else {
      // A shown child that is not arranged may lie anywhere, so SortedAlong can promise no order.
      // Hidden ones do not matter to it.
      arrangesAll = false;
    }
  }
}

void LineGroup::Describe(Class<LineGroup>& c) {
  c.Base<LayoutGroup>();
  MEMBERS(spacing);
}

DESCRIBE(Row, LineGroup);

DESCRIBE(Column, LineGroup);

// Heights depend on widths, so those are settled first.
void LineGroup::Measure(int axis) {
  for (auto& [rectangle, size] : members) {
    size[axis] = axis == 0 ? rectangle->PreferredWidth() : rectangle->PreferredHeight(size.x);
  }
}

float LineGroup::Extent(int axis) const {
  float sum = 0, largest = 0;
  for (const Member& member : members) {
    sum += member.size[axis] + spacing;
    largest = std::max(largest, member.size[axis]);
  }
  // The sum has one spacing too many: 40 and 60 with a spacing of 10 make 120, less 10. An empty
  // line is 0, not -10.
  return axis == along && !members.empty() ? sum - spacing : largest;
}

void LineGroup::Share(int axis, float room) {
  room = std::max(room, 0.f);
  if (axis != along) {
    for (auto& [rectangle, size] : members) {
      if (rectangle->HasOwnSize(axis)) continue;
      // Across the line nothing is shared: each takes its maximum or its measured size, but no
      // more than the room.
      size[axis] = std::min(rectangle->Stretches(axis) ? rectangle->maxSize[axis] : size[axis], room);
    }
    return;
  }

  const float spare = room - Extent(axis);
  const auto isUnsized = [axis](const Member& member) { return member.rectangle->Stretches(axis); };
  // While one child stretches, those that fit their content keep their size, even if the line then
  // stays too long.
  const bool sparesTheFitted = spare < 0 && std::any_of(members.begin(), members.end(), isUnsized);
  const auto weight = [&](const Member& member) {
    if (member.rectangle->HasOwnSize(axis) || (sparesTheFitted && !isUnsized(member))) return 0.f;
    // Spare room is split by `grow`, a lack by how far each is above its minimum.
    return spare > 0 ? member.rectangle->grow : std::max(member.size[axis] - member.rectangle->minSize[axis], 0.f);
  };
  float total = 0;
  for (const Member& member : members) total += weight(member);
  if (total <= 0) return;
  // Sizes 90 and 30 without minimums in a room of 80 lack 40 of 120, so each gives a third: 60 and
  // 20. The floor of -1 stops everyone at the minimum.
  const float each = std::max(spare / total, -1.f);
  for (Member& member : members) member.size[axis] += weight(member) * each;
}

float LineGroup::PreferredWidth() {
  CollectMembers();
  Measure(0);
  return Extent(0) + padding.Total().x;
}

float LineGroup::PreferredHeight(float width) {
  CollectMembers();
  Measure(0);
  Share(0, width - padding.Total().x);
  Measure(1);
  return Extent(1) + padding.Total().y;
}

void LineGroup::Arrange() {
  const Rect area = padding.Shrink(GetRectTransform().LocalRect());
  CollectMembers();
  for (const int axis : {0, 1}) {
    Measure(axis);
    Share(axis, area.Size()[axis]);
  }

  const float length = Extent(along);
  float start = area.Min()[along] + (area.Size()[along] - length) * align.share[along];
  // y points up but a column runs down, so it starts at its upper edge: length 60 at the top of
  // 100 starts at 100.
  if (along == 1) start += length;
  for (const auto& [rectangle, size] : members) {
    Vec2 corner = area.Min() + (area.Size() - size) * align.share;
    corner[along] = along == 0 ? start : start - size.y;
    start += along == 0 ? size.x + spacing : -(size.y + spacing);
    rectangle->PlaceOver({corner.x, corner.y, size.x, size.y});
  }
}

DESCRIBE(Grid, LayoutGroup, cell, spacing, columns, rows, shelf, fill, evenRows);

Grid::Shape Grid::ShapeFor(float width) {
  CollectMembers();
  const int count = static_cast<int>(members.size());
  // Rounded up: 7 cells in 3 rows need 3 columns. With `fill` the empty rows count too, so a few
  // cells do not grow into their room.
  if (const int deep = RowsOf(count); deep > 0) return {(count + deep - 1) / deep, fill ? deep : std::min(deep, count)};
  // n cells have n - 1 gaps, hence one more spacing: 310 with cells of 100 and gaps of 5 is 315 /
  // 105, or 3. The 0.01 keeps rounding from losing a column that just fits.
  const float room = (width - padding.Total().x + spacing.x + 0.01f) / std::max(cell.x + spacing.x, 1.f);
  const int perRow = columns > 0 ? columns : static_cast<int>(std::clamp(room, 1.f, count + 1.f));
  const int rowCount = (count + perRow - 1) / perRow;
  // 9 cells with room for 7 need 2 rows, so 5 columns do. An empty grid has 0 rows and must not
  // get to that division.
  return {evenRows && count > 0 ? (count + rowCount - 1) / rowCount : std::min(perRow, count), rowCount};
}

// None where the cells go row by row.
int Grid::RowsOf(int count) const {
  const RectTransform* strip = shelf ? RectTransform::On(*GetNode().Parent()) : nullptr;
  if (!strip) return rows;
  const Vec2 room = (strip->Size() - padding.Total() + spacing + 0.01f) / glm::max(cell + spacing, Vec2(1));
  const int perRow = std::max(1, static_cast<int>(room.x)), most = std::max(1, static_cast<int>(room.y));
  // No more rows than needed: 5 cells at 4 a row take 2, even where 3 would fit.
  return std::min((count + perRow - 1) / perRow, most);
}

Vec2 Grid::SizeOf(Shape shape, Vec2 each) const {
  return glm::max(Vec2(shape.columns, shape.rows) * (each + spacing) - spacing, Vec2(0));
}

// Its own width is still unknown here, so the columns are counted in the widest it may become.
float Grid::PreferredWidth() { return SizeOf(ShapeFor(GetRectTransform().maxSize.x), cell).x + padding.Total().x; }

float Grid::PreferredHeight(float width) { return SizeOf(ShapeFor(width), cell).y + padding.Total().y; }

void Grid::Arrange() {
  const Rect whole = GetRectTransform().LocalRect(), area = padding.Shrink(whole);
  const Shape shape = ShapeFor(whole.width);
  Vec2 each = cell;
  if (fill && shape.rows > 0)
    each.y += std::max(0.f, area.height - SizeOf(shape, cell).y) / static_cast<float>(shape.rows);
  const Vec2 size = SizeOf(shape, each), corner = area.Min() + (area.Size() - size) * align.share;
  for (int i = 0; i < static_cast<int>(members.size()); ++i) {
    // Column by column with 3 rows, cell 4 is at (1, 1); row by row with 4 columns, cell 6 is at
    // (2, 1).
    const Vec2 place =
        MainAxis() == 0 ? Vec2(i / shape.rows, i % shape.rows) : Vec2(i % shape.columns, i / shape.columns);
    const Vec2 offset = place * (each + spacing);
    members[i].rectangle->PlaceOver({corner.x + offset.x, corner.y + size.y - each.y - offset.y, each.x, each.y});
  }
}

}  // namespace engine
