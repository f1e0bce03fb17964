/*
 * Shows screens by name through each layer's PrefabSwapper, and keeps windows and overlay windows
 * in the right order. Both override Open to settle the sibling order first and then let the base
 * class swap the screen in.
 */
#include "Scenes/outgame/outgame_ui_layer.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Platform/Preferences.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/town/town.h"

void outgame_ui_layer::Describe(Class<outgame_ui_layer>& c) { c.Base<Component>(); }

bool outgame_ui_layer::Open(std::string_view name, const Value& value) { return prefabSwapper().SwapTo(name, value); }

PrefabSwapper& outgame_ui_layer::prefabSwapper() const {
  if (!swapper) swapper = GetNode().Get<PrefabSwapper>();
  return *swapper;
}

DESCRIBE(outgame_ui_view, outgame_ui_layer);

DESCRIBE(outgame_ui_window, outgame_ui_layer, backdrop);

bool outgame_ui_window::Open(std::string_view name, const Value& value) {
  outgame::Ui().overlayWindow->LieOver(*this, false);
  return outgame_ui_layer::Open(name, value);
}

void outgame_ui_window::LateFrame() {
  const bool isOpen = Shown();
  // Screens close by deactivating themselves, without telling the layer, so the two states are
  // compared each frame. The town is blurred only in the frame where they differ on opening.
  if (isOpen == backdrop->IsActiveSelf()) return;
  if (isOpen) outgame::ins->town->cam()->RenderTexture_blur();
  backdrop->SetActive(isOpen);
}

DESCRIBE(outgame_ui_overlayWindow, outgame_ui_layer);

bool outgame_ui_overlayWindow::Open(std::string_view name, const Value& value) {
  LieOver(*outgame::Ui().window, true);
  return outgame_ui_layer::Open(name, value);
}

bool outgame_ui_overlayWindow::LiesOver(const outgame_ui_window& windows) const {
  return GetNode().SiblingIndex() > windows.GetNode().SiblingIndex();
}

void outgame_ui_overlayWindow::LieOver(const outgame_ui_window& windows, bool over) {
  if (LiesOver(windows) == over) return;
  // Going under, it takes the place of the backdrop and not of the windows, so that the scrim
  // covers it too.
  GetNode().SetSiblingIndex((over ? windows.GetNode() : *windows.backdrop).SiblingIndex());
}

void outgame_ui_dueLayer::Describe(Class<outgame_ui_dueLayer>& c) { c.Base<outgame_ui_layer>(); }

bool outgame_ui_dueLayer::MayPrompt(std::string_view name) {
  // The name is its own default: without the preference every name passes, and with it set to "a"
  // only "a" does.
  return engine::Preferences::GetString(KEY_ONLY_PROMPT, name) == name;
}
