// Who drives the Dessert Train's fight: the doctor by his schedule, his pills by their fuses, and the carriages.

#include "Engine/Describe/Describe.h"
#include "Scenes/fight/control/SmallMonsterControl.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"

// A treatment that is broken off early is begun again.
class fight_actorcomp_control_animate_s3_doctor : public ScriptedBoss {
 public:
  FIELDS(ScriptedBoss);

  void Initialize(fight_actor* actor) override {
    ScriptedBoss::Initialize(actor);
    lastElement = nullptr;
    Listen(actor->skill->A_OnSkillCancelled, &fight_actorcomp_control_animate_s3_doctor::OnSkillCancelled);
  }

  // He hovers whatever else he does.
  void OnEnabled() override { Loop("Blend", {.track = 1}); }

  bool PlayDying() override {
    if (!Is(status::Dying)) PlayOnce("Blend_Fall", {.track = 1});
    return ScriptedBoss::PlayDying();
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Sleep}, {Awake}, {Idle_Fight}, {CastSkill}, {Stunned}, {Dying}, {Dead}};
    return rows;
  }

  // Three rounds: beams, a house call, beams, a house call, and the pills.
  Timeline SetupTimeline() const override {
    static constexpr struct {
      float after;
      std::string_view skill;
    } kRound[] = {{10, "monster_s3_doctor_auto_000"},
                  {6, "monster_s3_doctor_auto_001"},
                  {6, "monster_s3_doctor_auto_000"},
                  {6, "monster_s3_doctor_auto_001"},
                  {6, "monster_s3_doctor_auto_002"}};
    constexpr int kRounds = 3;
    constexpr float kFirst = 4;

    Timeline schedule;
    schedule.length = kFirst - kRound[0].after;
    for (int round = 0; round < kRounds; ++round) {
      for (const auto& [after, skill] : kRound) {
        schedule.length += after;
        schedule.elements.push_back({TimelineActionType::CastSkill, std::string(skill), schedule.length});
      }
    }
    return schedule;
  }

  void Fight(float step) override {
    if (!PerformDueActions()) SufferStun() || FinishTurn() || Attack() || Idle();
    if (!IsStunned()) timelineTime += step;
  }

  void PerformTimelineAction(const TimelineActionElement& element) override {
    if (element.actionType == TimelineActionType::Manual)
      return LogWarning("ActionType Manual not defined: ", element.actionName);
    // First, or one that replaces itself would count as broken off, and begin again for ever.
    conduct::CancelSkill(*actor);
    if (actor->skill->GetSkill(element.actionName)) lastElement = &element;
    ScriptedBoss::PerformTimelineAction(element);
  }

  void OnSkillCancelled(fight_skill* skill) {
    constexpr float kBefore = 0.01f;
    if (!lastElement || !skill) return LogWarning("lastElement or skill is null!");
    if (lastElement->actionName != skill->skillName()) return;
    const float since = timelineTime - lastElement->time;
    if (since >= 0 && since <= skill->skill_data->fixCooltimeAfter_data) RewindTo(lastElement->time - kBefore);
  }

  const TimelineActionElement* lastElement = nullptr;  // of this use's timeline: the last that was cast
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_doctor);

SAME_CONTROL(fight_actorcomp_control_animate_s3_doctorBomb, FuseControl);

// A carriage only rolls, until its manager tells it to burst.
class fight_actorcomp_control_animate_s3_train : public StatusControl {
 public:
  FIELDS(StatusControl);

  void OnEnabled() override { PlayIdle(); }

  bool PlayIdle() override {
    if (Is(status::Idle_Fight)) return true;
    conduct::ShowHealthbar(*actor);
    return StatusControl::PlayIdle();
  }

  bool PlayDying() override {
    if (Is(status::Dying)) return true;
    conduct::HideHealthbar(*actor);
    return StatusControl::PlayDying();
  }

 private:
  Rows Statuses() const override {
    using namespace status;
    static constexpr Row rows[] = {{Idle_Fight}, {CastSkill}, {Dying}, {Dead}};
    return rows;
  }

  bool TryPlayCastSkill(const StatusArgument& actionParams) override {
    if (std::holds_alternative<std::monostate>(actionParams))
      LogWarning("CastSkill 상태는 SkillType 파라미터를 넘겨야 합니다!");
    return StatusControl::TryPlayCastSkill(actionParams);
  }
};
REGISTER_CLASS(fight_actorcomp_control_animate_s3_train);
