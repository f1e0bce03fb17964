/*
 * Makes an actor for each hero in the list, shows it while that hero is unlocked, and finds it a
 * place in the street. A change of the town's state destroys them all and makes them again in
 * their stored skins; once all exist, Spread places those without a stored state. A hero unlocked
 * later is placed by OnChanged, with the same DrawFreeSpot. A tap on the balloon reaches the state
 * machine through Feed, but only while the hero is hungry.
 */
#include "Scenes/town/actors/town_hero.h"

#include <algorithm>

#include "Data/Characters/Character.h"
#include "Data/Economy/Skin.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Belongings/Hero.h"
#include "User/Town/Town.h"

namespace {

constexpr float kElbowRoom = 1.7f;
// So many are in sight of the kitchen when the town is made, however long the street has become.
constexpr int kHosts = 3;
constexpr float kInSight = 5.4f;

}  // namespace

DESCRIBE(town_hero_prefab_balloon, Component);

void town_hero_prefab_balloon::Initialize(town_hero_prefab& hero) { parent = &hero; }

void town_hero_prefab_balloon::PointerClick(const engine::PointerEvent&) {
  if (parent->canFeed()) parent->Feed();
}

DESCRIBE(town_hero_prefab, town_optioned_actor, balloon);

void town_hero_prefab::Initialize(town& townRoot, const Value& value) {
  if (!value.Is<InitData>()) return LogWarning("Wrong InitData!");
  initData = *value.As<InitData>();
  // LoadActorState asks userHero whether the hero is unlocked, so it is set before the base
  // initializes.
  userHero = townRoot.userData->hero->Get_element(initData.hero);
  userHero->OnChanged.AddListener(this, &town_hero_prefab::OnChanged);
  town_optioned_actor::Initialize(townRoot, value);
  balloon->HideBalloon();
  balloon->Initialize(*this);
  OnChanged();
}

// The town is made before arrival unlocks anybody, so a hero who joins has had no turn at the free spots.
void town_hero_prefab::OnChanged() {
  // Asked before SetActive, since afterwards an unlocked hero is active in either case and would
  // never count as joining. A hero who was already shown keeps its place when its data changes.
  const bool joins = userHero->Get_isUnlocked() && !GetNode().IsActiveSelf();
  GetNode().SetActive(userHero->Get_isUnlocked());
  if (!joins || !heroMachine()) return;
  const float bound = heroMachine()->POS_CURRENT_MAX();
  heroMachine()->StandAt(root->hero->DrawFreeSpot(*this, -bound, bound).value_or(bound));
}

bool town_hero_prefab::LoadActorState() {
  // A locked hero's stored state is wiped, so Spread will treat it as one who was not left
  // anywhere.
  if (userHero->Get_isUnlocked()) return town_optioned_actor::LoadActorState();
  root->userData->town->Set_ActorState_None(actorID());
  return false;
}

void town_hero_prefab::InitializeSkin() { Dress(skin = initData.skin); }

void town_hero_prefab::ChangeSkin(const data_skin_element_hero* newSkin) { Redress(skin = newSkin); }

void town_hero_prefab::ChangeSkinAndLoadState(const data_skin_element_hero* newSkin) {
  ChangeSkin(newSkin);
  LoadActorState();
}

std::string_view town_hero_prefab::actorID() const { return initData.hero ? initData.hero->name : std::string_view(); }

const engine::Sprite* town_hero_prefab::sdIcon() const { return Outfit::Face(*initData.hero); }

bool town_hero_prefab::canInteract() const {
  // This keeps a hungry or eating hero out of street scenes, whatever the base would allow.
  return !statemachine->IsIn({town_actor_state::Hungry, town_actor_state::Eat}) && town_optioned_actor::canInteract();
}

bool town_hero_prefab::canFeed() const { return statemachine->state() == town_actor_state::Hungry; }

void town_hero_prefab::Feed() {
  if (heroMachine()) heroMachine()->Feed();
}

void town_hero_prefab::SetHungry() {
  if (heroMachine()) heroMachine()->OnBecameHungry();
}

DESCRIBE(town_hero, Component, parent_hero, prefab_hero, hungryHeroId, keptClear, TestHungryHero);

void town_hero::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_hero::OnTownStateChanged);
  OnTownStateChanged();
}

void town_hero::AddActors() {
  for (const auto* hero : UserData::Hero::heroList()) AddOrChangeHero(hero, root->userData->town->Get_HeroSkin(hero));
  // Waits for the end of the loop, because each place is chosen with regard to where the others
  // stand.
  Spread();
}

