/*
 * Everything here hangs on one number, the progress of the background's clip, which is turned into
 * seconds and then into metres of belt. The stage control sets out the machines in Initialize,
 * collects the mallets and starts the clip when the fight begins, and then advances the clip by
 * hand each playing frame. From the new length it resizes the field, switches the machines on and
 * off and brings in the rolling pin and the doughs. Cast conditions and the component for things
 * lying on the belt ask the same control, so they keep in step with it.
 */
#include "Scenes/fight/actors/s3/Kitchen.h"

#include <algorithm>
#include <cmath>

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"

using StageControl = fight_actor_inanimate_s3_005stagecontrol;

namespace {

const FightVar<Use<StageControl>> S3005StageControlKey{"s3_005stagecontrol"};

constexpr std::string_view kBeltRuns = "Move";  // a state of the background's animator, and its trigger
constexpr float kBeltClipSeconds = 60, kNarrowestField = 0.5f;

// At work while the belt has run between those lengths. The place counts from the left end of the field.
constexpr struct {
  std::string_view objId;
  float triggerAfterScrolledLength, deactivateAfterScrolledLength, preloadAtScrollX;
} kMachines[] = {
    {"object_s3_005press", 9.6f, 21.6f, 19},     {"object_s3_005press", 9.6f, 21.6f, 23},
    {"object_s3_005press", 9.6f, 21.6f, 27},     {"object_s3_005press", 10.8f, 22.8f, 21},
    {"object_s3_005press", 10.8f, 22.8f, 25},    {"object_s3_005press", 10.8f, 22.8f, 29},
    {"object_s3_005sprinkle", 24, 36, 36},       {"object_s3_005sprinkle", 24, 36, 44},
    {"object_s3_005sprinkle", 25.6f, 37.6f, 40},
};

constexpr std::string_view kRollingPin = "monster_s3_005rollingPin", kDough = "monster_s3_doughBig";
constexpr float kRollingPinAfterLength = 4;

// Comes some time after a mallet has been broken, and at the latest when the belt has run for `timeout` seconds.
constexpr struct {
  float spawnAtX, timeout;
  // This is the number a mallet is given in OnFightBegin. It must stay within 0 to 2, since it is
  // used as an index into hammerBrokenTimes.
  int brokenHammerIndex;
  float delayAfterHammerBroken;
} kDoughs[] = {{0, 20, 0, 0}, {-8, 25, 0, 5}, {0, 40, 1, 0}, {-8, 45, 1, 5}};

void SpawnOnBelt(StageControl& control, std::string_view monsterId, float x, MonsterLayer layer) {
  const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(monsterId);
  // An id without a row brings in nothing.
  if (row) fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), &control, Ground(x), layer, false);
}

fight_skill_castcondition::Rule MayPoundAfter(float scrolledLength) {
  return [scrolledLength](fight_actor& mallet) {
    // The control is only looked up, so that asking whether a skill may be cast never creates one.
    // A mallet further back has to wait even when the length is reached, because only the active
    // one passes.
    const StageControl* control = StageControl::IfThere();
    return control && control->activeHammer() == &mallet && control->GetScrolledLength() >= scrolledLength;
  };
}

}  // namespace

CAST_CONDITION(OfAnybody(MayPoundAfter(12.08f)), "monster_s3_005hammerB_default_000");
CAST_CONDITION(OfAnybody(MayPoundAfter(28.5f)), "monster_s3_005hammerC_default_000");
// The stage control renews this variable every playing frame, so these skills are open just as
// long as the machine's stretch of belt lasts.
CAST_CONDITION(OfVariable(activated), "object_s3_005press_default_000", "object_s3_005sprinkle_default_000");

DESCRIBE(fight_actor_inanimate_s3_005stagecontrol, fight_actor_inanimate_character_object, scrollTimeField,
         totalAreaField, OPTIONAL(beltSound));

StageControl* StageControl::Get_Instance() { return OncePerFight(S3005StageControlKey, "object_s3_005stagecontrol"); }

StageControl* StageControl::IfThere() { return fight_manager::ins->globalVar->Get(S3005StageControlKey).Get(); }

