// Chief Ladle: a ladle and a pepper grinder float beside it and do its work, and teaspoons come when it whistles.

#include <algorithm>
#include <array>

#include "Presentation/Display/FollowObject.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/MinionSpawner.h"
#include "Utilities/Collections/Extensions.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace tool_status {
// The ladle's attack is the single status Skill02, while the grinder goes through begin, loop and
// end. The names are shared by the status tables and the skills that play them.
constexpr Status Skill02{"Skill02"}, Skill_Begin{"Skill_Begin"}, Skill_Loop{"Skill_Loop"}, Skill_End{"Skill_End"};
}

// It follows a pivot on the boss's body, except while a skill flies it.
class ChiefsTool : public fight_actor_inanimate {
 public:
  FIELDS(fight_actor_inanimate);

  // The follower is kept so that skills can pause it. Until this has been called, PauseFollow does
  // nothing and IsFollowing answers false.
  void Follow(Node& pivot) {
    follower = &FollowObject::AttatchAndFollow(GetNode(), &pivot, true, true, FollowObject::kDefaultLerpFactor, false);
  }
  void PauseFollow(bool paused) {
    if (follower) follower->pauseFollow = paused;
  }
  bool IsFollowing() const { return follower && !follower->pauseFollow; }
  // That share of the way which is left, so a flight eases out.
  void FlyTowards(Vec3 goal, float fraction) {
    // Each call starts from where the tool is now, so the goal may move during the flight. A
    // fraction of 1 takes all that is left, which is why the skills make one last call with 1 to
    // land exactly. The tool keeps its own z.
    const float share = fraction < 1 ? ShareOfStep(fraction) : 1;
    GetNode().SetWorldPosition({Lerp(Vec2(Position()), Vec2(goal), share), Position().z});
  }

  void BringFrontToBoss() { SortBesideBoss(1); }
  void BringBehindToBoss() { SortBesideBoss(-1); }

  // Answers the order that it had.
  int ChangeSortingOrder(int order) {
    SortingLayerComponent& sorting = *sortingLayerComponent();
    // The mode is Fixed only while Refresh applies the new order, and is then put back. Restoring
    // it before Refresh would defeat the switch. The tool must have a sorting component, as it is
    // used untested.
    const auto mode = std::exchange(sorting.sortingLayerAllocMode, SortingLayerComponent::SortingLayerAllocMode::Fixed);
    const int previous = std::exchange(sorting.sortingOrder, order);
    sorting.Refresh();
    sorting.sortingLayerAllocMode = mode;
    return previous;
  }

 private:
  void SortBesideBoss(int offset) {
    // The order is taken from the first boss in the roster: if that has 10, the tool gets 11 in
    // front or 9 behind. With no boss, or one without a sorting component, the tool's order stays
    // as it is.
    const fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
    if (boss && boss->sortingLayerComponent()) ChangeSortingOrder(boss->sortingLayerComponent()->sortingOrder + offset);
  }

  Ref<FollowObject> follower;
};
REGISTER_CLASS(ChiefsTool);

// Adds nothing to ChiefsTool. It gives the ladle a registered type of its own, as the next class
// does for the grinder.
class fight_actor_inanimate_monster_weapon_001_laddle : public ChiefsTool {
 public:
  FIELDS(ChiefsTool);
};
REGISTER_CLASS(fight_actor_inanimate_monster_weapon_001_laddle);

class fight_actor_inanimate_monster_weapon_001_peppergrinder : public ChiefsTool {
 public:
  FIELDS(ChiefsTool);
};
REGISTER_CLASS(fight_actor_inanimate_monster_weapon_001_peppergrinder);

class fight_actorcomp_control_inanimate_monster_weapon_001_laddle : public ObjectControl {
 public:
  FIELDS(ObjectControl);

