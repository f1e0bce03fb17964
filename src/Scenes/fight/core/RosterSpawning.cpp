/*
 * Brings actors into the fight from pooled copies. Obtain takes a copy and clears what the roster
 * still holds of its last use; then the copy is placed, initialised and activated, in that order.
 * Heroes and monsters enter their layer before they are initialised, objects spawned with a layer
 * only afterwards. The monster overloads that make a copy end in PlaceMonster, while a boss
 * preloaded in the stage is not copied but moved from the sleeping layer to the stage layer.
 */
#include <stdexcept>

#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

// Initialising may already have ended its use.
void ActivateSpawned(fight_actor& actor) {
  if (actor.GetNode().IsTaken()) actor.GetNode().SetActive(true);
}

void BringToTheField(fight_actor& actor, const Value& initData, Vec3 position) {
  // The position comes first, so that Initialize already finds the actor where it will stand.
  actor.GetNode().SetWorldPosition(position);
  actor.Initialize(initData);
  ActivateSpawned(actor);
}

}  // namespace

// A copy may come back in the frame in which it died, or have left as a corpse: its last use is struck off first.
template <class Actor>
Actor& fight_manager_actor::Obtain(const Template* prefab) {
  // The kind is checked on the template, before a copy is taken, so a wrong one throws without
  // using up a copy. The dereference at the end relies on this check.
  if (prefab && !prefab->Get<Actor>()) throw std::logic_error(prefab->Path() + " is not that kind of actor");
  Node& copy = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, false);
  if (const auto* animate = copy.Get<fight_actor_animate>()) {
    // The same pointer may still be in a group and in the removal queue. Left in the group, it
    // would be refused as a duplicate or stand in two layers; left in the queue, LateFrame would
    // take the new use out of the roster.
    RemoveFromGroups(animate);
    std::erase_if(animates_to_remove, [animate](const fight_actor_animate* died) { return died == animate; });
  }
  return *copy.Get<Actor>();
}

fight_actor_animate* fight_manager_actor::SpawnHero(const data_character_element_hero* hero_data, bool isRespawn) {
  auto& hero = Obtain<fight_actor_animate_character_hero>(hero_data->prefab_character_fight());
  // The hero must be added before the count below, which includes it. With the middle at x = 10,
  // the first hero counts 1 and stands at 11, the second at 10, the third at 9. Heroes who died in
  // this frame still count.
  heroSuperGroup.AddActor(HeroLayer::Main, &hero);

  const fight_manager& fight = *fight_manager::ins;
  const float x = fight.play_area_rect().Center().x + 1 - static_cast<float>(GetMainHeroesCount() - 1);
  // A respawn keeps the position that the copy already has, read before it is placed again.
  const Vec3 position = isRespawn ? hero.Position() : Vec3(x, fight.ground_y(), fight.play_area_z());
  BringToTheField(hero, fight_actor::InitializeData(nullptr, hero.EquippedSkin(), isRespawn), position);
  return &hero;
}

fight_actor* fight_manager_actor::SpawnObject(const Template* prefab, const Value& initData, Vec3 position) {
  auto& object = Obtain<fight_actor>(prefab);
  // A fixed spawn point overrides the position asked for and puts the object at z = 0.
  BringToTheField(object, initData, object.spawnPointFixed ? Vec3(object.SpawnAt, 0) : position);
  return &object;
}

fight_actor* fight_manager_actor::SpawnObject(std::string_view character, const Value& initData, Vec3 position) {
  const data_character_element* row = data::character().Get_element(character);
  return row ? SpawnObject(row->prefab_character_fight(), initData, position) : nullptr;
}

fight_actor* fight_manager_actor::SpawnObject(const Template* prefab, const Value& initData, Vec3 position,
                                              HeroLayer layer) {
  fight_actor* object = SpawnObject(prefab, initData, position);
  // The object is already initialised and active here, so a search made during its Initialize does
  // not find it in this layer yet.
  if (auto* animate = dynamic_cast<fight_actor_animate*>(object)) heroSuperGroup.AddActor(layer, animate);
  return object;
}

fight_actor* fight_manager_actor::SpawnObject(const Template* prefab, const Value& initData, Vec3 position,
                                              MonsterLayer layer) {
  fight_actor* object = SpawnObject(prefab, initData, position);
  if (auto* animate = dynamic_cast<fight_actor_animate*>(object)) monsterSuperGroup.AddActor(layer, animate);
  return object;
}

fight_actor_animate* fight_manager_actor::SpawnMonster(const Template* prefab, fight_actor* spawner, Vec3 position,
                                                       MonsterLayer layer, bool isSleeping) {
  return SpawnMonster(prefab, spawner, position, layer, fight_actor::InitializeData(spawner), isSleeping);
}

fight_actor_animate* fight_manager_actor::SpawnMonster(const Template* prefab, fight_actor* spawner, Vec3 position,
                                                       MonsterLayer layer, const Value& initData, bool isSleeping) {
  // Only x and y are handed on; PlaceMonster sets z to that of the play area. Sleeping overrides
  // the layer asked for.
  return PlaceMonster(prefab, Vec2(position), isSleeping ? MonsterLayer::Sleeping : layer, initData, false);
}

