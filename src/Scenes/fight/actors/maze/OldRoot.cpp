/*
 * Runs the earth boss and the minions that sleep on its body. Each health block that the boss
 * loses in its upper health range wakes a minion, which leaps to a side of the floor and is then
 * pulled back towards the middle. Hits push it outwards; if it stays near the boss long enough it
 * falls asleep, heals the boss by one block and glides back to its bone. The minion's status, the
 * attatching flag and its timers carry this cycle, while the spawner component holds the list that
 * both the boss and the puller go through.
 */
#include "Scenes/fight/actors/maze/OldRoot.h"

#include <algorithm>
#include <cmath>

#include "Data/Skills/SkillTable.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Field.h"

using OldRoot = fight_actor_animate_character_monster_maze_earthboss;
using Radish = fight_actor_animate_character_monster_maze_earthbossMinion;
using RadishSpawner = fight_actorcomp_optional_maze_earthboss_minionSpawner;

DESCRIBE(fight_actor_animate_character_monster_maze_earthboss, fight_actor_animate_character_monster_boss,
         minionSpawner, bossHPRate, beamSkillID);

void OldRoot::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  beamSkill = skill->GetSkill(beamSkillID);
  if (!beamSkill) return LogError(characterCode, " has no skill ", beamSkillID);
  // The count starts full, so the first beam comes on the first update in which the boss is able
  // to act. The cooltime is read once and does not follow later rank changes.
  beamSkillCooltimeCount = beamSkillCooltime = beamSkill->GetCurrentCasterRankSnapshot()->data.cooltime;
}

void OldRoot::Update_Playing() {
  fight_actor_animate_character_monster_boss::Update_Playing();
  // Returning before the count is raised means that the cooltime stands still while the boss is
  // waking or invalid.
  if (!beamSkill || IsInvalid() || control->Is(status::Awake)) return;
  if (beamSkillCooltimeCount >= beamSkillCooltime) {
    skill->CastRuntimeSkill(beamSkill, nullptr);
    // Subtracting keeps the excess: with a cooltime of 5 and a count of 5.01, 0.01 carries over,
    // so the rhythm does not drift with the frame length.
    beamSkillCooltimeCount -= beamSkillCooltime;
  }
  beamSkillCooltimeCount += Step();
}

// Numbers the blocks above bossHPRate from 1 upwards; 0 means at or below it. If bossHPRate were
// 0.5 and kBlockPercent 5, a rate of 0.72 would give 22 / 5 = 4.4, so block 5.
int OldRoot::CalculateHPBlock(float hp, float hp_max) const {
  const float rate = hp / hp_max;
  if (rate <= bossHPRate) return 0;
  // Full health is counted as 0.999, or it would land in a block of its own: with the same
  // numbers, 50 / 5 + 1 = 11 instead of 49.9 / 5, cut to 9, + 1 = 10.
  const float percent = ((std::abs(1 - rate) < 1e-6f ? 0.999f : rate) - bossHPRate) * 100;
  return static_cast<int>(percent / kBlockPercent) + 1;
}

OldRoot::HealthDecrementInfo OldRoot::DecrementHealth(float amount, const HitOption& hit) {
  constexpr int kFullBlocks = 10;
  // Must be taken before the base lowers the health, since the difference between the two block
  // numbers is what wakes minions.
  const int before = CalculateHPBlock(hpNow(), stat->HPMax());
  const HealthDecrementInfo info = fight_actor_animate_character_monster_boss::DecrementHealth(amount, hit);
  // A killing blow wakes nobody, as OnActorDying is there to finish the minions off.
  if (hpNow() <= 0 || before > kFullBlocks) return info;
  // One hit may cross several blocks: from 8 to 6 wakes two minions. The loop relies on PlayStatus
  // taking the woken one out of its sleeping status, so that the next search finds another. With
  // no sleeper left, the loss has no effect.
  for (int lost = before - CalculateHPBlock(hpNow(), stat->HPMax()); lost > 0; --lost) {
    if (Radish* sleeper = minionSpawner->GetSleepingMinion()) sleeper->control->PlayStatus(status::Awake);
  }
  return info;
}

void OldRoot::OnActorDying(fight_actor* death_instigator) {
  fight_actor_animate_character_monster_boss::OnActorDying(death_instigator);
  minionSpawner->KillAllMinions();
}

DESCRIBE(fight_actorcomp_optional_maze_earthboss_minionSpawner, fight_actorcomp_optional, minionCharacterIDs);

