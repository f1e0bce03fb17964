/*
 * Changes the town's mode and carries out what the player confirms in it. The setting types pair a
 * mode with its target, Set_Mode stores such a setting and spreads the news, and the methods that
 * act on a target read it back from currentModeSetting. Mode_Add and Mode_Move take place and
 * variation from the furniture cursor, and refuse while its position is not valid.
 */
#include "App/Services/KervoScreenHelper.h"
#include "Data/Economy/Skin.h"
#include "Presentation/Skins/KervoSkinManager.h"
#include "Scenes/town/actors/town_guests.h"
#include "Scenes/town/actors/town_hero.h"
#include "Scenes/town/town.h"
#include "Scenes/town/town_cursor.h"
#include "Scenes/town/town_facility.h"
#include "Scenes/town/town_furniture.h"
#include "Scenes/town/town_input.h"
#include "Scenes/town/town_residents.h"
#include "Utilities/Screenshot/KervoShareScreenshot.h"

namespace {

// Only logs: a null target is still stored in the setting, so whoever reads it has to test it, as
// the methods below do.
template <class Target>
Target* Required(Target* target, std::string_view name) {
  if (!target) LogError(name, " Cannot Be NULL!!!");
  return target;
}

}  // namespace

town::ModeSetting_furniture_adding::ModeSetting_furniture_adding(const data_skin_element_furniture* targetSkin)
    : ModeSetting{.mode = Mode::furniture_adding, .targetFurniture = Required(targetSkin, "targetSkin")} {}

town::ModeSetting_furniture_selected::ModeSetting_furniture_selected(town_furniture_gridObject* piece)
    : ModeSetting{.mode = Mode::furniture_selected, .targetObject = Required(piece, "targetObject")} {}

town::ModeSetting_furniture_moving::ModeSetting_furniture_moving(town_furniture_gridObject* piece)
    : ModeSetting{.mode = Mode::furniture_moving, .targetObject = Required(piece, "targetObject")} {}

town::ModeSetting_facility_changing::ModeSetting_facility_changing(const data_skin_element_facility* targetSkin)
    : ModeSetting{.mode = Mode::facility_changing, .targetFacility = Required(targetSkin, "targetSkin")} {}

town::ModeSetting_actorplay_moving::ModeSetting_actorplay_moving(town_actor_prefab* actor)
    : ModeSetting{.mode = Mode::actorplay_moving, .targetActor = Required(actor, "targetObject")} {}

void town::Set_Mode(ModeSetting targetModeSetting) {
  AimCameraFor(targetModeSetting);
  if (targetModeSetting.mode == Mode::idle) ResetAllLinesToDefault();
  // Stored before anyone is told, so that the cursor and the listeners find the new mode when they
  // ask for it.
  currentModeSetting = targetModeSetting;
  cursor->furniture->OnModeChanged();
  OnModeChanged.Invoke();
}

void town::AimCameraFor(const ModeSetting& setting) {
  const Component* target = nullptr;
  if (setting.targetFacility) target = facility->Element(setting.targetFacility->skinType);
  // In furniture_moving the camera is not aimed: town_input enters that mode in the middle of a
  // pan, and a new goal here would throw away the one that the finger has just set.
  if (setting.mode == Mode::furniture_selected) target = setting.targetObject;
  if (target) input->Set_TargetPos(target->GetNode().WorldPosition().x);
}

bool town::Mode_Add() {
  const data_skin_element_furniture* skin = currentModeSetting.targetFurniture;
  town_cursor_furniture& hand = *cursor->furniture;
  if (!skin || !hand.isValidPosition || !furniture->HasOneLeft(skin)) return false;

  const int gridPos = hand.targetGridPosWidth.position;
  // The player's data makes the element and the street gets that same one, so that later changes
  // reach both.
  furniture->Add(userData->town->furniture.Add(gridPos, skin, hand.Get_CursorVariation()), true);
  hand.UpdateGridCollider();
  // The mode stays, so several can be placed in a row. With three owned and two standing, this
  // call places the last one and no new place is sought.
  if (furniture->HasOneLeft(skin)) hand.LookForRoom();
  return true;
}

bool town::Mode_Move() {
  town_furniture_gridObject* piece = currentModeSetting.targetObject;
  town_cursor_furniture& hand = *cursor->furniture;
  if (mode() != Mode::furniture_moving || !piece || !hand.isValidPosition) return false;

  piece->Move(hand.targetGridPosWidth.position, true);
  piece->Set_Variation(hand.Get_CursorVariation());
  hand.UpdateGridCollider();
  Set_Mode(ModeSetting_furniture_selecting());
  return true;
}

void town::Mode_Remove() {
  if (currentModeSetting.targetObject) furniture->Remove(*currentModeSetting.targetObject);
}

void town::Mode_RemoveAll() {
  furniture->RemoveAll();
  // Remove enters this mode by itself, while RemoveAll leaves it to the caller.
  Set_Mode(ModeSetting_furniture_selecting());
}

void town::Mode_Facility_Change() {
  if (!currentModeSetting.targetFacility) return;
  facility->ChangeSkin(currentModeSetting.targetFacility);
  // The mode is the same as before, so Set_Mode is not used, but the listeners are still told of
  // the new skin.
  OnModeChanged.Invoke();
}

void town::Mode_SetHeroSkin(const data_character_element_hero* heroRow, const data_skin_element_hero* skin) {
  hero->AddOrChangeHero(heroRow, skin);
}

void town::Mode_SetPetSkin(const data_pet_element* petRow, const data_pet_element::SkinInfo* skin) {
  pet->AddOrChangePet(petRow, skin);
}

void town::Mode_SetCreamSkin(const data_creamSkin_element* skin) { cream->AddOrChangeCreamSkin(skin); }

bool town::Mode_MoveActor() {
  town_actor_prefab* actor = currentModeSetting.targetActor;
  if (!actor) return false;

  const float x = cursor->actor->targetPosX;
  cursor->actor->FixMarker(*actor);
  actor->LookAt(x);
  actor->GotoUserClickPos(x, true);
  // The facing is read after LookAt, so that the turn towards x is what gets stored.
  userData->town->Set_ActorState_StayAtPos(actor->actorID(), x, actor->facing());
  Set_Mode(ModeSetting_idle());
  return true;
}

bool town::Mode_TakeScreenshot() {
  if (mode() != Mode::takescreenshot) return false;
  const Vec2 size = KervoScreenHelper::GetNativeFullWindowSize();
  engine::Camera* const cameras[] = {cam()->cam};
  KervoShareScreenshot::TakeAndSaveScreenshotToTmpFilePath(cameras, static_cast<int>(size.x), static_cast<int>(size.y));
  return true;
}
