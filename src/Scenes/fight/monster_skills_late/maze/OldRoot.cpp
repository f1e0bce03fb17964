#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"

// An area whose effect keeps a time of its own, so that the sprouts can show before they sting.
class fight_actorcomp_control_skill_monster_maze_earthboss_auto_aoe : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE, fxDelayStaySeconds);

 private:
  using Area = fight_actorcomp_control_skill_shared_AOE;

  void StartAOECoroutine() override {
    fx_coroutine.Stop();
    fx_coroutine = StartRoutine(Show());
    Area::StartAOECoroutine();
  }

  Node* SpawnEffect() override { return nullptr; }

  Routine Show() {
    if (fxDelayStaySeconds > 0) co_await WaitForSeconds_Fight(fxDelayStaySeconds);
    Node* node = Area::SpawnEffect();
    if (!node) co_return;
    const Held effect = Use<FxElement>(node->Get<FxElement>());
    for (AreaTicks time(duration(), 0); !time.IsOver(); co_await NextFrame()) time.Count(Step());
  }

  float fxDelayStaySeconds = 0;
  RoutineHandle fx_coroutine;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_earthboss_auto_aoe);
