#pragma once

#include <span>
#include <string_view>

// The one list of places that buttons already lead to, but that are still being built. Whoever finishes one takes it
// off the list (NotOpenYet.cpp), and its doors open.
namespace NotOpenYet {

enum class Kind { view, window, overlayWindow, selector, popup, tutorial, advertise, page, season };

struct Place {
  Kind kind;
  std::string_view name;
};

std::span<const Place> All();
bool Contains(Kind kind, std::string_view name);
// The same, and if so the player is told.
bool TurnsAway(Kind kind, std::string_view name);
// For the `turnsAway` of a tab bar; a page goes by the name of its tab.
inline bool TurnsAwayFromPage(std::string_view name) { return TurnsAway(Kind::page, name); }

}  // namespace NotOpenYet
