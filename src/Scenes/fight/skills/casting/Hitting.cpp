/*
 * Carries out the two ways a skill's part hits: through boxes placed in the play area, or directly
 * on chosen targets. Both read their numbers from the snapshot taken for the cast, find their
 * targets, strike them and then apply decorations to those still there. Because a strike can
 * remove a target in the middle of this, the lists are kept as checked handles instead of plain
 * pointers. Both strike through the same helper, which adds damage over time after the hit.
 */
#include "Scenes/fight/skills/casting/Hitting.h"

#include <algorithm>

#include "Data/Skills/Layers.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/DebugLines.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Collision.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Layout/Extensions_Rect.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

constexpr float kWholePlayArea = -1;
constexpr float kOutlineSeconds = 0.5f;

// A hit may send a target back to its pool, and what that leaves behind may come out in the very same copy.
class HeldTargets {
 public:
  explicit HeldTargets(const Actors& targets) : uses(targets.begin(), targets.end()) {}

  void ForEach(auto action) const {
    for (const Use<fight_actor_animate>& target : uses) {
      // Tested right before each action, because an action on an earlier target may have ended
      // this one's use.
      if (target) action(*target);
    }
  }
  // Gives plain pointers again, valid only until the next hit, so ask for them anew after
  // striking.
  Actors StillThere() const {
    Actors there;
    ForEach([&](fight_actor_animate& target) { there.push_back(&target); });
    return there;
  }

 private:
  std::vector<Use<fight_actor_animate>> uses;
};

void StrikeWith(fight_skill_subaction& from, fight_actor_animate& target, bool playHitFx, Vec2 force,
                const std::optional<SkillDOTRuntime>& dot) {
  // Made before the hit, so that the test below notices when the hit itself removed the target.
  // Otherwise the damage over time could land on a copy that is no longer the same actor.
  const Use<fight_actor_animate> struck = &target;
  target.OnHit(&from, from.caster(),
               HitOption::GetBuilder(&from).WithPlayHitFx(playHitFx).WithPhysicsForce(force).Build());
  if (dot && struck) target.OnHitDOT(&from, from.caster(), *dot);
}

// Falls back to the actor's own position when it has no such bone or slot.
Vec3 PlaceOfAnchor(const Node* anchor, const fight_actor& actor) {
  return anchor ? anchor->WorldPosition() : actor.Position();
}

}  // namespace

fight_skill_subaction_hitbox::snapshot::snapshot(const fight_skill_subaction* parent, int rank)
    : snapshot_subaction(parent, rank) {
  // The cast is unchecked: this snapshot may only be made for a part whose data is a hit box.
  const auto& box = static_cast<const data_skillsubaction_element_hitbox&>(*parent->data);
  const SkillStat& stat = parent->skill()->GetSnapshot(rank)->skillStat();
  const Rect area = fight_manager::ins->play_area_rect();
  const float width = box.widthField.GetValue(stat);
  // The height is always that of the play area; only the width comes from data. In an area 18
  // wide, a width of 3 stays 3 and -1 becomes 18.
  hitbox_size = {width == kWholePlayArea ? area.width : width, area.height};
  summonInfo = box.summonInfo;
  limit_targets = box.limit_targets;
  max_targets = box.max_targets;
  physicsForce = box.physicsForceField.GetValue(stat);
  physicsForcePivot = box.physicsForcePivot;
  if (box.applyDOT) dot.emplace(stat, box.dotData);
  // What follows concerns only the effect. Without one the prefab stays unset, which
  // PerformSubaction takes as nothing to play, so fields needed by every hit box belong above this
  // line.
  if (!box.spawnFX) return;
  fx_prefab = box.fx_prefab();
  fxPivotInsideHitbox = box.fxPivotInsideHitbox;
  fxFollowHitboxWidth = box.fxFollowHitboxWidth;
}

// Each box is searched only when its turn comes, after the earlier boxes have struck. A target
// that stands in two boxes can therefore be struck by both.
void fight_skill_subaction_hitbox::PerformSubaction() {
  for (const Rect& hitbox : GetHitboxRects(caster())) {
    attack_hit_targets(hitbox, FindInside(hitbox));
    engine::DebugLines::Box(hitbox, fight_manager::ins->play_area_z(), engine::DebugLines::kRed, kOutlineSeconds);
    if (Taken().fx_prefab) PlayHitboxEffect(hitbox);
  }
}

fight_skill_subaction_hitbox::Rects fight_skill_subaction_hitbox::GetHitboxRects(const fight_actor* caster) const {
  const fight_manager& fight = *fight_manager::ins;
  const SummonInfo& summon = Taken().summonInfo;
  Rects rects = PlaceRects(*caster);
  for (Rect& rect : rects) {
    if (summon.snap_playarea) rect = fight.SnapRectInsidePlayArea(rect);
    // Comes after the play area snap, so the ground has the last word on the height.
    if (summon.snap_ground) rect.y = fight.ground_y();
  }
  return rects;
}

