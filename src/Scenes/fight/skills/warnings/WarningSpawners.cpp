// Skill objects by which a skill's table puts up warnings, without any code of its own. One whose time is 0 lasts until
// the blow.
#include "Presentation/Display/FollowObject.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/Spawning.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"
#include "Utilities/Layout/Extensions_Rect.h"

// Absolute centres the area on spawn_center_pos and Self on this object. WholePlayArea ignores
// width, offset and pivot.
enum class Fight_AreaPosType { Absolute = 1, Self, WholePlayArea };

// Puts up one warned area, at once or after a delay. The kinds differ in where the two times come from.
class WarnAreaSpawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, pos_type, snap_ground, spawn_center_pos, widthField, offset, area_pivot,
         flipPivotByCasterDirection, snap_play_area, destroyOnActorInvalid, followPlayAreaPivot, playAreaPivotToFollow,
         OPTIONAL(omenPrefab));

 protected:
  virtual float Wait() const = 0;
  virtual float TimeOnScreen() const = 0;

  // Not yet active.
  virtual Node* Obtain(const Fight_WarnSpawnerHelper::WarnAreaInitData& area) const {
    return Fight_WarnSpawnerHelper::ObtainWarnArea(area, false);
  }

 private:
  // Waits, puts the area up, and then either finishes or, for a later blow, stays alive for the
  // area's time so that the area can be tied to this object.
  Routine Play() override {
    EndIfCalledOff();
    const bool isOfLaterBlow = IsOfLaterBlow();
    // A delay of 0 must not reach UntilBlow, where 0 stands for the whole time until the blow;
    // here it means at once.
    const float wait = Wait() > 0 ? UntilBlow(Wait()) : 0;
    if (wait != 0) {
      KervoTimer delayTimer(wait);
      do {
        co_await NextFrame();
        delayTimer.Count(Step());
      } while (!delayTimer.Finished());
    }
    // The area goes with whoever put it up: with this object, which then stays until the blow.
    if (isOfLaterBlow && destroyOnActorInvalid) EndWhen([this] { return CasterIs(Invalid); });
    // A later blow ties the area to this object even without destroyOnActorInvalid. Otherwise that
    // flag decides between the caster and no tie.
    const Use<Node> warning = PutUp(isOfLaterBlow ? Tie::Self : destroyOnActorInvalid ? Tie::Caster : Tie::None);
    // After a real wait, frames have already passed, so only the immediate case has to give one up
    // before the follower is looked for.
    if (wait == 0) {
      // The subaction makes this object follow only after it was initialised.
      StepAlways();
      co_await NextFrame();
    }
    if (warning && FollowsAttatchPoint()) HandOverFollowing(*warning);
    if (!isOfLaterBlow) co_return;
    // Measured again rather than kept from PutUp, since an area placed by Self depends on a
    // position that may have changed during the frame above.
    const Rect area = GetWarnRect();
    const Held omen = Fx(omenPrefab, Ground(area.Center().x), {.width = area.width});
    co_await Delay(TimeOnScreen());
  }

  // The area is obtained inactive, given its data and its follower, and only then activated, so
  // that it doesn't start before it is set up. With no first target it simply doesn't follow.
  Node* PutUp(Tie tie) {
    Fight_WarnSpawnerHelper::WarnAreaInitData area(WarnsFor(tie), GetWarnRect(), TimeOnScreen(), tie != Tie::None);
    area.followWarnAreaPivot = followPlayAreaPivot;
    area.playAreaPivotToFollow = playAreaPivotToFollow;
    area.announcer = actor.Get();
    Node* warning = Obtain(area);
    if (auto* target = FollowsAttatchPoint() ? target_actor_first() : nullptr) {
      FollowObject::AttatchAndFollow(*warning, &target->GetNode(), false, false);
    }
    warning->SetActive(true);
    return warning;
  }

  // Starts from the play area, whose height is kept. With centre x 2, offset x 1 and width 4, the
  // rect runs from 1 to 5 before the pivot shifts it. The caster's direction mirrors the pivot
  // only if flipPivotByCasterDirection is set; otherwise 1 is passed.
  Rect GetWarnRect() const {
    Rect rect = PlayArea();
    if (pos_type != Fight_AreaPosType::WholePlayArea) {
      const Vec2 center = pos_type == Fight_AreaPosType::Self ? Vec2(Position()) : spawn_center_pos;
      rect = Extensions_Rect::ApplyPivotToCenteredRect(Rect::Around(center + offset, {Stat(widthField), rect.height}),
                                                       area_pivot,
                                                       flipPivotByCasterDirection ? caster()->direction_x() : 1);
    }
    // Comes before the snap into the play area, so that the snap works on the final height.
    if (snap_ground) rect.y = PlayArea().y;
    return snap_play_area ? fight_manager::ins->SnapRectInsidePlayArea(rect) : rect;
  }

  bool FollowsAttatchPoint() const {
    const auto* spawning = dynamic_cast<const fight_skill_subaction_spawntype*>(subaction_from.get());
    return spawning && spawning->followAttatchPoint();
  }

  // To the figure's root: in a crowd its slots are drawn aside, and the blow isn't.
  void HandOverFollowing(Node& warning) {
    // Passes this object's following on to the warning, with the same offset and rotation
    // settings, and then lets go itself. Without a figure above the followed node, that node is
    // used directly. If this object follows nothing, the warning is left as it is.
    auto* own = GetNode().Get<FollowObject>();
    if (!own || !own->object_to_follow()) return;
    auto* figure = own->object_to_follow()->GetAbove<fight_actor_animate>();
    FollowObject::AttatchAndFollow(warning, figure ? &figure->GetNode() : own->object_to_follow(), own->keepOffset(),
                                   own->followZRotation());
    own->UnFollow();
  }

  Fight_AreaPosType pos_type = Fight_AreaPosType::Absolute;
  bool snap_ground = false;
  Vec2 spawn_center_pos{};
  SkillStatField widthField;
  Vec2 offset{};
  KervoPivot area_pivot = KervoPivot::Center;
  bool flipPivotByCasterDirection = true;
  bool snap_play_area = true;
  // For a later blow this ends the spawner when its caster becomes invalid, and the area goes with
  // it; otherwise it ties the area to the caster.
  bool destroyOnActorInvalid = false;
  bool followPlayAreaPivot = false;
  KervoPivot playAreaPivotToFollow = KervoPivot::Center;
  const Template* omenPrefab = nullptr;  // what already falls there
};

