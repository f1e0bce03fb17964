/*
 * Stores what each warning was asked to show and keeps its picture in place. Initialize takes the
 * shared data, which the getters in the header then read, and falls back to zero or none if it is
 * of another kind. After that the area may follow a pivot of the play area, the minion's sign
 * stays at its target, and the target's icon bobs with the fight's step.
 */
#include "Scenes/fight/actors/WarningActors.h"

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/markers/Markers.h"

DESCRIBE(fight_actor_inanimate_warnarea, fight_actor_inanimate);
DESCRIBE(fight_actor_inanimate_warnminion, fight_actor_inanimate, OPTIONAL(warnIcon));
// Not optional as above, since OnAwake and LateFrame use the icon without a check.
DESCRIBE(fight_actor_inanimate_warntarget, fight_actor_inanimate, warnIcon);

fight_actor_inanimate_warnarea::WarnAreaInitData::WarnAreaInitData(fight_actor* spawner, Rect warnArea,
                                                                   float destroy_after, bool destroyOnActorInvalid)
    : InitializeData(spawner),
      destroyOnActorInvalid(destroyOnActorInvalid),
      destroy_after(destroy_after),
      warnArea(warnArea) {}

fight_actor_inanimate_warnarea::WarnAreaInitData::WarnAreaInitData(fight_actor* spawner, Rect warnArea,
                                                                   float destroy_after, bool destroyOnActorInvalid,
                                                                   KervoPivot playAreaPivotToFollow)
    : WarnAreaInitData(spawner, warnArea, destroy_after, destroyOnActorInvalid) {
  // Update_Playing goes by this flag, because a default pivot cannot be told from a chosen one.
  followWarnAreaPivot = true;
  this->playAreaPivotToFollow = playAreaPivotToFollow;
}

void fight_actor_inanimate_warnarea::Initialize(const Value& value) {
  warnAreaInitData = value.AsShared<const WarnAreaInitData>();
  // destroy_after() adds this to the time it was told: 2 seconds postponed by 0.5 give 2.5. A
  // reused actor must not inherit it.
  postponed = 0;
  isOver = awaitsBlow = false;
  secondsOver = 0;
  fight_actor_inanimate::Initialize(value);
}

void fight_actor_inanimate_warnarea::Update_Playing() {
  fight_actor_inanimate::Update_Playing();
  if (!warnAreaInitData || !warnAreaInitData->followWarnAreaPivot) return;
  GetNode().SetWorldPosition(fight_manager::ins->GetPlayAreaPosOfPivot(warnAreaInitData->playAreaPivotToFollow));
}

void fight_actor_inanimate_warnminion::Initialize(const Value& value) {
  warnMinionInitData = value.AsShared<const WarnMinionInitData>();
  // target() reads the data stored just above, so the order matters. Without data the sign goes to
  // the origin.
  GetNode().SetWorldPosition(target());
  fight_actor_inanimate::Initialize(value);
}

fight_actor_inanimate_warntarget::WarnTargetInitData::WarnTargetInitData(fight_actor* spawner,
                                                                         fight_actor_animate* target,
                                                                         float destroy_after)
    : InitializeData(spawner), destroy_after(destroy_after), target(target) {}

// Once only: a later use would find the icon wherever its bobbing had left it.
void fight_actor_inanimate_warntarget::OnAwake() {
  fight_actor_inanimate::OnAwake();
  warnIconInitialLocalPos = warnIcon->LocalPosition();
}

void fight_actor_inanimate_warntarget::Initialize(const Value& value) {
  warnAreaInitData = value.AsShared<const WarnTargetInitData>();
  fight_actor_inanimate::Initialize(value);
}

void fight_actor_inanimate_warntarget::LateFrame() {
  animTime += FightContext::Step();
  // Reckoned from the resting place each frame, not from the last position, so the bobbing cannot
  // drift.
  warnIcon->SetLocalPosition(warnIconInitialLocalPos - Vec3(0, fight_marker::Dip(animTime), 0));
}
