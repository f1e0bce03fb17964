#pragma once

#include <string_view>
#include <vector>

#include "Data/Economy/Pet.h"
#include "Data/Economy/Skin.h"
#include "Data/Rows.h"
#include "Scenes/town/town_background.h"
#include "Utilities/FrameSteps.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Vocabulary.h"

class ITownInteraction;
class ITownNpcs;
class ITownPart;
class ITownPets;
class PrefabVarietyPooler;
class UserData;
class town_actor_prefab;
class town_actorplay;
class town_cream;
class town_cursor;
class town_etc;
class town_facility;
class town_furniture;
class town_furniture_gridObject;
class town_hero;
class town_input;
class town_specialnpc;

// The street behind the home screen (prefabs/scenes/town). It wires its holders, owns the edit mode and the display
// lines, and offers the edit views their operations. Every edit goes straight into the player's data.
class town : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kTownView;

  // `animation` is for staged films: no touches, no gliding camera, no running clock.
  enum class PlayMode { idle, animation };
  enum class Mode {
    idle,
    furniture_adding,
    furniture_selecting,
    furniture_selected,
    furniture_moving,
    facility_changing,
    actorplay_moving,
    takescreenshot,
  };
  enum class LineType { NPC, Hero, Front_Furniture, Back_Furniture, Facility, Pet };

  // A mode and its one target. The subclasses add nothing but the way to make it; a missing target is logged and kept.
  struct ModeSetting {
    Mode mode = Mode::idle;
    const data_skin_element_furniture* targetFurniture = nullptr;
    const data_skin_element_facility* targetFacility = nullptr;
    Ref<town_furniture_gridObject> targetObject;
    Ref<town_actor_prefab> targetActor;
  };
  struct ModeSetting_idle : ModeSetting {};
  struct ModeSetting_furniture_adding : ModeSetting {
    explicit ModeSetting_furniture_adding(const data_skin_element_furniture* targetSkin);
  };
  struct ModeSetting_furniture_selecting : ModeSetting {
    ModeSetting_furniture_selecting() { mode = Mode::furniture_selecting; }
  };
  struct ModeSetting_furniture_selected : ModeSetting {
    explicit ModeSetting_furniture_selected(town_furniture_gridObject* piece);
  };
  struct ModeSetting_furniture_moving : ModeSetting {
    explicit ModeSetting_furniture_moving(town_furniture_gridObject* piece);
  };
  struct ModeSetting_facility_changing : ModeSetting {
    explicit ModeSetting_facility_changing(const data_skin_element_facility* targetSkin);
  };
  struct ModeSetting_actorplay_moving : ModeSetting {
    explicit ModeSetting_actorplay_moving(town_actor_prefab* actor);
  };
  struct ModeSetting_takescreenshot : ModeSetting {
    ModeSetting_takescreenshot() { mode = Mode::takescreenshot; }
  };

  // Nodes that are shown and hidden together.
  struct TownLine {
    bool isActive() const;
    void SetActive(bool active) const;
    bool isEmpty() const { return lineRoots.empty(); }

    std::vector<Ref<Node>> lineRoots;
  };

  static void Describe(Class<town>& c);

  // Once. The data is the live one, and outlives the town.
  void Initialize(UserData& data, bool hideNpcOption);

  // Both belong to the background and change with it.
  town_background_element_cam* cam() const;
  town_background_element_ambient* ambient() const;

  bool hideNpcOption() const { return _hideNpcOption; }
  void Set_hideNpcOption(bool hide);

  // Every listener has run when this returns.
  void Set_Mode(ModeSetting targetModeSetting);
  Mode mode() const { return currentModeSetting.mode; }

  // Those that answer say false, and change nothing, in the wrong mode or at a place that is taken.
  bool Mode_Add();
  bool Mode_Move();
  void Mode_Remove();
  void Mode_RemoveAll();
  void Mode_Facility_Change();
  void Mode_SetHeroSkin(const data_character_element_hero* heroRow, const data_skin_element_hero* skin);
  void Mode_SetPetSkin(const data_pet_element* petRow, const data_pet_element::SkinInfo* skin);
  void Mode_SetCreamSkin(const data_creamSkin_element* skin);
  bool Mode_MoveActor();
  bool Mode_TakeScreenshot();

  // Empty for a value that is no line.
  TownLine GetLine(LineType line) const;
  bool IsLineActive(LineType line) const { return GetLine(line).isActive(); }
  void SetActiveLine(LineType line, bool activate) { GetLine(line).SetActive(activate); }
  void ToggleLine(LineType line) { SetActiveLine(line, !IsLineActive(line)); }
  void ResetAllLinesToDefault();

  // For after the stored layout was replaced: every holder builds itself anew, in the order they registered.
  void OnTownStateChange();
  void AddOnTownStateChanged(auto* holder, auto callback) {
    RemoveOnTownStateChanged(holder, callback);
    onTownStateChanged.Add(holder, callback);
  }
  void RemoveOnTownStateChanged(auto* holder, auto callback) { onTownStateChanged.Remove(holder, callback); }

  void CameraFollowTarget(Node* target) { camFollowTarget = target; }
  void CameraUnfollowTarget() { camFollowTarget = nullptr; }

  // By the start of the id: "hero", "etc", "cream" or "npc". Pets are not found here.
  town_actor_prefab* FindActor(std::string_view actorID) const;
  // Tells whoever pairs actors up for their little scenes.
  void OnActorAdded(std::string_view actorID);

  void Frame() override;

  PlayMode playMode = PlayMode::idle;
  bool showGizmos = false;
  Ref<town_background> background;
  Ref<town_specialnpc> specialnpc;
  Ref<town_furniture> furniture;
  Ref<town_facility> facility;
  Ref<town_hero> hero;
  Ref<town_etc> etc;
  Ref<town_cream> cream;
  Ref<town_input> input;
  Ref<town_cursor> cursor;
  Ref<town_actorplay> actorplay;
  Ref<PrefabVarietyPooler> prefabPooler;
  Ref<Node> npcLine, petLine;
  Ref<ITownNpcs> npc;
  Ref<ITownPets> pet;
  Ref<ITownPart> eventCurrency;
  Ref<ITownInteraction> interaction_main;

  UserData* userData = nullptr;
  Refresher OnModeChanged;
  ModeSetting currentModeSetting;
  Ref<Node> camFollowTarget;
  std::vector<Ref<town_actor_prefab>> everybody;  // of all lines, so that they can keep out of each other

 private:
  void OnHideNpcOptionChanged();
  void AimCameraFor(const ModeSetting& setting);

  Event<> onTownStateChanged;
  bool _hideNpcOption = false;
};
