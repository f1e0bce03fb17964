#include <algorithm>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"

// Lets the face of a boss shine through the bar of a cook who stands before it, for as long as the cook is well.
class BossBehind : public Component {
 public:
  FIELDS(Component, dark);

  void Created() override {
    bar = GetNode().Get<fight_healthbar>();
    parts = GetNode().GetAllBelow<engine::Renderer>(engine::Inactive::Include);
  }
  void Enabled() override { Show(shown = 1); }

  void Frame() override {
    constexpr float kFaint = 0.55f, kSpeed = 3;  // a second
    if (!bar->actor || !bar->actor->hpHandler) return;
    const float wanted = HidesABoss() ? std::lerp(kFaint, 1.0f, Need()) : 1, step = kSpeed * FightContext::Step();
    if (shown != wanted) Show(shown += std::clamp(wanted - shown, -step, step));
  }

 private:
  // From 0 to 1: the less health is left, the more its bar matters.
  float Need() const {
    constexpr float kWell = 0.75f, kWorrying = 0.45f;
    return std::clamp((kWell - bar->health_percentage()) / (kWell - kWorrying), 0.0f, 1.0f);
  }

  bool HidesABoss() const {
    const Rect place = bar->healthbarTargetYRect();
    return std::ranges::any_of(fight_manager::ins->actors->GetAllMonstersAlive(), [&](const fight_actor* monster) {
      return conduct::IsBoss(*monster) && monster->colliderholder->hurtCollision()->Bounds().Overlaps(place);
    });
  }

  // What is dark goes further, or it would dull the colours that lie over it.
  void Show(float opacity) {
    for (engine::Renderer* part : parts) part->fade = opacity;
    for (engine::Renderer* part : dark) part->fade = opacity * opacity;
  }

  std::vector<Ref<engine::Renderer>> dark;
  Ref<fight_healthbar> bar;
  std::vector<engine::Renderer*> parts;
  float shown = 1;
};
REGISTER_CLASS(BossBehind);
