// The Dine-and-Dash fires a menu: salad from above, meatballs from four cannons, and ice cream from the big gun.

#include "Scenes/fight/actors/s4/Ship.h"

#include <algorithm>
#include <cmath>

#include "Presentation/Effects/FxChargeColors.h"
#include "Scenes/fight/actors/s4/ShipChase.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/FallingMissile.h"
#include "Scenes/fight/skills/families/MinionCall.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

using DineAndDash = fight_actor_inanimate_monster_s4_boss005;

float AnywhereOnTheFloor() { return engine::Random::Range(PlayArea().x, PlayArea().XMax()); }

// None once that phase is over.
DineAndDash* ShipInPhase(int phase) {
  // The stage control may be missing, in another phase, or left with a ship that is gone. All
  // three give null, so callers have one check to make.
  const auto* chase = fight_actor_inanimate_s4_005stagecontrol::IfThere();
  DineAndDash* ship = chase && chase->currentPhase == phase ? chase->boss005.Get() : nullptr;
  return IsGone(ship) ? nullptr : ship;
}

}  // namespace

class fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_000_minionspawner : public MinionCall {
 public:
  FIELDS(MinionCall);

 private:
  Vec3 MinionPlace() override { return Ground(AnywhereOnTheFloor()); }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_000_minionspawner);

// Whoever still stands there when the warning is over is struck.
class fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_002_attackArea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, delayField, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX));

 private:
  Routine Play() override {
    const float attackDelay = Stat(delayField);
    // Fixed before the warning, so that the blast strikes the very column that was shown.
    const Rect column = Column(Position().x, Stat(areaField));
    Warn(column, attackDelay, Tie::Self);
    co_await Delay(attackDelay);
    Blast(column, explodeFxPrefab, explodeSFX);
  }

  SkillStatField areaField, delayField;
  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_002_attackArea);

// Its rows say when it strikes, not how long it waits.
class fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_002_missile : public FallingMissile {
 public:
  FIELDS(FallingMissile, damageDelayField, fallTime);

 private:
  // The fall is taken off the time in the row: a strike after 2 seconds with a fall of 0.6 leaves
  // a wait of 1.4. A row below 0.6 gives a wait of 0, and then the fall alone sets the time.
  Fall Times() const override { return {std::max(Stat(damageDelayField) - fallTime, 0.0f), fallTime}; }

  SkillStatField damageDelayField;
  float fallTime = 0.6f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase1_auto_002_missile);

SAME_SKILL(fight_actorcomp_control_skill_monster_s4_boss005Phase2_auto_000_cannonBall, FallingMissile);

