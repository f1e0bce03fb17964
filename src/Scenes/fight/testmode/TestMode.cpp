/*
 * Lets a developer play what a character can do, by name, outside the ordinary course of a fight.
 * When the helper is created it gathers the skill tables from the character's data row, and that
 * list is the one in which names are looked up. An action then goes either to the animation helper
 * or, after a target is chosen, to the skill component. World effects take a shorter way: the
 * panel walks the nodes below the fight manager and has each helper cast its actor's default
 * skill.
 */
#include "Scenes/fight/testmode/TestMode.h"

#include <algorithm>

#include "Data/Characters/Character.h"
#include "Data/Skills/Layers.h"
#include "Data/Skills/SkillTable.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Input/Input.h"
#include "Engine/Play/Application.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/core/FightClock.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"

namespace {

// Serves twice: its name is offered and played as an action, and the status itself goes to the
// control.
constexpr Status kLevelUpBig{"LevelUpBig"};

template <class Helper>
void AttachAnew(Node& object) {
  // The old one goes first, so the object is not left with two helpers that both answer the keys.
  if (Helper* old = object.Get<Helper>()) old->Destroy();
  object.Add<Helper>();
}

// The fight has a clock of its own beside the engine's; changing one alone would let fight and
// animation or effects drift apart.
void SetBothTimeScales(float scale) {
  fight_manager::ins->time->SetTimescale(scale);
  Time::SetScale(scale);
}

}  // namespace

DESCRIBE(fight_testmode_helper, Component, caster_rank, loop, set_target_manually, cast_at, OPTIONAL(cast_target));
DESCRIBE(fight_testmode_helper_worldeffect, Component, OnClickPlayWorldeffect);
DESCRIBE(fight_testmode_ui, Component, PlayWorldEffect);

void fight_testmode_helper::AttatchToObject(Node& object) { AttachAnew<fight_testmode_helper>(object); }

// Fills valid_skills before it plays anything, because PlaySkill finds skills there. Of the
// default tables just the first is taken; monsters add their special ones, heroes their active
// one.
void fight_testmode_helper::Created() {
  actor_character = GetNode().Get<fight_actor_animate_character>();
  const data_character_element& row = *actor_character->data_character();
  const auto add = [this](const auto& tables) {
    valid_skills.insert(valid_skills.end(), tables.begin(), tables.end());
  };
  if (!row.default_skill_tables().empty()) valid_skills.push_back(row.default_skill_tables().front());
  add(row.auto_skill_tables());
  if (actor_character->AsMonster()) {
    add(row.GetSkilltables(SkillType::Special));
    if (row.name == "monster_daily_000") additional_actions.emplace_back(kLevelUpBig.name);
  } else if (dynamic_cast<const data_character_element_hero*>(&row)) {
    valid_skills.push_back(row.active_skill_table());
  }
  // A row may lack a table. The lookup reads the name through each pointer, so a null left in the
  // list would be dereferenced there.
  std::erase(valid_skills, nullptr);

  PlayAction("Awake");
  KervoAnimationHelper* animation = actor_character->animation_helper();
  // Idle is queued behind Awake. If there is no helper, or it does not take the animation, Idle is
  // played directly instead.
  if (!animation || !animation->AddAnimation("Idle_Fight", {.loop = true})) PlayAction("Idle_Fight");
}

const data_skilltable_element* fight_testmode_helper::skilltable_from_name(std::string_view name) const {
  const auto found = std::ranges::find(valid_skills, name, &data_skilltable_element::name);
  return found == valid_skills.end() ? nullptr : *found;
}

const data_skill_element* fight_testmode_helper::skill_from_name(std::string_view name) const {
  const data_skilltable_element* table = skilltable_from_name(name);
  // Takes the entry at index 0 of the table; caster_rank has no part in the choice. An unknown
  // name gives null, which the callers check.
  return table ? table->skill(0) : nullptr;
}

void fight_testmode_helper::PlayAction(std::string_view action_name) {
  // Whatever is being cast is cancelled before the name is even looked at, so an unknown skill
  // name also ends the current one.
  if (actor_character->skill) actor_character->skill->CancelSkill(false, true);
  if (action_name.starts_with("hero_") || action_name.starts_with("monster_")) return PlaySkill(action_name);

  if (KervoAnimationHelper* animation = actor_character->animation_helper()) {
    animation->SetAnimation(action_name, {.loop = loop, .canTransitSelf = true});
  } else {
    LogWarning(GetNode().Name(), "은 KervoAnimationHelper를 가지고 있지 않습니다!");
  }
  // This action needs the status as well as the animation, and gets it even where there is no
  // animation helper.
  if (action_name == kLevelUpBig.name) actor_character->control->PlayStatus(kLevelUpBig);
}

