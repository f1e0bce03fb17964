/*
 * Shows how many groups are beaten while a boss sleeps. Initialize counts the groups and lays out
 * dots and track once; playing updates then switch the bar with the boss's sleep and recolour the
 * dots when the count changes.
 */
#include <algorithm>

#include "Data/Characters/Character.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/fight_manager_referee.h"

// Where a boss's health will be, as long as it sleeps: a dot for each group that comes before it, lit once that is
// beaten. Before a single group there is nothing to count, and it only sleeps.
class SleepBar : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional, bar, track, dots, dotColor, litColor);

  void Initialize(fight_actor* owner) override {
    fight_actorcomp_optional::Initialize(owner);
    // No more groups than there are dots, which keeps the loop in Update_Playing within the list.
    groups = std::min(GroupsBefore(), static_cast<int>(dots.size()));
    // Differs from a beaten count of 0, so the dots get their colours during the first wave too.
    lit = -1;
    // With one group the track and dots stay hidden, but groups remains 1, so the bar still
    // appears during sleep.
    const int counted = groups > 1 ? groups : 0;
    track->SetActive(counted > 0);
    for (int i = 0; i < static_cast<int>(dots.size()); ++i) {
      dots[i]->GetNode().SetActive(i < counted);
      // Centres the row: three groups stand at -0.5, 0 and 0.5.
      dots[i]->GetNode().SetLocalPosition({kGap * (static_cast<float>(i) - static_cast<float>(groups - 1) / 2), 0, 0});
    }
    const float length = kGap * static_cast<float>(groups);
    track->SetLocalPosition({-length / 2, 0, 0});
    track->SetLocalScale({length, track->LocalScale().y, 1});
  }

  void OnDisabled() override { bar->SetActive(false); }
  void Update_Before_Start() override { bar->SetActive(false); }
  void Update_Playing() override {
    const bool sleeps = groups > 0 && actor->control->Is(status::Sleep);
    bar->SetActive(sleeps);
    const int beaten = fight_manager::ins->referee->currentWaveCount - 1;
    if (!sleeps || beaten == lit) return;
    lit = beaten;
    for (int i = 0; i < groups; ++i) dots[i]->color = i < beaten ? litColor : dotColor;
  }

 private:
  static constexpr float kGap = 0.5f;

  // Counts the patterns, across waves, before the first that spawns this boss: if it is in the
  // third, the answer is 2. It is 0 without a floor, with a debug monster, or when no pattern
  // holds the boss. It reads actor, so the base Initialize comes first.
  int GroupsBefore() const {
    const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
    const auto* boss = dynamic_cast<const fight_actor_animate_character_monster*>(actor.Get());
    int before = 0;
    if (!floor || !boss || fight_manager::ins->fightData->useDebugMonster()) return 0;
    for (const data_wave_element& wave : floor->waves) {
      for (const data_fightpattern_element& pattern : wave.patterns) {
        const auto& code = boss->data_monster()->name;
        if (std::ranges::count(pattern.spawn_infos, code, &data_fightspawninfo_element::monster_dataCode))
          return before;
        ++before;
      }
    }
    return 0;
  }

  Ref<Node> bar, track;
  std::vector<Ref<engine::SpriteRenderer>> dots;
  Color dotColor, litColor;
  int groups = 0, lit = -1;
};
REGISTER_CLASS(SleepBar);