// The four cannons fire in turn, faster and faster. What they fire comes down somewhere on the floor, and every few
// balls on a hero.
class fight_actorcomp_control_skill_monster_s4_boss005Phase2_auto_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField, maxTerm, minTerm, decrementRate, heroTargetShotAfter, cannonPrefab,
         OPTIONAL(cannonShotFxPrefab));

 private:
  // From the moment at which it is prepared, until its smoke is seen.
  struct Cannon {
    // Loaded means that the ball has still to be sent, lit that the smoke has still to come. The
    // ball goes at the next call of Work, the smoke waits for the timer.
    bool isLoaded = false, isLit = false;
    KervoTimer shotFxDelayTimer;
  };

  Routine Play() override {
    KervoTimer durationTimer(Stat(durationField));
    // The loop below has no way out of its own, so this ends it. Prepare and Work use
    // ShipInPhase(2) without a check and count on this condition.
    EndWhen([&] { return durationTimer.Finished() || !ShipInPhase(2); });
    FreezeWithCaster();

    std::array<Cannon, DineAndDash::kCannons> cannons;
    float currentTerm = maxTerm, termCounter = 0;
    int currentShotCount = 0;
    for (;; durationTimer.Count(Step())) {
      co_await NextFrame();
      // Work comes before Prepare: a cannon made ready in this frame sends its ball in the next,
      // which raises currentShotCount before another cannon is picked.
      for (int i = 0; i < std::ssize(cannons); ++i) Work(cannons[i], i, currentShotCount);
      if (termCounter < currentTerm) {
        termCounter += Step();
        continue;
      }
      Prepare(cannons, currentShotCount % std::ssize(cannons));
      // The term shrinks before it is taken off the counter, and what remains counts towards the
      // next shot. With the defaults the first cannon is prepared after 1 second; the term is then
      // 0.9 and the counter keeps 0.1. The terms go on as 0.81, 0.73 and so on, until minTerm
      // holds them at 0.2.
      currentTerm = std::max(std::min(currentTerm * decrementRate, maxTerm), minTerm);
      termCounter -= currentTerm;
    }
  }

  static void Prepare(std::array<Cannon, DineAndDash::kCannons>& cannons, int index) {
    constexpr float kFuse = 0.8333333f;
    cannons[index] = {.isLoaded = true, .isLit = true, .shotFxDelayTimer = KervoTimer(kFuse)};
    ShipInPhase(2)->animationController->PlayCannonAttack(index);
  }

  void Work(Cannon& cannon, int index, int& currentShotCount) {
    // The flag is cleared as it is read, so one preparation sends one ball. The shot's number is
    // used first and raised afterwards, so the first ball is number 0.
    if (std::exchange(cannon.isLoaded, false)) SpawnProjectile(GetCurrentTargetX(currentShotCount++));
    if (!cannon.isLit) return;
    if (!cannon.shotFxDelayTimer.Finished()) return cannon.shotFxDelayTimer.Count(Step());
    cannon.isLit = false;
    Fx(cannonShotFxPrefab, ShipInPhase(2)->GetCannonBonePos(index));
  }

  // At 3, shots 0, 3, 6 and so on go for a hero and the others anywhere. Zero or less turns this
  // off, which also keeps the remainder from dividing by zero. Without a hero to pick, the ball
  // falls at random.
  float GetCurrentTargetX(int shot) const {
    const fight_actor* hero = heroTargetShotAfter > 0 && shot % heroTargetShotAfter == 0 ? RandomHero() : nullptr;
    return hero ? X(hero) : AnywhereOnTheFloor();
  }

  void SpawnProjectile(float x) {
    constexpr float kOutOfSight = 16;
    SpawnSubObject(cannonPrefab, {x, kOutOfSight, Ground(x).z});
  }

  SkillStatField durationField;
  float maxTerm = 1, minTerm = 0.2f, decrementRate = 0.9f;
  int heroTargetShotAfter = 3;
  const Template *cannonPrefab = nullptr, *cannonShotFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase2_auto_000_control);

// A row of minions boards the raft, with its middle in the middle of the floor.
class fight_actorcomp_control_skill_monster_s4_boss005Phase2_auto_001_spawnMinions : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnCountField, monsterPrefab, offsetBetweenMinions);

 private:
  Routine Play() override {
    co_await NextFrame();
    const int spawnCount = static_cast<int>(Stat(spawnCountField));
    // Half the row's length to the left of the middle. Three minions at an offset of 3 stand at
    // -3, 0 and +3 from it; a single one stands right on it.
    const float first = PlayArea().Center().x - offsetBetweenMinions * static_cast<float>(spawnCount - 1) / 2;
    for (int i = 0; i < spawnCount; ++i) {
      const Vec3 place = Ground(first + offsetBetweenMinions * static_cast<float>(i));
      fight_manager::ins->actors->SpawnMonster(monsterPrefab, caster(), place, MonsterLayer::Minion_Big, false);
    }
  }

  SkillStatField spawnCountField;
  const Template* monsterPrefab = nullptr;
  float offsetBetweenMinions = 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase2_auto_001_spawnMinions);

