#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Scenes/fight/actors/fight_actor.h"
#include "Utilities/FrameSteps.h"

class data_fightspawninfo_element;
class fight_actor_animate_character;

// Everybody with health in this fight, in groups by layer, and the door through which they and stage objects come in.
// Answers are copies, group by group and in the order of arrival. Unless it says Alive, an answer includes those who
// died in this frame: they leave late in it.
class fight_manager_actor : public Component {
 public:
  // Whether the first belongs before the second.
  using Comparison = std::function<bool(const fight_actor_animate*, const fight_actor_animate*)>;

  static constexpr int kLateOrder = LateStep::kFightRemovals;

  static void Describe(Class<fight_manager_actor>& c);

  Actors GetMainHeroes() const { return GetHeroesOfLayer(HeroLayer::Main); }
  Actors GetMainHeroesAlive() const { return GetHeroesAliveOfLayer(HeroLayer::Main); }
  Actors GetAllHeroes() const { return GetHeroesOfLayer(HeroLayer::All); }
  Actors GetAllHeroesAlive() const { return GetHeroesAliveOfLayer(HeroLayer::All); }
  Actors GetHeroesOfLayer(HeroLayer layers) const { return heroSuperGroup.List(layers, false); }
  Actors GetHeroesAliveOfLayer(HeroLayer layers) const { return heroSuperGroup.List(layers, true); }
  int GetMainHeroesCount() const { return GetHeroesCount(HeroLayer::Main); }
  int GetMainHeroesAliveCount() const { return GetHeroesAliveCount(HeroLayer::Main); }
  int GetHeroesCount(HeroLayer layers) const { return heroSuperGroup.Count(layers, false); }
  int GetHeroesAliveCount(HeroLayer layers) const { return heroSuperGroup.Count(layers, true); }

  // "All" includes the sleepers.
  Actors GetAllMonsters() const { return GetMonstersOfLayer(kEveryMonster); }
  Actors GetAllMonstersAlive() const { return GetMonstersAliveOfLayer(kEveryMonster); }
  Actors GetMonstersOfLayer(MonsterLayer layers) const { return monsterSuperGroup.List(layers, false); }
  Actors GetMonstersAliveOfLayer(MonsterLayer layers) const { return monsterSuperGroup.List(layers, true); }
  int GetAllMonstersCount() const { return GetMonstersCount(kEveryMonster); }
  int GetAllMonstersAliveCount() const { return GetMonstersAliveCount(kEveryMonster); }
  int GetMonstersCount(MonsterLayer layers) const { return monsterSuperGroup.Count(layers, false); }
  int GetMonstersAliveCount(MonsterLayer layers) const { return monsterSuperGroup.Count(layers, true); }
  int GetMonstersOfLayerCount(MonsterLayer layers) const { return GetMonstersCount(layers); }
  int GetMonstersAliveOfLayerCount(MonsterLayer layers) const { return GetMonstersAliveCount(layers); }

  // Monsters, then heroes.
  Actors GetAllAnimates() const;
  Actors GetAllAnimatesAlive() const;

  // The same one as long as it lives; then the first in the groups' order, sleepers first, dead or not.
  fight_actor_animate_character_monster* Get_firstBoss();
  // The first of those layers, dead or not.
  fight_actor_animate_character_monster* FindBoss(MonsterLayer layers = kEveryMonster) const;
  fight_actor_animate_character_monster* FindMonsterActor(std::string_view actorId) const;
  bool MonsterLayerOverflows(MonsterLayer layer) const;
  void SortHeroes(HeroLayer layers, const Comparison& comparison) { heroSuperGroup.SortLayer(layers, comparison); }

  // The first stands one unit right of the middle, each further one a unit to its left.
  fight_actor_animate* SpawnHero(const data_character_element_hero* hero_data, bool isRespawn = false);
  fight_actor_animate* ReSpawnHero(const data_character_element_hero* hero_data) { return SpawnHero(hero_data, true); }

