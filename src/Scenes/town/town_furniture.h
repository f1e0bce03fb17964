#pragma once

#include <memory>
#include <span>
#include <vector>

#include "User/Town/GridPosWidth.h"
#include "User/Town/Town.h"
#include "Utilities/Widgets/ui_button_holdable.h"

class town;
class town_skin_furniture;

// The button of a placed piece: a finger that rests on it long enough gets a ring that fills.
class town_ui_longclick_button : public ui_button_longclick {
 public:
  static void Describe(Class<town_ui_longclick_button>& c);

  void LateFrame() override;
  void Disabled() override;

  float showLongClickUIAfter = 0.3f;  // of the progress

 private:
  void ShowRing(bool shown);

  bool showsRing = false;
};

// One placed piece. It shares its element with the player's data, and every change is written there at once.
class town_furniture_gridObject : public Component {
 public:
  using Element = std::shared_ptr<UserData::Town::Furniture::Element>;

  static void Describe(Class<town_furniture_gridObject>& c);

  void Initialize(town& townRoot, Element element, bool popup);
  void OnModeChanged();
  bool Get_IsSelected() const;
  void Move(int gridPos, bool popup);

  bool Has_Variation() const;
  // Clamped to those that the row has.
  void Set_Variation(int variationIndex);
  void Set_VariationNext() { Set_Variation(userElement->variationIndex + 1); }
  void Set_VariationBefore() { Set_Variation(userElement->variationIndex - 1); }

  void OnClick();
  void OnLongClick();

  GridPosWidth gridPosWidth;
  Element userElement;
  Ref<town_skin_furniture> prefab;
  const data_skin_element_furniture* skin = nullptr;
  Ref<ui_button_longclick> button;

 private:
  void Select();

  Ref<town> root;
};

// Holds the placed pieces of the two lines, its children "front" and "back". A stored piece that does not fit is not
// shown, but stays in the data.
class town_furniture : public Component {
 public:
  using Element = town_furniture_gridObject::Element;
  using Pieces = std::vector<Ref<town_furniture_gridObject>>;

  static void Describe(Class<town_furniture>& c);

  void Initialize(town& townRoot);
  void Add(const Element& userElement, bool popup);
  bool CheckCanAdd(const Element& userElement);
  // Whether the player owns more of it than stand in the street.
  bool HasOneLeft(const data_skin_element_furniture* skin) const;
  // Both also drop what is stored. Remove then enters `furniture_selecting`.
  void Remove(town_furniture_gridObject& target);
  void RemoveAll();
  void OnTownStateChanged();

  Node* Line(std::string_view skinType) const { return GetNode().FindChild(skinType); }
  Pieces& Get_ObjectList(std::string_view skinType) { return objectDic[skinType]; }

  const Template* prefab_gridObject = nullptr;

 private:
  void AddFurnitures();
  void DestroyPieces();

  Ref<town> root;
  OrderedMap<std::string, Pieces> objectDic;
};

namespace Extension_GridPosWidth {
std::vector<GridPosWidth> toGridPosWidthList(const town_furniture::Pieces& pieces);
}