// Those whom the player left somewhere stay where they are.
void town_hero::Spread() {
  std::vector<town_hero_prefab*> strollers;
  for (const auto& [id, actor] : heroes) {
    using State = UserData::Town::ActorState::Element::State;
    const bool isLeft = root->userData->town->actorState.Get_Element(id)->state != State::None;
    if (isLeft || !actor->GetNode().IsActiveSelf()) continue;
    // Putting each one in at a random index shuffles the list. Range leaves out its upper end for
    // integers, hence the + 1: with two present, the third may go to 0, 1 or 2.
    strollers.insert(strollers.begin() + engine::Random::Range(0, static_cast<int>(strollers.size()) + 1), actor);
  }
  // They all step out of the kitchen, so that none is in the way before its turn.
  for (town_hero_prefab* actor : strollers) actor->heroMachine()->StandAt((keptClear.x + keptClear.y) / 2);
  for (int turn = 0; town_hero_prefab * actor : strollers) {
    town_actor_statemachine_hero& machine = *actor->heroMachine();
    const float bound = machine.POS_CURRENT_MAX(), sight = std::min(bound, kInSight);
    // The first three in the shuffled order try within 5.4 of the middle, or within their own
    // bound if that is smaller. The others, and a host who finds nothing there, draw from the
    // whole bound; if that is full too, the hero stands at its right end.
    std::optional<float> spot = turn++ < kHosts ? DrawFreeSpot(*actor, -sight, sight) : std::nullopt;
    if (!spot) spot = DrawFreeSpot(*actor, -bound, bound);
    machine.StandAt(spot.value_or(bound));
    actor->LookAt(0);
  }
}

bool town_hero::IsFree(float x, float room, const town_actor_prefab& actor, const town_actor_prefab* partner) const {
  // The edges are still allowed: with keptClear from -2 to 2, an x of 2 passes and 1.9 does not.
  return (x <= keptClear.x || x >= keptClear.y) && !actor.IsAnybodyAt(x, room, partner);
}

std::optional<float> town_hero::DrawFreeSpot(const town_actor_prefab& actor, float from, float to) const {
  // Each free one of these evenly spaced places is as likely as any other.
  constexpr int kPlaces = 64;
  // One offset shifts all places alike, so the spots differ from call to call yet stay evenly
  // spaced. From -5 to 5 with an offset of 0.5, they run from about -4.92 to 4.92 in steps of
  // about 0.16.
  const float offset = engine::Random::Range(0.f, 1.f);
  std::optional<float> drawn;
  for (int place = 0, free = 0; place < kPlaces; ++place) {
    const float x = engine::Lerp(from, to, (static_cast<float>(place) + offset) / kPlaces);
    // The n-th free place replaces the drawn one with a chance of 1/n, which is fair without a
    // list: of three, the first survives with 1/2 · 2/3 = 1/3. The count grows only for free
    // places, as && stops before it otherwise. With none free, the result stays empty.
    if (IsFree(x, kElbowRoom, actor) && engine::Random::Range(0, ++free) == 0) drawn = x;
  }
  return drawn;
}

void town_hero::ClearActors() {
  for (const auto& [id, actor] : std::exchange(heroes, {})) actor->GetNode().Destroy();
}

void town_hero::OnTownStateChanged() {
  ClearActors();
  AddActors();
}

void town_hero::AddOrChangeHero(const data_character_element_hero* hero, const data_skin_element_hero* skin) {
  if (town_hero_prefab* present = GetHeroPrefab(hero->name)) {
    root->userData->town->Set_HeroSkin(hero, skin);
    return present->ChangeSkinAndLoadState(skin);
  }
  auto& actor = town_actor_prefab::Make<town_hero_prefab>(*prefab_hero, *parent_hero, *root,
                                                          town_hero_prefab::InitData{hero, skin});
  actor.GetNode().SetName(hero->name);
  // Entered before the town is told, so that a lookup by name during that call finds the hero.
  heroes[hero->name] = &actor;
  root->OnActorAdded(hero->name);
}

town_hero_prefab* town_hero::GetHeroPrefab(std::string_view hero_id) const {
  const auto* actor = heroes.Find(hero_id);
  return actor ? actor->Get() : nullptr;
}

void town_hero::TestHungryHero() {
  if (town_hero_prefab* actor = GetHeroPrefab(hungryHeroId)) actor->SetHungry();
}
