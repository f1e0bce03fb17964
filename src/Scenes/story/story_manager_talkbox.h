#pragma once

#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Utilities/Vocabulary.h"

class story;
class story_closeup;
namespace engine {
class Animator;
class Image;
class ScrollView;
struct Sprite;
class Text;
}  // namespace engine

namespace KervoStory {

class story_manager_talkbox_Printer;

// The panel in which lines are spoken: name, line, the talker's face and the marker that asks for a tap. It comes and
// goes; what it says is its printer's business.
class story_manager_talkbox : public Component {
 public:
  enum class TalkboxState { Hiding, Hide, Showing, Show };

  static void Describe(Class<story_manager_talkbox>& c);
  static std::string IconCodeOf(std::string_view talker_id);

  void Initialize(story& scene);
  Routine ShowTalkbox();
  Routine HideTalkbox();

  // An empty id keeps the last picture.
  void SetTalkerIcon(std::string_view talker_id);
  void SetShowTalkerIcon(bool show);
  // The narrator has neither name plate nor face, and a voice from nowhere no face; the line takes their room.
  void MakeRoom(bool hasTalker);

  TalkboxState talkboxState() const { return state; }
  bool shouldHideNextImage() const { return state != TalkboxState::Show; }

  Ref<Node> talkerIconObj;
  Ref<engine::Image> talkerIcon;
  Ref<story_closeup> closeUp;  // in place of the picture, for whoever has a figure
  Ref<engine::ScrollView> talkTextScroll;
  Ref<engine::Text> nameText, talkText;
  Ref<Node> nextIcon;
  Ref<engine::Animator> talkbox_animator;
  Ref<story_manager_talkbox_Printer> printer;
  Ref<Node> talkerFrame, namePlate, words;
  float indentBesideIcon = 0;  // of `words`
  Ref<story> root;

 private:
  Routine Move(TalkboxState onTheWay, TalkboxState arrived, std::string_view trigger, std::string_view stateName);

  TalkboxState state = TalkboxState::Hide;
  engine::NameMap<const engine::Sprite*> talkerIconCache;
  bool showTalkerIcon = false;
};

}  // namespace KervoStory
