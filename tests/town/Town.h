/*
 * Opens the town scene for a test and gives short ways to fill the player's data, move the view,
 * touch the street and look at the outcome. The constructor makes a player; the test changes that
 * player's data, and Open then builds the scene from it. Unlock, StandAt, Own and Store touch the
 * data alone and work before Open. What goes through street needs Open first.
 */
#pragma once

#include <gmock/gmock.h>

#include "Data/Economy/TownBackground.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Window.h"
#include "Scenes/town/actors/town_actor_statemachine_hero.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/actors/town_interaction.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_input.h"
#include "User/AllParts.h"
#include "User/UserServices.h"
#include "Utilities/AppServices.h"
#include "doubles/GameTest.h"
#include "support/Frames.h"

// The real town of a new player, without an interface over it. A test fills the player's data and then opens it.
class Town : public GameTest {
 protected:
  static constexpr const char *kBench = "furniture.back.wood.bench",  // five cells, two variations
      *kBarrel = "furniture.front.wood.barrel";                       // two cells

  Town() {
    // The tables stay loaded for the whole run, so only the first test pays for them.
    if (!data::IsLoaded()) data::Load();
    AppServices::Hooks().language = [] { return "en"; };
    engine::Random::Seed(1);
    user = UserData::FromJson("").data;
    user->Initialize();
  }

  void Open(const Template* prefab = Template::Load("prefabs/scenes/town")) {
    street = prefab->Instantiate(engine::World::Root()).Get<town>();
    street->Initialize(*user, false);
    StepFrames();
  }

  // Finds them even while they are switched off.
  town_interaction_main& Scenes() { return *street->GetNode().GetBelow<town_interaction_main>(Inactive::Include); }
  // No neighbours and no street scenes.
  void Hush() {
    street->Set_hideNpcOption(true);
    Scenes().SetOnOff(false, true);
  }

  template <class Row>
  static const Row* Skin(std::string_view name) {
    return data::skin().Get_element<Row>(name);
  }
  // The level of a furniture skin is the number of copies the player owns.
  const data_skin_element_furniture* Own(std::string_view name, int count) {
    user->skin->Get_element(name)->lv = count;
    return Skin<data_skin_element_furniture>(name);
  }
  // Does not ask whether the piece fits. The position is the leftmost cell, and a cell is half a
  // unit wide: a bench of five cells at 7 covers 7 to 11, and its middle is 9 * 0.5 = 4.5.
  auto Store(std::string_view name, int gridPos) {
    return user->town->furniture.Add(gridPos, Skin<data_skin_element_furniture>(name), 0);
  }
  town_furniture::Pieces& Shown(std::string_view line) { return street->furniture->Get_ObjectList(line); }

  // Writes the data only; in an open town the test must also invoke the hero's OnChanged.
  void Unlock(std::string_view id) { user->hero->Get_element(id)->hiddenStatus = HiddenStatus::isNew; }
  void StandAt(std::string_view id, float x) {
    Unlock(id);
    user->town->Set_ActorState_StayAtPos(id, x, 1);
  }
  town_hero_prefab& Hero(std::string_view id = "hero_000") { return *street->hero->GetHeroPrefab(id); }
  std::string_view StateOf(std::string_view id = "hero_000") { return Hero(id).statemachine->state(); }

  float CameraX() { return street->cam()->GetNode().LocalPosition().x; }
  // The view glides to its target, so this waits until it is there.
  void LookAt(float x) {
    street->input->Set_TargetPos(x);
    StepSeconds(1.5f);
  }

  Vec2 OnScreen(Vec2 place) { return Vec2(street->cam()->cam->WorldToScreen({place, 0})); }
  void Hold(Vec2 place, float seconds) {
    // Converted once, so the finger rests on its pixel even if the view moves meanwhile.
    const Vec2 point = OnScreen(place);
    engine::Input::PressPointer(point);
    StepSeconds(seconds);
    engine::Input::ReleasePointer(point);
    StepFrames();
  }
  void Tap(Vec2 place) { Hold(place, 0.05f); }
  void Tap(const Component& thing) { Tap(Vec2(thing.GetNode().WorldPosition())); }
  // The first 100 pixels only make it a drag.
  void Drag(Vec2 from, float pixels) {
    // Starts from a point on the screen, not a place in the town. With -32 pixels the finger goes
    // to -100 and then to -132.
    const Vec2 begun = from + Vec2(std::copysign(100, pixels), 0), end = begun + Vec2(pixels, 0);
    engine::Input::PressPointer(from);
    engine::Input::MovePointer(begun);
    engine::Input::MovePointer(end);
    engine::Input::ReleasePointer(end);
    StepFrames();
  }

  std::unique_ptr<UserData> user;
  Ref<town> street;
};
