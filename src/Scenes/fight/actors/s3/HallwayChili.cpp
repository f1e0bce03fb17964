// Madame Capsaicin, and what comes into the room with her.
#include "Scenes/fight/actors/s3/Hallway.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

// Her gaze follows one hero at a time, and whom she attacks.
class fight_actor_animate_character_monster_s3_chili : public fight_actor_animate_character_monster_boss {
 public:
  // The bone's name is a described field; Initialize looks it up once, and the gaze works on the
  // bone found there.
  FIELDS(fight_actor_animate_character_monster_boss, Bone_FollowTarget);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    // This has to follow the base call, so that an immunity set up there is taken away again and a
    // taunt can get through to OnTaunted.
    status_effect_handler->RemoveImmunity(StatusEffectType::Taunt);
    followTarget = {};
    followTargetBone = animation_helper()->FindBone(Bone_FollowTarget);
    lookingAt = BottomOfTheFloor();
    // Removing the handler first keeps a second Initialize of the same boss from registering it
    // twice.
    skill->A_OnSkillBegin.Remove(this, &fight_actor_animate_character_monster_s3_chili::OnSkillBegin);
    skill->A_OnSkillBegin.Add(this, &fight_actor_animate_character_monster_s3_chili::OnSkillBegin);
  }

  // Unlike other bosses she falls for a decoy.
  void OnTaunted(fight_actor_animate* taunter) override { fight_actor_animate::OnTaunted(taunter); }

 protected:
  // Each frame picks a goal and moves the gaze a part of the way there. At a step of 0.02 seconds
  // that part is 3 * 0.02, or 6 percent of what is left; the clamp keeps a step longer than a
  // third of a second from overshooting. Without the bone there is nothing to steer.
  void Update_Playing() override {
    fight_actor_animate_character_monster_boss::Update_Playing();
    if (!followTargetBone) return;
    Vec3 goal = BottomOfTheFloor();
    if (conduct::IsAtLeisure(*this)) {
      // Asked twice on purpose: the first finds out that a new hero is needed, the second that
      // none could be chosen. In that case the bone is left alone for this frame.
      if (IsGone(followTarget)) ChooseWhomToFollow();
      if (IsGone(followTarget)) return;
      goal = followTarget->Position();
    } else {
      // While she is busy the gaze sinks to the bottom of the floor, but stays on the side where
      // it already is. With the pivot at 0 and the gaze at -2 the goal is -0.1, so it never
      // crosses the middle.
      goal.x += lookingAt.x < goal.x ? -0.1f : 0.1f;
    }
    // The skeleton lets go of the bone whenever a skill ends.
    lookingAt = Lerp(lookingAt, goal, engine::Clamp01(3 * Step()));
    SetBoneWorldPos(*followTargetBone, lookingAt);
  }

 private:
  static Vec3 BottomOfTheFloor() { return fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom); }

  // Forgetting the hero makes the next frame at leisure choose again. Other skills leave the gaze
  // on whom it follows.
  void OnSkillBegin(fight_skill* begun) {
    if (begun->isDefaultAttack()) followTarget = {};
  }

  // With no main hero alive the target stays as it was, and the caller has to test it again.
  void ChooseWhomToFollow() {
    if (MainHeroesAlive().empty()) return;
    if (control->Is(status::CastSkill)) {
      followTarget = GetCurrentDefaultSkillTarget();
    } else {
      // It needs a name to live until the end of this branch and so cover the pick below; an
      // unnamed temporary would be gone before that.
      const engine::Random::ForLooks looks;
      followTarget = Extensions_IList::SelectRandom(fight_manager::ins->actors->GetAllHeroesAlive());
    }
  }

  fight_actor_animate* GetCurrentDefaultSkillTarget() const { return conduct::CurrentTarget(*this); }

  std::string Bone_FollowTarget;
  engine::Bone* followTargetBone = nullptr;
  Use<fight_actor_animate> followTarget;
  // Where the gaze was last put. It is kept between frames, because each frame goes on from there.
  Vec3 lookingAt{};
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_chili);

// One without rules of its own.
class fight_actor_animate_character_monster_s3_ghost : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_ghost);

class fight_actor_inanimate_s3_chandelier : public fight_actor_inanimate_character_object {
 public:
  FIELDS(fight_actor_inanimate_character_object);

  void Initialize(const Value& value) override {
    fight_actor_inanimate_character_object::Initialize(value);
    for (const auto* key : {&object_s3_chandelierLeft, &object_s3_chandelierRight}) {
      // The left and the right one each have a fight variable of their own, matched by code. A
      // chandelier with any other code is entered nowhere.
      if (key->name == code) fight_manager::ins->globalVar->Set(*key, this);
    }
  }
};
REGISTER_CLASS(fight_actor_inanimate_s3_chandelier);

// Stage objects that come onto the floor with their owner, and leave with it.
class fight_actorcomp_optional_stageprops : public fight_actorcomp_optional {
 public:
  struct Prop {
    static void Describe(Class<Prop>& c) { MEMBERS(characterCode, x); }

    std::string characterCode;
    float x = 0;  // from the play area's left edge; below 0, from the right one
  };

  FIELDS(fight_actorcomp_optional, props);

  void OnEnabled() override {
    for (const Prop& prop : props) {
      // On a play area from -5 to 5, an x of 2 stands at -3 and an x of -1 at 4. An x of 0 counts
      // from the left edge.
      const Vec3 edge = Ground(prop.x < 0 ? PlayArea().XMax() : PlayArea().x);
      spawned.emplace_back(fight_manager::ins->actors->SpawnObject(
          prop.characterCode, fight_actor::InitializeData(actor), edge + Vec3(prop.x, 0, 0)));
    }
  }

  void OnDisabled() override {
    // The list is emptied before the walk, so that each prop is sent off once and the next
    // OnEnabled starts afresh. A prop that is already gone reads as null and is skipped.
    for (fight_actor* prop : std::exchange(spawned, {})) {
      if (prop) prop->GetNode().SetActive(false);
    }
  }

 private:
  std::vector<Prop> props;
  std::vector<Use<fight_actor>> spawned;
};
REGISTER_CLASS(fight_actorcomp_optional_stageprops);
