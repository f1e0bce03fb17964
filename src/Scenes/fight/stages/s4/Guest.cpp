// The Great Guest's table: its camera goes where the Guest's big eye is, and its panel shows patience and health.

#include "Scenes/fight/actors/s4/Guest.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"

class fight_stage_s4_006 : public fight_stage_scenic {
 public:
  FIELDS(fight_stage_scenic);
};
REGISTER_CLASS(fight_stage_s4_006);

// Health and patience. The last stand has a bar of its own; at the end there is a lid on it, and time is up.
class fight_stage_ui_s4_006 : public BossAndTimePanel {
 public:
  struct HealthbarInfo {
    static void Describe(Class<HealthbarInfo>& c) {
      MEMBERS(healthbarRoot, fillHP, fillHP_glow, fillHP_invincible, fillHp_lightTip);
    }

    Ref<engine::Node> healthbarRoot;
    Ref<engine::Image> fillHP, fillHP_glow;
    Ref<engine::Node> fillHP_invincible;
    Ref<engine::RectTransform> fillHp_lightTip;
  };

  FIELDS(BossAndTimePanel, phase01HealthbarInfo, phase03HealthbarInfo);

  void Initialize(fight_stage* parent) override {
    BossAndTimePanel::Initialize(parent);
    boss006 = {};
    SwapHealthbarTo(phase01HealthbarInfo);
    // Has to come after the swap, which decides which image fillHP stands for; earlier, it would
    // empty the bar of the former fight.
    fillHP->SetFillAmount(0);
    timerObject->SetActive(true);
  }

  void ManualUpdate(float deltaTime) override {
    // Goes before the base's update, so that the bar, its images and the wanted alpha are already
    // those of the current phase when the base draws them.
    if (boss006) FollowPhases();
    BossAndTimePanel::ManualUpdate(deltaTime);
  }

 private:
  void OnFightBegin() override {
    BossAndTimePanel::OnFightBegin();
    boss006 = dynamic_cast<GreatGuest*>(fight_manager::ins->actors->Get_firstBoss());
  }

  // A phase that is reserved counts before the one that is running. While the last stand is
  // reserved the old bar fades; once it has begun, the other bar takes its place and fades in.
  void FollowPhases() {
    if (boss006->nextReservedPhase() == GreatGuest::PHASE_03) {
      healthbarTargetAlpha = 0;
    } else if (boss006->nextReservedPhase() == GreatGuest::PHASE_04) {
      activeHealthbar->fillHP_invincible->SetActive(true);
      timerObject->SetActive(false);
    } else if (!boss006->phaseSwapReserved() && boss006->currentPhase == GreatGuest::PHASE_03) {
      // Swapping also takes the lids off, so it is done once and not in each update of the phase.
      if (activeHealthbar != &phase03HealthbarInfo) SwapHealthbarTo(phase03HealthbarInfo);
      healthbarTargetAlpha = 1;
    }
  }

  void SwapHealthbarTo(const HealthbarInfo& next) {
    activeHealthbar = &next;
    for (const HealthbarInfo* bar : {&phase01HealthbarInfo, &phase03HealthbarInfo}) {
      bar->healthbarRoot->SetActive(bar == &next);
      bar->fillHP_invincible->SetActive(false);
    }
    // The base draws through these three, so they must change together with the visible bar.
    fillHP = next.fillHP;
    fillHP_glow = next.fillHP_glow;
    fillHp_lightTip = next.fillHp_lightTip;
  }

  void UpdateHPUI_Normal(float deltaTime) override {
    if (!boss006) return fillHP->SetFillAmount(1);
    // From the moment the last phase is reserved, health and time stay as they were last drawn,
    // under the lid.
    if (boss006->nextReservedPhase() == GreatGuest::PHASE_04 || boss006->currentPhase == GreatGuest::PHASE_04) return;
    ShowHealthOf(boss006, deltaTime);
    UpdateTimerUI_Normal(deltaTime);
  }

  // Needs boss006 to be set. The bar runs down: with a charge time of 20 and a count of 5 it shows
  // 1 - 5 / 20 = 0.75. A time of 0 gives a full bar instead of a division by zero.
  float GetTimerFillAmount() const override {
    const bool isLastStand = boss006->currentPhase == GreatGuest::PHASE_03;
    const fight_actor_variables& told = boss006->actor_variables;
    const float time =
        told.Get(isLastStand ? GreatGuest::Key_Phase_03_Charge_Time : GreatGuest::Key_Phase_Normal_Charge_Time);
    const float count = told.Get(isLastStand ? GreatGuest::Key_Phase_03_Charge_TimeCount
                                             : GreatGuest::Key_Phase_Normal_Charge_TimeCount);
    return time > 0 ? 1 - count / time : 1;
  }

  HealthbarInfo phase01HealthbarInfo, phase03HealthbarInfo;

  // Points at one of the two members above, whose address also tells which bar is shown.
  const HealthbarInfo* activeHealthbar = nullptr;
  Use<GreatGuest> boss006;
};
REGISTER_CLASS(fight_stage_ui_s4_006);
