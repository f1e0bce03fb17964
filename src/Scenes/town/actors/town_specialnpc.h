#pragma once

#include <vector>

#include "Engine/Input/Pointer.h"
#include "Scenes/town/actors/town_actor_props.h"
#include "Scenes/town/actors/town_npc.h"

class town_specialnpc_prefab;

// Floats over a hungry traveller; a tap on it brings the food.
class town_specialnpc_prefab_balloon : public Component, public engine::PressListener {
 public:
  static void Describe(Class<town_specialnpc_prefab_balloon>& c);

  void Initialize(town_specialnpc_prefab& traveller);
  void ShowBalloon() { GetNode().SetActive(true); }
  void HideBalloon() { GetNode().SetActive(false); }

  void PointerClick(const engine::PointerEvent& event) override;

 private:
  Ref<town_specialnpc_prefab> parent;
};

// A traveller who crosses the town once, and waits near the kitchen until the player has fed them.
class town_specialnpc_prefab : public town_passerby {
 public:
  static void Describe(Class<town_specialnpc_prefab>& c);

  void Initialize(town& townRoot, const Value& value) override;
  bool canFeed() const { return statemachine->state() == town_actor_state::Hungry; }
  void Feed();

  void Disabled() override;

  Ref<town_specialnpc_prefab_balloon> balloon;
  std::vector<const Template*> skinPrefabs;
  const Template* skin = nullptr;

 protected:
  void InitializeSkin() override;
  std::string_view idPrefix() const override { return "specialnpc_"; }
};

class town_actor_statemachine_specialnpc : public town_actor_statemachine_crossing {
 public:
  static void Describe(Class<town_actor_statemachine_specialnpc>& c);
  town_actor_statemachine_specialnpc() : town_actor_statemachine_crossing("SpecialNPC") {}

  void Initialize(town_actor_prefab& actor) override;
  void Feed();

  bool isHungry = false;

 protected:
  void UpdateWalk() override;

 private:
  Ref<town_specialnpc_prefab> parent_specialnpc;
  Ref<Node> kitchen;
};

// Sends travellers through the town when it is asked to, and hands out the food that every eating actor holds.
class town_specialnpc : public Component {
 public:
  static void Describe(Class<town_specialnpc>& c);

  void Initialize(town& townRoot);
  // In that one of the template's skins.
  void SpawnSpecialNPC(int type);
  town_specialnpc_prefab* GetSpecialNPC(std::string_view actorID) const;
  void OnSpecialNPCWalkFinish(town_specialnpc_prefab& prefab) { prefab.GetNode().SetActive(false); }
  // Any one of that type, active, from the town's pool; none when there is no template for it.
  town_actor_object_food* ObtainFood(town_actor_object_food::FoodType foodType);

  std::vector<const Template*> foodPrefabs;
  Ref<Node> specialnpc_parent;
  const Template* specialnpc_prefab = nullptr;
  std::vector<Ref<town_specialnpc_prefab>> specialNPCs;

 private:
  Ref<town> root;
  int _id = 0;
};
