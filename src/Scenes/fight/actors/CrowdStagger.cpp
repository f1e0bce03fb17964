#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "Engine/Describe/Describe.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/space/fight_shadow_snapground.h"

// Monsters that go for one hero, and heroes who are sent to one place, stop on the same spot and would hide one
// another. So their figures stand in staggered rows, the one that is drawn last nearest to the viewer. Only the picture
// moves, and so little that its middle stays within the body that is hit and tapped.
class CrowdStagger : public fight_actorcomp_optional {
 public:
  static constexpr int kLateOrder = LateStep::kFollowers;

  FIELDS(fight_actorcomp_optional, figure, shadow, rowDepth, crowdDepth);

  void OnAwake() override {
    figureAtRest = figure->LocalPosition();
    shadowAtRest = {shadow->GetNode().LocalPosition().x, shadow->shadowOffset};
  }

  void OnDisabled() override {
    place = wanted = {};
    untilNextLook = 0;
    Pose();
  }

  void LateFrame() override {
    constexpr float kLookEvery = 0.3f, kSpeed = 1.4f;
    const float step = FightContext::Step();
    if ((untilNextLook -= step) <= 0) {
      untilNextLook = kLookEvery;
      wanted = PlaceInCrowd();
    }
    if (place == Vec2(0) && wanted == Vec2(0)) return;
    place += glm::clamp(wanted - place, -kSpeed * step, kSpeed * step);
    Pose();
  }

 private:
  static int DrawOrderOf(const fight_actor& someone) {
    return someone.sortingLayerComponent() ? someone.sortingLayerComponent()->sortingOrder : 0;
  }

  Vec2 PlaceInCrowd() const {
    if (fight_actor::IsInvalid(actor)) return place;
    if (actor->FixedType || conduct::IsBoss(*actor)) return {};

    const fight_manager_actor& roster = *fight_manager::ins->actors;
    const Actors team =
        actor->team == fight_actor::Team::Hero ? roster.GetMainHeroesAlive() : roster.GetAllMonstersAlive();
    const float x = actor->Position().x, width = actor->colliderholder->moveCollision()->Width();
    const int order = DrawOrderOf(*actor);
    int behind = 0, before = 0;
    bool cameEarlier = true;  // which settles an equal order
    for (const fight_actor* other : team) {
      cameEarlier &= other != actor.Get();
      if (other == actor.Get() || std::abs(other->Position().x - x) > 0.7f * width || conduct::IsBoss(*other)) continue;
      const int theirs = DrawOrderOf(*other);
      ++((theirs == order ? cameEarlier : theirs < order) ? behind : before);
    }
    if (behind + before == 0) return {};

    // There is more ground before the line than behind it.
    const float row = std::min(rowDepth, crowdDepth / static_cast<float>(behind + before));
    return {behind % 2 == 0 ? -0.45f * width * actor->direction_x() : 0, row * (0.4f * before - 0.6f * behind)};
  }

  void Pose() {
    figure->SetLocalPosition(figureAtRest);
    // Heroes share one drawing order, so among them the depth decides who covers whom.
    if (place != Vec2(0)) figure->SetWorldPosition(figure->WorldPosition() + Vec3(place, 0.2f * place.y));
    Node& below = shadow->GetNode();
    below.SetLocalPosition({shadowAtRest.x + place.x, below.LocalPosition().y, below.LocalPosition().z});
    shadow->shadowOffset = shadowAtRest.y + place.y;
  }

  Ref<Node> figure;
  Ref<fight_shadow_snapground> shadow;
  float rowDepth = 0.36f, crowdDepth = 1;  // from one row to the next, and from the first to the last at most

  Vec3 figureAtRest{};
  Vec2 shadowAtRest{}, place{}, wanted{};
  float untilNextLook = 0;
};

REGISTER_CLASS(CrowdStagger);
