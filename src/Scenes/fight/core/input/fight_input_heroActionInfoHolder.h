#pragma once

#include <vector>

#include "Utilities/Vocabulary.h"

class fight_actor;
class fight_actor_animate;

// What the player has told the party to do: where each hero is to go, or which monster they are set upon. The input
// owns it; the heroes' behaviour trees read it and say when they have arrived.
class fight_input_heroActionInfoHolder {
 public:
  enum class Mode { None, MoveToPosition, MonsterTapped };

  template <class Position>
  struct HeroPlace {
    Ref<fight_actor_animate> hero;
    Position place{};
  };

  // Whom a tap there means; none: the place.
  static fight_actor_animate* MonsterAt(Vec2 tap);
  void OnTapped(Vec2 tapped_world_pos);
  void OnDragEnd(Vec2 drag_begin_pos, Vec2 drag_end_pos);
  // The living party spread evenly, its first hero at `to`. The answer holds until the next call.
  const std::vector<HeroPlace<Vec3>>& GetHeroTargetPosDict(Vec3 from, Vec3 to);

  // Where the hero stands, if it has no order.
  Vec2 GetTargetGotoPos(const fight_actor* hero) const;
  // In fight time, when the player last sent it somewhere; 0 for never.
  static float SentAt(const fight_actor& hero);
  bool shouldHeroMoveToDestination(const fight_actor* hero) const;
  void OnHeroReachedDestination(const fight_actor* hero) { StopHeroFromMovingToTappedPos(hero); }
  void OnHeroDied(const fight_actor* hero) { StopHeroFromMovingToTappedPos(hero); }
  void OnMonsterDied(const fight_actor* monster);
  // Lets the tapped monster go, if it is this one.
  void WrapupTappedCharacter(const fight_actor* target);
  void WrapupTappedCharacter();

  // None while it is dead or asleep.
  fight_actor_animate* tappedTarget() const;
  Mode currentMode() const;

  std::vector<HeroPlace<Vec2>> heroesToMove;  // a hero has at most one entry

 private:
  void OnTappedCharacter(fight_actor_animate& character);
  void LeadPastRedGround(Vec2 pos);
  void OnTappedPosition(Vec2 pos);
  void Send(fight_actor_animate& hero, Vec2 place);
  void Order(fight_actor_animate& hero, Vec2 place);
  void StopHeroFromMovingToTappedPos(const fight_actor* hero);
  const HeroPlace<Vec2>* OrderOf(const fight_actor* hero) const;

  Vec2 tappedWorldPos{};
  Use<fight_actor_animate> _tappedTarget;
  std::vector<HeroPlace<Vec3>> targetDictCache;
};
