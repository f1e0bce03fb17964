/*
 * Moves a play area along a hallway from one block to the next. The manager spawns the sleepers
 * and the chasing ghosts when it is initialized and gathers the blocks at the start of the fight.
 * In each frame it then drops the fallen from its list, goes on to the next block or reports the
 * pattern cleared, wakes the ghosts that the area has reached, and glides. Blocks watch the same
 * play area: until its right side comes near enough, they count as invalid.
 */
#include "Scenes/fight/actors/s3/Hallway.h"

#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/kit/Field.h"

using HallwayBlock = fight_actor_animate_character_monster_s3_hallwayblock;
using HallwayManager = fight_actor_inanimate_s3_hallwayscrollmanager;

DESCRIBE(fight_actor_animate_character_monster_s3_hallwayblock, fight_actor_animate_character_monster,
         activateThreashold);

void HallwayBlock::Initialize(const Value& value) {
  using enum StatusEffectType;
  fight_actor_animate_character_monster::Initialize(value);
  MakeImmune(Immunity::Long, {Stun, Taunt, Slow, Entangle});
  physics->BlockMove(false, true);
}

// With the right side at 20 and the default of 3, a block at 23 is active and one at 23.5 isn't.
bool HallwayBlock::ShouldActivate() const { return Position().x <= PlayArea().XMax() + activateThreashold; }

bool HallwayBlock::IsInvalid() const { return !ShouldActivate() || fight_actor_animate_character_monster::IsInvalid(); }

void HallwayBlock::Update_Playing() {
  fight_actor_animate_character_monster::Update_Playing();
  if (control->Is(status::Sleep) && ShouldActivate()) control->PlayStatus(status::Awake);
}

DESCRIBE(fight_actor_inanimate_s3_hallwayscrollmanager, fight_actor_inanimate_character_object, isWeeklyDungeonMode,
         playAreaMovespeedField, ghostMovespeedField, waitGhostAwake, cameraOffset, playAreaTargetWidth,
         playAreaScaleRecoverSpeed, cameraLerpSpeed);

// The positions are places on the ground, not distances from the play area. WakeGhosts() tests
// each ghost by itself, so the rows needn't be sorted.
const std::array<HallwayManager::MonsterPrespawnInfo, 14> HallwayManager::prespawnInfos{{
    {2.5f, "monster_s3_bigGhostBed", MonsterLayer::Minion_Big},
    {8.5f, "monster_s3_smallGhostClock", MonsterLayer::Minion_Small},
    {13, "monster_s3_smallGhostJar", MonsterLayer::Minion_Small},
    {14.5f, "monster_s3_bigGhostChandelier", MonsterLayer::Minion_Big},
    {22.5f, "monster_s3_bigGhostPiano", MonsterLayer::Minion_Big},
    {24.5f, "monster_s3_smallGhostChair", MonsterLayer::Minion_Small},
    {26, "monster_s3_smallGhostClock", MonsterLayer::Minion_Small},
    {28.5f, "monster_s3_bigGhostChandelier", MonsterLayer::Minion_Big},
    {31, "monster_s3_smallGhostJar", MonsterLayer::Minion_Small},
    {38.5f, "monster_s3_bigGhostBed", MonsterLayer::Minion_Big},
    {40.5f, "monster_s3_smallGhostJar", MonsterLayer::Minion_Small},
    {42.5f, "monster_s3_smallGhostClock", MonsterLayer::Minion_Small},
    {44.5f, "monster_s3_bigGhostPiano", MonsterLayer::Minion_Big},
    {47, "monster_s3_smallGhostChair", MonsterLayer::Minion_Small},
}};

// "monster_s3_bigGhostBed" becomes "monster_s3_bigGhostBedWeekly". The chasing ghosts have the
// same rows in both modes and don't pass through here.
std::string HallwayManager::InThisMode(std::string_view monsterId) const {
  return std::string(monsterId) + (isWeeklyDungeonMode ? "Weekly" : "");
}

