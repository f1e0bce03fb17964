#include "Data/Lookups.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "Data/Economy/Currency.h"
#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/Stages/FloorStyle.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Draw/Sprite.h"
#include "Utilities/Text/Strings.h"

namespace data::lookups {
namespace {

std::function<void(std::string_view)> prefabWatcher;

}  // namespace

const std::string& Text(std::string_view sheet, std::string_view code) {
  return data_language::Get_element(sheet, code);
}

const engine::Sprite* LoadPicture(std::string_view code) { return engine::Sprite::Load(code); }

const engine::Template* LoadPrefab(std::string_view path) {
  if (path.empty()) return nullptr;
  if (!prefabWatcher) return engine::Template::Load(path);
  prefabWatcher(path);
  return nullptr;
}

const engine::Template* FindPrefab(std::string_view path) {
  if (path.empty() || prefabWatcher) return LoadPrefab(path);
  static engine::NameMap<const engine::Template*> asked;
  if (const auto known = asked.find(path); known != asked.end()) return known->second;
  return asked[std::string(path)] = engine::Template::Exists(path) ? engine::Template::Load(path) : nullptr;
}

void WatchPrefabPaths(std::function<void(std::string_view path)> watcher) { prefabWatcher = std::move(watcher); }

const engine::Sprite* SkinIcon(std::string_view code) {
  const engine::Sprite* own = engine::Sprite::Find(code);
  return own ? own : LoadPicture("skin.null");
}

const data_currency_element* Currency(std::string_view code) { return currency().Get_element(code); }
const data_bigcurrency_element* BigCurrency(std::string_view code) { return bigcurrency().Get_element(code); }
const data_floorstyle_element* FloorStyle(std::string_view code) { return floorstyle().Get_element(code); }
StoryList Stories(const Codes& codes) { return RowsOf(story(), codes); }

std::optional<int> ParseInt(std::string_view text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

std::string NamePart(std::string_view name, int index) {
  const Codes parts = Extensions_String::Split(name, '_');
  const std::string* part = ItemAt(parts, index < 0 ? static_cast<int>(parts.size()) + index : index);
  return part ? *part : "";
}

int RoundToInt(double number) {
  if (std::isnan(number)) return 0;
  using Limits = std::numeric_limits<int>;
  return static_cast<int>(std::clamp<double>(std::nearbyint(number), Limits::min(), Limits::max()));
}

int CollectionAmountAt(float monsterLv, double most) {
  const float above = std::max(monsterLv - 200, 0.0f);
  return RoundToInt((1 - 1 / std::pow(1.0015, double{above})) * most);
}

}  // namespace data::lookups
