#pragma once

#include "Data/Rows.h"
#include "Scenes/outgame/view/view_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class SlipSwing;
class ui_button;
class ui_global_tab;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The rail of order slips: a page for each family of quests, and a dot on each tab behind which a reward waits.
class outgame_ui_view_mission : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  using Tab = outgame_ui_view_mission_Tab;

  static void Describe(Class<outgame_ui_view_mission>& c);

  // A Tab or the name of a page; anything else keeps the one that is open.
  void Initialize(const Value& value) override;
  void OnClick_Story();
  void On_Esc() override;

  Ref<ui_global_tab> tab;
  Ref<Node> obj_notice_mainQuest, obj_notice_subQuest, obj_notice_repeatQuest;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

class outgame_ui_view_mission_mainQuest : public Observer_MultiRefresher {
 public:
  static void Describe(Class<outgame_ui_view_mission_mainQuest>& c);

  void OnClick_Clear();

  Ref<Node> obj_hasQuest, obj_noQuest, obj_done;
  Ref<engine::Text> text_title, text_info, text_needStageFloor;
  Ref<engine::Image> img_task;
  PrefabPooler rewardPool;
  Ref<ui_button> button_clear;
  Ref<SlipSwing> swing;
  const data_mainQuest_element* currentQuest = nullptr;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;
};

// A page with one slip for each quest; those that are done hang first.
class QuestRail : public Observer {
 public:
  static void Describe(Class<QuestRail>& c);

  PrefabPooler pooler, pooler_low;
  Ref<Node> obj_hasQuest, obj_twoRails, obj_noQuest;

 protected:
  template <class Rows>
  void Hang(const Rows& quests) {
    const bool low = NeedsTwoRails(std::size(quests));
    GrowSlips(std::size(quests));
    obj_hasQuest->SetActive(!low && !quests.empty());
    obj_twoRails->SetActive(low);
    obj_noQuest->SetActive(quests.empty());
    (low ? pooler : pooler_low).Clear();
    (low ? pooler_low : pooler).ClearAndPool(quests);
  }

 private:
  bool IsHigh() const;
  bool NeedsTwoRails(size_t slips) const;
  void GrowSlips(size_t slips);
};

class outgame_ui_view_mission_subQuest : public QuestRail {
 public:
  static void Describe(Class<outgame_ui_view_mission_subQuest>& c);
  Refresher* refresher() override;

 protected:
  void OnChanged() override;
};

class outgame_ui_view_mission_repeatQuest : public QuestRail {
 public:
  static void Describe(Class<outgame_ui_view_mission_repeatQuest>& c);
  Refresher* refresher() override;

 protected:
  void OnChanged() override;
};
