#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Engine/Core/NameMap.h"
#include "Utilities/Vocabulary.h"

class fight_actor;
class fight_actor_animate;
class fight_skill_subaction;

// News for whoever in the fight cares. A listener is an object and its method; added twice, it is told twice.
class fight_manager_util_event {
 public:
  struct PubSub : Event<> {
    void Publish() const { Invoke(); }
    void Subscribe(auto* object, auto method) { Add(object, method); }
    void UnSubscribe(auto* object, auto method) { Remove(object, method); }
  };
  using HeroCastedActiveSkill = PubSub;

  void PublishHeroCastedActiveSkill() const { heroCastedActiveSkill.Publish(); }
  void SubscribeHeroCastedActiveSkill(auto* object, auto method) { heroCastedActiveSkill.Subscribe(object, method); }
  void UnsubscribeHeroCastedActiveSkill(auto* object, auto method) {
    heroCastedActiveSkill.UnSubscribe(object, method);
  }

  HeroCastedActiveSkill heroCastedActiveSkill;
  // A blow has reached a hero, whatever it does to them, and what delivered it. A burn's ticks are none.
  Event<fight_actor_animate&, fight_skill_subaction&, const fight_actor*> heroStruck;
};

// Remembers what each hero died of, and who undid the party's work. No screen shows tips, so it has none to give.
class fight_manager_util_smartguide {
 public:
  enum class TipType { None, UseCounterHero, UseCounterSkill, GoldLevelUp, RankUp, MiningUp, BuySkin };

  void OnHeroDied(std::string_view heroID, std::string_view killedSkill) {
    heroDeathReason[std::string(heroID)] = killedSkill;
  }
  std::optional<TipType> GetTip() const { return std::nullopt; }

  engine::NameMap<std::string> heroDeathReason;
  std::string bossHealedBy;  // the last such character's code
};
