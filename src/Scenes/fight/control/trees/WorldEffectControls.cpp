#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/control/trees/BouncingControl.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_manager.h"

// A kitchen trouble has no body to animate: it waits, works, and in the end leaves the fight.
class fight_actorcomp_control_inanimate_worldeffect_BT : public fight_actorcomp_control_BT_Base {
 public:
  FIELDS(fight_actorcomp_control_BT_Base);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_BT_Base::Initialize(actor);
    worldeffect_actor = dynamic_cast<fight_actor_inanimate_worldeffect*>(actor);
    PlayStatus(BeforeBegin);
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == status::CastSkill) return TryPlayCastSkill(actionParams);
    if (action == BeforeBegin || action == Working) {
      CurrentStatus = action == Working ? Working : BeforeBegin;
    } else if (action == BeginWork) {
      CurrentStatus = Working;
    } else if (action == EndWork) {
      PlayEndWork();
    } else {
      return false;
    }
    return true;
  }

  Ref<fight_actor_inanimate_worldeffect> worldeffect_actor;

 private:
  static constexpr Status BeforeBegin{"BeforeBegin"}, BeginWork{"BeginWork"}, Working{"Working"}, EndWork{"EndWork"};

  void PlayEndWork() {
    if (Is(EndWork)) return;
    CurrentStatus = EndWork;
    conduct::CancelSkill(*actor);
    actor->OnActorDying(actor);
    GetNode().SetActive(false);
    fight_manager::ins->worldeffect->OnWorldEffectEnd(worldeffect_actor);
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_worldeffect_BT);

// An uninvited cousin, who leaps out of the door towards the middle of the field.
class fight_actorcomp_control_animate_BT_monster_worldeffect_002
    : public fight_actorcomp_control_animate_BT_001_minionBomber {
 public:
  FIELDS(fight_actorcomp_control_animate_BT_001_minionBomber, spawnXOffset, spawnParabolaTime);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_animate_BT_001_minionBomber::Initialize(actor);
    auto* mover = dynamic_cast<fight_actorComp_physics_newton*>(actor->physics.Get());
    if (!mover) return;
    const fight_manager& fight = *fight_manager::ins;
    const Vec2 from(Position());
    const float inwards = from.x < fight.play_area_rect().Center().x ? 1 : -1;
    mover->MoveParabolas(from, {from.x + inwards * spawnXOffset, fight.ground_y()}, spawnParabolaTime, false);
  }

 private:
  float spawnXOffset = 1, spawnParabolaTime = 0.8f;
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_monster_worldeffect_002);
