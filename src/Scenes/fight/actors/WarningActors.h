#pragma once

#include <memory>

#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Math/KervoPivot.h"

// The actors of the three warnings. They keep what they were asked to show; their controls show and end it.
// Without data of its own kind, each answers zero, false or none.

class fight_actor_inanimate_warnarea : public fight_actor_inanimate {
 public:
  struct WarnAreaInitData : InitializeData {
    WarnAreaInitData(fight_actor* spawner, Rect warnArea, float destroy_after, bool destroyOnActorInvalid);
    // It keeps to that point of a play area that moves.
    WarnAreaInitData(fight_actor* spawner, Rect warnArea, float destroy_after, bool destroyOnActorInvalid,
                     KervoPivot playAreaPivotToFollow);

    bool destroyOnActorInvalid;
    float destroy_after;
    Rect warnArea;
    bool followWarnAreaPivot = false;
    KervoPivot playAreaPivotToFollow{};
    Use<fight_actor> announcer;  // whose blow it is; the spawner is whose end it may go with
  };

  static void Describe(Class<fight_actor_inanimate_warnarea>& c);

  void Initialize(const Value& value) override;
  float destroy_after() const { return warnAreaInitData ? warnAreaInitData->destroy_after + postponed : 0; }
  Rect warnArea() const { return warnAreaInitData ? warnAreaInitData->warnArea : Rect{}; }
  bool destroyOnActorInvalid() const { return warnAreaInitData && warnAreaInitData->destroyOnActorInvalid; }

  // What it warns of comes later than it was told.
  void Postpone(float seconds) { postponed += seconds; }

  std::shared_ptr<const WarnAreaInitData> warnAreaInitData;
  bool isOver = false;  // while its sign still fades
  float secondsOver = 0;
  bool awaitsBlow = false;  // it stays beyond its time, until its spawner ends

 protected:
  void Update_Playing() override;

 private:
  float postponed = 0;
};

class fight_actor_inanimate_warnminion : public fight_actor_inanimate {
 public:
  struct WarnMinionInitData : InitializeData {
    WarnMinionInitData(fight_actor* spawner, Vec3 target, float destroy_after)
        : InitializeData(spawner), destroy_after(destroy_after), target(target) {}

    float destroy_after;
    Vec3 target;
  };

  static void Describe(Class<fight_actor_inanimate_warnminion>& c);

  void Initialize(const Value& value) override;
  float destroy_after() const { return warnMinionInitData ? warnMinionInitData->destroy_after : 0; }
  Vec3 target() const { return warnMinionInitData ? warnMinionInitData->target : Vec3{}; }

  Ref<Node> warnIcon;

 private:
  std::shared_ptr<const WarnMinionInitData> warnMinionInitData;
};

// Its icon bobs.
class fight_actor_inanimate_warntarget : public fight_actor_inanimate {
 public:
  struct WarnTargetInitData : InitializeData {
    WarnTargetInitData(fight_actor* spawner, fight_actor_animate* target, float destroy_after);

    float destroy_after;
    Use<fight_actor_animate> target;
  };

  static constexpr int kLateOrder = LateStep::kFollowers;

  static void Describe(Class<fight_actor_inanimate_warntarget>& c);

  void Initialize(const Value& value) override;
  float destroy_after() const { return warnAreaInitData ? warnAreaInitData->destroy_after : 0; }
  fight_actor_animate* target() const { return warnAreaInitData ? warnAreaInitData->target.Get() : nullptr; }

  void LateFrame() override;

  Ref<Node> warnIcon;

 protected:
  void OnAwake() override;

 private:
  Vec3 warnIconInitialLocalPos{};
  std::shared_ptr<const WarnTargetInitData> warnAreaInitData;
  float animTime = 0;
};
