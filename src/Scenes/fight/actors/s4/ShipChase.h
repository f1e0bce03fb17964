#pragma once

#include "Data/Characters/RankInfo.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"

class fight_actor_inanimate_monster_s4_boss005;

// What the chase tells its control.
namespace status {
inline constexpr Status Phase01Cleared{"Phase01Cleared"}, Phase02Cleared{"Phase02Cleared"},
    FightFail_Timeout{"FightFail_Timeout"};
}

// Runs the chase at sea, once in a fight. Each of its three phases has a monster of its own to beat, and the first two
// a time after which the ship gets away. Its control (control/s4/ShipChase.cpp) moves the ship.
class fight_actor_inanimate_s4_005stagecontrol : public fight_actor_inanimate_character_object {
 public:
  static constexpr int kLastPhase = 3;

  static void Describe(Class<fight_actor_inanimate_s4_005stagecontrol>& c);
  static fight_actor_inanimate_s4_005stagecontrol* Get_Instance();
  // None, too, but never brings one in.
  static fight_actor_inanimate_s4_005stagecontrol* IfThere();

  void Initialize(const Value& value) override;

  void EnterPhase(int phase);
  void SpawnPhaseTargetMonster(int phase);
  void NotifyFightWin();
  // The fight is lost by that.
  void BossRanAway();

  float GetPhaseTime(int phase) const;
  // 0 in the phase without a limit, 1 or more when time is up.
  float currentPhaseTimeRate() const;
  bool currentPhaseMonsterExists() const { return !IsInvalid(currentPhaseMonster); }
  float GetCurrentPhaseMonsterHpRate() const;

  int currentPhase = 1;
  Use<fight_actor_inanimate_monster_s4_boss005> boss005;

 private:
  void Update_Playing() override;
  void LetTheShipEscape();

  RankInfoField phase1TimeField, phase2TimeField, phase3TimeField;

  float currentPhaseTimeCounter = 0, currentPhaseTime = 0;
  bool timeoutAnimPlayed = false, phaseMonsterCame = false;
  Use<fight_actor_animate_character_monster> currentPhaseMonster;
};

// What the party strikes instead of the ship: a target as large as the part of it that lies alongside.
class fight_actor_animate_character_monster_s4_boss005PhaseMonster : public fight_actor_animate_character_monster {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s4_boss005PhaseMonster>& c);

  void Initialize(const Value& value) override;
  // Out of reach once the ship gets away.
  bool IsInvalid() const override;
  bool isInvincible() const override;
  void OnTapped() override;
  void OnReleaseTapped() override;
};
