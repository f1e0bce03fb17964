#pragma once

#include "Presentation/Animation/ShipParts.h"
#include "Scenes/fight/actors/BlendTracks.h"

// The Dine-and-Dash and her captain's gravy boat are built alike, deck for deck.
class ShipTracks : public BlendTracks, public ShipParts {
 public:
  static void Describe(Class<ShipTracks>& c);

 protected:
  ShipTracks() = default;
  // For a pose that lasts.
  static constexpr Part Lying(int track, std::string_view animation) { return {track, animation, true, true}; }
  // Everything from the second deck up.
  void PlayUpperDecksSleep();
};