void RadishSpawner::Initialize(fight_actor* actor) {
  fight_actorcomp_optional::Initialize(actor);
  // The list is rebuilt for each use of the boss. Ids without a monster row are skipped and take
  // up no seat.
  spawnedMinions.clear();
  for (const std::string& id : minionCharacterIDs) {
    if (const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(id)) SpawnMinion(*row);
  }
}

void RadishSpawner::SpawnMinion(const data_character_element_monster& row) {
  // The seat is the index the minion is about to get. It doubles as the name of its bone, "0", "1"
  // and so on, and decides the side it leaps to: even seats left, odd ones right.
  const size_t seat = spawnedMinions.size();
  const Radish::InitData record(actor, std::to_string(seat), seat % 2 == 0 ? KervoPivot::Left : KervoPivot::Right);
  const Vec3 at{Vec2(actor->colliderholder->moveCollision()->Center()), 0};
  // The entry is added even if the cast fails, so seats keep counting up and readers of the list
  // must cope with an empty one.
  spawnedMinions.emplace_back(dynamic_cast<Radish*>(fight_manager::ins->actors->SpawnMonster(
      row.prefab_character_fight(), actor, at, MonsterLayer::Stage, record, false)));
}

Radish* RadishSpawner::GetSleepingMinion() const {
  for (const Use<Radish>& minion : spawnedMinions) {
    // A minion still falling asleep counts as a sleeper, so a block lost right after it dozed off
    // can wake it again.
    if (minion && (minion->control->Is(status::Sleep) || minion->control->Is(status::EnterSleep))) return minion.Get();
  }
  return nullptr;
}

void RadishSpawner::KillAllMinions() {
  for (const Use<Radish>& minion : spawnedMinions) {
    if (fight_actor::IsAlive(minion.Get())) minion->Suicide();
  }
}

// Draws the woken minions to the middle of the floor, where the boss stands.
class fight_actorcomp_optional_maze_earthboss_minionPuller : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, reachBossAfter);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_optional::Initialize(actor);
    actor_maze = dynamic_cast<OldRoot*>(actor);
  }

  void Update_Playing() override {
    if (!fight_actor::IsInvalid(actor_maze) && !actor_maze->isStunned) PullMinions();
  }

 private:
  // The speed that covers the way from the boss to the right edge in reachBossAfter seconds: 6
  // units in 12 seconds make 0.5 per second. Minions on the left are pulled at the same speed.
  float pullVelocity() const { return (PlayArea().XMax() - X(actor_maze)) / reachBossAfter; }

  void PullMinions() {
    for (const Use<Radish>& minion : actor_maze->minionSpawner->GetSpawnedMinions()) {
      if (fight_actor::IsInvalid(minion.Get())) continue;
      // The minus turns the side a minion stands on into the direction back to the middle.
      minion->physics->SetVelocityX(-Side(X(minion.Get()) - PlayArea().Center().x) * pullVelocity(), false);
    }
  }

  float reachBossAfter = 12;
  Ref<OldRoot> actor_maze;
};
REGISTER_CLASS(fight_actorcomp_optional_maze_earthboss_minionPuller);

DESCRIBE(fight_actor_animate_character_monster_maze_earthbossMinion, fight_actor_animate_character_monster,
         attatchBackCurve, reachTime);

void Radish::Initialize(const Value& value) {
  fight_actor_animate_character_monster::Initialize(value);
  initData = std::dynamic_pointer_cast<const InitData>(init_data);
  zPosMover = {};
  // Without its own kind of init data, or without a spawner, there is no bone, and the minion
  // stays where it was put.
  attatchMinionTo = initData && spawner() ? spawner()->GetBoneObject(initData->attatchBoneName) : nullptr;
  attatchBoneFollower = nullptr;
  if (attatchMinionTo) {
    // Put on the bone before the follower is attached, so that following starts from the right
    // place.
    GetNode().SetWorldPosition(attatch_to());
    attatchBoneFollower = &FollowObject::AttatchAndFollow(GetNode(), attatchMinionTo.Get(), false, true);
  }
  physics_newton = dynamic_cast<fight_actorComp_physics_newton*>(physics.Get());
  // Asleep, it hangs on the boss's body, and gravity would drag it off.
  physics_newton->SetGravityModifier(0);
  MakeImmune(Immunity::Permanent, {StatusEffectType::Taunt});
  attatching = canTap = false;
  carriedHealth.Stop();
  // Half a second each: one times the glide back to the bone, the other how long the minion must
  // linger near the boss before it sleeps.
  attatchTimer = enterSleepTimer = KervoTimer(0.5f);
  sortingLayerComponent()->sortingLayerAllocMode = SortingLayerComponent::SortingLayerAllocMode::Fixed;
  // Also undoes the raised sorting order if its last use ended with the minion in front.
  StepForward(false);
}

