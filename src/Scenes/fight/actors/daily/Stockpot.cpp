/*
 * Runs a boss that turns damage into levels instead of losing health. DecrementHealth adds up each
 * counted blow, asks the daily stage which level the sum reaches, and on a rise has the control
 * play the effect before it sets the floor's level. The control casts whenever nothing holds it
 * back, and passes waking and dying on to the scenery. As health never runs out, the end of the
 * fight is what makes it fall.
 */
#include "Scenes/fight/actors/daily/Stockpot.h"

#include <algorithm>

#include "Data/Economy/Global.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/control/StatusControl.h"
#include "Scenes/fight/core/StatSets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/daily/DailyStages.h"

namespace {

using DailyBoss = fight_actor_animate_character_monster_daily_000;

// Not statuses to stay in: the control answers them in PlayStatus without entering anything. The
// small one is accepted and does nothing.
constexpr Status LevelUpBig{"LevelUpBig"}, LevelUpSmall{"LevelUpSmall"};

// Its full health is what its present level takes to pass.
class fight_stat_monster_daily final : public fight_stat_monster {
 public:
  using fight_stat_monster::fight_stat_monster;

  // The stage's figures are sums from the start, so a level's own share is a difference: if level
  // 1 takes 100 in all and level 2 takes 250, level 2 shows 150. From the highest level on, the
  // whole sum is returned instead.
  float HPMax() const override {
    const auto toPass = fight_stage_daily::GetAccumulateDamageForTargetLevel;
    const int lv = statinfo_lv->HPLv();
    return lv < data::global().dailyStage_maxLv ? toPass(lv) - toPass(lv - 1) : toPass(lv);
  }
};

}  // namespace

DESCRIBE(fight_actor_animate_character_monster_daily_000, fight_actor_animate_character_monster_boss);

int DailyBoss::GetMaxLv() { return data::global().dailyStage_maxLv; }

void DailyBoss::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  accumulatedDamage = 0;
  maxLv = GetMaxLv();
  // IsMaxDamageReached compares the damage added up with this.
  maxLvHP = data::dailyStage().Get_LvInfo(maxLv).targetHP;
}

std::unique_ptr<fight_stat> DailyBoss::InitializeStat() {
  return std::make_unique<fight_stat_monster_daily>(*this, *data_monster());
}

DailyBoss::HealthDecrementInfo DailyBoss::DecrementHealth(float damageAmount, const HitOption& hit) {
  // Only a prediction, so the handler's health is left alone and the caller still gets its info.
  HealthDecrementInfo info = hpHandler->PredictDamage(damageAmount, hit);
  fight_manager& fight = *fight_manager::ins;
  // Such a blow is reported at its full amount but does not count towards the level.
  if (fight.isTestMode() || fight.isFightDone()) {
    info.health_decrementAmount = damageAmount;
    return info;
  }

  accumulatedDamage += damageAmount;
  const int lv = std::clamp(fight_stage_daily::GetTargetLv(accumulatedDamage), 0, maxLv);
  // A blow that leads from level 3 to 6 plays the effect once and sets the floor to 6 at once.
  if (lv > damageLv()) {
    control->PlayStatus(LevelUpBig);
    fight.SetFloorLv(lv);
  }
  return info;
}

void DailyBoss::OnFightFinished(bool playerWin) {
  fight_actor_animate_character_monster_boss::OnFightFinished(playerWin);
  // It falls whoever has won.
  control->PlayStatus(status::Dying);
}

// It stands still and throws whenever it can. The scenery answers when it wakes and when it falls.
class fight_actorcomp_control_animate_daily_000 : public StatusControl {
 public:
  FIELDS(StatusControl, initialState);

  void Initialize(fight_actor* actor) override {
    StatusControl::Initialize(actor);
    actor_animate = static_cast<fight_actor_animate*>(actor);
    conduct::HideHealthbar(*actor);
  }

  void OnEnabled() override { EnterInitial(initialState); }

  void OnUpdate(float deltaTime) override {
    StatusControl::OnUpdate(deltaTime);
    using namespace status;
    if (fight_manager::ins->isTestMode() || !fight_manager::ins->IsPlaying()) return;
    // These run to their end undisturbed. A cast in particular must not be cut off by a new one,
    // nor by a stun from here.
    if (Is(Sleep) || Is(Awake) || Is(Dying) || Is(Dead) || Is(CastSkill)) return;
    if (actor_animate->isStunned) {
      // Asked only once per stun, or the status would be requested anew each update. A frozen boss
      // neither changes status nor casts.
      if (!Is(Stunned)) PlayStatus(Stunned);
    } else if (!actor_animate->isFreezed()) {
      TryCast(SkillType::Default);
    }
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    // The effect plays over whatever it is doing, so a level gained in the middle of a cast does
    // not interrupt it.
    if (action == LevelUpBig) return PlayLevelUpBig();
    return action == LevelUpSmall || StatusControl::PlayStatus(action, actionParams);
  }

  // The scenery answers only if the base has accepted the status. BGPlayAnim returns true even
  // without scenery, so the result is the base's own.
  bool PlayAwake() override { return StatusControl::PlayAwake() && BGPlayAnim("Awake"); }
  bool PlayDying() override { return StatusControl::PlayDying() && BGPlayAnim("Dying"); }

 private:
  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, CastRow(Idle_Fight), {Stunned}, {Dying}, {Dead}};
    return rows;
  }

  bool PlayLevelUpBig() {
    actor->effectManager()->PlayEffect("fx_levelup");
    return true;
  }

  static bool BGPlayAnim(std::string_view anim_name) {
    if (const auto& scenery = fight_manager::ins->stage->bgAnimator) scenery->SetTrigger(anim_name);
    return true;
  }

  InitialState initialState = InitialState::Awake;

  Ref<fight_actor_animate> actor_animate;
};
REGISTER_CLASS(fight_actorcomp_control_animate_daily_000);
