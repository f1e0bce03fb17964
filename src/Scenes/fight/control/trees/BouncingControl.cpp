#include "Scenes/fight/control/trees/BouncingControl.h"

#include <algorithm>

#include "Data/Skills/Layers.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/control/fight_actorcomp_controlhelper_opponentsearcher.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Utilities/Time/KervoTimer.h"

DESCRIBE(BouncingControl, fight_actorcomp_control_animate_BT, bounceOffset);
DESCRIBE(fight_actorcomp_control_animate_BT_001_minionBomber, BouncingControl);

void BouncingControl::Initialize(fight_actor* actor) {
  fight_actorcomp_control_animate_BT::Initialize(actor);
  ChooseOpponent();
}

bool BouncingControl::ChooseOpponent() {
  const auto* layers = opponentSearcher ? opponentSearcher->gotoTargetCondition.targetLayerInfoData() : nullptr;
  if (!layers) return false;

  auto& searcher = *fight_manager::ins->actorSearcher;
  const ActorSearchOptions options{.ignoreZeroWeightTarget = choice == Choice::Closest};
  Actors found;
  if (opponentSearcher->OpponentsAreMonsters()) {
    const auto& monsters = layers->GetMonsterPriorities();
    found = choice == Choice::Closest ? searcher.Find_Closest_Monsters(actor.Get(), monsters, options, 1)
                                      : searcher.Find_Random_Monsters(monsters, options, 1);
  } else {
    const auto& heroes = layers->GetHeroPriorities();
    found = choice == Choice::Closest ? searcher.Find_Closest_Heroes(actor.Get(), heroes, options, 1)
                                      : searcher.Find_Random_Heroes(heroes, options, 1);
  }
  if (found.empty()) return false;
  SetOpponentManually(found.front(), false, true);
  return true;
}

bool BouncingControl::PlayGotoOpponent(fight_actor_animate* targetOpponent) {
  if (fight_actor::IsInvalid(targetOpponent)) {
    ChooseOpponent();
  } else {
    RunTowards(GetTargetPosX(*targetOpponent));
  }
  return true;
}

float BouncingControl::GetTargetPosX(const fight_actor& target) const {
  constexpr float kFromTheEdge = 0.1f;
  const Rect area = fight_manager::ins->play_area_rect();
  // Some stand beyond the edge.
  const float facing = actor->direction_x(), targetX = conduct::ReachableX(*actor, target.Position().x);
  // It turns at the field's edge, too, where it would never get past.
  const bool isPast = (Position().x - conduct::ReachableX(*actor, targetX + facing * bounceOffset)) * facing >= 0;
  const float x = targetX + (isPast ? -facing : facing) * bounceOffset;
  return std::min(std::max(x, area.x + kFromTheEdge), area.XMax() - kFromTheEdge);
}

// The root that hero_002 pulls up. It keeps to whoever is nearest.
class fight_actorcomp_control_animate_object_minionMandrake : public BouncingControl {
 public:
  FIELDS(BouncingControl, opponentRefreshTerm);

  fight_actorcomp_control_animate_object_minionMandrake() : BouncingControl(Choice::Closest) {}

  void Initialize(fight_actor* actor) override {
    BouncingControl::Initialize(actor);
    opponentRefreshTimer = KervoTimer(opponentRefreshTerm);
  }

  void OnUpdate(float deltaTime) override {
    BouncingControl::OnUpdate(deltaTime);
    if (fight_actor::IsInvalid(actor) || !fight_manager::ins->IsPlaying()) return;
    if (opponentRefreshTimer.Finished()) {
      ChooseOpponent();
      opponentRefreshTimer.Restart();
    }
    opponentRefreshTimer.Count(deltaTime);
  }

 private:
  float opponentRefreshTerm = 0.1f;
  KervoTimer opponentRefreshTimer;
};
REGISTER_CLASS(fight_actorcomp_control_animate_object_minionMandrake);
