#pragma once

#include "Data/DataElement.h"
#include "Engine/Core/OrderedMap.h"

// What a currency, which is the row's name, yields when it is melted or costs when it is made.
class data_alchemy_element : public DataElement_Json {
 public:
  static void Describe(engine::Class<data_alchemy_element>& c);

  int number = 0;
};

class data_alchemy_container {
 public:
  static void Describe(engine::Class<data_alchemy_container>& c);

  // Without the recipes whose number is 0 or less.
  std::vector<const data_alchemy_element*> Get_MeltList() const;
  std::vector<const data_alchemy_element*> Get_MakingList() const;

  engine::OrderedMap<std::string, data_alchemy_element> melt, making;
};