  // `initData` is a fight_actor::InitializeData or a kind of it. Only an object with health enters a layer.
  fight_actor* SpawnObject(const Template* prefab, const Value& initData, Vec3 position);
  // None, and an error, without such a character.
  fight_actor* SpawnObject(std::string_view character, const Value& initData, Vec3 position);
  fight_actor* SpawnObject(const Template* prefab, const Value& initData, Vec3 position, HeroLayer layer);
  fight_actor* SpawnObject(const Template* prefab, const Value& initData, Vec3 position, MonsterLayer layer);

  // It faces the middle. None once the floor is cleared.
  fight_actor_animate* SpawnMonster(const Template* prefab, fight_actor* spawner, Vec3 position, MonsterLayer layer,
                                    bool isSleeping = false);
  fight_actor_animate* SpawnMonster(const Template* prefab, fight_actor* spawner, Vec3 position, MonsterLayer layer,
                                    const Value& initData, bool isSleeping);
  // Also none, and an error, without such a character.
  fight_actor_animate* SpawnMonster(std::string_view character, fight_actor* spawner, Vec3 position,
                                    MonsterLayer layer);
  // A wave's monster. One that already lies asleep on the floor is woken instead.
  fight_actor_animate* SpawnMonster(fight_actor* spawner, const data_fightspawninfo_element& spawnInfo);
  fight_actor_animate* ManualSpawnMonster(const data_character_element_monster* monster_data);
  // Any actor with health, exactly there and as it faces.
  fight_actor_animate* SpawnMonsterAnimate(const Template* prefab, const Value& initData, Vec3 position,
                                           MonsterLayer layer);
  void TestModeAddActor(fight_actor_animate_character* character);

  void RegisterDiedAnimates(fight_actor_animate* diedAnimate);
  void OnLevelChanged(fight_actor::Team team);
  void OnMonsterLevelChanged();

  void Created() override;
  void LateFrame() override;

 private:
  static constexpr MonsterLayer kEveryMonster = MonsterLayer::Sleeping | MonsterLayer::All_Except_Sleep;

  using AnimatesList = std::vector<Ref<fight_actor_animate>>;

  // One side's groups, each of a single layer.
  template <class Layer>
  struct ActorSuperGroup {
    struct ActorGroup {
      Layer layer;
      AnimatesList actors{};
    };

    // False when no group is of exactly that layer.
    bool AddActor(Layer layer, fight_actor_animate* actor);
    bool RemoveActor(const fight_actor_animate* actor);
    Actors List(Layer layers, bool aliveOnly) const;
    int Count(Layer layers, bool aliveOnly) const;
    template <class Visitor>
    void Visit(Layer layers, bool aliveOnly, Visitor visit) const;
    void SortLayer(Layer layers, const Comparison& comparison);

    fight_actor::Team team;
    std::vector<ActorGroup> groups;
  };

  void RemoveFromGroups(const fight_actor_animate* actor);
  template <class Actor>
  Actor& Obtain(const Template* prefab);
  fight_actor_animate* PlaceMonster(const Template* prefab, Vec2 position, MonsterLayer layer, const Value& initData,
                                    bool fromFloorstyleData);
  fight_actor_animate* AwakeSleepingBoss(const data_character_element_monster& monster_data);

  ActorSuperGroup<HeroLayer> heroSuperGroup{fight_actor::Team::Hero,
                                            {{HeroLayer::DefenceObject}, {HeroLayer::Main}, {HeroLayer::Minion}}};
  ActorSuperGroup<MonsterLayer> monsterSuperGroup{
      fight_actor::Team::Monster,
      {{MonsterLayer::Sleeping}, {MonsterLayer::Stage}, {MonsterLayer::Minion_Small}, {MonsterLayer::Minion_Big}}};
  AnimatesList animates_to_remove;
  Use<fight_actor_animate_character_monster> firstBoss_cached;
};