class fight_skill_warnarea_spawner : public WarnAreaSpawner {
 public:
  FIELDS(WarnAreaSpawner, delay, destroy_after);

 private:
  // Returned as it stands, because Play applies UntilBlow to the delay itself. TimeOnScreen has to
  // apply it here, since its callers use the result directly.
  float Wait() const override { return delay; }
  float TimeOnScreen() const override { return UntilBlow(destroy_after); }

  float delay = 0, destroy_after = 0;
};
REGISTER_CLASS(fight_skill_warnarea_spawner);

class fight_skill_warnareamaze_spawner : public fight_skill_warnarea_spawner {
 public:
  FIELDS(fight_skill_warnarea_spawner);

 private:
  // Only the kind of area differs; times, place and ties come from the base classes.
  Node* Obtain(const Fight_WarnSpawnerHelper::WarnAreaInitData& area) const override {
    return Fight_WarnSpawnerHelper::ObtainWarnAreaMaze(area, false);
  }
};
REGISTER_CLASS(fight_skill_warnareamaze_spawner);

class fight_skill_warnarea_byskillstat_spawner : public WarnAreaSpawner {
 public:
  FIELDS(WarnAreaSpawner, delayField, destroyAfterField);

 private:
  // Both times are looked up as stats at each call, and follow the same rule for UntilBlow as the
  // plain fields do.
  float Wait() const override { return Stat(delayField); }
  float TimeOnScreen() const override { return UntilBlow(Stat(destroyAfterField)); }

