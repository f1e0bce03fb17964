#include "Scenes/fight/skills/families/MinionCall.h"

#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

DESCRIBE(MinionCall, ScriptedSkill, minionPref, minionSpawnDelay);

Routine MinionCall::Play() {
  co_await Delay(minionSpawnDelay);
  fight_actor* summoner = caster();
  if (!summoner || !summoner->skill) co_return;

  MinionSpawnInfo minion{.minion_prefab = minionPref,
                         .spawn_layer = MonsterLayer::Minion_Big,
                         .spawnShapeAt = MinionSpawnInfo::SpawnShapeAt::Absolute};
  minion.SetSpawnAtPos(MinionPlace());
  const auto minionSpawnSkill =
      Build({.name = "SpawnMinion", .credit = SkillRecipe::BySelf, .property = AttackPropertyType::None},
            SpawnMinion{minion});
  if (summoner->skill->CanCastSkill(minionSpawnSkill.get(), nullptr)) {
    summoner->skill->CastRuntimeSkill(minionSpawnSkill, nullptr);
  }
}
