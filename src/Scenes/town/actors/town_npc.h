#pragma once

#include <array>
#include <string>
#include <vector>

#include "Scenes/town/actors/town_actor_statemachine.h"
#include "Scenes/town/town_residents.h"
#include "User/Town/GridPosWidth.h"

class town_npc_prefab;

// The neighbours: one actor for each look of their figure, of whom four are in the street at a time. They are made
// once, and whoever has crossed the town makes room for another.
class town_npc : public Component, public ITownNpcs {
 public:
  enum class TablePosition { Left, Right };

  static void Describe(Class<town_npc>& c);

  void Initialize(town& townRoot) override;
  town_actor_prefab* GetNPCPrefab(std::string_view actorID) const override;
  void OnNPCWalkFinish(town_npc_prefab& prefab);

  bool IsBistroTableEmpty(TablePosition tableAt) const { return !occupied[static_cast<int>(tableAt)]; }
  void SetBistroTableOccupied(TablePosition pos) { occupied[static_cast<int>(pos)] = true; }
  void SetBistroTableEmpty(TablePosition pos) { occupied[static_cast<int>(pos)] = false; }

  Ref<Node> npc_parent;
  const Template* prefab_npc = nullptr;
  std::vector<Ref<town_npc_prefab>> npcs;

 private:
  // None when all are out already.
  town_npc_prefab* WakeAny();

  std::array<bool, 2> occupied{};
};

// Somebody who only comes by: known by a number, and never left anywhere by the player.
class town_passerby : public town_actor_prefab {
 public:
  struct InitData {
    int skinNo = 0, id = 0;
  };

  void Initialize(town& townRoot, const Value& value) override;
  bool LoadActorState() override { return false; }
  std::string_view actorID() const override { return paddedId; }

 protected:
  virtual std::string_view idPrefix() const = 0;
  void Become(InitData who);

  InitData initData;

 private:
  std::string paddedId;
};

class town_npc_prefab : public town_passerby {
 public:
  static void Describe(Class<town_npc_prefab>& c);

 protected:
  void InitializeSkin() override;
  std::string_view idPrefix() const override { return "npc_"; }
};

// A walk from beyond one end of the street to beyond the other.
class town_actor_statemachine_crossing : public town_actor_statemachine_free {
 public:
  static constexpr float kEnd = GridPosWidth::ACTUAL_RADIUS + 15;

  void OnEnabled() override { SetState(town_actor_state::Walk); }
  void OnDisabled() override { SetState(town_actor_state::Walk); }
  float RestingPos() const override { return state() == town_actor_state::Walk ? targetPos : parent->currentPos(); }
  void Set_StartAndEndPos();

  float targetPos = 0;

 protected:
  using town_actor_statemachine_free::town_actor_statemachine_free;

  static float Get_RandomEndPos();
  bool IsAtEnd(float tolerance) const { return std::abs(parent->currentPos() - targetPos) <= tolerance; }
  void WalkToEnd();
};

// A neighbour's crossing, with perhaps a rest somewhere and a bite at the first table on the way.
class town_actor_statemachine_npc : public town_actor_statemachine_crossing {
 public:
  static void Describe(Class<town_actor_statemachine_npc>& c);
  town_actor_statemachine_npc() : town_actor_statemachine_crossing("NPC") {}

  void Initialize(town_actor_prefab& actor) override;
  void OnLateUpdate() override;
  void OnDisabled() override;
  void Respawn();
  void RollRandomAction();

  bool shouldEat = false, shouldRest = false;
  float restTargetPos = 0;

 protected:
  void UpdateWalk() override;

 private:
  // All three ask about the step that began at `from`.
  bool CanStopAt(float point, float from) const;
  bool ShouldEatNow(float from);
  bool ShouldRestNow(float from) const;
  void PlayEat();
  void PlayRest();
  void Linger(std::string_view state, std::string_view animation);
  void WalkOn();

  Ref<town_npc> holder;
  town_npc::TablePosition myTablePos = town_npc::TablePosition::Left;
  float lingersFor = 0;
};
