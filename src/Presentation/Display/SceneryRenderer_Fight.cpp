#include "Engine/Describe/Describe.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Presentation/FightContext.h"

// A place on the fight's clock: it slows while the player aims, and stands still in a pause.
class SceneryRenderer_Fight : public engine::SceneryRenderer {
 public:
  static void Describe(Class<SceneryRenderer_Fight>& c) { c.Base<SceneryRenderer>(); }

  void Frame() override { now += FightContext::Step(); }

 private:
  double Now() const override { return now; }

  double now = 0;
};

REGISTER_CLASS(SceneryRenderer_Fight);
