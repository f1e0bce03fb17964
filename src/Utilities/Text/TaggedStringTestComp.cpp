/*
 * Passes `text` through a TaggedString in Frame and shows the rebuilt string; an unchanged text is
 * not parsed again.
 */
#include "Utilities/Text/TaggedStringTestComp.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"

REGISTER_CLASS(TaggedStringTestComp);

void TaggedStringTestComp::Describe(engine::Class<TaggedStringTestComp>& c) {
  c.Base<Component>();
  c.Field("textUI", &TaggedStringTestComp::textUI).Required();
  MEMBERS(text);
}

void TaggedStringTestComp::Frame() {
  str.SetText(text);
  textUI->SetText(str.ToString());
}
