#pragma once

#include "Data/RewardItem.h"
#include "Scenes/outgame/window/window_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_monsterCombatPower;
class ui_partySelector;
namespace engine {
class Image;
class Text;
struct Sprite;
}  // namespace engine

// The way to a guest of the week: who waits, how strong beside the party, and what a win pays. It belongs to the week
// that it was opened for, and closes with it.
class WeeklyGuestWindow : public Observer_MultiRefresher_NeedInitialize, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<WeeklyGuestWindow>& c);

  virtual void OnClick_StartFight() = 0;
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Image> img_monsterIcon;
  Ref<engine::Text> text_monsterName;
  Ref<ui_monsterCombatPower> monsterCP;
  PrefabPooler pooler_reward;
  Ref<ui_partySelector> partySelector;
  Ref<Node> text_noParty, obj_isCleared, tutorialPanel;

 protected:
  struct Guest {
    std::string_view code;
    const engine::Sprite* picture;
    int monsterLv;
    bool isCleared;
    std::string_view floorStyleCode;
    WorldEffectList worldEffects = {};
  };

  explicit WeeklyGuestWindow(const char* name) : name(name) {}
  void Draw(const Guest& guest, const RewardItem& reward);

  const char* const name;  // the window's, and its party's
};

// The cellar's.
class outgame_ui_window_weeklyBossS2 : public WeeklyGuestWindow {
 public:
  using InitData = outgame_ui_window_weeklyBossS2_InitData;

  static void Describe(Class<outgame_ui_window_weeklyBossS2>& c);

  outgame_ui_window_weeklyBossS2() : WeeklyGuestWindow("weeklyBossS2") {}
  void Initialize(const Value& value) override;
  void OnClick_StartFight() override;

  PrefabPooler pooler_worldEffectInfo;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  InitData initData;
};

// The clinic's.
class outgame_ui_window_weeklyBossS3 : public WeeklyGuestWindow {
 public:
  using InitData = outgame_ui_window_weeklyBossS3_InitData;

  static void Describe(Class<outgame_ui_window_weeklyBossS3>& c);

  outgame_ui_window_weeklyBossS3() : WeeklyGuestWindow("weeklyBossS3") {}
  void Initialize(const Value& value) override;
  void OnClick_StartFight() override;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  std::optional<InitData> initData;
};
