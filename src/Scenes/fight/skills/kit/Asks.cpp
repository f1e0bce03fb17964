#include "Scenes/fight/skills/kit/Asks.h"

#include "Data/Skills/SkillRecords.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Field.h"

namespace {

const Template* SignOf(std::string_view question) {
  return Template::Load(Concat("prefabs/effect/public/warn_", question));
}

}  // namespace

Use<FxElement> HangOnBar(const Template* sign, const fight_actor_animate& whose) {
  if (!whose.healthbar) return {};
  Node& bar = whose.healthbar->GetNode();
  const auto effect = Fx(sign, bar.WorldPosition(), {.follow = &bar});
  whose.healthbar->Carry(effect);
  return effect;
}

void Asks::Show(std::string_view question, const fight_actor* over, SlotType slot, Vec3 aside) {
  Node* place = over ? over->GetSlot(slot) : nullptr;
  if (place) signs.emplace_back(Fx(SignOf(question), place->WorldPosition() + aside, {.follow = place}));
}

void Asks::Brace() {
  for (const auto* hero : MainHeroesAlive()) signs.emplace_back(HangOnBar(SignOf("brace"), *hero));
}

void Asks::Spread() {
  for (const auto* hero : MainHeroesAlive()) {
    Show("spread", hero, SlotType::Slot_Feet);
    signs.emplace_back(HangOnBar(SignOf("spread_apart"), *hero));
  }
}

void Asks::Break(const fight_actor* what, Vec3 aside) { Show("break", what, SlotType::Slot_Feet, aside); }

void Asks::Stun(const fight_actor* caster) { Show("stop", caster, SlotType::Slot_Marker); }

void Asks::GoThere(float x, float width) { signs.emplace_back(Fx(SignOf("haven"), Ground(x), {.width = width})); }
