// The fair's two large stages. All that they have of their own is the health bar of the boss who performs there.

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

class fight_stage_epilogue_main_002 : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_epilogue_main_002);

class fight_stage_epilogue_main_004 : public fight_stage_floor {
 public:
  FIELDS(fight_stage_floor);
};
REGISTER_CLASS(fight_stage_epilogue_main_004);

// The bar is covered as long as nothing hurts the boss.
class InvincibleBossPanel : public BossBarPanel {
 public:
  FIELDS(BossBarPanel, bossInvincible);

  void ManualUpdate(float deltaTime) override {
    BossBarPanel::ManualUpdate(deltaTime);
    if (boss) bossInvincible->GetNode().SetActive(boss->isInvincible());
  }

 private:
  void OnFightBegin() override {
    BossBarPanel::OnFightBegin();
    boss = fight_manager::ins->actors->Get_firstBoss();
  }

  // One that sleeps through the waves before its own has lost nothing yet.
  void UpdateHPUI_Normal(float deltaTime) override {
    if (boss && boss->control->Is(status::Sleep)) return ShowHealth(1);
    BossBarPanel::UpdateHPUI_Normal(deltaTime);
  }

  Ref<engine::Image> bossInvincible;
  Use<fight_actor_animate> boss;
};
REGISTER_CLASS(InvincibleBossPanel);

class fight_stage_ui_epilogue_main_002 : public InvincibleBossPanel {
 public:
  FIELDS(InvincibleBossPanel);
};
REGISTER_CLASS(fight_stage_ui_epilogue_main_002);

class fight_stage_ui_epilogue_main_004 : public InvincibleBossPanel {
 public:
  FIELDS(InvincibleBossPanel);
};
REGISTER_CLASS(fight_stage_ui_epilogue_main_004);
