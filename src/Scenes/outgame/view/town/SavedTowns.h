#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine

// Five slots for the town's layout, and the clipboard to pass one on. A text is checked before anything is replaced.
class outgame_ui_window_saveTown : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_saveTown>& c);

  // An unpacked layout takes the place of the town.
  static void LoadTownState(const std::string& townStateToLoad);
  // How to ask before the town as it stands goes: it can be had back only from a slot that holds it.
  static std::string_view LookOfLosingTown();

  void OnClick_Clipboard_Save();
  void OnClick_Clipboard_Load();
  void On_Esc() override { GetNode().SetActive(false); }
};

class outgame_ui_window_saveTown_slot : public Observer {
 public:
  static void Describe(Class<outgame_ui_window_saveTown_slot>& c);

  Refresher* refresher() override;
  void OnClick_Save();
  void OnClick_Load();

  int slot = 0;
  Ref<Node> obj_hasData, obj_noData;
  Ref<engine::Text> slotNameText, metaTimeText;

 protected:
  void OnChanged() override;

 private:
  static void SaveToSlot(int index);
  static void LoadFromSlot(int index);
};

// Sweeps a cloth across the screen, and has the layout loaded while nothing can be seen. It takes no input.
class outgame_ui_popup_loadTownState : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_popup_loadTownState>& c);

  void Initialize(const Value& value) override;
  void TryLoadTownState();

  void Frame() override;
  void Disabled() override { StopAllRoutines(); }

  Ref<engine::RectTransform> fillImg0, screenCanvas;
  float expandTime = 0.2f, shirinkTime = 0.2f;

 private:
  struct Pose {
    Vec2 position{}, size{};
  };

  Routine PlayAnim();
  Routine DoAnim(float animTime, Pose from, Pose to);
  void Put(Pose pose);

  std::function<void()> load;
  Pose start, full, end;
  RoutineHandle animCoroutine;
};
