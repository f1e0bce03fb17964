#pragma once

#include <string>
#include <vector>

#include "Data/Economy/Skin.h"
#include "User/Town/GridPosWidth.h"
#include "Utilities/Notification/Refresher.h"
#include "Utilities/Vocabulary.h"

class town;
class town_actor_movemarker;
class town_actor_prefab;
class town_skin_facility;
class town_skin_furniture;

// The piece that is being placed or moved: it stays in the middle of the view, snaps to the grid beside whatever is
// in its way, and glows red where it cannot stand.
class town_cursor_furniture : public Component {
 public:
  enum class SkinType { front, back };  // also the names of the lines

  static void Describe(Class<town_cursor_furniture>& c);

  void Initialize(town& townRoot);
  // Called by the root before any listener, so that the edit views find the cursor ready.
  void OnModeChanged();
  // After the pieces of its line have changed.
  void UpdateGridCollider();
  // Where it can't stand, or would be hidden behind the kitchen, the view moves on to the nearest free place.
  void LookForRoom();
  void Move(bool withLerp);

  bool Has_Variation() const;
  int Get_TotalVariations() const;
  int Get_CursorVariation() const { return prefab ? cursorVariation : 0; }
  void Set_Variation(int variationIndex);
  void Set_VariationNext() { Set_Variation(cursorVariation + 1); }
  void Set_VariationBefore() { Set_Variation(cursorVariation - 1); }

  void LateFrame() override { Move(true); }

  bool isValidPosition = false;
  SkinType skinType = SkinType::front;
  GridPosWidth targetGridPosWidth;
  Ref<town_skin_furniture> prefab;
  const data_skin_element_furniture* skin = nullptr;
  Refresher OnVariationChanged;

 private:
  void Set_Prefab(const data_skin_element_furniture* row);
  void Remove_Prefab();
  void Snap();

  Ref<town> root;
  std::vector<GridPosWidth> colliders;
  float pos_z = 0;
  int cursorVariation = 0;
};

// Shows a facility's new look in the place of its present one, until it is taken.
class town_cursor_facility : public Component {
 public:
  static void Describe(Class<town_cursor_facility>& c);

  void Initialize(town& townRoot);
  void OnModeChanged();

  Ref<town_skin_facility> prefab;

 private:
  void Set_Prefab(const data_skin_element_facility* skin);

  Ref<town> root;
};

// Marks where an actor will be sent, and leaves a marker with its face there until it has arrived.
class town_cursor_actor : public Component {
 public:
  // One marker for each actor id, made once and used again.
  class MarkerHandler {
   public:
    explicit MarkerHandler(town_cursor_actor& parent) : parent(parent) {}

    town_actor_movemarker& ShowMarker(const town_actor_prefab& actor, float markerAt);
    void HideMarker(std::string_view actorId);
    void HideAll();

   private:
    town_cursor_actor& parent;
    OrderedMap<std::string, Ref<town_actor_movemarker>> actorMarkerPair;
  };

  static void Describe(Class<town_cursor_actor>& c);

  void Initialize(town& townRoot);
  void OnModeChanged();
  void Move(bool withLerp);
  void FixMarker(const town_actor_prefab& actor);
  void HideFixedMarker(const town_actor_prefab& actor);

  void LateFrame() override;

  const Template *cursorPrefab = nullptr, *markerPrefab = nullptr;
  MarkerHandler markerHandler{*this};
  Ref<town_actor_movemarker> cursorMarker;
  float targetPosX = 0;
  Ref<town_actor_prefab> currentActor;

 private:
  void ShowCursor(town_actor_prefab& actor);
  void HideCursor();
  void OnTownStateChanged() { markerHandler.HideAll(); }

  Ref<town> root;
};

class town_cursor : public Component {
 public:
  static void Describe(Class<town_cursor>& c);

  void Initialize(town& root);

  Ref<town_cursor_furniture> furniture;
  Ref<town_cursor_facility> facility;
  Ref<town_cursor_actor> actor;
};
