#pragma once

#include <optional>
#include <vector>

#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/actors/s4/AimedBone.h"
#include "Scenes/fight/core/space/RangeManager.h"
#include "Scenes/fight/skills/kit/Locals.h"

class FxSizeSetter;

// Grandfather Steep, his little ones, and the ground that burns behind them.

// His hot stones and the little ones set the floor on fire, and his own water puts it out again.
class fight_actor_inanimate_epilogue_giantTurtleFireArea : public fight_actor_inanimate_character_object {
 public:
  static inline const FightVar<Use<fight_actor_inanimate_epilogue_giantTurtleFireArea>> Epilogue_GiantTurtleFireArea{
      "Epilogue_GiantTurtleFireArea"};

  static void Describe(Class<fight_actor_inanimate_epilogue_giantTurtleFireArea>& c);
  static fight_actor_inanimate_epilogue_giantTurtleFireArea* Get_Instance();

  void Initialize(const Value& value) override;
  void OnFightFinished(bool playerWin) override;
  void AddRect(const Rect& rect) { rangeManager->AddRange(rect.x, rect.XMax()); }
  void RemoveRange(float rangeXMin, float rangeXMax) { rangeManager->RemoveRange(rangeXMin, rangeXMax); }
  void Clear() { rangeManager->Clear(); }
  const std::vector<Rect>& GetRects() const { return rangeManager->rects(); }

 private:
  struct Flames {
    Held effect;
    Ref<FxSizeSetter> size;
    Rect shown;
  };

  void Update_Playing() override;
  void ShowRange(Flames& flames, const Rect& range) const;

  const Template* damageAreaFxPrefab = nullptr;

  std::optional<RangeManager> rangeManager;
  std::vector<Flames> areaFxs;  // one for each range
};

// He is fought against the clock of his own timeline. Once that has run out, nobody can aim at him any more.
class fight_actor_animate_character_monster_epilogue_giantTurtle : public fight_actor_animate_character_monster_boss {
 public:
  static constexpr std::string_view LookTargetBone = "Target";

  static void Describe(Class<fight_actor_animate_character_monster_epilogue_giantTurtle>& c);

  void Initialize(const Value& value) override;
  bool IsInvalid() const override;

  float timelineTime() const;
  float timeLimit() const;
  bool timeLimitReached() const { return timelineTime() >= timeLimit(); }

 protected:
  // None: its floor's panel shows its health.
  const Template* LoadHealthbarPrefab() const override { return nullptr; }
  void OnEnabled(bool initialized) override;
  void Update_Playing() override;

 private:
  AimedBone TargetBone;
  bool inputCleared = false;
};

// Paces the floor on fire. Nothing can hurt it, and the ground burns behind it, until it gets wet.
class fight_actor_animate_character_monster_epilogue_smallTurtle : public fight_actor_animate_character_monster {
 public:
  static inline const ActorVar<float> Key_MoveDirection{"MoveDirection"};

  static void Describe(Class<fight_actor_animate_character_monster_epilogue_smallTurtle>& c);

  void Initialize(const Value& value) override;
  void OnActorDying(fight_actor* death_instigator) override;
  // The party leaves it alone while it cannot be hurt.
  int targetWeight() const override { return isOnFire ? 0 : fight_actor_animate_character_monster::targetWeight(); }
  void SetOnFire();
  void SetOffFire();

  bool isOnFire = false;

 protected:
  void OnEnabled(bool initialized) override;
  void OnDisabled(bool initialized) override;
  void Update_Playing() override;

 private:
  void LayFire();

  const Template *fireFxPrefab = nullptr, *steamFxPrefab = nullptr;

  float positionXBefore = 0;
  int invincibleId = -1;
  Held fireFx;
};
