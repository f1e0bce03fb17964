/*
 * Keeps neighbours walking through the street. Initialize makes them all at once, inactive, and
 * wakes four. Each walks towards one end and may stop on its way to eat at the table or to rest;
 * on arrival, OnNPCWalkFinish sends another one out and puts it away. The holder keeps account of
 * which sides of the table are taken: a state machine takes a side when it starts to eat and gives
 * it back in WalkOn.
 */
#include "Scenes/town/actors/town_npc.h"

#include <algorithm>

#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "Utilities/Text/Format.h"

namespace {

constexpr int kNeighboursOut = 4;
constexpr float kTablePos = 3, kNeighbourArrival = 0.01f, kNeighbourRoom = 1.1f;

bool Heads() { return engine::Random::Range(0, 2) == 0; }

}  // namespace

DESCRIBE(town_npc, Component, npc_parent, prefab_npc);

void town_npc::Initialize(town& townRoot) {
  // A further call changes nothing, so the neighbours are made once.
  if (!npcs.empty()) return;
  const int looks = prefab_npc->Root().GetBelow<engine::Skeleton>(Inactive::Include)->GetRig()->SkinCount();
  // Skin 0 and the last one are left out: of 10 skins, 1 to 8 each get a neighbour.
  for (int look = 1; look <= looks - 2; ++look) {
    const town_npc_prefab::InitData initData{.skinNo = look, .id = look};
    npcs.emplace_back(&town_actor_prefab::Make<town_npc_prefab>(*prefab_npc, *npc_parent, townRoot, initData));
    npcs.back()->GetNode().SetActive(false);
  }
  for (int out = 0; out < kNeighboursOut; ++out) WakeAny();
}

town_npc_prefab* town_npc::WakeAny() {
  town_npc_prefab* drawn = nullptr;
  for (int atHome = 0; town_npc_prefab * npc : npcs) {
    // Draws fairly in one pass: the n-th neighbour at home replaces the one drawn before with a
    // chance of 1/n. The result is null if all are out.
    if (!npc->GetNode().IsActiveSelf() && engine::Random::Range(0, ++atHome) == 0) drawn = npc;
  }
  if (drawn) drawn->GetNode().SetActive(true);
  return drawn;
}

town_actor_prefab* town_npc::GetNPCPrefab(std::string_view actorID) const {
  for (town_npc_prefab* npc : npcs) {
    if (npc->actorID() == actorID) return npc;
  }
  return nullptr;
}

void town_npc::OnNPCWalkFinish(town_npc_prefab& prefab) {
  // The next is drawn while this one is still active, so it cannot be drawn itself. Respawn sets
  // the new one at an end; otherwise it would go on from where it last was. With nobody at home,
  // one fewer walks from now on.
  if (town_npc_prefab* next = WakeAny()) dynamic_cast<town_actor_statemachine_npc&>(*next->statemachine).Respawn();
  prefab.GetNode().SetActive(false);
}

void town_passerby::Initialize(town& townRoot, const Value& value) {
  if (!value.Is<InitData>()) return LogWarning("Wrong InitData!");
  Become(*value.As<InitData>());
  town_actor_prefab::Initialize(townRoot, value);
}

void town_passerby::Become(InitData who) {
  initData = who;
  // Pads the number to three digits, so that id 7 follows the prefix as 007.
  paddedId = Format("{0}{1:000}", idPrefix(), who.id);
}

DESCRIBE(town_npc_prefab, town_actor_prefab);

void town_npc_prefab::InitializeSkin() {
  skinManager->Initialize(std::nullopt, root->prefabPooler);
  engine::Skeleton& figure = *skinManager->skinObj->Get<engine::Skeleton>();
  GetNode().SetName(figure.GetRig()->Skin(initData.skinNo)->name);
  figure.SetSkin(initData.skinNo);
}

float town_actor_statemachine_crossing::Get_RandomEndPos() { return Heads() ? kEnd : -kEnd; }

void town_actor_statemachine_crossing::Set_StartAndEndPos() {
  targetPos = Get_RandomEndPos();
  // Starts at the end opposite the target, so the walk crosses the whole street.
  parent->GetNode().SetLocalPosition({-targetPos, 0, 0});
}

void town_actor_statemachine_crossing::WalkToEnd() { StepTowards(targetPos, 0.8f, 0.9f); }

DESCRIBE(town_actor_statemachine_npc, town_actor_statemachine);

void town_actor_statemachine_npc::Initialize(town_actor_prefab& actor) {
  parent = &actor;
  holder = dynamic_cast<town_npc*>(actor.root->npc.Get());
  SetState(town_actor_state::Walk);
  // All walk at one pace, so two who began on one spot would stay inside each other.
  float x = 0;
  const auto isNear = [&](const town_npc_prefab* other) {
    return std::abs(other->currentPos() - x) < 2 * kNeighbourRoom;
  };
  // The first draw skips the test, because x is not a drawn place yet. It draws again while
  // somebody is closer than 2.2, but after 20 draws it keeps the last place, so a crowded street
  // cannot hold it here forever.
  for (int draw = 0; draw == 0 || (draw < 20 && std::ranges::any_of(holder->npcs, isNear)); ++draw)
    x = engine::Random::Range(-kEnd, kEnd);
  actor.GetNode().SetLocalPosition({x, 0, 0});
  targetPos = Get_RandomEndPos();
  RollRandomAction();
}

