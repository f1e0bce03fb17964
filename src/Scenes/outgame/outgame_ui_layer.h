#pragma once

#include <string_view>

#include "Utilities/Prefabs/PrefabSwapper.h"
#include "Utilities/Vocabulary.h"

// One layer of the interface: it shows one screen at a time, by the name of its template. A screen closes by
// deactivating its own node.
class outgame_ui_layer : public Component {
 public:
  static void Describe(Class<outgame_ui_layer>& c);

  // False when nothing opened.
  virtual bool Open(std::string_view name, const Value& value = {});
  // None while the layer is empty.
  Node* Shown() const { return prefabSwapper().isEnabled() ? prefabSwapper().enabledObject() : nullptr; }
  PrefabSwapper& prefabSwapper() const;

 protected:
  outgame_ui_layer() = default;

 private:
  mutable Ref<PrefabSwapper> swapper;
};

// The main views; they are opened through outgame::Swap_View. A view is activated and then initialised on every swap,
// also when it is shown already, and answers the back key if it is an IOn_Esc.
class outgame_ui_view : public outgame_ui_layer {
 public:
  static void Describe(Class<outgame_ui_view>& c);
};

// Under a window's scrim lies only the blurred town, whichever view is open.
class outgame_ui_window : public outgame_ui_layer {
 public:
  static void Describe(Class<outgame_ui_window>& c);

  bool Open(std::string_view name, const Value& value = {}) override;

  void LateFrame() override;

  Ref<Node> backdrop;
};

// Lies over the windows, until one is opened while it is shown: the bars stay bright above it, and what they open has
// to be seen. Closing that window leads back to it.
class outgame_ui_overlayWindow : public outgame_ui_layer {
 public:
  static void Describe(Class<outgame_ui_overlayWindow>& c);

  bool Open(std::string_view name, const Value& value = {}) override;
  void LieOver(const outgame_ui_window& windows, bool over);
  bool LiesOver(const outgame_ui_window& windows) const;
};

// A layer whose screens nobody asks for: it looks for one that is due. Tutorials and promotion panels are such.
class outgame_ui_dueLayer : public outgame_ui_layer {
 public:
  static void Describe(Class<outgame_ui_dueLayer>& c);

  virtual void SearchAndPlay() = 0;
  // From SearchAndPlay until what it found, and all that follows from that, has ended.
  virtual bool isSearchAndPlaying() const = 0;

  // A preference that only developers have: the name of the one tutorial or panel that may show itself.
  static constexpr std::string_view KEY_ONLY_PROMPT = "only_prompt";

 protected:
  static bool MayPrompt(std::string_view name);
};
