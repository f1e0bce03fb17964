#include "Engine/Describe/Describe.h"
#include "Scenes/fight/stages/Gauges.h"

// The deck on which Captain Skip is cornered. It has nothing of its own but his health bar.
class fight_stage_s4_004 : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_s4_004);

class fight_stage_ui_s4_004 : public BossBarPanel {
 public:
  FIELDS(BossBarPanel);
};
REGISTER_CLASS(fight_stage_ui_s4_004);