void fight_testmode_helper::PlaySkill(std::string_view name) {
  const data_skill_element* skill = skill_from_name(name);
  if (!skill) return LogWarning(name, " skill does not exists in valid_skills!");
  // The hero's aim is set before the cast. Without a manual target it goes back to the origin, so
  // that an earlier cast_at does not linger.
  if (auto* hero = dynamic_cast<fight_actor_animate_character_hero*>(actor_character.Get()))
    hero->ActiveSkillTargetPos = Vec3(set_target_manually ? cast_at : Vec2(0), 0);

  fight_actor_animate* target = set_target_manually ? cast_target.Get() : FindRandomTargetInScene(name);
  // A missing target stops just those skills that are cast at an actor; others go on with null.
  if (!target && skill->skill_cast_target_type == TargetType::Actor)
    return LogWarning("SceneNode 대상으로 시전하는 스킬의 Target이 NULL입니다!! ");
  if (set_target_manually) {
    actor_character->skill->TestMode_CastSkill_Manually(name, target, cast_at);
  } else {
    actor_character->skill->Debug_CastSkillByName(name, target);
  }
}

// Self comes first, as it needs no search. Otherwise the side is chosen from the caster's view: a
// monster whose skill is meant for opponents searches the heroes, by the hero priorities of the
// skill's layers. Without layers, or with nobody found, it warns and gives null.
fight_actor_animate* fight_testmode_helper::FindRandomTargetInScene(std::string_view action_name) const {
  const data_skill_element* skill = skill_from_name(action_name);
  if (!skill) return nullptr;
  const SkillTargetConditionData& condition = skill->targetConditionData;
  if (condition.target_condition == TargetConditionType::self) return actor_character;

  const auto team = condition.target_teammates ? actor_character->GetTeam() : actor_character->GetOpponentTeam();
  if (const auto* layers = condition.targetLayerInfoData()) {
    fight_manager_util_actorsearcher& searcher = *fight_manager::ins->actorSearcher;
    const Actors found = team == fight_actor::Team::Hero
                             ? searcher.Find_Random_Heroes(layers->GetHeroPriorities(), {}, 1)
                             : searcher.Find_Random_Monsters(layers->GetMonsterPriorities(), {}, 1);
    if (!found.empty()) return found.front();
  }
  LogWarning(condition.target_teammates ? "스킬의 타겟이 될 teammate가 없습니다, 씬에 추가한 뒤 재생하세요!"
                                        : "스킬의 타겟이 될 적이 없습니다, 씬에 추가한 뒤 재생하세요!");
  return nullptr;
}

// One key is served in a frame, the first in this order; the rest of that frame's presses are
// passed over.
void fight_testmode_helper::Frame() {
  using engine::Application, engine::Input, engine::Key;
  if (Input::KeyWentDown(Key{'l'})) return SetBothTimeScales(0.1f);
  if (Input::KeyWentDown(Key{'n'})) return SetBothTimeScales(1);
  if (Input::KeyWentDown(Key::Keypad1)) return Application::SetTargetFrameRate(15);
  if (Input::KeyWentDown(Key::Keypad2)) return Application::SetTargetFrameRate(30);
  if (Input::KeyWentDown(Key::Keypad3)) return Application::SetTargetFrameRate(60);
}

void fight_testmode_helper_worldeffect::AttatchToObject(Node& object) {
  AttachAnew<fight_testmode_helper_worldeffect>(object);
}

void fight_testmode_helper_worldeffect::OnClickPlayWorldeffect() {
  const fight_actor* actor_worldeffect = GetNode().Get<fight_actor>();
  // Cast without a target. The node must carry a fight_actor with a skill component, as neither is
  // checked.
  actor_worldeffect->skill->CastSkill(SkillType::Default, nullptr);
}

void fight_testmode_ui::PlayWorldEffect() {
  for (auto* helper : fight_manager::ins->GetNode().GetAllBelow<fight_testmode_helper_worldeffect>())
    helper->OnClickPlayWorldeffect();
}
