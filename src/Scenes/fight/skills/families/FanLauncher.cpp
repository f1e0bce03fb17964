#include "Scenes/fight/skills/families/FanLauncher.h"

#include <algorithm>

#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(FanLauncher, fight_actorcomp_control_skill, projectilePrefab, projectileCountField, spawnRadius, spawnTheta);

Routine FanLauncher::Launch() {
  Actors targets = Targets();
  std::sort(targets.begin(), targets.end(), [](auto* a, auto* b) { return BodyCenter(a).x < BodyCenter(b).x; });
  const int wanted = static_cast<int>(Stat(projectileCountField));
  const int count = std::min<int>(wanted == kOneForEachHero ? MainHeroesAlive().size() : wanted, targets.size());

  std::vector<std::pair<std::shared_ptr<fight_skill>, Use<fight_actor_animate>>> skillsToCast;
  for (int i = 0; i < count; ++i) skillsToCast.emplace_back(CreateSkill(i, GetSpawnAt(count, i)), targets[i]);

  for (const auto& [skill, hero] : skillsToCast) {
    if (CasterIs(Stunned | Frozen)) break;
    if (IsGone(hero)) continue;
    actor->skill->CastRuntimeSkill(skill, hero);
    co_await WaitForSeconds_Fight(0.2f);
  }
}

Vec2 FanLauncher::FanCenter() const { return BodyCenter(caster()); }

Vec2 FanLauncher::GetSpawnAt(int count, int index) const {
  const float along = count > 1 ? spawnTheta / (count - 1) * index : spawnTheta / 2;
  const float angle = glm::radians(spawnTheta / 2 + 90 - along);
  return FanCenter() + spawnRadius * Vec2(std::cos(angle), std::sin(angle));
}

std::shared_ptr<fight_skill> FanLauncher::CreateSkill(int index, Vec2 point) {
  return Build({.name = Concat(uniqueSkillName(), "[", index, "]"), .damage = SkillTotal(), .closest = 1},
               SpawnObject{projectilePrefab, {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = point}});
}
