#pragma once

#include "Scenes/outgame/popup/outgame_ui_popup_show.h"
#include "Scenes/outgame/popup/popup_data.h"
#include "User/Belongings/Collection.h"
#include "Utilities/Prefabs/PrefabPooler.h"

// The experience of adverts and gifts runs into its bar, and over the end of it with each level.
class outgame_ui_popup_adsLv : public outgame_ui_popup_showOf<outgame_ui_popup_adsLv_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_adsLv>& c);

  struct Standing {
    int level;
    float exp;  // within the level
    int need;
  };

  static int GetMaxExp(int level);
  static Standing CalLevelUpResult(int level, int exp, float expAdded);

  Ref<engine::Text> text_lv, text_exp;
  Ref<engine::Image> img_ownAmount_fill;

 private:
  void Draw(const InitData& initData) override;
  Routine RunExpProgress(float timeToDone, InitData initData);
  void Show(const Standing& standing);

  RoutineHandle progress;
};

// An heirloom that is new or has risen, with the options that it has opened.
class outgame_ui_popup_collection : public outgame_ui_popup_showOf<outgame_ui_popup_collection_InitData> {
 public:
  static void Describe(Class<outgame_ui_popup_collection>& c);

  Ref<engine::Image> img_icon, img_ownAmount_fill;
  Ref<engine::Text> text_name, text_lv;
  Ref<Node> obj_new;
  PrefabPooler statInfo;

 private:
  void Draw(const InitData& initData) override;
  void Close() override;

  const data_collection_element* backTo = nullptr;  // whose selector follows
};

class outgame_ui_popup_collection_statInfo : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<outgame_ui_popup_collection_statInfo>& c);

  struct InitData {
    const UserData::Collection::Element* userCollection;
    int optionIndex;
  };

  void Initialize(const Value& value) override;

  Ref<engine::Text> text_Info;
};
