#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/Effects/EffectLoader.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/skills/kit/Field.h"

// Where those stand who fell together.
inline const FightVar<std::vector<float>> DishPlaces{"DishPlaces"};

// What a beaten boss turns into leaps out of its cloud to where nobody stands before it, and those who fought it turn
// to its smile, which stays until they leave. One that falls long before the fight is won stays where it fell.
class HappyGuest : public Component {
 public:
  FIELDS(Component, guest, dish, shadow);

  void Enabled() override {
    seconds = 0;
    leaps = isGone = false;
  }

  void Frame() override {
    if (!fight_manager::ins) return;  // a sheet of effects shows it outside of a fight
    constexpr float kBegins = 0.25f, kStays = 2.6f;
    if (seconds == 0) from = to = GetNode().WorldPosition().x;
    seconds += FightContext::Step();
    const fight_manager& fight = *fight_manager::ins;
    if (!leaps && !isGone && seconds >= kBegins && fight.fightState == fight_manager::state::fight_success) {
      std::vector<float> places = fight.globalVar->Get(DishPlaces);
      places.push_back(to = FreePlace(places));
      fight.globalVar->Set(DishPlaces, places);
      leaps = true;
      leaptAt = seconds;
      TurnParty();
    }
    if (!isGone && !leaps && seconds >= kStays) {
      isGone = true;
      GetNode().Get<FxElement>()->Stop();
    }
    Pose(leaps ? (seconds - leaptAt) / kLeap : 0);
  }

 private:
  static constexpr float kLeap = 0.55f;  // seconds

  // The nearest to where it fell with room on both sides, in full view.
  float FreePlace(const std::vector<float>& taken) const {
    constexpr float kRoom = 2.3f, kEdge = 2.1f, kStep = 0.1f;  // from middle to middle
    constexpr float kRoomWorth = 20;                           // metres to leap rather than stand a metre too near
    const Rect seen = fight_manager::ins->stage->GetWorldCameraRect();
    float best = from, least = std::numeric_limits<float>::max();
    for (float x = seen.x + kEdge; x <= seen.XMax() - kEdge; x += kStep) {
      float room = kRoom;
      for (const float other : taken) room = std::min(room, std::abs(other - x));
      for (const fight_actor* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
        room = std::min(room, std::abs(hero->Position().x + CrowdStagger::PlaceOf(*hero).x - x));
      }
      const float cost = std::abs(x - from) + kRoomWorth * (kRoom - room);
      if (cost < least) least = cost, best = x;
    }
    return best;
  }

  void TurnParty() const {
    for (fight_actor* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      hero->SetDirection(to < hero->Position().x ? -1 : 1);
    }
  }

  // One leap, and then small hops for joy.
  void Pose(float leap) const {
    constexpr float kHeight = 1.8f, kHop = 0.22f, kHopsASecond = 1.6f;
    const float way = std::clamp(leap, 0.0f, 1.0f), joy = std::max(leap - 1, 0.0f) * kLeap;
    const float height = leap < 1 ? kHeight * 4 * way * (1 - way)
                                  : kHop * static_cast<float>(std::abs(std::sin(engine::kPi * kHopsASecond * joy)));
    const Vec3 place = GetNode().WorldPosition();
    const float ground = fight_manager::ins->ground_y();
    guest->SetWorldPosition({std::lerp(from, to, way), ground, place.z});
    dish->SetWorldPosition({std::lerp(from, to, way), ground + height, place.z});
    // It lands softly.
    const float squash = leap < 1 ? 0 : 0.16f * std::exp(-7 * joy);
    dish->SetLocalScale({1 + squash, 1 - squash, 1});
    shadow->color.a = isGone ? 0 : std::clamp(4 * seconds, 0.0f, 1.0f);
  }

  Ref<Node> guest, dish;
  Ref<engine::Renderer> shadow;
  float seconds = 0, leaptAt = 0, from = 0, to = 0;
  bool leaps = false, isGone = false;
};
REGISTER_CLASS(HappyGuest);

// Of several who fall together, one is enough.
inline const FightVar<bool> DishServed{"DishServed"};

// For a boss whose own end shows no dish: it appears after that, even if the figure is gone by then.
class EndsAsDish : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, cloud, after);

  void OnEnabled() override { fight_manager::ins->AddOnActorDyingCallback(this, &EndsAsDish::OnDying); }
  void OnDisabled() override { fight_manager::ins->RemoveOnActorDyingCallback(this, &EndsAsDish::OnDying); }

 private:
  void OnDying(fight_actor* who) {
    if (who == actor.Get()) fight_manager::ins->StartRoutine(Serve(*cloud, actor->Position().x, after));
  }

  static Routine Serve(const Template& cloud, float x, float after) {
    co_await WaitForSeconds_Fight(after);
    const fight_manager& fight = *fight_manager::ins;
    if (fight.fightState != fight_manager::state::fight_success || fight.globalVar->Get(DishServed)) co_return;
    fight.globalVar->Set(DishServed, true);
    const Rect seen = fight.stage->GetWorldCameraRect();
    Fx(&cloud, Ground(std::clamp(x, seen.x, seen.XMax())));
  }

  const Template* cloud = nullptr;
  float after = 1.9f;  // seconds
};
REGISTER_CLASS(EndsAsDish);

// For a boss who stays and smiles itself, and for what was kept safe: those who are seen before its face hop aside,
// each to the nearer side.
class SmilesItself : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, width);

  void Update_FightDone() override {
    constexpr float kSpeed = 5;
    const fight_manager& fight = *fight_manager::ins;
    if (fight.fightState != fight_manager::state::fight_success) return;
    const float middle = actor->Position().x;
    const Rect field = fight.play_area_rect();
    for (fight_actor* hero : fight.actors->GetAllHeroesAlive()) {
      const Vec3 at = hero->Position();
      const float seenAt = at.x + CrowdStagger::PlaceOf(*hero).x;
      float side = seenAt < middle ? -1 : 1;
      if (!field.Contains({middle + side * width / 2, field.Center().y})) side = -side;
      const float to = middle + side * width / 2, way = (to - seenAt) * side;
      if (way <= 0 || hero == actor.Get()) continue;
      hero->SetDirection(-side);
      hero->GetNode().SetWorldPosition({at.x + side * std::min(way, kSpeed * FightContext::Step()), at.y, at.z});
    }
  }

 private:
  float width = 5;  // metres
};
REGISTER_CLASS(SmilesItself);

// For what hangs in the air or lies about when the fight is won: it goes up in a little cloud.
class GoneWhenWon : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional);

  void Update_FightDone() override {
    if (fight_manager::ins->fightState != fight_manager::state::fight_success) return;
    Fx(EffectLoader::GetEffectPrefab("public/poof_cloud"), actor->Position());
    actor->GetNode().SetActive(false);
  }
};
REGISTER_CLASS(GoneWhenWon);
