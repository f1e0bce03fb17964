#pragma once

#include <optional>

#include "Scenes/outgame/view/Countdown.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabInstantiator.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_monsterCombatPower;
class ui_partySelector;
namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// The way to this week's kitchen tool, who is always a little stronger than the party. It closes when the week turns.
class outgame_ui_window_weeklyBossWeapon : public Observer_MultiRefresher, public IPrefabInitializable, public IOn_Esc {
 public:
  static void Describe(Class<outgame_ui_window_weeklyBossWeapon>& c);

  // Takes the target floor, or keeps the one that it has.
  void Initialize(const Value& value) override;
  void OnClick_StartFight();
  void On_Esc() override { GetNode().SetActive(false); }

  void Frame() override { RefreshTime(); }
  void Disabled() override;

  Ref<engine::Image> img_monsterIcon;
  Ref<engine::Text> text_monsterName, text_resetRemainingTime;
  Ref<Node> text_noParty, obj_isCleared;
  Ref<ui_monsterCombatPower> monsterCP;
  PrefabInstantiator worldEffectInfo;
  PrefabPooler pooler_reward;
  Ref<ui_partySelector> partySelector;
  Ref<engine::RectTransform> tutorialPanel;

 protected:
  void Set_refreshers() override;
  void OnChanged() override;

 private:
  void DrawPower();
  void RefreshTime();

  int targetFloor = 0;
  std::optional<int> targetWeekIndex;
  Countdown countdown;
};
