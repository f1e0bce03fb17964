// What Burnt Caramella does with her body: a leap, a charge, a jump to the other side, and strands of burnt caramel
// that she raises under a hero.

#include "Scenes/fight/actors/TiringBoss.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"

namespace {

// Shared by the leap and the charge; the sign put to it gives the side.
constexpr float kCaramelThrow = 3;

// The test for her being gone comes first, so that the others are not asked of a boss who is no
// longer there.
bool IsSpent(const TiringBoss* boss) {
  return IsGone(boss) || boss->isStunned || boss->isFreezed() || boss->isExhausted;
}

void Face(fight_actor& boss, float x) { boss.SetDirection(Side(x - boss.Position().x)); }

}  // namespace

// She follows a hero with her eyes, leaps, and comes down where that hero stood when she made up her mind.
class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_004_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(stompFxPrefab), areaField, damageDelayField, fixTargetAfterField, waitDashTime,
         dashTime);

 private:
  // One clock drives it all: until fixTargetAfter she follows the hero, then the place is settled
  // and warned of, after waitDashTime she moves, and at damageDelay she lands. If she is spent in
  // between, the landing never comes.
  Routine Play() override {
    const auto caster_caramel = Caster<TiringBoss>();
    const Use<fight_actor_animate> current_target = target_actor_first();
    if (!caster_caramel || !current_target) co_return;
    EndWhen([=] { return IsSpent(caster_caramel); });

    const float area = Stat(areaField), damageDelay = Stat(damageDelayField),
                fixTargetAfter = Stat(fixTargetAfterField);
    Mark(current_target, fixTargetAfter, Tie::Self);
    float targetX = X(current_target), timeCounter = 0;
    bool targetPosFixed = false, isDashing = false;
    for (;;) {
      co_await NextFrame();
      // The distance is read once, when the dash begins, and spread over dashTime. With the
      // defaults she sets off at 3 seconds and arrives at about 3.67. The target should be settled
      // by then, because a later change would no longer steer her.
      if (!isDashing && timeCounter >= waitDashTime) {
        caster_caramel->physics->SetVelocityXByDistance(targetX - Position().x, dashTime, false);
        isDashing = true;
      }
      if (timeCounter >= damageDelay) break;
      timeCounter += Step();

      if (targetPosFixed) continue;
      // If the hero is gone, the last place where he was seen stands.
      if (timeCounter <= fixTargetAfter && !IsGone(current_target)) targetX = X(current_target);
      Face(*caster_caramel, targetX);
      if (timeCounter <= fixTargetAfter) continue;
      targetPosFixed = true;
      // Reached once, in the first frame past the limit. The warning gets the time that is left:
      // with the place settled after 1 second and damage at 3.6, it lasts 2.6.
      Warn(Column(targetX, area), damageDelay - fixTargetAfter, Tie::Self);
    }
    Land(targetX, area);
  }

  // Strikes the column that was warned of, even if she herself has been kept from reaching it.
  // Heroes fly outwards from its middle: landing at 5 throws a hero at 4 to the left, by -3.
  void Land(float x, float area) {
    Fx(stompFxPrefab, Ground(x), {.width = area});
    for (auto* hero : HeroesIn(Column(x, area), HeroLayer::All)) {
      Hit(hero);
      KnockBack(hero, kCaramelThrow * Side(X(hero) - x));
    }
  }

  const Template* stompFxPrefab = nullptr;
  SkillStatField areaField, damageDelayField, fixTargetAfterField;
  float waitDashTime = 3, dashTime = 0.6666667f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_004_control);

