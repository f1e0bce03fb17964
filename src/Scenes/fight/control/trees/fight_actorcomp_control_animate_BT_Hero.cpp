#include "Data/Skills/StatusEffectRuntime.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"

// A cook cheers when the fight is won, and with one of the heirlooms its active skill spurs the whole party on.
class fight_actorcomp_control_animate_BT_Hero : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action != status::FightSuccess) return fight_actorcomp_control_animate_BT::PlayStatus(action, actionParams);
    if (!Is(status::FightSuccess)) Cheer();
    return true;
  }

  bool PlayCastSkill(SkillType skillType) override {
    const bool cast = fight_actorcomp_control_animate_BT::PlayCastSkill(skillType);
    if (cast && skillType == SkillType::Active) ApplyCollectionBuff();
    return cast;
  }

 private:
  void Cheer() {
    CurrentStatus = status::FightSuccess;
    actor_animate->RemoveEveryStatusEffects();
    PlayOnce("Emotion_Victory_Start");
    actor->animation_helper()->AddAnimation("Emotion_Victory_Loop", {.loop = true});
  }

  void ApplyCollectionBuff() {
    const FightData& fight = *fight_manager::ins->fightData;
    const float factor = fight.TryGetHeroGlobalStat("collection_s4_02_001.global.defaultAttackDamageBuff");
    const float duration = fight.TryGetHeroGlobalStat("collection_s4_02_001.global.duration");
    if (factor <= 0 || duration <= 0) return;

    const StatusEffectRuntime buff = StatusEffectDataFactory::CreateS4Collection_02_001_Buff_Runtime(
        StatusEffectDataFactory::Accumulate::OverwriteIfLonger, duration, factor);
    for (fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroesAlive()) {
      hero->AddStatusEffect(actor, actor, StatusEffectType::S4Collection_02_001_Buff, buff, false);
    }
    LogInfo("Buff S4_02_001 applied!");
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_Hero);
