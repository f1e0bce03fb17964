#include <algorithm>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Graphic.h"
#include "Scenes/fight/core/fight_manager.h"

// Words for what no picture can say about a floor's own gauge or guest. They stay for the first seconds of the fight.
class FloorGoal : public Component {
 public:
  FIELDS(Component, seconds);

  void Created() override { looks = GetNode().Get<engine::CanvasGroup>(); }
  void Enabled() override {
    shownFor = 0;
    looks->alpha = 0;
  }
  void Frame() override {
    constexpr float kFadesIn = 0.25f;
    if (!fight_manager::ins || shownFor > seconds) return;
    const bool isOver = fight_manager::ins->isFightDone();
    if (!isOver && !fight_manager::ins->IsPlaying()) return;
    shownFor += isOver ? seconds : FightContext::Step();
    looks->alpha = engine::Clamp01(std::min(shownFor, seconds - shownFor) / kFadesIn);
  }

 private:
  float seconds = 6, shownFor = 0;
  Ref<engine::CanvasGroup> looks;
};
REGISTER_CLASS(FloorGoal);