// She charges through a hero, and everybody whom she touches on the way is swept along.
class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_005_control
    : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, OPTIONAL(fx_sweep_prefab), OPTIONAL(fx_grounddust_prefab), dashDelayField,
         dashTimeField, fixTargetAfterField, dashDistMinField);

  // The base is not a scripted one, so the routine has to be started by hand.
  void OnEnabled() override { Run(Sweep()); }

 private:
  // First aims and warns, as the leap does, and then charges and hits by touch. A freeze while she
  // aims calls it off, and one during the charge ends the hitting.
  Routine Sweep() {
    const auto caster_caramel = Caster<TiringBoss>();
    const Use<fight_actor_animate> current_target = target_actor_first();
    if (!caster_caramel || !current_target) co_return;
    EndWithSkill();

    const float dashDelay = Stat(dashDelayField), fixTargetAfter = Stat(fixTargetAfterField);
    const float dashTime = Stat(dashTimeField);
    Mark(current_target, fixTargetAfter, Tie::Self);
    float targetX = X(current_target);
    bool targetFixed = false;
    for (float timer = 0; timer <= dashDelay; co_await NextFrame()) {
      if (CasterIs(Frozen)) co_return;
      timer += Step();
      if (targetFixed) continue;
      if (!IsGone(current_target)) targetX = X(current_target);
      Face(*caster_caramel, targetX);
      if (timer < fixTargetAfter) continue;
      targetFixed = true;
      // The warning covers the rest of the delay and the charge itself: a delay of 1.5, settled
      // after 1, with a dash of 0.5, gives 1 second.
      Warn(SweepBox(Charge(*caster_caramel, targetX)), dashDelay - fixTargetAfter + dashTime, Tie::Self);
    }
    if (fight_manager::ins->fightState == fight_manager::state::fight_fail || CasterIs(Dead)) co_return;

    // Reckoned again, since she may have been moved after the warning. The box has to be taken
    // before she gets her speed, because it starts from where she stands.
    const float charge = Charge(*caster_caramel, targetX), direction = Side(charge);
    const Rect sweepBox = SweepBox(charge);
    caster_caramel->physics->SetVelocityXByDistance(charge, dashTime, false);
    ShowCharge(*caster_caramel, sweepBox);
    Once attackedHeroes;
    for (float moved = 0; moved < dashTime && !CasterIs(Frozen); co_await NextFrame()) {
      // Being in the box is not enough: her body must touch the hero in that frame, so those
      // further along the way are hit later.
      for (auto* hero :
           Touching(HeroesIn(sweepBox, HeroLayer::Main | HeroLayer::DefenceObject), HurtShape(caster_caramel))) {
        if (!Playing() || !attackedHeroes(hero)) continue;
        Hit(hero);
        // All are thrown the way she charges, on whichever side of her they stand.
        KnockBack(hero, kCaramelThrow * direction);
      }
      moved += Step();
    }
    // Replaces the speed of the charge by a slide of 2 back within a second. It comes after a
    // freeze as well, so the charge does not run on.
    if (!CasterIs(Invalid)) caster_caramel->physics->SetVelocityXByDistance(-2 * direction, 1, false);
  }

  // Through the target's place, but never a shorter way than the least, unless the floor ends there.
  float Charge(const fight_actor& boss, float targetX) const {
    // The result is signed. With a least way of 4, from 0 to a target at 1.5 she goes 4. From 8 to
    // a target at 9 she would reach 12, but a floor that ends at 10 leaves her 2.
    const float from = boss.Position().x, distance = targetX - from, least = Stat(dashDistMinField);
    if (std::abs(distance) > least) return distance;
    return std::clamp(from + least * Side(distance), PlayArea().x, PlayArea().XMax()) - from;
  }

  Rect SweepBox(float charge) const {
    // A charge to the left must still give a box with a positive width, so its left edge is moved
    // instead: from 3 with a charge of -5 it starts at -2 and is 5 wide.
    return {X(caster()) + std::min(charge, 0.0f), PlayArea().y, std::abs(charge), PlayArea().height};
  }

  // A missing prefab is logged and does not stop the charge. The sweep stays over the middle of
  // the way, while the dust follows her feet.
  void ShowCharge(const fight_actor& boss, Rect sweepBox) const {
    if (!fx_sweep_prefab || !fx_grounddust_prefab) LogWarning("Fx prefab null!");
    const float body = SlotPosition(&boss, SlotType::Slot_Body).y;
    Fx(fx_sweep_prefab, {sweepBox.Center().x, body, boss.Position().z},
       {.width = sweepBox.width, .direction = boss.direction_x()});
    Fx(fx_grounddust_prefab, SlotPosition(&boss, SlotType::Slot_Feet),
       {.direction = boss.direction_x(), .follow = boss.GetSlot(SlotType::Slot_Feet)});
  }

  const Template *fx_sweep_prefab = nullptr, *fx_grounddust_prefab = nullptr;
  SkillStatField dashDelayField, dashTimeField, fixTargetAfterField, dashDistMinField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_005_control);