// The big gun takes aim at one hero and fires, again and again, each time after a shorter charge than before.
class fight_actorcomp_control_skill_monster_s4_boss005Phase3_auto_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, mainCannonChargeFxPrefab, mainCannonFxPrefab, mainCannonShotSfx, mainCannonChargeSfxs,
         damageHpRateField, skillTerm, mainCannonChargeColorWarnBefore);

 private:
  using ChargeColors = fx_s4_boss005Phase3_mainCannon_charge_colorlerp;

  // Target and mark change together: a new aim is assigned whole, with an empty mark, so that an
  // old mark is not taken for the new target's.
  struct Aim {
    // It would run out before a gun that was frozen fires.
    void HideMark() {
      if (mark) mark->SetActive(false);
      mark = {};
    }

    Use<fight_actor_animate> target;
    Use<Node> mark;
  };

  Routine Play() override {
    Aim aim;
    EndWhen([] { return !ShipInPhase(3); });
    // After the freeze the charge finds no mark and puts up a new one for the time that is then
    // left.
    FreezeWithCaster([&] { aim.HideMark(); });
    for (size_t shot = 0; DineAndDash* ship = ShipInPhase(3); ++shot) {
      // The last term is repeated: by default they run 5, 4, 3, 2, 1, 1 and so on. The check for
      // an empty list comes first, because size() - 1 would wrap round to a huge index.
      co_await Shoot(*ship, aim, skillTerm.empty() ? 1 : skillTerm[std::min(shot, skillTerm.size() - 1)]);
    }
  }

  // Charges, fires, and swings back, all within that time.
  Routine Shoot(DineAndDash& ship, Aim& aim, float term) {
    // Capped by the term, so that the charge cannot come out negative. A term of 5 with a swing of
    // 1 leaves 4 for the charge.
    const float swingingBack = std::min(term, ship.animationController->GetMainCannonShotEndAnimLength());
    const float charging = term - swingingBack;
    aim = {TakeAim(ship), {}};
    Held charge = BeginCharge(ship, term);
    co_await Over(charging, [&](float fraction) {
      // Counted to the end of the term, the swing included: with 5 and 1 it falls from 5 to 1, not
      // to 0. The mark's time and the colour warning both go by it.
      const float left = term - charging * fraction;
      if (IsGone(aim.target)) aim = {TakeAim(ship), {}};
      if (aim.target && !aim.mark) aim.mark = Mark(aim.target, left, Tie::Caster);
      charge.MoveTo(ship.GetMainCannonBonePos());
      if (left <= mainCannonChargeColorWarnBefore) WarnByColor(charge);
    });
    charge.Stop();
    Fire(ship, aim.target);
    co_await Over(swingingBack, [&](float) {
      // Keeps the gun on somebody still standing while it swings back. The next Shoot takes aim
      // afresh.
      if (IsGone(aim.target)) aim = {TakeAim(ship), {}};
    });
  }

  // None when all are down.
  fight_actor_animate* TakeAim(DineAndDash& ship) {
    const SkillTargetConditionRuntime anybody(SkillStat::EMPTY, Skill().skill_data->targetConditionData);
    // The search starts from the muzzle, and the first one found is taken and followed from here
    // on.
    const Actors found = fight_utils_targetsearcher::search_target(caster(), ship.GetMainCannonBonePos(), anybody);
    if (found.empty() || IsGone(found.front())) return nullptr;
    ship.BeginFollowIKTarget(found.front());
    return found.front();
  }

  Held BeginCharge(DineAndDash& ship, float term) {
    constexpr float kShortCharge = 1.1f;
    LogInfo("MainCannon shot after : ", term);
    auto& figure = *ship.animationController;
    term <= kShortCharge ? figure.PlayMainCannonShotPrepareShort() : figure.PlayMainCannonShotPrepare();
    if (!mainCannonChargeSfxs.empty()) {
      // The term is rounded to whole seconds and held within the list: 2.6 takes the third clip,
      // and 5 with three clips takes the last. An empty list is kept out above, as clamp needs an
      // upper bound not below the lower one.
      Sfx(mainCannonChargeSfxs[std::clamp<int>(std::lrint(term), 1, std::ssize(mainCannonChargeSfxs)) - 1]);
    }
    Held charge = Fx(mainCannonChargeFxPrefab, ship.GetMainCannonBonePos());
    if (auto* colors = ColorsOf(charge)) colors->ResetColorToNormal();
    return charge;
  }

  static void WarnByColor(const Held& charge) {
    if (auto* colors = ColorsOf(charge)) colors->Set_TargetColor_Warn();
  }

  static ChargeColors* ColorsOf(const Held& charge) {
    return charge ? charge.Get()->GetNode().Get<ChargeColors>() : nullptr;
  }

  // The shot is seen and heard even with no target; the beam is then not stretched to anybody, and
  // no one is hit.
  void Fire(DineAndDash& ship, fight_actor_animate* target) {
    Shake(0.5f);
    Sfx(mainCannonShotSfx);
    ship.animationController->PlayMainCannonShotEnd();
    Held beam = Fx(mainCannonFxPrefab, ship.GetMainCannonBonePos());
    if (target) beam.ReachTo(SlotPosition(target, SlotType::Slot_Body));
    beam.LetGo();
    if (IsGone(target)) return;
    // A share of the target's own maximum: 2000 health at a rate of 0.3 makes 600.
    Hit(target, {.damage = target->hpHandler->hp_max() * Stat(damageHpRateField), .byCaster = true});
  }

  const Template *mainCannonChargeFxPrefab = nullptr, *mainCannonFxPrefab = nullptr;
  const SoundClip* mainCannonShotSfx = nullptr;
  std::vector<const SoundClip*> mainCannonChargeSfxs;  // for a charge of one second, of two, …
  SkillStatField damageHpRateField;                    // of its target's whole health
  std::vector<float> skillTerm{5, 4, 3, 2, 1};
  float mainCannonChargeColorWarnBefore = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss005Phase3_auto_000_control);
