/*
 * Restores a share of the maximum health in each playing update until the actor is full.
 */
#include "Engine/Describe/Describe.h"
#include "Presentation/FightContext.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"

// Makes whole whoever is there to be struck for practice.
class fight_actorcomp_optional_sandbag_recoverHp : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, RecoverAmountPercentagePerSecond);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_optional::Initialize(actor);
    // Expects an animate actor, as Update_Playing reads its health.
    actor_animate = dynamic_cast<fight_actor_animate*>(actor);
  }
  void Update_Playing() override {
    HPHandler& health = *actor_animate->hpHandler;
    if (health.hp_now == health.hp_max()) return;
    // With a maximum of 200, a share of 0.5 and a step of 0.1, this restores 10; from empty it
    // takes two seconds.
    health.RestoreHealth(FightContext::Step() * health.hp_max() * RecoverAmountPercentagePerSecond);
  }

 private:
  float RecoverAmountPercentagePerSecond = 0.5f;  // a share of the whole
  Ref<fight_actor_animate> actor_animate;
};
REGISTER_CLASS(fight_actorcomp_optional_sandbag_recoverHp);