class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_003_spawnHair : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, hairSpawnDelayField, areaField, stingsFor);

 private:
  Routine Play() override {
    const auto caster_caramel = Caster<TiringBoss>();
    const fight_actor_animate* hero = RandomHero();
    if (!caster_caramel || !hero) co_return;
    EndWhen([=] { return IsSpent(caster_caramel); });

    // Taken once, so the hero can walk away from the place during the delay.
    const Vec3 targetPos = hero->Position();
    const float delay = Stat(hairSpawnDelayField);
    constexpr float kSprouts = 0.35f;
    Warn(fight_manager::ins->SnapRectInsidePlayArea(Column(targetPos.x, Stat(areaField))), delay + kSprouts + stingsFor,
         Tie::Self);
    co_await Delay(delay);
    LogInfo("Spawn Hair!");
    fight_manager::ins->actors->SpawnObject("object_s3_caramelHair", fight_actor::InitializeData(caster()), targetPos);
    // From here on the hair stands without her. With the condition lifted, a stun no longer ends
    // the step, and the warning tied to it stays until the last sting.
    EndWhen({});
    co_await Delay(kSprouts + stingsFor);
  }

  SkillStatField hairSpawnDelayField, areaField;
  float stingsFor = 0;  // seconds, until the hair's last tick
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_003_spawnHair);

// The shared area attack does the work; this just feeds it the total from its own row.
class fight_actorcomp_control_skill_object_s3_caramelHair_auto_000_aoe
    : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE, totalDamageEffectivenessField);

 private:
  float totalDamageEff() const override { return Stat(totalDamageEffectivenessField); }

  SkillStatField totalDamageEffectivenessField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_caramelHair_auto_000_aoe);

// To the far end of the floor. Her skill first shows the place, and then puts her there.
class CaramelTeleport : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, teleportOffsetLeft, teleportOffsetRight);

 protected:
  // Depends on where she stands now. On a floor from -10 to 10 with an offset of 2, she goes from
  // 3 to -8, and from -3 to 8. The exact middle counts as the left half.
  Vec3 Destination() const {
    const fight_manager& fight = *fight_manager::ins;
    return X(caster()) > PlayArea().Center().x
               ? fight.GetPlayAreaPosOfPivot(KervoPivot::Left_Bottom) + Vec3(teleportOffsetLeft, 0, 0)
               : fight.GetPlayAreaPosOfPivot(KervoPivot::Right_Bottom) - Vec3(teleportOffsetRight, 0, 0);
  }

 private:
  float teleportOffsetLeft = 2, teleportOffsetRight = 2;
};

class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_006_prepareFx : public CaramelTeleport {
 public:
  FIELDS(CaramelTeleport, OPTIONAL(teleportAppearFxPrefab));

 private:
  Routine Play() override {
    Fx(teleportAppearFxPrefab, Destination());
    co_return;
  }

  const Template* teleportAppearFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_006_prepareFx);

class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_006_teleport : public CaramelTeleport {
 public:
  FIELDS(CaramelTeleport);

 private:
  // The place is worked out anew and not handed over by the step that showed it. The two agree as
  // long as she has not crossed the middle in between.
  Routine Play() override {
    caster()->GetNode().SetWorldPosition(Destination());
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_006_teleport);
