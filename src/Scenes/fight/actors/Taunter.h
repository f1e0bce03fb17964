#pragma once

#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

// Sir Roast, Pickle's decoy. Blows do nothing to him; he leaves when his time is up. His control does the taunting.
class fight_actor_animate_hero_006_taunter : public fight_actor_animate, public IFromSkillActor {
 public:
  struct TaunterInitData : InitializeData {
    TaunterInitData(fight_actor* spawner, const IPrefabSkinDataElement* skin, bool isRespawn, float width,
                    float duration, std::shared_ptr<fight_skill_subaction> subaction_from)
        : InitializeData(spawner, skin, isRespawn),
          width(width),
          duration(duration),
          subaction_from(std::move(subaction_from)) {}

    float width, duration;
    std::shared_ptr<fight_skill_subaction> subaction_from;
  };

  static void Describe(Class<fight_actor_animate_hero_006_taunter>& c);

  void Initialize(const Value& value) override;
  void OnTaunted(fight_actor_animate* taunter) override {}
  void OnTauntFinished() override {}

  float tauntWidth() const { return taunterInitData->width; }
  float duration() const { return taunterInitData->duration; }
  // For what would kill anybody else.
  void FinishImmediate() { duration_count += duration(); }

 protected:
  std::unique_ptr<fight_stat> InitializeStat() override;
  // Throws without its own kind of data.
  void UseInitializeData(const Value& init_value) override;
  void Update_Playing() override;

 private:
  std::shared_ptr<const TaunterInitData> taunterInitData;
  float duration_count = 0;
};
