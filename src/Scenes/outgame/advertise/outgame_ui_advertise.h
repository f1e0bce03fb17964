#pragma once

#include "Scenes/outgame/outgame_ui_layer.h"
#include "Utilities/Prefabs/IOn_Esc.h"

namespace engine {
class CanvasGroup;
}

// The layer of the promotion panels. The daily reward and the advice to save to the cloud come by themselves, on
// arrival and after one another; the others are played by name. Each showing counts for the task "advertise.<name>".
class outgame_ui_advertise : public outgame_ui_dueLayer {
 public:
  static void Describe(Class<outgame_ui_advertise>& c);

  // The moment after stamina was spent. We make no offer there.
  static bool TryShow_iap_package_stamina() { return false; }

  void SearchAndPlay() override;
  bool isSearchAndPlaying() const override { return isPlaying; }
  void Play(std::string_view advertiseID);
  void OnAdvertiseClosed();

  void Enabled() override { SetPlaying(false); }

  Ref<Node> obj_inputBlocker;

 private:
  void SetPlaying(bool value);

  bool isPlaying = false;
};

// A panel comes a moment late, and fades in.
class outgame_ui_advertise_base : public Component, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_advertise_base>& c);

  void On_Esc() override { Close(); }

  void Created() override;
  void Frame() override;

  Ref<engine::CanvasGroup> canvasGroup;
  float alphaDrawDelay = 0;

 protected:
  void Close() { root().OnAdvertiseClosed(); }
  void CloseInto(std::string_view window, const Value& value = {});

 private:
  outgame_ui_advertise& root() const { return *GetNode().GetAbove<outgame_ui_advertise>(); }
};