bool Radish::IsOffTheFloor() const {
  // The Awake status counts too, because the minion is then still in the air on its way to the
  // floor.
  return control->Is(status::Sleep) || control->Is(status::Awake) || control->Is(status::EnterSleep);
}

void Radish::OnStateAwoken() {
  StepForward(true);
  // Following has to pause before the leap, or the bone would keep pulling the minion back.
  Follow(false);
  GetNode().SetLocalRotation({1, 0, 0, 0});
  // Depth takes the same reachTime as the parabola, so both arrive together.
  zPosMover.Initialize(GetNode(), Position().z, fight_manager::ins->play_area_z(), reachTime);
  MoveParabolasOnAwake();
  attatching = false;
}

void Radish::MoveParabolasOnAwake() {
  physics_newton->SetGravityModifier(1);
  const Rect body = colliderholder->moveCollision()->Bounds();
  // Half the body plus a gap keeps the minion inside the edge: with a width of 1 and a left edge
  // at -5, it lands at -4.4. Adding half the height below puts its feet, not its centre, on the
  // ground line.
  const float margin = body.width / 2 + 0.1f;
  const bool toLeft = initData && initData->spawnTo == KervoPivot::Left;
  const Vec2 landing{toLeft ? PlayArea().x + margin : PlayArea().XMax() - margin, PlayArea().y + body.height / 2};
  physics_newton->MoveParabolas(Position(), landing, reachTime, false);
}

void Radish::OnStateAwakeDone() {
  // If the fight ended during the leap, the minion becomes neither tappable nor marked.
  if (!Playing()) return;
  canTap = true;
  static const Template* const kHealth = Template::Load("prefabs/effect/public/carried_health");
  carriedHealth = HangOnBar(kHealth, *this);
}

void Radish::OnEnterSleep() {
  if (auto* boss = dynamic_cast<fight_actor_animate*>(spawner()); !fight_actor::IsInvalid(boss)) {
    // Gives back one block's worth of health, so losing that block again can wake a minion again.
    // A boss that is already invalid gets nothing, but the minion goes to sleep all the same.
    boss->RestoreHealth(OldRoot::kBlockPercent / 100.0f * boss->stat->HPMax(), true, true, true);
    fight_manager::ins->smartGuide->bossHealedBy = characterCode;
  }
  // Clears marks, orders, effects and motion first, so that nothing from its time on the floor
  // disturbs the glide set up below.
  Wrapup();
  carriedHealth.Stop();
  physics_newton->SetGravityModifier(0);
  StepForward(false);
  canTap = false;
  attatch_from = Position();
  attatching = true;
  attatchTimer.Restart();
  // Runs as long as the glide, since both timers were set to the same 0.5 seconds.
  zPosMover.Initialize(GetNode(), Position().z, attatch_to().z, enterSleepTimer.time_to_count());
}

void Radish::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  if (attatching) {
    GlideBack();
  } else if (IsInteractive()) {
    DozeOffNearBoss();
  }
  // Comes last because GlideBack writes the whole position; the mover then puts its own depth over
  // that.
  zPosMover.Update(Step());
}

void Radish::GlideBack() {
  // A minion killed on the way back stays where it is instead of being drawn on to the bone.
  if (isDead) {
    attatching = false;
    return;
  }
  const float way = attatchTimer.count_percentage();
  attatching = way < 1;
  // The last frame ignores the curve and uses 1, so the minion ends exactly on its bone even if
  // the curve does not. The bone's position is read anew each frame, which lets the glide meet a
  // moving boss.
  const float eased = attatching ? engine::Clamp01(attatchBackCurve.Evaluate(way)) : 1;
  GetNode().SetWorldPosition(attatch_from + (attatch_to() - attatch_from) * eased);
  if (!attatching) Follow(true);
  attatchTimer.Count(Step());
}

void Radish::DozeOffNearBoss() {
  // Being more than 1 unit away starts the wait over, so the half second near the boss has to be
  // unbroken. Without a spawner the wait keeps restarting and the minion stays awake.
  if (!spawner() || std::abs(Position().x - X(spawner())) > 1) return enterSleepTimer.Restart();
  if (!enterSleepTimer.Finished()) return enterSleepTimer.Count(Step());
  control->PlayStatus(status::EnterSleep);
}

