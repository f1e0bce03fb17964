/*
 * Runs the fire boss together with its two hands, which are separate actors taken from a pool at
 * Initialize. While a hand follows its pivot, Update_Playing eases it along behind the boss; dying
 * releases both hands, and disabling the boss switches them off. The stomp flag and its counter
 * steer which automatic skills the cast conditions allow, and changing the flag forces a new pick.
 */
#include "Scenes/fight/actors/maze/ChilliDare.h"

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

using ChilliDare = fight_actor_animate_character_monster_maze_fireboss;

// Both hands inherit a null InitializeStat and so have no stats; code that deals with them must
// not expect any.
class fight_actor_inanimate_monster_maze_fireboss_handleft : public fight_actor_inanimate {
 public:
  FIELDS(fight_actor_inanimate);
};
REGISTER_CLASS(fight_actor_inanimate_monster_maze_fireboss_handleft);

class fight_actor_inanimate_monster_maze_fireboss_handright : public fight_actor_inanimate {
 public:
  FIELDS(fight_actor_inanimate);
};
REGISTER_CLASS(fight_actor_inanimate_monster_maze_fireboss_handright);

DESCRIBE(fight_actor_animate_character_monster_maze_fireboss, RagingBoss, handLeftPrefab, handRightPrefab,
         handLeftPivot, handRightPivot, handStompPlayCount);

void ChilliDare::Hand::MoveTo(Vec3 position) const {
  // The height passed in is dropped, so a pivot that bobs with the animation moves its hand along
  // the ground only.
  if (actor) actor->GetNode().SetWorldPosition({position.x, PlayArea().y, position.z});
}

void ChilliDare::Initialize(const Value& value) {
  RagingBoss::Initialize(value);
  // Assigning fresh Hand values also sets followsPivot back to true, which the previous death had
  // cleared.
  handLeft = SpawnHand(handLeftPrefab, *handLeftPivot);
  handRight = SpawnHand(handRightPrefab, *handRightPivot);
  handStompReady = false;
  handStompPlayCounter = 0;
}

ChilliDare::Hand ChilliDare::SpawnHand(const Template* prefab, Node& pivot) {
  Node& node = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, Value(), true);
  const Hand hand{node.Get<fight_actor>(), &pivot};
  // Placed at its pivot right away, or it would slide in from wherever the pooled node was last
  // left.
  hand.MoveTo(pivot.WorldPosition());
  return hand;
}

void ChilliDare::Update_Playing() {
  RagingBoss::Update_Playing();
  for (const Hand* hand : {&handLeft, &handRight}) {
    if (!hand->followsPivot || !hand->actor) continue;
    const Vec3 from = hand->actor->Position();
    // Covers a share of the remaining gap: a step of 0.02 closes 5 * 0.02 = 10% of it. The clamp
    // stops a step above 0.2 from overshooting the pivot.
    hand->MoveTo(from + (hand->pivot->WorldPosition() - from) * engine::Clamp01(5 * Step()));
  }
}

void ChilliDare::OnActorDying(fight_actor* death_instigator) {
  // Released before the base starts the death, so the hands stay where they are instead of
  // trailing the dying boss.
  handLeft.followsPivot = handRight.followsPivot = false;
  RagingBoss::OnActorDying(death_instigator);
}

void ChilliDare::OnDisabled(bool initialized) {
  RagingBoss::OnDisabled(initialized);
  for (const Hand* hand : {&handLeft, &handRight}) {
    // The hands are actors of their own, so they have to be switched off explicitly along with the
    // boss.
    if (hand->actor) hand->actor->GetNode().SetActive(false);
  }
}

void ChilliDare::TellHands(Status status) const {
  for (const Hand* hand : {&handLeft, &handRight}) {
    if (hand->actor) hand->actor->control->PlayStatus(status);
  }
}

void ChilliDare::SetHandStompReady(bool isReady) {
  // Flag and counter are set before the pick, because the cast conditions read the flag while
  // picking.
  handStompReady = isReady;
  handStompPlayCounter = 0;
  skill->PickNewSkill(SkillType::Auto);
}

void ChilliDare::OnHandStompPlayed() {
  // With the default of 3, the third stomp ends the phase, and SetHandStompReady puts the counter
  // back to 0 for the next one.
  if (++handStompPlayCounter >= handStompPlayCount) SetHandStompReady(false);
}

bool ChilliDare::IsCastingSkill01() const {
  // The left hand speaks for both. Begin, loop and end share the name prefix, so the skill counts
  // as running until the hand has left its end status too.
  return handLeft.actor && hand_status::IsSkill01(handLeft.actor->control->CurrentStatus);
}

CAST_CONDITION(OfCaster<ChilliDare>([](auto& boss) { return boss.handStompReady; }),
               "monser_maze_fireboss_handstompready_true", "monster_maze_fireboss_auto_002");
CAST_CONDITION(OfCaster<ChilliDare>([](auto& boss) { return !boss.handStompReady; }),
               "monser_maze_fireboss_handstompready_false", "monster_maze_fireboss_default_000",
               "monster_maze_fireboss_auto_000");
// Also waits for the hands, which may still be busy with skill 1 after the boss itself is free to
// pick again.
CAST_CONDITION(OfCaster<ChilliDare>([](auto& boss) { return !boss.handStompReady && !boss.IsCastingSkill01(); }),
               "monster_maze_fireboss_auto_001");
// Same limits as the condition above, plus canRageMore, so the skill drops out once no further
// rage is possible.
CAST_CONDITION(OfCaster<ChilliDare>([](auto& boss) {
                 return boss.canRageMore() && !boss.handStompReady && !boss.IsCastingSkill01();
               }),
               "monster_maze_fireboss_auto_003");
