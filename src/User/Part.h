#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "Engine/Core/OrderedMap.h"
#include "User/RowTable.h"
#include "User/UserData.h"
#include "Utilities/Notification/Refresher.h"

// A part of the player data. Parts reach each other through `root`, which is set when the root is initialised.
class UserData::Child {
 public:
  Child() = default;
  Child(const Child&) = delete;
  Child& operator=(const Child&) = delete;
  virtual ~Child() = default;

  virtual void initialize(UserData* owner) { root = owner; }

  UserData* root = nullptr;
};

// What the player has of one row of a static table. The element classes live in `namespace user_element`, because a
// part must name its element before it can be opened; everyone else knows them as `UserData::<Part>::Element`.
template <class Row>
class UserData::DicElement : public Child {
 public:
  void Set_MyData(const Row* row) { myData = row; }
  void Set_MyData(std::string_view name) { myData = RowTable<Row>::Find(name); }

  const Row* myData = nullptr;  // none when the table no longer has the row
  Refresher OnChanged;
};

// A part that keeps an element for each row of a table, made on first use and never moved. An element whose row has
// left the table stays in `dic` and is saved again, but no rule meets it.
template <class Row, class RowElement>
class UserData::Dic : public Child {
 public:
  using Element = RowElement;

  void initialize(UserData* owner) override {
    Child::initialize(owner);
    for (auto& [name, element] : dic) {
      if (!element) element = std::make_unique<Element>();  // saved as null
      element->Set_MyData(name);
      Join(*element);
    }
  }

  // None for no row.
  Element* Get_element(const Row* row) {
    if (!row) return nullptr;
    if (const auto found = byRow.find(row); found != byRow.end()) return found->second;

    // A saved element that is not bound yet, or a row of tables that were loaded again: the name decides.
    auto& element = dic[row->name];
    if (element) return element.get();

    element = std::make_unique<Element>();
    element->Set_MyData(row);
    Join(*element);
    return element.get();
  }
  Element* Get_element(std::string_view name) { return Get_element(RowTable<Row>::Find(name)); }

  // The element of every row, in table order.
  const std::vector<Element*>& All() {
    if (all.empty()) {
      for (const Row* row : RowTable<Row>::All()) all.push_back(Get_element(row));
    }
    return all;
  }
  // The elements made so far, in the order they came. Do not make one while walking them.
  const std::vector<Element*>& Held() const { return held; }

  engine::OrderedMap<std::string, std::unique_ptr<Element>> dic;
  Refresher OnAnyElementChanged;

 private:
  void Join(Element& element) {
    element.initialize(root);
    element.OnChanged.AddChild(OnAnyElementChanged);
    if (!element.myData) return;
    byRow.emplace(element.myData, &element);
    held.push_back(&element);
  }

  std::unordered_map<const Row*, Element*> byRow;
  std::vector<Element*> held, all;
};

// Saved as its number.
enum class HiddenStatus { hidden, isNew, confirmed };