 private:
  Rows Statuses() const override {
    using namespace status;
    using namespace tool_status;
    // Awake and Skill02 name no status to go on to, so others have to send the ladle back to
    // Idle_Fight: the boss's PlayIdle and the end of the ladle's skill.
    static constexpr Row rows[] = {{Sleep}, {Awake, kOnce}, {Idle_Fight}, {Skill02, kOnce}, {Dying, kOnce}, {Dead}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_monster_weapon_001_laddle);

class fight_actorcomp_control_inanimate_monster_weapon_001_peppergrinder : public ObjectControl {
 public:
  FIELDS(ObjectControl);

 private:
  Rows Statuses() const override {
    using namespace status;
    using namespace tool_status;
    // Unlike the ladle's, the rows for Awake and Skill_End name Idle_Fight as well, so the
    // grinder's skill doesn't have to ask for it after a normal flight home.
    static constexpr Row rows[] = {{Sleep},      {Awake, kOnce, Idle_Fight},     {Idle_Fight},   {Skill_Begin, kOnce},
                                   {Skill_Loop}, {Skill_End, kOnce, Idle_Fight}, {Dying, kOnce}, {Dead}};
    return rows;
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_monster_weapon_001_peppergrinder);

// The boss owns its two tools and a switch between two sets of skills. The whistle turns
// spawnMinionReady on, each batch of teaspoons reports to OnMinionSpawnPlayed, and the last one
// turns it off again.
class fight_actor_animate_character_monster_weapon_001 : public fight_actor_animate_character_monster_boss {
 public:
  FIELDS(fight_actor_animate_character_monster_boss, spawnMinionPlayCount, peppergrinderPivot, laddlePivot,
         peppergrinderPrefab, laddlePrefab);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    actor_peppergrinder = TakeTool(peppergrinderPrefab, *peppergrinderPivot);
    actor_laddle = TakeTool(laddlePrefab, *laddlePivot);
    // Cleared by hand, since a boss that is used again may have left the last fight in the middle
    // of its batches.
    spawnMinionReady = false;
    spawnMinionPlayCounter = 0;
  }

  // The base call comes first because direction_x() is read back from it. A tool in flight keeps
  // its direction, and a call before Initialize has taken the tools finds null and skips them.
  void SetDirection(float next_direction) override {
    fight_actor_animate_character_monster_boss::SetDirection(next_direction);
    for (ChiefsTool* tool : Tools()) {
      if (tool && tool->IsFollowing()) tool->SetDirection(direction_x());
    }
  }

  // Both tools stop following before the usual death begins, so they don't trail after the boss's
  // body while it dies.
  void OnActorDying(fight_actor* death_instigator) override {
    LaddleStopFollowObject();
    PeppergrinderStopFollowObject();
    fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
  }

  void LaddleFollowObject() { actor_laddle->PauseFollow(false); }
  void LaddleStopFollowObject() { actor_laddle->PauseFollow(true); }
  void PeppergrinderFollowObject() { actor_peppergrinder->PauseFollow(false); }
  void PeppergrinderStopFollowObject() { actor_peppergrinder->PauseFollow(true); }

  void SetMinionSpawnReady(bool isReady) {
    spawnMinionReady = isReady;
    spawnMinionPlayCounter = 0;
    // The flag has to change before the pick, because the cast conditions below read it. Picked
    // earlier, the next skill would come from the set that is just being closed.
    skill->PickNewSkill(SkillType::Auto);
    // The pivots are shuffled once per whistle and not per batch, so three batches use three
    // different thirds.
    if (isReady) Extensions_IList::Shuffle(spawnMinionPivots);
  }

  void OnMinionSpawnPlayed() {
    // With a count of 3 the counter goes to 1, then 2, and the third batch closes the set, which
    // also sets the counter back to 0.
    if (++spawnMinionPlayCounter >= spawnMinionPlayCount) SetMinionSpawnReady(false);
  }

  KervoPivot GetSpawnMinionPivot() {
    // The bounds are the first and last index of the three pivots, so they have to change along
    // with that list.
    spawnMinionPlayCounter = std::clamp(spawnMinionPlayCounter, 0, 2);
    return spawnMinionPivots[spawnMinionPlayCounter];
  }

  bool spawnMinionReady = false;
  Ref<Node> peppergrinderPivot, laddlePivot;
  Use<ChiefsTool> actor_laddle, actor_peppergrinder;

 protected:
  // The tools are nodes of their own, so they are switched off here along with the boss. They are
  // null if it is disabled before it was ever initialized.
  void OnDisabled(bool initialized) override {
    fight_actor_animate_character_monster_boss::OnDisabled(initialized);
    for (ChiefsTool* tool : Tools()) {
      if (tool) tool->GetNode().SetActive(false);
    }
  }

 private:
  std::array<ChiefsTool*, 2> Tools() const { return {actor_laddle.Get(), actor_peppergrinder.Get()}; }

  // Takes a pooled copy, places it at the pivot and starts it following at once. The prefab must
  // carry a ChiefsTool, since the result is used without a test.
  static ChiefsTool* TakeTool(const Template* prefab, Node& pivot) {
    Node& copy = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, pivot.WorldPosition(), Value(), true);
    auto* tool = copy.Get<ChiefsTool>();
    tool->Follow(pivot);
    return tool;
  }

  int spawnMinionPlayCount = 3;
  const Template *peppergrinderPrefab = nullptr, *laddlePrefab = nullptr;

  std::vector<KervoPivot> spawnMinionPivots{KervoPivot::Left, KervoPivot::Center, KervoPivot::Right};
  int spawnMinionPlayCounter = 0;
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_001);

using ChiefLadle = fight_actor_animate_character_monster_weapon_001;

// This condition and the next are exact opposites, so at any moment one set is open and the other
// closed: the teaspoons on one side, the whistle and both tool attacks on the other.
CAST_CONDITION(OfCaster<ChiefLadle>([](auto& boss) { return boss.spawnMinionReady; }),
               "monster_weapon_001_spawnminionready_true", "monster_weapon_001_auto_003");
CAST_CONDITION(OfCaster<ChiefLadle>([](auto& boss) { return !boss.spawnMinionReady; }),
               "monster_weapon_001_spawnminionready_false", "monster_weapon_001_auto_000",
               "monster_weapon_001_auto_001", "monster_weapon_001_auto_002");

// Its tools sleep, wake and die with it.
class fight_actorcomp_control_animate_BT_weapon_001 : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  // TellTools always answers true, so the usual status is played every time. It stands on the left
  // so that the tools hear of the change first.
  bool PlaySleep() override { return TellTools(status::Sleep) && Usual::PlaySleep(); }
  bool PlayAwake() override { return TellTools(status::Awake) && Usual::PlayAwake(); }
  bool PlayDying() override { return TellTools(status::Dying) && Usual::PlayDying(); }
  bool PlayDead() override { return TellTools(status::Dead) && Usual::PlayDead(); }
  bool PlayIdle() override {
    // Only the ladle is told, as the grinder's own table leads from Awake and Skill_End to
    // Idle_Fight.
    Tell(actor_weapon().actor_laddle, status::Idle_Fight);
    return Usual::PlayIdle();
  }

