#pragma once

#include "Engine/Tree/Component.h"
#include "Utilities/Text/TaggedString.h"

namespace engine {
class Text;
}

// For developers: shows in `textUI` what TaggedString makes of `text`.
class TaggedStringTestComp : public engine::Component {
 public:
  static void Describe(engine::Class<TaggedStringTestComp>& c);
  void Frame() override;

  engine::Ref<engine::Text> textUI;
  std::string text;

 private:
  TaggedString str;
};