void StageControl::Initialize(const Value& value) {
  fight_actor_inanimate_character_object::Initialize(value);
  scrollTime = scrollTimeField.GetValue(this);
  totalArea = totalAreaField.GetValue(this);
  hammers.clear();
  active = 0;
  // Taken before anything narrows the field. It is the distance at which a mallet starts to push
  // the edge, and the width the field may regain.
  play_area_initial_size = PlayArea().width;
  // Prepare only appends. Machines left from an earlier Initialize would shift the places that Run
  // matches with kMachines.
  timelineRunner = {};
  timelineRunner.Prepare(*this);
  spawnRunner = {};
  fight_manager::ins->globalVar->Set(S3005StageControlKey, this);
  // The mallets are looked for only then; until that moment there is no active one, and nothing
  // can count as broken.
  fight_manager::ins->onFightBegin.AddOnce(this, &StageControl::OnFightBegin);
}

bool StageControl::scrollStopped() const {
  const fight_actor* hammer = activeHammer();
  // With the left edge at -6 the belt halts once the last mallet is at -5.5 or further left.
  return hammer && IsLastHammer() && X(hammer) <= PlayArea().x + SCROLL_STOP_TOLERANCE;
}

float StageControl::GetScrolledTime() const {
  engine::Animator* belt = fight_manager::ins->stage->bgAnimator;
  // Until the animator has entered the belt's state the time is 0. After that, a progress of 0.25
  // with a scrollTime of 120 makes 30 seconds.
  return belt && belt->StateName() == kBeltRuns ? belt->StateProgress() * scrollTime : 0;
}

fight_actor* StageControl::activeHammer() const {
  return active < hammers.size() ? hammers[active].actor.Get() : nullptr;
}

// This is the mallet's own number, not its place in the list. If the second is missing, the place
// after the first is 1 but the number is 2.
int StageControl::activeHammerIndex() const { return active < hammers.size() ? hammers[active].index : -1; }

// The order of these calls is the order in which the mallets become active. They are collected
// before the belt is looked for, so they are known even on a floor without one.
void StageControl::OnFightBegin() {
  FindHammer("monster_s3_005hammerA", 0);
  FindHammer("monster_s3_005hammerB", 1);
  FindHammer("monster_s3_005hammerC", 2);
  engine::Animator* belt = fight_manager::ins->stage->bgAnimator;
  if (!belt) return LogError("The belt needs a floor with a bgAnimator");
  // The speed stretches the clip to scrollTime: at 120 seconds it is 60 / 120, or 0.5.
  // GetScrolledTime multiplies by the same scrollTime, so the two must agree. A scrollTime of 0
  // leaves the belt standing.
  belt->speed = scrollTime > 0 ? kBeltClipSeconds / scrollTime : 0;
  belt->SetTrigger(kBeltRuns);
  if (beltSound) beltSound->Play();
}

// One that is missing must not count as broken: the floor would be won at once.
void StageControl::FindHammer(std::string_view id, int index) {
  const fight_manager& fight = *fight_manager::ins;
  fight_actor* hammer = fight.actors->FindMonsterActor(id);
  if (hammer) return hammers.push_back({hammer, index});
  if (!fight.fightData->useDebugMonster()) LogError("The belt carries no ", id);
}

// The belt moves first, so that all later steps see this frame's length. A broken mallet is dealt
// with next, and in that frame the field is reset rather than narrowed. The runners come after
// that, since the doughs need the time at which the mallet broke.
void StageControl::Update_Playing() {
  fight_actor_inanimate_character_object::Update_Playing();
  RunBelt();
  if (TryChangeHammer()) {
    ResetPlayArea();
  } else if (!scrollStopped()) {
    ShrinkPlayArea();
  }
  HoldBackTroubles();
  timelineRunner.Run(*this);
  spawnRunner.Run(*this);
  if (!hammers.empty() && IsLastHammer() && !IsAlive(activeHammer())) {
    fight_manager::ins->referee->NotifyPatternClearedManual();
  }
}