 private:
  using Usual = fight_actorcomp_control_animate_BT;

  // The cast is to a reference, so it throws on an actor that isn't a ChiefLadle. This control
  // belongs on that boss alone.
  ChiefLadle& actor_weapon() const { return dynamic_cast<ChiefLadle&>(*actor); }
  static void Tell(ChiefsTool* tool, Status next) {
    if (tool) tool->control->PlayStatus(next);
  }
  bool TellTools(Status next) const {
    Tell(actor_weapon().actor_laddle, next);
    Tell(actor_weapon().actor_peppergrinder, next);
    return true;
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_weapon_001);

// A teaspoon leaps out of the boss to the place that it was called to.
class fight_actor_animate_character_monster_weapon_001minion : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    const fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
    if (IsGone(boss)) return;
    // The place that it was called to must be read before the node is moved. With the boss at (0,
    // 1) and a call to (4, 0), the spoon starts at (0, 4) and comes down at (4, 0). Without a boss
    // it simply stays where it was put.
    const Vec3 spawn_to = Position(), spawn_from = boss->Position() + Vec3(0, 3, 0);
    GetNode().SetWorldPosition(spawn_from);
    GetNode().Get<fight_actorComp_physics_newton>()->MoveParabolas(spawn_from, spawn_to, 1, false);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_weapon_001minion);

