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

void Asks::Show(std::string_view question, const fight_actor* over, SlotType slot, Vec3 aside) {
  Node* place = over ? over->GetSlot(slot) : nullptr;
  if (place) signs.emplace_back(Fx(SignOf(question), place->WorldPosition() + aside, {.follow = place}));
}

// On the bars, which climb in a crowd.
void Asks::Brace() {
  for (const auto* hero : MainHeroesAlive()) {
    if (!hero->healthbar) continue;
    Node& bar = hero->healthbar->GetNode();
    signs.emplace_back(Fx(SignOf("brace"), bar.WorldPosition(), {.follow = &bar}));
  }
}

void Asks::Spread() {
  for (const auto* hero : MainHeroesAlive()) Show("spread", hero, SlotType::Slot_Feet);
}

void Asks::Break(const fight_actor* what, Vec3 aside) { Show("break", what, SlotType::Slot_Feet, aside); }

void Asks::Stun(const fight_actor* caster) { Show("stop", caster, SlotType::Slot_Marker); }

void Asks::GoThere(float x, float width) { signs.emplace_back(Fx(SignOf("haven"), Ground(x), {.width = width})); }
