/*
 * Brings the guests into the street and takes them out again. The cream is destroyed and made
 * anew, in its stored skin, on each change of the town's state; the others are made from templates
 * when asked for, and such a change only clears them. The cream and "etc_000" wait until the stage
 * "s1" is cleared. Each new actor is put in its holder's field before the town hears of its id.
 */
#include "Scenes/town/actors/town_guests.h"

#include "Data/Economy/CreamSkin.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "User/Belongings/CreamSkin.h"
#include "User/Stages/OneTimeStage.h"
#include "User/Town/Town.h"

namespace {

bool IsFirstSeasonOver(const town& root) { return root.userData->oneTimeStage->Get_element("s1")->cleared; }

}  // namespace

void town_guest_actor::Initialize(town& townRoot, const Value& initData) {
  town_optioned_actor::Initialize(townRoot, initData);
  town_actor_statemachine_hero& machine = *heroMachine();
  // A guest that comes out of the base's Initialize in any state but Idle keeps its place. An idle
  // one moves to a free spot, or stays where it is if none was drawn.
  if (machine.state() != town_actor_state::Idle) return;
  const float bound = machine.POS_CURRENT_MAX();
  machine.StandAt(root->hero->DrawFreeSpot(*this, -bound, bound).value_or(currentPos()));
}

bool town_guest_actor::LoadActorState() {
  if (IsFirstSeasonOver(*root)) return town_optioned_actor::LoadActorState();
  // Until the season is over, a stored state is wiped instead of loaded, so it cannot take effect
  // later either.
  root->userData->town->Set_ActorState_None(actorID());
  return false;
}

const engine::Sprite* town_guest_actor::sdIcon() const { return engine::Sprite::Load(Concat("heroSD.", actorID())); }

DESCRIBE(town_cream_prefab, town_optioned_actor);

void town_cream_prefab::Initialize(town& townRoot, const Value& initData) {
  if (!initData.Is<InitData>()) return LogWarning("Wrong InitData!");
  // InitializeSkin dresses the guest from this field, so it is set before the base's Initialize
  // runs.
  skin = initData.As<InitData>()->skin;
  townRoot.userData->creamSkin->OnChanged.AddListener(this, &town_cream_prefab::OnChanged);
  town_guest_actor::Initialize(townRoot, initData);
  OnChanged();
}

void town_cream_prefab::OnChanged() { GetNode().SetActive(IsFirstSeasonOver(*root)); }

void town_cream_prefab::InitializeSkin() { Dress(skin); }

void town_cream_prefab::ChangeSkin(const data_creamSkin_element* newSkin) { Redress(skin = newSkin); }

void town_cream_prefab::ChangeSkinAndLoadState(const data_creamSkin_element* newSkin) {
  ChangeSkin(newSkin);
  LoadActorState();
}

DESCRIBE(town_etc_prefab, town_optioned_actor, etcID);

DESCRIBE(town_cream, Component, parent_cream, prefab_cream);

void town_cream::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_cream::OnTownStateChanged);
  OnTownStateChanged();
}

void town_cream::AddActor() {
  if (!IsFirstSeasonOver(*root)) return;
  const town_cream_prefab::InitData initData{root->userData->town->Get_CreamSkin()};
  cream = &town_actor_prefab::Make(*prefab_cream, *parent_cream, *root, initData);
  root->OnActorAdded(cream->actorID());
}

void town_cream::ClearActor() {
  if (cream) cream->GetNode().Destroy();
}

void town_cream::OnTownStateChanged() {
  ClearActor();
  AddActor();
}

void town_cream::AddOrChangeCreamSkin(const data_creamSkin_element* skin) {
  // Stored first, because AddActor takes the skin from the user data and not from the argument.
  root->userData->town->Set_CreamSkin(skin);
  if (!cream) return AddActor();
  dynamic_cast<town_cream_prefab&>(*cream).ChangeSkinAndLoadState(skin);
}

DESCRIBE(town_etc, Component, parent_etc, etc_prefabs);

void town_etc::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_etc::ClearActors);
  ClearActors();
}

void town_etc::ClearActors() {
  // The map is already empty when the first node goes, so a lookup made meanwhile finds none of
  // them.
  for (const auto& [id, actor] : std::exchange(etcCharacters, {})) actor->GetNode().Destroy();
}

void town_etc::TryAddETC000() {
  if (IsFirstSeasonOver(*root)) AddOrChangeETCCharacter("etc_000");
}

void town_etc::AddOrChangeETCCharacter(std::string_view id) {
  const Template* prefab = GetETCTemplate(id);
  // An id without a template does nothing, and a character who is already there stays as it is.
  if (!prefab || etcCharacters.Contains(id)) return;
  etcCharacters[id] = &town_actor_prefab::Make(*prefab, *parent_etc, *root, {});
  root->OnActorAdded(id);
}

town_actor_prefab* town_etc::GetETCPrefab(std::string_view id) const {
  const auto* actor = etcCharacters.Find(id);
  return actor ? actor->Get() : nullptr;
}

const Template* town_etc::GetETCTemplate(std::string_view id) const {
  for (const Template* prefab : etc_prefabs) {
    // The id is read from the actor inside the template, so none has to be made for the search.
    if (prefab->Get<town_actor_prefab>()->actorID() == id) return prefab;
  }
  return nullptr;
}
