#pragma once

#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/skills/kit/Locals.h"

class fight_actorcomp_optional_timer;

// A marshmallow that somebody has dropped. It catches a hero with a long strand, draws that one in, and again whenever
// the hero has got too far away, until its time is up. Its skills do the catching; it keeps hold by itself.
class fight_actor_inanimate_s3_marshmallow : public fight_actor_inanimate_character_object {
 public:
  // Its bone that lies on the hero, whom it holds, and how far that one may walk.
  static inline const ActorVar<engine::Bone*> KEY_TARGET_BONE{"S3_MARSHMALLOW_TARGET_BONE"};
  static inline const ActorVar<Use<fight_actor_animate>> KEY_ATTATCHED_ACTOR{"S3_MARSHMALLOW_ATTATCHED_ACTOR"};
  static inline const ActorVar<float> KEY_PULLAGAIN_RANGE{"S3_MARSHMALLOW_PULLAGAIN_RANGE"};
  // On a hero: some marshmallow has caught it.
  static inline const ActorVar<bool> KEY_IS_ATTATCHED{"S3_MARSHMALLOW_IS_ATTATCHED"};

  static void Describe(Class<fight_actor_inanimate_s3_marshmallow>& c);
  static bool IsFree(const fight_actor_animate* hero);

  void Initialize(const Value& value) override;
  void OnFightFinished(bool playerWin) override;

  // None when it holds nobody.
  fight_actor_animate* Caught() const;
  void Catch(fight_actor_animate* hero);
  // The hero may be caught anew.
  void LetGo();
  // The strand reaches for that node.
  void SetTargetBoneFollowObject(Node* object);

  float pullAgainRange() const { return PullAgainRange.GetValue(this); }

 protected:
  void Update_Playing() override;
  void OnDisabled(bool initialized) override;

 private:
  void ForceTimeout();
  void Follow();

  RankInfoField PullAgainRange;
  Ref<Node> boneFollowObject;
  const Template* strandPrefab = nullptr;

  engine::Bone* targetBone = nullptr;
  Ref<fight_actorcomp_optional_timer> timer;
  Use<Node> objectToFollow;
  Held strand;
  float reach = 0;  // the share of its way that the strand has gone
};