void town_actor_statemachine_npc::Respawn() {
  Set_StartAndEndPos();
  RollRandomAction();
}

void town_actor_statemachine_npc::RollRandomAction() {
  shouldRest = Heads();
  // Four times in five it means to eat. Rest is decided separately, so one walk may have both,
  // either or neither.
  shouldEat = engine::Random::Range(0, 5) < 4;
  if (shouldRest) {
    restTargetPos = engine::Random::Range(0.f, GridPosWidth::ACTUAL_RADIUS - 3);
    if (Heads()) restTargetPos = -restTargetPos;
    LogInfo("ShouldRest: ", parent->GetNode().Name(), ", at: ", restTargetPos);
  }
  if (shouldEat) LogInfo("ShouldEat: ", parent->GetNode().Name());
}

void town_actor_statemachine_npc::OnLateUpdate() {
  town_actor_statemachine::OnLateUpdate();
  if (!IsIn({town_actor_state::Rest, town_actor_state::Eat})) return;
  if (lingersFor <= 0) return WalkOn();
  lingersFor -= Time::Delta();
}

// A neighbour disabled during its meal must give back its side of the table, or nobody could eat
// there again. It also comes out walking the next time.
void town_actor_statemachine_npc::OnDisabled() { WalkOn(); }

void town_actor_statemachine_npc::WalkOn() {
  // Has to come before SetState, since the state is what tells that a side of the table is held.
  if (state() == town_actor_state::Eat && holder) holder->SetBistroTableEmpty(myTablePos);
  SetState(town_actor_state::Walk);
}

void town_actor_statemachine_npc::UpdateWalk() {
  if (IsAtEnd(kNeighbourArrival)) return holder->OnNPCWalkFinish(static_cast<town_npc_prefab&>(*parent));
  // Taken before the step, so that the stops can be tested against the whole way covered in this
  // frame.
  const float from = parent->currentPos();
  WalkToEnd();
  if (ShouldEatNow(from)) return PlayEat();
  if (ShouldRestNow(from)) PlayRest();
}

// The whole step counts, since a long frame carries it over the point. Where somebody stands, it walks on.
bool town_actor_statemachine_npc::CanStopAt(float point, float from) const {
  const float to = parent->currentPos();
  // A step from 2.9 to 3.2 passes the point 3, though neither end of it lies there. The small
  // margin also accepts a step that ends just short of the point.
  if (point < std::min(from, to) - kNeighbourArrival || point > std::max(from, to) + kNeighbourArrival) return false;
  return !parent->IsAnybodyAt(point, kNeighbourRoom);
}

bool town_actor_statemachine_npc::ShouldEatNow(float from) {
  if (!shouldEat) return false;
  const bool walksRight = targetPos > 0;
  // Walking right it stops at -3, on the left side, and walking left at 3, so it never has to pass
  // the table first. The side is marked as taken only after every test has passed; until then
  // myTablePos has no effect, as WalkOn reads it only in Eat.
  myTablePos = walksRight ? town_npc::TablePosition::Left : town_npc::TablePosition::Right;
  if (!holder->IsBistroTableEmpty(myTablePos) || !CanStopAt(walksRight ? -kTablePos : kTablePos, from)) return false;
  holder->SetBistroTableOccupied(myTablePos);
  return true;
}

// Nor does it rest in the oven, or in the cook.
bool town_actor_statemachine_npc::ShouldRestNow(float from) const {
  return shouldRest && CanStopAt(restTargetPos, from) &&
         parent->root->hero->IsFree(restTargetPos, kNeighbourRoom, *parent);
}

void town_actor_statemachine_npc::PlayEat() {
  LogInfo("Eat now!");
  // Cleared at once, because it still stands by the table when it walks on and could otherwise sit
  // down again.
  shouldEat = false;
  Linger(town_actor_state::Eat, Heads() ? "Eat_001" : "Eat_002");
}

void town_actor_statemachine_npc::PlayRest() {
  LogInfo("Rest now!");
  shouldRest = false;
  Linger(town_actor_state::Rest, Heads() ? "Idle_Rest_001" : "Idle_Rest_002");
}

void town_actor_statemachine_npc::Linger(std::string_view state, std::string_view animation) {
  SetState(state);
  parent->PlayAnimation(animation);
  // It stays for the length of the animation; OnLateUpdate counts this down and then lets it walk
  // on.
  lingersFor = parent->GetAnimationDuration(animation);
}