void HallwayManager::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  prespawnMonsters.clear();
  awokenGhosts.clear();
  hallwayBlocks.clear();
  hallwayGhosts.clear();
  activeBlockIndex = 0;
  playAreaMoveStarted = false;
  glideSpeed = playAreaMovespeed();

  fight_manager& fight = *fight_manager::ins;
  fight.globalVar->Set(HallwayScrollManagerKey, this);
  // Cleared first, so that a second Initialize() doesn't leave two subscriptions, which would
  // gather the blocks twice.
  listening.Clear();
  listening.Add(fight.onFightBegin, this, &HallwayManager::OnFightBegin);
  SpawnSleepers();
  SpawnHallwayGhosts();
}

void HallwayManager::OnDisabled(bool initialized) {
  fight_actor_inanimate_character_object::OnDisabled(initialized);
  listening.Clear();
}

// They lie beyond the play area, so its sides must not draw them in.
void HallwayManager::SpawnSleepers() {
  for (const MonsterPrespawnInfo& info : prespawnInfos) {
    const std::string id = InThisMode(info.monsterId);
    const data_character_element* row = data::character().Get_element(id);
    if (!row) continue;
    fight_actor_animate* ghost = fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), this,
                                                                          Ground(info.prespawnX), info.monsterLayer);
    if (!ghost) continue;
    ghost->physics->snapInsidePlayAreaX = false;
    prespawnMonsters.emplace_back(ghost);
  }
}

void HallwayManager::SpawnHallwayGhosts() {
  const fight_manager& fight = *fight_manager::ins;
  for (const std::string_view id :
       {"object_s3_hallwayGhostA", "object_s3_hallwayGhostB", "object_s3_hallwayGhostC", "object_s3_hallwayGhostE"}) {
    const data_character_element* row = data::character().Get_element(id);
    if (!row) continue;
    hallwayGhosts.emplace_back(fight.actors->SpawnObject(row->prefab_character_fight(), InitializeData(this),
                                                         fight.GetPlayAreaPosOfPivot(KervoPivot::Left_Bottom)));
  }
  const KervoAnimationHelper* figure = hallwayGhosts.empty() ? nullptr : hallwayGhosts.front()->animation_helper();
  // The first ghost's Awake animation sets the wait for them all; without a ghost it is 0.
  ghostAwakeWaitTimer = KervoTimer(figure ? figure->GetAnimationDuration(status::Awake.name) : 0);
}

void HallwayManager::OnFightBegin() {
  for (const std::string_view id :
       {"monster_s3_hallwayBlockA", "monster_s3_hallwayBlockB", "monster_s3_hallwayBlockC"}) {
    if (auto* block = fight_manager::ins->actors->FindMonsterActor(InThisMode(id))) {
      // activeBlockIndex walks this order, A to C. A block that isn't found is left out, and the
      // next one moves up into its place.
      hallwayBlocks.emplace_back(block);
    } else {
      LogError("The hallway lacks its ", InThisMode(id));
    }
  }
  OnTargetPositionChanged();
}

fight_actor_animate* HallwayManager::activeBlock() const {
  return activeBlockIndex < hallwayBlocks.size() ? hallwayBlocks[activeBlockIndex].Get() : nullptr;
}

void HallwayManager::OnTargetPositionChanged() {
  const fight_actor_animate* block = activeBlock();
  if (!block) return;
  playAreaMoveStarted = true;
  // The centre at which the block stands on the area's right side: for a block at 40 and a width
  // of 20 it is 30.
  nextTargetPosition = block->Position().x - playAreaTargetWidth * 0.5f;
}

bool HallwayManager::IsWayFree() const {
  // Before the fight the list is empty and there is no active block, which mustn't pass for a
  // fallen one.
  return !hallwayBlocks.empty() && !IsAlive(activeBlock()) && !(isWeeklyDungeonMode && !awokenGhosts.empty());
}

