#pragma once

#include <memory>

#include "Scenes/fight/core/FightTypes.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

class data_skill_element;
struct SkillTargetConditionRuntime;

// Shows what an aimed skill would hit, and lets those glow. It is only a preview: the skill picks its own targets when
// it is cast. The skill's button makes it, with the skill as its value, and the input drives it.
class fight_skills_dragobj_base : public Component, public IPrefabInitializable {
 public:
  static void Describe(Class<fight_skills_dragobj_base>& c);

  void Initialize(const Value& value) override;
  virtual void OnDragBegin(Vec3 drag_pos, bool insidePlayArea);
  virtual void OnDrag(Vec3 drag_pos, bool insidePlayArea);
  virtual void OnDrag_Finished(Vec3 drag_pos);

  bool target_teammates() const;
  bool snap_ground() const;

  const data_skill_element* skill_data = nullptr;
  std::shared_ptr<fight_skill> skill;

 protected:
  virtual void TryMarkTargets(Vec3 drag_pos);
  virtual Actors targets(Vec3 drag_pos) = 0;

  void ActivateIfInsidePlayArea(bool insidePlayArea);
  Actors GetTargetCandidates() const;
  // Lets exactly these glow.
  void Mark(const Actors& hit) const;
  // The circle's radius, or the box's width.
  float Area() const;
  // At the caster's rank.
  const SkillTargetConditionRuntime& Condition() const;
};
