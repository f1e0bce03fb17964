#include "Scenes/outgame/NotOpenYet.h"

#include <algorithm>

#include "Scenes/outgame/outgame.h"

namespace NotOpenYet {
namespace {

using enum Kind;

// clang-format off
constexpr Place kPlaces[] = {
    {season, "epilogue"},
};
// clang-format on

const Place* Find(Kind kind, std::string_view name) {
  const auto* found =
      std::ranges::find_if(kPlaces, [&](const Place& place) { return place.kind == kind && place.name == name; });
  return found == std::end(kPlaces) ? nullptr : found;
}

}  // namespace

std::span<const Place> All() { return kPlaces; }

bool Contains(Kind kind, std::string_view name) { return Find(kind, name) != nullptr; }

bool TurnsAway(Kind kind, std::string_view name) {
  const Place* place = Find(kind, name);
  if (place && outgame::ins) outgame::Ui().toast->Print_LanguageCode("notOpenYet");
  return place != nullptr;
}

}  // namespace NotOpenYet