void StageControl::Update_Paused() {
  fight_actor_inanimate_character_object::Update_Paused();
  // RunBelt resumes it in the next playing frame.
  if (beltSound) beltSound->Pause();
}

void StageControl::Update_FightDone() {
  fight_actor_inanimate_character_object::Update_FightDone();
  if (beltSound) beltSound->Stop();
}

// Only by hand, so that it stands still whenever the fight does.
void StageControl::RunBelt() {
  engine::Animator* belt = fight_manager::ins->stage->bgAnimator;
  if (beltSound) scrollStopped() ? beltSound->Stop() : beltSound->Resume();
  // Once the belt has stopped, the clip and with it the scrolled time stand still too, so no
  // further timeout in kDoughs can run out.
  if (belt && !scrollStopped()) belt->Advance(Step());
}

bool StageControl::TryChangeHammer() {
  // The last mallet is never passed over: it has to stay the active one, for its fall decides the
  // fight.
  if (hammers.empty() || IsLastHammer() || IsAlive(activeHammer())) return false;
  // The time must be noted before the step to the next mallet, after which the index would name
  // the wrong one.
  spawnRunner.hammerBrokenTimes[activeHammerIndex()] = GetScrolledTime();
  ++active;
  return true;
}

void StageControl::ShrinkPlayArea() const {
  const fight_actor* hammer = activeHammer();
  Rect area = PlayArea();
  // With the left edge at -6 and a first width of 12, nothing happens while the mallet is beyond
  // 6. From there the edge moves in at the speed of the belt, so it keeps up with a mallet that
  // the belt carries.
  if (!IsAlive(hammer) || X(hammer) > area.x + play_area_initial_size) return;
  area.width = std::max(area.width - scrollVelocity() * Step(), kNarrowestField);
  fight_manager::ins->stage->SetPlayAreaRect(area);
}

void StageControl::ResetPlayArea() const {
  const fight_actor* hammer = activeHammer();
  // Without a mallet to measure by, the field stays as it is.
  if (!hammer) return;
  Rect area = PlayArea();
  const float right = std::min(X(hammer), area.x + play_area_initial_size);
  area.width = std::clamp(right, kNarrowestField, play_area_initial_size) - area.x;
  fight_manager::ins->stage->SetPlayAreaRect(area);
}

// In so narrow a field nobody could step out of their way.
void StageControl::HoldBackTroubles() const {
  fight_manager_globalskillcooltime& cooltime = *fight_manager::ins->globalSkillCooltime;
  // Renewed each frame, this keeps the cooltime from running out while the field is 3 wide or
  // less. A longer cooltime is left alone, and once the field is wider the rest counts down as
  // usual.
  if (PlayArea().width <= STOP_WORLDEFFECT_STAGEWIDTH && cooltime.currentCooltimeLeft <= STOP_WORLDEFFECT_COOLTIME)
    cooltime.SetCurrentCooltime(STOP_WORLDEFFECT_COOLTIME);
}

void StageControl::TimelineRunner::Prepare(StageControl& parent) {
  const float left = PlayArea().x;
  // One metre outside the left edge, which stays put when the field is narrowed from the right.
  spawnAtPlayAreaX = left - 1;
  for (const auto& machine : kMachines) {
    const data_character_element* row = data::character().Find(machine.objId);
    // A machine without a row still takes a place in the list, as null, because Run finds its
    // lengths in kMachines by the same index.
    preloadedActors.push_back(row ? fight_manager::ins->actors->SpawnObject(row->prefab_character_fight(),
                                                                            InitializeData(&parent),
                                                                            Ground(left + machine.preloadAtScrollX))
                                  : nullptr);
  }
}

