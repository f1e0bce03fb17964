#pragma once

#include <map>

#include "Engine/Assets/Template.h"
#include "Engine/Core/NameMap.h"
#include "arena/Arena.h"

using testing::AllOf, testing::AnyOf, testing::Each, testing::ElementsAre, testing::Field, testing::FloatEq;
using testing::FloatNear, testing::IsEmpty, testing::Pointwise, testing::SizeIs;
using testing::UnorderedElementsAre, testing::UnorderedElementsAreArray;

// The arena for one skill control: the test writes its fields, and a monster that does nothing else casts it.
//   Heroes({-1, 1, 6});
//   Cast("shared_AOE", R"("widthField": 4, "durationField": 3, "effect_term": 1)", {.base = "area"});
class SkillArena : public Arena {
 protected:
  struct How {
    std::string_view base = "object";  // of prefabs/scenes/fight/skill/bases
    Vec2 at{0, 1};                     // where the object appears
    std::string_view level;            // members of the skill's level; without them it is cast at the closest hero
    std::string_view summon;           // members of the summon info, in place of `at`
  };

  // A new fight for a player whose heirlooms give these.
  void StartWith(engine::NameMap<float> bonuses, std::string_view setup = "");

  // It stands at x 9, faces left, and its skills deal one attack power.
  fight_actor_animate* Caster();
  // The class name may leave out "fight_actorcomp_control_skill_". The same words again take from the same pool.
  void Cast(std::string_view control, std::string_view fields, const How& how);
  void Cast(std::string_view control, std::string_view fields = "") { Cast(control, fields, How{}); }
  // Performs one of the actor's own skills without waiting for its animation; an active one is aimed at `x`.
  static void Perform(fight_actor* actor, std::string_view skillName, float x = 0);

  // The copies that are out of their pool: of the last Cast's template, or of those whose name holds that text.
  std::vector<Node*> Objects() const { return CopiesOf(lastCast); }
  static std::vector<Node*> Objects(std::string_view name);
  std::vector<int> HitFrames() const;
  static int Afflict(fight_actor_animate* actor, StatusEffectType type, float seconds);
  static float Lost(const fight_actor_animate* actor) { return actor->hpHandler->hp_max() - actor->hpNow(); }

 private:
  static std::vector<Node*> CopiesOf(const Template* prefab);

  Use<fight_actor_animate> caster;
  std::map<std::string, std::unique_ptr<Template>> written;
  const Template* lastCast = nullptr;
};
