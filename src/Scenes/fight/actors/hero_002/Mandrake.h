#pragma once

#include "Scenes/fight/actors/Characters.h"

// A root that Minty pulls from her bed. Nothing hurts it; it is as strong as she was when she called it.
class fight_actor_animate_character_object_hero002_mandrake : public fight_actor_animate_character_object {
 public:
  struct InitData : InitializeData {
    InitData(fight_actor* spawner, const IPrefabSkinDataElement* skin, float damageFactor)
        : InitializeData(spawner, skin), damageFactor(damageFactor) {}

    float damageFactor;  // of her attack power
  };

  static void Describe(Class<fight_actor_animate_character_object_hero002_mandrake>& c);

  void Initialize(const Value& value) override;
  // Its health means nothing, so neither a number nor a bar shows it.
  void DrawDamageText(float, InfoType, bool, bool) override {}

 protected:
  const Template* LoadHealthbarPrefab() const override { return nullptr; }
  // Throws without its own kind of data.
  std::unique_ptr<fight_stat> InitializeStat() override;

 private:
  std::shared_ptr<const InitData> initData;
};
