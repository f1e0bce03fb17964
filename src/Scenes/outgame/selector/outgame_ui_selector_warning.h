#pragma once

#include "Scenes/outgame/selector/selector_data.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class Image;
class Skeleton;
class Text;
}  // namespace engine
class ui_button_longclick;

// The confirm dialog. It closes before an answer's action runs, so that the action may ask the next question.
class outgame_ui_selector_warning : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using InitData = outgame_ui_selector_warning_InitData;

  static void Describe(Class<outgame_ui_selector_warning>& c);

  void Initialize(const Value& value) override;
  void On_Ok();
  void On_Cancel();
  // Where "yes" can't be undone it has to be held: a tap only tells that.
  void On_Tap();
  void On_Esc() override { On_Cancel(); }
  void Frame() override;

  Ref<Node> button_cancel;
  Ref<engine::Text> text_info, text_ok, text_cancel;
  Ref<engine::Skeleton> asker;
  std::string mood = "Idle";  // the asker's animation
  Ref<ui_button_longclick> held;
  Ref<engine::Image> gauge;

 private:
  void CallAsker();
  void Answer(std::string_view sound, std::function<void()> action);

  InitData initData;
};