fight_actor_animate* fight_manager_actor::SpawnMonster(std::string_view character, fight_actor* spawner, Vec3 position,
                                                       MonsterLayer layer) {
  const data_character_element* row = data::character().Get_element(character);
  return row ? SpawnMonster(row->prefab_character_fight(), spawner, position, layer) : nullptr;
}

fight_actor_animate* fight_manager_actor::SpawnMonster(fight_actor* spawner,
                                                       const data_fightspawninfo_element& spawnInfo) {
  const data_character_element_monster* row = spawnInfo.monster_data();
  if (!row) return nullptr;
  // Such a boss is expected asleep on the floor. If no sleeper matches, the result is null and no
  // copy is made in its place.
  if (row->prefab_preloadInStage()) return AwakeSleepingBoss(*row);
  return PlaceMonster(row->prefab_character_fight(), spawnInfo.wave_spawn_at(), MonsterLayer::Stage,
                      fight_actor::InitializeData(spawner), true);
}

fight_actor_animate* fight_manager_actor::ManualSpawnMonster(const data_character_element_monster* monster_data) {
  if (monster_data->prefab_preloadInStage()) return AwakeSleepingBoss(*monster_data);
  const Rect area = fight_manager::ins->play_area_rect();
  // Any x across the play area may come up, but a monster with a fixed spawn point ignores it.
  const Vec3 position(engine::Random::Range(area.x, area.XMax()), fight_manager::ins->ground_y(), 0);
  return SpawnMonster(monster_data->prefab_character_fight(), nullptr, position, MonsterLayer::Stage);
}

fight_actor_animate* fight_manager_actor::SpawnMonsterAnimate(const Template* prefab, const Value& initData,
                                                              Vec3 position, MonsterLayer layer) {
  // Unlike PlaceMonster, this path does not look at whether the floor is cleared, at a fixed spawn
  // point or at the facing, and reports nothing to the statistics. AddActor still refuses an actor
  // of the other team, which is then placed without being in the roster.
  auto& actor = Obtain<fight_actor_animate>(prefab);
  monsterSuperGroup.AddActor(layer, &actor);
  BringToTheField(actor, initData, position);
  return &actor;
}

fight_actor_animate* fight_manager_actor::PlaceMonster(const Template* prefab, Vec2 position, MonsterLayer layer,
                                                       const Value& initData, bool fromFloorstyleData) {
  const fight_manager& fight = *fight_manager::ins;
  // Tested before Obtain, so that a refused spawn takes no copy from the pool.
  if (fight.fightState == fight_manager::state::fight_success) {
    LogWarning("Floor is cleared!! Can't spawn Enemy!");
    return nullptr;
  }

  auto& monster = Obtain<fight_actor_animate_character_monster>(prefab);
  monsterSuperGroup.AddActor(layer, &monster);
  // From here on position is the real one, which the facing below also uses. For a monster of the
  // fixed type the snapping is turned off as well, so that it does not move the monster off its
  // spot.
  if (monster.spawnPointFixed) position = monster.SpawnAt;
  if (monster.spawnPointFixed && monster.FixedType && monster.physics) {
    monster.physics->snapInsidePlayAreaX = monster.physics->snapInsidePlayAreaYMin = false;
  }
  monster.GetNode().SetWorldPosition({position, fight.play_area_z()});
  monster.Initialize(initData);
  // Set after Initialize, so that nothing done there replaces it. With the middle at x = 10, a
  // monster at 4 faces right (1), one at 15 left (-1), and one at exactly 10 right.
  if (!monster.FixedType) monster.SetDirection(fight.play_area_rect().Center().x >= position.x ? 1 : -1);
  ActivateSpawned(monster);
  // Monsters of a wave come with true and are not reported here.
  if (!fromFloorstyleData) fight.statistics->OnStageMonsterSpawned(&monster);
  return &monster;
}

fight_actor_animate* fight_manager_actor::AwakeSleepingBoss(const data_character_element_monster& monster_data) {
  const Actors sleepers = GetMonstersOfLayer(MonsterLayer::Sleeping);
  // Goes from the last sleeper to the first, so of several with the same code the latest in the
  // list wakes. The test comes before the decrement, which lets the unsigned index end at 0
  // without wrapping.
  for (size_t i = sleepers.size(); i-- > 0;) {
    auto* boss = sleepers[i]->AsMonster();
    if (!boss || boss->characterCode != monster_data.name) continue;
    // Without the removal the boss would stand in both layers and be listed twice. The loop walks
    // a copy, so the change does not disturb it.
    monsterSuperGroup.RemoveActor(boss);
    monsterSuperGroup.AddActor(MonsterLayer::Stage, boss);
    // The boss keeps its place and its state: it is neither moved nor initialised again.
    boss->control->PlayStatus(status::Awake);
    return boss;
  }
  return nullptr;
}
