#pragma once

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"

// Sets a shot for each target on a fan above its caster, one after another, from left to right.
class FanLauncher : public fight_actorcomp_control_skill {
 public:
  static void Describe(Class<FanLauncher>& c);

  void OnEnabled() override { Run(Launch()); }

 protected:
  // One shot for each of them.
  virtual Actors Targets() { return target_actors(); }
  virtual std::string_view uniqueSkillName() const = 0;
  virtual Vec2 FanCenter() const;

 private:
  static constexpr int kOneForEachHero = -1;

  Routine Launch();
  Vec2 GetSpawnAt(int count, int index) const;
  std::shared_ptr<fight_skill> CreateSkill(int index, Vec2 point);

  const Template* projectilePrefab = nullptr;
  SkillStatField projectileCountField = kOneForEachHero;
  float spawnRadius = 0, spawnTheta = 0;
};
