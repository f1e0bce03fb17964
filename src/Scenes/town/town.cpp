/*
 * Wires the town's holders together and controls which display lines are seen. Initialize stores
 * the player's data and passes the town to the holders, then enters the idle mode. The line
 * functions turn a LineType into its nodes and switch these together, with the NPC line also
 * obeying the hide option. Actor lookups and state changes are passed on to the holders and to
 * interaction_main.
 */
#include "Scenes/town/town.h"

#include <algorithm>

#include "App/Main.h"
#include "App/Main_Options.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/town/actors/town_actorplay.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/actors/town_specialnpc.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_input.h"
#include "Scenes/town/town_residents.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

DESCRIBE(town, Component, playMode, showGizmos, background, npc, npcLine, specialnpc, pet, petLine, furniture, facility,
         hero, etc, cream, input, cursor, eventCurrency, interaction_main, actorplay, prefabPooler);

void town::Initialize(UserData& data, bool hideNpcOption) {
  userData = &data;
  // The mode is still the default idle here, so the NPC line takes the option at once.
  Set_hideNpcOption(hideNpcOption);
  if (Main::ins()) Main::ins()->options->onHideNpcChanged.AddListener(this, &town::OnHideNpcOptionChanged);

  interaction_main->Initialize(*this);
  background->Initialize(*this);
  actorplay->Initialize(*this);
  npc->Initialize(*this);
  specialnpc->Initialize(*this);
  pet->Initialize(*this);
  furniture->Initialize(*this);
  facility->Initialize(*this);
  hero->Initialize(*this);
  etc->Initialize(*this);
  cream->Initialize(*this);
  input->Initialize(*this);
  cursor->Initialize(*this);
  eventCurrency->Initialize(*this);
  // Comes last, so that listeners to the mode meet holders that are already initialized.
  Set_Mode(ModeSetting_idle());
}

town_background_element_cam* town::cam() const {
  // Null until the background has made its first element.
  return background->element ? background->element->cam.Get() : nullptr;
}

town_background_element_ambient* town::ambient() const {
  return background->element ? background->element->ambient.Get() : nullptr;
}

void town::Set_hideNpcOption(bool hide) {
  _hideNpcOption = hide;
  // In another mode the option is only remembered; ResetAllLinesToDefault applies it later.
  if (mode() == Mode::idle) SetActiveLine(LineType::NPC, !hide);
}

void town::OnHideNpcOptionChanged() { Set_hideNpcOption(Main::ins()->options->graphic_hideNpc()); }

bool town::TownLine::isActive() const {
  // One shown root is enough. If only the cream of the Hero line is visible, the line counts as
  // active, and ToggleLine hides all three of its nodes.
  return std::ranges::any_of(lineRoots, [](const Node* root) { return root && root->IsActiveSelf(); });
}

void town::TownLine::SetActive(bool active) const {
  for (Node* root : lineRoots) {
    if (root) root->SetActive(active);
  }
}

town::TownLine town::GetLine(LineType line) const {
  switch (line) {
    case LineType::NPC: return {{npcLine}};
    case LineType::Hero: return {{&hero->GetNode(), &etc->GetNode(), &cream->GetNode()}};
    case LineType::Front_Furniture: return {{furniture->Line("front")}};
    case LineType::Back_Furniture: return {{furniture->Line("back")}};
    case LineType::Facility: return {{&facility->GetNode()}};
    case LineType::Pet: return {{petLine}};
  }
  return {};
}

void town::ResetAllLinesToDefault() {
  using enum LineType;
  SetActiveLine(NPC, !_hideNpcOption);
  for (const LineType line : {Hero, Facility, Front_Furniture, Back_Furniture, Pet}) SetActiveLine(line, true);
}

void town::OnTownStateChange() {
  // Interactions end before the listeners rebuild, so none carries on across the change.
  interaction_main->StopAllInteractions();
  onTownStateChanged.Invoke();
}

town_actor_prefab* town::FindActor(std::string_view actorID) const {
  // Only the start of the id is compared, so "specialnpc_3" does not match "npc" and gives null;
  // such travellers are found through GetSpecialNPC of town_specialnpc.
  if (actorID.starts_with("hero")) return hero->GetHeroPrefab(actorID);
  if (actorID.starts_with("etc")) return etc->GetETCPrefab(actorID);
  if (actorID.starts_with("cream")) return cream->cream;
  if (actorID.starts_with("npc")) return npc->GetNPCPrefab(actorID);
  return nullptr;
}

void town::OnActorAdded(std::string_view actorID) { interaction_main->OnAddActor(actorID); }

void town::Frame() {
  if (camFollowTarget) input->Set_TargetPos(camFollowTarget->WorldPosition().x);
}
