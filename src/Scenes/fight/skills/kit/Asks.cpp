#include "Scenes/fight/skills/kit/Asks.h"

#include "Data/Skills/SkillRecords.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/warnings/Signs.h"

Use<FxElement> HangOnBar(const Template* sign, const fight_actor_animate& whose) {
  if (!whose.healthbar) return {};
  Node& bar = whose.healthbar->GetNode();
  const auto effect = Fx(sign, bar.WorldPosition(), {.follow = &bar});
  whose.healthbar->Carry(effect);
  return effect;
}

void Asks::Keep(Question asks, Use<FxElement> sign, fight_actor* over) {
  if (!sign) return;
  Signs::Get().Add(asks, sign->GetNode(), *announcer, over);
  signs.emplace_back(sign);
}

void Asks::Show(Question asks, fight_actor* over, SlotType slot, Vec3 aside) {
  Node* place = over ? over->GetSlot(slot) : nullptr;
  if (!place || !Signs::CanAnswer(asks, over)) return;
  Keep(asks, Fx(Signs::PictureOf(asks), place->WorldPosition() + aside, {.follow = place}), over);
}

void Asks::Brace() {
  for (auto* hero : MainHeroesAlive()) Keep(Question::Brace, HangOnBar(Signs::PictureOf(Question::Brace), *hero), hero);
}

void Asks::Spread() {
  static const Template* const kApart = Template::Load("prefabs/effect/public/warn_spread_apart");
  for (auto* hero : MainHeroesAlive()) {
    Show(Question::Spread, hero, SlotType::Slot_Feet);
    Keep(Question::Spread, HangOnBar(kApart, *hero), hero);
  }
}

void Asks::Break(fight_actor* what, Vec3 aside) { Show(Question::Break, what, SlotType::Slot_Feet, aside); }

void Asks::Stun(fight_actor* caster) { Show(Question::Stun, caster, SlotType::Slot_Marker); }

void Asks::GoThere(float x, float width) {
  Keep(Question::GoThere, Fx(Signs::PictureOf(Question::GoThere), Ground(x), {.width = width}), nullptr);
}
