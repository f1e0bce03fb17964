/*
 * Takes small monsters from waking to death through a short table of statuses. IsReadyToCast is
 * the common gate for attacks: subclasses ask it in OnUpdate, after the base has had its turn, and
 * then play the cast themselves. One kind waits for a timer and dies with its single cast, another
 * returns to idle and casts again, and a third has no row for casting.
 */
#include "Scenes/fight/control/SmallMonsterControl.h"

#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Field.h"

DESCRIBE(SmallMonsterControl, StatusControl);

StatusControl::Rows SmallMonsterControl::Statuses() const {
  using namespace status;
  static constexpr Row rows[] = {{Awake}, {Idle_Fight}, {CastSkill}, {Dying}, {Dead}};
  return rows;
}

void SmallMonsterControl::OnEnabled() {
  conduct::ShowHealthbar(*actor);
  EnterInitial(InitialState::Awake);
}

bool SmallMonsterControl::PlayDying() {
  conduct::HideHealthbar(*actor);
  return StatusControl::PlayDying();
}

bool SmallMonsterControl::PlayDead() {
  // Node, marker and healthbar are all turned back before the pool gets them, or the next use
  // would begin tilted.
  GetNode().SetLocalRotation({1, 0, 0, 0});
  if (Node* marker = actor->skinManager()->marker_pivot) marker->SetLocalRotation({1, 0, 0, 0});
  if (fight_healthbar* bar = static_cast<fight_actor_animate&>(*actor).healthbar) {
    bar->GetNode().SetLocalRotation({1, 0, 0, 0});
    bar->GetNode().SetLocalPosition(Vec3(0));
  }
  // Set by hand, since the base version is not called here.
  CurrentStatus = status::Dead;
  return conduct::RemainOrVanish(*actor, false);
}

bool SmallMonsterControl::IsReadyToCast() const {
  const fight_manager& fight = *fight_manager::ins;
  // Idle is asked for, so a monster still waking or already casting does not start another attack.
  return !fight.isTestMode() && fight.IsPlaying() && Is(status::Idle_Fight) &&
         actor->skill->CanCastSkill(SkillType::Auto, GetCurrentAttackTarget());
}

DESCRIBE(FuseControl, SmallMonsterControl);

void FuseControl::OnAwake() {
  // The timer is required, as OnUpdate reads it without asking; the sign may be absent.
  timer = GetNode().Get<fight_actorcomp_optional_timer>();
  sign = GetNode().FindChild("sign");
}

bool FuseControl::PlayDying() {
  if (sign) sign->SetActive(false);
  return SmallMonsterControl::PlayDying();
}

bool FuseControl::IsBesideTheParty() const {
  const fight_skill* blast = actor->skill->GetPickedSkill(SkillType::Auto);
  const fight_skill::snapshot* now = blast ? blast->GetCurrentCasterRankSnapshot() : nullptr;
  // Takes the width from the skill's own "area" at the caster's rank, so the sign keeps up with
  // the blast. Without a picked skill or its snapshot it stays off.
  return now && !HeroesIn(Column(actor->Position().x, now->skillStat().Get("area"))).empty();
}

void FuseControl::OnUpdate(float deltaTime) {
  SmallMonsterControl::OnUpdate(deltaTime);
  // Stands before the return below, so that the sign follows the heroes while the fuse is still
  // burning.
  if (sign) sign->SetActive(!actor->isDead && IsBesideTheParty());
  if (!timer->timeOut || !IsReadyToCast()) return;
  PlayStatus(status::CastSkill, SkillType::Auto);
  // The cast has to be asked for first. This follows whatever it answered, so there is one attempt
  // and no second.
  static_cast<fight_actor_animate&>(*actor).Suicide();
}

SAME_CONTROL(fight_actorcomp_control_animate_monster_s2_bossFirebomb, FuseControl);

// Burns whoever is near, as often as its skill allows.
class fight_actorcomp_control_animate_monster_weapon_charcoal : public SmallMonsterControl {
 public:
  FIELDS(SmallMonsterControl);

  void OnUpdate(float deltaTime) override {
    SmallMonsterControl::OnUpdate(deltaTime);
    if (!IsReadyToCast()) return;
    // The return to idle in the same update is what lets it cast again, since IsReadyToCast
    // refuses any other status. If the cast has led to another status, such as Dying, that one is
    // left alone.
    PlayStatus(status::CastSkill, SkillType::Auto);
    // What it struck may have struck back.
    if (Is(status::CastSkill)) PlayStatus(status::Idle_Fight);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_weapon_charcoal);

// The ice around a hero.
class fight_actorcomp_control_animate_monster_weapon_iceberg : public SmallMonsterControl {
 public:
  FIELDS(SmallMonsterControl);

 private:
  Rows Statuses() const override {
    // The base table without CastSkill: it only wakes, stands and dies.
    static constexpr Row rows[] = {{status::Awake}, {status::Idle_Fight}, {status::Dying}, {status::Dead}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_monster_weapon_iceberg);
