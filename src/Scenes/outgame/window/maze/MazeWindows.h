#pragma once

#include "Scenes/outgame/window/window_data.h"
#include "Utilities/Notification/Observer.h"
#include "Utilities/Prefabs/IOn_Esc.h"
#include "Utilities/Prefabs/PrefabPooler.h"
#include "Utilities/Vocabulary.h"

class ui_partySelector;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The code of whom a room's fight is about; empty for a room without a fight.
std::string GuestOf(const data_maze_room_element& room);

// One room of the cellar: its troubles, what it pays, and the way into its fight.
class outgame_ui_window_mazeStage : public Observer_MultiRefresher_NeedInitialize,
                                    public IPrefabInitializable,
                                    public IOn_Esc {
 public:
  using StageInfo = outgame_ui_window_mazeStage_StageInfo;

  static void Describe(Class<outgame_ui_window_mazeStage>& c);

  void Initialize(const Value& value) override;
  void OnClickFight();
  void On_Esc() override { GetNode().SetActive(false); }

  StageInfo stageInfo;
  Ref<engine::Text> text_title, text_fightInfo, text_monsterName, text_monsterStory, text_monster_combatPower,
      text_reward_gem;
  Ref<engine::Image> img_guest, img_monster_combatPower;
  PrefabPooler pooler_worldEffect;
  Ref<Node> obj_troubles, obj_isCleared, obj_reward_gem, obj_reward_defence, obj_reward_spirit;
  Ref<Node> obj_reward_gem_done, obj_reward_defence_done, obj_reward_spirit_done;
  Ref<ui_partySelector> party;

 private:
  void Set_refreshers() override;
  void OnChanged() override;
  void DrawRewards(bool isCleared);
};