// The whistle: its next three skills are batches of teaspoons.
class fight_actorcomp_control_skill_monster_weapon_001_auto_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    // Turning the set on also picks a new automatic skill, so there is nothing to wait for and the
    // skill ends at once.
    if (const auto weapon_actor = Caster<ChiefLadle>()) weapon_actor->SetMinionSpawnReady(true);
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_001_auto_000);

// The ladle flies over a hero, hovers, slams and flies home.
class fight_actorcomp_control_skill_monster_weapon_001_auto_001 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, laddleGroundDustPrefab, laddleMoveToTargetTime, laddleWaitTime, laddleAttackDelay,
         laddleMoveBackTime, areaField);

 private:
  Routine Play() override {
    StepAlways();
    EndWhen([this] { return CasterIs(Invalid); });
    const auto weapon_actor = Caster<ChiefLadle>();
    ChiefsTool& ladle = *weapon_actor->actor_laddle;
    Node& pivot = *weapon_actor->laddlePivot;
    ladle.control->PlayStatus(tool_status::Skill02);
    weapon_actor->LaddleStopFollowObject();
    ladle.BringFrontToBoss();

    // The skill moves the pivot itself over the hero and lets the ladle fly after it, so the
    // pivot's place on the body has to be remembered in local terms, which stay right when the
    // boss moves.
    const Vec3 laddlePivotInitialLocalPos = pivot.LocalPosition();
    Vec3 laddlePivotTargetWorldPos = pivot.WorldPosition();
    // Only x is taken from the target, so the ladle hovers at its usual height. Without a target
    // it strikes below its own pivot.
    if (const auto* target = target_actor_first()) laddlePivotTargetWorldPos.x = X(target);
    pivot.SetWorldPosition(laddlePivotTargetWorldPos);
    // Worked out once and used for both the warning and the slam, so a hero who walks out of the
    // marked column isn't hit.
    const Rect laddleHitbox = Column(laddlePivotTargetWorldPos.x, Stat(areaField));
    Warn(laddleHitbox, 2, Tie::Self);

    // Shared by every way out: the normal end, an early end and a freeze. It can run more than
    // once, which is harmless to the pivot as the same position is written again.
    const auto PutBack = [&] {
      pivot.SetLocalPosition(laddlePivotInitialLocalPos);
      // A boss that is gone gets its pivot back but nothing more, so the idle status doesn't
      // replace the dying one that its control gave the ladle.
      if (!CasterIs(Invalid)) {
        ladle.BringBehindToBoss();
        ladle.control->PlayStatus(status::Idle_Fight);
        weapon_actor->LaddleFollowObject();
      }
      End();
    };
    OnSkillEnd(PutBack);
    // A freeze breaks this attack off instead of pausing it, and the ladle goes back to following
    // at once.
    EndWhen([&, this] {
      if (CasterIs(Frozen)) PutBack();
      return CasterIs(Invalid | Frozen);
    });

    // The pivot is read again on every step, so the flight keeps up with a boss that moves.
    const auto FlyToPivot = [&](float fraction) { ladle.FlyTowards(pivot.WorldPosition(), fraction); };
    co_await Over(laddleMoveToTargetTime, FlyToPivot);
    FlyToPivot(1);
    co_await Delay(laddleWaitTime);
    Slam(laddleHitbox);
    co_await Delay(laddleAttackDelay);
    // Putting the pivot back turns the same FlyToPivot into the flight home.
    pivot.SetLocalPosition(laddlePivotInitialLocalPos);
    co_await Over(laddleMoveBackTime, FlyToPivot);
    FlyToPivot(1);
    PutBack();
  }

  void Slam(Rect laddleHitbox) {
    const float x = laddleHitbox.Center().x;
    Fx(laddleGroundDustPrefab, {x, PlayArea().y, caster()->Position().z}, {.width = laddleHitbox.width});
    for (auto* hero : HeroesIn(laddleHitbox, HeroLayer::All)) {
      Hit(hero);
      // Heroes are thrown away from the middle of the column: for a slam at x = 4, one at 5 gets
      // +3 and one at 3 gets -3.
      KnockBack(hero, 3 * Side(X(hero) - x));
    }
  }

  const Template* laddleGroundDustPrefab = nullptr;
  float laddleMoveToTargetTime = 1, laddleWaitTime = 1, laddleAttackDelay = 1, laddleMoveBackTime = 1;
  SkillStatField areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_001_auto_001);

