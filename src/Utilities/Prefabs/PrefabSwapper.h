#pragma once

#include <string>
#include <string_view>

#include "Engine/Assets/Template.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

// Shows one of its children at a time: the scenes, or the windows of one layer. A screen is made from its template
// when it is first asked for, and keeps its state while it is hidden. It is activated first and initialised after.
class PrefabSwapper : public engine::Component {
 public:
  static void Describe(engine::Class<PrefabSwapper>& c);

  // False, with nothing changed, when there is no such template.
  bool SwapTo(std::string_view name, const engine::Value& value = {});
  bool SwapTo(const engine::Template* screen, const engine::Value& value = {});
  bool CanSwapTo(std::string_view name) const;
  // Destroys the screen shown last, and shows the new one in the next frame.
  engine::Routine DestroyAndUnloadAndSwapToAsync(std::string name, engine::Value value = {});
  void CloseAll() { ShowOnly(nullptr); }

  // The screen shown last, also after CloseAll.
  engine::Node* enabledObject() const { return shown; }
  bool isEnabled() const { return shown && shown->IsActiveSelf(); }

  std::string resourcesPath;  // The templates' folder, without a "/" at the end.

 private:
  std::string PathOf(std::string_view name) const;
  void ShowOnly(engine::Node* screen);

  engine::Ref<engine::Node> shown;
};
