/*
 * Keeps the two sides' layer groups and answers questions about who is in them. Lists and counts
 * both pass through Visit, which decides by layer mask and life who qualifies. A death is only
 * queued by RegisterDiedAnimates and leaves its group in LateFrame, so until then a search that
 * does not ask for the living still sees it. A change of the monsters' level is passed on from
 * here to the living monsters and the world effects.
 */
#include "Scenes/fight/core/Roster.h"

#include <algorithm>

#include "Data/Skills/Layers.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/fight_manager.h"

DESCRIBE(fight_manager_actor, Component);

template <class Layer>
bool fight_manager_actor::ActorSuperGroup<Layer>::AddActor(Layer layer, fight_actor_animate* actor) {
  // The layer must equal a group's own: a mask of several layers matches none and gives false.
  const auto group = std::ranges::find(groups, layer, &ActorGroup::layer);
  if (group == groups.end()) return false;

  // A wrong team or a duplicate is only logged and still gives true, so the result says that the
  // layer exists, not that the actor got in. Duplicates are looked for in this group alone, so a
  // change of layer needs RemoveActor first.
  if (actor->team != team) {
    LogWarning("Cannot add non-", team == fight_actor::Team::Hero ? "hero" : "monster", " type actor here.");
  } else if (std::ranges::find(group->actors, actor, &Ref<fight_actor_animate>::Get) != group->actors.end()) {
    LogWarning("Same actor already added!");
  } else {
    group->actors.emplace_back(actor);
  }
  return true;
}

template <class Layer>
bool fight_manager_actor::ActorSuperGroup<Layer>::RemoveActor(const fight_actor_animate* actor) {
  return std::ranges::any_of(groups, [actor](ActorGroup& group) {
    return std::erase_if(group.actors, [actor](const fight_actor_animate* member) { return member == actor; }) > 0;
  });
}

template <class Layer>
template <class Visitor>
void fight_manager_actor::ActorSuperGroup<Layer>::Visit(Layer layers, bool aliveOnly, Visitor visit) const {
  for (const ActorGroup& group : groups) {
    if (!HasAny(layers, group.layer)) continue;
    // The stored vector itself is walked, so a visitor must not add or remove actors.
    for (fight_actor_animate* actor : group.actors) {
      if (actor && !(aliveOnly && actor->isDead)) visit(actor);
    }
  }
}

template <class Layer>
Actors fight_manager_actor::ActorSuperGroup<Layer>::List(Layer layers, bool aliveOnly) const {
  Actors found;
  Visit(layers, aliveOnly, [&found](fight_actor_animate* actor) { found.push_back(actor); });
  return found;
}

template <class Layer>
int fight_manager_actor::ActorSuperGroup<Layer>::Count(Layer layers, bool aliveOnly) const {
  int count = 0;
  Visit(layers, aliveOnly, [&count](fight_actor_animate*) { ++count; });
  return count;
}

template <class Layer>
void fight_manager_actor::ActorSuperGroup<Layer>::SortLayer(Layer layers, const Comparison& comparison) {
  for (ActorGroup& group : groups) {
    // Groups are sorted one by one, never against each other, and the new order stays for later
    // lists. Members that compare equal keep their order.
    if (HasAny(layers, group.layer)) std::stable_sort(group.actors.begin(), group.actors.end(), comparison);
  }
}

// The templates are defined in this source file, so the calls from other source files link only
// because both layer types are instantiated here.
template struct fight_manager_actor::ActorSuperGroup<HeroLayer>;
template struct fight_manager_actor::ActorSuperGroup<MonsterLayer>;

// So that one seed always gives the same picture.
void fight_manager_actor::Created() { SortingLayerComponent::ResetOrdersInLayers(); }

Actors fight_manager_actor::GetAllAnimates() const {
  Actors all = GetAllMonsters();
  all.append(GetAllHeroes());
  return all;
}

Actors fight_manager_actor::GetAllAnimatesAlive() const {
  Actors all = GetAllMonstersAlive();
  all.append(GetAllHeroesAlive());
  return all;
}

fight_actor_animate_character_monster* fight_manager_actor::Get_firstBoss() {
  if (!fight_actor::IsAlive(firstBoss_cached.Get())) firstBoss_cached = FindBoss();
  return firstBoss_cached;
}

fight_actor_animate_character_monster* fight_manager_actor::FindBoss(MonsterLayer layers) const {
  for (fight_actor_animate* actor : GetMonstersOfLayer(layers)) {
    // A monster group may hold actors that are no monster characters, since SpawnMonsterAnimate
    // admits any actor with health of that team.
    auto* monster = actor->AsMonster();
    if (monster && monster->monsterType() == MonsterType::Boss) return monster;
  }
  return nullptr;
}

fight_actor_animate_character_monster* fight_manager_actor::FindMonsterActor(std::string_view actorId) const {
  for (fight_actor_animate* actor : GetAllMonstersAlive()) {
    auto* monster = actor->AsMonster();
    if (monster && monster->characterCode == actorId) return monster;
  }
  return nullptr;
}

bool fight_manager_actor::MonsterLayerOverflows(MonsterLayer layer) const {
  const int most = data::fightLayerInfo().GetMaxSpawnNumber(layer);
  // Reaching the limit already counts: with a limit of 3, three living monsters give true and two
  // give false. One that died in this frame no longer takes a place.
  return most != data_fightLayerInfo::kNoLimit && GetMonstersAliveCount(layer) >= most;
}

void fight_manager_actor::TestModeAddActor(fight_actor_animate_character* character) {
  if (!fight_manager::ins->isTestMode()) {
    return LogError("테스트 모드가 아니면 fight_manager.ins.SpawnActor()를 써서 스폰하세요!");
  }
  // The character is only registered, neither placed nor initialised. Null fails both tests and is
  // ignored.
  if (dynamic_cast<fight_actor_animate_character_hero*>(character)) {
    heroSuperGroup.AddActor(HeroLayer::Main, character);
  } else if (character && character->AsMonster()) {
    monsterSuperGroup.AddActor(MonsterLayer::Stage, character);
  }
}

void fight_manager_actor::RegisterDiedAnimates(fight_actor_animate* diedAnimate) {
  // If the copy is used again before LateFrame, Obtain strikes this entry out, or the new use
  // would be removed with the old.
  animates_to_remove.emplace_back(diedAnimate);
}

void fight_manager_actor::LateFrame() {
  for (const fight_actor_animate* actor : animates_to_remove) RemoveFromGroups(actor);
  animates_to_remove.clear();
}

void fight_manager_actor::RemoveFromGroups(const fight_actor_animate* actor) {
  // AddActor admits one team per side, so an actor found among the monsters need not be looked for
  // among the heroes.
  if (!monsterSuperGroup.RemoveActor(actor)) heroSuperGroup.RemoveActor(actor);
}

void fight_manager_actor::OnLevelChanged(fight_actor::Team team) {
  if (team == fight_actor::Team::Monster) OnMonsterLevelChanged();
}

void fight_manager_actor::OnMonsterLevelChanged() {
  // The list is a copy, so a monster's handler may change the groups without disturbing this loop.
  for (fight_actor_animate* monster : GetAllMonstersAlive()) monster->OnActorLvChanged();
  for (const auto& effect : fight_manager::ins->worldeffect->worldEffects) effect->OnActorLvChanged();
}