// The grinder flies over a hero, grinds and flies home. The pepper is an area of the same skill.
class fight_actorcomp_control_skill_monster_weapon_001_auto_002 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, skillBeginTime, skillEndTime, durationField, areaField);

  // A fight that ends in the middle of the grinding would leave the grinder in its loop and in
  // front of the boss, as the last lines of Play aren't reached. The test for a missing caster
  // comes first because the tool is reached through it.
  void OnFightFinished(bool playerWin) override {
    if (!CasterIs(Invalid)) {
      ChiefsTool& grinder = *Caster<ChiefLadle>()->actor_peppergrinder;
      grinder.BringBehindToBoss();
      grinder.control->PlayStatus(status::Idle_Fight);
    }
    ScriptedSkill::OnFightFinished(playerWin);
  }

 private:
  Routine Play() override {
    EndWhen([this] { return CasterIs(Invalid); });
    const auto weapon_actor = Caster<ChiefLadle>();
    ChiefsTool& grinder = *weapon_actor->actor_peppergrinder;
    Node& pivot = *weapon_actor->peppergrinderPivot;
    grinder.control->PlayStatus(tool_status::Skill_Begin);
    weapon_actor->PeppergrinderStopFollowObject();
    grinder.BringFrontToBoss();

    const Vec3 peppergrinderPivotInitialLocalPos = pivot.LocalPosition();
    // The bottom of the play area is used only when there is no target. Otherwise the goal takes
    // the target's x and keeps the pivot's height and depth.
    Vec3 goal = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
    if (const auto* target = target_actor_first()) goal = {X(target), pivot.WorldPosition().y, pivot.WorldPosition().z};
    pivot.SetWorldPosition(goal);
    Warn(Column(goal.x, Stat(areaField)), 5, Tie::Self);

    // On the way out the goal is a fixed point, so the grinder keeps to the column that was warned
    // of even if the boss moves.
    co_await Over(skillBeginTime, [&](float fraction) { grinder.FlyTowards(goal, fraction); });
    grinder.FlyTowards(goal, 1);
    grinder.control->PlayStatus(tool_status::Skill_Loop);
    // A frozen boss makes the step answer false and doesn't end the skill, unlike the ladle's
    // attack, which is broken off.
    co_await Over(Stat(durationField), [this](float) { return !CasterIs(Frozen); });
    // The pivot goes back before the flight home, which reads it afresh on every step and would
    // otherwise stay over the hero.
    pivot.SetLocalPosition(peppergrinderPivotInitialLocalPos);
    grinder.control->PlayStatus(tool_status::Skill_End);
    co_await Over(skillEndTime, [&](float fraction) { grinder.FlyTowards(pivot.WorldPosition(), fraction); });
    grinder.FlyTowards(pivot.WorldPosition(), 1);
    // Following starts again only after the landing, or the follower and FlyTowards would both
    // move the grinder.
    weapon_actor->PeppergrinderFollowObject();
    grinder.BringBehindToBoss();
  }

  float skillBeginTime = 1, skillEndTime = 0.5f;
  SkillStatField durationField, areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_001_auto_002);

// Each batch comes to another third of the floor.
class fight_actorcomp_control_skill_monster_weapon_001_auto_003_minionspawner
    : public fight_actorcomp_control_skill_shared_minionspawner {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_minionspawner);

  // The place is read here and the counter moves on later, in OnSpawnMinionBegin. With the order
  // shuffled to Right, Left, Center, the first batch reads index 0 and goes right, and the second
  // reads 1 and goes left.
  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_minionspawner::Initialize(actor);
    if (const auto weapon_actor = Caster<ChiefLadle>())
      minionSpawnInfo.spawnShapePivot = weapon_actor->GetSpawnMinionPivot();
  }

 private:
  void OnSpawnMinionBegin() override {
    // The last batch closes the set at this point, as it begins, and the boss picks its next skill
    // from the other set.
    if (const auto weapon_actor = Caster<ChiefLadle>()) weapon_actor->OnMinionSpawnPlayed();
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_weapon_001_auto_003_minionspawner);
