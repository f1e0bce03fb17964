#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Utilities/Layout/Extensions_Rect.h"

namespace {

constexpr float kSignHeight = 0.9f;  // "brace", "spread out"

struct StackedBar {
  fight_healthbar* bar;
  size_t place;
  Rect rect;  // where it is going
  bool isTarget;
};
using StackedBars = engine::InlineList<StackedBar, 64>;

// A bar goes along with whoever leaps or is thrown. A boss's stays in view.
float RestingHeightOf(const fight_healthbar& bar) {
  const fight_actor_animate_character_monster* monster = bar.actor->AsMonster();
  if (!monster || monster->monsterType() == MonsterType::Boss) return bar.initialY;
  return bar.initialY + std::max(bar.actor->Position().y - fight_manager::ins->ground_y(), 0.0f);
}

// The heaviest first, and each at its resting height. The target's comes last and reaches up to its sign, so that this
// stands on no other bar.
StackedBars RestingBarsOf(const Actors& animates) {
  const fight_manager_input* input = fight_manager::ins->input.Get();
  const bool hasTarget = input && input->heroActionInfoHolder;
  const fight_actor_animate* target = hasTarget ? input->heroActionInfoHolder->tappedTarget() : nullptr;
  StackedBars bars;
  for (const fight_actor_animate* actor : animates) {
    fight_healthbar* bar = actor->healthbar;
    if (!bar || bar->ignoreSort) continue;
    bar->SetTargetY(RestingHeightOf(*bar));
    Rect rect = bar->healthbarTargetYRect();
    if (actor == target) rect.height += input->TappedMonsterIconYOffset;
    if (bar->IsCarrying()) rect.height += kSignHeight;
    bars.push_back({bar, bars.size(), rect, actor == target});
  }
  std::sort(bars.begin(), bars.end(), [](const StackedBar& a, const StackedBar& b) {
    if (a.isTarget != b.isTarget) return b.isTarget;
    const int first = a.bar->healthbarWeight, second = b.bar->healthbarWeight;
    return first != second ? first > second : a.place < b.place;
  });
  return bars;
}

}  // namespace

// Each climbs until it covers no heavier one, and a monster's no cook's face. Those are kept from the lowest up, so one
// walk over them is enough.
void fight_manager_util_healthbarupdater::SlowHealthbarSortAlgorithm::Sort(const Actors& animates) {
  engine::InlineList<Rect, 128> taken;
  const auto take = [&taken](const Rect& rect) {
    taken.push_back(rect);
    Rect* const last = taken.end() - 1;
    std::rotate(std::ranges::upper_bound(taken.begin(), last, rect.y, {}, &Rect::y), last, taken.end());
  };
  bool areFacesTaken = false;
  for (auto [bar, place, rect, isTarget] : RestingBarsOf(animates)) {
    if (!bar->actor->AsHero() && !std::exchange(areFacesTaken, true)) {
      for (fight_actor_animate* actor : animates) {
        if (actor->AsHero()) take(CrowdStagger::FaceOf(*actor));
      }
    }
    for (const Rect& other : taken) {
      if (rect.Overlaps(other)) rect.y = other.YMax();
    }
    bar->SetTargetY(rect.y);
    take(rect);
  }
}

// Bars that touch form a group, and each of a group stands on the one before it.
void fight_manager_util_healthbarupdater::TestHealthbarSortAlgorithm::Sort(const Actors& animates) {
  struct Group {
    Rect bounds;
    float top;
  };
  engine::InlineList<Group, 64> groups;
  for (const auto& [bar, place, rect, isTarget] : RestingBarsOf(animates)) {
    Group* group = std::ranges::find_if(groups, [&rect = rect](const Group& g) { return g.bounds.Overlaps(rect); });
    if (group == groups.end()) {
      groups.push_back({rect, rect.YMax()});
      continue;
    }
    bar->SetTargetY(group->top);
    *group = {Extensions_Rect::MergeRect(group->bounds, rect), bar->targetY() + rect.height};
  }
}

void fight_manager_util_healthbarupdater::ManualUpdate() {
  seen = fight_manager::ins->stage->GetWorldCameraRect();
  healthbarSortAlgorithm->Sort(fight_manager::ins->actors->GetAllAnimatesAlive());
}
