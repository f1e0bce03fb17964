#pragma once

#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Vocabulary.h"

class ui_global_tab;

// The window of all lasting upgrades. It holds their tabs, and marks each on which something can be bought.
class outgame_ui_window_upgrade : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_upgrade>& c);

  // The index or the name of a page; anything else keeps the one that is open.
  void Initialize(const Value& value) override;
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<ui_global_tab> tab;
  Ref<Node> obj_notice_goldLv, obj_notice_miningLv, obj_notice_pet, obj_notice_cream, obj_notice_collection;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  bool initialized = false;
};
