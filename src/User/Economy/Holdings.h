#pragma once

#include <algorithm>
#include <utility>

#include "User/Part.h"

namespace user_element {

// A part that holds an amount of every row: what can be paid, taken in and listed, one kind at a time or many.
// `AmountsOf` lists amounts by row.
template <class Row, class Holding, class AmountsOf>
class Holdings : public UserData::Dic<Row, Holding> {
 public:
  using Amounts = AmountsOf;
  using Amount = std::pair<const Row*, decltype(Holding::number)>;

  bool Can_Use(Amount need) { return need.first && this->Get_element(need.first)->Can_Use(need.second); }
  void Use(Amount need) {
    if (Holding* holding = this->Get_element(need.first)) holding->Use(need.second);
  }
  void Use_dic(const Amounts& needs) {
    for (const auto& need : needs) Use(need);
  }
  // Pays when it can; otherwise changes nothing.
  bool Try_Use(Amount need) {
    if (!Can_Use(need)) return false;
    Use(need);
    return true;
  }

  bool Can_Add(Amount reward) { return reward.first && this->Get_element(reward.first)->Can_Add(reward.second); }
  bool Can_Add_dic(const Amounts& rewards) {
    return std::ranges::all_of(rewards, [this](const auto& reward) { return Can_Add(reward); });
  }
  void Add(Amount reward) {
    if (Holding* holding = this->Get_element(reward.first)) holding->Add(reward.second);
  }
  void Add_dic(const Amounts& rewards) {
    for (const auto& reward : rewards) Add(reward);
  }

  Amounts Get_ownDic() const {
    Amounts own;
    for (const Holding* holding : this->Held()) own.Add(holding->myData, holding->number);
    return own;
  }
};

}  // namespace user_element
