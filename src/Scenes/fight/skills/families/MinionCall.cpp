#include "Scenes/fight/skills/families/MinionCall.h"

#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

void MinionCaller::CallMinion(std::string_view skillName, const Template* minion, MinionSpawnInfo where) {
  fight_actor* summoner = caster();
  if (!summoner || !summoner->skill) return;
  where.minion_prefab = minion;
  where.spawn_layer = MonsterLayer::Minion_Big;
  const auto call =
      Build({.name = std::string(skillName), .credit = SkillRecipe::BySelf, .property = AttackPropertyType::None},
            SpawnMinion{where});
  if (summoner->skill->CanCastSkill(call.get(), nullptr)) summoner->skill->CastRuntimeSkill(call, nullptr);
}

DESCRIBE(MinionCall, ScriptedSkill, minionPref, minionSpawnDelay);

Routine MinionCall::Play() {
  co_await Delay(minionSpawnDelay);
  CallMinion("SpawnMinion", minionPref,
             {.spawnShapeAt = MinionSpawnInfo::SpawnShapeAt::Absolute, .spawnShapePos = Vec2(MinionPlace())});
}
