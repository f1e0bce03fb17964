#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"

// Takes a fallen actor's shadow away as its figure goes, and the figure too if its own animation leaves it lying.
class DeathFade : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, shadow, withFigure, after, seconds);

  void OnDisabled() override { Show(deadFor = 0); }
  void Update_Playing() override {
    if (actor->isDead) Show(deadFor += FightContext::Step());
  }
  void Update_FightDone() override { Update_Playing(); }

 private:
  void Show(float time) {
    const float alpha = time <= after ? 1 : std::max(1 - (time - after) / seconds, 0.0f);
    shadow->color.a = alpha;
    const skin_prefab* skin = withFigure && actor->skinManager() ? actor->skinManager()->skin_prefab() : nullptr;
    if (!skin) return;
    for (engine::Renderer* part : skin->glow.renderers) {
      if (part) part->color.a = alpha;
    }
  }

  Ref<engine::Renderer> shadow;
  bool withFigure = false;
  float after = 0.7f, seconds = 0.2f;  // since its death

  float deadFor = 0;
};
REGISTER_CLASS(DeathFade);
