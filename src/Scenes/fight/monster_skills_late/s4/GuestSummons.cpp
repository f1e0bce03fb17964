// What the Great Guest's left eye does: it calls minions in.

#include "Scenes/fight/actors/s4/Guest.h"
#include "Scenes/fight/actors/s4/GuestAnimations.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/space/MoveAlongBezierCurve.h"
#include "Scenes/fight/skills/families/MinionCall.h"
#include "Scenes/fight/skills/kit/Kit.h"

// A comet flies to where minions will appear.
class GuestSummons : public MinionCaller {
 public:
  FIELDS(ScriptedSkill, minionPrefab, spawnTrailPrefab, trailMoveCurve);

 protected:
  using Info = MinionSpawnInfo;

  // The comet starts at the eye and ends 1.5 above the given point after the given seconds. It is
  // for show: when no effect comes, this returns quietly, and the minions come all the same.
  void SendTrail(Vec3 to, float seconds) const {
    constexpr float kAbove = 1.5f, kStaysFor = 1.5f, kFadesAfter = 0.5f;
    // The eye gives x and y and the target gives the depth, so the flight stays in one plane.
    const Vec3 from(Vec2(Caster<GreatGuest>()->GetEyeAPosition()), to.z);
    const Use<FxElement> trail = Fx(spawnTrailPrefab, from);
    if (!trail) return;
    auto* flight = MoveAlongBezierCurve::Attatch(&trail->GetNode(), MoveAlongBezierCurve::UpdateMode::Fight, from,
                                                 to + Vec3(0, kAbove, 0), seconds);
    flight->moveCurve = trailMoveCurve;
    flight->autoDeactivate = true;
    flight->deactivateDelay = kStaysFor;
    // The callback keeps its own copy of the handle, since the local one is gone before the flight
    // is over.
    flight->onFinishMove.Add(trail.Get(), [trail] { trail->StopAfter(kFadesAfter); });
  }

  const Template *minionPrefab = nullptr, *spawnTrailPrefab = nullptr;
  Curve trailMoveCurve = Curve::EaseInOut(0, 0, 1, 1);
};

// One big minion, at the left and the right end in turn; each round begins at the other end.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_000_minionspawner : public GuestSummons {
 public:
  FIELDS(GuestSummons, minionSpawnDelay);

 private:
  static inline const ActorVar<int> auto_000_spawncount_key{"s4_boss006_auto_000_spawncount"};

  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss) co_return;
    // Worked out afresh at each call, from a boss that must be there. In round 0 a count of 0
    // gives the left end and a count of 1 the right one. In round 1 a count of 0 gives index 1, so
    // the ends are swapped.
    const auto SpawnPoint = [&] {
      const int index = actor_boss->actor_variables.Get(auto_000_spawncount_key) + actor_boss->phaseLoopCount;
      return Ground(index % 2 ? PlayArea().XMax() : PlayArea().x);
    };
    SendTrail(SpawnPoint(), minionSpawnDelay);
    actor_boss->animationController->PlayPhase01SpawnMinionBig();
    actor_boss->SetEyeASeeTarget({Vec2(SpawnPoint()), 0});
    co_await Delay(minionSpawnDelay);
    // The boss can be gone after the wait, and SpawnPoint as well as the lines below read from it.
    if (!actor_boss) co_return;

    actor_boss->ResetEyeASeeTarget();
    LogInfo("SpawnCount : ", actor_boss->actor_variables.Get(auto_000_spawncount_key));
    CallMinion("SpawnMinion", minionPrefab,
               {.spawnShapeAt = Info::SpawnShapeAt::Absolute, .spawnShapePos = Vec2(SpawnPoint())});
    // Raised last, so that trail, gaze and minion work from the same count. A skill that ends
    // during the wait leaves the count as it was.
    ++actor_boss->actor_variables.Edit(auto_000_spawncount_key);
  }

  float minionSpawnDelay = 2.0f / 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_000_minionspawner);

// Waves of small minions from the lower corners, as its template lists them. Odd rounds see them mirrored.
class fight_actorcomp_control_skill_monster_s4_boss006_auto_003_minionspawnControl : public GuestSummons {
 public:
  struct SkillCastInfo {
    static void Describe(Class<SkillCastInfo>& c) { MEMBERS(spawnLeft, spawnTime); }

    bool spawnLeft = false;
    float spawnTime = 0;
  };

  FIELDS(GuestSummons, firstSpawnAfter, spawnTerm, spawnCountPerSpawn, skillCastInfos);

 private:
  Routine Play() override {
    const auto actor_boss = Caster<GreatGuest>();
    if (!actor_boss) co_return;
    EndWhen([actor_boss] { return !actor_boss || actor_boss->phaseSwapReserved(); });
    // Counts the waves that have not finished, not those that have not begun. They run beside this
    // routine and hold a reference to this local, so the loop must outlast them. With an empty
    // list it is over at once.
    int wavesLeft = static_cast<int>(skillCastInfos.size());
    float timeCounter = 0;
    for (size_t next = 0; wavesLeft > 0; timeCounter += Step()) {
      co_await NextFrame();
      co_await Thaw();
      // The list has to be in order of spawnTime, for a late entry holds back those behind it.
      // Entries due in the same frame all start in it.
      for (; next < skillCastInfos.size() && skillCastInfos[next].spawnTime <= timeCounter; ++next) {
        const bool isMirrored = actor_boss->phaseLoopCount % 2 == 1;
        // Equal flags mean right: in an even round false goes right and true goes left, in an odd
        // round the other way about.
        const bool isRight = skillCastInfos[next].spawnLeft == isMirrored;
        Beside(isRight ? Wave(*actor_boss, "SpawnMinionRight", KervoPivot::Right_Bottom, wavesLeft)
                       : Wave(*actor_boss, "SpawnMinionLeft", KervoPivot::Left_Bottom, wavesLeft));
      }
    }
  }

  Routine Wave(GreatGuest& actor_boss, std::string_view skillName, KervoPivot corner, int& wavesLeft) {
    constexpr float kFlight = 2.0f / 3;
    const Vec3 above = fight_manager::ins->GetPlayAreaPosOfPivot(corner) + Vec3(0, 1.5f, 0);
    actor_boss.animationController->PlayPhase02SpawnMinionSmall();
    SendTrail(above, kFlight);
    actor_boss.SetEyeASeeTarget(above);
    co_await Delay(firstSpawnAfter);
    const int count = static_cast<int>(Stat(spawnCountPerSpawn));
    for (int i = 0; i < count; ++i) {
      CallMinion(skillName, minionPrefab, {.spawnShapeAt = Info::SpawnShapeAt::Pivot, .spawnShapePivot = corner});
      // Waited after the last minion too. With the defaults, three minions come at about 0.67,
      // 0.97 and 1.27 seconds, and the gaze ends at 1.57.
      co_await Delay(spawnTerm);
    }
    actor_boss.ResetEyeASeeTarget();
    --wavesLeft;
  }

  float firstSpawnAfter = 2.0f / 3, spawnTerm = 0.3f;
  SkillStatField spawnCountPerSpawn;
  std::vector<SkillCastInfo> skillCastInfos;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s4_boss006_auto_003_minionspawnControl);
