// Every skill of the tables whose caster has a template, so a new one is tested by existing.
#include <map>
#include <stdexcept>

#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/GroundAreas.h"
#include "Scenes/fight/actors/epilogue/Turtle.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/control/scripted/ScriptedBoss.h"
#include "Scenes/fight/control/states/fight_actorcomp_control_animate_statemachine.h"
#include "Scenes/fight/core/Mover.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "fight_casting/Casting.h"

namespace {

// What befalls the caster one frame after its first action. None is the plain run, which shows
// whether the skill ends and clears up by itself.
enum class Disturbance { None, Stun, Freeze, Cancel, Death, Pause };

// Casters that cannot do without what their summoner tells them, and the skill that brings each.
const std::map<std::string_view, std::string_view> kSummonedBy{{"object_hero002_mandrake", "hero_002_active_000"}};

// What has left its caster: it is on its way down, or lies on the floor.
constexpr std::string_view kGoOnByThemselves[] = {"monster_s4_boss004_auto_000", "monster_weapon_003_auto_001",
                                                  "monster_epilogue_giantTurtle_auto_011"};

// One fight serves all the casts of one character, so its pooled copies are also used again.
class EverySkill : public Arena {
 protected:
  // The limit of each single wait, not of a whole cast: the first action, the end of the cast and
  // the settling of the field may each take this long.
  static constexpr float kLongestSkill = 90;  // seconds
  // Written into the dummies before each cast, so that the same targets live through every skill
  // of a character.
  static constexpr float kUnkillable = 1e30f;

  void SetUpField(bool casterIsMonster);
  void Try(const data_skilltable_element& table, Disturbance disturbance);

 private:
  fight_actor* SpawnCaster(const data_character_element& row);
  fight_actor* Summon(const data_character_element& row, const data_skilltable_element& summoning);
  void Disturb(fight_actor& caster, const std::string& skill, Disturbance disturbance);
  static void Afflict(fight_actor_animate& caster, StatusEffectType type, float seconds) {
    caster.AddStatusEffect(nullptr, nullptr, type, {type, {}, seconds}, false);
  }
  void ExpectNoBlowFromTheIce(const std::string& skill);
  void ClearAwayTheRest();
  bool SettlesDown();
  std::string LeftOver();
  size_t FightListeners();
  static size_t ListenersOn(const fight_actor& caster);