  SkillStatField delayField, destroyAfterField;
};
REGISTER_CLASS(fight_skill_warnarea_byskillstat_spawner);

// Puts up one warning for each target of its skill, or for the first few.
class WarnEachSpawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, limitWarnCounts, limitTargetCounts, destroy_after);

 protected:
  virtual void WarnOf(fight_actor_animate* target) = 0;
  // Does nothing by default, so a kind that warns only of figures passes over the skill's target
  // positions.
  virtual void WarnAt(Vec3 point) {}
  float TimeOnScreen() const { return UntilBlow(destroy_after); }

 private:
  Routine Play() override {
    // The limit holds for figures and points separately: with a limit of 2, five figures and three
    // points give four warnings. A limit of 0 or less counts as none.
    const auto first = [this](size_t all) {
      return limitWarnCounts && limitTargetCounts > 0 ? std::min<size_t>(all, limitTargetCounts) : all;
    };
    const Actors targets = target_actors();
    for (size_t i = 0; i < first(targets.size()); ++i) WarnOf(targets[i]);
    const std::vector<Vec3>& points = skill_snapshot()->runtime.targetInfo.target_positions();
    for (size_t i = 0; i < first(points.size()); ++i) WarnAt(points[i]);
    co_return;
  }

  float destroy_after = 1;
  bool limitWarnCounts = false;
  int limitTargetCounts = 1;
};

class fight_skill_warnminion_spawner : public WarnEachSpawner {
 public:
  FIELDS(WarnEachSpawner, warnMinionType);

 private:
  // Reduces the figure to where it stands now, so the warning marks a place and isn't given the
  // figure to follow.
  void WarnOf(fight_actor_animate* target) override { WarnAt(target->Position()); }
  void WarnAt(Vec3 point) override {
    Fight_WarnSpawnerHelper::ObtainWarnMinion(caster(), point, warnMinionType, TimeOnScreen(), true, true);
  }

  Fight_WarnSpawnerHelper::WarnMinionType warnMinionType = Fight_WarnSpawnerHelper::WarnMinionType::Small;
};
REGISTER_CLASS(fight_skill_warnminion_spawner);

class fight_skill_warntarget_spawner : public WarnEachSpawner {
 public:
  FIELDS(WarnEachSpawner, followTarget);

 private:
  void WarnOf(fight_actor_animate* target) override {
    Fight_WarnSpawnerHelper::ObtainTargetWarner(caster(), target, TimeOnScreen(), followTarget, true);
  }

  bool followTarget = false;
};
REGISTER_CLASS(fight_skill_warntarget_spawner);

// Ticks for as long as a warning lasts: the clip as often as it fits, each time when it would have ended.
class fight_skill_warn_timersfx : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, timer_sfx, delay, duration);

  void OnEnabled() override {
    // Without a caster there is nothing whose calling off could end it, so the ticking just runs
    // its course.
    if (caster()) EndIfCalledOff();
    Run(Tick());
  }
  void OnFightFinished(bool) override { End(); }

 private:
  Routine Tick() {
    // Taken before the delay, so the delay doesn't shorten the span that the clips are fitted
    // into.
    const float seconds = UntilBlow(duration);
    co_await WaitForSeconds_Fight(delay);
    Beat beat(timer_sfx ? static_cast<float>(timer_sfx->Length()) : 0);
    // Whole clips only: 3 seconds with a clip of 0.9 give 3 plays. A missing clip has a term of 0,
    // which gives no plays and avoids the division.
    const int total = beat.term > 0 ? static_cast<int>(seconds / beat.term) : 0;
    for (int plays = 0; plays < total; co_await NextFrame()) {
      // Makes up for several beats that fall due in one long frame, but stops at the total.
      for (; plays < total && beat.Due(); ++plays) Sfx(timer_sfx);
      beat.Count();
    }
  }

  const SoundClip* timer_sfx = nullptr;
  float delay = 0, duration = 0;
};
REGISTER_CLASS(fight_skill_warn_timersfx);