// With its pivot there, mirrored by the caster's facing.
Rect fight_skill_subaction_hitbox::RectAt(Vec2 position, const fight_actor& caster) const {
  const KervoPivot pivot = Extensions_Rect::GetDirectionAppliedPivot(Taken().summonInfo.pivot, caster.direction_x());
  return Extensions_Rect::ApplyPivotToCenteredRect(Rect::Around(position, Taken().hitbox_size), pivot);
}

fight_skill_subaction_hitbox::Rects fight_skill_subaction_hitbox::PlaceRects(const fight_actor& caster) const {
  using enum SummonInfo::summon_at;
  const fight_manager& fight = *fight_manager::ins;
  const SummonInfo& summon = Taken().summonInfo;
  // The offset lies on the facing side, whatever its sign.
  const auto beside = [&](const Node* anchor) {
    // Facing left (-1), an offset of 2 gives -2 and is flipped to -2, while an offset of -2 gives
    // 2 and stays -2. Either way the box lands on the left.
    const float ahead = summon.offset.x * caster.direction_x() >= 0 ? summon.offset.x : -summon.offset.x;
    return Rects{RectAt(Vec2(PlaceOfAnchor(anchor, caster)) + Vec2(ahead, summon.offset.y), caster)};
  };
  switch (summon.summon_at_type) {
    case Self: return beside(nullptr);
    case Self_Bone: return beside(caster.GetBoneObject(summon.boneName));
    case Self_Slot: return beside(caster.GetSlot(summon.summon_slot));
    case At_Targets:
      if (skill()->skill_data->skill_cast_target_type == TargetType::Point) return Spawn_Hitboxes_At_Points();
      return Spawn_Hitboxes_At_Characters();
    case Absolute: return {RectAt(summon.pos, caster)};
    case PlayAreaCenter: return {RectAt(fight.play_area_rect().Center(), caster)};
    // Here the pivot names a place in the play area, so the box is centred on it and is not
    // shifted or mirrored as in RectAt.
    case At_Pivot: return {Rect::Around(Vec2(fight.GetPlayAreaPosOfPivot(summon.pivot)), Taken().hitbox_size)};
  }
  LogInfo("summon_at what???");
  // An unknown type still yields one box, round the origin.
  return {Rect::Around({}, Taken().hitbox_size)};
}

fight_skill_subaction_hitbox::Rects fight_skill_subaction_hitbox::Spawn_Hitboxes_At_Points() const {
  return hitbox_rects_at_targets(skill()->GetLastTakenSnapshot()->runtime.targetInfo.target_positions());
}

fight_skill_subaction_hitbox::Rects fight_skill_subaction_hitbox::Spawn_Hitboxes_At_Characters() const {
  // Positions are read when the box is placed, so it appears where the targets are now and not
  // where they were at the cast.
  engine::InlineList<Vec3, 8> places;
  for (const auto* target : skill()->GetLastTakenSnapshot()->runtime.targetInfo.targets())
    places.push_back(target->Position());
  return hitbox_rects_at_targets(places);
}

fight_skill_subaction_hitbox::Rects fight_skill_subaction_hitbox::hitbox_rects_at_targets(
    std::span<const Vec3> target_positions) const {
  Rects rects;
  // One box per place, so a cast without targets makes no box and hits nobody.
  for (const Vec3 place : target_positions) rects.push_back(RectAt(Vec2(place), *caster()));
  return rects;
}

Actors fight_skill_subaction_hitbox::FindInside(const Rect& hitbox) const {
  // The layers come from the skill's own snapshot, not from this part's.
  const auto* layers = skill()->GetLastTakenSnapshot()->data.targetConditionRuntime.targetLayerInfo();
  if (!layers) {
    LogError(skill()->skillName(), " has a hit box, but names no layers to search");
    return {};
  }
  fight_manager_util_actorsearcher& searcher = *fight_manager::ins->actorSearcher;
  if (skill()->TargetTeam() == fight_actor::Team::Monster)
    return searcher.Find_InsideRect_Monsters(hitbox, layers->GetMonsterPriorities());
  return searcher.Find_InsideRect_Heroes(hitbox, layers->GetHeroPriorities());
}

void fight_skill_subaction_hitbox::attack_hit_targets(const Rect& hitbox, const Actors& targets) {
  const snapshot& taken = Taken();
  // Taken before the first strike, so that afterwards it can tell who is left to decorate.
  const HeldTargets found(targets);
  Actors nearest = targets;
  if (taken.limit_targets) {
    // Nearest to the box's centre by x alone; equal distances keep the searcher's order. With the
    // centre at 5, targets at 2, 6 and 9 are 3, 1 and 4 away, so a limit of 2 keeps those at 6 and
    // 2.
    std::ranges::stable_sort(nearest, {},
                             [&](const auto* target) { return std::abs(target->Position().x - hitbox.Center().x); });
    // A negative limit counts as 0, and then nobody is struck.
    nearest.truncate(std::max(taken.max_targets, 0));
  }
  HeldTargets(nearest).ForEach([&](fight_actor_animate& target) {
    StrikeWith(*this, target, parent_action->skillaction_data->playHitSFX, ForceOn(target, hitbox), taken.dot);
  });
  ApplyDecorations(found.StillThere());
}