HitResult Radish::OnHit(fight_skill_subaction* subaction_from, fight_actor* damageCauser, const HitOption& hitOption) {
  const HitResult result = fight_actor_animate_character_monster::OnHit(subaction_from, damageCauser, hitOption);
  // Damage is dealt by the base first; the push is extra and is left out for hits without damage
  // and for minions that are entangled or not interactive.
  if (!IsInteractive() || isEntangled || hitOption.raw_damage <= 0) return result;

  const bool onlyNudged = ShouldAdjustPushedDistance(subaction_from, hitOption);
  // Lets a full push run on. That one averages 1.5 / 0.5 = 3 units per second and a nudge 0.02 /
  // 0.02 = 1, so a speed above 2 tells them apart.
  if (onlyNudged && physics->moveSelfBlocked() && std::abs(physics->currentVelocityX()) > 2) return result;
  const float seconds = onlyNudged ? 0.02f : 0.5f, distance = onlyNudged ? 0.02f : 1.5f;
  physics->BlockMove(true, false, seconds);
  // Pushes away from the middle of the floor, whichever side the hit came from, and so works
  // against the puller.
  physics->SetVelocityXByDistance(Position().x > PlayArea().Center().x ? distance : -distance, seconds, true);
  return result;
}

// These come many at a time, or are split.
bool Radish::ShouldAdjustPushedDistance(fight_skill_subaction* subaction_from, const HitOption& hitOption) {
  // Compared as prefixes, so longer names that begin with one of these count as well.
  constexpr std::string_view kFlurries[] = {"hero_008_default_000", "hero_008_active_000", "hero_000_active_000",
                                            "hero_001_active_000",  "hero_005_active_000", "hero_006_active_000"};
  if (!subaction_from) return false;
  const fight_skill& from = *subaction_from->skill();
  if (std::ranges::any_of(kFlurries, [&](auto name) { return from.skillName().starts_with(name); })) return true;
  // For default attacks, a hit whose damage differs from its action's is taken as a share: an
  // action of 100 dealt as four hits of 25 nudges four times instead of pushing four times.
  return from.skill_data->parent->skill_type == SkillType::Default &&
         hitOption.raw_damage != subaction_from->parent_action->raw_damage();
}

void Radish::DrawDamageText(float damage, InfoType infoType, bool isCritical, bool isHeal) {
  if (!IsInvalid()) fight_actor_animate_character_monster::DrawDamageText(damage, infoType, isCritical, isHeal);
}

void Radish::OnActorDying(fight_actor* death_instigator) {
  carriedHealth.Stop();
  // Skipped when the minion is already in its dying status, so that is not started twice; the base
  // call below runs either way.
  if (!control->Is(status::Dying)) {
    control->PlayStatus(status::Dying);
    physics_newton->SetGravityModifier(0);
    Halt();
  }
  fight_actor_animate_character_monster::OnActorDying(death_instigator);
}

void Radish::Follow(bool follows) {
  if (attatchBoneFollower) attatchBoneFollower->pauseFollow = !follows;
}

void Radish::StepForward(bool isInFront) {
  constexpr int kOrders = 10;
  // The difference of the two flags is 1, 0 or -1, so the order moves by 10 on a real change and
  // by nothing when the call is repeated. Without the exchange, repeated calls would add up.
  sortingLayerComponent()->sortingOrder += kOrders * (isInFront - std::exchange(inFront, isInFront));
  sortingLayerComponent()->Refresh();
}

void Radish::Halt() {
  // Additional velocity is kept apart from the minion's own, so clearing just one pair would leave
  // it drifting.
  physics->SetVelocityX(0, false);
  physics->SetVelocityY(0, false);
  physics->SetAdditionalVelocityX(0);
  physics->SetAdditionalVelocityY(0);
}

void Radish::Wrapup() {
  // The mark and the pending orders go together, so that no hero keeps acting on a minion that has
  // gone to sleep.
  fight_utils::UnMark_SkillTarget_Character(this);
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
  RemoveEveryStatusEffects();
  skinManager()->StopSkinEffectsOnDead();
  effectManager()->StopAndClearAllEffects();
  physics->ResetAllMoveBlockInfos();
  Halt();
}

void Radish::ZPosMover::Initialize(Node& node, float from, float to, float time) {
  // Held as a plain pointer, so the node must outlive the movement.
  target = &node;
  this->from = from;
  this->to = to;
  done = false;
  timer.Initialize(time);
}

bool Radish::ZPosMover::Update(float deltaTime) {
  if (done) return true;
  // Tested before the timer is advanced, so the closing frame writes exactly `to`. Only the depth
  // changes: moving from 2 to 0, half the time gives 1, while the other two coordinates are read
  // back from the node. Later calls return true without touching it.
  done = timer.Finished();
  target->SetWorldPosition({Vec2(target->WorldPosition()), done ? to : from + (to - from) * timer.count_percentage()});
  timer.Count(deltaTime);
  return done;
}
