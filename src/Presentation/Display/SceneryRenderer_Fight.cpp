#include "Engine/Describe/Describe.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Presentation/FightContext.h"

// A place on the fight's clock: it slows while the player aims, and stands still in a pause.
class SceneryRenderer_Fight : public engine::SceneryRenderer {
 public:
  FIELDS(SceneryRenderer, passBy);

  void Frame() override {
    now += FightContext::Step();
    scroll += passBy * unitsPerMetre * FightContext::Step();
  }

 private:
  double Now() const override { return now; }

  float passBy = 0;  // metres a second at which it goes by, seen from a ship or a train
  double now = 0;
};
REGISTER_CLASS(SceneryRenderer_Fight);