Vec2 fight_skill_subaction_hitbox::ForceOn(const fight_actor_animate& target, const Rect& hitbox) const {
  // An actor that takes no part in the physics gets no force.
  if (!dynamic_cast<const IEnginePhysicsActor*>(&target)) return {};
  const float force = Taken().physicsForce;
  switch (Taken().physicsForcePivot) {
    case HitboxPhysicsForceDirType::FromHitboxCenter:
      return BrimvaleEnginePhysics::CalculateForce(&target, hitbox.Center(), force);
    case HitboxPhysicsForceDirType::FromCaster:
      return BrimvaleEnginePhysics::CalculateForce(&target, Vec2(caster()->Position()), force);
    // Straight up, wherever the target stands.
    case HitboxPhysicsForceDirType::FromGround: return {0, force};
    case HitboxPhysicsForceDirType::FromRandom: return force * engine::Random::InsideUnitCircle();
  }
  return {};
}

void fight_skill_subaction_hitbox::PlayHitboxEffect(const Rect& hitbox) const {
  const fight_manager& fight = *fight_manager::ins;
  const snapshot& taken = Taken();
  const float facing = caster()->direction_x();
  const KervoPivot pivot = Extensions_Rect::GetDirectionAppliedPivot(taken.fxPivotInsideHitbox, facing);
  const Vec3 place(Extensions_Rect::PivotPosInsideRect(hitbox, pivot), fight.play_area_z());

  // Width and direction are set before the object is activated, so it doesn't show with the values
  // of an earlier use. Play comes last, on an active object.
  Node& object = fight.prefabVarietyPooler->Obtain(taken.fx_prefab, place, false);
  // Both components are optional; a prefab without them is simply placed and activated.
  auto* size = object.Get<FxSizeSetter>();
  if (size && taken.fxFollowHitboxWidth) size->SetWidth(hitbox.width);
  auto* effect = object.Get<FxElement>();
  if (effect) effect->SetDirection(facing);
  object.SetActive(true);
  if (effect) effect->Play();
}

fight_skill_subaction_targeting::snapshot::snapshot(const fight_skill_subaction* parent, int rank)
    : snapshot_subaction(parent, rank) {
  // As with the hit box, the data must really be of this type.
  const auto& targeting = static_cast<const data_skillsubaction_element_targeting&>(*parent->data);
  const SkillStat& stat = parent->skill()->GetSnapshot(rank)->skillStat();
  physicsForce = targeting.physicsForceField.GetValue(stat);
  overwriteExistingTargetCondition = targeting.overwriteExistingTargetCondition;
  targetConditionToOverwrite = {stat, targeting.target_condition};
  if (targeting.applyDOT) dot.emplace(stat, targeting.dotData);
}

// The targets are fetched once, so damage and decorations concern the same group even if a new
// search would now find others.
void fight_skill_subaction_targeting::PerformSubaction() {
  const HeldTargets found(targets());
  if (!Taken().ignoreDamage) attack_targets(found.StillThere());
  ApplyDecorations(found.StillThere());
}

Actors fight_skill_subaction_targeting::targets() const {
  // Normally these are the targets the cast picked. With its own condition, this part searches
  // afresh from the caster when it is performed.
  if (!Taken().overwriteExistingTargetCondition) return skill()->GetLastTakenSnapshot()->runtime.targetInfo.targets();
  return fight_utils_targetsearcher::search_target(caster(), Taken().targetConditionToOverwrite);
}

void fight_skill_subaction_targeting::attack_targets(const Actors& targets) {
  const snapshot& taken = Taken();
  const auto body = [](const fight_actor& actor) { return PlaceOfAnchor(actor.GetSlot(SlotType::Slot_Body), actor); };
  HeldTargets(targets).ForEach([&](fight_actor_animate& target) {
    // Checked first, so the body slots aren't looked up when nothing is drawn.
    if (engine::DebugLines::IsOn())
      engine::DebugLines::Arrow(body(*caster()), body(target), engine::DebugLines::kRed, kOutlineSeconds);
    // Always reckoned from the caster's position, as there is no box whose centre could serve.
    const Vec2 force = BrimvaleEnginePhysics::CalculateForce(&target, Vec2(caster()->Position()), taken.physicsForce);
    StrikeWith(*this, target, true, force, taken.dot);
  });
}
