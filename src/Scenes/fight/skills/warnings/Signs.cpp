/*
 * Keeps a list of the signs shown during a fight and, for each blow, the best answer any sign has
 * asked for. Add is the one way in: it stores the sign with its origin and lowers the blow's entry
 * in asked if the new question ranks better. Above and OnActorDying search the list and pass over
 * signs that no longer stand, while AskedBy needs only the names and so works after the signs are
 * gone. PictureOf and QuestionOf translate between questions and effect templates through one
 * table, whose order must match the enum.
 */
#include "Scenes/fight/skills/warnings/Signs.h"

#include <algorithm>
#include <array>
#include <memory>

#include "Data/Skills/SkillTable.h"
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Particles/Effect.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

namespace {

const FightVar<std::shared_ptr<Signs>> kSigns{"Signs"};

// By question; what has no picture of its own is red ground.
constexpr std::array<std::string_view, 5> kPictures{"warn_break", "warn_stop", "warn_spread", "warn_haven",
                                                    "warn_brace"};

}  // namespace

// Finds the first layer that stays by growing and turns its place into world space. Layer units
// are divided by unitsPerMetre and y is flipped, so {50, 20} at 100 units per metre becomes the
// local point {0.5, -0.2}. Without such a layer the node's own position serves. The node must
// still exist, since it isn't tested here.
Vec2 Signs::Sign::Middle() const {
  const auto* picture = node->GetBelow<engine::ParticleSystem>();
  if (!picture || !picture->effect) return node->WorldPosition();
  const auto& layers = picture->effect->layers;
  const auto sign = std::ranges::find(layers, engine::EffectLayer::Stay::Grow, &engine::EffectLayer::stay);
  if (sign == layers.end()) return node->WorldPosition();
  const Vec2 at = sign->at / picture->unitsPerMetre;
  return picture->GetNode().ToWorld({at.x, -at.y, 0});
}

Signs& Signs::Get() {
  std::shared_ptr<Signs>& signs = fight_manager::ins->globalVar->Edit(kSigns);
  if (!signs) signs = std::make_shared<Signs>();
  return *signs;
}

const Template* Signs::PictureOf(Question asks) {
  static const auto pictures = [] {
    std::array<const Template*, kPictures.size()> all;
    std::ranges::transform(kPictures, all.begin(),
                           [](auto name) { return Template::Load(Concat("prefabs/effect/public/", name)); });
    return all;
  }();
  const auto index = static_cast<size_t>(asks);
  // Leave is 5 and the table ends at 4, so it gets nullptr instead of a read past the end.
  return index < pictures.size() ? pictures[index] : nullptr;
}

std::optional<Question> Signs::QuestionOf(const Template* effect) {
  for (size_t i = 0; effect && i < kPictures.size(); ++i) {
    if (const auto asks = static_cast<Question>(i); PictureOf(asks) == effect) return asks;
  }
  return std::nullopt;
}

bool Signs::CanAnswer(Question asks, const fight_actor* above) {
  // A null actor fails the cast, so nobody can answer Stun on bare ground, while the other
  // questions accept ground.
  const auto* living = dynamic_cast<const fight_actor_animate*>(above);
  if (asks == Question::Stun) return living && !living->status_effect_handler->IsImmuneTo(StatusEffectType::Stun);
  return !above || fight_actor::IsAlive(above);
}

std::string_view Signs::BlowOf(const fight_skill& skill) {
  return (skill.root_skill ? skill.root_skill : skill.skill_data)->parent->name;
}

void Signs::Add(Question asks, Node& sign, fight_actor& announcer, fight_actor* above) {
  // A node that is put up again replaces its old entry. Erasing and appending both move entries,
  // so a pointer from Above must not be kept across a call to Add.
  std::erase_if(signs, [&](const Sign& each) { return !each.IsStanding() || each.node.Get() == &sign; });
  const auto* object = dynamic_cast<const IFromSkillActor*>(&announcer);
  const fight_skill_subaction* from = object ? object->subaction_from() : nullptr;
  const auto* character = dynamic_cast<const ICharacterActor*>(&announcer);
  const std::string_view blow = from        ? BlowOf(*from->skill())
                                : character ? std::string_view(character->data_character()->name)
                                            : std::string_view();
  // The first question is stored and later ones can only lower it: Spread (2), then Stun (1), then
  // Brace (4) leaves Stun.
  const auto entry = asked.try_emplace(std::string(blow), asks).first;
  entry->second = std::min(entry->second, asks);
  Sign& added = signs.emplace_back(Sign{asks, entry->first, fight_manager::ins->time->fightTimeSinceFightStart, &sign});
  added.announcer = &announcer;
  added.caster = from ? from->caster() : &announcer;
  added.above = above;
  if (from) added.from = from->Shared();
}

void Signs::OnActorDying(const fight_actor& dying) {
  for (const Sign& sign : signs) {
    // Stopped signs stay in the list; a later Add drops them once their nodes are inactive.
    if (sign.above.Get() != &dying || !sign.IsStanding()) continue;
    if (auto* effect = sign.node->Get<FxElement>()) {
      effect->Stop();
    } else if (auto* picture = sign.node->Get<engine::ParticleSystem>()) {
      picture->Stop();
    }
  }
}

const Signs::Sign* Signs::Above(const fight_actor& who, Question asks) const {
  const auto found = std::ranges::find_if(
      signs, [&](const Sign& sign) { return sign.asks == asks && sign.above.Get() == &who && sign.IsStanding(); });
  return found == signs.end() ? nullptr : &*found;
}

// Looks under the blow's own name and under its character's, because Add files signs without a
// skill by character. The lower question of the two wins.
std::optional<Question> Signs::AskedBy(std::string_view blow) const {
  const data_skilltable_element* table = data::skilltable().Find(blow);
  std::optional<Question> best;
  for (const std::string_view by : {blow, table ? std::string_view(table->characterID) : blow}) {
    const auto found = asked.find(by);
    if (found != asked.end() && (!best || found->second < *best)) best = found->second;
  }
  return best;
}

// A sign that belongs to a figure, such as its fuse.
class fight_sign : public Component {
 public:
  FIELDS(Component, asks);

  void Enabled() override {
    auto* wearer = fight_manager::ins ? GetNode().GetAbove<fight_actor>() : nullptr;
    // The wearer is announcer and bearer at once, so the sign stops when the wearer dies.
    if (wearer) Signs::Get().Add(asks, GetNode(), *wearer, wearer);
  }

 private:
  Question asks = Question::Break;
};
REGISTER_CLASS(fight_sign);
