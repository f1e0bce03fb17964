#pragma once

#include <vector>

#include "Scenes/fight/skills/kit/Locals.h"

enum class Question;
enum class SlotType;

// A sign above somebody's health bar, which climbs in a crowd.
Use<FxElement> HangOnBar(const Template* sign, const fight_actor_animate& whose);

// What a blow asks for where leaving red ground (Warn) is no answer. Each question has one sign through the whole game;
// it shows for as long as this is among a routine's locals. Nobody is asked for what they can't do.
class Asks {
 public:
  // The skill object whose blow it is.
  explicit Asks(fight_actor& announcer) : announcer(&announcer) {}

  void Brace();   // shields over the party: no place escapes it
  void Spread();  // arrows apart: it strikes each of them, and whoever stands with them
  void Break(fight_actor* what, Vec3 aside = {});  // a fuse
  void Stun(fight_actor* caster);                  // a star
  void GoThere(float x, float width);              // an arrow to the ground that is spared
  void Drop() { signs.clear(); }

 private:
  void Keep(Question asks, Use<FxElement> sign, fight_actor* over);
  void Show(Question asks, fight_actor* over, SlotType slot, Vec3 aside = {});

  fight_actor* announcer;
  std::vector<Held> signs;
};
