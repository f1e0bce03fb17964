#include "Scenes/fight/skills/families/AnimatedStrike.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Drops from the rafters on where its target stood. What is seen falling is an effect, timed to land with the hit.
class RafterFall : public AnimatedStrike {
 public:
  FIELDS(AnimatedStrike, OPTIONAL(fxPrefab), fxLandsAfter, shake);

 private:
  std::optional<Vec3> SpawnCenter() const override { return AnimatedStrike::SpawnCenter().value_or(Position()); }

  void Announce(Rect column) override {
    AnimatedStrike::Announce(column);
    Beside(Drop(column));
  }

  void Strike(Rect column) override {
    Shake(shake);
    AnimatedStrike::Strike(column);
  }

  Routine Drop(Rect column) {
    co_await Delay(Stat(delayField) - fxLandsAfter);
    Fx(fxPrefab, Ground(column.Center().x), {.width = column.width});
  }

  const Template* fxPrefab = nullptr;
  float fxLandsAfter = 0.35f, shake = 0.4f;
};
REGISTER_CLASS(RafterFall);

SAME_SKILL(fight_actorcomp_control_skill_monster_maze_earthboss_auto_002_stonefall, RafterFall);
SAME_SKILL(fight_actorcomp_control_skill_monster_maze_iceboss_auto_002_icefall, RafterFall);
