#include "App/BuildHelper_Asset.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Utilities/Text/Format.h"

// Hides its node from players.
class fight_ui_developerOnly : public Component {
 public:
  static void Describe(Class<fight_ui_developerOnly>& c) { c.Base<Component>(); }

  void Started() override { GetNode().SetActive(BuildHelper_Asset::Current().Development_Build); }
};
REGISTER_CLASS(fight_ui_developerOnly);

// Prints the floor's live numbers. A line that cannot be told says so, and leaves the others alone.
class fight_ui_logstageinfo : public Component {
 public:
  FIELDS(Component, stageInfoTextsParent, HeroCountText, MonsterCountText, MonsterLvInfo, FightStateText, FloorCodeText,
         OnStageInfoClicked);

  void OnStageInfoClicked() { stageInfoTextsParent->SetActive(!stageInfoTextsParent->IsActiveSelf()); }

  void Frame() override {
    if (!stageInfoTextsParent->IsActiveSelf()) return;
    const fight_manager* fight = fight_manager::ins;
    const FightData* data = fight ? fight->fightData.get() : nullptr;
    const fight_manager_actor* actors = fight ? fight->actors.Get() : nullptr;

    if (data) {
      FloorCodeText->SetText(Format("[Wave {0} / {1}]{2}", fight->referee->currentWaveCount, fight->referee->totalWaves,
                                    data->floorStyle ? data->floorStyle->name : ""));
    }
    HeroCountText->SetText(actors ? Concat("Heroes : ", actors->GetMainHeroesCount()) : "Heroes Count Error!");
    MonsterCountText->SetText(actors ? MonsterCounts(*actors) : "Monsters Count Error!");
    MonsterLvInfo->SetText(data ? Format("Monster LV :[{0}] Rank :[{1}] AtkMult :[{2}]", data->monsterLv,
                                         data->monsterRank(), data->monsterAttackPowerMult())
                                : "Error!");
    FightStateText->SetText(fight ? Format("State : {0}", fight->fightState) : "State : Error!");
  }

 private:
  static std::string MonsterCounts(const fight_manager_actor& actors) {
    return Format("Monsters[{0}][{1}][{2}]", actors.GetMonstersCount(MonsterLayer::Stage),
                  actors.GetMonstersCount(MonsterLayer::Minion_Small),
                  actors.GetMonstersCount(MonsterLayer::Minion_Big));
  }

  Ref<Node> stageInfoTextsParent;
  Ref<engine::Text> HeroCountText, MonsterCountText, MonsterLvInfo, FightStateText, FloorCodeText;
};
REGISTER_CLASS(fight_ui_logstageinfo);