void StageControl::TimelineRunner::Run(StageControl& parent) {
  const float length = parent.GetScrolledLength();
  // The length stays beyond this mark for the rest of the fight, so the flag is what keeps it to a
  // single rolling pin.
  if (!rollingPinCame && length >= kRollingPinAfterLength) {
    rollingPinCame = true;
    SpawnOnBelt(parent, kRollingPin, spawnAtPlayAreaX, MonsterLayer::Minion_Big);
  }
  for (size_t i = 0; i < preloadedActors.size(); ++i) {
    const auto& machine = kMachines[i];
    // The start belongs to the stretch and the end doesn't: the first press works at 9.6 and has
    // stopped at 21.6. If the belt carries it from 19 metres, it is then 9.4 metres from the left
    // edge at the start and 2.6 beyond it at the end.
    const bool isAtWork =
        length >= machine.triggerAfterScrolledLength && length < machine.deactivateAfterScrolledLength;
    if (fight_actor* actor = preloadedActors[i]) actor->actor_variables.Set(activated, isAtWork);
  }
}

void StageControl::MonsterSpawnRunner::Run(StageControl& stageControl) {
  const float time = stageControl.GetScrolledTime();
  for (int i = 0; i < std::ssize(kDoughs); ++i) {
    // The array done has one place for each of the four rows in kDoughs, and has to grow with
    // them.
    if (done[i] || !Check(i, time, stageControl.activeHammerIndex())) continue;
    done[i] = true;
    SpawnOnBelt(stageControl, kDough, kDoughs[i].spawnAtX, MonsterLayer::Minion_Small);
  }
}

// The second dough waits 5 seconds after the first mallet: broken at 12, it brings the dough at
// 17. Broken at 22 it would be due at 27, but the timeout brings it at 25.
bool StageControl::MonsterSpawnRunner::Check(int dough, float scrolledTime, int activeHammerIndex) const {
  const auto& condition = kDoughs[dough];
  if (scrolledTime >= condition.timeout) return true;
  const float broken = GetHammerBrokenTime(condition.brokenHammerIndex);
  // A time of -1 means not broken, and has to be ruled out before the subtraction, which would
  // otherwise give a positive wait. For a mallet that was never found only the timeout is left.
  return broken >= 0 && condition.brokenHammerIndex < activeHammerIndex &&
         scrolledTime - broken >= condition.delayAfterHammerBroken;
}

// Lies on the belt, and goes where that goes.
class fight_actorcomp_optional_s3_005followstage : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional);

  void Update_Playing() override {
    // Asked for on the first playing frame and kept from then on.
    if (!stageControl) stageControl = StageControl::Get_Instance();
    if (!stageControl || stageControl->scrollStopped()) return;
    // The same speed narrows the field, so whatever lies on the belt and the field's edge move
    // together.
    GetNode().SetWorldPosition(actor->Position() - Vec3(stageControl->scrollVelocity() * Step(), 0, 0));
  }

 private:
  Use<StageControl> stageControl;
};
REGISTER_CLASS(fight_actorcomp_optional_s3_005followstage);

// It stands on the belt like a wall, and cannot be reached before that has brought it near.
class fight_actor_animate_character_monster_s3_005hammer : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster, activateThreashold);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    MakeImmune(Immunity::Long,
               {StatusEffectType::Stun, StatusEffectType::Taunt, StatusEffectType::Slow, StatusEffectType::Entangle});
    physics->BlockMove(false, true);
  }

  bool IsInvalid() const override {
    // With the right edge at 6 and a threshold of 3, a mallet counts as invalid from 9 onwards.
    // The edge follows the active mallet, so those further back become valid only as they draw
    // near.
    return Position().x >= PlayArea().XMax() + activateThreashold || fight_actor_animate_character_monster::IsInvalid();
  }

 private:
  float activateThreashold = 3;
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_005hammer);

class fight_actor_animate_character_monster_s3_005rollingPin : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    MakeImmune(Immunity::Long,
               {StatusEffectType::Stun, StatusEffectType::Taunt, StatusEffectType::Slow, StatusEffectType::Entangle});
    physics->BlockMove(false, true);
    // Set afresh here, so that the variable has a value even for one that never gets to Suicide.
    actor_variables.Set(IS_SUICIDED, false);
  }

  void Suicide() override {
    // Set before the base call, so that whatever reacts to the end already finds it. An end that
    // doesn't come through Suicide leaves it false.
    actor_variables.Set(IS_SUICIDED, true);
    fight_actor_animate_character_monster::Suicide();
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_005rollingPin);
