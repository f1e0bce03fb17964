#include <algorithm>

#include "Engine/Core/Math.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/FightContext.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/actors/fight_actor.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"

// Dims one that lies asleep behind the waves before its own, so that those who fight in front of it can be told apart.
// It lights up as it wakes, and stays so if it dozes off later.
class SleepShade : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, color, seconds);

  void Initialize(fight_actor* owner) override {
    fight_actorcomp_optional::Initialize(owner);
    shade = 1;
  }
  void OnDisabled() override { Paint(shade = 0); }
  void Update_Before_Start() override { Paint(shade); }
  void Update_Playing() override {
    if (shade <= 0 || (shade >= 1 && actor->control->Is(status::Sleep))) return;
    Paint(shade = std::max(shade - FightContext::Step() / seconds, 0.0f));
  }

 private:
  void Paint(float share) {
    const skin_prefab* skin = actor && actor->skinManager() ? actor->skinManager()->skin_prefab() : nullptr;
    if (!skin) return;
    const Color tint = engine::Lerp(engine::kWhite, color, share);
    for (engine::Renderer* part : skin->glow.renderers) {
      if (part) part->color = tint.WithAlpha(part->color.a);
    }
  }

  Color color{0.74f, 0.72f, 0.88f, 1};
  float seconds = 0.6f;  // to light up

  float shade = 0;
};
REGISTER_CLASS(SleepShade);
