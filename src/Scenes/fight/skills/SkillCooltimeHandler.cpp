/*
 * Keeps the running cooltimes of one caster's skills, at most one entry for each skill name. The
 * Begin methods add entries through Add, UpdateCooltimes moves their counts towards time_to_count,
 * and DropFinished takes out those that are full. A skill without an entry is therefore ready, and
 * the queries answer from the same list without changing it.
 */
#include <algorithm>

#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_skill.h"

void SkillCooltimeHandler::UpdateCooltimes(float deltaTime) {
  if (cooltime_dict.empty()) return;
  const fight_manager& fight = *fight_manager::ins;
  // Comes before the test for a running fight, so that a victory empties the list instead of only
  // halting the clocks.
  if (fight.fightState == fight_manager::state::fight_success) return Clear();
  const fight_actor* caster = skill_controller->caster;
  if (!fight.IsPlaying() || !fight_actor::IsAlive(caster)) return;

  for (Cooltime& timer : cooltime_dict) {
    const bool isDefaultAttack = timer.registered && timer.registered->isDefaultAttack();
    // The default attack follows attack speed: at 1.5 a cooltime of 3 seconds is over after 2. An
    // entry without a registered skill runs at the plain pace.
    timer.count += isDefaultAttack ? deltaTime * caster->stat->AttackSpeed() : deltaTime;
  }
  DropFinished();
}

void SkillCooltimeHandler::Begin_Initial_Cooltime(const fight_skill* skill) {
  const data_skill_element& level = *skill->skill_data;
  if (fight_manager::ins->isTestMode() || !level.count_cooltime_oninit) return;
  // The other kind is a share of the full cooltime: a rate of 0.5 on a cooltime of 10 gives 5
  // seconds.
  const float seconds = level.initialCooltimeType == InitialCooltimeCountType::Seconds
                            ? level.count_cooltime_oninit_sec
                            : level.count_cooltime_oninit_rate * skill->GetCurrentCasterRankSnapshot()->data.cooltime;
  if (seconds > 0) Add(*skill, seconds);
}

void SkillCooltimeHandler::Begin_Cooltime(const fight_skill* skill) {
  if (fight_manager::ins->isTestMode()) return;
  const Cooltime* running = Find(skill->skillName());
  if (running) LogWarning("Cooltime already running!");
  // A cooltime begun twice starts over with the length it already had, not with the current
  // rank's. That length is read before Add erases the entry to which running points.
  Add(*skill, running ? running->time_to_count : skill->GetCurrentCasterRankSnapshot()->data.cooltime);
}

void SkillCooltimeHandler::Decrement_Cooltime(std::string_view skillName, float decrementSeconds) {
  for (Cooltime& timer : cooltime_dict) {
    if (timer.skillName == skillName) timer.count += decrementSeconds;
  }
  // Dropped at once, so that a skill whose time is cut to nothing is ready before the next update.
  DropFinished();
}

bool SkillCooltimeHandler::Reset_Cooltime(std::string_view skillName) {
  return std::erase_if(cooltime_dict, [&](const Cooltime& timer) { return timer.skillName == skillName; }) > 0;
}

bool SkillCooltimeHandler::IsSkillTypeCooldown(SkillType type) const {
  return std::ranges::any_of(
      cooltime_dict, [&](const Cooltime& timer) { return timer.registered && timer.registered->skillType() == type; });
}

float SkillCooltimeHandler::Get_Cooltime(std::string_view skillName) const {
  const Cooltime* timer = Find(skillName);
  return timer ? timer->time_to_count : 0;
}

float SkillCooltimeHandler::Get_Cooltime_Left(std::string_view skillName) const {
  const Cooltime* timer = Find(skillName);
  return timer ? timer->time_to_count - timer->count : 0;
}

float SkillCooltimeHandler::Get_CooltimeLeftPercentage(std::string_view skillName) const {
  const float length = Get_Cooltime(skillName);
  // No entry gives length 0, which must not be divided by. With 4 of 10 seconds passed the answer
  // is 0.6.
  return length == 0 ? 0 : Get_Cooltime_Left(skillName) / length;
}

// Tells whether enough of the cooltime has passed for it to stay as it is. With a cooltime of 10
// and 7 left, 3 have passed, so a fixCooltimeAfter_data of 2 gives true. Without a skill on the
// timeline the answer is false, and a name that is not registered is judged by the current skill's
// data.
bool SkillCooltimeHandler::GetIsCooltimeFixed(std::string_view skillName) const {
  const fight_skill* current = skill_controller->currentTimelineSkill();
  if (!current) return false;
  const fight_skill* registered = skill_controller->GetSkill(skillName);
  const fight_skill& skill = registered ? *registered : *current;
  const float passed = skill.GetCurrentCasterRankSnapshot()->data.cooltime - Get_Cooltime_Left(skillName);
  return skill.skill_data->fixCooltimeAfter_data <= passed;
}

const SkillCooltimeHandler::Cooltime* SkillCooltimeHandler::Find(std::string_view skillName) const {
  const auto found = std::ranges::find(cooltime_dict, skillName, &Cooltime::skillName);
  return found == cooltime_dict.end() ? nullptr : &*found;
}

void SkillCooltimeHandler::Add(const fight_skill& skill, float seconds) {
  const std::string& name = skill.skillName();
  Reset_Cooltime(name);
  // GetSkill may find nothing for the name, which is why the readers test registered before they
  // use it.
  cooltime_dict.push_back({name, skill_controller->GetSkill(name), seconds});
}

void SkillCooltimeHandler::DropFinished() {
  std::erase_if(cooltime_dict, [](const Cooltime& timer) { return timer.count >= timer.time_to_count; });
}
