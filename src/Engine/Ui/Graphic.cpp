/*
 * Keeps the graphics of one node in a linked list whose head lies in the node's RectTransform: a
 * created one joins at the end, a destroyed one is unlinked.
 */
#include "Engine/Ui/Graphic.h"

#include "Engine/Describe/Describe.h"

namespace engine {

void Graphic::Describe(Class<Graphic>& c) {
  c.Base<Widget>();
  MEMBERS(color, takesTouches, touchMargin);
}

void Graphic::Created() {
  RectTransform& rectangle = GetRectTransform();
  (rectangle.graphics ? rectangle.graphics->Last().nextOnNode : rectangle.graphics) = this;
  rectangle.ContentChanged();
}

void Graphic::Destroyed() {
  // Walks the links themselves, so the head needs no special case.
  Graphic** link = &GetRectTransform().graphics;
  while (*link && *link != this) link = &(*link)->nextOnNode;
  if (*link) *link = nextOnNode;
}

DESCRIBE(TouchArea, Graphic);

DESCRIBE(ClipArea, Widget, radius, padding);

DESCRIBE(SmallPrint, Widget);

DESCRIBE(CanvasGroup, Widget, alpha, takesTouches);

}  // namespace engine
