#include "Engine/Ui/Graphic.h"

#include "Engine/Describe/Describe.h"

namespace engine {

void Graphic::Describe(Class<Graphic>& c) {
  c.Base<Widget>();
  c.Field("color", &Graphic::color);
  c.Field("takesTouches", &Graphic::takesTouches);
  c.Field("touchMargin", &Graphic::touchMargin);
}

void Graphic::Created() {
  RectTransform& rectangle = GetRectTransform();
  (rectangle.graphics ? rectangle.graphics->Last().nextOnNode : rectangle.graphics) = this;
  rectangle.ContentChanged();
}

void Graphic::Destroyed() {
  Graphic** link = &GetRectTransform().graphics;
  while (*link && *link != this) link = &(*link)->nextOnNode;
  if (*link) *link = nextOnNode;
}

REGISTER_CLASS(TouchArea);
void TouchArea::Describe(Class<TouchArea>& c) { c.Base<Graphic>(); }

REGISTER_CLASS(ClipArea);
void ClipArea::Describe(Class<ClipArea>& c) {
  c.Base<Widget>();
  c.Field("radius", &ClipArea::radius);
  c.Field("padding", &ClipArea::padding);
}

REGISTER_CLASS(CanvasGroup);
void CanvasGroup::Describe(Class<CanvasGroup>& c) {
  c.Base<Widget>();
  c.Field("alpha", &CanvasGroup::alpha);
  c.Field("takesTouches", &CanvasGroup::takesTouches);
}

}  // namespace engine
