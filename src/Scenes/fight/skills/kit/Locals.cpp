#include "Scenes/fight/skills/kit/Locals.h"

#include <algorithm>

#include "Presentation/Effects/FxLineElement.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Utilities/Prefabs/PrefabCopies.h"

Held& Held::operator=(Held&& other) noexcept {
  if (this == &other) return *this;
  Stop();
  effect = std::exchange(other.effect, {});
  return *this;
}

FxElement* Held::Get() const { return effect; }

void Held::MoveTo(Vec3 position) const {
  if (effect) effect->GetNode().SetWorldPosition(position);
}

void Held::ReachTo(Vec3 end) const {
  if (auto* line = dynamic_cast<FxLineElement*>(Get())) line->UpdateLineEnd(end);
}

void Held::Stop() {
  if (FxElement* held = std::exchange(effect, {})) held->Stop();
}

void Held::Shrink(float seconds) {
  auto* line = dynamic_cast<FxLineElement*>(Get());
  if (!line) return Stop();
  line->ShirinkAndStop(seconds);
  LetGo();
}

HeldMark& HeldMark::operator=(Use<Node> next) {
  if (mark) mark->SetActive(false);
  mark = next;
  return *this;
}

void Held::Hide() {
  if (FxElement* held = std::exchange(effect, {})) PrefabCopies::Release(held->GetNode());
}

bool Once::operator()(fight_actor_animate* actor) {
  if (Contains(actor)) return false;
  met.push_back({actor, actor->GetNode().UseNumber()});
  return true;
}

bool Once::Contains(const fight_actor_animate* actor) const {
  return std::ranges::any_of(
      met, [&](const Met& one) { return one.actor == actor && one.use == actor->GetNode().UseNumber(); });
}

void Beat::Count() {
  counted += Step();
  spent = false;
}

bool Beat::Due() {
  if (term <= 0) return !std::exchange(spent, true);
  if (counted < term) return false;
  counted -= term;
  return true;
}

void Pull::Towards(fight_actor_animate* actor, float x, float speed) { Set(actor, Side(x - X(actor)) * speed); }

void Pull::Set(fight_actor_animate* actor, float signedSpeed) {
  if (!actor->physics) return;
  actor->physics->SetAdditionalVelocityX(signedSpeed);
  if (std::ranges::none_of(pulled, [&](const auto& one) { return one.Get() == actor; })) pulled.emplace_back(actor);
}

void Pull::Into(fight_actor_animate* actor, float x, float speed) {
  constexpr float kNear = 0.5f;
  const float near = std::min(std::abs(x - X(actor)) / kNear, 1.0f);
  Towards(actor, x, actor->isEntangled ? 0 : speed * near);
}

void Pull::LetGo() {
  for (const auto& actor : pulled) {
    if (actor && actor->physics) actor->physics->SetAdditionalVelocityX(0);
  }
  pulled.clear();
}

bool Blocks::Add(fight_actor_animate* actor, bool self, bool external) {
  if (std::ranges::any_of(blocked, [&](const auto& one) { return one.first.Get() == actor; })) return false;
  blocked.emplace_back(actor, actor->BlockMove(self, external));
  return true;
}

void Blocks::LetGo() {
  for (const auto& [actor, id] : blocked) {
    if (actor && actor->physics) actor->UnblockMove(id);
  }
  blocked.clear();
}