void HallwayManager::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  // Done before IsWayFree(), which in weekly mode waits for this list to be empty.
  std::erase_if(awokenGhosts, [](const auto& ghost) { return !IsAlive(ghost); });
  if (IsWayFree()) {
    if (activeBlockIndex + 1 == hallwayBlocks.size()) {
      fight_manager::ins->referee->NotifyPatternClearedManual();
    } else {
      ++activeBlockIndex;
      OnTargetPositionChanged();
    }
  }
  WakeGhosts();
  Glide();
}

void HallwayManager::WakeGhosts() {
  const float seenTo = PlayArea().XMax();
  for (fight_actor_animate* ghost : prespawnMonsters) {
    if (!IsAlive(ghost) || ghost->Position().x > seenTo) continue;
    if (ghost->control->Is(status::Sleep)) {
      ghost->control->PlayStatus(status::Awake);
      awokenGhosts.emplace_back(ghost);
    }
    // At the play area's edge it would be pushed inwards by half its width at once.
    fight_actorComp_physics& mover = *ghost->physics;
    // A ghost at 22.5 with an offset of 1 wakes when the side reaches 22.5, and is held inside
    // from 23.5 on.
    if (ghost->Position().x + mover.snapOffsetX <= seenTo) mover.snapInsidePlayAreaX = true;
  }
}

void HallwayManager::Glide() {
  // The wait is counted only here. Until it is over neither area nor camera moves, though ghosts
  // within the area already wake.
  if (waitGhostAwake && !ghostAwakeWaitTimer.Finished()) return ghostAwakeWaitTimer.Count(Step());
  if (!playAreaMoveStarted) return;

  fight_stage& stage = *fight_manager::ins->stage;
  Rect area = PlayArea();
  const float goal = nextTargetPosition + cameraOffset;
  float center = area.Center().x;
  if (center < goal) center = std::min(center + Step() * glideSpeed, goal);
  area.x = center - area.width / 2;
  if (center >= nextTargetPosition) {
    // Past the target the area narrows by twice the overrun, which, once it has settled, keeps its
    // right side at the block. With a block at 40 and the defaults, the centre ends at 31.25, the
    // width at 17.5, and the sides at 22.5 and 40.
    area.width = playAreaTargetWidth - 2 * (center - nextTargetPosition);
  } else {
    // On the way there the width eases back to its full size; the clamp keeps a long step from
    // overshooting.
    area.width = engine::Lerp(area.width, playAreaTargetWidth, engine::Clamp01(Step() * playAreaScaleRecoverSpeed));
  }

  Node& camera = stage.fight_camera->GetNode();
  Vec3 view = camera.WorldPosition();
  const float viewGoal = area.Center().x + cameraOffset;
  // The camera trails behind its goal and is never set ahead of it, since the minimum pulls it
  // back.
  view.x = std::min(engine::Lerp(view.x, viewGoal, engine::Clamp01(Step() * cameraLerpSpeed)), viewGoal);
  camera.SetWorldPosition(view);
  stage.SetPlayAreaRect(area);
}

DESCRIBE(fight_actor_inanimate_s3_hallwayghost, fight_actor_inanimate_character_object);

void fight_actor_inanimate_s3_hallwayghost::Initialize(const Value& value) {
  // Its control asks for it.
  fight_manager::ins->globalVar->Set(HallwayGhostActorKey, this);
  // Comes after the key is set, so that whatever asks for it during this call finds this actor.
  fight_actor_inanimate_character_object::Initialize(value);
}

// For looking at a place in passing.
class fight_actor_inanimate_s3_playareascroll_test : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object);

 protected:
  void Update_Playing() override {
    fight_actor_inanimate_character_object::Update_Playing();
    Rect area = PlayArea();
    // The width is left as it is, so both sides travel to the right together, one unit for each
    // unit of step time.
    area.x += Step();
    fight_manager::ins->stage->SetPlayAreaRect(area);
  }
};
REGISTER_CLASS(fight_actor_inanimate_s3_playareascroll_test);
