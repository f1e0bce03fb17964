#pragma once

#include "Data/DataContainer.h"

// A landscape behind the town, earned by collecting the skins of a style.
class data_townBackground_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_townBackground_element>& c);

  const engine::Sprite* icon() const;
  const engine::Sprite* styleIcon() const;
  const engine::Template* prefab() const;
  std::string ToString_name() const;
  std::string ToString_info() const;

  std::string style;
  int needPoints = 0;  // 0: open from the start
};

class data_townBackground_container : public DataContainer_Json<data_townBackground_element> {};
