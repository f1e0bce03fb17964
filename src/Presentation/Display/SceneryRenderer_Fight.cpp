#include "Engine/Describe/Describe.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Presentation/Display/Earshot.h"
#include "Presentation/FightContext.h"

// A place on the fight's clock: it slows while the player aims, and stands still in a pause.
class SceneryRenderer_Fight : public engine::SceneryRenderer {
 public:
  FIELDS(SceneryRenderer, passBy);

  void Enabled() override {
    SceneryRenderer::Enabled();
    latest = this;
  }
  void Frame() override {
    now += FightContext::Step();
    scroll += passBy * unitsPerMetre * FightContext::Step();
  }

  // The place of the running fight.
  static inline Ref<SceneryRenderer_Fight> latest;

 private:
  double Now() const override { return now; }

  float passBy = 0;  // metres a second at which it goes by, seen from a ship or a train
  double now = 0;
};
REGISTER_CLASS(SceneryRenderer_Fight);

std::string_view FootingOfFight() {
  const SceneryRenderer_Fight* place = SceneryRenderer_Fight::latest;
  return place && place->scenery ? std::string_view(place->scenery->footing) : std::string_view();
}