  // The heroes come first, then the monsters. Try puts them back by index, so the order must hold
  // during a cast.
  std::vector<fight_actor_animate*> dummies;
  // 1 if the opponents stand to the right of the caster, -1 if to the left. It is also the way in
  // which the caster faces.
  float opponentsSide = 1;
};

// Some stand near and some far, for every kind of target condition.
void EverySkill::SetUpField(bool casterIsMonster) {
  // A sixteenth is exact in binary, so adding up frames brings no rounding error, and half a
  // second is exactly 8 frames.
  step = 1.0f / 16;
  Start();
  opponentsSide = casterIsMonster ? -1 : 1;
  const std::vector<float> near{0.6f, 3, 8}, behind{-4};
  // The old pointers belong to the fight before this one.
  dummies.clear();
  // The side mirrors the places. For a monster the heroes stand at -0.6, -3 and -8 and another
  // monster at 4; for a hero the monsters stand at 0.6, 3 and 8 and another hero at -4.
  for (const float x : casterIsMonster ? near : behind) dummies.push_back(Heroes({x * opponentsSide})[0]);
  for (const float x : casterIsMonster ? behind : near)
    dummies.push_back(Idle(Monster("monster_000_small", x * opponentsSide)));
}

// Brings the caster to the middle of the field, awake, facing its opponents and casting nothing of
// its own accord. The list of the summoned is asked first, since it goes by name and not by the
// class of the row. Summon calls this again for the summoner, so a summoner must not be listed as
// brought by its own skill.
fight_actor* EverySkill::SpawnCaster(const data_character_element& row) {
  fight_actor* caster = nullptr;
  if (const auto summoned = kSummonedBy.find(row.name); summoned != kSummonedBy.end()) {
    caster = Summon(row, *data::skilltable().GetTableFromID(summoned->second));
  } else if (dynamic_cast<const data_character_element_hero*>(&row)) {
    caster = Hero(row.name, 0);
  } else if (dynamic_cast<const data_character_element_monster*>(&row)) {
    caster = Monster(row.name, 0);
  } else {
    caster = Fight().actors->SpawnObject(row.prefab_character_fight(), fight_actor::InitializeData(), {});
  }
  // In this mode it picks no skill unless forced to, so the only cast is the one that Try asks
  // for.
  caster->skill->skillCastMode = fight_actorcomp_skill::SkillCastMode::Manual;
  if (caster->control->Is(status::Sleep) && caster->controlType() == ControlType::BehaviorTree)
    caster->control->PlayStatus(status::Awake);
  if (caster->GetNode().Get<ScriptedBoss>()) RunFrames(1);  // It begins to wake in its first update.
  // The result is not looked at: a caster that is still asleep after 10 seconds is tried all the
  // same.
  RunUntil([&] { return !caster->control->Is(status::Sleep) && !caster->control->Is(status::Awake); }, 10);
  // It would walk over a skill that its machine has not cast.
  if (caster->GetNode().Get<fight_actorcomp_control_animate_statemachine>()) Idle(caster);
  caster->SetDirection(opponentsSide);
  // A skill that the player aims needs a point. This one is 3 units ahead, where the middle one of
  // the near dummies stands.
  if (auto* aiming = dynamic_cast<IActiveSkillCaster*>(caster))
    aiming->ActiveSkillTargetPos = {3 * opponentsSide, 0, 0};
  return caster;
}

// Lets the summoner cast until an actor with this very row appears below the pooler. Rows are
// compared by address, so a copy of the row would not be found.
fight_actor* EverySkill::Summon(const data_character_element& row, const data_skilltable_element& summoning) {
  SpawnCaster(*summoning.skill_caster_data())->skill->Debug_CastSkillByName(summoning.name, nullptr);
  fight_actor* summoned = nullptr;
  const auto hasCome = [&] {
    for (auto* character : Fight().prefabVarietyPooler->GetNode().GetAllBelow<ICharacterActor>()) {
      if (character->data_character() == &row) summoned = character->self();
    }
    return summoned != nullptr;
  };
  // Throws rather than returning null, because Place and SpawnCaster use the pointer at once.
  if (!RunUntil(hasCome, kLongestSkill)) throw std::runtime_error(Concat(summoning.name, " brings no ", row.name));
  Place(summoned, 0);
  return summoned;
}

// Casts one skill, disturbs it, and compares the listeners counted before the cast with those left
// afterwards. The dummies stay for the next cast, so their health is renewed at the start and
// their places at the end.
void EverySkill::Try(const data_skilltable_element& table, Disturbance disturbance) {
  std::vector<float> places;
  for (auto* dummy : dummies) {
    dummy->hpHandler->hp_now = kUnkillable;
    places.push_back(dummy->Position().x);
  }
  // Counted before the caster appears and again when it is gone, so that what the caster itself
  // subscribes to must go as well. The caster's own listeners are counted after its spawning, as
  // only those that the cast adds matter there.
  const size_t fightListeners = FightListeners();
  const Use<fight_actor> caster = SpawnCaster(*table.skill_caster_data());
  const size_t listeners = ListenersOn(*caster);
  fight_skill* registered = caster->skill->GetSkill(table.name);
  ASSERT_TRUE(registered) << "its caster does not register it";
  // Shared ownership, since the waits below still ask the skill whether it runs after its caster
  // may have gone.
  const auto skill = registered->shared_from_this();

  // The disturbance comes just after the first action, when whatever that has spawned is at work.
  bool acted = false;
  // Declared after the flag that its handler writes to, so it is destroyed first if an assertion
  // leaves early.
  Subscriptions watching;
  if (KervoAnimationHelper* animation = caster->animation_helper()) {
    watching.Add(animation->TriggerEvent(AnimationHelperBase::Trigger_PerformNextSkillAction), this,
                 [&] { acted = true; });
  }
  // A cooldown that began with the spawning could hold the skill back.
  caster->skill->cooltimeHandler.Clear();
  // A scripted boss would cast over a skill of which its control knows nothing. What lasts for a single cast has begun
  // that as it appeared.
  auto* scripted = caster->GetNode().Get<ScriptedBoss>();
  // A boss that lets its casts wait may refuse this one now.
  ASSERT_TRUE((scripted && scripted->PlayCastSkill(registered)) || registered->isRunning() ||
              caster->skill->CastSkill(registered, nullptr, true));
  // The trigger watched above comes from the animation helper. An instant skill and a timeline
  // without animation therefore count as having acted at once.
  acted |= !skill->skill_data->isTimelineType || skill->skill_data->isTimelineWithoutAnimation;
  // A skill that ends without acting stops the wait too, so its failure shows without running
  // through the whole limit.
  RunUntil([&] { return acted || !skill->isRunning(); }, kLongestSkill);
  // ListenersOn counts this same trigger, so our own handler must be gone before the comparison
  // below.
  watching.Clear();
  EXPECT_TRUE(acted) << "it never acts";
  RunFrames(1);
  if (caster) Disturb(*caster, table.name, disturbance);
  EXPECT_TRUE(RunUntil([&] { return !skill->isRunning(); }, kLongestSkill)) << "the cast never ends";

  // What lasts as long as its caster cannot be judged before that is gone.
  if (SettlesDown() && caster && !caster->isDead && !caster->skill->isSkillAnimationPlaying())
    EXPECT_LE(ListenersOn(*caster), listeners) << "listeners are left on the caster";
  ClearAwayTheRest();
  // ClearAwayTheRest deals only with animate actors, so any other caster is switched off here.
  if (caster && !dynamic_cast<fight_actor_animate*>(caster.Get())) caster->GetNode().SetActive(false);
  EXPECT_TRUE(SettlesDown()) << LeftOver() << " is left over";
  EXPECT_EQ(Fight().globalSkillCooltime->QueuedSkillCount(), 0);
  EXPECT_EQ(FightListeners(), fightListeners) << "listeners are left on the fight or the targets";
  // Knock-backs and pulls may have moved the dummies, and the next skill counts on the same
  // distances.
  for (size_t i = 0; i < dummies.size(); ++i) Place(dummies[i], places[i]);
}

// Its shots have landed by then.
void EverySkill::ExpectNoBlowFromTheIce(const std::string& skill) {
  // Disturb freezes for 5 seconds. The first 3 are let pass, and the watch over the next 1.9 ends
  // at about 4.9, just before the thaw.
  RunFor(3);
  const size_t before = Hits().size();
  RunFor(1.9f);
  // The prefix also catches hits whose names add something to that of the skill.
  const auto isOwn = [&](const Hit& hit) { return hit.skill.starts_with(skill) || hit.skill == "StompHeroes"; };
  const bool strikes = std::any_of(Hits().begin() + static_cast<std::ptrdiff_t>(before), Hits().end(), isOwn);
  EXPECT_TRUE(!strikes || std::ranges::count(kGoOnByThemselves, skill))
      << "it strikes from within the ice: it needs FreezeWithCaster or Thaw";
}

// An inanimate caster takes no status effects, so Stun and Freeze pass it by, and its death is the
// switching off of its node. Cancel and Pause work on both kinds.
void EverySkill::Disturb(fight_actor& caster, const std::string& skill, Disturbance disturbance) {
  auto* living = dynamic_cast<fight_actor_animate*>(&caster);
  switch (disturbance) {
    case Disturbance::None: return;
    case Disturbance::Stun:
      if (living) Afflict(*living, StatusEffectType::Stun, 1);
      return;
    case Disturbance::Freeze:
      if (!living) return;
      Afflict(*living, StatusEffectType::Freeze, 5);
      return ExpectNoBlowFromTheIce(skill);
    case Disturbance::Cancel: return caster.skill->CancelSkill(false);
    case Disturbance::Death: return living ? Kill(living) : caster.GetNode().SetActive(false);
    case Disturbance::Pause: {
      // Frames go on being run in the pause. The playing skill, the number of hits and the places
      // of the heroes must all be the same after 2 seconds of them.
      const fight_skill* playing = caster.skill->currentTimelineSkill();
      const auto before = std::pair(Hits().size(), HeroXs());
      Fight().OnClick_Pause();
      RunFor(2);
      EXPECT_EQ(caster.skill->currentTimelineSkill(), playing) << "the cast goes on in a pause";
      EXPECT_EQ(std::pair(Hits().size(), HeroXs()), before) << "the skill goes on in a pause";
      // Try next waits for the cast to end, which cannot happen while the fight is paused.
      return Fight().OnClick_Resume();
    }
  }
}

// The caster, and its minions.
void EverySkill::ClearAwayTheRest() {
  for (fight_actor_animate* actor : Fight().actors->GetAllAnimatesAlive()) {
    if (std::ranges::count(dummies, actor) == 0) Kill(actor);
  }
  // The list above holds only the living. This goes through the whole tree, so the bodies of those
  // just killed are switched off too.
  for (auto* actor : Fight().GetNode().GetAllBelow<fight_actor_animate>()) {
    if (std::ranges::count(dummies, actor) == 0) actor->GetNode().SetActive(false);
  }
  RunFrames(1);
}

// Looks every half second, up to 180 times, and returns as soon as nothing is left.
bool EverySkill::SettlesDown() {
  for (float waited = 0; waited < kLongestSkill; waited += 0.5f) {
    if (LeftOver().empty()) return true;
    RunFor(0.5f);
  }
  return false;
}

// Names the first thing that has not gone yet, for the failure message; an empty string means that
// the field is clear.
std::string EverySkill::LeftOver() {
  for (const auto* object : Fight().prefabVarietyPooler->GetNode().GetAllBelow<fight_actor_inanimate_skill>()) {
    // What is spilt or burns on the floor hurts for as long as there is a fight.
    const fight_actor* ground = object->spawner();
    if (!dynamic_cast<const CoveredGround*>(ground) &&
        !dynamic_cast<const fight_actor_inanimate_epilogue_giantTurtleFireArea*>(ground))
      return object->GetNode().Name();
  }
  // The dummies are among these actors, so a block or a pull that a skill has put on its targets
  // must end as well.
  for (const fight_actor_animate* actor : Fight().actors->GetAllAnimatesAlive()) {
    const fight_actorComp_physics* physics = actor->physics;
    if (!physics || actor->FixedType) continue;
    if (physics->moveSelfBlocked() || physics->moveExternalBlocked()) return "a block on " + actor->GetNode().Name();
    if (physics->additionalVelX() != 0 || physics->additionalVelY() != 0) return "a pull on " + actor->GetNode().Name();
  }
  return {};
}

// The dummies stay the same for all skills of one character, so two of these counts can be
// compared. A new field needs a new count.
size_t EverySkill::FightListeners() {
  const fight_manager& fight = Fight();
  size_t count = fight.OnActorDying.ListenerCount() + fight.onUpdatePhysics.ListenerCount() +
                 fight.onFightPaused.ListenerCount() + fight.onFightResume.ListenerCount();
  for (const auto* dummy : dummies)
    count += dummy->onStatusEffectFinished.ListenerCount() + dummy->hpHandler->action_OnShieldFinished.ListenerCount();
  return count;
}

size_t EverySkill::ListenersOn(const fight_actor& caster) {
  const fight_actorcomp_skill& skills = *caster.skill;
  size_t count = skills.A_OnSkillBegin.ListenerCount() + skills.A_OnSkillCancelled.ListenerCount() +
                 skills.A_OnSkillFinished.ListenerCount();
  // Not every caster has an animation helper; without one only the events of the skill component
  // count.
  if (const KervoAnimationHelper* animation = caster.animation_helper()) {
    count += animation->TriggerEvent(AnimationHelperBase::Trigger_PerformNextSkillAction).ListenerCount() +
             animation->TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete).ListenerCount();
  }
  return count;
}

}  // namespace

// Goes through the tables by character and casts each skill once for each disturbance, always with
// a newly spawned caster. The field is set up anew only when the character changes.
TEST_F(EverySkill, EndsAndLeavesNothingBehindWhateverBefallsItsCaster) {
  using enum Disturbance;
  Start();
  int tried = 0;
  for (const auto& [name, byType] : data::skilltable().skilltable_dict()) {
    const data_character_element& row = *data::character().Get_element(name);
    if (!Template::Exists(row.prefabPath())) continue;
    // No actor of this character has been spawned yet, so its team is read from the prefab.
    SetUpField(row.prefab_character_fight()->Get<fight_actor>()->team == fight_actor::Team::Monster);
    for (const auto& [type, tables] : byType) {
      for (const data_skilltable_element* table : tables) {
        for (const Disturbance disturbance : {None, Stun, Freeze, Cancel, Death, Pause}) {
          SCOPED_TRACE(Concat(table->name, ", disturbance: ", engine::EnumName(disturbance)));
          Try(*table, disturbance);
        }
        ++tried;
      }
    }
  }
  // Without this the test would pass if every character were skipped for want of a template.
  EXPECT_GT(tried, 0);
}
