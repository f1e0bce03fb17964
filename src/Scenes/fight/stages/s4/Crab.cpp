// The narrows of Captain Pincer, and the panel that shows his health. In his rage it boils over.

#include "Scenes/fight/actors/s4/Crab.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

class fight_stage_s4_002 : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_s4_002);

class fight_stage_ui_s4_002 : public BossBarPanel {
 public:
  FIELDS(BossBarPanel, bossCrabInvincible);

  void ManualUpdate(float deltaTime) override {
    BossBarPanel::ManualUpdate(deltaTime);
    // Asked in each update, so the mark comes and goes with his rage without any event. Before the
    // fight begins there is no crab to ask, and the image stays as the scene has it.
    if (bossCrab) bossCrabInvincible->GetNode().SetActive(bossCrab->isInBerserkMode);
  }

 private:
  void OnFightBegin() override {
    BossBarPanel::OnFightBegin();
    // The cast gives null if the first boss is missing or of another kind; the panel then works as
    // a plain health bar.
    bossCrab =
        dynamic_cast<fight_actor_animate_character_monster_s4_bossCrab*>(fight_manager::ins->actors->Get_firstBoss());
  }

  Ref<engine::Image> bossCrabInvincible;
  Use<fight_actor_animate_character_monster_s4_bossCrab> bossCrab;
};
REGISTER_CLASS(fight_stage_ui_s4_002);
