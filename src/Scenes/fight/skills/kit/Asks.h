#pragma once

#include <string_view>
#include <vector>

#include "Scenes/fight/skills/kit/Locals.h"

enum class SlotType;

// A sign above somebody's health bar, which climbs in a crowd.
Use<FxElement> HangOnBar(const Template* sign, const fight_actor_animate& whose);

// What a blow asks for where leaving red ground (Warn) is no answer. Each question has one sign through the whole game;
// it shows for as long as this is among a routine's locals.
class Asks {
 public:
  void Brace();   // shields over the party: no place escapes it
  void Spread();  // arrows apart: it strikes each of them, and whoever stands with them
  void Break(const fight_actor* what, Vec3 aside = {});  // a fuse
  void Stun(const fight_actor* caster);                  // a star
  void GoThere(float x, float width);                    // an arrow to the ground that is spared
  void Drop() { signs.clear(); }

 private:
  void Show(std::string_view sign, const fight_actor* over, SlotType slot, Vec3 aside = {});

  std::vector<Held> signs;
};
