// The Stockpot's only attack: a bubble of broth for each hero.

#include <algorithm>

#include "Scenes/fight/skills/families/GuidedShot.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

Vec2 BodyCenter(const fight_actor* actor) { return actor->colliderholder->moveCollision()->Center(); }

}  // namespace

// Sets the bubbles on a fan above the pot, one after another, from left to right.
class fight_actorcomp_control_skill_daily_000_default_projectilelauncher : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, projectilePrefab, projectileCountField, spawnRadius, spawnTheta);

  void OnEnabled() override { Run(Launch()); }

 private:
  static constexpr std::string_view uniqueSkillName = "daily_000_spawnprojectile";
  static constexpr int kOneForEachHero = -1;

  Routine Launch() {
    Actors targets = target_actors();
    // The leftmost target comes first and so gets the leftmost point of the fan, which keeps the
    // paths from crossing at the start.
    std::sort(targets.begin(), targets.end(), [](auto* a, auto* b) { return BodyCenter(a).x < BodyCenter(b).x; });
    const int wanted = static_cast<int>(Stat(projectileCountField));
    // Capped by the targets at hand, since `targets[i]` is read for every bubble below.
    const int count = std::min<int>(wanted == kOneForEachHero ? MainHeroesAlive().size() : wanted, targets.size());

    // All skills are built before the first wait, so the fan stays where the pot stood at the
    // start, even if the pot is moved during the volley.
    std::vector<std::pair<std::shared_ptr<fight_skill>, Use<fight_actor_animate>>> skillsToCast;
    for (int i = 0; i < count; ++i) skillsToCast.emplace_back(CreateSkill(i, GetSpawnAt(count, i)), targets[i]);

    for (const auto& [skill, hero] : skillsToCast) {
      // Asked again before each bubble, because the pot may be stunned, or a hero may go, during
      // the waits. A hero who is gone costs no wait.
      if (CasterIs(Stunned | Frozen)) break;
      if (IsGone(hero)) continue;
      actor->skill->CastRuntimeSkill(skill, hero);
      co_await WaitForSeconds_Fight(0.2f);
    }
  }

  Vec2 GetSpawnAt(int count, int index) const {
    // With a `spawnTheta` of 90 and three bubbles, `along` is 0, 45 and 90, and the angles are
    // 135, 90 and 45 degrees: left, top, right. A single bubble goes straight up, which also
    // avoids dividing by zero.
    const float along = count > 1 ? spawnTheta / (count - 1) * index : spawnTheta / 2;
    const float angle = glm::radians(spawnTheta / 2 + 90 - along);
    return BodyCenter(caster()) + spawnRadius * Vec2(std::cos(angle), std::sin(angle));
  }

  std::shared_ptr<fight_skill> CreateSkill(int index, Vec2 point) {
    return Build({.name = Concat(uniqueSkillName, "[", index, "]"), .damage = SkillTotal(), .closest = 1},
                 SpawnObject{projectilePrefab, {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = point}});
  }

  const Template* projectilePrefab = nullptr;
  SkillStatField projectileCountField = kOneForEachHero;
  float spawnRadius = 0, spawnTheta = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_daily_000_default_projectilelauncher);

SAME_SKILL(fight_actorcomp_control_skill_daily_000_default_projectile, GuidedShot);
