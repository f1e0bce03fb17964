#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Engine/Core/NameMap.h"
#include "Scenes/fight/core/FightTypes.h"

class fight_skill;
class fight_skill_subaction;

// What a sign asks of the player. Of several that announce one blow, the first of these is the best answer.
enum class Question { Break, Stun, Spread, GoThere, Brace, Leave };

// The signs that stand on the field, and what each blow of this fight has asked. A sign over somebody goes when they
// fall: there is nobody left to answer it.
class Signs {
 public:
  struct Sign {
    bool IsStanding() const { return node && node->IsActive(); }
    // Where its picture is seen.
    Vec2 Middle() const;

    Question asks;
    std::string_view blow;  // the table of the skill that began it; for what comes without one, the character
    float since;            // fight time
    Use<Node> node;
    Use<fight_actor> caster, announcer;
    std::weak_ptr<const fight_skill_subaction> from;  // none for what comes without a skill
    Use<fight_actor> above;                           // none for ground
  };

  // The running fight's.
  static Signs& Get();
  // The effect that is this sign, and the other way round. Red ground is none, and Break has one more on some figures.
  static const Template* PictureOf(Question asks);
  static std::optional<Question> QuestionOf(const Template* effect);
  // Whether they can do what this asks, or have it done to them.
  static bool CanAnswer(Question asks, const fight_actor* above);
  static std::string_view BlowOf(const fight_skill& skill);

  // `announcer` is the skill object that puts it up, or whoever will strike without one.
  void Add(Question asks, Node& sign, fight_actor& announcer, fight_actor* above = nullptr);
  void OnActorDying(const fight_actor& dying);

  // Also some that stand no longer.
  const std::vector<Sign>& Latest() const { return signs; }
  const Sign* Above(const fight_actor& who, Question asks) const;
  // The best answer to a blow by which somebody fell, if one was ever asked for.
  std::optional<Question> AskedBy(std::string_view blow) const;

 private:
  std::vector<Sign> signs;
  engine::NameMap<Question> asked;
};
