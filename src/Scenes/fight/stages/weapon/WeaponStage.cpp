// The floor of the kitchen tools, which is fought against the clock.

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/stages/Gauges.h"

class fight_stage_weapon : public fight_stage_timed {
 public:
  FIELDS(fight_stage_timed);
};
REGISTER_CLASS(fight_stage_weapon);

// A kitchen timer that runs back along its scale.
class fight_stage_ui_weapon : public TimeLeftPanel {
 public:
  FIELDS(TimeLeftPanel);

 private:
  void OnFightBegin_LerpGlowFinished() override {
    holder_glow->StartPingpong(0.8f, 0.2f, 1);
    fillTime_glow->StartPingpong(0.8f, 0.2f, 1);
  }
};
REGISTER_CLASS(fight_stage_ui_weapon);
