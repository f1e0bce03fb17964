#pragma once

#include "Scenes/fight/actors/Families.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// What the hands of the fire boss can be told, besides the usual.
namespace hand_status {
inline constexpr Status Skill01_Begin{"Skill01_Begin"}, Skill01_Loop{"Skill01_Loop"}, Skill01_End{"Skill01_End"},
    Skill02{"Skill02"};

constexpr bool IsSkill01(Status status) { return status.name.starts_with("Skill01"); }
}  // namespace hand_status

// The Nine-Chilli Dare. Its hands are actors of their own, which trail behind it unless a skill has taken them.
class fight_actor_animate_character_monster_maze_fireboss : public RagingBoss {
 public:
  struct Hand {
    // On the ground line.
    void MoveTo(Vec3 position) const;

    Use<fight_actor> actor;
    Ref<Node> pivot;
    bool followsPivot = true;
  };

  static void Describe(Class<fight_actor_animate_character_monster_maze_fireboss>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;

  void TellHands(Status status) const;
  void SetHandStompReady(bool isReady);
  void OnHandStompPlayed();
  bool IsCastingSkill01() const;

  Hand handLeft, handRight;
  bool handStompReady = false;
  int handStompPlayCounter = 0;

 private:
  Hand SpawnHand(const Template* prefab, Node& pivot);
  void Update_Playing() override;
  void OnDisabled(bool initialized) override;

  const Template *handLeftPrefab = nullptr, *handRightPrefab = nullptr;
  Ref<Node> handLeftPivot, handRightPivot;
  int handStompPlayCount = 3;
};
