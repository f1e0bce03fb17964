#pragma once

#include "Scenes/outgame/selector/selector_data.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"
#include "Utilities/Vocabulary.h"

class PrefabSwapper;
class ui_button;
namespace engine {
class Animator;
class Image;
class SoundSource;
class Text;
}  // namespace engine

// The little play of one kind of work. Its animator has the triggers "Doing" and "Done", and its clips call these.
class outgame_ui_selector_working_element : public Component {
 public:
  static void Describe(Class<outgame_ui_selector_working_element>& c);

  void On_Start() { isAnimationDone = false; }
  void On_Finished();
  void PlayAudioSource(int source_index);

  engine::Animator& animator();

  bool isAnimationDone = false;
  std::vector<Ref<engine::SoundSource>> sources;

 private:
  Ref<engine::Animator> _animator;
};

// Two seconds of work before something takes effect; the player may skip them, or think better of it.
class outgame_ui_selector_working : public Component, public IPrefabInitializable, public IOn_Esc {
 public:
  using Type = outgame_ui_selector_working_Type;
  using InitData = outgame_ui_selector_working_InitData;

  static void Describe(Class<outgame_ui_selector_working>& c);
  static std::string_view Get_String_doing(Type type);
  static std::string_view Get_String_done(Type type);

  // Work that is under way is dropped, and neither of its actions runs.
  void Initialize(const Value& value) override;
  void On_Skip();
  void On_NeverWait();
  void On_Cancel();
  void On_Esc() override { On_Cancel(); }

  Ref<PrefabSwapper> prefabSwapper;
  Ref<engine::Image> img_fill;
  Ref<engine::Text> text_fill;
  Ref<ui_button> button_skip, button_close;
  Ref<Node> obj_never;

 private:
  Routine Work();
  void SetDone(bool done);
  void Finish();

  InitData initData;
  bool isDone = false;
  int openings = 0;
  RoutineHandle progress;
};
