#pragma once

#include <string>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class ui_global_page;
class ui_global_tab;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Empty while no event runs. The server names it: one that this build does not know has neither pictures nor prizes,
// and the default style stands in.
std::string_view RunningEventStyle();

// The draw itself: free once a day, otherwise ten for gems.
class outgame_ui_view_gacha_gacha : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_gacha_gacha>& c);

  // Empty unless the running event's sub-page is open.
  std::string currentGachaSkinStyle() const;
  void OnClick_NormalGacha();
  void OnClick_FreeGacha();
  void OnClick_GachaRate();

  void Created() override;

  Ref<ui_global_page> page;
  Ref<Node> obj_freeGacha, obj_normalGacha, obj_arrow_left, obj_arrow_right;
  Ref<engine::Text> text_normalGacha_price, text_eventInfo;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// The draw and the event's store, dressed in the style of the event that runs.
class outgame_ui_view_gacha : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_view_gacha>& c);

  // The name of a tab; without one the last stays open.
  void Initialize(const Value& value) override;
  void On_Esc() override;

  Ref<ui_global_tab> tab;
  Ref<Node> obj_tabs;  // only the draw is left when no event runs
  Ref<Node> obj_eventCurrency, obj_notice_eventStore, obj_notice_freeGacha, eventBannerWrapper;
  Ref<engine::Image> gachaBackgroundImage, eventPackageIllustImage;
  Ref<outgame_ui_view_gacha_gacha> gachaContent;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void DressFor(std::string_view style);

  Ref<Node> eventBanner;
  std::string cachedEventSkinStyle;
};

// How long the event still runs.
class outgame_ui_view_gacha_event : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_gacha_event>& c);

  void Frame() override;

  Ref<engine::Text> textLeftTime;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  Countdown countdown;
};
