/*
 * Runs visitors that walk across the town, stop hungry near the kitchen and eat after a tap on
 * their balloon. SpawnSpecialNPC makes one and keeps it in specialNPCs; its state machine walks it
 * until the kitchen is close, then turns Hungry and shows the balloon. The tap goes from the
 * balloon through the prefab to the state machine's Feed, which ends the hunger and starts the
 * meal. At the end of the way the visitor is handed to town_specialnpc, which switches its node
 * off.
 */
#include "Scenes/town/actors/town_specialnpc.h"

#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_facility.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(town_specialnpc_prefab_balloon, Component);

void town_specialnpc_prefab_balloon::Initialize(town_specialnpc_prefab& traveller) { parent = &traveller; }

void town_specialnpc_prefab_balloon::PointerClick(const engine::PointerEvent&) {
  if (parent->canFeed()) parent->Feed();
}

DESCRIBE(town_specialnpc_prefab, town_actor_prefab, balloon, skinPrefabs);

void town_specialnpc_prefab::Initialize(town& townRoot, const Value& value) {
  town_passerby::Initialize(townRoot, value);
  balloon->HideBalloon();
  balloon->Initialize(*this);
}

void town_specialnpc_prefab::InitializeSkin() {
  // The type given to SpawnSpecialNPC arrives here as skinNo and must be an index into
  // skinPrefabs; at() throws for any other.
  skinManager->skinPrefab = skin = skinPrefabs.at(initData.skinNo);
  skinManager->Initialize(std::nullopt, root->prefabPooler);
}

void town_specialnpc_prefab::Feed() {
  if (auto* machine = dynamic_cast<town_actor_statemachine_specialnpc*>(statemachine.Get())) machine->Feed();
}

void town_specialnpc_prefab::Disabled() {
  town_passerby::Disabled();
  // Spawned ids count up from 0, so -1 matches no spawned traveller.
  Become({.id = -1});
  skin = nullptr;
}

DESCRIBE(town_actor_statemachine_specialnpc, town_actor_statemachine);

void town_actor_statemachine_specialnpc::Initialize(town_actor_prefab& actor) {
  parent = &actor;
  parent_specialnpc = dynamic_cast<town_specialnpc_prefab*>(&actor);
  kitchen = &actor.root->facility->Element("cook")->GetNode();
  SetState(town_actor_state::Walk);
  isHungry = true;
  Set_StartAndEndPos();
}

void town_actor_statemachine_specialnpc::UpdateWalk() {
  constexpr float kArrived = 0.001f, kSmellsTheKitchen = 3;
  if (IsAtEnd(kArrived)) return parent->root->specialnpc->OnSpecialNPCWalkFinish(*parent_specialnpc);
  WalkToEnd();
  // Only the distance along x counts: with the kitchen at x = 10, hunger sets in between 7 and 13.
  // Once Feed has cleared isHungry, the traveller passes the kitchen without stopping again.
  if (!isHungry || std::abs(parent->GetNode().WorldPosition().x - kitchen->WorldPosition().x) > kSmellsTheKitchen)
    return;
  SetState(town_actor_state::Hungry);
  parent_specialnpc->balloon->ShowBalloon();
  parent->PlayAnimation("Hungry", {.loop = true});
}

void town_actor_statemachine_specialnpc::Feed() {
  using enum skin_prefab_animationmeta::FoodType;
  isHungry = false;
  parent_specialnpc->balloon->HideBalloon();
  // Range leaves out its upper bound, as the menu index in ObtainFood relies on, so this draws 0
  // or 1.
  Eat(engine::Random::Range(0, 2) == 0 ? Big : Small);
}

DESCRIBE(town_specialnpc, Component, specialnpc_parent, specialnpc_prefab, foodPrefabs, SpawnSpecialNPC);

void town_specialnpc::Initialize(town& townRoot) {
  root = &townRoot;
  _id = 0;
  specialNPCs.clear();
}

void town_specialnpc::SpawnSpecialNPC(int type) {
  const town_specialnpc_prefab::InitData initData{.skinNo = type, .id = _id++};
  specialNPCs.emplace_back(
      &town_actor_prefab::Make<town_specialnpc_prefab>(*specialnpc_prefab, *specialnpc_parent, *root, initData));
}

town_specialnpc_prefab* town_specialnpc::GetSpecialNPC(std::string_view actorID) const {
  for (town_specialnpc_prefab* traveller : specialNPCs) {
    if (traveller->actorID() == actorID) return traveller;
  }
  return nullptr;
}

town_actor_object_food* town_specialnpc::ObtainFood(town_actor_object_food::FoodType foodType) {
  std::vector<const Template*> menu = foodPrefabs;
  // Filters a copy, so foodPrefabs stays whole for the next call.
  std::erase_if(menu, [&](const Template* dish) { return dish->Get<town_actor_object_food>()->foodType != foodType; });
  if (menu.empty()) return nullptr;
  const Template* dish = menu[engine::Random::Range(0, static_cast<int>(menu.size()))];
  return root->prefabPooler->Obtain(dish, Vec3(0), true).Get<town_actor_object_food>();
}
