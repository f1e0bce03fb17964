#pragma once

#include <optional>
#include <string_view>

#include "Data/Rows.h"
#include "Engine/Core/Log.h"

// The small steps that the functions of rows share. Only for this folder.
namespace data::lookups {

const std::string& Text(std::string_view sheet, std::string_view code);

const engine::Sprite* LoadPicture(std::string_view code);
const engine::Template* LoadPrefab(std::string_view path);  // none, silently, for an empty path
// The same, but a missing one is no error, and the disk is asked once: the asset check is who reports it.
const engine::Template* FindPrefab(std::string_view path);
// For the asset check: while there is a watcher, it is told the paths and nothing is loaded.
void WatchPrefabPaths(std::function<void(std::string_view path)> watcher);

template <class... Parts>
const engine::Sprite* Icon(const Parts&... code) {
  return LoadPicture(engine::Concat(code...));
}
template <class... Parts>
const engine::Template* Prefab(const Parts&... path) {
  return LoadPrefab(engine::Concat(path...));
}
// "skin.null" stands in for a missing one.
const engine::Sprite* SkinIcon(std::string_view code);

const data_currency_element* Currency(std::string_view code);
const data_bigcurrency_element* BigCurrency(std::string_view code);
const data_floorstyle_element* FloorStyle(std::string_view code);
StoryList Stories(const Codes& codes);

std::optional<int> ParseInt(std::string_view text);
// Between underscores; a negative index counts from the end. Empty where there is none.
std::string NamePart(std::string_view name, int index);

// Halves go to the even neighbour.
int RoundToInt(double number);
// The bosses of day and week pay nothing up to level 200, and from there ever closer to `most`.
int CollectionAmountAt(float monsterLv, double most);

// Whose turn it is among `count` on a day or in a week; 0 when there are none.
inline int TurnOf(int index, size_t count) {
  const int n = static_cast<int>(count);
  return n == 0 ? 0 : (index % n + n) % n;
}

template <class Item>
const Item* InTurn(const std::vector<Item>& list, int index) {
  return list.empty() ? nullptr : &list[TurnOf(index, list.size())];
}

template <class Item>
const Item* ItemAt(const std::vector<Item>& list, int index) {
  return index >= 0 && index < std::ssize(list) ? &list[index] : nullptr;
}

template <class Item, class Test>
std::vector<Item> Where(std::vector<Item> list, Test test) {
  std::erase_if(list, [&](const Item& item) { return !test(item); });
  return list;
}

template <class Row, class Test>
const Row* FirstRow(const std::vector<const Row*>& rows, Test test) {
  for (const Row* row : rows) {
    if (test(row)) return row;
  }
  return nullptr;
}

template <class Table>
auto RowsOf(const Table& table, const Codes& codes) {
  typename Table::List rows;
  for (const std::string& code : codes) {
    if (const auto* row = table.Get_element(code)) rows.push_back(row);
  }
  return rows;
}

}  // namespace data::lookups
