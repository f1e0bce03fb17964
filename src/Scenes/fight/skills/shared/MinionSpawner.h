#pragma once

#include <vector>

#include "Scenes/fight/skills/kit/fight_actorcomp_control_skill.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"

// How a spawner announces its minions.
struct WarnMinionSpawnAreaInfo {
  enum class WarnMode { PlayArea, FixedPos, WarnPerCharacter, Self };
  enum class WarnType { Target, Area, Minion };  // for each character; Target shows nothing

  static void Describe(Class<WarnMinionSpawnAreaInfo>& c);

  WarnMode warnMode = WarnMode::PlayArea;
  WarnType warnType = WarnType::Area;
  Fight_WarnSpawnerHelper::WarnMinionType warnMinionType = Fight_WarnSpawnerHelper::WarnMinionType::Big;
  float warnDuration = 1;  // also how long before its batch it is shown
  float warnWidth = 1, fixedX = 0;
};

// Brings minions into the fight, one batch or batch after batch, each after a warning if asked. Every minion is a built
// skill that the object's own skill component casts, so a full layer only leaves that one out.
class fight_actorcomp_control_skill_shared_minionspawner : public fight_actorcomp_control_skill {
 public:
  static void Describe(Class<fight_actorcomp_control_skill_shared_minionspawner>& c);

  void OnAwake() override;
  void Initialize(fight_actor* actor) override;
  void OnEnabled() override { Run(Batches()); }

 protected:
  using Skills = engine::InlineList<fight_skill*, 16>;

  virtual void InitializeSpawnSkills() { CreateSkills(spawnAtOnce()); }
  virtual Skills SelectSkillsToCast();
  virtual void RefreshMinionSpawnAtPos(const Skills& skillsToCast);
  virtual void OnSpawnMinionBegin() {}
  virtual void OnSpawnMinion() {}
  virtual void OnSpawnMinionEnd() {}

  int spawnAtOnce() const { return static_cast<int>(Stat(spawnAtOnceField)); }
  float spawn_term() const { return repeat_spawn ? Stat(spawnTermField) : 0; }
  std::string GetSkillName(int index) const { return Concat(uniqueSkillName, "[", index, "]"); }
  std::shared_ptr<fight_skill> CreateSkill(int index);
  void CreateSkills(int count);
  static MinionSpawnInfo& SpawnInfoOf(const fight_skill& skill);
  static Vec3 GetMinionSpawnSkillTargetPos(const fight_skill& skill) { return {SpawnInfoOf(skill).spawnShapePos, 0}; }

  SkillStatField spawnAtOnceField;
  float startDelay = 0, offset_time_per_spawn = 0.2f;
  bool repeat_spawn = false;
  SkillStatField spawnTermField;
  bool warnSpawnArea = false, warnWithSpawnShape = false;
  float spawnDelayAfterWarn = 0;
  WarnMinionSpawnAreaInfo warnAreaInfo;
  MinionSpawnInfo minionSpawnInfo;

  std::string uniqueSkillName;
  std::vector<std::shared_ptr<fight_skill>> minionSpawnSkills;

 private:
  using Deed = void (fight_actorcomp_control_skill_shared_minionspawner::*)(fight_skill&);

  Routine Batches();
  Routine OneByOne(Skills skills, Deed deed);
  void WarnOfBatch(const Skills& skills);
  void WarnOfMinion(fight_skill& skill);
  void CastMinion(fight_skill& skill);
};
