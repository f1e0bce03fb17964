/*
 * Declares the cream's skins as rows of a table, and the container that searches them. A row keeps
 * only names and numbers, and its pictures, prefab and currency are looked up when asked for.
 */
#pragma once

#include "Data/DataContainer.h"
#include "Data/Economy/Skin.h"

// A look of the cream.
class data_creamSkin_element : public DataElement_Json, public IPrefabSkinDataElement {
 public:
  static void Describe(engine::Class<data_creamSkin_element>& c);

  // What currencyNum is counted in, the same for every cream skin.
  const data_currency_element* currency() const;
  const engine::Sprite* icon() const;
  const engine::Sprite* styleIcon() const;
  const engine::Template* prefab() const override;
  float Get_Stat() const { return statAmount; }

  std::string style;
  float statAmount = 0;
  int currencyNum = 0;  // 0: owned from the start
};

// Get_ElementByStyle answers with a single row, so a style should belong to one skin.
class data_creamSkin_container : public DataContainer_Json<data_creamSkin_element> {
 public:
  const data_creamSkin_element* Get_ElementByStyle(std::string_view skinStyle) const;
  const data_creamSkin_element* GetDefaultSkin() const;
};
