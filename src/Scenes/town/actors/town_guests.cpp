#include "Scenes/town/actors/town_guests.h"

#include "Data/Economy/CreamSkin.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actor_prefab.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_residents.h"
#include "User/Stages/OneTimeStage.h"
#include "User/Town/Town.h"

namespace {

bool IsFirstSeasonOver(const town& root) { return root.userData->oneTimeStage->Get_element("s1")->cleared; }

town_actor_prefab* MakeActor(const Template& prefab, Node& parent, town& root, const Value& initData) {
  Node& node = prefab.Instantiate(parent, Template::Start::Asleep);
  node.SetActive(true);
  auto* actor = node.Get<town_actor_prefab>();
  actor->Initialize(root, initData);
  return actor;
}

}  // namespace

DESCRIBE(town_cream, Component, parent_cream, OPTIONAL(prefab_cream));

void town_cream::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_cream::OnTownStateChanged);
  OnTownStateChanged();
}

void town_cream::AddActor() {
  if (!IsFirstSeasonOver(*root)) return;
  if (!prefab_cream) return engine::Unbuilt("town_cream_prefab");
  cream = MakeActor(*prefab_cream, *parent_cream, *root, root->userData->town->Get_CreamSkin());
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
  root->userData->town->Set_CreamSkin(skin);
  if (!cream) return AddActor();
  dynamic_cast<ITownCreamActor&>(*cream).ChangeSkin(skin);
  cream->LoadActorState();
}

DESCRIBE(town_etc, Component, parent_etc, etc_prefabs);

void town_etc::Initialize(town& townRoot) {
  root = &townRoot;
  root->AddOnTownStateChanged(this, &town_etc::ClearActors);
  ClearActors();
}

void town_etc::ClearActors() {
  for (const auto& [id, actor] : std::exchange(etcCharacters, {})) actor->GetNode().Destroy();
}

void town_etc::TryAddETC000() {
  if (IsFirstSeasonOver(*root)) AddOrChangeETCCharacter("etc_000");
}

void town_etc::AddOrChangeETCCharacter(std::string_view id) {
  const Template* prefab = GetETCTemplate(id);
  if (!prefab || etcCharacters.Contains(id)) return;
  etcCharacters[id] = MakeActor(*prefab, *parent_etc, *root, {});
  root->OnActorAdded(id);
}

town_actor_prefab* town_etc::GetETCPrefab(std::string_view id) const {
  const auto* actor = etcCharacters.Find(id);
  return actor ? actor->Get() : nullptr;
}

const Template* town_etc::GetETCTemplate(std::string_view id) const {
  for (const Template* prefab : etc_prefabs) {
    if (prefab->Get<town_actor_prefab>()->actorID() == id) return prefab;
  }
  return nullptr;
}
