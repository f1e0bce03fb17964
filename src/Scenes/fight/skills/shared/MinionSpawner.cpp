#include "Scenes/fight/skills/shared/MinionSpawner.h"

#include <algorithm>

#include "Scenes/fight/skills/casting/Spawning.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/kit/MinionSpawnPoints.h"

using SharedSpawner = fight_actorcomp_control_skill_shared_minionspawner;

void WarnMinionSpawnAreaInfo::Describe(Class<WarnMinionSpawnAreaInfo>& c) {
  MEMBERS(warnMode, warnType, warnMinionType, warnDuration, warnWidth, fixedX);
}

DESCRIBE(fight_actorcomp_control_skill_shared_minionspawner, fight_actorcomp_control_skill, spawnAtOnceField,
         startDelay, offset_time_per_spawn, repeat_spawn, spawnTermField, warnSpawnArea, warnWithSpawnShape,
         spawnDelayAfterWarn, warnAreaInfo, minionSpawnInfo);

void SharedSpawner::OnAwake() { uniqueSkillName = Concat(GetNode().Name(), "_SpawnMinion_", GetNode().Id()); }

void SharedSpawner::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill::Initialize(actor);
  InitializeSpawnSkills();
}

void SharedSpawner::CreateSkills(int count) {
  minionSpawnSkills.clear();
  for (int i = 0; i < count; ++i) minionSpawnSkills.push_back(CreateSkill(i));
}

std::shared_ptr<fight_skill> SharedSpawner::CreateSkill(int index) {
  MinionSpawnInfo one = minionSpawnInfo.Clone();
  one.spawnShape = MinionSpawnInfo::SpawnShape::Point;
  one.spawnShapeAt = MinionSpawnInfo::SpawnShapeAt::Absolute;
  one.spawnShapeOffset = one.spawnShapePos = {};
  return Build({.name = GetSkillName(index),
                .credit = SkillRecipe::BySelf,
                .property = AttackPropertyType::None,
                .needsRoomIn = minionSpawnInfo.spawn_layer},
               SpawnMinion{one});
}

MinionSpawnInfo& SharedSpawner::SpawnInfoOf(const fight_skill& skill) {
  return dynamic_cast<fight_skill_subaction_spawnminion&>(*skill.skillactions.front()->subactions.front()).spawnInfo;
}

SharedSpawner::Skills SharedSpawner::SelectSkillsToCast() {
  Skills all;
  for (const auto& skill : minionSpawnSkills) all.push_back(skill.get());
  return all;
}

// Each minion has the point of its own place among all of them, whichever are cast.
void SharedSpawner::RefreshMinionSpawnAtPos(const Skills& skillsToCast) {
  const auto points = DecideSpawnPoints(minionSpawnInfo, Position(), static_cast<int>(minionSpawnSkills.size()));
  for (size_t i = 0; i < points.size(); ++i) {
    if (skillsToCast.contains(minionSpawnSkills[i].get())) SpawnInfoOf(*minionSpawnSkills[i]).SetSpawnAtPos(points[i]);
  }
}

Routine SharedSpawner::Batches() {
  if (startDelay > 0) co_await WaitForSeconds_Fight(startDelay);

  const float term = spawn_term();
  std::optional<Skills> batch;  // chosen once, so that those come who were placed and announced
  float count = 0;
  bool warned = false;
  for (; !CasterIs(Dead); co_await NextFrame()) {
    if (!Playing()) continue;
    if (!batch) RefreshMinionSpawnAtPos(batch.emplace(SelectSkillsToCast()));
    count += Step();
    if (warnSpawnArea && !warned && term <= count + warnAreaInfo.warnDuration) {
      warned = true;
      WarnOfBatch(*batch);
      if (spawnDelayAfterWarn > 0) co_await WaitForSeconds_Fight(spawnDelayAfterWarn);
    }
    if (count < term) continue;

    OnSpawnMinionBegin();
    co_await OneByOne(*batch, &SharedSpawner::CastMinion);
    OnSpawnMinionEnd();
    if (!repeat_spawn) co_return;
    batch.reset();
    count = 0;
    warned = false;
  }
}

Routine SharedSpawner::OneByOne(Skills skills, Deed deed) {
  Beat beat(offset_time_per_spawn);
  for (size_t next = 0; next < skills.size() && !CasterIs(Dead); co_await NextFrame()) {
    beat.Count();
    if (beat.Due()) (this->*deed)(*skills[next++]);
  }
}

void SharedSpawner::CastMinion(fight_skill& skill) {
  if (!actor->skill->CanCastSkill(&skill, nullptr)) return;
  actor->skill->CastRuntimeSkill(&skill, nullptr);
  OnSpawnMinion();
}

void SharedSpawner::WarnOfBatch(const Skills& skills) {
  using Mode = WarnMinionSpawnAreaInfo::WarnMode;
  const auto warn = [this](float x, float width) { Warn(Column(x, width), warnAreaInfo.warnDuration, Tie::Self); };
  if (warnWithSpawnShape) return warn(minionSpawnInfo.spawnShapeRect.Center().x, minionSpawnInfo.spawnShapeRect.width);

  switch (warnAreaInfo.warnMode) {
    case Mode::PlayArea: return warn(PlayArea().Center().x, PlayArea().width);
    case Mode::FixedPos: return warn(warnAreaInfo.fixedX, warnAreaInfo.warnWidth);
    case Mode::Self: return warn(Position().x, warnAreaInfo.warnWidth);
    case Mode::WarnPerCharacter: StartRoutine(OneByOne(skills, &SharedSpawner::WarnOfMinion));
  }
}

void SharedSpawner::WarnOfMinion(fight_skill& skill) {
  const WarnMinionSpawnAreaInfo& how = warnAreaInfo;
  const float x = GetMinionSpawnSkillTargetPos(skill).x;
  if (how.warnType == WarnMinionSpawnAreaInfo::WarnType::Area) {
    Warn(Column(x, how.warnWidth), how.warnDuration, Tie::Self);
  } else if (how.warnType == WarnMinionSpawnAreaInfo::WarnType::Minion) {
    Fight_WarnSpawnerHelper::ObtainWarnMinion(actor, Ground(x), how.warnMinionType, how.warnDuration, true, true);
  }
}

// Has so many fixed points, and fills a run of neighbouring ones with each batch; the last neighbours the first.
class fight_actorcomp_control_skill_shared_minionspawner_fixedpoint : public SharedSpawner {
 public:
  FIELDS(SharedSpawner, maximumSpawnCount);

 private:
  void InitializeSpawnSkills() override { CreateSkills(maximumSpawnCount); }

  Skills SelectSkillsToCast() override {
    Skills selectedSkills = SharedSpawner::SelectSkillsToCast(), skillsToDelete;
    const int all = static_cast<int>(selectedSkills.size()), surplus = std::min(all, all - spawnAtOnce());
    for (int i = 0, at = engine::Random::Range(0, all); i < surplus; ++i, at = (at + all - 1) % all) {
      skillsToDelete.push_back(selectedSkills[at]);
    }
    selectedSkills.erase_if([&](fight_skill* skill) { return skillsToDelete.contains(skill); });
    return selectedSkills;
  }

  int maximumSpawnCount = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_shared_minionspawner_fixedpoint);
