// Who haunts the hallway, and the room at its end.
#include "Scenes/fight/actors/s3/Hallway.h"

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/control/ObjectControl.h"
#include "Scenes/fight/control/trees/fight_actorcomp_control_BT.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"

// Its face has a track of its own, which tells whether she lives.
class fight_actorcomp_control_animate_s3_chili : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  void OnEnabled() override {
    fight_actorcomp_control_animate_BT::OnEnabled();
    Loop("Blend_Alive", {.track = 1});
  }

  bool PlayDying() override {
    Loop("Blend_Dead", {.track = 1});
    return fight_actorcomp_control_animate_BT::PlayDying();
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_chili);

// Where a tablecloth falls, a marshmallow is left.
class fight_actorcomp_control_animate_s3_ghost : public fight_actorcomp_control_animate_BT {
 public:
  FIELDS(fight_actorcomp_control_animate_BT);

  bool PlayDead() override {
    if (!Is(status::Dead)) {
      fight_manager::ins->actors->SpawnObject("object_s3_marshmallow", fight_actor::InitializeData(actor),
                                              Ground(Position().x));
    }
    return fight_actorcomp_control_animate_BT::PlayDead();
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_ghost);

// Its tree lets it sleep until the hall has come up to it.
class fight_actorcomp_control_animate_BT_s3_hallwayBlock : public ObstacleControl {
 public:
  FIELDS(ObstacleControl);

  void OnEnabled() override {}

  bool PlayAwake() override {
    const auto* block = dynamic_cast<const fight_actor_animate_character_monster_s3_hallwayblock*>(actor.Get());
    return block && block->ShouldActivate() && ObstacleControl::PlayAwake();
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_BT_s3_hallwayBlock);

// Comes after the party from the left and never turns back. Its skill goes off while it runs.
class fight_actorcomp_control_inanimate_object_s3_hallwayGhost : public StatusControl {
 public:
  FIELDS(StatusControl);

  void Initialize(fight_actor* actor) override {
    StatusControl::Initialize(actor);
    const fight_manager& fight = *fight_manager::ins;
    using HallwayManager = fight_actor_inanimate_s3_hallwayscrollmanager;
    const HallwayManager* hallway = fight.globalVar->Get(HallwayManager::HallwayScrollManagerKey);
    ghostMoveSpeedBase = moveSpeedCurrent = hallway ? hallway->ghostMovespeed() : 0;
    playAreaMoveSpeedBase = hallway ? hallway->playAreaMovespeed() : 0;
    PlayStatus(status::Sleep);
    Listen(fight_manager::ins->onFightBegin, [this] { EnterInitial(InitialState::Awake); });
  }

  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    return action == status::GotoOpponent ? PlayGotoOpponent() : StatusControl::PlayStatus(action, actionParams);
  }

  void OnUpdate(float deltaTime) override {
    StatusControl::OnUpdate(deltaTime);
    const fight_manager& fight = *fight_manager::ins;
    for (const Status busy : {status::Sleep, status::Awake, status::Dying, status::Dead, status::CastSkill}) {
      if (Is(busy)) return;
    }
    if (fight.isTestMode()) return;
    if (fight.isFightDone()) {
      if (!Is(status::Idle_Fight)) PlayStatus(status::Idle_Fight);
      // There is something for them, too.
      if (fight.fightState == fight_manager::state::fight_success) Loop("Emotion_Victory_Loop");
      return;
    }
    if (!fight.IsPlaying()) return;
    if (actor->skill->CanCastSkill(SkillType::Default, GetCurrentAttackTarget())) {
      PlayStatus(status::CastSkill, SkillType::Default);
    }
    PlayStatus(status::GotoOpponent);
  }

 private:
  using StatusControl::PlayGotoOpponent;

  bool PlayGotoOpponent() {
    CurrentStatus = status::GotoOpponent;
    const float target = Position().x < PlayArea().x ? playAreaMoveSpeedBase : ghostMoveSpeedBase;
    moveSpeedCurrent = Lerp(moveSpeedCurrent, target, engine::Clamp01(3 * Step()));
    if (std::abs(moveSpeedCurrent - target) <= 1e-4f) moveSpeedCurrent = target;
    GetNode().SetWorldPosition(Position() + Vec3(moveSpeedCurrent * Step(), 0, 0));

    const auto* character = dynamic_cast<const InanimateCharacter*>(actor.Get());
    const float cycle = character ? character->data_character()->baseRunAnimMeter : 0;
    Loop("Run_Fight", {.speed = cycle > 0 ? moveSpeedCurrent / cycle : 1});
    return true;
  }

  float ghostMoveSpeedBase = 0, playAreaMoveSpeedBase = 0, moveSpeedCurrent = 0;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_hallwayGhost);

// It shakes above its end of the room before it comes down. Madame Capsaicin may make it fall out of turn.
class fight_actorcomp_control_inanimate_object_s3_chandelier : public CastingObjectControl {
 public:
  FIELDS(CastingObjectControl, ShakeBeforeFallTime);

  void Initialize(fight_actor* actor) override {
    CastingObjectControl::Initialize(actor);
    const auto& skills = actor->skill->default_skills;
    defaultSkillName = skills.empty() ? "" : skills.front()->skillName();
  }

  // It comes down on its chain.
  void OnEnabled() override { PlayStatus(status::Awake); }

  void OnUpdate(float deltaTime) override {
    if (IsFree() && !Is(Shake) &&
        actor->skill->cooltimeHandler.Get_Cooltime_Left(defaultSkillName) <= ShakeBeforeFallTime) {
      PlayStatus(Shake);
    }
    CastingObjectControl::OnUpdate(deltaTime);
  }

  // Madame makes it shake, too, but not while it falls: that would never end.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override {
    if (action == Shake && Is(status::CastSkill)) return false;
    const bool begins = action == Shake && !Is(Shake);
    const bool plays = CastingObjectControl::PlayStatus(action, actionParams);
    if (plays && begins) {
      Warn(Column(Position().x, kWarnedWidth), ShakeBeforeFallTime + SecondsToCue(*actor, "Fall"), Tie::Caster);
    }
    return plays;
  }

  // Without a cast it would wait for the end of one for ever.
  bool PlayCastSkill(SkillType skillType) override {
    if (Is(status::CastSkill)) return true;
    if (actor->skill->cooltimeHandler.Reset_Cooltime(defaultSkillName)) actor->skill->ForcePickNewSkill(skillType);
    const bool falls = CastingObjectControl::PlayCastSkill(skillType);
    if (!falls) PlayStatus(status::Idle_Fight);
    return falls;
  }

 private:
  static constexpr Status Shake{"Shake"};
  static constexpr float kWarnedWidth = 10;

  Rows Statuses() const override {
    static constexpr Row rows[] = {
        {status::Awake, kOnce, status::Idle_Fight}, {status::Idle_Fight}, CastRow(status::Idle_Fight), {Shake}};
    return rows;
  }

  float ShakeBeforeFallTime = 3;
  std::string defaultSkillName;
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_chandelier);

class fight_actorcomp_control_inanimate_object_s3_chiliGhostSpawner : public CastingObjectControl {
 public:
  FIELDS(CastingObjectControl);

  void Initialize(fight_actor* actor) override {
    CastingObjectControl::Initialize(actor);
    const auto log = [] { LogInfo("Chili GhostSpawner Skill Casted! Returning to idle..."); };
    Listen(actor->skill->A_OnSkillFinished, log);
    Listen(actor->skill->A_OnSkillCancelled, log);
  }
};
REGISTER_CLASS(fight_actorcomp_control_inanimate_object_s3_chiliGhostSpawner);
