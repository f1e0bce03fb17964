#pragma once

#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class ui_global_tab;

// The advert shop. Its pages do all the work.
class outgame_ui_window_shop : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_shop>& c);

  // The index or the name of a page; anything else keeps the one that is open. Only a change of page sounds.
  void Initialize(const Value& value) override;
  void On_Esc() override { GetNode().SetActive(false); }
  void Disabled() override;

  Ref<ui_global_tab> tab;

 protected:
  void Set_refreshers() override {}
  void OnChanged() override {}

 private:
  bool initialized = false;
};

// The store's window, which marks the tabs on which something can be collected.
class outgame_ui_window_currency : public outgame_ui_window_shop {
 public:
  static void Describe(Class<outgame_ui_window_currency>& c);

  Ref<Node> obj_notice_gem, obj_notice_stamina;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};
